/*
 * Buys and looks at packs in the store, checking that the price follows the steps, on the button
 * as well as in what is charged.
 */
#include "devserver/PlayTest.h"
#include "player/models/PlayerModel.h"

namespace {

class MysteryStoreTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57225}; }
};

TEST_F(MysteryStoreTest, EachPurchaseIsChargedAsItsStepSays) {
    const auto points = [] { return Me().ToyPoints.Value(); };
    OpenEvent();
    Look("mystery-store");
    std::vector<int64_t> paid;
    // Each price can be pressed only once the purchase before it has moved the pack to its next
    // step.
    for (const char* price : {"$9.99", "$4.99", "$0.99"}) {
        const int64_t before = points();
        Press(price, "Commander's Secret");
        Press("Use vouchers");
        // The payment is made in vouchers, so a fall of the points shows that it went through.
        // Only the order of the amounts is checked later, not their size.
        WaitUntil([&] { return points() < before; });
        paid.push_back(before - points());
        Run(1);
        PressBack();
    }
    EXPECT_GT(paid[0], paid[1]);
    EXPECT_GT(paid[1], paid[2]);
    Look("mystery-store-cheapest");
    // The step reached has to survive a new login.
    Relogin();
    OpenEvent();
    EXPECT_TRUE(Sees("You may buy 1 more."));
}

TEST_F(MysteryStoreTest, TheWindowWithTheContentsNamesThePriceOfTheStep) {
    OpenEvent();
    Tap("mBtnDetail", "Marshal's Secret");
    Run(1);
    EXPECT_EQ(TextOf("Bottom/m_costBtn"), "$9.99");  // half of its full price
}

}  // namespace
