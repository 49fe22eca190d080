/*
 * Plays both daily events from the purchase to the claim: the window with its chest for enough
 * days, and the page with its steps. Both events run in each test, so the same purchase of gold
 * serves for either. Instead of waiting for real days, the tests change the stored count of days
 * and skip the clock forward.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/stores/dailyexchange/DailyExchangeActivity.h"
#include "devserver/PlayTest.h"
#include "foundation/utils/time/TimeHelper.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/payment/IAPShopHandler.h"
#include "ui/tools/Sight.h"

namespace {

using DailyExchange::DailyExchangeActivity;
using DailyExchange::DailyRechargeActivity;

class DailyExchangeTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57091, 57094}; }
    template <class EVENT>
    static bool Waits() {
        return GetActivity<EVENT>()->BoolNotify().Value();
    }
    static void BuyGold() {  // 500
        CloseWindows();
        IAPShopHandler::PaymentRequest(Systems().IAP()->DataProvider.GetGoldExchangeItem("gold_pack_2"));
        Press("Use vouchers");
        Run(2);
        CloseWindows();
    }
    static constexpr int32_t fifteenMinutes = 200202, hour = 200203;
};

TEST_F(DailyExchangeTest, EnoughGoldInADayBringsARewardAndOnEnoughDaysAChest) {
    const int64_t quarters = Owned(fifteenMinutes), hours = Owned(hour);
    Press("Daily Top-Up");
    Look("daily-exchange");
    Tap("mSprRewardBox", "Day 2");
    Look("daily-exchange-chest");
    // A tap on a chest that isn't earned yet may show what's inside, but mustn't send a claim.
    EXPECT_FALSE(Sent("get.daily.exchange.reward"));
    CloseWindows();
    // With one day stored, the purchase below makes it two, which is what the "Day 2" chest needs.
    Player().Kept["activities"]["57091"]["days"] = 1;  // the day before
    BuyGold();
    EXPECT_TRUE(Waits<DailyExchangeActivity>());
    Press("Daily Top-Up");
    Look("daily-exchange-paid");
    Press("Claim");
    WaitUntil([=] { return Owned(fifteenMinutes) == quarters + 2; });
    Tap("mSprRewardBox", "Day 2");
    WaitUntil([=] { return Owned(hour) == hours + 3; });
    Relogin();
    EXPECT_FALSE(Waits<DailyExchangeActivity>());
    Press("Daily Top-Up");
    EXPECT_TRUE(Sees("Claimed") && Sees("500/1,000"));
    // The window stays open over midnight, so its own daily request has to turn 500/1,000 into
    // 0/1,000.
    Skip(TimeHelper::GetTomorrowTimeInSec() - TimeHelper::GetWorldTimestampInSec());
    WaitUntil([] { return bool(Sees("0/1,000")); });
    Press("Go");
    EXPECT_TRUE(Sees("Shop"));
    CloseWindows();
    // Ends the event one second from now, so that after three seconds the icon must be gone.
    GetActivity<DailyExchangeActivity>()->Info.EndTime = TimeHelper::GetWorldTimestampInSec() + 1;
    Run(3);
    EXPECT_FALSE(Sees("Daily Top-Up"));
}

TEST_F(DailyExchangeTest, StepsThatCanBeClaimedStandFirst) {
    BuyGold();
    EXPECT_TRUE(Waits<DailyRechargeActivity>());
    OpenEvent(EnumActivityEventType::kEventTypeDailyRecharge);
    WaitUntil([] { return bool(Sees("Claim")); });
    for (const char* step : {"100 Gold", "500 Gold"})
        TapAt(*Sight().AimAtWords("Claim", step).point);  // before the answer to the one above
    Look("daily-recharge-steps");
    // One claimable step is enough to keep the dot lit, so this waits until both claims have gone
    // through and the state has been asked for again.
    WaitUntil([] { return !Waits<DailyRechargeActivity>(); });
    EXPECT_EQ(Sent("get.daily.recharge.reward").GetUtfString("id"), "step_2");
}

}  // namespace
