/*
 * Plays through the calendar as a player would: refused without the privilege, then buying it,
 * claiming today's door, and paying for missed days first singly and then together. The steps
 * build on each other, as each balance is compared with one read earlier.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/payments/christmasinvestment/ActivityChristmasInvestment.h"
#include "devserver/PlayTest.h"
#include "player/models/PlayerModel.h"

namespace {

class ChristmasInvestmentTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57163}; }
};

// The event is in its fourth day.
TEST_F(ChristmasInvestmentTest, WhoHasItsPrivilegeClaimsEachDayAndMakesUpForMissedOnes) {
    const int64_t gold = Me().Gold.Value();
    OpenEvent();
    Look("christmas-investment");
    Tap("activitychristmasinvestmentitem");
    EXPECT_TRUE(Sees("Buy the calendar first, and this door is yours."));
    Press("$9.99");
    Press("Use vouchers");
    WaitUntil([=] { return Me().Gold.Value() == gold + 1050; });
    EXPECT_TRUE(Sees("The calendar is yours! Open today's door."));
    Press("OK");
    PressBack();
    Run(1);
    Look("christmas-investment-bought");
    Tap("activitychristmasinvestmentitem", "11/14");
    // Today's door adds 120 gold to the pack's 1050.
    WaitUntil([=] { return Me().Gold.Value() == gold + 1170; });
    Run(1);
    PressBack();

    // Days 11/11 to 11/13 were missed. One costs 20 vouchers, and the remaining two cost 2 * 20 =
    // 40, so 60 are gone in the end.
    const int64_t points = Me().ToyPoints.Value();
    Tap("activitychristmasinvestmentitem", "11/11");
    Press("OK");
    WaitUntil([=] { return Me().ToyPoints.Value() == points - 20; });
    Run(1);
    PressBack();
    Press("Open missed doors");
    Look("christmas-investment-missed");
    Press("Open missed doors", "40");
    WaitUntil([=] { return Me().ToyPoints.Value() == points - 60; });
    Run(1);
    PressBack();
    EXPECT_FALSE(GetActivity<ChristmasInvestment::ActivityChristmasInvestment>()->BoolNotify().Value());
    Relogin();
    OpenEvent();
    EXPECT_FALSE(Sees("Open missed doors"));
    // The next day brings a new door to claim, so the red dot returns.
    Skip(86400);
    EXPECT_TRUE(GetActivity<ChristmasInvestment::ActivityChristmasInvestment>()->BoolNotify().Value());
}

}  // namespace
