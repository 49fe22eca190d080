/*
 * Plays the military rank's page against the test server, from opening it to claiming and leaving,
 * and checks the progress bar's arithmetic on a bare model without a page. The played test logs in
 * anew after it changes the player's data, and waits for a text to appear before it goes on.
 */
#include "activities/battles/militaryrank/ActivityMilitaryRank.h"
#include "activities/battles/militaryrank/MilitaryRanks.h"
#include "devserver/PlayTest.h"
#include "devserver/features/activities/ActivityHandlers.h"

namespace {

using namespace MilitaryRank;

class MilitaryRankTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {59170}; }
    static void OpenPage() {
        Tap("m_playerBG");
        Run(1);
        Tap("mSprMilitary");
        WaitUntil([] { return Sees("In service"); });
        Run(1);
    }
};

TEST_F(MilitaryRankTest, StagesThatAreClaimedRaiseHisRank) {
    Player()["playerInfo"]["sciencePower"] = 30000;
    Relogin();
    EXPECT_TRUE(MilitaryRank::Bulb().Value());
    OpenPage();
    Look("military-rank");
    EXPECT_TRUE(Sees("Recruit"));
    Press("Claim");
    WaitUntil([] { return Sees("Corporal"); });
    EXPECT_FALSE(MilitaryRank::Bulb().Value());
    Run(3);
    Look("military-rank-claimed");

    RunningActivity(Player(), 59170)["endTime"] = Player().Now();
    Relogin();  // the event's next run has begun
    EXPECT_FALSE(MilitaryRank::Bulb().Value());
    OpenPage();
    Tap("activitymilitaryentrycell", "Research");
    Run(1);
    EXPECT_TRUE(Sees("Trap Workshop"));
    Look("military-rank-ways");
    Press("Go");
    Run(3);
    EXPECT_FALSE(SeesNode("activitymilitaryrankmainview"));
    Look("military-rank-research");
}

TEST_F(MilitaryRankTest, TheBarHasAQuarterForEachStage) {
    struct Case {
        double value;
        std::vector<double> section;
        int32_t level;
        double progress;
    };
    // One model serves every case, so ParseFrom must replace what the case before left: the empty
    // section has to fall back to level 0 and progress 0.
    const auto entry = Make<MilitaryRankEntryModel>();
    // Each of three stages is worth 0.25, and the way to the next counts in proportion: 150 is
    // past 100 and halfway to 200, so 0.25 + 0.5 * 0.25 = 0.375. Sections may come unsorted, and
    // those after the third don't raise the level.
    for (const Case& each : std::vector<Case>{{150, {100, 200, 300}, 1, 0.375},
                                              {300, {100, 200, 300}, 3, 0.75},
                                              {600, {100, 200, 300}, 3, 1},
                                              {900, {100, 200, 300, 400, 500}, 3, 1},
                                              {150, {300, 100, 200}, 1, 0.375},
                                              {5, {0}, 1, 0.25},
                                              {5, {}, 0, 0}}) {
        SFSObject data;
        data.Put("value", each.value);
        data.Put("section", each.section);
        entry->ParseFrom(data);
        EXPECT_EQ(entry->ProgressLevel, each.level);
        EXPECT_DOUBLE_EQ(entry->ProgressValue, each.progress);
    }
}

}  // namespace
