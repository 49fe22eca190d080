// The offers of the store, and their limits.
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "app/KelSystemManager.h"
#include "app/specs/RewardSpec.h"
#include "city/items/ShopSaleConfig.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/rewards/RewardItemFactory.h"
#include "config/types/ItemIds.h"
#include "engine/core/Sort.h"
#include "foundation/utils/time/TimeHelper.h"
#include "login/session/SessionSystem.h"
#include "net/Command.h"
#include "player/config/DataConfigModel.h"
#include "player/models/PlayerModel.h"

namespace {

ShopItemGroup ShopItemGrouper(const GoodsConfigLine& row) {
    using enum ShopItemGroup;
    // Pages count from 1 and the array from 0: page 3 takes byPage[2], which is Resource. Pages 0
    // and 5 are outside and give Others.
    constexpr ShopItemGroup byPage[] = {Speedup, Buff, Resource, Fuse};
    return row.Pages >= 1 && row.Pages <= 4 ? byPage[row.Pages - 1] : Others;
}

bool IsOnSale(const GoodsConfigLine& row, ShopItemGroup group, int32_t mainCityLevel) {
    // These conditions hold for hot offers too, which return before the ones further down: a page
    // of at least 1, a price of at least 1 and a sufficient city level.
    if (row.IsAbandonedItem() || row.Price() < 1 || row.Pages < 1 || mainCityLevel < row.GetLimitLv()) return false;
    if (group == ShopItemGroup::Hot) return row.Pagehot >= 1;
    if (row.Id == ItemIds::MilitaryCompetitionItem &&
        !IsActivityOpen(EnumActivityEventType::kEventTypeMilitaryCompetition))
        return false;
    // The store has no tab for others: what stands on a page above 4 can only be among the hot offers.
    return group != ShopItemGroup::Others && ShopItemGrouper(row) == group;
}

Ref<ItemPresenterInfo> ParseToItem(const SFSObject& offer, const SFSObject& reward, EnumHotGroup hotGroup) {
    EnumRewardType type = EnumRewardType::R_GOODS;
    reward.Take("type", type);
    // A type without a name in the enum, or a reward without a value object, gives no offer. The
    // caller leaves out just this reward and goes on.
    if (!IsNamed(type) || !reward.GetData("value").Is<SFSObject>()) return nullptr;
    const SFSObject value = reward.GetSFSObject("value");
    Ref<ItemPresenterInfo> info = RewardSpec::GetInfoByTypeAndId(type, value.EnsureGetInt("id"));
    if (!info) return nullptr;
    value.Read("num", info->Count);
    ShopSaleConfig& sale = *info->SaleConfig();
    // The server sends only how many are left, so the maximum is the same number.
    offer.Read("index", sale.ShopingId).Read("bt", sale.MaxLimit).Read("bt", sale.CurLimit).Read("p", sale.OriginPrice);
    sale.SetDiscountPrice(offer.EnsureGetInt("discount_p"));
    // Besides the currency, this decides which price counts: DiscountPrice returns the one set
    // above only for groups other than Hot_V1_Local.
    sale.SetHotGroup(hotGroup);
    sale.IsLimit = true;
    return info;
}

}  // namespace

void BagItemMgr::ParseStoreItems(const SFSObject& storeInfo) {
    // The new list replaces the old one, so an id that it doesn't name is no longer limited by
    // day.
    mDailyLimited.clear();
    for (const SFSObject& limit : storeInfo.GetSFSArray("store_limit").Objects()) {
        Ptr<ItemInfo> item = EnsureGetItemById(limit.EnsureGetInt("item_id"));
        if (!item) continue;
        ShopSaleConfig& sale = *item->SaleConfig();
        sale.IsLimit = true;
        limit.Read("max", sale.MaxLimit).Read("limit", sale.CurLimit);
        // Nobody reads it: the limits begin anew at midnight (ItemSystem.cpp).
        sale.NextRefreshTime.SetValue(storeInfo.EnsureGetLong("next_day_time") / 1000);
        mDailyLimited.insert(item->Id);
    }
    // These limits have their own fields in the same sale config, so an item can have both kinds.
    // They don't enter mDailyLimited.
    for (const SFSObject& limit : storeInfo.GetSFSArray("alliance_store_limit").Objects()) {
        Ptr<ItemInfo> item = EnsureGetItemById(limit.EnsureGetInt("item_id"));
        if (!item) continue;
        ShopSaleConfig& sale = *item->SaleConfig();
        sale.IsAllianceShopLimit = true;
        limit.Read("max", sale.AllianceShopMaxLimit).Read("limit", sale.AllianceShopCurLimit);
    }
}

EnumHotGroup BagItemMgr::EnumHot() const {
    const ItemSwitchModel& switches = Tuning().Switch.ItemSwitch;
    // If both switches are on, the shop for toy points wins.
    if (switches.PrepaidShop) return EnumHotGroup::Hot_V3_ToyPoint;
    return switches.HotSaleShop ? EnumHotGroup::Hot_V2_Server : EnumHotGroup::Hot_V1_Local;
}

