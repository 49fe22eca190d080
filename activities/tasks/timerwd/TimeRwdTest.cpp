/*
 * Checks the online rewards in both forms, skipping the clock instead of waiting. The first test
 * follows a milestone from the countdown through its claim to a new login and a new day. The
 * second sends a reward's time without the event, and the third turns the switch off to get
 * cargos. They compare what the main screen and windows show with the time that NextRewardTime
 * gives.
 */
#include "activities/tasks/timerwd/TimeRwdOperation.h"
#include "activities/tasks/timerwd/TimeRwds.h"
#include "devserver/PlayTest.h"
#include "foundation/utils/time/TimeHelper.h"

namespace {

class TimeRwdTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {58020}; }
    static int64_t SpeedUps() { return Owned(200201); }
};

TEST_F(TimeRwdTest, AMilestoneIsClaimedOnceItIsReached) {
    // The first milestone comes at the end of a second, after the one to which its time is rounded.
    DevValue& since = Player().Kept["activities"]["58020"]["today"]["since"];
    // Cuts the milliseconds off and sets them to 999: 12345 becomes 12000 + 999 = 12999.
    since = since.Long() / 1000 * 1000 + 999;
    Run(1);
    Look("online-main-screen");
    // The late reply leaves time to see the window before its milestones are there.
    Server->Answer("online.panel", {.delay = 5});
    Tap("mNodeTimeReward1");
    EXPECT_TRUE(Sees("New rewards in"));
    Look("online-panel-loads");
    WaitUntil([] { return SeesNode("mBtnGet"); });
    EXPECT_TRUE(Sees("Play for 5 minutes"));
    Look("online-panel");
    // Stops three seconds early, so that the button is seen to change while the window is open.
    Skip(static_cast<double>(*TimeRwd::NextRewardTime() - TimeHelper::GetWorldTimestampInSec() - 3));
    WaitUntil([] { return Sees("Claim"); });
    EXPECT_TRUE(Sees("Online today: 5 minutes"));
    const int64_t before = SpeedUps();
    Tap("mBtnGet", "Play for 5 minutes");
    WaitUntil([&] { return SpeedUps() == before + 2; });
    Run(3);
    EXPECT_TRUE(Sees("Claimed"));

    Relogin();
    // A range and not an exact time, because the steps before it take some seconds themselves.
    EXPECT_GT(*TimeRwd::NextRewardTime(), TimeHelper::GetWorldTimestampInSec() + 500);
    EXPECT_LT(*TimeRwd::NextRewardTime(), TimeHelper::GetWorldTimestampInSec() + 600);

    // The second one is ready by then. A new day sends it by mail, and the window counts down to the first again.
    Skip(610);
    BeginNextDay();
    EXPECT_TRUE(std::as_const(Player().Kept)["mails"].Find("contents", "online_left_mail"));
    TimeRwd::ShortCutClick();
    Run(1);
    // The first milestone needs 5 minutes, or 300 seconds. More than 200 left shows that the count
    // has started again.
    EXPECT_GT(*TimeRwd::NextRewardTime(), TimeHelper::GetWorldTimestampInSec() + 200);
}

TEST_F(TimeRwdTest, AfterTheLastMilestoneHeCanStillClaim) {
    Server->Activities = {};
    Relogin();
    Run(1);
    EXPECT_FALSE(SeesNode("mNodeTimeReward2"));
    // In the form with milestones a time of 0 counts as known, unlike the initial -1, so the
    // button must appear even without the event.
    TimeRwd::ParseData(DevValue{{"cargo", {{"rewardTime", int64_t{0}}}}}.ToObject());
    Run(2);
    EXPECT_TRUE(SeesNode("mNodeTimeReward2"));
}

TEST_F(TimeRwdTest, InItsOtherFormOneCargoFollowsTheOther) {
    // With the switch off, a tap on the main screen leads to the cargo, or to a toast while it
    // hasn't arrived.
    Player()["item_switch"]["online2_reward"] = 0;
    Relogin();
    Run(1);
    Tap("mNodeTimeReward1");
    EXPECT_TRUE(Sees("not arrived yet"));
    Skip(610);
    Run(2);
    Tap("mNodeTimeReward2");
    Run(1);
    Look("online-cargo");
    const int64_t before = SpeedUps();
    Tap("m_btnOk");
    WaitUntil([&] { return SpeedUps() == before + 2; });
    EXPECT_FALSE(SeesNode("m_btnOk"));
    // ParseData takes the next cargo's time from the reply to the claim, so the wait starts over.
    EXPECT_GT(*TimeRwd::NextRewardTime(), TimeHelper::GetWorldTimestampInSec() + 500);
}

}  // namespace
