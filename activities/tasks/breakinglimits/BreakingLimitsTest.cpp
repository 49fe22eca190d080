/*
 * Plays the event from login to its end: claims a finished building goal, follows an unfinished
 * research goal to the list of sciences, and then checks the dot after two more logins.
 */
#include "devserver/PlayTest.h"
#include "devserver/features/activities/ActivityHandlers.h"

namespace {

class BreakingLimitsTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57227}; }
};

TEST_F(BreakingLimitsTest, AGoalIsClaimedOnceAndAnotherShowsTheWay) {
    Player()["building"].Get("itemId", 423000)["level"] = 34;
    Relogin();
    OpenEvent();
    Look("limits-claim");
    EXPECT_TRUE(Sees("Upgrade Vehicle Works to level 18"));
    EXPECT_TRUE(Sees("Now: Lv.30 +4"));
    const int64_t gold = Player().Gold();
    Tap("breakinglimitsview/mContent1/mBtn");
    // Waits for the gold to rise above the amount noted before the tap.
    WaitUntil([&] { return Player().Gold() > gold; });
    Run(3);
    EXPECT_TRUE(Sees("Claimed"));

    Press("Research");
    Look("limits-research");
    EXPECT_TRUE(Sees("Now: "));
    Tap("breakinglimitsview/mContent1/mBtn");
    Run(1);
    Look("limits-way");
    EXPECT_TRUE(SeesNode("sciencelistview"));

    Relogin();
    // The claimed goal must not light the dot again after a new login.
    EXPECT_FALSE(HasDot());
    RunningActivity(Player(), 57227)["endTime"] = Player().Now();
    Relogin();
    EXPECT_FALSE(HasDot()) << "the next run";
}

}  // namespace
