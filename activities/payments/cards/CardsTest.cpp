/*
 * Plays month and week cards through purchase, free card, daily claim and change of day. The
 * player's gold serves as the measure: each purchase or claim adds a known amount, and the waits
 * end once the sum is reached. Some tests edit the server's player data directly and then log in
 * again, so that the client loads the changed card.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/payments/cards/CardActivities.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/queues/QueueSystem.h"
#include "devserver/PlayTest.h"
#include "player/models/PlayerModel.h"

namespace {

using enum EnumActivityEventType;

class CardsTest : public PlayTest {
protected:
    // The value is set by a job that ticks each second, so the tests let time run after a claim
    // before they expect the dot to be gone.
    static bool HasRedDot(EnumActivityEventType type) {
        return Systems().Activity()->DataProvider().TryGetGameActivity(type)->BoolNotify().Value();
    }
};

TEST_F(CardsTest, AMonthCardGivesEachDayAndOpensItsQueues) {
    const int64_t gold = Gold();
    OpenEvent(kEventTypeMonthCard);
    Look("month-cards");
    // Of the two cards on sale here, 9014 comes first and the Builder's Card, 9006, second, so one
    // page to the right is enough.
    Tap("BtnRight");
    Run(1);
    Look("month-cards-second");
    Press("$4.99");
    Press("Use vouchers");
    WaitUntil([=] { return Gold() == gold + 500; });
    PressBack();
    Run(1);
    EXPECT_TRUE(HasRedDot(kEventTypeMonthCard));
    EXPECT_TRUE(Sees("It runs: 30 days left"));
    // The time is in milliseconds, 86'400'000 to a day. The test asks for more than 29 days, as a
    // little of the 30 has already passed.
    EXPECT_GT(Queues().GetQueueByTypeAndIndex(EnumQueueType::SCIENCE, 2)->ExpireTimeMillSeconds,
              Player().Now() + int64_t{29} * 86'400'000);
    EXPECT_TRUE(Player()["all_borders"].Find("id", 1001));  // the chat bubble
    Press("Claim");
    // The purchase brought 500 and the first day's claim adds 60, so 560 in all.
    WaitUntil([=] { return Gold() == gold + 560; });
    PressBack();
    Run(1.5);
    EXPECT_FALSE(HasRedDot(kEventTypeMonthCard));
    EXPECT_TRUE(Sees("Next gifts in"));
    Look("month-cards-claimed");
    Relogin();
    Run(1.5);
    EXPECT_FALSE(HasRedDot(kEventTypeMonthCard));
    BeginNextDay();
    EXPECT_TRUE(HasRedDot(kEventTypeMonthCard));
}

TEST_F(CardsTest, ACardListsOnlyTheGiftsThatItBrings) {
    constexpr const char* goldEachDay = "For you every day.";
    OpenEvent(kEventTypeMonthCard);
    EXPECT_TRUE(Sees(goldEachDay));
    // Wood is now the card's only gift. The page drops perks whose gift type is not among the
    // rewards, so the gold row must vanish, while perks without a gift type stay.
    Player()["monthLyCards"].Get("itemId", "9014")["reward"] =
        DevValue::List({DevValue{{"type", 0}, {"value", 300}}});  // wood
    Relogin();
    OpenEvent(kEventTypeMonthCard);
    Look("month-card-wood");
    EXPECT_TRUE(Sees("Supplies"));
    EXPECT_FALSE(Sees(goldEachDay));
}

TEST_F(CardsTest, TheFirstSupplyCardIsCheaper) {
    const auto points = [] { return Me().ToyPoints.Value(); };
    const int64_t before = points(), gold = Gold();
    OpenEvent(kEventTypeMonthCard);
    EXPECT_TRUE(Sees("-50%") && Sees("$9.99"));
    Press("$4.99");
    Press("Use vouchers");
    WaitUntil([=] { return Gold() == gold + 1000; });
    // 500 points for $4.99 shows that the lower price was charged, not the full $9.99.
    EXPECT_EQ(points(), before - 500);
    PressBack();
    Run(1);
    // The reply to the card's own purchase carries "rs", which ends the discount on the open page.
    EXPECT_FALSE(Sees("-50%"));
}

TEST_F(CardsTest, AFreeCardStartsAWeekInPlaceOfAPurchase) {
    constexpr int32_t freeWeek = 211990;
    const int64_t gold = Gold();
    Player().Give({DevReward::Goods(freeWeek, 1)});
    Player().PushItem(freeWeek);
    Run(1);
    OpenEvent(kEventTypeWeekCard);
    Look("week-cards-free");
    Press("Use free card", "Week of Speed");
    WaitUntil([] { return Bag().GetItemCount(freeWeek) == 0; });
    Run(1);
    Look("week-cards");
    EXPECT_TRUE(Sees("$0.99"));  // the other card's price is back
    Press("Claim");
    WaitUntil([=] { return Gold() == gold + 50; });
    PressBack();
    Run(1);
    EXPECT_TRUE(Sees("Claims left: 6"));
    Look("week-cards-claimed");

    // Both free items have the type Free_Card; their Para1 decides which kind of card they start.
    constexpr int32_t freeMonth = 211991;
    Player().Give({DevReward::Goods(freeMonth, 1)});
    Player().PushItem(freeMonth);
    Run(1);
    OpenEvent(kEventTypeMonthCard);
    Press("Use free card");
    WaitUntil([] { return Sees("It runs: 30 days left"); });
}

TEST_F(CardsTest, TheLastRewardsMakeRoomForTheNextRun) {
    // 7 days of 86'400'000 milliseconds.
    constexpr int64_t week = 604'800'000;
    Player()["weekly_cards"].Get("itemId", "9203")["buyTime"] =
        Player().NextMidnight() - week;  // today is its last day
    Relogin();
    const int64_t gold = Gold();
    OpenEvent(kEventTypeWeekCard);
    Press("Claim");
    WaitUntil([=] { return Gold() == gold + 50; });
    PressBack();
    Run(1);
    Press("$4.99");
    Press("Use vouchers");
    // 50 from the old run's last claim and 500 from the purchase. The new run's first claim then
    // makes it 600, still on the same day.
    WaitUntil([=] { return Gold() == gold + 550; });
    PressBack();
    Run(1);
    // The claims left are named only once today's reward is taken: not here, then as 6 after the
    // claim, and no longer when the next day brings a new reward.
    EXPECT_FALSE(Sees("Claims left"));
    Press("Claim");
    WaitUntil([=] { return Gold() == gold + 600; });
    PressBack();
    Run(1);
    EXPECT_TRUE(Sees("Claims left: 6"));
    BeginNextDay();
    EXPECT_FALSE(Sees("Claims left"));
}

}  // namespace
