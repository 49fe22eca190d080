/*
 * Plays the exchange of stars for packs against the test server, through the same taps a player
 * makes. The first test walks through a refused attempt, a choice, an exchange and a new login;
 * the second checks when the event's dot goes on. Both rest on the star count, which Stars() reads
 * anew at each call.
 */
#include "activities/framework/ActivityTypes.h"
#include "devserver/PlayTest.h"

namespace {

class BackflowExchangeTest : public PlayTest {
protected:
    // Both events must run: the exchange page leads to the daily tasks, and these bring the stars.
    void BeforeLogin() override { Server->Activities = {57206, 57207}; }
    int64_t Stars() { return Player().Count(EnumRewardType::R_GOODS, 213726); }
};

TEST_F(BackflowExchangeTest, StarsBuyAPackWithAChosenReward) {
    EXPECT_TRUE(HasDot(EnumActivityEventType::kEventTypeBackFlowExchange));
    const int64_t stars = Stars(), gold = Player().Gold();
    OpenEvent(EnumActivityEventType::kEventTypeBackFlowExchange);
    Look("star-exchange");
    Tap("mBtnExchange");
    EXPECT_TRUE(Sees("Choose one of the rewards first."));
    Press("OK");
    Run(1);
    Tap("mSelectItem");
    Run(1);
    Look("star-exchange-choice");
    Tap(NodeNamed("mCards")->Child(2));
    Press("OK");
    Run(1);
    Tap("mBtnExchange");
    EXPECT_TRUE(Sees("x20 for this pack?"));
    // The exchange must still count when the reply has no "details", so the stars and the number
    // left are checked after it.
    Server->Answer("back.flow.exchange.reward", {.without = {"details"}});
    Press("OK");
    WaitUntil([&] { return Stars() == stars - 20; });
    Run(1);
    PressBack();
    EXPECT_TRUE(Sees("Exchanges left: 2/3"));
    CloseWindows();
    EXPECT_GE(Player().Gold(), gold);

    Relogin();
    OpenEvent(EnumActivityEventType::kEventTypeBackFlowExchange);
    EXPECT_TRUE(Sees("Exchanges left: 2/3"));
    Tap("mRightArrow");
    Run(1);
    // Each pack has its own limit: the first stays at 2 of 3 while its neighbour is untouched at 2
    // of 2.
    EXPECT_TRUE(Sees("Exchanges left: 2/2"));
    Look("star-exchange-next");

    Press("Go");
    Run(2);
    EXPECT_TRUE(Sees("Phase 2/7"));  // the daily tasks, which bring them
}

TEST_F(BackflowExchangeTest, ItsDotLightsOnceDailyTasksHaveBroughtEnoughStars) {
    // Leaves exactly 15 stars, below the 20 that the first pack costs: with 40 he loses 25. He
    // must start with more than 15.
    Player().Take({DevReward::Goods(213726, Stars() - 15)});
    Relogin();
    EXPECT_FALSE(HasDot(EnumActivityEventType::kEventTypeBackFlowExchange));
    Player().Raise("troops.trained", {{"id", 107000}, {"num", 60}});
    OpenEvent(EnumActivityEventType::kEventTypeBackEveryDayWelfare);
    WaitUntil([] { return SeesNode("mBtnGet"); });
    Run(1);  // the page asks once more for what he has trained
    Tap("mBtnGet", "50 troops");
    WaitUntil([] { return HasDot(EnumActivityEventType::kEventTypeBackFlowExchange); });
}

}  // namespace
