/*
 * Plays the recharge event's packs through the interface: what a first purchase brings compared
 * with a repeat, and how draws change the packs until the next day. Purchases are checked by the
 * items owned, draws by the texts on the screen.
 */
#include "devserver/PlayTest.h"

namespace {

class AnniversaryRechargeTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57124}; }
};

TEST_F(AnniversaryRechargeTest, TheFirstPurchaseOfEachPackIsBlessed) {
    constexpr int32_t oneHour = 200203;
    const int64_t before = Owned(oneHour);
    OpenEvent();
    Look("anniversary");
    // These are totals since the start: the first purchase brings 12, the second only 6 more, so
    // 18. The "*2" mark may show only before the first.
    for (int64_t brought : {12, 18}) {
        Press("$4.99", "City Blessing");
        if (brought > 12) Press("OK");  // it costs its full price now
        EXPECT_EQ(TextOf("Panel/mContents").find("*2") != std::string::npos, brought == 12);
        Press("Use vouchers");
        WaitUntil([=] { return Owned(oneHour) == before + brought; });
        PressBack();
        Run(1);
    }
    Press("$4.99", "Blessing of Arms");  // half its price
    Press("Use vouchers");
    WaitUntil([] { return Owned(200231) >= 8; });
    PressBack();
    Relogin();
    OpenEvent();
    // The half price must not come back with the new login's data.
    EXPECT_TRUE(Sees("$9.99"));
    Look("anniversary-bought");
}

TEST_F(AnniversaryRechargeTest, HeDrawsOtherPacksAndMidnightBringsMore) {
    OpenEvent();
    Press("Draw others");
    Run(1);
    EXPECT_TRUE(Sees("Great Blessing") && Sees("Draws left: 1"));
    Look("anniversary-drawn");
    Press("Draw others");
    Run(1);
    // One draw was left after the first and none after the second, so this third press gets the
    // notice.
    Press("Draw others");
    EXPECT_TRUE(Sees("You have used up your draws. Would you like to see what else is in the shop?"));
    PressBack();
    BeginNextDay();
    EXPECT_TRUE(Sees("Draws left: 2"));
}

}  // namespace
