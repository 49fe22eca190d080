/*
 * Buys several presents in one exchange, checks the cards and the red point before and after a new
 * login, and follows the button to the event that brings more cards.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/stores/redemption/RedemptionPresentActivity.h"
#include "devserver/PlayTest.h"

namespace {

class RedemptionTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57053, 57094}; }
    static bool Waits() { return GetActivity<RedemptionPresent::RedemptionPresentActivity>()->BoolNotify().Value(); }
};

TEST_F(RedemptionTest, CardsBuySeveralPresentsAtOnceAsLongAsThereAreAny) {
    constexpr int32_t card = 210748, oneHour = 200203;
    const int64_t owned = Owned(oneHour);
    EXPECT_TRUE(Waits());
    OpenEvent(EnumActivityEventType::kEventTypeThanksgivingCharge);
    Look("redemption");
    Press("5 left");
    Look("redemption-buy");
    // The end of the slider gives 4, though 5 are left, because the cards run out first.
    Slide(1);
    Tap("ControlNode");
    EXPECT_EQ(Sent("thanksgiving.gift.exchange").GetInt("ex_num"), 4);
    // Four presents of two items each.
    WaitUntil([=] { return Owned(oneHour) == owned + 8; });
    EXPECT_EQ(Owned(card), 0);
    EXPECT_FALSE(Waits());
    // The new login shows that the server's count agrees with the client's own deduction.
    Relogin();
    EXPECT_EQ(Owned(card), 0);
    OpenEvent(EnumActivityEventType::kEventTypeThanksgivingCharge);
    EXPECT_TRUE(Sees("1 left"));
    Press("Get more");
    Run(1);
    EXPECT_TRUE(Sees("100 Gold"));
}

}  // namespace
