/*
 * Plays the hero cards through their page against a development server. The tests change the
 * stored state of the player or the kingdom, tap nodes and let time pass, then compare the
 * server's store, the activity's counts and the texts on the screen. A change to the stored state
 * is followed by opening the event, anew if it was open, so that the page loads it.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/games/herocards/HeroCardExchange.h"
#include "devserver/PlayTest.h"

namespace {

class HeroCardsTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57240}; }
    DevValue& State() { return Player().Kept["activities"]["57240"]; }
    // The server's count; a card without an entry counts as 0. Shown gives the client's count of
    // the same card, and comparing both shows whether the client has kept up.
    int32_t Cards(int32_t id) {
        const DevValue* card = State()["cards"].Find("id", id);
        return card ? (*card)["c"].Int() : 0;
    }
    static int64_t Shown(int32_t id) { return GetActivity<CardExchange::HeroCardExchange>()->Card(id)->Count.Value(); }
    static void Turn(int32_t place) { Tap(NodeNamed("mCardMatrixRoot")->Child(place)); }
    // Places of cards that are equal to the first one, or not.
    int32_t PlaceLikeFirst(bool isEqual) {
        const DevValue board = State()["board"];
        // Starts at 1, as the first place would match itself. On a board of 5, 9, 5 it gives 2 for
        // an equal card and 1 for another; -1 means there is none.
        for (int32_t i = 1; i < board.Size(); ++i)
            if ((std::next(board.begin(), i)->Int() == board.begin()->Int()) == isEqual) return i;
        return -1;
    }
};

TEST_F(HeroCardsTest, APairBringsItsCard) {
    OpenEvent();
    Look("hero-cards");
    Press("Start");
    Run(1);
    const int32_t card = State()["board"].begin()->Int(), had = Cards(card);
    Turn(0);
    Turn(PlaceLikeFirst(false));
    Run(0.2);
    Look("hero-cards-turned");
    // Long enough for the unequal pair to be looked at and turned back, so the next attempt starts
    // with closed cards.
    Run(2);
    EXPECT_EQ(AllSent("hero.card.exchange.submit").size(), 0u);

    // The refusal meets the first report alone. The second goes through, which is why the count
    // rises by 1 and not by 2.
    Server->Answer("hero.card.exchange.submit", {.errorCode = "hero_card_over"});
    const int32_t other = PlaceLikeFirst(true);
    for (int32_t time = 0; time < 2; ++time) {  // refused, the pair lies there as before
        Turn(0);
        Turn(other);
        Run(2);
        if (time == 0) PressBack();
    }
    EXPECT_EQ(Cards(card), had + 1);
    EXPECT_EQ(Shown(card), had + 1);
    Look("hero-cards-found");

    // Values below 1 are empty places. The game still runs, so the page must cheer instead of
    // inviting him to begin.
    for (DevValue& place : State()["board"]) place = -1;
    CloseWindows();
    OpenEvent();
    EXPECT_TRUE(Sees("You have found them all!"));
    Look("hero-cards-all-found");

    Skip(180);
    Run(2);
    EXPECT_TRUE(Sees("Free games left: 1/2"));
    // After a new login the count has to come from the server's store again.
    Relogin();
    OpenEvent();
    EXPECT_EQ(Shown(card), had + 1);
    Tap("mPackage");
    Run(1);
    Look("hero-cards-package");
}

TEST_F(HeroCardsTest, AnOpenPageHasTheFreeGamesOfTheNewDay) {
    OpenEvent();
    State()["free"] = 0;
    CloseWindows();
    OpenEvent();
    EXPECT_FALSE(Sees("Free games left"));
    // One day in seconds. The page stays open meanwhile, so it has to fetch the new games by
    // itself.
    Skip(86'400);
    WaitUntil([] { return bool(Sees("Free games left: 2/2")); });
}

TEST_F(HeroCardsTest, ASetOfCardsBringsItsReward) {
    OpenEvent();
    Press("Rewards");
    Run(1);
    Look("hero-cards-sets");
    const int64_t held = Player().Count(EnumRewardType::R_GOODS, 200204);
    Tap("mBtnBuy", "3 left");
    Run(2);
    EXPECT_EQ(Player().Count(EnumRewardType::R_GOODS, 200204), held + 1);
    // The exchange uses up card 5, in the server's store and in the client's count alike.
    EXPECT_EQ(Cards(5), 0);
    EXPECT_EQ(Shown(5), 0);
    EXPECT_TRUE(Sees("2 left"));
}

TEST_F(HeroCardsTest, ACardThatCompletesASetLightsTheRewards) {
    // Without cards no set is complete at first, so the dot must come from the pair found below.
    State()["cards"] = DevValue::List();
    OpenEvent();
    Press("Start");
    Run(1);
    CloseWindows();
    // Rule 3 now asks for one of the board's first card in place of card 31, so a single pair is
    // enough.
    Player().Kingdom()["heroCards"]["rules"].Get("id", 3)["c_l"].Get("id", 31).Merge(
        {{"id", *State()["board"].begin()}, {"num", 1}});
    OpenEvent();
    EXPECT_FALSE(SeesNode("ToggleButton/RedPoint"));
    Turn(0);
    Turn(PlaceLikeFirst(true));
    Run(2);
    EXPECT_TRUE(SeesNode("ToggleButton/RedPoint"));
}

TEST_F(HeroCardsTest, AMarketMayTakeGoldAndHaveMoreShelves) {
    Player().Kingdom()["heroCardMarket"].Merge(
        {{"currency", 0}, {"unlock", DevValue::List({0, 0, 100, 200, 300, 400})}});
    OpenEvent();
    Press("Trade");
    Run(1);
    Look("hero-cards-shelves");
    Tap("marketlistingcell/BtnBuy");
    EXPECT_TRUE(Sees(" gold?"));
}

TEST_F(HeroCardsTest, CardsAreTradedWithNeighbours) {
    State()["cards"].Get("id", 31)["c"] = 7;  // more than of any other
    OpenEvent();
    Press("Trade");
    Run(1);
    Look("hero-cards-trade");
    const int64_t tokens = Player().Count(EnumRewardType::R_GOODS, 211292);
    Press("By Price");
    Run(1);
    const DevValue& cheapest =
        *std::ranges::min_element(Player().Kingdom()["heroCardMarketListings"],
                                  [](const DevValue& a, const DevValue& b) { return a["p"].Int() < b["p"].Int(); });
    // Copied before the purchase, because `cheapest` refers into the list of listings, which the
    // purchase may change.
    const int32_t price = cheapest["p"].Int();
    Tap("BtnBuy", std::to_string(price));
    Press("OK");
    Run(1);
    EXPECT_EQ(Player().Count(EnumRewardType::R_GOODS, 211292), tokens - price);
    EXPECT_TRUE(Sees("Bought: 1/5"));

    Press("By Kind");
    Run(1);
    Tap(NodeNamed("newyearselectscreenview/TableView/Viewport/Content")->Child(7));
    Look("hero-cards-choose");
    Press("Confirm");
    Run(1);
    // Child 7 is the eighth card, and the ids begin at 1, hence "8".
    EXPECT_EQ(Sent("hero.card.exchange.exchange.info").GetUtfString("extra"), "8");
    Press("By Kind");  // off
    Run(1);

    const int32_t had = Cards(31);
    // Finds the card by the count written on it: "7" picks card 31, of which he has the most. With
    // one sold for good, 6 are left, and the last call asks for "6".
    const auto sell = [](const std::string& count) {
        Tap(NodeNamed("MyShelves")->Child(0)->Find("Touch"));
        Run(1);
        ScrollTo(count);
        Press(count);
        Press("Confirm");
        Run(1);
        Look("hero-cards-sell");
        Press("Put on sale");
        Run(1);
    };
    sell("7");
    EXPECT_EQ(Cards(31), had - 1);
    Look("hero-cards-shelf");
    // A tap on the filled shelf takes the card back, so the count returns to `had`.
    Tap(NodeNamed("MyShelves")->Child(0)->Find("Touch"));
    Press("OK");
    Run(1);
    EXPECT_EQ(Shown(31), had);
    sell("7");
    const int32_t mails = Player().Kept["mails"].Size();
    Relogin();
    Run(60);
    // The mail tells of the sale: the card stays gone, unlike the one taken back.
    EXPECT_EQ(Player().Kept["mails"].Size(), mails + 1);
    EXPECT_EQ(Cards(31), had - 1);

    OpenEvent();
    Press("Trade");
    Run(1);
    sell("6");
    // The event ends with a card still on the shelf; its listing must not outlast it.
    Player()["activity"].Get("id", 57240)["endTime"] = Player().Now();
    CloseWindows();
    Relogin();
    EXPECT_EQ(Player().Kingdom()["heroCardMarketListings"].Find("uid", Player().GameUid), nullptr);
}

}  // namespace
