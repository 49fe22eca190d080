/*
 * Signs a player in who has five of the seven gifts, claims the sixth and, after a change of day,
 * the seventh. The event must then close and stay closed after a new login.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "devserver/PlayTest.h"

namespace {

constexpr auto signIn = EnumActivityEventType::kEventTypeNewPlayerQianDao;

using PlayerQianDaoTest = PlayTest;

TEST_F(PlayerQianDaoTest, ANewPlayerHasAGiftADayForSevenDays) {
    EXPECT_FALSE(IsActivityOpen(signIn));
    Player().Kept["newSignIn"] = {{"day", 5}};
    Relogin();
    EXPECT_TRUE(HasDot(signIn));
    OpenEvent(signIn);
    Look("new-player-sign-in");
    const int64_t gold = Player().Gold();
    Tap("mBtnGet", "Day 6");
    WaitUntil([&] { return Player().Gold() == gold + 150; });
    Run(1);
    EXPECT_TRUE(Sees("Days claimed: 6"));
    EXPECT_FALSE(HasDot(signIn));
    // The sixth gift was today's, so this tap may bring a hint but no request: the count below
    // stays at one.
    Tap("mBtnGet", "Day 7");
    EXPECT_TRUE(Sees("Come back tomorrow"));
    EXPECT_EQ(AllSent("fresh.signIn").size(), 1u);

    BeginNextDay();
    EXPECT_TRUE(HasDot(signIn));
    Tap("mBtnGet", "Day 7");
    WaitUntil([] { return !IsActivityOpen(signIn); });
    Relogin();
    EXPECT_FALSE(IsActivityOpen(signIn));
}

}  // namespace
