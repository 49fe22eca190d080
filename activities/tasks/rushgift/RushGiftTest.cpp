/*
 * Follows the points from finished tasks to a claimed milestone, and the red dot along the way. A
 * single event of 120 trained troops finishes a task on each of the two open days; their coins
 * then pay for the first gift. Logging in again checks that the claim is kept.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/tasks/rushgift/RushGiftActivity.h"
#include "devserver/PlayTest.h"

namespace {

class RushGiftTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57214}; }
    static bool HasDot() { return GetActivity<RushGift::RushGiftActivity>()->BoolNotify().Value(); }
    static int64_t Gifts() { return Owned(200203); }
    void OpenPage() {
        OpenEvent();
        WaitUntil([] { return SeesNode("mBtnGet"); });
    }
};

TEST_F(RushGiftTest, TasksBringCoinsAndCoinsBringGifts) {
    const int64_t gifts = Gifts();
    Player().Raise("troops.trained", {{"id", 107000}, {"num", 120}});
    WaitUntil([] { return HasDot(); });
    Relogin();
    EXPECT_TRUE(HasDot());
    OpenPage();
    Look("rush-gift");
    Tap("m_btnDay1", "3");
    EXPECT_TRUE(Sees("50/50"));  // that day isn't open yet
    Tap("mBtnGet", "50 troops");
    WaitUntil([] { return GetActivity<RushGift::RushGiftActivity>()->Model.TotalScore == 10; });
    Tap("m_btnDay1", "2");
    Tap("mBtnGet", "100 troops");
    // The first task brought 10 points and this one 20 more, which is enough for the milestone at
    // 20.
    WaitUntil([] { return GetActivity<RushGift::RushGiftActivity>()->Model.TotalScore == 30; });
    Run(1);
    EXPECT_FALSE(HasDot());
    Look("rush-gift-reached");
    Tap("mBox", "20");
    WaitUntil([=] { return Gifts() == gifts + 1; });
    Run(3);
    // The right arrow leads to the next four milestones, among them the one at 750.
    Tap("Top/Right");
    EXPECT_TRUE(Sees("750"));
    Look("rush-gift-next");
    CloseWindows();
    Relogin();
    OpenPage();
    // This milestone is claimed already, so the tap must neither send a second request nor add a
    // gift.
    Tap("mBox", "20");
    Run(1);
    EXPECT_EQ(Gifts(), gifts + 1);
    EXPECT_EQ(AllSent("rush.gift.allup.reward").size(), 1u);
    Tap("mBtnTip");
    EXPECT_TRUE(Sees("still claim what is left"));

    // With the end moved to now, the deed that follows must not finish a task and light the dot.
    Player()["activity"].Get("id", 57214)["rewardTime"] = Player().Now();  // the tasks are over
    Player().Raise("deed", {{"kind", "research"}, {"count", 1}});
    Run(1);
    EXPECT_FALSE(HasDot());
}

}  // namespace
