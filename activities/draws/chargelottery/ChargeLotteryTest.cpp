/*
 * Plays the event through its page against the development server. The first test follows a round
 * from the payment through a refused and a successful draw to the removal that leads back to
 * Charge. The second checks how long the pay button stays locked after a purchase, and what frees
 * it.
 */
#include "activities/draws/chargelottery/ChargeLotteryActivity.h"
#include "activities/framework/ActivitySystem.h"
#include "devserver/PlayTest.h"
#include "ui/tools/Sight.h"

namespace {

using enum ChargeLottery::ChargeLotteryPanelModel::PanelState;

class ChargeLotteryTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57134}; }
    // Needs a panel that has already been loaded, so the event must have been opened.
    static int32_t State() { return GetActivity<ChargeLottery::ChargeLotteryActivity>()->Panel->CurrentState; }
    static void Pay() {
        Press("$4.99");
        Press("OK");
        Press("Use vouchers");
        WaitUntil([] { return State() == Lottery; });
        PressBack();
    }
};

TEST_F(ChargeLotteryTest, APackUnlocksADrawAndThenHeStrikesOneOut) {
    OpenEvent();
    Look("charge-lottery");
    Pay();
    // After a new login the unlocked draw can come only from the server, not from what the client
    // still held.
    Relogin();
    OpenEvent();
    Server->Answer("link.invest.draw", {.errorCode = "E100020"});
    Press("Draw");
    Run(1);
    PressBack();
    Look("charge-lottery-draw");
    Press("Draw");  // free again after a refusal
    WaitUntil([] { return Sees("You received"); });
    PressBack();
    EXPECT_EQ(State(), Remove);
    Look("charge-lottery-remove");
    Tap("mRemoveBtn");
    Press("OK");
    Run(1);
    EXPECT_EQ(State(), Charge);
    EXPECT_TRUE(Sees("$4.99"));
}

TEST_F(ChargeLotteryTest, WhileAPackIsOnItsWayHeOrdersNoOther) {
    OpenEvent();
    // Kept as a point, so the same place can be tapped again in whatever state the button is.
    const Vector2 button = *Sight().AimAtWords("$4.99").point;
    Press("$4.99");
    Press("OK");
    Server->Answer("pay.action", {.errorCode = "E000002"});  // it is delivered later
    Press("Use vouchers");
    // The first tap comes right after the purchase and must do nothing. Run(0.5) and Run(5) then
    // outlast the page's five seconds, so the second tap must bring up the question again.
    for (const bool isFree : {false, true}) {
        TapAt(button);
        Run(0.5);
        EXPECT_EQ(Sees("Buy the pack for"), isFree);
        Run(5);
    }
    Press("OK");
    // Takes away all the points he has, so that this payment fails.
    Player().Take({{EnumRewardType::R_PrerechargePoints, Player().Count(EnumRewardType::R_PrerechargePoints)}});
    Press("Use vouchers");
    // The limit of 2 stays below the page's wait of 5, so it is the failure that frees the button
    // and not the timer.
    WaitUntil([] { return Sees("The purchase failed."); }, 2);
    TapAt(button);
    EXPECT_TRUE(Sees("Buy the pack for"));
}

}  // namespace
