/*
 * Plays both funds through their pages on the dev server: buys the pack, claims rewards, and
 * checks the gold, the texts and the notification. Gold is compared with the amount at the start
 * of the test. Changes made to the player's data on the server reach the client only when it asks
 * again, so a new login or a reopened page follows them.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/payments/funds/GoldInvestmentActivity.h"
#include "activities/payments/funds/GrowthFundActivity.h"
#include "devserver/PlayTest.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/payment/IAPShopHandler.h"

namespace {

using enum EnumActivityEventType;

using FundsTest = PlayTest;

TEST_F(FundsTest, TheGrowthFundPaysAtEachLevelThatHeHasReached) {
    const int64_t gold = Gold();
    OpenEvent(kEventFund);
    Look("growth-fund");
    Press("$9.99");
    Press("Use vouchers");
    // The pack itself brings 1050 at once; level 5 adds its 300 below.
    WaitUntil([=] { return Gold() == gold + 1050; });
    PressBack();
    EXPECT_TRUE(GetActivity<Funds::GrowthFundActivity>()->BoolNotify().Value());
    EXPECT_TRUE(Sees("It is yours"));
    Press("Claim", "Command Centre level 5");
    EXPECT_EQ(Sent("hq.upgrade.pay.reward").GetInt("lv"), 5);
    WaitUntil([=] { return Gold() == gold + 1050 + 300; });
    Run(1);
    Look("growth-fund-bought");
    Relogin();
    OpenEvent(kEventFund);
    EXPECT_TRUE(Sees("It is yours"));
    EXPECT_FALSE(Sees("Command Centre level 5"));  // which stands last now
    ScrollTo("Go");                                // to the first level that is too high
    Press("Go");
    Run(2);
    // "Go" first returns to the main screen, so the page and its text must be gone.
    EXPECT_FALSE(Sees("It is yours"));
}

TEST_F(FundsTest, TheGrowthFundIsHisThoughItsPackStaysInTheShop) {
    // With this change the pack is still in the shop after the purchase, which the last check
    // confirms. The page must then tell from the pack's bought mark that the fund is his.
    Player()["exchange"].Get("id", "growth_fund")["type"] = "12";
    Relogin();
    OpenEvent(kEventFund);
    Press("$9.99");
    Press("Use vouchers");
    WaitUntil([] { return Sees("It is yours"); });
    EXPECT_TRUE(Systems().IAP()->DataProvider.HasGoldExchangeItem("growth_fund"));
}

TEST_F(FundsTest, TheInvestmentPaysForSevenDaysAndMayThenBeMadeAgain) {
    const int64_t gold = Gold();
    OpenEvent(kEventTypeGoldInvestment);
    Look("gold-investment");
    const Ref<GoldExchangeItem> pack = Systems().IAP()->DataProvider.GetGoldExchangeItem("gold_investment");
    CloseWindows();
    Server->Answer("pay.action", {.times = 0});  // the answer is lost, and its page is closed
    IAPShopHandler::PaymentRequest(pack);
    Press("Use vouchers");
    WaitUntil([=] { return Gold() == gold + 500; });
    CloseWindows();
    // The activity has learned of the purchase although the answer was lost and no page was open.
    EXPECT_TRUE(GetActivity<Funds::GoldInvestmentActivity>()->BoolNotify().Value());
    OpenEvent(kEventTypeGoldInvestment);
    Press("Claim");
    // 500 from the pack and 200 for the first day.
    WaitUntil([=] { return Gold() == gold + 700; });
    Run(1);
    Look("gold-investment-active");
    EXPECT_FALSE(Sees("Claim"));
    // The page stays open, so "Claim" can only return because the page asks again on the new day.
    BeginNextDay();
    EXPECT_TRUE(Sees("Claim"));
    CloseWindows();
    EXPECT_TRUE(GetActivity<Funds::GoldInvestmentActivity>()->BoolNotify().Value());
    // Marks all days but the second as taken. Claiming day 2 then finishes the investment, and the
    // price shows that it is on sale again.
    for (DevValue& row : Player().Kept["activities"]["57085"]["ia"]) row["taken"] = row["t"].Int() != 2;
    OpenEvent(kEventTypeGoldInvestment);
    Press("Claim", "Day 2");
    WaitUntil([] { return Sees("$4.99"); });
}

TEST_F(FundsTest, TheInvestmentPaysOutAfterTheEndOfItsSale) {
    // The server's time is in milliseconds, so the sale ends in one minute; the 61 seconds skipped
    // below pass it by one.
    Player()["activity"].Get("id", 57085)["endTime"] = Player().Now() + 60'000;
    Relogin();
    OpenEvent(kEventTypeGoldInvestment);
    EXPECT_TRUE(Sees("Time left: 00:00:"));
    Look("gold-investment-ends");
    Skip(61);
    Run(1);
    // Here the running countdown puts the promise back. After the page is reopened, the end lies
    // in the past and no countdown starts at all.
    EXPECT_TRUE(Sees("Gold day by day"));
    CloseWindows();
    OpenEvent(kEventTypeGoldInvestment);
    EXPECT_TRUE(Sees("Gold day by day"));
}

}  // namespace
