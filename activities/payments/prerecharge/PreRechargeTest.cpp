/*
 * Tests the voucher sale: what a purchase changes on the page and in the balance, and how an open
 * page passes from one period to the next. The purchase is handed straight to HandlePurchase with
 * made-up data.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/payments/prerecharge/PreRechargeNewActivity.h"
#include "devserver/PlayTest.h"
#include "player/models/PlayerModel.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"

namespace {

class PreRechargeTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57065}; }
};

// No store sells vouchers here: the delivery comes by itself.
TEST_F(PreRechargeTest, VouchersAreSoldInPeriodsWithThresholds) {
    const auto event = GetActivity<PreRecharge::PreRechargeNewActivity>();
    OpenEvent();
    Look("prerecharge");
    EXPECT_TRUE(Sees("+50") && Sees("$19.99"));
    const DevValue delivery = {
        {"points", 12'345},
        {"bulb", true},  // another event's
        {"products",
         DevValue::List({{{"exchange_id", 650001}, {"points", 520}, {"bonus", 20}, {"add_point", 30}, {"lt", 0}}})},
        {"bonus_item", DevValue::List({Player().Give({DevReward::Goods(200202, 5)})})}};
    event->HandlePurchase(*Systems().IAP()->DataProvider.GetGoldExchangeItem("650001"), delivery.ToObject());
    Run(1);
    EXPECT_EQ(Me().ToyPoints.Value(), 12'345);
    EXPECT_TRUE(Sees("You received"));
    // The delivery has "bulb" set to true, but ParsePurchase doesn't read that key, so this
    // event's red dot must stay off.
    EXPECT_FALSE(event->BoolNotify().Value());
    PressBack();
    // With "lt" at 0 the 30 of "add_point" no longer count, and the bonus of 20 is what remains.
    // With purchases left it would be "+50".
    EXPECT_TRUE(Sees("+20"));
    // This push brings a balance without products or periods, so the page must follow ToyPoints
    // alone.
    Player().Push("push.user.play.points", {{"points", 12'777}});
    Run(0.5);
    EXPECT_TRUE(Sees("12,777"));
}

TEST_F(PreRechargeTest, AnOpenPageGoesOnToTheNextPeriod) {
    // Rounded to a whole second, as the client drops the milliseconds: 10,700 gives 15,000. Both
    // periods get the same moment, so one ends as the other begins.
    const int64_t change = (Player().Now() / 1000 + 5) * 1000;
    DevValue& periods = Player()["activity"].Get("id", 57065)["purchase_periods"];
    periods.At(0)["et"] = change;
    periods.At(1)["st"] = change;
    OpenEvent();
    // Goes past the change after about 5 seconds, and past the second in which neither period
    // runs.
    Run(7);
    EXPECT_TRUE(Sees("These stages end in"));
}

}  // namespace
