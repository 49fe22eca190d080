/*
 * Plays the battle for the headquarters against the development server. The first test takes the
 * long way through the interface, from the declaration of war over camps and a fight to the
 * journey home; the others write their starting point straight into the server's data and look at
 * one rule each: the end of the fight, the truce, a defeat. The steps build on each other: war is
 * declared, GoToBattle ends the waiting phases and crosses over, and MarchOut then puts troops on
 * the first point.
 */
#include "activities/alliances/toysoldierhq/ToySoldierDataProvider.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/worldmap/DevMarches.h"
#include "worldmap/core/MapTest.h"
#include "worldmap/marches/control/WorldMapMarchController.h"
#include "worldmap/toysoldier/ToySoldierTiles.h"

namespace {

class ToySoldierHqTest : public MapTest {
protected:
    static constexpr int32_t field = 9007;
    // Three points in a line, 12 tiles apart. The first test relies on their order: vehicles is
    // out of reach until he holds commandos, and headquarters is expected in range once he stands
    // on vehicles.
    static constexpr RapidVector2Int commandos{76, 360}, vehicles{88, 360}, headquarters{100, 360};

    // Changes the server's data before the client logs in, so that the login already brings the
    // event and his alliance. He joins with rank 5, as the first test has him declare war as the
    // leader.
    void BeforeLogin() override {
        DevValue& alliance = *DevAlliances::Find(*Server, "a1");
        Server->Activities = {57239};
        alliance["members"].Get("uid", "200004")["rank"] = 4;
        DevAlliances::Join(Player(), alliance, 5);
    }
    void OpenPage() {
        CloseWindows();
        OpenEvent();
    }
    // True only once the troops have arrived and hold a point; a march under way has an entry,
    // too, but another state.
    static bool Stands() {
        const auto march = ToySoldiers().GetMarchQueueEntry();
        return march && march->MarchState == EnumMarchState::StateOccupy;
    }
    // Sets the phases before the fight to no length, so that the battlefield can be entered at
    // once. His alliance must have declared war by then, on the page or in the server's data.
    void GoToBattle() {
        for (const char* phase : {"signInSeconds", "waitSeconds", "readySeconds"})
            Server->Kingdom(field)["toyWar"][phase] = 0;
        OpenPage();
        Press("To the battle");
        Arrive(SceneType::BigMap);
        Run(2);
    }
    // Returns when the troops stand on commandos, so a test can go on with what needs a held
    // point.
    static void MarchOut() {
        TapTile(commandos);
        Press("Camp");
        Run(1);
        Tap("RightButton");
        WaitUntil(&Stands, 60);
    }
};

TEST_F(ToySoldierHqTest, TheLeaderDeclaresWarAndFightsFromPointToPoint) {
    OpenPage();
    Look("toy-hq");
    ScrollTo("Motor Pool");
    Press("Motor Pool");
    Run(1);
    Look("toy-hq-building");
    Press("Declare war");
    Press("OK");
    Run(1);
    Look("toy-hq-declared");
    Press("Rewards");
    Look("toy-hq-rewards");

    GoToBattle();
    Look("toy-hq-field");
    OpenPage();
    Press("To the battle");
    Run(1);
    EXPECT_EQ(Player().KingdomId(), field) << "he is there already";
    Tap("MiniMapButton");
    Run(1);
    Look("toy-hq-map", {"minimapitem"});
    CloseWindows();
    TapTile(vehicles);
    EXPECT_FALSE(Sees("Camp")) << "out of reach";
    MarchOut();
    Run(1);
    EXPECT_TRUE(Sees("On your point"));
    Look("toy-hq-point");
    TapTile(vehicles);
    Press("Camp");
    // Troops that have just camped may not move on at once: this second order must be answered
    // with the notice to rest.
    WaitUntil([] { return Sees("have to rest"); });
    CloseWindows();

    WaitUntil([] { return Sees("Fight"); }, 90);
    Look("toy-hq-rival");
    TapTile(commandos);
    Press("Details");
    Run(1);
    Tap("m_moveNode");
    Run(1);
    Look("toy-hq-occupants");
    PressBack();
    Press("Fight");
    Press("OK");
    // Also ends when he has lost his point, so that a lost fight fails at the next check and
    // doesn't use up the whole waiting time.
    WaitUntil([] { return ToySoldiers().SelfScore.Value() > 0 || !ToySoldiers().HasOccupidPoint(); });
    EXPECT_GT(ToySoldiers().SelfScore.Value(), 0);

    TapTile(vehicles);
    Press("Camp");
    // The march must set out from the point that he holds, not from his city.
    EXPECT_EQ(Sent("p2p.world.march").GetLong("src_point"), DevWorld::PointOf(commandos));
    TapTile(vehicles);
    Press("Details");
    Run(1);
    EXPECT_TRUE(Sees("Nobody stands here.")) << "he is still on his way";
    PressBack();
    // Standing somewhere isn't enough here: the target tells the new camp from the one on
    // commandos.
    WaitUntil([] { return Stands() && ToySoldiers().GetMarchQueueEntry()->DstLocation() == vehicles; }, 60);
    Run(1);
    EXPECT_TRUE(At<ToySoliderHqBaseTileModel>(headquarters)->IsInAttackRange);
    Look("toy-hq-next-point");

    // After a new login the held point and the score must be there again without anything kept
    // from before.
    Relogin();
    Enter();
    Run(2);
    EXPECT_TRUE(Sees("On your point"));
    EXPECT_GT(ToySoldiers().SelfScore.Value(), 0);
    // The first try to leave must be refused while troops are out. It succeeds after they have
    // been recalled and their march is gone.
    Press("Leave");
    Press("OK");
    Run(1);
    EXPECT_TRUE(Sees("troops")) << "they are still out";
    Press("Recall");
    Press("OK");
    WaitUntil([] { return !ToySoldiers().HasMarchQueue(); }, 60);
    Press("Leave");
    Press("OK");
    WaitUntil([this] { return Player().KingdomId() == 1; });
    Arrive(SceneType::BigMap);
    WaitUntil([] { return SeesNode("Permanent/activityentrancepanel/Body/mBtnArrow"); });  // the offers are back
}

TEST_F(ToySoldierHqTest, AnOpenPageTellsTheWinnersOnceTheFightIsOver) {
    Server->Kingdom(field)["war"]["declared"]["a1"] = 1;
    DevValue& rules = Server->Kingdom(field)["toyWar"];
    rules["signInSeconds"] = rules["waitSeconds"] = 0;
    const int64_t begun = Player()["activity"].Get("id", 57239)["startTime"].Long();
    // The times are in milliseconds, the rule in seconds. If the event began 100,000 ms ago, this
    // gives 100 + 8 = 108, so the fight is still on when the page opens, and Run(12) carries the
    // open page past its end.
    rules["fightSeconds"] = (Player().Now() - begun) / 1000 + 8;
    OpenPage();
    const std::string winner = (*DevAlliances::Find(*Server, "a1"))["alliancename"].Text();
    EXPECT_FALSE(Sees(winner));
    Run(12);
    EXPECT_TRUE(Sees(winner)) << WhatHeSees();
}

TEST_F(ToySoldierHqTest, ARivalStrikesOnlyAfterTheTruce) {
    Server->Kingdom(field)["war"]["declared"]["a1"] = 1;
    GoToBattle();
    MarchOut();
    // The rival must stand there before the truce is set, else the test would only show that
    // nobody had come yet.
    WaitUntil([] { return Sees("Fight"); }, 90);
    DevValue& march = Server->Kingdom(field)["marches"].Get("ouid", Player().GameUid);
    // 300,000 ms are 300 seconds. The first skip stops at 280, some 20 seconds before the truce
    // ends; the second goes on to 320, some 20 seconds after it.
    march["kept"]["truce"] = Player().Now() + 300'000;
    const auto hasFought = [this] { return !Server->Kingdom(field)["war"]["points"].Keys().empty(); };
    Skip(280);
    EXPECT_FALSE(hasFought());
    Skip(40);
    EXPECT_TRUE(hasFought());
}

TEST_F(ToySoldierHqTest, WhoeverIsBeatenHoldsHisPointNoLonger) {
    Server->Kingdom(field)["war"]["declared"]["a1"] = 1;
    GoToBattle();
    MarchOut();
    Run(1);
    EXPECT_TRUE(ToySoldiers().HasOccupidPoint());
    TapTile(commandos);
    Press("Details");
    Run(1);
    EXPECT_TRUE(SeesNode("toysoldierdetailview"));
    // The news comes while his troops still stand there.
    Player().Push("push.tshq.occupy.crash", DevValue::Object());
    // Sent right after the news, so that the client has to cope with a defeat that it hears of
    // before the march itself has changed.
    DevMarches::Recall(Player(), Server->Kingdom(field)["marches"].Get("ouid", Player().GameUid));
    Run(1);
    EXPECT_FALSE(SeesNode("toysoldierdetailview")) << "he is shown his city";
    EXPECT_TRUE(ToySoldiers().HasMarchQueue()) << "they are on their way home";
    EXPECT_FALSE(ToySoldiers().HasOccupidPoint());
    EXPECT_EQ(At<ToySoliderHqBaseTileModel>(vehicles)->AttackCdTime, 0) << "his next troops needn't rest";
    TapTile(commandos);
    Press("Camp");
    EXPECT_TRUE(Sees("still on their way"));

    Relogin();
    // The same news again, but now he is in his city: it must not open the map.
    Player().Push("push.tshq.occupy.crash", DevValue::Object());
    Run(2);
    EXPECT_TRUE(IsHome()) << "off the map, he isn't taken there";
}

}  // namespace
