/*
 * Plays the wheel against the dev server: a prize that is booked once, the star that brings the
 * hero, and draws that are refused or whose page is closed. A full draw takes about six seconds,
 * most of them for the lights and the prize, so the waits here depend on the times in the page.
 */
#include "activities/draws/signinlottery/ActivitySignInLotteryActivity.h"
#include "activities/draws/signinlottery/SignInLotteries.h"
#include "activities/framework/ActivitySystem.h"
#include "devserver/PlayTest.h"
#include "devserver/features/activities/ActivityHandlers.h"

namespace {

class SignInLotteryTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {58025}; }
    static SignInLottery::ActivitySignInLotteryActivity& Event() {
        return *GetActivity<SignInLottery::ActivitySignInLotteryActivity>();
    }
    static void OpenWheel() {
        SignInLottery::ShowView();
        Run(1);
    }
    // Sideways, as a release at the x of the press doesn't count.
    static void Swipe() { Drag(Part(0.5f, 0.48f), {Part(0.2f, 0).x, 0}); }
};

TEST_F(SignInLotteryTest, ItStopsOnWhatWasDrawnAndBooksItOnce) {
    // Holds the reply back, so that the first swipe meets a wheel without data.
    Server->Answer("daily.lucky.wheel.info.get", {.delay = 5});
    OpenWheel();
    Swipe();
    EXPECT_TRUE(AllSent("daily.lucky.wheel.reward.get").empty()) << "the wheel is still empty";
    WaitUntil([] { return !Event().RewardList.empty(); });
    Look("wheel");
    const int64_t before = Owned(200311);
    Swipe();
    Run(3);
    // The wheel has stopped, but the lights still go round, and the reward isn't booked before
    // they end.
    EXPECT_EQ(Owned(200311), before);
    Look("wheel-stopped");
    Run(5);
    EXPECT_EQ(Owned(200311), before + 2);
    EXPECT_EQ(SignInLottery::LotteryCount(), 2);
    PressBack();
    Run(1);
    // Closing the page takes the result once more, and finds none.
    EXPECT_EQ(Owned(200311), before + 2);

    Relogin();
    EXPECT_EQ(SignInLottery::LotteryCount(), 2);
    EXPECT_EQ(Owned(200311), before + 2);
}

TEST_F(SignInLotteryTest, TheThirdStarBringsTheHeroInTheMiddle) {
    const auto heroes = [this] {
        return std::ranges::count(Player()["herolist"], DevValue(2001),
                                  [](const DevValue& each) { return each["specId"]; });
    };
    const auto before = heroes();
    // Two stars are there already; this round's draw brings the third.
    Player().Kept["dailyWheel"].Merge({{"stars", 2}, {"round", 5}});
    RunningActivity(Player(), 58025)["endTime"] = Player().Now();
    Relogin();  // the event's next run has begun
    OpenWheel();
    Swipe();
    Run(8);
    Look("wheel-hero");
    EXPECT_EQ(heroes(), before + 1);
}

TEST_F(SignInLotteryTest, AClosedWheelLosesNothingAndARefusedDrawComesToRest) {
    const int64_t before = Owned(200311);
    OpenWheel();
    Swipe();
    PressBack();  // before the reply
    Run(2);
    // With no page open, the reply is booked on arrival.
    EXPECT_EQ(Owned(200311), before + 2);

    OpenWheel();
    // The page still knows the earlier round, so its draw is refused.
    Player().Kept["dailyWheel"]["round"] = 7;  // another device has drawn
    Swipe();
    Run(2);
    EXPECT_TRUE(Sees("Come back tomorrow"));
    Press("OK");
    Run(1);
    EXPECT_FALSE(Event().IsDrawing());
    // With fresh data he can draw again.
    Event().SendGetDataCmd();
    Run(1);
    Swipe();
    Run(8);
    // Three draws a day, less the two that went through: the refused one costs nothing.
    EXPECT_EQ(SignInLottery::LotteryCount(), 1);

    PressBack();
    BeginNextDay();
    OpenWheel();
    EXPECT_EQ(SignInLottery::LotteryCount(), 3);
}

}  // namespace
