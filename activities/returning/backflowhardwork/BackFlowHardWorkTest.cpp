/*
 * Follows the daily tasks over several days: a claim on the first, fresh tasks on the second, and
 * a last day after which the page must stop asking.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "devserver/PlayTest.h"

namespace {

class BackFlowHardWorkTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57207}; }
};

TEST_F(BackFlowHardWorkTest, WhoHasComeBackHasOtherTasksEachDay) {
    // 60 troops pass the task's goal of 50, so its reward can be claimed.
    Player().Raise("troops.trained", {{"id", 107000}, {"num", 60}});
    WaitUntil([this] { return HasDot(); });
    Relogin();
    EXPECT_TRUE(HasDot());
    OpenEvent();
    WaitUntil([] { return SeesNode("mBtnGet"); });
    EXPECT_TRUE(Sees("Phase 2/7"));
    Look("back-daily");
    const int64_t gold = Player().Gold();
    Tap("mBtnGet", "50 troops");
    WaitUntil([&] { return Player().Gold() > gold; });
    Run(1);
    EXPECT_FALSE(HasDot());
    PressBack();

    BeginNextDay();
    EXPECT_TRUE(Sees("Phase 3/7"));
    // Yesterday's 60 troops don't count towards the new day.
    EXPECT_TRUE(Sees("0/50"));

    // NextMidnight is in milliseconds and EndTime in seconds. The event now ends one hour into the
    // next day, so no further day follows that one.
    GetActivityInfoByType(EnumActivityEventType::kEventTypeBackEveryDayWelfare)->EndTime =
        Player().NextMidnight() / 1000 + 3600;
    BeginNextDay();
    EXPECT_TRUE(Sees("Phase 4/7"));
    const size_t asked = AllSent("back.daily.welfare.panel").size();
    Run(12);
    EXPECT_EQ(AllSent("back.daily.welfare.panel").size(), asked);  // no other tasks come
}

}  // namespace
