/*
 * Plays the two daily events, 57093 and 57095, against a test server: buying, claiming, a new
 * login, midnight and the display of prices. Some tests change the server's data through Player()
 * and log in again where the client must read it afresh. Gold and items are compared with amounts
 * read at the start of a test, so the checks don't depend on what the account owns.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/payments/dailypacks/DailyGiftActivity.h"
#include "activities/payments/dailypacks/DailySpecialActivity.h"
#include "devserver/PlayTest.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/payment/IAPShopHandler.h"

namespace {

using enum EnumActivityEventType;

class DailyPacksTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57093, 57095}; }
};

TEST_F(DailyPacksTest, WhoHasBoughtADailyPackClaimsItsGiftOnce) {
    constexpr int32_t fifteenMinutes = 200202;
    const int64_t gold = Gold(), speedUps = Owned(fifteenMinutes);
    OpenEvent(kEventTypeDailyGift);
    Look("daily-packs");
    Press("$4.99");
    Press("Use vouchers");
    WaitUntil([=] { return Gold() == gold + 500; });
    // The pack's id goes to the payment, while the claim further down sends the gift's own id,
    // "2".
    EXPECT_EQ(Sent("pay.action").GetUtfString("exchangeId"), "daily_gift_2");
    PressBack();  // what he has got
    EXPECT_TRUE(GetActivity<DailyPacks::DailyGiftActivity>()->BoolNotify().Value());
    Look("daily-packs-bought");
    Press("Claim");
    EXPECT_EQ(Sent("get.daily.pack.reward").GetUtfString("id"), "2");
    WaitUntil([=] { return Owned(fifteenMinutes) == speedUps + 5 + 3; });  // the pack's and the gift's
    Relogin();
    OpenEvent(kEventTypeDailyGift);
    EXPECT_TRUE(Sees("Claimed"));
    // Still 5 + 3 after a new login: the gift has come once.
    EXPECT_EQ(Owned(fifteenMinutes), speedUps + 8);
    Server->Answer("get.daily.pack.info", {.delay = 1.2});  // at midnight, still with yesterday's
    BeginNextDay();
    EXPECT_FALSE(Sees("Claimed"));
    Press("$4.99");  // the pack had stayed on sale
    Press("Use vouchers");
    // Strictly more, because two purchases of 500 alone make exactly 1000.
    WaitUntil([=] { return Gold() > gold + 1000; });  // the gift had some, too
}

TEST_F(DailyPacksTest, WhatIsPaidForWithItsPageClosedWaitsForHim) {
    const int64_t gold = Gold();
    // Loads the model first, as HandlePurchase passes over a pack that isn't in a loaded list. The
    // payment then happens with the page closed, so the activity has to light the dot by itself.
    OpenEvent(kEventTypeDailyGift);
    CloseWindows();
    IAPShopHandler::PaymentRequest(Systems().IAP()->DataProvider.GetGoldExchangeItem("daily_gift_2"));
    Press("Use vouchers");
    WaitUntil([=] { return Gold() == gold + 500; });
    CloseWindows();
    // The first pass checks the running client, the second the state that a new login brings.
    for (int time = 0; time < 2; ++time) {
        EXPECT_TRUE(GetActivity<DailyPacks::DailyGiftActivity>()->BoolNotify().Value());
        Relogin();
    }
    OpenEvent(kEventTypeDailyGift);
    EXPECT_TRUE(Sees("Claim"));
    CloseWindows();
    BeginNextDay();  // too late for that gift
    EXPECT_FALSE(GetActivity<DailyPacks::DailyGiftActivity>()->BoolNotify().Value());
}

TEST_F(DailyPacksTest, TheyAreSoldEachDayIfNoEndIsTold) {
    Player()["activity"].Get("id", 57093)["endTime"] = int64_t{0};
    // The login makes the client read the end time of 0, which GetCustomizedState takes as open
    // without end, with midnight as the next change.
    Relogin();
    OpenEvent(kEventTypeDailyGift);
    EXPECT_TRUE(Sees("$4.99") && Sees("Renews in"));
}

TEST_F(DailyPacksTest, TheDailySpecialHasAFreeBoxAndPacksForSoManyPurchases) {
    const int64_t gold = Gold();
    Run(3);
    EXPECT_TRUE(GetActivity<DailyPacks::DailySpecialActivity>()->BoolNotify().Value());  // since the login
    OpenEvent(kEventTypeDailySpecial);
    Look("daily-special");
    Tap("mBtnRewardBox");
    EXPECT_EQ(Gold(), gold + 20);
    Press("$0.99");
    Press("Use vouchers");
    WaitUntil([=] { return Gold() == gold + 20 + 90; });
    PressBack();
    // The dot follows the free box alone, so it doesn't matter to it which packs are left or
    // bought.
    EXPECT_FALSE(GetActivity<DailyPacks::DailySpecialActivity>()->BoolNotify().Value());
    Look("daily-special-bought");
    Tap("mBtnGiftBox", "Silver Special");
    Look("daily-special-contents");
    PressBack();
    Relogin();
    OpenEvent(kEventTypeDailySpecial);
    EXPECT_TRUE(Sees("Sold out") && Sees("Claimed today"));
    CloseWindows();
    BeginNextDay();
    EXPECT_TRUE(GetActivity<DailyPacks::DailySpecialActivity>()->BoolNotify().Value());
}

TEST_F(DailyPacksTest, ARefusedPurchaseShowsWhatIsLeftOfTheDailySpecial) {
    OpenEvent(kEventTypeDailySpecial);
    // The client must hold the old count before the server's data changes, or the button would say
    // "Sold out" from the start.
    WaitUntil([] { return Sees("$0.99"); });
    // Meanwhile he has bought it on another device.
    Player().Kept["activities"]["57095"]["today"] = {{"until", Player().NextMidnight()}, {"daily_special_1", 1}};
    Press("$0.99");
    Press("Use vouchers");
    // The refusal reaches OnResponseBuyExchangeItem as false, which asks for the model again: 1
    // bought of 1 is sold out.
    WaitUntil([] { return Sees("Sold out"); });
}

TEST_F(DailyPacksTest, ASaleShowsOnThePacksOfItsEvents) {
    Player().ExtData["black_friday"] = {{"act", DevValue::List({93, 95}, SFSType::IntArray)}};
    Player()["exchange"].Get("id", "daily_gift_1")["original_dollar"] = "$1.99";
    Player()["exchange"].Get("id", "daily_special_1")["original_dollar"] = "$1.99";
    Relogin();
    for (const auto& [type, picture] :
         {std::pair{kEventTypeDailyGift, "daily-packs-sale"}, {kEventTypeDailySpecial, "daily-special-sale"}}) {
        OpenEvent(type);
        EXPECT_TRUE(Sees("$1.99")) << picture;
        Look(picture);
        CloseWindows();
    }
}

TEST_F(DailyPacksTest, ADiscountShowsBothPricesWithoutASale) {
    Player()["limit_discount_goods"]["einfo"] =
        DevValue::List({{{"eId", "daily_gift_3"}, {"pt", 2}, {"et", Player().Now() + 86'400'000}}});
    Relogin();
    OpenEvent(kEventTypeDailyGift);
    EXPECT_TRUE(Sees("$9.99"));
    // AdapterButtonName joins both prices with a bar as a signal to the row; the bar itself must
    // not reach the player.
    EXPECT_FALSE(Sees("$0.99|$9.99")) << "the old price is struck out instead";
}

}  // namespace
