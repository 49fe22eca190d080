/*
 * Plays the gold lottery against the development server: single draws, leaving in the middle of a
 * turn, a refused draw of ten, a run paid with items, and the moment at which a chest is
 * announced.
 */
#include "devserver/PlayTest.h"
#include "player/models/PlayerModel.h"

namespace {

class GoldLotteryTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57086}; }
    // Compares the client's gold with the server's.
    bool HasServersGold() { return Me().Gold.Value() == Player().Gold(); }
};

TEST_F(GoldLotteryTest, WhatTheWheelShowsIsHisAtOnce) {
    Player().Give({{EnumRewardType::R_GOLD, 100'000}});
    Relogin();
    OpenEvent();
    Look("lottery");
    const int64_t before = Player().Gold();
    Tap("m_btnRollOnce");
    Tap("m_btnRollOnce");  // it still turns
    // The second tap came while the first draw was still going on, so it must not send anything.
    EXPECT_EQ(AllSent("gold.draw.start").size(), 1u);
    EXPECT_TRUE(HasServersGold());
    EXPECT_NE(Player().Gold(), before);
    Run(3);
    Look("lottery-won");
    Tap("mBtnAgain");
    PressBack();  // he leaves while it turns
    Run(4);
    EXPECT_TRUE(HasServersGold());

    OpenEvent();
    Server->Answer("gold.draw.start", {.errorCode = "163922"});
    Tap("m_btnRollTen");
    PressBack();
    Tap("m_btnRollTen");
    Run(1);
    Look("lottery-ten");
    EXPECT_TRUE(HasServersGold());
    Tap("mBtnConfirm");
    // Now gold buys none, and coupons only single draws.
    Player().Kingdom()["goldLottery"].Merge({{"go", 0}, {"gt", 0}, {"io", 2}});
    // The page is opened anew because prices are read only with the info request.
    PressBack();
    OpenEvent();
    EXPECT_FALSE(SeesNode("m_btnRollTen"));
    Tap("m_btnRollOnce");
    EXPECT_TRUE(Sees("You need more of: Lottery Coupon"));
}

TEST_F(GoldLotteryTest, AChestIsAnnouncedOnceTheWheelHasStopped) {
    // Leaves only prizes with a chest, so that whichever is drawn leads to an announcement.
    Player().Kingdom()["goldLottery"]["pool"].RemoveIf([](const DevValue& prize) { return !prize.Has("chest"); });
    Player().Give({{EnumRewardType::R_GOLD, 1000}});
    Relogin();
    OpenEvent();
    Tap("m_btnRollOnce");
    // Shorter than the 3.3 seconds of a spin.
    Run(2);
    EXPECT_FALSE(Sees("in the gold lottery"));
    WaitUntil([] { return bool(Sees("in the gold lottery")); });
}

}  // namespace
