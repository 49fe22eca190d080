/*
 * Plays the exchange store through its screens against the development server: buying from others,
 * spending points in the Point Shop, and selling. Taps and presses drive the client, and Run then
 * lets time pass for the answers to arrive. The checks compare what the client shows and counts
 * with what the server keeps, so a sale that changed just one side would fail. Some tests first
 * change the server's data or its next answer, and this has to happen before the step that reads
 * it.
 */
#include "activities/stores/exchangestore/ActivityExchangeStore.h"
#include "devserver/PlayTest.h"
#include "social/mail/MailSystem.h"

namespace {

class ExchangeStoreTest : public PlayTest {
protected:
    static constexpr int32_t speedup = 200201;  // 10 gold and 5 points

    void BeforeLogin() override { Server->Activities = {57194}; }
    int64_t Points() { return Player().Count(EnumRewardType::R_ExchangeStorePoint); }
    // Counts what the server keeps for the player, while InBag counts what the client believes he
    // owns. Comparing both with the same number shows that the two agree.
    int64_t Speedups() { return Player().Count(EnumRewardType::R_GOODS, speedup); }
    static int32_t InBag() { return Owned(speedup); }
};

TEST_F(ExchangeStoreTest, WhatOthersOfferIsBoughtForGoldAndPoints) {
    const int64_t gold = Player().Gold(), had = Speedups();
    // Both are references into the server's data, so the size of mails read after the purchase
    // includes the new one, while `before` keeps the old number.
    DevValue& sold = Player().Kingdom()["exchangeOffers"].Get("item_id", std::to_string(speedup));
    const DevValue& mails = Server->Player(sold["uid"].Text()).Kept["mails"];
    const int32_t before = mails.Size();
    sold["isFromBag"] = true;  // as what another of his games offers
    OpenEvent();
    Look("exchange-kinds");
    Press("Speed-ups");
    Press("For All Queues");
    Run(1);
    Look("exchange-offers");
    Tap("activityexchangestorecell/Touch", "10");
    Look("exchange-buy");
    // The answer has to be set before the tap that sends the request. It refuses the first
    // purchase, and the second one goes through. The gold is checked after both: a fall of just 10
    // shows that the refusal cost nothing.
    Server->Answer("exchange.place.deal", {.errorCode = "exchange_store_gone"});
    Tap("mSellBtn");
    Run(1);
    PressBack();
    // One search came from opening the type, the other from the refused purchase.
    EXPECT_EQ(AllSent("exchange.place.search").size(), 2u);  // the list was out of date
    Tap("activityexchangestorecell/Touch", "10");
    Tap("mSellBtn");
    Run(1);
    PressBack();
    EXPECT_EQ(Player().Gold(), gold - 10);
    // The purchase took 5 points, so he started with 200.
    EXPECT_EQ(Points(), 195);
    EXPECT_EQ(Speedups(), had + 1);
    EXPECT_EQ(InBag(), had + 1);
    EXPECT_EQ(mails.Size(), before + 1);  // the seller is paid

    Server->Answer("exchange.place.mall", {.errorCode = "exchange_store_gone"});
    Press("Point Shop");
    Run(1);
    PressBack();
    Tap("TopNode/mBackBtn");
    Press("Point Shop");
    Run(1);
    Look("exchange-mall");
    Press("Left: 3");
    Tap("BuyCustomButton");
    Run(3);
    // The item costs 60 points: 195 - 60 = 135. The refused attempt before it took none.
    EXPECT_EQ(Points(), 135);
    EXPECT_TRUE(Sees("Left: 2") && Sees("135"));

    // After a new login the points on the screen have to come from the server again, not from what
    // the client remembered.
    Relogin();
    OpenEvent();
    EXPECT_TRUE(Sees("135"));
    Press("Records");
    Run(1);
    EXPECT_TRUE(Sees("60"));
    Look("exchange-records");
}

TEST_F(ExchangeStoreTest, WhatHeOffersComesBackOrIsPaidForOnce) {
    const int64_t had = Speedups();
    OpenEvent();
    Press("Sell");
    Run(1);
    const auto sell = [] {
        // Offers the first item of the list. That this is the speed-up shows in the count of the
        // bag, which falls by one.
        Tap(NodeNamed("mSellTableview/Viewport/Content")->Child(0));
        Run(1);
        Look("exchange-sell");
        Tap("mSellBtn");
        Run(1);
    };
    sell();
    EXPECT_EQ(InBag(), had - 1);
    Look("exchange-shelves");
    Tap("activityexchangestorecell/Touch");
    Press("OK");
    Run(1);
    EXPECT_EQ(InBag(), had);
    // Taking the offer back returns exactly one speed-up, on the client and on the server.
    EXPECT_EQ(Speedups(), had);

    sell();
    const auto mails = [this] { return Player().Kept["mails"].Size(); };
    const int32_t before = mails();
    Relogin();
    Run(60);
    EXPECT_EQ(mails(), before + 1);
    Systems().Mail()->ShowMailReadView(
        Systems().Mail()->DataProvider.GetSpecMailByChannelID(Mail::EnumMailChannelID::CHANNELID_SYSTEM));
    Run(1);
    Look("exchange-mail");
    // The seller gets less than the 10 gold and 5 points that a buyer pays.
    EXPECT_TRUE(Sees("bought your 5-Minute Speed-up. It brought you 9 gold and 4 exchange points."));
    CloseWindows();
    OpenEvent();
    Press("Sell");
    Run(1);
    EXPECT_TRUE(Sees("Your shelves: 0/4"));
    EXPECT_EQ(Speedups(), had - 1);

    sell();
    // The third offer is still on the shelves when the event ends. The login after that has to
    // bring exactly one more mail, so the second offer is not settled again.
    Player()["activity"].Get("id", 57194)["endTime"] = Player().Now();
    CloseWindows();
    Relogin();
    EXPECT_EQ(mails(), before + 2);
}

TEST_F(ExchangeStoreTest, AnOfferTurnsGrayWhenItsTimeIsOver) {
    // The deadlines are set before the client asks for the offers. The list is then left open for
    // longer than they last, so the offer runs out while it is on the screen.
    for (DevValue& offer : Player().Kingdom()["exchangeOffers"]) offer["d"] = Player().Now() + 20'000;
    OpenEvent();
    Press("Everything Else");
    Run(25);
    Tap("activityexchangestorecell/Touch");
    EXPECT_TRUE(Sees("Expired"));
    EXPECT_FALSE(SeesNode("mSellBtn"));
}

}  // namespace
