/*
 * Plays the event as a player would, through its window, the world map and the watchtower, and
 * checks both what the client shows and sends and what the dev server has recorded. The long test
 * is one continuous story: each step needs the time skipped and the state left by the steps before
 * it. The two last tests skip the playing and set the wave counters by hand to reach the end of
 * the event.
 */
#include "activities/alliances/turkey/TurkeyComingActivity.h"
#include "activities/framework/ActivitySystem.h"
#include "alliance/core/AllianceEventDataProvider.h"
#include "city/buildings/BuildingDataProvider.h"
#include "city/operations/BuildOperationSystem.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "ui/core/UIManager.h"
#include "worldmap/seasonal/FestivalTest.h"

namespace {

class TurkeyComingTest : public FestivalTest {
protected:
    TurkeyComingTest() : FestivalTest(57100) {}
};

class TurkeyComingAloneTest : public TurkeyComingTest {
protected:
    // Set in the constructor, which gtest runs before SetUp and the test's body.
    TurkeyComingAloneTest() { mJoins = false; }
};

TEST_F(TurkeyComingAloneTest, AnAllianceThatAcceptsHimShowsItsWaves) {
    OpenEvent();
    EXPECT_TRUE(Sees("Let them out"));
    JoinAlliance();
    Run(1);
    UIManager::AlertViewManager().CloseAllView();  // his welcome
    Skip(60);
    WaitUntil([] { return Sees("Wave 0"); });  // an officer has let them out
}

TEST_F(TurkeyComingTest, AnOfficerLetsThemOutAndWavesCome) {
    OpenEvent();
    Look("turkeys-ready");
    Press("Let them out");
    Look("turkeys-choice");
    Press("Hens");
    Press("OK");
    EXPECT_EQ(Sent("turkey.coming.open").GetInt("dl"), 2);
    Run(1);
    // Matching only up to the minutes lets seconds pass: from 00:01:59 down to 00:01:00 it holds.
    // The 125 seconds skipped later outlast any such countdown.
    EXPECT_TRUE(Sees("Hens") && Sees("00:01:"));
    Look("turkeys-waves");
    Tap("mLabelLocationNum");
    Arrive(SceneType::BigMap);
    Run(1);
    Look("turkeys-house");
    TapTile(Nearest(EnumTileType::TurkeyHenhouse));
    EXPECT_TRUE(Sees("Hens: 5 waves"));
    Look("turkeys-house-popup");
    CloseWindows();

    World().EnterWorldWithCheck();
    Skip(125);
    Run(3);
    Look("turkeys-march");
    Systems().BuildOperation()->WatchtowerHandler.ShowWatchtowerView(
        City().getMaxLvBuildByType(EnumBuildingType::WATCH_TOWER));
    Run(1);
    EXPECT_TRUE(Sees("Wave 1"));
    Look("turkeys-watchtower");
    CloseWindows();
    Skip(40);
    Run(2);
    EXPECT_TRUE((*DevAlliances::Of(Player()))["log"].Find("t", EnumAllianceEvent::TurkeyComingCrash));
    OpenEvent();
    Press("Points");
    Run(1);
    EXPECT_TRUE(Sees("200") && Sees("Stage 1"));
    Look("turkeys-score");
    Press("Ranking");
    Run(1);
    Look("turkeys-ranking");
    EXPECT_FALSE(std::as_const(Player().Kept)["mails"].Find("contents", "turkey_stage_mail"));
    Skip(120);
    Run(1);
    EXPECT_TRUE(std::as_const(Player().Kept)["mails"].Find("contents", "turkey_stage_mail")) << "both have the points";
    // Counted only now, so that requests made on the way here don't matter; only a new one within
    // the next 15 seconds would fail the test.
    const size_t asked = AllSent("turkey.coming.info").size();
    Run(15);
    EXPECT_EQ(AllSent("turkey.coming.info").size(), asked) << "on this tab nobody waits for the next wave";

    const int64_t points = ActivityRecord(Player(), 57100)["ms"].Long();
    // By reference, so that the server's own record loses its troops and not a copy.
    for (DevValue& kind : Player()["army"]) kind["free"] = 0;
    Skip(120);
    Run(1);
    // Shows that the third wave did come; without this, unchanged points would prove nothing.
    EXPECT_EQ(ActivityRecord(Player(), 57100)["attt"].Int(), 3);
    EXPECT_EQ(ActivityRecord(Player(), 57100)["ms"].Long(), points) << "nobody was at home to fight the third wave";
}

TEST_F(TurkeyComingTest, AfterTheLastWaveTheWatchtowerWaitsForNoOther) {
    // A reference to the activity's own model, which the changes below must reach.
    TurkeyComing::ChooseModel& waves = GetActivity<TurkeyComing::TurkeyComingActivity>()->ChooseModel;
    waves.IsOpen = true;
    waves.AttackTimes = waves.MaxWave = 5;
    // Two seconds ahead, so the countdown runs out well within the nine seconds run below.
    waves.NextAttackTime = static_cast<int32_t>(TimeHelper::GetWorldTimestampInSec()) + 2;
    Systems().BuildOperation()->WatchtowerHandler.ShowWatchtowerView(
        City().getMaxLvBuildByType(EnumBuildingType::WATCH_TOWER));
    const size_t asked = AllSent("turkey.coming.info").size();
    Run(9);
    EXPECT_EQ(AllSent("turkey.coming.info").size(), asked);
}

TEST_F(TurkeyComingTest, WavesAreOverWithTheLastOne) {
    const auto now = static_cast<int32_t>(TimeHelper::GetWorldTimestampInSec());
    const auto isOver = [](int32_t come, int32_t most, int32_t next) {
        TurkeyComing::ChooseModel model;
        model.AttackTimes = come;
        model.MaxWave = most;
        model.NextAttackTime = next;
        return model.IsOver();
    };
    // All three waves have come, but the next time is still ahead, so the last isn't over; once
    // that time is past, it is. With a fourth of three counted, the time no longer matters.
    EXPECT_FALSE(isOver(3, 3, now + 10));
    EXPECT_TRUE(isOver(3, 3, now - 10));
    EXPECT_TRUE(isOver(4, 3, now + 10));
}

}  // namespace
