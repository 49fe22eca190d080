/*
 * Plays the item windows as a player would, by taps and typed text, against a server that the
 * tests steer. A test often prepares that server first, with gifts, refusals or late answers, then
 * opens a window and acts, and compares the requests sent and the goods and gold left. Changes
 * made straight to Player() are commonly followed by a push or a new login, which brings them to
 * the game. The expected counts rest on the goods, prices and stock that the test player begins
 * with.
 */
#include "city/items/MarchSpeedupAdapter.h"
#include "city/items/cards/ItemCard.h"
#include "city/items/cards/ItemStoreCells.h"
#include "city/items/cards/LotteryCells.h"
#include "city/items/shop/ItemBuyAgent.h"
#include "city/items/usetool/SpeedUpViews.h"
#include "city/items/usetool/UseToolViews.h"
#include "city/items/views/ItemViewParts.h"
#include "city/items/views/MultipleSelectableView.h"
#include "city/queues/QueueSystem.h"
#include "devserver/PlayTest.h"
#include "player/config/UnlockDataProvider.h"
#include "ui/items/DoubleLineItemPresenterTableView.h"
#include "ui/items/SimpleCard.h"
#include "worldmap/MarchMethodType.h"

namespace {

using ItemViews::Gold;
using ItemViews::Items;

constexpr int32_t woodPack = 200300, bigWoodPack = 200301, hugeWoodPack = 200302, foodPack = 200330,
                  quarterSpeedUp = 200202, hourSpeedUp = 200203, longSpeedUp = 200204, shield = 200408,
                  shortShield = 200412, choiceCrate = 200600, cratePiece = 200620, medal = 200630, chestKey = 200611;

class ItemViewsTest : public PlayTest {
public:
    using PlayTest::CloseWindows;

    // The card that the open window shows of an item, by its picture.
    static Ptr<Node> CardOf(int32_t id) {
        // Found by its picture, so of two items with the same one the first in the tree is
        // returned.
        const std::string icon = Bag().EnsureGetItemById(id)->Icon();
        return Find(UIManager::GetTopActionBarView()->Root(), icon);
    }
    // The assertion ends only this function: the test that calls it fails but goes on.
    static void Pick(int32_t id) {
        ASSERT_TRUE(CardOf(id)) << id;
        Tap(CardOf(id));
    }

