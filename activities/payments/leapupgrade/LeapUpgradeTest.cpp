/*
 * Checks that a leap bought with items or money raises the right level, and that the gain survives
 * a new login. The first test goes through the page, the second feeds in a push by hand, and the
 * third pays without the page and loses the connection. Each compares the client's levels with
 * fixed targets, so the order of purchases and relogins within a test matters.
 */
#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingSystem.h"
#include "devserver/PlayTest.h"
#include "net/NetSystem.h"
#include "player/models/PlayerModel.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/payment/IAPShopHandler.h"
#include "progression/vip/VipDataProvider.h"

namespace {

class LeapUpgradeTest : public PlayTest {
protected:
    // The item that pays for the leap of the main building.
    static constexpr int32_t masterPlan = 211030;

    void BeforeLogin() override { Server->Activities = {57217}; }
    static int32_t MainLevel() { return BaseLevel(); }
    static int32_t VipLevel() { return VipData().VipLevel.Value(); }
    static int64_t BuildingPower() { return Me().PowerModel.BuildingPower.Value(); }
    void OpenPage() {
        OpenEvent();
        Run(1);
    }
};

TEST_F(LeapUpgradeTest, TheMainBuildingStandsAtTheLevelThatItemsPay) {
    OpenPage();
    Tap("mBtnRight");
    Run(2);
    Tap("mBtnItem");  // he lacks the plans, and is led to those who sell them
    Tap("ConfirmBtn");
    WaitUntil([] { return Sees("$4.99"); });
    CloseWindows();
    // Exactly the price, so that a count of 0 at the end proves that all five were taken.
    Player().Give({DevReward::Goods(masterPlan, 5)});
    // Puts the opening of the farm at level 17, which the leap from 16 to 18 passes without
    // stopping there.
    Player()["init_build"]["415000"] = "0;17";  // he leaps over the level that opens farms
    Relogin();
    const int32_t vipLevel = VipLevel();
    OpenPage();
    Look("leap");
    Tap("mBtnRight");
    Run(2);
    Look("leap-items");
    EXPECT_TRUE(SeesNode("mBtnLeft"));
    ASSERT_EQ(MainLevel(), 16);
    const Ref<BuildingLogic> farm = Systems().Building()->LogicCtrl().GetBuildingLogicByPos(50);
    // The lock must be seen first, or its absence after the leap would mean nothing.
    EXPECT_TRUE(farm->Huds.HasHud(HomeBuildingHudType::Body_Unlock));
    Tap("mBtnItem");
    WaitUntil([] { return MainLevel() == 18; });
    Run(3);
    Look("leap-raised");
    EXPECT_FALSE(farm->Huds.HasHud(HomeBuildingHudType::Body_Unlock));
    EXPECT_EQ(Player().Count(EnumRewardType::R_GOODS, masterPlan), 0);
    EXPECT_EQ(VipLevel(), vipLevel);
    // Taken from the client's own sum before the relogin and compared with the loaded one
    // afterwards; skipping level 17 must not lose its power.
    const int64_t power = BuildingPower();
    Relogin();
    EXPECT_EQ(BuildingPower(), power) << "that of the level between counts, too";
    EXPECT_EQ(MainLevel(), 18);
    OpenPage();
    Tap("mBtnRight");
    Run(2);
    EXPECT_TRUE(Sees("Sold out"));
}

TEST_F(LeapUpgradeTest, APaidLeapRaisesTheMainBuildingWithoutItsDataAndLeavesVipAlone) {
    const int32_t vipLevel = VipLevel();
    ASSERT_LT(MainLevel(), 18);
    // Has no itemObj, so the level must suffice, and carries a v_p of 0, which must not reset his
    // VIP points.
    Player().Push("push.leap.upgrade.info.after.exchange", {{"t", 0}, {"lv", 18}, {"v_p", 0}});
    WaitUntil([] { return MainLevel() == 18; });
    EXPECT_EQ(VipLevel(), vipLevel);
}

TEST_F(LeapUpgradeTest, WhatWasPaidForIsKeptWithThePageClosedAndTheLineLost) {
    const auto pay = [](const char* pack) {
        IAPShopHandler::PaymentRequest(Systems().IAP()->DataProvider.GetGoldExchangeItem(pack));
        Press("Use vouchers");
    };
    pay("leap_vip");
    WaitUntil([] { return VipLevel() == 10; });
    Run(3);
    CloseWindows();
    // The line ends after he has paid, and before he is told what it brought.
    Server->On("bought", [](DevPlayer&, const DevValue&) { Systems().Net()->SFS().disconnect("test"); });
    pay("leap_hq");
    // Shows that the result was really lost with the connection, so that level 22 below can only
    // come from the login.
    EXPECT_NE(MainLevel(), 22);
    Relogin();
    EXPECT_EQ(VipLevel(), 10);
    EXPECT_EQ(MainLevel(), 22);
}

}  // namespace
