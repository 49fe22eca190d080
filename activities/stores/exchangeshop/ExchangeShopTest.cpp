/*
 * Plays the exchange shop against a development server by pressing labelled buttons, and compares
 * what the player owns and which commands were sent with the expected numbers. The first three
 * tests log in and open the event, then change the activity's model directly where a situation is
 * hard to reach by hand. The last one parses a list without opening the page and looks at the plan
 * for exchanging all. Steps within a test build on each other, so the amounts further down depend
 * on the presses above them.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/stores/exchangeshop/ActivityExchangeShop.h"
#include "devserver/PlayTest.h"
#include "heroes/core/HeroSystem.h"
#include "heroes/core/stock/HeroPieceMgr.h"
#include "player/models/PlayerModel.h"

namespace {

using ExchangeShop::ActivityExchangeShop;

class ExchangeShopTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57060}; }
    static int32_t Pieces(int32_t hero) { return Systems().Hero()->HeroPieceManager.GetHeroPieceCount(hero); }
    static constexpr int32_t fiveMinutes = 200201, quarter = 200202, hour = 200203;
};

TEST_F(ExchangeShopTest, HeExchangesARowOrAllThatHeCan) {
    Player().Item(fiveMinutes)["count"] = 18;
    Player().Item(quarter)["count"] = 9;
    Relogin();
    // Taken before anything is exchanged, so that the checks below count what was gained and not
    // what he had at the start.
    const int64_t hours = Owned(hour);
    OpenEvent();
    Look("exchange-shop");
    Press("Exchange", "3 left");
    Press("OK");
    WaitUntil([=] { return Owned(hour) == hours + 1; });
    // One exchange of this row takes five: 18 - 5 = 13.
    EXPECT_EQ(Owned(fiveMinutes), 13);
    Press("All");
    // Twelve here and the one he already has make the 13 that are expected below as 3 + 2 * 5.
    EXPECT_TRUE(Sees("You get: 1-Hour Speed-up x12, 1,000 Wood x6"));
    Look("exchange-shop-question");
    ActivityExchangeShop& event = *GetActivity<ActivityExchangeShop>();
    // The question on screen still names the other list's goods. Agreeing to it now must send
    // nothing, as he would get something else than he was told.
    event.CurType = ExchangeShop::EnumActivityExchangeShopType::Hero;  // as if other rows had come
    Press("OK");
    EXPECT_FALSE(Sent("act.change.buy.all.compose"));
    event.CurType = ExchangeShop::EnumActivityExchangeShopType::Tool;
    PressBack();
    Press("All");
    Press("OK");
    WaitUntil([=] { return Owned(hour) == hours + 3 + 2 * 5; });
    // After the single exchange he had 13. Two more at five each leave 3, and the third row's two
    // leave 1.
    EXPECT_EQ(Owned(fiveMinutes), 1);  // the third row took two of the last three
    EXPECT_EQ(Owned(quarter), 1);
    Look("exchange-shop-all");
    Relogin();
    EXPECT_EQ(Owned(fiveMinutes), 1);
    OpenEvent();
    // These come after a new login, so the server has to have kept them.
    EXPECT_TRUE(Sees("Sold out") && Sees("Exchanged today: 6/20"));
}

TEST_F(ExchangeShopTest, RefreshesAreFreeOrPaidAndBringNewRows) {
    OpenEvent();
    Press("Heroes");
    Press("Exchange", "5 left");
    Press("OK");
    WaitUntil([] { return Pieces(2078) == 2; });
    Press("Refresh (free)");
    Run(1);
    Look("exchange-shop-heroes");
    // The refresh has to name the list of the open tab, which is 2 for heroes.
    EXPECT_EQ(Sent("act.change.buy.refresh").GetInt("t"), 2);
    // The free refresh is used up, so this one asks for its price before anything is sent. With
    // the free one that makes the two requests counted below.
    Press("Refresh");
    EXPECT_TRUE(Sees("20 vouchers"));
    Press("OK");
    Run(1);
    EXPECT_EQ(AllSent("act.change.buy.refresh").size(), 2u);
    EXPECT_TRUE(Sees("Next free refresh"));
    ActivityExchangeShop& event = *GetActivity<ActivityExchangeShop>();
    // With the event ending at the very moment of the next free refresh, that refresh can't be
    // used any more, so its hint has to go.
    event.Info.EndTime = event.List().RefreshTime;
    // EndTime was written directly, so the page has to be told that the model changed.
    event.ModelChanged.OnNext();
    EXPECT_FALSE(Sees("Next free refresh")) << "the event ends first";
    ActivityExchangeShop::UpdateConsumeData(SFSObject::FromJson(R"({"type": 27, "item_id": 2078, "item_count": 1})"));
    EXPECT_EQ(Pieces(2078), 1);
}

TEST_F(ExchangeShopTest, GoldThatComesMeanwhileCounts) {
    OpenEvent();
    Press("Heroes");
    // The same row object is asked both times, so its answer has to follow his gold and can't be
    // settled when the row is parsed. 99 is one short of the price, and 100 is just enough.
    const auto& row = *GetActivity<ActivityExchangeShop>()->List().Rows[1];  // for 100 gold
    for (const int64_t gold : {99, 100}) {
        Me().Gold.SetValue(gold);
        Run(2);
        EXPECT_EQ(row.HasCosts(), gold == 100);
    }
}

TEST_F(ExchangeShopTest, ThePlanNamesTheServersPlacesAndSpendsNothingTwice) {
    ExchangeShop::ActivityExchangeShopList list;
    // The second row could be exchanged far more often than his gold allows, so its limit doesn't
    // count. The third has an item_id beside the same type 5, and must still be charged to the
    // same gold, of which nothing is left.
    const SFSObject shop = SFSObject::FromJson(R"({"com1": [
        {"total_num": 1, "num": 0, "sources3": {"type": 37, "item_count": 1}},
        {"total_num": 2000000000, "num": 0, "sources1": {"type": 5, "item_count": 1},
         "sources3": {"type": 0, "item_count": 1}},
        {"total_num": 1, "num": 0, "sources1": {"type": 5, "item_id": 9, "item_count": 1},
         "sources3": {"type": 0, "item_count": 1}}
    ]})");
    list.ParseFrom(shop, ExchangeShop::EnumActivityExchangeShopType::Tool);
    EXPECT_EQ(list.Rows.size(), 2u);  // nobody knows what the first one brings
    const auto plan = list.GetAllCanExchangeItems();
    ASSERT_EQ(plan.size(), 1u);  // the next one takes all of his gold
    // Ids are places in the server's array, counted from 0 and including rows that were dropped.
    // The second entry therefore stays 1, although it is now the first of the rows.
    EXPECT_EQ(plan[0].Id, 1);
}

}  // namespace