    // A view with nothing but the resources and the gold in its bar.
    struct BarView : UIActionBarBaseView {
        BarView() { SetAsset("itemview/prefab/batchbuyitemview.assetbundle"); }
        void OnCreateProvider() override {
            SetActionBar(EProviderType::MATERIAL_BACK);
            ActionProvider->AddActionItem(EBtnAnchorType::enRight, EButtonType::SHOP);
        }
    };
    static Ref<BarView> ShowBar() {
        Ref<BarView> view = UIManager::CreateActionBarView<BarView>();
        Run(0.5);
        return view;
    }

private:
    // Goes depth first and skips hidden nodes with all below them. The picture lies five levels
    // below the node returned, so the calls of Parent() must match the nesting of the card's
    // prefab.
    static Ptr<Node> Find(Ptr<Node> node, const std::string& icon) {
        if (!node->IsActive()) return nullptr;
        if (Ptr<UIHotImage> picture = node->Get<UIHotImage>(); picture && picture->HotImageId() == icon)
            return node->Parent()->Parent()->Parent()->Parent()->Parent();
        for (const Ref<Node>& child : node->Children())
            if (Ptr<Node> found = Find(child, icon)) return found;
        return nullptr;
    }
};

TEST_F(ItemViewsTest, PacksAreUsedFromTheBagUntilNoneIsLeft) {
    const int64_t wood = Wood();
    Press("More");
    Press("Bag");
    Look("bag");
    Press("Resources");
    Pick(bigWoodPack);
    Look("bag-detail");
    Press("Speed up");
    Pick(quarterSpeedUp);  // it has no buttons: the next row begins below its card
    Look("bag-detail-short");
    Press("Resources");
    Pick(bigWoodPack);
    Press("Use");
    // He has six packs of 10,000: three typed here bring 30,000, and three more by the slider make
    // the 60,000 at the end.
    Type("3\n");
    Look("bag-how-many");
    Tap("m_infoNode/m_useBtn");
    EXPECT_EQ(Sent("item.use").GetInt("num"), 3);
    EXPECT_EQ(Owned(bigWoodPack), 3);
    EXPECT_EQ(Wood(), wood + 30'000);
    WaitUntil([] { return Sees("Received 10,000 Wood x 3"); }, 5);

    Run(4);
    Press("Use");
    Slide(1);
    Server->Answer("item.use", {.delay = 1});
    Tap("m_infoNode/m_useBtn");
    WaitUntil([] { return Owned(bigWoodPack) == 0; });
    // The count reaches 0 before the card goes. It stays to show its use, but its button must be
    // off, or he could ask for one that he hasn't got.
    EXPECT_TRUE(CardOf(bigWoodPack)) << "it shows its use";
    EXPECT_FALSE(NodeNamed("BtnLayoutGroup/m_useBtn")->Get<Selectable>()->IsInteractable());
    Run(1);
    EXPECT_FALSE(CardOf(bigWoodPack));
    EXPECT_FALSE(SeesNode("m_useBtn"));
    // A new login takes the counts from the server, so they are checked apart from what the window
    // showed.
    Relogin();
    EXPECT_EQ(Owned(bigWoodPack), 0);
    EXPECT_EQ(Wood(), wood + 60'000);
}

TEST_F(ItemViewsTest, WhatHePressesInTheBagStaysUnderHisFinger) {
    Items().ShowItemView();
    Run(1);
    const Ptr<TableView> bag = UIManager::GetTopActionBarView()->Root()->GetBelow<TableView>();
    const auto placeOf = [&](int row) { return bag->GetOffsetFromIndex(row).y - bag->getContentOffset().y; };
    const RefList<ItemInfo> items = Bag().GetBagItemsByGroup(BagItemGroup::All).Items();
    // The first item of a row, with five to a row: row 4 begins at index 20.
    const auto press = [&](int row) { Pick(items[5 * row]->Id); };
    press(1);
    Run(1);
    // Row 1 has its details open above; they close as row 4 opens, which would pull row 4 up by
    // their height.
    bag->setContentOffset({0, 400});
    Run(1);
    const float place = placeOf(4);
    press(4);
    EXPECT_NEAR(placeOf(4), place, 1);
    Look("bag-second-detail");
}

TEST_F(ItemViewsTest, TheStoreSellsForGoldAndOffersTheShopWithoutIt) {
    const int64_t gold = Gold();
    Tap("mBtnGold");
    Press("Speed up");
    Look("store");
    ScrollTo("8-Hour Speed-up");
    Press("8-Hour Speed-up");
    Type("2\n");
    Look("store-buy");
    Tap("BuyCustomButton");
    Press("OK");
    EXPECT_EQ(Sent("item.buy").GetInt("num"), 2);
    EXPECT_EQ(Gold(), gold - 2000);
    Run(1);
    EXPECT_FALSE(SeesNode("BuyCustomButton"));
    Press("Bag");
    // ShowFollowed turns the tag of a new item into this mark when the bag shows it.
    EXPECT_TRUE(Bag().EnsureGetItemById(longSpeedUp)->IsDispNewItem.Value());
    EXPECT_TRUE(SeesNode("mNewNode"));

    Player().Take({{EnumRewardType::R_GOLD, Player().Gold()}});
    Player().PushPurse();
    Press("Store");
    Press("1-Minute Speed-up");
    Tap("BuyCustomButton");
    // Still the one purchase from above: without gold the tap sends nothing, and another popup
    // takes the place of the buying window.
    EXPECT_EQ(AllSent("item.buy").size(), 1u);
    EXPECT_TRUE(UIManager::IsShowingPopupView());
    EXPECT_FALSE(SeesNode("BuyCustomButton"));
}

TEST_F(ItemViewsTest, AHotOfferIsBoughtOut) {
    Items().ShowItemView(1);
    Run(1);
    Look("store-hot");
    EXPECT_TRUE(Sees("-50%"));
    EXPECT_TRUE(Sees("New offers in"));
    Press("24-Hour Shield");
    Tap("BuyCustomButton");
    Run(1);
    EXPECT_EQ(Sent("hot.sale.shop.buy").GetInt("index"), 2);
    EXPECT_EQ(Owned(200409), 1);
    // After one purchase the offer stays in the list, marked as bought out.
    ScrollTo("0 left");
    EXPECT_TRUE(SeesNode("GotImage"));
}

TEST_F(ItemViewsTest, AnOfferForVouchersTellsHowMuchHeGotAndOnlyBlamesAnEmptyPurse) {
    const std::string crate = Bag().EnsureGetItemById(choiceCrate)->Name();
    const int32_t had = Owned(choiceCrate);
    // Set before the store opens, which looks at the kind of hot offers as it is shown.
    Tuning().Switch.ItemSwitch.PrepaidShop = true;
    Player().Give({{EnumRewardType::R_PrerechargePoints, 1'000}});
    Items().ShowItemView(1);
    Run(1);
    Press(crate);
    // He has the vouchers, so a refusal by the server mustn't be put down to an empty purse.
    Server->Answer("prepay.shop.buy", {.errorCode = "E000000"});
    Tap("BuyCustomButton");
    Press("OK");
    Run(1);
    EXPECT_FALSE(Sees("enough Vouchers"));
    PressBack();
    Tap("BuyCustomButton");
    Press("OK");
    // One purchase of this offer brings five pieces, and the message gives the pieces.
    WaitUntil([&] { return Sees(crate + " x 5"); }, 10);
    EXPECT_EQ(Owned(choiceCrate), had + 5);
}

TEST_F(ItemViewsTest, HotOffersThatAreUnderWaySaySo) {
    // The refused round comes first: the sign shows only while there are no hot offers, and an
    // accepted answer would leave some for the next round.
    for (const char* refusal : {"E100002", ""}) {
        Server->Answer("get.hot.sale.shop.info", {.delay = 1, .errorCode = refusal});
        Items().ShowItemView(1);
        // Half a second is within the server's delay of one; the two seconds below go past it.
        Run(0.5);
        EXPECT_TRUE(SeesNode("mAwaitsOffers"));
        EXPECT_FALSE(Sees("24-Hour Shield"));
        Look("store-hot-waits");
        Run(2);
        EXPECT_FALSE(SeesNode("mAwaitsOffers"));
        // The sign goes in both rounds, but the offers come only when nothing was refused.
        EXPECT_EQ(Sees("24-Hour Shield"), !*refusal);
        CloseWindows();
    }
}

TEST_F(ItemViewsTest, TheHotOffersAreNewWhenTheirCountdownEnds) {
    Items().ShowItemView(1);
    Run(1);
    // The server keeps the time in milliseconds, the helper gives seconds.
    EXPECT_NEAR(Player().Kept["get.hot.sale.shop.info"]["rt"].Long() / 1000, TimeHelper::GetTomorrowTimeInSec(), 1);
    const size_t asked = AllSent("get.hot.sale.shop.info").size();
    BeginNextDay();
    EXPECT_EQ(AllSent("get.hot.sale.shop.info").size(), asked + 1);
    EXPECT_TRUE(Sees("New offers in: 23:59"));

    Skip(UntilMidnight() - 5);
    // Asked 5 seconds before midnight and answered 6 seconds later, so the answer falls in the new
    // day.
    Server->Answer("get.hot.sale.shop.info", {.delay = 6});  // yesterday's come once more
    Bag().RequestShopHotItems();
    BeginNextDay();
    // One at the first midnight, the one made by hand, and one at the second midnight, although
    // the one before was still under way.
    EXPECT_EQ(AllSent("get.hot.sale.shop.info").size(), asked + 3);
}

TEST_F(ItemViewsTest, ALotCostsWhatItsRowSaysAndTheStoreTakesTheSinglePrice) {
    // He has 2 keys. The lot of 5 for 700 makes 7, one short of the 8 needed, and the window tells
    // him so.
    Items().ShowBatchBuyItemView(Bag().EnsureGetItemById(chestKey), 8);
    Server->Answer("item.buy", {.errorCode = "E000000"});
    Press("700");
    Tap("IconNumBtn");
    Press("OK");
    // Refused though he has the gold, so the message mustn't be about gold.
    EXPECT_FALSE(Sees("Not enough gold"));
    Press("700");
    Tap("IconNumBtn");
    EXPECT_TRUE(Sees("you have 7 of the 8"));
    EXPECT_EQ(Gold(), 5'000 - 700);

    Items().ShowItemStoreBuy(Bag().EnsureGetItemById(chestKey), false, {});
    Run(0.5);
    // Five at the single price of 150 are 750, not the 700 of the lot.
    Type("5\n");
    Press("750");
    EXPECT_EQ(Gold(), 5'000 - 700 - 750);

    // What the store doesn't sell has a price of its own.
    constexpr int32_t eliteRecruitingOrder = 210258;
    Tuning().Switch.ItemSwitch.GiftPackJumpSwitch = true;
    Items().ShowItemStoreBuy(Bag().EnsureGetItemById(eliteRecruitingOrder), false, {});
    Run(1);
    Press("900");
    EXPECT_EQ(Gold(), 5'000 - 700 - 750 - 900);
}

TEST_F(ItemViewsTest, ARefusedOrLatePurchaseLeavesNoDeadButtonAndBuysOnce) {
    Items().ShowItemStoreBuy(Bag().EnsureGetItemById(chestKey), false, {});
    // The refusal must leave the button working, or the second tap would send nothing.
    Server->Answer("item.buy", {.errorCode = "E000000"});
    Tap("BuyCustomButton");
    Press("OK");
    Server->Answer("item.buy", {.delay = 2, .times = 2});
    Tap("BuyCustomButton");
    // Closed before the answer comes; Run(3) outlasts its delay of two seconds.
    CloseWindows();
    Run(3);
    EXPECT_EQ(AllSent("item.buy").size(), 2u);
    // From 2 to 3 for a price of 150: the refused try costs nothing, and the late one counts once.
    EXPECT_EQ(Owned(chestKey), 3);
    EXPECT_EQ(Gold(), 5'000 - 150);
}

TEST_F(ItemViewsTest, AQueueIsSpedUpByItemsAndThenByGold) {
    Player().PushQueue(Player().StartQueue(Player().Queue(EnumQueueType::AFFAIRS), 3000));
    Run(0.5);
    const std::string uuid = Queues().GetQueueByTypeAndIndex(EnumQueueType::AFFAIRS, 1)->Uuid;
    Items().ShowUseSpeedCardToolViewQueue(SpeedUpUsingGroup::City, uuid);
    Run(0.5);
    Look("speed-up");
    const std::string time = TextOf("LbTimeBar");
    Run(2);
    EXPECT_NE(TextOf("LbTimeBar"), time);
    Press("Use", "15-Minute");
    Tap("m_infoNode/m_useBtn");
    // 3,000 seconds hold three items of 900; a fourth would waste 600, so three are suggested
    // without his typing a number.
    EXPECT_EQ(Sent("queue.ccd").GetInt("itemCount"), 3);
    EXPECT_EQ(Owned(quarterSpeedUp), 6);

    const int64_t gold = Gold();
    // With an empty purse he is told so at the tap, and queue.ccd isn't sent a second time.
    Player().Take({{EnumRewardType::R_GOLD, gold}});
    Player().PushPurse();
    Run(0.5);
    Tap("Btn");
    Tap("IconNumBtn");
    EXPECT_TRUE(Sees("Not enough gold"));
    EXPECT_EQ(AllSent("queue.ccd").size(), 1u);
    PressBack();
    Player().Give({{EnumRewardType::R_GOLD, gold}});
    Player().PushPurse();
    Run(0.5);
    Tap("Btn");
    Look("speed-up-gold");
    Tap("IconNumBtn");
    EXPECT_LT(Gold(), gold);
    EXPECT_EQ(AllSent("queue.ccd").size(), 2u);
    EXPECT_FALSE(SeesNode("LbTimeBar"));
    EXPECT_EQ(Player().Kept["quests"]["deeds"]["use"].Int(), 1) << "the day's quest counts items, not gold";
}

TEST_F(ItemViewsTest, TheDaysLimitCountsWhatIsBoughtForAQueueAndBeginsAnewAtMidnight) {
    Player().PushQueue(Player().StartQueue(Player().Queue(EnumQueueType::AFFAIRS), 100'000));
    Run(0.5);
    QueueController& queues = Queues();
    queues.SpeedUpWithBuyAndUseItem(queues.GetQueueByTypeAndIndex(EnumQueueType::AFFAIRS, 1)->Uuid, longSpeedUp);
    Run(0.5);
    // What is left of the day's limit: 3 at first, 2 after the one bought for the queue, 3 again
    // after midnight.
    const auto left = [] { return Bag().EnsureGetItemById(longSpeedUp)->SaleConfig()->CurLimit.Value(); };
    EXPECT_EQ(left(), 2);
    ReactiveProperty<int32_t>& forHonour = Bag().EnsureGetItemById(hourSpeedUp)->SaleConfig()->AllianceShopCurLimit;
    // Set to 0 by hand, so that only the new day can bring it back to 5.
    forHonour.SetValue(0);
    Skip(TimeHelper::GetTomorrowTimeInSec() - TimeHelper::GetWorldTimestampInSec());
    EXPECT_EQ(left(), 3);
    EXPECT_EQ(forHonour.Value(), 5);
}

TEST(SpeedUpSuggestion, ALastItemCountsWhenLittleOfItIsWasted) {
    // 1,140 by 300: three leave 240, and a fourth wastes just 60, so 4 are suggested. 1,000 by
    // 300: a fourth would waste 200, so 3 are suggested, though `max` allows 4. A time that has
    // run out, or an item worth 0, still gives 1 of 1.
    const struct {
        int32_t left, each, owned, count, max;
    } cases[] = {{1000, 300, 9, 3, 4}, {1140, 300, 9, 4, 4},  {1150, 300, 2, 2, 2}, {7000, 3600, 9, 1, 2},
                 {900, 300, 9, 3, 3},  {3000, 3600, 9, 0, 1}, {-20, 60, 9, 1, 1},   {500, 0, 9, 1, 1}};
    for (const auto& each : cases) {
        const auto [count, max] = UseSpeedCardToolQueue::Suggest(each.left, each.each, each.owned);
        EXPECT_EQ(std::pair(count, max), std::pair(each.count, each.max)) << each.left << " by " << each.each;
    }
}

TEST_F(ItemViewsTest, ASecondShieldAsksWhetherToReplaceTheFirst) {
    Player()["effectState"] = DevValue::Object();  // his beginner's shield is over
    Relogin();
    Items().ShowItemView();
    Press("Boosts");
    Pick(shield);
    Press("Use");
    Press("OK");
    EXPECT_EQ(Owned(shield), 1);
    Run(4);
    Pick(shortShield);
    Press("Use");
    // The first OK only agrees to use it; the request waits for the second, which agrees to
    // replace the running shield.
    Press("OK");
    EXPECT_EQ(AllSent("item.use").size(), 1u);
    Press("OK");
    EXPECT_EQ(Owned(shortShield), 2);
}

TEST_F(ItemViewsTest, ASkinThatHeHasForGoodIsNotUsedAgain) {
    constexpr int32_t skin = 211773;
    // Two, so that one is left to try after the first is used.
    Player().Give({DevReward::Goods(skin, 2)});
    Relogin();
    const int32_t had = Owned(skin);
    Items().ShowItemView(0, skin);
    Press("Use");
    Press("OK");
    Run(4);
    CloseWindows();
    Items().ShowItemView(0, skin);
    Press("Use");
    // Refused at the press of "Use", before the question, and the item is kept.
    EXPECT_TRUE(Sees("You own this decoration for good already."));
    EXPECT_EQ(Owned(skin), had - 1);
}

TEST_F(ItemViewsTest, HeChoosesCombinesAndSells) {
    Unlocks().UnlockData.clear();  // combining opens later
    auto open = [](int32_t id) {
        Run(4);
        CloseWindows();
        Items().ShowItemView(0, id);
        Run(0.5);
    };
    open(choiceCrate);
    Press("Use");
    Press("10,000 Food");
    Look("bag-choice");
    Press("Open");
    EXPECT_EQ(Sent("item.use").GetUtfString("gid"), "200331");

    open(cratePiece);
    Tap("m_useAllBtn");
    Tap("Button_L");
    Look("bag-combine");
    Tap("m_btnCompose");

    open(medal);
    Press("Sell");
    Look("bag-sell");
    Tap("m_infoNode/m_useBtn");
    // One login for all three, so the counts below are the server's result of choosing, combining
    // and selling.
    Relogin();
    EXPECT_EQ(Owned(200331), 5);
    EXPECT_EQ(Owned(cratePiece), 14);
    EXPECT_EQ(Owned(choiceCrate), 3);
    EXPECT_EQ(Owned(medal), 0);
}

TEST_F(ItemViewsTest, AGiftFliesIntoTheOpenBagAndBecomesAFavourite) {
    Items().ShowItemView();
    Press("Resources");
    Player().Give({DevReward::Goods(hugeWoodPack, 2)});
    Player().PushItem(hugeWoodPack, true);
    Run(0.6);
    EXPECT_TRUE(Sees("+2"));
    Picture("bag-gift");
    Run(1);
    Pick(hugeWoodPack);
    Tap("mFavourite");
    EXPECT_TRUE(Sent("item.collection"));
    Run(4);
    Tap("mDropBox");
    // Back must close the list alone, not the bag with it.
    PressBack();
    EXPECT_FALSE(SeesNode("Dropdown List"));
    Tap("mDropBox");  // the bag is still open
    // The favourites are at the front, where InitDropBox puts them.
    Tap(NodeNamed("Dropdown List")->Find("Frame/Viewport/Content")->Children().front());
    Look("bag-favourites");
    EXPECT_TRUE(CardOf(hugeWoodPack));
    EXPECT_FALSE(CardOf(woodPack));

    CloseWindows();
    // Opened with no item, so LastPage decides; the favourites were kept as Others.
    Items().ShowItemView();
    Run(0.5);
    EXPECT_TRUE(CardOf(hugeWoodPack) && !CardOf(woodPack)) << "the page is remembered";
}

TEST_F(ItemViewsTest, WoodInTheBarLeadsToItsPacks) {
    const int64_t wood = Wood(), gold = Gold();
    // Takes all six, so that the row offers to buy the pack instead of using it.
    Player().Take({DevReward::Goods(bigWoodPack, 6)});
    Player().PushItem(bigWoodPack);
    Tap("m_woodBarNode");
    Look("resource-packs");
    Press("Buy and use", "10,000 Wood");
    Look("buy-and-use");
    Tap("IconNumBtn");
    // Buying and using go out as one request, with the pack's id in bu_id.
    EXPECT_EQ(Sent("item.use").GetInt("bu_id"), bigWoodPack);
    EXPECT_EQ(Wood(), wood + 10'000);
    EXPECT_EQ(Gold(), gold - 80);
    EXPECT_FALSE(Sees("Copper")) << "nothing here adds any";
}

TEST_F(ItemViewsTest, ARowThatIsUsedUpTellsTheBagOnceAndOffersItsPrice) {
    UIManager::CreateActionBarView<UseToolViewCommon>()->ShowView(EnumResItemType::ResItem_Wood, "Wood");
    int told = 0;
    const Disposable listening = Bag().ItemCountChangedObserver.Subscribe([&told] { ++told; });
    Run(0.5);
    Bag().UpdateItemCount(woodPack, 0);
    Run(0.5);
    EXPECT_EQ(told, 1);
    // With none left the row stays and turns from using to buying.
    Press("Buy and use", "1,000 Wood");
}

TEST_F(ItemViewsTest, APackBringsArmyCrystalsToTheirEmptyWindow) {
    const int64_t had = Player().Count(EnumRewardType::R_ArmyCrystal);
    UIManager::CreateActionBarView<UseToolViewCommon>()->ShowView(EnumResItemType::ResItem_ArmyCrystal,
                                                                  "Army Crystals");
    Press("Go to shop");
    Look("packs-of-crystals");
    Press("$4.99", "Barracks Pack");
    Press("Use vouchers");
    Press("Tap to continue");
    // The window is still open under the shop, and after the way back it lists the new pack.
    PressBack();
    Press("Use", "1,000 Army Crystals");
    Press("Use");
    EXPECT_EQ(Player().Count(EnumRewardType::R_ArmyCrystal), had + 1000);
}

TEST_F(ItemViewsTest, AWindowSaysThatItIsEmptyOnlyWhileItIs) {
    constexpr int32_t promotionBooks = 211325;
    Bag().UpdateItemCount(promotionBooks, 0);
    Items().ShowUseToolViewIconText(EnumResItemType::ResItem_PromotionRell,
                                    Make<UseItemTopTextData>(E_UseToolTopIconTextType::Scroll));
    // There and back: the sign must go with the first item and return with its loss.
    for (int64_t count : {0, 1, 0}) {
        Bag().UpdateItemCount(promotionBooks, count);
        Run(0.5);
        EXPECT_EQ(bool(Sees("You have no items of this kind.")), count == 0);
        EXPECT_EQ(bool(Sees("100 Promotion Books")), count == 1);
    }
}

TEST_F(ItemViewsTest, ARecallThatIsNotSentKeepsItsItem) {
    Items().ShowUseToolMarchCancelView("", EnumMarchMethodType::MethodBattle);
    Press("Use");
    EXPECT_EQ(Owned(200004), 3);
}

TEST_F(ItemViewsTest, ACardFollowsOnlyWhatItShowsNow) {
    Ref<ItemCardWithNumber> card = ShowBar()->AddSubitemToNode<ItemCardWithNumber>();
    Ptr<ItemPresenter> presenter = card->ItemPresenter();
    Ref<ItemInfo> old = Bag().EnsureGetItemById(woodPack);
    card->SetContext(old, EnumPresenterStyle::NormalStyle);
    Ref<ItemCard> view = presenter->GetItemView<ItemCard>();
    card->SetContext(Bag().EnsureGetItemById(foodPack), EnumPresenterStyle::NormalStyle);
    // Another item of the same kind reuses the view inside the card.
    EXPECT_EQ(presenter->GetItemView<ItemCard>().Raw(), view.Raw());
    // Changes to the old item: a subscription left on it would put 777 or a mark on the card that
    // now shows food.
    old->Count.SetValue(777);
    old->IsDispNewItem.SetValue(true);
    old->Favourite.SetValue(true);
    Frame();
    EXPECT_EQ(TextOf("txtCardAmount"), "30");
    EXPECT_FALSE(SeesNode("mNewNode") || SeesNode("mFavouriteImg"));
    card->SetConditionNumber(40);
    // With a number needed, the text is the count and that number, and it still follows the count.
    Bag().UpdateItemCount(foodPack, 37);
    EXPECT_EQ(TextOf("txtCardAmount"), "37/40");

    card->SetContext(Make<VirtualItemInfo>("Luck", "It helps.", "ui_gold", 3));
    // A virtual item needs another kind of view, so the old one goes: `view`, though held here,
    // then tests false.
    EXPECT_TRUE(!view && presenter->GetItemView<SimpleCard>());
    Tap(presenter->Root());
    Look("card-tip");
    EXPECT_TRUE(Sees("It helps."));
    presenter->SetContext(old, EnumPresenterStyle::LockedStyle);
    EXPECT_FALSE(presenter->GetContext() || presenter->GetItemView<UIItem>());
}

ItemPresenterInfoList SomeItems() {
    return {Make<ItemInfo>(woodPack, 3), Make<ItemInfo>(foodPack, 4), Make<ItemInfo>(shield, 1)};
}

TEST_F(ItemViewsTest, PickersKeepToTheirLimit) {
    using Mode = DoubleLineItemPresenterTableView::OperationMode;
    const ItemPresenterInfoList items = SomeItems();
    auto picker = ShowBar()->AddSubitemToNode<DoubleLineItemPresenterTableView>();
    // Four picks, wood, food, shield and food again, with a limit of 2. Select refuses the shield
    // and the second food undoes the first, so wood is left. LoopSelect drops wood for the shield,
    // then food goes. IrreversibleSelect drops wood too, but food can't be undone.
    const std::pair<Mode, ItemPresenterInfoList> cases[] = {{Mode::Click, {}},
                                                            {Mode::Select, {items[0]}},
                                                            {Mode::LoopSelect, {items[2]}},
                                                            {Mode::IrreversibleSelect, {items[1], items[2]}}};
    for (const auto& [mode, picked] : cases) {
        picker->SetOperationMode(mode, 2);
        picker->SetDatalist(items);
        Frames(2);
        for (int32_t id : {woodPack, foodPack, shield, foodPack}) Pick(id);
        EXPECT_TRUE(picker->GetSelectedItemPresenterInfos() == picked) << static_cast<int>(mode);
    }

    CloseWindows();
    auto view = UIManager::CreateActionBarView<MultipleSelectableView>();
    int refusals = 0;
    ItemPresenterInfoList confirmed;
    view->SetTitle("Pick two");
    view->Grid().SetDatalist(items);
    view->Grid().SetSelectCondition(2, [&refusals](bool) { ++refusals; });
    view->OnSelectConfirm.AddListener([&confirmed](const ItemPresenterInfoList& list) { confirmed = list; });
    Run(0.5);
    // Wood and food fill the limit, the shield is refused once, and the second wood undoes the
    // first: food is left.
    for (int32_t id : {woodPack, foodPack, shield, woodPack}) Pick(id);
    Look("pick-several");
    Press("OK");
    EXPECT_EQ(refusals, 1);
    EXPECT_TRUE(confirmed == ItemPresenterInfoList{items[1]});
}

TEST_F(ItemViewsTest, ASearchKeepsItsLimitsInRangeAndItsWindow) {
    constexpr int32_t search = 211552;
    Player().Give({DevReward::Goods(search, 1)});
    Player().PushItem(search);
    Run(0.5);
    Items().ShowItemView(0, search);
    Press("Use");
    Tap("Option3");
    // Both numbers are above what the fields take: the request below has 9,999,999 and 30.
    Type("123456789\n", "InputField1");
    Type("45\n", "InputField2");
    Tap("mSprSwitch");
    Look("resource-search");
    // Kept to compare after the search: the same node means that the window wasn't closed and made
    // again.
    const Ptr<Node> window = NodeNamed("mBtnSearch");
    Tap("mBtnSearch");
    Press("OK");
    const SFSObject asked = Sent("search.most.resource.no.protect");
    EXPECT_EQ(std::tuple(asked.GetInt("rt"), asked.GetLong("ft"), asked.GetInt("mt"), asked.GetInt("inv")),
              std::tuple(2, 9999999, 30, 1));
    EXPECT_TRUE(Sees("A target was found"));
    EXPECT_EQ(NodeNamed("mBtnSearch").Raw(), window.Raw());
}

struct MarchUnderWay : IMarchSpeedupToolViewDataAdapter {
    // Fixed when the march is made, so it has run 20 seconds of 25. `end` and `state` can be
    // changed while the window is open.
    const int32_t now = TimeHelper::GetWorldTimestampInSec();
    int32_t end = now + 5;
    EnumMarchState state = EnumMarchState::StateMarch;
    std::string Uuid() const override { return "march"; }
    int32_t StartTime() const override { return now - 20; }
    int32_t EndTime() const override { return end; }
    EnumMarchState MarchState() const override { return state; }
};

TEST_F(ItemViewsTest, TheWindowOfAMarchClosesWhenItHasArrived) {
    const auto march = Make<MarchUnderWay>();
    Items().ShowUseMarchSpeedupToolView(SpeedUpUsingGroup::Troop, march);
    Run(0.5);
    Look("march-speed-up");
    Run(7);
    EXPECT_FALSE(SeesNode("LbTimeBar"));

    march->end = TimeHelper::GetWorldTimestampInSec() + 60;
    Items().ShowUseMarchSpeedupToolView(SpeedUpUsingGroup::Troop, march);
    Run(0.5);
    EXPECT_TRUE(Sees("Use"));
    // A minute is left, so it is the state alone that ends it: the window first says "Arrived" and
    // closes within about a second.
    march->state = EnumMarchState::StateReturn;
    Run(0.2);
    EXPECT_TRUE(Sees("Arrived"));
    EXPECT_FALSE(Sees("Use")) << "he doesn't mean the way home";
    Run(1);
    EXPECT_FALSE(SeesNode("LbTimeBar"));
}

void ShowLooseCards() {
    Ref<UIContainer> view = ItemViewsTest::ShowBar();
    auto offer = Make<ItemPresenterWithPriceModel>();
    offer->Info = SomeItems()[0];
    offer->Cost = 250;
    view->AddSubitemToNode<ItemPresenterWithPrice>()->SetData(offer);
    auto slot = view->AddSubitemToNode<ChargeLotteryItem>();
    slot->Binding(SomeItems()[1], 0, nullptr);
    slot->SetState(ChargeLotteryItem::Removable, true);
    slot->PlayEffect();
    auto centered = view->AddSubitemToNode<ItemCardWithNumberCentered>();
    centered->SetContext(SomeItems()[2], EnumPresenterStyle::NormalStyle);
    centered->Presenter()->PlayFlashEffect();
}

TEST_F(ItemViewsTest, Gallery) {
    using TopType = E_UseToolTopIconTextType;
    Gallery({
        {"batch-buy", [] { Items().ShowBatchBuyItemView(Bag().EnsureGetItemById(chestKey), 8); }, "Chest Key *10"},
        {"stamina", [] { Items().ShowUsePowerToolView(); }, "10 Stamina"},
        {"science-points",
         [] {
             Items().ShowUseToolViewIconText(EnumResItemType::ResItem_Food,
                                             Make<UseItemTopTextData>(TopType::SciencePoint1));
         },
         "Research Points: 150"},
        {"no-items",
         [] {
             UIManager::CreateActionBarView<UseToolViewCommon>()->ShowView(EnumResItemType::ResItem_ArmyCrystal,
                                                                           "Army Crystals");
         }},
        {"king-score", [] { UIManager::CreateActionBarView<UseToolKingScoreView>(); }, "no items"},
        {"how-many-for-gold", [] { UIManager::CreateToolNumSelectItem("How many tries?", "Buy", nullptr, 100, 3); },
         "300"},
        {"loose-cards", &ShowLooseCards, "250"},
        {"store-toy-points",
         [] {
             // The switch must be on before the store is shown, as the refresh button is for the
             // toy points' shop alone.
             Tuning().Switch.ItemSwitch.PrepaidShop = true;
             Items().ShowItemView(1);
         },
         "Refresh"},
    });
}

}  // namespace
