/*
 * Plays the item features from request to result against a server that the tests can steer, then
 * checks what was sent, what bag and purse hold, and what the windows say. Results arrive later,
 * so a test waits for a count, an answer or a text before it compares. Several log in again, to
 * see whether the server holds the same as the client. The expected numbers build on what the
 * player starts with, such as 5,000 gold and 25 of woodPack.
 */
#include "city/buildings/BuildingDataProvider.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/control/BuildController.h"
#include "city/items/GoodsConditions.h"
#include "city/items/ItemSystem.h"
#include "city/items/ShopSaleConfig.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/items/shop/ApproachOfAchieving.h"
#include "city/items/shop/ItemBuyAgent.h"
#include "city/items/use/ItemUseHandlerAgent.h"
#include "city/items/use/SellAndCompound.h"
#include "city/resources/ResourceModel.h"
#include "devserver/PlayTest.h"
#include "effects/GameEffectGeneralProvider.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/models/WorldInfoDataProvider.h"
#include "ui/core/UIManager.h"
#include "ui/items/IconInfo.h"

namespace {

constexpr int32_t woodPack = 200300, bigWoodPack = 200301, rareWoodPack = 200302, longSpeedUp = 200204;
constexpr int32_t shield = 200408, shortShield = 200412, crate = 200600, chest = 200610, chestKey = 200611;
constexpr int32_t piece = 200620, medal = 200630;

struct ItemsTest : PlayTest {
    static ItemUseHandlerAgent& Uses() { return Systems().Item()->GetItemUseHandlerAgent(); }
    static ItemBuyAgent& Shop() { return Systems().Item()->ItemBuyAgenter(); }
    static Ref<ItemInfo> Item(int32_t id) { return Bag().EnsureGetItemById(id); }
    static int64_t Stock(EnumWorldResourceType type) { return Resources().GetCurResourceByType(type); }
    // Waits for exactly this count, so one that jumps past it fails too. The default for `here` is
    // taken at the call, so a failure points to the test's own line.
    static void AwaitCount(int32_t id, int32_t count, Here here = Here::current()) {
        WaitUntil([=] { return Bag().GetItemCount(id) == count; }, 5, here);
    }
    static std::vector<int32_t> Ids(const ItemList& list) {
        std::vector<int32_t> ids;
        for (const Ref<ItemInfo>& item : list)
            if (item->Id < 200400) ids.push_back(item->Id);  // not what other features bring
        return ids;
    }

