/*
 * Plays the sticker event through against a test server: redeeming a pattern, buying and opening
 * packs, and trading on the market. The tests press what the player would press, let time run so
 * that replies arrive, and then compare the screen, the client's numbers and the records that the
 * server keeps. The expected amounts rest on the state in which the server starts the player.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/games/newyearsticker/NewYearStickerActivity.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/items/use/ItemUseHandlerAgent.h"
#include "devserver/PlayTest.h"

namespace {

class NewYearStickerTest : public PlayTest {
protected:
    static constexpr int32_t coin = 211293;

    void BeforeLogin() override { Server->Activities = {57231}; }
    void OpenPage() {
        OpenEvent();
        Run(1);
    }
    static NewYearStickers::NewYearStickerActivity& Event() {
        return *GetActivity<NewYearStickers::NewYearStickerActivity>();
    }
    int64_t Coins() { return Player().Count(EnumRewardType::R_GOODS, coin); }
    // Reads the server's record, not the client's count. A sticker without an entry there counts
    // as 0.
    int32_t Stickers(int32_t id) {
        const DevValue* sticker = Player().Kept["activities"]["57231"]["stickers"].Find("item_id", id);
        return sticker ? (*sticker)["item_count"].Int() : 0;
    }
};

TEST_F(NewYearStickerTest, APatternTakesItsStickersAndBringsItsReward) {
    EXPECT_TRUE(Event().BoolNotify().Value());
    bool wentOff = false;
    {
        // Remembers even a short "off", which a look at the value after the reply would miss. The
        // block ends the watching before the pattern is redeemed, since the dot is then expected
        // to go out.
        const Disposable watching = Event().BoolNotify().Subscribe([&](bool isOn) { wentOff |= !isOn; });
        Event().SendStickersBbookInfoCommand();
        Run(2);
    }
    EXPECT_FALSE(wentOff) << "while the reply was read";
    OpenPage();
    Look("stickers-book");
    Press("Patterns");
    Run(1);
    Look("stickers-patterns");
    const int64_t gold = Player().Gold();
    Press("Redeem", "Left: 3");
    Press("OK");
    Run(2);
    EXPECT_EQ(Player().Gold(), gold + 200);
    EXPECT_EQ(Stickers(1), 1);
    EXPECT_EQ(Stickers(5), 0);
    EXPECT_TRUE(Sees("Left: 2"));
    EXPECT_FALSE(Event().BoolNotify().Value());
    // Counted before going back, so that exactly one new request can be put down to the return to
    // the page.
    const size_t asked = AllSent("new.year.stickers.book.info").size();
    PressBack();
    Run(1);
    EXPECT_EQ(AllSent("new.year.stickers.book.info").size(), asked + 1) << "the open tab is read anew";
    Look("stickers-book-again");

    Relogin();
    // After a new login the client's numbers come from the server again, so these lines show that
    // the redeeming was stored there.
    EXPECT_FALSE(Event().BoolNotify().Value());
    EXPECT_EQ(Event().Stickers[0]->Count.Value(), 1);
    EXPECT_EQ(Event().Recipes.at(0)->Count, 2);
}

TEST_F(NewYearStickerTest, PacksAreBoughtAndHoldStickers) {
    OpenPage();
    Press("Store");
    Run(1);
    Look("stickers-store");
    Press("Available: 10");
    Tap("BuyCustomButton");
    Run(3);
    EXPECT_EQ(Coins(), 155);
    EXPECT_TRUE(Sees("155") && Sees("Available: 9"));
    // Adds up all stickers, so the test doesn't depend on which ones the packs bring.
    const auto owned = [] {
        int64_t all = 0;
        for (const auto& sticker : Event().Stickers) all += sticker->Count.Value();
        return all;
    };
    const int64_t before = owned();
    CloseWindows();
    BagItemMgr& bag = Bag();
    // Uses six packs at once; the sum grows by six, one sticker for each, and no pack is left.
    Systems().Item()->GetItemUseHandlerAgent().OnReadyUseItem(bag.EnsureGetItemById(211384), 6, "");
    Run(2);
    EXPECT_EQ(owned(), before + 6);
    Look("stickers-pack");
    EXPECT_EQ(bag.GetItemCount(211384), 0);
}

TEST_F(NewYearStickerTest, StickersAreTradedForCoins) {
    OpenPage();
    Press("Trade");
    Run(1);
    Look("stickers-trade");
    // The first purchase is answered with an error and the second goes through. That is why two
    // presses end in "Bought: 1/10", and why the list is requested twice: once for the tab and
    // once after the error.
    Server->Answer("new.year.stickers.buy.goods", {.errorCode = "market_gone"});
    for (int32_t time = 0; time < 2; ++time) {
        Tap("marketlistingcell/BtnBuy");
        Press("OK");
        Run(1);
    }
    EXPECT_EQ(AllSent("new.year.stickers.exchange.info").size(), 2u);  // the list was out of date
    EXPECT_TRUE(Sees("Bought: 1/10"));
    EXPECT_LT(Coins(), 200);

    // Locked, the last shelf costs gold.
    const int64_t gold = Player().Gold();
    // Children count from 0, so Child(3) is the fourth shelf, which the server keeps under id 4.
    Tap(NodeNamed("MyShelves")->Child(3)->Find("Touch"));
    Press("OK");
    Run(1);
    EXPECT_EQ(Player().Gold(), gold - 200);
    EXPECT_FALSE(Player().Kept["activities"]["57231"]["shelves"].Get("id", 4)["lock"].Bool());
}

}  // namespace
