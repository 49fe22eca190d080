/*
 * Plays the shop of packs that points make cheaper. The first test earns points with a purchase,
 * spends some on a lower price and checks that this price outlasts a new login. The second ends
 * the time for points and expects the alert that doesn't offer more purchases.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/stores/discountshop/CrazyDiscountShopActivity.h"
#include "devserver/PlayTest.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/models/PlayerModel.h"

namespace {

class DiscountShopTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57228}; }
    static int64_t ToyPoints() { return Me().ToyPoints.Value(); }
    // Returns what the purchase cost, as the drop in ToyPoints. It waits for the balance to fall,
    // so it can't be used for a pack that costs nothing.
    static int64_t Buy(const char* price) {
        const int64_t before = ToyPoints();
        Press(price);
        Press("Use vouchers");
        WaitUntil([&] { return ToyPoints() < before; });
        const int64_t paid = before - ToyPoints();
        Run(1);
        PressBack();
        return paid;
    }
};

TEST_F(DiscountShopTest, PurchasesEarnPointsThatMakePacksCheaper) {
    OpenEvent();
    Look("discount-shop");
    Press("Only $4.99");
    EXPECT_TRUE(Sees("You have too few points."));
    PressBack();
    const int64_t full = Buy("$9.99");
    EXPECT_TRUE(Sees("Score: 100"));
    Press("Only $4.99");
    Look("discount-question");
    Press("OK");
    Run(1);
    // The purchase brought 100 points, and the step has cost 50 of them.
    EXPECT_TRUE(Sees("Score: 50"));
    Look("discount-cheaper");
    Relogin();  // the price that he has paid for stays
    OpenEvent();
    EXPECT_LT(Buy("$4.99"), full);
    EXPECT_TRUE(Sees("You may still buy 1 of these."));
}

TEST_F(DiscountShopTest, OffersPurchasesForPointsOnlyWhileTheyBringSome) {
    OpenEvent();
    // Changes just the client's Model, which the next reply would replace. SecondsForPoints is
    // then 0 or less, which counts as over.
    GetActivity<DiscountShop::CrazyDiscountShopActivity>()->Model.GetPointEndTime =
        TimeHelper::GetWorldTimestampInSec();
    Press("Only $4.99");
    EXPECT_TRUE(Sees("Your score isn't enough for that."));
}

}  // namespace