    std::vector<bool> answers;
    Callback<bool> Answer() {
        return [this](bool bought) { answers.push_back(bought); };
    }
    // Counts the answers since the test began, not since the last wait.
    void AwaitAnswers(size_t count) {
        WaitUntil([&] { return answers.size() == count; });
    }
};

// Six packs of 10,000 wood are used up. The count falls to 0 first and the item stays in its list
// a moment longer, so being listed does not prove that he still owns one.
TEST_F(ItemsTest, PacksAreUsedAndTheLastOneLeavesAfterItsAnimation) {
    const ItemList packs = Bag().GetBagItemsByGroup(BagItemGroup::Resource);
    const int64_t wood = Wood();
    Uses().OnReadyUseItem(Item(bigWoodPack), 6, "ItemBag");
    AwaitCount(bigWoodPack, 0);
    EXPECT_EQ(Sent("item.use").GetUtfString("ref"), "ItemBag");
    EXPECT_EQ(Wood(), wood + 60'000);
    EXPECT_TRUE(packs.Contains(Item(bigWoodPack)));
    WaitUntil([&] { return !packs.Contains(Item(bigWoodPack)); }, 3);  // though no card has played it
    Relogin();
    EXPECT_EQ(Wood(), wood + 60'000);
    EXPECT_EQ(Bag().GetItemCount(bigWoodPack), 0);
}

// The waiting cover goes up as soon as the use is asked for, and has to go down after a refusal
// too, or it would stay in the player's way.
TEST_F(ItemsTest, ARefusedUseCostsNothingAndEndsTheWait) {
    Server->Answer("item.use", {.errorCode = "E000000"});
    Uses().DoUseItem(Item(woodPack), "");
    EXPECT_TRUE(UIManager::IsWaitingInterfaceVisible());
    WaitUntil([] { return bool(Sees("This item can't be used now.")); });
    EXPECT_FALSE(UIManager::IsWaitingInterfaceVisible());
    EXPECT_EQ(Bag().GetItemCount(woodPack), 25);
}

TEST_F(ItemsTest, AFullStockTakesOnlyWhatFits) {
    // Leaves room for 2,500 wood. A pack holds 1,000, so two of the five asked for below fit.
    Resources().SetResPropertyByType(EnumWorldResourceType::Wood, INT32_MAX - 2'500);
    // So many packs hold 4,294,968,000 wood; wrapped to 704, that would seem to fit.
    EXPECT_FALSE(Uses().CanUsing(Item(woodPack), 4'294'968));  // 704 in 32 bits
    Uses().OnReadyUseItem(Item(woodPack), 5, "");
    Press("OK");
    EXPECT_EQ(Sent("item.use").GetInt("num"), 2);
}

TEST_F(ItemsTest, ListsFollowPushesInTheirOrder) {
    const ItemList packs = Bag().GetBagItemsByGroup(BagItemGroup::Resource);
    EXPECT_FALSE(Item(woodPack)->IsDispNewTag.Value());
    Player().Give({DevReward::Goods(rareWoodPack, 2)});
    Player().PushItem(rareWoodPack, true);
    AwaitCount(rareWoodPack, 2);
    // The list was fetched before the push and changes by itself; the new item goes in by order,
    // behind 200300 and 200301.
    EXPECT_EQ(packs.IndexOf(Item(rareWoodPack)), 2);
    EXPECT_TRUE(Item(rareWoodPack)->IsDispNewTag.Value());

    const auto now = static_cast<int32_t>(Player().Now() / 1000);
    // The pack with a minute left goes to the front of the list, and the one that ran out a minute
    // ago does not appear. vanishTime is in seconds, unlike Now().
    Player().Push("push.items.add",
                  {{"items", DevValue::List({{{"itemId", "200332"}, {"count", 1}, {"vanishTime", now + 60}},
                                             {{"itemId", "200322"}, {"count", 1}, {"vanishTime", now - 60}}})}});
    // Taken away by a push, the pack is gone from the list once its count is 0, without the delay
    // of one that is used up.
    Player().Push("push.item.del", {{"itemId", "200300"}, {"count", 0}});
    AwaitCount(woodPack, 0);
    EXPECT_EQ(Ids(packs), (std::vector{200332, 200301, 200302, 200310, 200320, 200330, 200331, 200360, 200380, 200370,
                                       200371, 200373}));

    EXPECT_EQ(Ids(Bag().GetBagItemsByGroup(SpeedUpUsingGroup::City)),
              (std::vector{200230, 200200, 200201, 200202, 200203, 200204}));
    EXPECT_EQ(Ids(Bag().GetBagItemsByGroup(SpeedUpUsingGroup::Troop)), (std::vector{200220, 200221}));
    // Also lists 200311 and 200312, which the bag's list above does not have.
    EXPECT_EQ(Ids(Bag().GetBagItemsByGroup(EnumResItemType::ResItem_Stone, 5)), (std::vector{200310, 200311, 200312}));
    const auto soldAt = [](int32_t level) { return Bag().GetShopItemsByGroup(ShopItemGroup::Buff, level).Count(); };
    EXPECT_EQ(soldAt(17), soldAt(16) + 1) << "one is for larger cities";
}

TEST_F(ItemsTest, AFavouriteStaysOne) {
    Bag().FavouriteItem(woodPack);
    WaitUntil([] { return Item(woodPack)->Favourite.Value(); });
    Relogin();
    EXPECT_TRUE(Item(woodPack)->Favourite.Value());
}

TEST_F(ItemsTest, TheStoreSellsWithinPurseAndLimit) {
    const ItemList speedUps = Bag().GetBagItemsByGroup(BagItemGroup::Speedup);
    // The purse to check against is passed in. At 1,000 gold apiece two cost 2,000, so 1,999 is
    // one too few and the third call's 2,000 is just enough.
    Shop().Buy(Item(longSpeedUp), 2, 1'999, Answer());
    // The true price is 4,294,968,000; wrapped to 704, it would be within his 5,000 gold.
    Shop().Buy(Item(longSpeedUp), 4'294'968, Gold(), Answer());  // 704 in 32 bits
    EXPECT_FALSE(Sent("item.buy"));
    Shop().Buy(Item(longSpeedUp), 2, 2'000, Answer());
    Shop().Buy(Item(longSpeedUp), 2, Gold(), Answer());  // three a day
    AwaitAnswers(4);
    EXPECT_EQ(answers, (std::vector{false, false, true, false}));
    EXPECT_EQ(Gold(), 3'000);
    EXPECT_TRUE(speedUps.Contains(Item(longSpeedUp)));
    EXPECT_EQ(Item(longSpeedUp)->SaleConfig()->CurLimit.Value(), 1);

    const int64_t wood = Wood();
    // The last argument has the pack used as part of the purchase: item.use names it in bu_id, the
    // wood rises by 150,000, and 1,000 gold is paid.
    Shop().Buy(Item(rareWoodPack), 1, Gold(), Answer(), true);
    AwaitAnswers(5);
    EXPECT_EQ(Sent("item.use").GetInt("bu_id"), rareWoodPack);
    EXPECT_EQ(Wood(), wood + 150'000);
    EXPECT_EQ(Gold(), 2'000);
}

TEST_F(ItemsTest, AHotOfferIsBoughtOut) {
    Server->Answer("get.hot.sale.shop.info", {.errorCode = "E000002"});
    const OfferList offers = Bag().GetShopItemsByGroup(ShopItemGroup::Hot, 16);
    // The first request was refused, so the list has to be asked for again to send the second one.
    // That also fills `offers`, which was fetched earlier.
    WaitUntil([&] { return !Bag().GetShopItemsByGroup(ShopItemGroup::Hot, 16).IsEmpty(); });
    EXPECT_EQ(AllSent("get.hot.sale.shop.info").size(), 2u);
    EXPECT_EQ(offers[0]->SaleConfig()->GetDiscount(), 60);
    // Two at 90 gold each use up the offer, and join the 4 of the same id in the bag.
    Shop().BuyHotItem(offers[0], 2, Gold(), Answer());
    AwaitAnswers(1);
    EXPECT_EQ(offers[0]->SaleConfig()->CurLimit.Value(), 0);
    EXPECT_EQ(Bag().GetItemCount(200203), 4 + 2);
    EXPECT_EQ(Gold(), 5'000 - 180);

    Tuning().Switch.ItemSwitch.HotSaleShop = false;
    EXPECT_EQ(Bag().GetShopItemsByGroup(ShopItemGroup::Hot, 16)[1], Item(shield));
}

TEST_F(ItemsTest, TheStoresOfEventsTakeTheirOwnCoins) {
    using enum EnumRewardType;
    constexpr int32_t speedUp = 200203;
    Server->Activities = {57019, 57063};
    Relogin();
    Player().Give({{R_COCOIN, 70}, {R_ServiceCenterCoin, 30}});
    const auto offer = Make<ItemInfo>(speedUp, 1);
    Shop().BuyWorldBossItem(offer, 30, 2, 70, IconType::WorldBossCoin, Answer());
    // The first purchase took 60 of the 70, so the purse passed in here is out of date: 10 cannot
    // pay 30, and the answer is false.
    Shop().BuyWorldBossItem(offer, 30, 1, 70, IconType::WorldBossCoin, Answer());  // he has spent them meanwhile
    Shop().BuyWorldBossItem(offer, 30, 1, 30, IconType::ServiceCenterCoin, Answer());
    AwaitAnswers(3);
    EXPECT_EQ(answers, (std::vector{true, false, true}));
    EXPECT_EQ(Bag().GetItemCount(speedUp), 4 + 3);
    EXPECT_EQ(Player().Count(R_COCOIN), 10);
}

TEST_F(ItemsTest, WhatAPaymentLeavesIsBookedUnderItsOwnResource) {
    Resources().SetResPropertyByType(EnumWorldResourceType::ThanksgivingReel, 4);
    // The type is read as a reward's number first, where 31 is SandCoin; 14 is no reward, so it is
    // read as a resource's. The count is the new total: 60 replaces 70 and is not added to it.
    Bag().HandleUpdateResAndItem(SFSObject::FromJson(R"({"type": 31, "item_count": 70})"));
    EXPECT_EQ(Stock(EnumWorldResourceType::SandCoin), 70);
    EXPECT_EQ(Stock(EnumWorldResourceType::ThanksgivingReel), 4) << "number 31 among the resources";
    Bag().HandleUpdateResAndItem(SFSObject::FromJson(R"({"type": 14, "item_count": 60})"));
    EXPECT_EQ(Stock(EnumWorldResourceType::SandCoin), 60) << "no reward has this number";
}

TEST_F(ItemsTest, AKitAddsToWhatTheFireHasLeftOfTheWall) {
    constexpr int32_t kit = 200033, burntInTenMinutes = 20;
    Player()["world"].Merge({{"cityDefValue", 500}, {"ft", Player().Now() + 3 * 3600'000}});
    Player().Give({DevReward::Goods(kit, 1)});
    Relogin();
    Skip(600);
    Uses().OnReadyUseItem(Item(kit), "");
    Press("OK");
    AwaitCount(kit, 0);
    // The 500 at login and the kit's 1,000, less the 20 burnt in ten minutes, make 1,480 at most;
    // the fire may take more while the test waits. Adding the kit to the login's figure would give
    // 1,500 and fail.
    EXPECT_LE(Systems().Player()->WorldInfoDataProvider.WorldInfo.CityDefValue.Value(), 1500 - burntInTenMinutes);
}

TEST_F(ItemsTest, AKitRepairsTheWallUntilItIsWhole) {
    constexpr int32_t kit = 200033;
    const auto most = static_cast<int32_t>(City().getMaxLvBuildByType(EnumBuildingType::WALL)->Para(2));
    // Only 400 are missing, less than the 1,000 that a kit repairs, so the value has to stop at
    // the wall's maximum.
    Player()["world"]["cityDefValue"] = most - 400;
    Player().Give({DevReward::Goods(kit, 2)});
    Relogin();
    Uses().OnReadyUseItem(Item(kit), "");
    Press("OK");
    AwaitCount(kit, 1);
    EXPECT_EQ(Systems().Player()->WorldInfoDataProvider.WorldInfo.CityDefValue.Value(), most);
    Uses().OnReadyUseItem(Item(kit), "");
    WaitUntil([] { return bool(Sees("needs no repair")); }, 2);
}

TEST_F(ItemsTest, ABoosterAsksTwiceAndDoublesOneBuilding) {
    constexpr int32_t booster = 211319;
    const Ref<BuildingModel> mill = City().GetCanBoostBuild(EnumBuildingType::WOOD);
    // The mill is already being upgraded when it is boosted, so that the end of the test can show
    // the boost outliving the change of level.
    Systems().Building()->BuildController().TryUpgrade(mill->UUID, BuildCommandType::NORMAL, 0);
    Uses().OnReadyUseItem(Item(booster), "");
    Press("OK");
    Press("OK");
    AwaitCount(booster, 0);
    EXPECT_EQ(Sent("building.addOutPut").GetUtfString("uuid"), mill->UUID);
    EXPECT_TRUE(mill->IsEffectActive());
    EXPECT_FALSE(Sent("item.use"));
    const int32_t level = mill->Level;
    Skip(7200);
    WaitUntil([&] { return mill->Level > level; });
    EXPECT_TRUE(mill->IsEffectActive());
}

TEST_F(ItemsTest, AShieldRunsAndAnotherOneAsksBeforeItReplacesIt) {
    const auto isRunning = [](int32_t status) { return GameEffects().IsActivedStatus(status); };
    Uses().OnReadyUseItem(Item(shield), 2, "");
    Press("OK");
    AwaitCount(shield, 1);
    EXPECT_TRUE(isRunning(500000));

    // True means that it has asked: the use waits in the callback for the OK, so the caller must
    // not use the item as well.
    EXPECT_TRUE(Uses().CheckUseItemStatus(Item(shortShield), [] { Uses().DoUseItem(Item(shortShield), ""); }));
    WaitUntil([] { return bool(Sees("8-Hour Shield is still active")); });
    Press("OK");
    AwaitCount(shortShield, 2);
    // The new shield's status takes the place of the old one; the two do not run side by side.
    EXPECT_FALSE(isRunning(500000));
    Relogin();
    EXPECT_TRUE(isRunning(500004));
}

TEST_F(ItemsTest, ChestsPiecesAndSalesAddUp) {
    Uses().DoUseItem(Item(chest), "");
    AwaitCount(chestKey, 1);
    WaitUntil([] { return bool(Sees("15-Minute Speed-up")); });
    Look("chest-opened");
    CloseWindows();
    Systems().Item()->GetItemCompoundHandler().OnConfirmCompound(Item(piece), 2);
    Systems().Item()->GetItemSellHandler().OnConfirmSell(Item(medal), 5);
    AwaitCount(medal, 0);
    WaitUntil([] { return bool(Sees("You used Old Medal")); });
    EXPECT_EQ(Sent("compose.item").GetInt("target_num"), 2);
    // Checks the client's own sums first and, after a login, the server's.
    for (bool again : {false, true}) {
        if (again) Relogin();
        for (auto [id, count] : {std::pair{chest, 3}, {200202, 11}, {piece, 4}, {crate, 5}, {woodPack, 30}})
            EXPECT_EQ(Bag().GetItemCount(id), count) << id;
        EXPECT_EQ(Gold(), 5'050);
    }
    // With no key left the chest stays shut, and the OK leads to a window that offers keys.
    Bag().UpdateItemCount(chestKey, 0);
    Uses().DoUseItem(Item(chest), "");
    WaitUntil([] { return bool(Sees("enough keys")); });
    Press("OK");
    WaitUntil([] { return bool(Sees("Key Pack")); });
    Look("chest-keys");
}

TEST_F(ItemsTest, TheFirstRuleChoosesTheHandler) {
    using enum HandlerType;
    for (auto [id, type] : {std::pair{200001, MoveCity},
                            {200021, UseSpecialCurrency},
                            {211319, BuildingProductionUp},
                            {shield, UseEffectStatus},
                            {crate, FreeToChoose},
                            {chest, BoxWithKey},
                            {210434, OpenTile},
                            {200033, CityDefenseWall},
                            {woodPack, UseAll},
                            {200101, Default}})
        EXPECT_EQ(Item(id)->GetHandlerType(), type) << id;
    // Other parameters turn the same item from MoveCity to Activity, so the id alone does not
    // decide the handler.
    Item(200001)->ParseData(SFSObject::FromJson(R"({"count": 1, "para1": "a", "para2": "57"})"));
    EXPECT_EQ(Item(200001)->GetHandlerType(), Activity);
    EXPECT_FALSE(Uses().CanUsing(Item(200001), 1));
}

TEST_F(ItemsTest, AConditionFollowsTheBagAndPricesWhatIsMissing) {
    // He has two keys, so three of the five are missing, at 150 gold each.
    const auto keys = Make<UpgradeConditionGoodsItem>(chestKey, 5);
    EXPECT_FALSE(keys->IsConditionOk);
    EXPECT_EQ(keys->NeedGold, 3 * 150);
    // The condition is not made anew: it follows the bag by itself, and with seven keys nothing is
    // missing.
    Bag().AddItemCount(chestKey, 5);
    EXPECT_TRUE(keys->IsConditionOk);
    EXPECT_EQ(keys->NeedGold, 0);
}

TEST_F(ItemsTest, SourcesAreFoundByWhatIsLacking) {
    using enum ApproachOfAchievingType;
    const auto rowOf = [](ApproachOfAchievingType type, int32_t kind) {
        const auto info = ApproachOfAchievingDataProvider::GetInfoByType(type, kind);
        return info ? info->Config->Id : 0;
    };
    EXPECT_EQ(rowOf(Res, 2), 3);
    // Among Res, -1 still finds a row and 7 finds none, yet 7 finds one for RobotParts: what a
    // kind matches depends on the type.
    EXPECT_EQ(rowOf(Res, -1), 1);
    EXPECT_EQ(rowOf(Res, 7), 0);
    EXPECT_EQ(rowOf(RobotParts, 7), 14);
}

}  // namespace