OfferList BagItemMgr::GetShopItemsByGroup(ShopItemGroup group, int32_t mainCityLevel) {
    const bool isHot = group == ShopItemGroup::Hot;
    if (isHot && EnumHot() != EnumHotGroup::Hot_V1_Local) {
        // The list is returned while still empty, and the reply fills it later. As long as it
        // stays empty, each call asks again unless a request is under way.
        if (mHotOffers.IsEmpty()) RequestShopHotItems();
        return mHotOffers;
    }
    RefList<ItemInfo> items;
    for (const Ref<ItemInfo>& item : mAllItems.Items())
        if (IsOnSale(*item->Config, group, mainCityLevel)) items.push_back(item);
    // Pagehot both admits an item to the hot offers and gives its place there.
    SortByKey(items,
              [isHot](const Ref<ItemInfo>& item) { return isHot ? item->Config->Pagehot : item->Config->Store_Order; });
    OfferList offers;
    // The offers are the bag's own items, not copies, so their counts and limits stay current even
    // though the list itself is fixed.
    offers.Refill({items.begin(), items.end()});
    return offers;
}

int64_t BagItemMgr::GetRefreshSaleConfigCD() {
    return TimeHelper::GetTomorrowTimeInSec() - TimeHelper::GetWorldTimestampInSec();
}

void BagItemMgr::RequestShopHotItems() {
    // Only one request at a time, and none if the hot offers come from the goods table.
    if (IsAskingForOffers.Value() || EnumHot() == EnumHotGroup::Hot_V1_Local) return;
    IsAskingForOffers.SetValue(true);
    // Errors are silent, as he may be elsewhere when the day changes.
    const auto request = [&](const char* name, const Callback<SFSObject>& onReply) {
        // The flag is reset after errors too. Otherwise the check above would block all later
        // requests.
        Command(name).Finally({this, [this] { IsAskingForOffers.SetValue(false); }}).OnError([] {}).Send(onReply);
    };
    if (EnumHot() == EnumHotGroup::Hot_V3_ToyPoint)  // the store has a countdown of its own for these
        return request("get.prepay.shop.info", {this, &BagItemMgr::OnUpdateToyPointItems});

    request("get.hot.sale.shop.info", {this, &BagItemMgr::OnUpdateShopLimitItems});
    const auto forget = [this] { mHotOffers.Clear(); };  // they are those of a day
    // Subscribed only once, although each request comes by here. Clearing the offers is enough,
    // since the next GetShopItemsByGroup for them finds the list empty and asks again.
    if (mDayWatch.IsDisposed()) mDayWatch = User().Tomorrow.ObserveChange().Subscribe({this, forget});
}

void BagItemMgr::RequestRefreshShopHotWithPay() {
    // The paid refresh exists only for toy points. Its reply has the same handler as the normal
    // request, so points, cost and offers are renewed together.
    if (EnumHot() == EnumHotGroup::Hot_V3_ToyPoint)
        Command("prepay.shop.refresh").Waiting().Send({this, &BagItemMgr::OnUpdateToyPointItems});
}

void BagItemMgr::OnUpdateShopLimitItems(const SFSObject& reply) { UpdateShopHotList(reply.GetSFSArray("items")); }

int32_t PrepayShopData::RefreshCountdown() const {
    // Falls below 0 once the time has passed: a RefreshTime of 100 gives -30 at second 130.
    return static_cast<int32_t>(RefreshTime.Value() - TimeHelper::GetWorldTimestampInSec());
}

void BagItemMgr::OnUpdateToyPointItems(const SFSObject& reply) {
    reply.Take("points", Me().ToyPoints);
    reply.Read("rf", PrepayShopData.ShowRefreshBtn).Read("rn", PrepayShopData.RefreshCostToyPoint);
    PrepayShopData.RefreshTime.SetValue(reply.EnsureGetLong("rt") / 1000);
    // The offers come last, so that whoever reacts to the new list finds the points and the
    // refresh cost already updated.
    OnUpdateShopLimitItems(reply);
}

void BagItemMgr::UpdateShopHotList(const SFSArray& offers) {
    ItemPresenterInfoList infos;
    for (const SFSObject& offer : offers.Objects()) {
        // An offer can have several rewards in "ra". Each becomes an entry of its own, with the
        // price and limit of the whole offer.
        for (const SFSValue& reward : offer.GetSFSArray("ra"))
            if (Ref<ItemPresenterInfo> info = ParseToItem(offer, reward.As<SFSObject>(), EnumHot()))
                infos.push_back(info);
    }
    // Replaces everything, so offers that the reply doesn't name disappear. An empty reply leaves
    // an empty list.
    mHotOffers.Refill(std::move(infos));
}
