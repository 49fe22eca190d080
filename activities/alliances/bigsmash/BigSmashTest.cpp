/*
 * Plays the event against the dev server as a user would: the tests press buttons, tap tiles and
 * read the texts on the screen, and look into the models where the screen doesn't tell enough. The
 * first one goes all the way from the event's page through a troop to the battlefield and its
 * result. The last one needs no page, as it parses a made-up tile and checks how its defence falls
 * with time.
 */
#include "activities/alliances/bigsmash/BigSmashActivity.h"
#include "activities/framework/ActivitySystem.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "foundation/utils/time/TimeHelper.h"
#include "ui/core/UIManager.h"
#include "worldmap/bigsmash/BigSmashTiles.h"
#include "worldmap/core/MapTest.h"
#include "worldmap/marches/WorldMapMarchChecker.h"

namespace {

class BigSmashTest : public MapTest {
protected:
    // At<BigSmashCityTileModel>(centre) expects the city at this very tile, so the coordinates
    // must agree with the map of the battlefield.
    static constexpr RapidVector2Int centre{150, 150}, bunker{144, 156};

    void BeforeLogin() override {
        Server->Activities = {59174};
        JoinAlliance();
    }
};

TEST_F(BigSmashTest, HisTroopBeatsTheCentreAndWinsAStage) {
    OpenEvent();
    EXPECT_TRUE(Sees("Fights left: 25/25"));
    Look("smash-troops");
    Press("Create a team");
    Run(1);
    Look("smash-alone");
    // He leads a troop of one here, so OnClickFight passes the check for the leader and stops at
    // MinMember.
    Press("Fight");
    EXPECT_TRUE(Sees("needs more members"));
    Press("Invite");
    Run(30);
    CloseWindows();
    OpenEvent();
    Press("My team");
    Run(1);
    EXPECT_TRUE(Sees("Members: 2/5"));
    Look("smash-members");
    Press("Fight");
    // The run is kept short to catch the waiting interface while the fight is still being
    // prepared.
    Run(0.5);
    EXPECT_TRUE(UIManager::IsWaitingInterfaceVisible());
    WaitUntil([] { return Sees("The fight has begun!"); });
    Press("OK");
    Arrive(SceneType::BigMap);
    Run(2);
    EXPECT_TRUE(Sees("Stage 1/20"));
    EXPECT_TRUE(Sees("100.00%"));
    TapTile(centre);
    EXPECT_TRUE(Sees("1500/1500"));
    Look("smash-centre");
    TapTile(bunker);
    Look("smash-bunker");
    CloseWindows();
    const Ref<BigSmashCityTileModel> limited = At<BigSmashCityTileModel>(centre);
    // A limit of 0 makes the check fall whatever marches he has. The old limit is put back below,
    // as the same tile is the target of the real marches that follow.
    const int32_t most = std::exchange(limited->MaxQueue, 0);
    EXPECT_EQ(WorldMapMarchChecker::CheckMarchQueue(limited), EnumCheckState::Fall);
    EXPECT_TRUE(Sees("any more marches here"));  // whatever he could still research
    limited->MaxQueue = most;
    CloseWindows();
    SendTroopsTo(bunker, 10);
    SendTroopsTo(centre, 1000);
    EXPECT_TRUE(Sees("beaten back"));
    // The first attack is beaten back but still costs the centre more than 500 of its 1500 points.
    EXPECT_LT(At<BigSmashCityTileModel>(centre)->CurHp, 1000);
    Look("smash-field");
    // The skipped time lets the defence wear down between strikes. Five strikes are the limit, so
    // that a centre that doesn't fall makes the wait below fail and not the loop run on.
    for (int32_t strike = 0; strike < 5 && At<BigSmashCityTileModel>(centre)->CurHp > 0; ++strike) {
        Skip(60);
        Run(1);
        SendTroopsTo(centre, 1000);
    }
    WaitUntil([] { return Sees("Your troops have won"); });
    SendTroopsTo(centre, 10);  // too late to win anything
    WaitUntil([] { return Sees("Stages won: 1/20"); }, 120);
    Press("Ranking");
    Run(1);
    Look("smash-ranking");
}

TEST_F(BigSmashTest, HeLogsInOnABattlefieldWhoseEventIsOver) {
    // The crossing outlasts the event, which ends at this moment, so the login finds him on a
    // battlefield without a running event. He must still be in kingdom 9004 afterwards.
    DevCrossings::Cross(Player(), {.Kingdom = 9004, .Until = Player().Now() + 600'000});
    Player()["activity"].Get("id", 59174)["endTime"] = Player().Now();
    Relogin();
    EXPECT_EQ(Player().KingdomId(), 9004);
}

TEST_F(BigSmashTest, AnInvitationLeadsToItsTroop) {
    OpenEvent();
    const auto event = GetActivity<BigSmash::BigSmashActivity>();
    const std::string leader = event->PanelModel.TroopList.at(1).LeaderUid;
    CloseWindows();
    // Set before the page opens, as opening it uses the uid up: the next check expects it to be
    // empty.
    event->JumpToTroopMemberUid = leader;
    OpenEvent();
    EXPECT_TRUE(event->JumpToTroopMemberUid.empty());
    Tap("mButton");
    Run(1);
    EXPECT_TRUE(Sees("Members: 2/5"));
    Press("Leave");
    Run(1);
    EXPECT_TRUE(Sees("Create a team"));
    CloseWindows();
    // No troop has this member, so the page has to tell him so and not scroll anywhere.
    event->JumpToTroopMemberUid = "nobody";
    OpenEvent();
    WaitUntil([] { return Sees("isn't looking for members"); });
}

TEST_F(BigSmashTest, TheLeaderOfHisTroopBeginsAnotherFightIfHeMissedOne) {
    OpenEvent();
    Tap("mButton");
    WaitUntil([] { return Sees("The fight has begun!"); }, 60);
    CloseWindows();
    Skip(1900);
    Run(1);
    // The old message must be gone, or the wait at the end would be met by it and not by a second
    // fight.
    EXPECT_FALSE(Sees("The fight has begun!"));
    OpenEvent();
    WaitUntil([] { return Sees("The fight has begun!"); }, 60);
}

TEST_F(BigSmashTest, TheDefenceOfTheCentreWearsDown) {
    // Builds a city with a defence of 5000 whose wear began the given seconds ago. 100 seconds at
    // 2 take 200 and leave 4800; 2600 seconds would take 5200, so the result stops at 0. A start
    // that is still 100 seconds ahead would give 5200 by the same sum, but 5000 is the upper
    // limit.
    const auto defenceAfter = [](int32_t seconds, int32_t perSecond) {
        const auto city = Make<BigSmashCityTileModel>(World());
        const DevValue tile{{"smash_c_d", 5000},
                            {"bg_time", TimeHelper::GetWorldTimestampInSec() - seconds},
                            {"smash_sec_d", perSecond}};
        city->Parse(*Make<SFSDataReaderProperty>(tile.ToObject()));
        return city->CurDefence();
    };
    EXPECT_EQ(defenceAfter(100, 2), 4800);
    EXPECT_EQ(defenceAfter(2600, 2), 0);
    EXPECT_EQ(defenceAfter(100, 0), 5000);
    EXPECT_EQ(defenceAfter(-100, 2), 5000) << "it doesn't grow before it begins to wear";
}

}  // namespace
