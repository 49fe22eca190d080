/*
 * Plays a recharge event against a test server and checks rewards, texts and the event's dot. The
 * first test follows one purchase of 500 gold to its two results, a pack and a box of 100 gold,
 * until the dot goes out. The second takes the packs away, to show that a box lights the dot on
 * its own.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/payments/christmasoverflow/ChristmasOverflowFeedBackActivity.h"
#include "devserver/PlayTest.h"
#include "player/models/PlayerModel.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/payment/IAPShopHandler.h"

namespace {

class ChristmasOverflowTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57232}; }
};

TEST_F(ChristmasOverflowTest, WhoRechargesEnoughTakesAPackForNothingAndOpensABox) {
    int64_t gold = Me().Gold.Value();
    OpenEvent();
    Look("overflow");
    CloseWindows();
    IAPShopHandler::PaymentRequest(Systems().IAP()->DataProvider.GetGoldExchangeItem("gold_pack_2"));
    Press("Use vouchers");
    WaitUntil([=] { return Me().Gold.Value() == gold + 500; });
    CloseWindows();
    const auto event = GetActivity<ChristmasOverflow::ChristmasOverflowFeedBackActivity>();
    EXPECT_TRUE(event->BoolNotify().Value());

    const int64_t points = Me().ToyPoints.Value();
    // Read again, as the recharge has already added 500; with the old value the wait for the
    // pack's gold would end at once.
    gold = Me().Gold.Value();
    OpenEvent();
    Look("overflow-reached");
    Press("Go", "Recharge $5");
    Run(1);
    Look("overflow-packs");
    Tap("mCExchangeButton");
    Press("OK");
    WaitUntil([=] { return Me().Gold.Value() > gold; });
    // Compared after the gold has come, since before the reply the points would be equal in any
    // case.
    EXPECT_EQ(Me().ToyPoints.Value(), points);
    CloseWindows();

    gold = Me().Gold.Value();
    OpenEvent();
    EXPECT_TRUE(Sees("Taken"));
    Press("Days");
    Run(1);
    Look("overflow-days");
    Tap("rewardbaritem/mSeat", "Day 1");
    WaitUntil([=] { return Me().Gold.Value() == gold + 100; });
    EXPECT_FALSE(event->BoolNotify().Value());
    // A new login rebuilds the client's state, so a dot that was only put out locally would come
    // back here.
    Relogin();
    EXPECT_FALSE(HasDot());
}

TEST_F(ChristmasOverflowTest, ABoxLightsTheEventBeforeItsPageIsSeen) {
    Player().Kept["activities"]["57232"]["ta"] = DevValue::List();  // no packs, which would light it, too
    const int64_t gold = Me().Gold.Value();
    IAPShopHandler::PaymentRequest(Systems().IAP()->DataProvider.GetGoldExchangeItem("gold_pack_2"));
    Press("Use vouchers");
    WaitUntil([=] { return Me().Gold.Value() == gold + 500; });
    EXPECT_TRUE(GetActivity<ChristmasOverflow::ChristmasOverflowFeedBackActivity>()->BoolNotify().Value());
}

}  // namespace
