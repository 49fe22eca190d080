/*
 * Follows a returning player from the welcome through his missions to a claimed reward, with a new
 * login in between to show that the welcome doesn't come twice and that progress is kept.
 */
#include "activities/churnpush/ActivityChurnPushQuest.h"
#include "activities/framework/ActivitySystem.h"
#include "devserver/PlayTest.h"

namespace {

class ChurnPushTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57201}; }
    static ChurnPush::ActivityChurnPushQuest& Event() { return *GetActivity<ChurnPush::ActivityChurnPushQuest>(); }
};

TEST_F(ChurnPushTest, WhoComesBackIsWelcomedOnceAndLedToHisMissions) {
    WaitUntil([] { return SeesNode("mBtnConfirm"); });
    Look("churn-welcome");
    Tap("mBtnConfirm");
    WaitUntil([] { return Sees("0/100"); });
    Look("churn-missions");
    Tap("mBtnGet", "Log in on");
    EXPECT_TRUE(Sees("Come back tomorrow"));

    // Reports 100 trained soldiers without training them, which takes the mission from 0/100 to
    // 100/100.
    Player().Raise("troops.trained", {{"id", 107000}, {"num", 100}});
    WaitUntil([] { return Event().BoolNotify().Value(); });
    Relogin();
    // Gives a second welcome time to appear, so that its absence means something.
    Run(5);
    EXPECT_FALSE(SeesNode("mBtnConfirm"));
    Systems().Activity()->ShowActivityView(EnumActivityEventType::kEventChurnPushQuest);
    WaitUntil([] { return Sees("100/100"); });
    Tap("mBtnGet", "Train");
    PressBack();
    EXPECT_FALSE(Event().BoolNotify().Value());
    ScrollTo("Claimed");
}

}  // namespace
