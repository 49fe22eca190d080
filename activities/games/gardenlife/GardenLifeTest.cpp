/*
 * Plays the garden event against the dev server, from opening cells to buying in the shop with
 * what they brought. It checks the prices, the count of cells left, a reminder that the server
 * refuses, and the red dot.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "devserver/PlayTest.h"

namespace {

class GardenLifeTest : public PlayTest {
protected:
    void BeforeLogin() override {
        Server->Activities = {57236};
        // Given before the login, so that the client starts with enough vouchers for all the
        // openings.
        Player().Give({{EnumRewardType::R_PrerechargePoints, 1000}});
    }
    int64_t Points() { return Player().Count(EnumRewardType::R_PrerechargePoints); }
};

TEST_F(GardenLifeTest, WhatGrowsInTheGardenIsExchanged) {
    const int64_t before = Points();
    OpenEvent();
    Look("garden");
    Tap("Touch");
    Press("OK");
    Run(1);
    PressBack();
    EXPECT_EQ(Points(), before - 10);
    Tap("mBtnTen");
    Press("OK");
    Run(1);
    PressBack();
    // One cell and then ten were opened: 60 - 11 = 49.
    EXPECT_TRUE(Sees("49/60"));
    Look("garden-open");
    Tap("mBtnTen");
    Press("OK");  // the last ones, as many as chance has left, and a new garden
    Run(1);
    PressBack();
    const std::string left = TextOf("mRemainNum");

    Player().Give({DevReward::Goods(211347, 20)});
    Relogin();
    OpenEvent();
    EXPECT_EQ(TextOf("mRemainNum"), left);
    Press("Exchange");
    Run(1);
    Look("garden-shop");
    const int64_t held = Player().Count(EnumRewardType::R_GOODS, 200203);
    // The first tap on the reminder is refused, so its mark must vanish again; the second tap goes
    // through.
    Server->Answer("garden.life.shop.tips", {.errorCode = "garden_life_full"});
    Tap("mLblTips", "5 left");
    PressBack();
    EXPECT_FALSE(SeesNode("mSprDuiGou"));
    Tap("mLblTips", "5 left");
    EXPECT_TRUE(SeesNode("mSprDuiGou"));
    Run(1);
    const ReactiveProperty<bool>& dot = GetActivityInfoByType(EnumActivityEventType::kEventGardenLife)->Bulb;
    EXPECT_TRUE(dot.Value());
    const int64_t plants = Player().Count(EnumRewardType::R_GOODS, 211347);
    // The offer takes 2 plants, so exactly one purchase is left. After it the offer can't be paid,
    // and the dot goes out although 4 are left.
    Player().Take({DevReward::Goods(211347, plants - 2)});  // enough for one more
    Tap("mBtnBuy", "5 left");
    Run(1);
    PressBack();
    EXPECT_EQ(Player().Count(EnumRewardType::R_GOODS, 200203), held + 2);
    EXPECT_TRUE(Sees("4 left"));
    EXPECT_FALSE(dot.Value());
}

}  // namespace
