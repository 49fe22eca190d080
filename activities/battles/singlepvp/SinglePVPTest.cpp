/*
 * Plays the single-player battle against the development server: from the event's page into a
 * match, across the clouded field, and home again to the tasks and the shop. Two shorter tests
 * cover a search that is answered late and a device in another time zone. The steps of a test
 * build on each other, so their order matters. An answer prepared with Server->Answer has to stand
 * before the press that sends its request.
 */
#include "activities/battles/singlepvp/ActivitySinglePVP.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "battle/campaign/RTSZone.h"
#include "engine/time/Zone.h"
#include "foundation/utils/time/TimeHelper.h"
#include "login/LoginSystem.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "worldmap/core/MapTest.h"
#include "worldmap/marches/control/WorldMapMarchController.h"
#include "worldmap/singlepvp/SinglePVPClouds.h"
#include "worldmap/singlepvp/SinglePVPTiles.h"

namespace {

class SinglePVPTest : public MapTest {
protected:
    void BeforeLogin() override { Server->Activities = {57182, 57183}; }
    static void OpenPage(EnumActivityEventType type = EnumActivityEventType::kEventTypeSinglePVP) {
        CloseWindows();
        OpenEvent(type);
    }
    static WorldMapSinglePVPCloudController& Clouds() { return World().SinglePVPCloudController(); }
    static void Explore(RapidVector2Int place) {
        TapTile(place);
        Press("Explore");
        Run(1);
    }
    // Checks the first march for both its state and its goal, so a march that is still exploring
    // an earlier place doesn't count as having reached this one.
    static bool HasExplored(RapidVector2Int place) {
        const auto marches = World().MarchController().GetMyMarchQueneEntryList(EnumMarchMethodType::MethodSinglePVP);
        return !marches.empty() && marches[0]->MarchState == EnumMarchState::StateExplore &&
               marches[0]->DstLocation() == place;
    }
};

TEST_F(SinglePVPTest, HeFindsAMatchAndExploresUnderTheClouds) {
    OpenPage();
    Look("royale");
    Press("Find a match");
    EXPECT_TRUE(Sees("Choose your team first"));
    Press("Your team");
    Run(1);
    Server->Answer("battle.royale.get.panel", {.errorCode = "E100020"});  // the page learns nothing new
    Tap("SaveButton");
    Run(1);
    Press("OK");
    Press("Ranks");
    Look("royale-ranks");
    Press("Match");
    // This gets past the check of HasTroops although the panel's reply was an error, so the page
    // must have learned of the team in another way.
    Press("Find a match");
    Run(1);
    Look("royale-waiting");
    // The refused cancel leaves the dialog open but turns its back key on. Without that, going
    // back couldn't close it.
    Server->Answer("battle.royale.cancel.roll.request", {.errorCode = "blog_activity_not_open"});
    Press("Cancel");
    PressBack();
    PressBack();
    EXPECT_FALSE(SeesNode("activitysinglepvpreadydialog")) << "a refusal doesn't hold him";
    Press("Find a match");
    // This cancel is accepted and closes the dialog by itself, which frees the button for the
    // search that leads into the match.
    Press("Cancel");
    Run(1);
    Press("Find a match");
    Arrive(SceneType::BigMap);
    Run(2);
    Look("royale-field");

    const RapidVector2Int home = World().GetHomePosition(), far = home + RapidVector2Int{9, 4};
    EXPECT_FALSE(Clouds().HasCloud(home + RapidVector2Int{2, 2}));
    // The clouds begin here: two tiles out is clear, and at three tiles just these two parts of
    // the tile are covered.
    EXPECT_EQ(Clouds().CloudsAt(home + RapidVector2Int{3, 0}), SinglePVPCloudEnum::R_U | SinglePVPCloudEnum::R_D);
    EXPECT_TRUE(Clouds().HasCloud(far));
    TapTile(far);
    EXPECT_TRUE(Sees("Unexplored"));
    Look("royale-clouds");
    CloseWindows();
    Explore(far);
    WaitUntil([&] { return HasExplored(far); }, 120);
    EXPECT_FALSE(Clouds().HasCloud(far));
    // The way is cleared as well as its goal. The middle lies about four tiles from home along x,
    // beyond the tile at three that was partly covered at the start.
    EXPECT_FALSE(Clouds().HasCloud((home + far) / 2));
    Look("royale-explored", {"worldmaphomeindicator"});

    const RapidVector2Int crate{88, 362};
    Explore(crate);
    WaitUntil([&] { return HasExplored(crate); }, 120);
    // The second march sets out from the place explored first, not from home.
    EXPECT_EQ(Sent("p2p.world.march").GetLong("src_point"), DevWorld::PointOf(far));
    Run(1);
    Look("royale-crate");

    CloseWindows();
    Tap("MiniMapButton");
    Run(1);
    EXPECT_FALSE(SeesNode("minimapview/TitleBgImage"));
    EXPECT_TRUE(SeesNode("RotateRect/Clouds"));
    Look("royale-minimap");
    PressBack();

    const Callback<> waysOut[] = {[] { Tap("uitdenteritem/Btn"); }, [] { TDSceneJumper().Goto(); },
                                  [] { RTSJumper(EnumRTSJumperType::Normal).Goto(); },
                                  [] { RTSZone::UseRefreshGoods(); }};
    // The windows are closed after each attempt, so the message from one way out can't satisfy the
    // check of the next.
    for (const Callback<>& leave : waysOut) {
        leave();
        Run(0.5);
        EXPECT_TRUE(Sees("This works only in your own kingdom.")) << "he would find no way back";
        CloseWindows();
    }

    // He asks for his home, yet the login has to bring him back to the battlefield's map.
    LoginSystem::Relogin(ShowLoadingView | WithoutTestUi, EnumLoginJumpTarget::Home, "test");
    Run(1);
    Arrive(SceneType::BigMap);
    Run(2);
    EXPECT_FALSE(Clouds().HasCloud(far)) << "the server knows where he has been";
    Press("Leave");
    Press("OK");
    // The battlefield and his own kingdom are both a BigMap, so Arrive alone could be satisfied by
    // the one he is leaving. The kingdom's number tells them apart.
    WaitUntil([this] { return Player().KingdomId() == 1; });
    Arrive(SceneType::BigMap);

    OpenPage(EnumActivityEventType::kEventTypePVPQuest);
    EXPECT_TRUE(Sees("1/1"));
    Look("royale-tasks");
    Press("Claim");
    Run(1);
    PressBack();
    EXPECT_TRUE(Sees("Claimed"));
    OpenPage();
    Press("Shop");
    Run(1);
    Look("royale-shop");
}

TEST_F(SinglePVPTest, WhoIsQueuedLateCanStillGiveUp) {
    Server->Kingdom(9005)["royale"]["players"] = 100;
    OpenPage();
    Press("Your team");
    Run(1);
    Tap("SaveButton");
    Run(1);
    // The answer takes 20 seconds. After 18 the windows are closed, and 3 more bring it in while
    // the page is gone; the dialog must appear all the same, or there would be no Cancel to press.
    Server->Answer("battle.royale.roll.request", {.delay = 20});
    Press("Find a match");
    Run(18);
    CloseWindows();
    Run(3);
    Press("Cancel");
    EXPECT_TRUE(Sent("battle.royale.cancel.roll.request"));
}

TEST_F(SinglePVPTest, ItsClockAndHoursAreInWorldTimeEverywhere) {
    constexpr size_t untilTheHour = 13;
    // In this POSIX notation the sign is reversed: JST-9 is nine hours ahead of UTC, so hours
    // taken from the device would differ from world time.
    Zone::Set("JST-9");
    OpenPage();
    const auto now = static_cast<double>(TimeHelper::GetWorldTimestampInSec());
    // Compared up to the hour, so that seconds passing between the page's reading of the clock and
    // this one don't matter.
    EXPECT_TRUE(Sees("World time: " + TimeHelper::GetGameSampleTimeString(now).substr(0, untilTheHour)));
    const auto& stages = GetActivity<SinglePvp::ActivitySinglePVP>()->Stages;
    EXPECT_FALSE(stages.empty());
    for (const auto& stage : stages)
        EXPECT_TRUE(Sees(TimeHelper::GetGameSampleTimeHMString(static_cast<double>(stage.StartTime)) + " - "));
    // Puts the zone back for the tests that follow. A failed EXPECT doesn't return, so this line
    // is reached even then.
    Zone::Set(nullptr);
}

}  // namespace
