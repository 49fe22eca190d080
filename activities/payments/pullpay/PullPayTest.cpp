/*
 * Plays two pull-pay events: one with stages, where claiming both tasks of a phase brings the next
 * phase, and one without, whose button leads away from the page.
 */
#include "activities/framework/ActivityTypes.h"
#include "devserver/PlayTest.h"

namespace {

using enum EnumActivityEventType;

class PullPayTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57219, 57220}; }
    static void OpenPage(EnumActivityEventType type) {
        OpenEvent(type);
        WaitUntil([] { return SeesNode("mBtnGet"); });
    }
    void Do(const char* kind, int32_t count) { Player().Raise("deed", {{"kind", kind}, {"count", count}}); }
};

TEST_F(PullPayTest, EachEventHasItsTasksAndStagesFollowEachOther) {
    Do("vipPoints", 200);
    Do("pay", 1);
    WaitUntil([] { return HasDot(kEventTypePullPayVipProgress); });
    // The dot has to be back after a new login, before the page is opened.
    Relogin();
    EXPECT_TRUE(HasDot(kEventTypePullPayVipProgress));
    OpenPage(kEventTypePullPayVipProgress);
    EXPECT_TRUE(Sees("Phase 1/3"));
    Look("pull-pay-vip");
    const int64_t gold = Player().Gold();
    Tap("mBtnGet", "200 VIP");
    WaitUntil([&] { return Player().Gold() == gold + 50; });
    PressBack();  // what he has got
    Tap("mBtnGet", "Buy 1 pack");
    // Each of the two tasks gives 50 gold, and the sum is compared with the amount before the
    // first claim.
    WaitUntil([&] { return Player().Gold() == gold + 100; });
    PressBack();
    // The tasks of the second phase start at 0, so nothing can be claimed and the dot goes out.
    EXPECT_TRUE(Sees("Phase 2/3") && Sees("0/500"));
    EXPECT_FALSE(HasDot(kEventTypePullPayVipProgress));
    CloseWindows();

    OpenPage(kEventTypePullPayTroopDesign);
    Look("pull-pay-weapons");
    EXPECT_FALSE(Sees("Phase"));
    Tap("mBtnGet", "Upgrade weapons 1 time");  // goes to where that is done
    EXPECT_FALSE(SeesNode("activitypullpayview"));
}

}  // namespace
