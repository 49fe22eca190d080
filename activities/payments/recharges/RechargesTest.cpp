/*
 * Plays the recharge events from the player's side: the tests open pages, press buttons by their
 * text, pay with vouchers, and check what the player then sees and owns. Red dots are read from
 * the activities' flags through Waits, not from the screen. To skip days, some tests edit the
 * state that the server keeps. They log in again afterwards, so that the client works with the
 * server's data and not with what it remembers.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/payments/firstrecharge/FirstRechargeActivity.h"
#include "activities/payments/recharges/ActivityConstantRecharge.h"
#include "activities/payments/recharges/ChristmasAccumulateRecharge.h"
#include "activities/payments/recharges/ChristmasRecharge2019Activity.h"
#include "activities/payments/recharges/ContinueRechargeActivity.h"
#include "devserver/PlayTest.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/payment/IAPShopHandler.h"

namespace {

using enum EnumActivityEventType;
using ChristmasRecharge2019::ChristmasRecharge2019Activity;
using ConstantRecharge::ActivityConstantRecharge;
using ContinueRecharge::ContinueRechargeActivity;

class RechargesTest : public PlayTest {
protected:
    // Two of these ids return below as keys into the server's kept state: 57161 for the daily
    // recharge and 59168 for the multiplied final reward.
    void BeforeLogin() override { Server->Activities = {59175, 57161, 59168, 57078, 57102, 57146}; }
    template <class EVENT>
    static bool Waits() {
        return GetActivity<EVENT>()->BoolNotify().Value();
    }
    // Any gold of the shop is a recharge.
    void Recharge(const std::string& pack = "gold_pack_2") {
        // Windows are closed before and after the purchase, so that a press by text can't meet a
        // page left open. A test therefore has to open its event again after a recharge.
        CloseWindows();
        IAPShopHandler::PaymentRequest(Systems().IAP()->DataProvider.GetGoldExchangeItem(pack));
        Press("Use vouchers");
        Run(2);
        CloseWindows();
    }
};

TEST_F(RechargesTest, DaysWithARechargeBringTheRewardsOfEachPrice) {
    constexpr int32_t fiveMinutes = 200201;
    const int64_t speedUps = Owned(fiveMinutes);
    OpenEvent(kEventTypeContinueRecharge);
    Look("continue-recharge");
    Press("Go");
    EXPECT_TRUE(Sees("Shop"));
    Recharge();
    EXPECT_TRUE(Waits<ContinueRechargeActivity>());
    OpenEvent(kEventTypeContinueRecharge);
    Look("continue-recharge-paid");
    Press("Claim");
    EXPECT_EQ(Sent("total.pay.draw.reward").GetInt("day"), 1);
    // The reward arrives only with the server's reply, so this waits for the exact gain of 2
    // instead of comparing at once.
    WaitUntil([=] { return Owned(fiveMinutes) == speedUps + 2; });
    Recharge();  // counts once a day
    Relogin();
    OpenEvent(kEventTypeContinueRecharge);
    // The second recharge of the same day must leave the progress at 1/3, also after a new login.
    EXPECT_TRUE(Sees("Claimed") && Sees("1/3"));
    Press("Tomorrow");
    EXPECT_TRUE(Sees("Come back tomorrow for more."));
}

TEST_F(RechargesTest, ARechargeADayBringsItsRewardAndThreeTheGrandOne) {
    constexpr int32_t fifteenMinutes = 200202, hour = 200203;
    const int64_t quarters = Owned(fifteenMinutes), hours = Owned(hour);
    OpenEvent(kEventChristmasRecharge2019);
    Look("daily-recharge");
    Press("Recharge");
    EXPECT_TRUE(Sees("Shop"));
    // With the recharge below this makes 2 + 1 = 3 days, which opens the grand reward.
    Player().Kept["activities"]["57161"]["r_num"] = 2;  // on the days before
    Recharge();
    EXPECT_TRUE(Waits<ChristmasRecharge2019Activity>());
    OpenEvent(kEventChristmasRecharge2019);
    Press("Claim");
    WaitUntil([=] { return Owned(fifteenMinutes) == quarters + 3; });
    CloseWindows();
    Relogin();
    OpenEvent(kEventChristmasRecharge2019);
    Press("Grand Reward");
    Look("daily-recharge-grand");
    Press("Claim");
    WaitUntil([=] { return Owned(hour) == hours + 5; });
    CloseWindows();
    // The day's reward and the grand one are both taken by now, so nothing may be left to claim.
    EXPECT_FALSE(Waits<ChristmasRecharge2019Activity>());
}

TEST_F(RechargesTest, AReplyAfterTheEndPromisesNothingNew) {
    OpenEvent(kEventChristmasRecharge2019);
    EXPECT_TRUE(Sees("New rewards in"));
    const Ptr<ChristmasRecharge2019Activity> event = GetActivity<ChristmasRecharge2019Activity>();
    // Ends the event in the client's data only. The request below then stands for one whose reply
    // comes after the end, and which must not bring the countdown back.
    event->Info.EndTime = event->Info.StartTime;
    Run(2);
    event->GetViewInfo();
    Run(2);
    EXPECT_FALSE(Sees("New rewards in"));
}

TEST_F(RechargesTest, EachDayWithARechargeMultipliesTheFinalReward) {
    constexpr int32_t fifteenMinutes = 200202, hour = 200203;
    const int64_t quarters = Owned(fifteenMinutes), hours = Owned(hour);
    OpenEvent(KEventTypeConstantRecharge);
    Look("constant-recharge");
    Tap("mBoxWelfare");
    EXPECT_TRUE(Sees("Recharge today to open this chest."));
    Recharge();
    EXPECT_TRUE(Waits<ActivityConstantRecharge>());
    OpenEvent(KEventTypeConstantRecharge);
    Tap("mBoxWelfare");
    WaitUntil([=] { return Owned(fifteenMinutes) == quarters + 2; });
    PressBack();
    EXPECT_FALSE(Waits<ActivityConstantRecharge>());
    Look("constant-recharge-paid");
    EXPECT_TRUE(Sees("x1"));
    CloseWindows();
    Player().Kept["activities"]["59168"]["fold"] = 3;
    Player().Kept["activities"]["59168"]["rechargeDay"] = {{"until", Player().Now()}};  // a day of the final phase
    // Starts the final phase one day ago: 86'400'000 milliseconds are 24 hours. The login below
    // makes the client read it.
    Player()["activity"].Get("id", 59168)["finalFrom"] = Player().Now() - 86'400'000;
    Relogin();
    OpenEvent(KEventTypeConstantRecharge);
    Look("constant-recharge-final");
    Press("Claim");
    // The final reward is 2 items times the fold of 3 set above, so 6 more than before.
    WaitUntil([=] { return Owned(hour) == hours + 3 * 2; });
}

TEST_F(RechargesTest, TheFirstRechargesAreRewardedOneAfterTheOther) {
    Press("First Recharge");
    Run(2);
    Look("first-recharge");
    // Tier 1 pays twice, for gold and for a card, so the second gift is already earned while the
    // first still waits. Tier 2 therefore pays nothing, and logs in again to show that the server
    // remembers the gift. Tier 3 needs a recharge of its own.
    for (int tier = 1; tier <= 3; ++tier) {
        if (tier != 2) Recharge("gold_pack_3");
        if (tier == 1) Recharge("9014");  // a card, for the second gift, though the first isn't claimed yet
        EXPECT_TRUE(Waits<FirstRecharge::FirstRechargeActivity>());
        if (tier == 2) Relogin();
        Press("First Recharge");
        Run(2);
        if (tier == 3) Look("first-recharge-robot");
        Press("Claim");
        Run(4);
        CloseWindows();
    }
    EXPECT_FALSE(Sees("First Recharge"));
    EXPECT_EQ((*Player()["herolist"].Find("specId", 2078))["star"].Int(), 5);  // as the second tier promises
    EXPECT_EQ(Owned(217015), 20);                                              // and the third: a robot's parts
    Relogin();
    EXPECT_FALSE(Sees("First Recharge"));
    // Counted after the login, so that its own requests don't matter. The equal count below shows
    // that a recharge no longer asks about this event once its gifts are taken.
    const size_t asked = AllSent("first.charge.info").size();
    Recharge("9006");  // a card, after the end
    EXPECT_EQ(AllSent("first.charge.info").size(), asked);
}

TEST_F(RechargesTest, AnotherCardsFirstRechargeDoesNotBringBackACardsDiscount) {
    Recharge("9014");  // cheaper once
    Recharge("9006");  // completes the second gift
    OpenEvent(kEventTypeMonthCard);
    EXPECT_TRUE(Sees("It runs: 30 days left"));
    // The first card's lower price was used up by its purchase. Completing the gift with another
    // card must not offer it again.
    EXPECT_FALSE(Sees("-50%"));
}

TEST_F(RechargesTest, TheChristmasPageEndsOnceAllIsClaimed) {
    OpenEvent(kEventTypeChristmasFirstRecharge);
    Look("christmas-first-recharge");
    for (int tier = 1; tier <= 2; ++tier) {
        Recharge("gold_pack_3");
        OpenEvent(kEventTypeChristmasFirstRecharge);
        Press("Claim");
        Run(4);
        CloseWindows();
    }
    // Two rounds of paying and claiming use up the gifts. The event must then close at once,
    // without a new login.
    EXPECT_FALSE(IsActivityOpen(kEventTypeChristmasFirstRecharge));
}

TEST_F(RechargesTest, PointsOpenBoxesAndRankPlayers) {
    constexpr int32_t fifteenMinutes = 200202;
    const int64_t speedUps = Owned(fifteenMinutes);
    Recharge("gold_pack_3");
    // The recharge alone must light the dot; the page hasn't been opened yet.
    EXPECT_TRUE(Waits<AccumulateRecharge::ChristmasAccumulateRecharge>());
    OpenEvent(kEventTypeChristmasAccumlateRecharge);
    Look("accumulate-recharge");
    Press("500");
    Press("Claim");
    WaitUntil([=] { return Owned(fifteenMinutes) == speedUps + 5; });
    Relogin();
    EXPECT_FALSE(Waits<AccumulateRecharge::ChristmasAccumulateRecharge>());
    OpenEvent(kEventTypeChristmasAccumlateRecharge);
    Look("accumulate-recharge-claimed");
}

}  // namespace
