/*
 * Plays the card exchange against the development server. One test uses up a reward's limit and
 * lets the event end, the other follows the red dot as he unticks a reward, and both log in again
 * to see what was kept.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/stores/superreward/ThanksgivingRechargeActivity.h"
#include "devserver/PlayTest.h"
#include "foundation/utils/time/TimeHelper.h"

namespace {

class SuperRewardTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57082}; }
    static SuperReward::ThanksgivingRechargeActivity& Event() {
        return *GetActivity<SuperReward::ThanksgivingRechargeActivity>();
    }
    static constexpr int32_t card = 211291, oneHour = 200203;
};

TEST_F(SuperRewardTest, CardsAreGivenForARewardAsOftenAsItsLimitSays) {
    const int64_t owned = Owned(oneHour);
    OpenEvent();
    Look("super-rewards");
    Press("Exchange", "3 left");
    EXPECT_TRUE(Sees("You don't have enough of this item."));
    for (int32_t left : {1, 0}) {
        // The label still has the count before this exchange: "2 left", then "1 left".
        Press("Exchange", Format("{0} left", left + 1));
        Look("super-rewards-question");
        Tap("mBtnBuy");
        EXPECT_EQ(Sent("thanksgiving.gift.exchange.newplayer").GetInt("id"), 1);
        // He starts with 12 cards and pays 5 each time, which leaves 7 and then 2.
        EXPECT_EQ(Owned(card), 2 + 5 * left);
    }
    // Two exchanges with four items each.
    EXPECT_EQ(Owned(oneHour), owned + 8);
    EXPECT_TRUE(Sees("Sold out"));
    Relogin();
    OpenEvent();
    EXPECT_EQ(Owned(card), 2);
    EXPECT_TRUE(Sees("Sold out"));
    Event().Info.EndTime = TimeHelper::GetWorldTimestampInSec() + 2;
    Run(4);
    EXPECT_FALSE(SeesNode("mNodeList"));  // the event is over
}

TEST_F(SuperRewardTest, WhatHeUnticksLightsNoRedDot) {
    Player().Item(card)["count"] = 4;
    Player().Kept["activities"]["57082"]["gifts"].RemoveWhere("id", 4);
    Relogin();
    Run(2);
    EXPECT_TRUE(Event().BoolNotify().Value());  // four cards are enough for the second reward
    OpenEvent();
    Tap("mLblTips", "5 left");
    // The dot is refreshed by a job that runs once a second, so the wait is a little longer than
    // that.
    Run(1.1);
    EXPECT_FALSE(Event().BoolNotify().Value());
    Relogin();
    Run(2);
    EXPECT_FALSE(Event().BoolNotify().Value());
}

}  // namespace
