#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/stores/superreward/ThanksgivingRechargeActivity.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "devserver/PlayTest.h"
#include "foundation/utils/time/TimeHelper.h"

namespace {

class SuperRewardTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57082}; }
    static SuperReward::ThanksgivingRechargeActivity& Event() {
        return *GetActivity<SuperReward::ThanksgivingRechargeActivity>();
    }
    static int64_t Owned(int32_t item) { return Systems().Item()->BagItemManager().GetItemCount(item); }
    static void OpenPage() {
        Systems().Activity()->ShowActivityView(EnumActivityEventType::kEventTypeNewThanksgivingCharge);
        Run(1);
    }
    static constexpr int32_t card = 211291, oneHour = 200203;
};

TEST_F(SuperRewardTest, CardsAreGivenForARewardAsOftenAsItsLimitSays) {
    const int64_t owned = Owned(oneHour);
    OpenPage();
    Look("super-rewards");
    Press("Exchange", "3 left");
    EXPECT_TRUE(Sees("You don't have enough of this item."));
    for (int32_t left : {1, 0}) {
        Press("Exchange", Format("{0} left", left + 1));
        Look("super-rewards-question");
        Tap("mBtnBuy");
        EXPECT_EQ(Sent("thanksgiving.gift.exchange.newplayer").GetInt("id"), 1);
        EXPECT_EQ(Owned(card), 2 + 5 * left);
    }
    EXPECT_EQ(Owned(oneHour), owned + 8);
    EXPECT_TRUE(Sees("Sold out"));
    Relogin();
    OpenPage();
    EXPECT_EQ(Owned(card), 2);
    EXPECT_TRUE(Sees("Sold out"));
    Event().Info.EndTime = TimeHelper::GetWorldTimestampInSec() + 2;
    Run(4);
    EXPECT_FALSE(SeesNode("mNodeList"));  // the event is over
}

TEST_F(SuperRewardTest, WhatHeUnticksLightsNoRedDot) {
    Player().Item(card)["count"] = 4;
    Player().Kept["activities"]["57082"]["gifts"].Remove("id", 4);
    Relogin();
    Run(2);
    EXPECT_TRUE(Event().BoolNotify().Value());  // four cards are enough for the second reward
    OpenPage();
    Tap("mLblTips", "5 left");
    Run(1.1);
    EXPECT_FALSE(Event().BoolNotify().Value());
    Relogin();
    Run(2);
    EXPECT_FALSE(Event().BoolNotify().Value());
}

}  // namespace
