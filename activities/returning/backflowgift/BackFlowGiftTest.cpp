/*
 * Buys one pack up to its limit of two, then logs in again to check that the count has been kept.
 */
#include "devserver/PlayTest.h"

namespace {

class BackFlowGiftTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57210}; }
};

TEST_F(BackFlowGiftTest, EachPackIsSoldAsOftenAsItsLimitSays) {
    const int64_t gold = Gold();
    OpenEvent();
    Look("back-flow-gifts");
    for (int time = 1; time <= 2; ++time) {
        Press("$0.99");
        Press("Use vouchers");
        // Each purchase brings 100 gold, so the second round waits for 200 above the start.
        WaitUntil([&] { return Gold() == gold + 100 * time; });
        PressBack();
        Run(1);
    }
    EXPECT_TRUE(Sees("Sold out"));
    Relogin();
    OpenEvent();
    EXPECT_TRUE(Sees("Bought 2 of 2"));
    EXPECT_FALSE(Sees("$0.99"));
    Look("back-flow-gifts-sold-out");
}

}  // namespace
