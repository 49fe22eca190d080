/*
 * Plays through the offers page on a test server: it claims the coupons of the login task, spends
 * them on one pack, buys that pack and then replaces the offers twice. The steps build on each
 * other, since the amounts of gold checked later include what the earlier steps have cost.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/stores/responsivehouse/ResponsiveHouseActivity.h"
#include "devserver/PlayTest.h"

namespace {

class ResponsiveHouseTest : public PlayTest {
protected:
    // Set before the login, so that the event already runs when he comes in.
    void BeforeLogin() override { Server->Activities = {57204}; }
    static bool HasDot() { return GetActivity<ResponsiveHouse::ResponsiveHouseActivity>()->BoolNotify().Value(); }
    void OpenPage() {
        OpenEvent();
        WaitUntil([] { return Sees("Pack 1"); });
    }
};

TEST_F(ResponsiveHouseTest, TasksBringCouponsThatMakeAPackCheaper) {
    constexpr int32_t coupon = 211840, fiveMinutes = 200201;
    EXPECT_TRUE(HasDot());  // he has logged in
    OpenPage();
    Look("house");
    Tap("mBtnDiscount", "Pack 1");
    Press("OK");
    EXPECT_TRUE(Sees("You don't have enough"));
    Press("Get Rebate Coupon");
    WaitUntil([] { return Sees("Log in today"); });
    Look("house-tasks");
    Tap("mBtnGet", "Log in today");
    WaitUntil([] { return Owned(coupon) == 2; });
    // The login task was the one reward waiting, so claiming it puts the dot out.
    EXPECT_FALSE(HasDot());

    Press("Offers");
    WaitUntil([] { return Sees("Rebate Coupon: 2"); });
    Tap("mBtnDiscount", "Pack 1");
    Press("OK");
    WaitUntil([] { return Owned(coupon) == 0; });
    Look("house-cheaper");
    // Read after the coupons are spent, so that the differences below come from the purchase
    // alone.
    const int64_t gold = Gold(), speedUps = Owned(fiveMinutes);
    Tap("mBtnBuy", "Pack 1");
    Press("Buy");
    WaitUntil([=] { return Owned(fiveMinutes) == speedUps + 20; });
    EXPECT_EQ(Gold(), gold - 200);
    CloseWindows();
    // Logging in again shows that the lower price was also what the server charged.
    Relogin();
    EXPECT_EQ(Gold(), gold - 200);
    OpenPage();
    EXPECT_TRUE(Sees("Left: 2"));
    EXPECT_TRUE(Sees("300")) << "the coupons made only one cheaper";

    Press("Other offers (free)");
    EXPECT_FALSE(Sees("That costs"));
    Press("OK");
    WaitUntil([] { return Sees("Changes left: 2"); });
    EXPECT_EQ(Gold(), gold - 200);
    Press("Other offers");
    EXPECT_TRUE(Sees("That costs 50 gold."));
    Press("OK");
    WaitUntil([] { return Sees("Changes left: 1"); });
    EXPECT_EQ(Gold(), gold - 250);
}

}  // namespace
