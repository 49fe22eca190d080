#pragma once
// The player's bag: Bag(). It has one ItemInfo for each row of the goods table, owned or not. Changing a count sends
// nothing to the server: features change it after their own replies.

#include <set>
#include <unordered_map>

#include "app/KelBaseSystem.h"
#include "city/items/ItemModel.h"
#include "engine/reactive/ReactiveCollection.h"

class ItemSystem;
class SFSArray;
enum class EnumWorldResourceType : int32_t;

// Follows the bag as long as it exists: items are added and removed when their count crosses zero.
using ItemList = ReactiveCollection<Ref<ItemInfo>>;
using OfferList = ReactiveCollection<Ref<ItemPresenterInfo>>;

// The paid refresh of the shop for toy points.
struct PrepayShopData {
    ReactiveProperty<int32_t> ShowRefreshBtn, RefreshCostToyPoint;
    ReactiveProperty<int64_t> RefreshTime;  // of the free refresh, in world seconds
    int32_t RefreshCountdown() const;       // the seconds until then
};

class BagItemMgr : public KelSystemController<ItemSystem> {
public:
    using KelSystemController::KelSystemController;

    // ---- items; an id without a row has none, counts 0 and takes no change ----
    const ItemList& AllItems() const { return mAllItems; }  // notifies a replace whenever a count crosses zero
    Ptr<ItemInfo> EnsureGetItemById(int32_t id);
    int32_t GetItemCount(int32_t id);
    bool IsEnoughItemCount(int32_t id, int64_t count) { return GetItemCount(id) >= count; }
    std::string GetItemUUID(int32_t id) const;
    int64_t GetDynamicItemData(int32_t id) const { return mVanishTimes.Get(id); }  // the time when it vanishes
    void RefreshItem(Ptr<ItemInfo> item);  // updates it in lists, after its card has played its animation
    void RemoveItem(int32_t id);           // nobody calls it

    // ---- counts, never below 0 ----
    void UpdateItemCount(int32_t id, int64_t count, bool isAni = false);
    void AddItemCount(int32_t id, int64_t count) { UpdateItemCount(id, GetItemCount(id) + count); }
    void ConsumeOneItem(int32_t id) { AddItemCount(id, -1); }
    void ConsumeManyItem(int32_t id, int64_t count) { AddItemCount(id, -count); }

    // ---- from the server ----
    void UpdateItemCount(const SFSObject& item);  // "itemId", "count"
    void UpdateItemInfo(const SFSObject& item);   // also its other fields
    void UpdateItemInfo(int32_t id, const SFSObject& item);
    void UpdateItems(const SFSArray& records);             // from the "value" of each; nobody calls it
    void HandleUpdateResAndItem(const SFSObject& record);  // "type", "item_id", "item_count"
    void ParseItems(const SFSObject& data);
    void UpdateCriticalData(const SFSObject& data);  // in a quick relogin: only uuids and counts

    // ---- marks ----
    void ClearNewTags();
    void RefreshDispNew();                                        // copies the tags into the marks that the cards show
    void AddToNewGoodsList(int32_t id) { mNewGoods.insert(id); }  // nobody uses this list
    void removeFromNewGoodsList(int32_t id) { mNewGoods.erase(id); }
    void ClearNewGoodsList() { mNewGoods.clear(); }
    void FavouriteItem(int32_t id, Callback<> callback = nullptr);  // switches the mark on or off
    Subject<> BagItemFavouriteSubject;

    // ---- what views keep here ----
    static constexpr int32_t BagItemFuseCategory = 998, BagItemFavouriteCategory = 999;
    OrderedMap<std::string, int32_t> BagItemCategory;  // the server's additional pages: their numbers, by name
    BagItemGroup BagViewLastSelectIndex = BagItemGroup::All;
    Subject<int32_t> ItemCountChangedObserver;  // notified when an item is used up
    void NotifyItemCountChanged(int32_t id) { ItemCountChangedObserver.OnNext(id); }

    // ---- lists (BagLists.cpp) ----
    ItemList GetBagItemsByGroup(BagItemGroup group) const;
    ItemList GetBagItemsByGroup(EnumResItemType group, int32_t mainCityLevel) const;  // owned, or to be bought
    // Also those that he neither owns nor can buy.
    ItemList GetBagItemsByGroupWithIgnoreCount(EnumResItemType group, int32_t mainCityLevel) const;
    ItemList GetBagItemsByGroup(SpeedUpUsingGroup group) const;
    ItemList GetBagItemsAsFilter(Function<bool, const ItemInfo&> filter) const;
    ItemList GetBagItemsAsMailGift() const;
    bool HasSpeedUpItems(SpeedUpUsingGroup group) const;
    static bool BagItemFilter(const ItemInfo& item);  // true if the bag shows it
    // Below 0: item1 comes first.
    static int32_t OrderNumOrding(const ItemInfo& item1, const ItemInfo& item2);
    static int32_t OrderingSpeedUp(const ItemInfo& item1, const ItemInfo& item2);
    static EnumResItemType GetEnumResItemTypeByWorldResource(EnumWorldResourceType type);

    // ---- the store (BagStore.cpp) ----
    EnumHotGroup EnumHot() const;  // where the server has the hot offers come from
    // A snapshot; only the server's hot offers are filled and updated later.
    OfferList GetShopItemsByGroup(ShopItemGroup group, int32_t mainCityLevel);
    bool IsDailyLimitInShop(int32_t id) const { return mDailyLimited.contains(id); }
    void RequestShopHotItems();
    void RequestRefreshShopHotWithPay();
    void UpdateShopHotList(const SFSArray& offers);
    static int64_t GetRefreshSaleConfigCD();  // seconds until tomorrow
    ::PrepayShopData PrepayShopData;
    ReactiveProperty<bool> IsAskingForOffers;  // hot ones

protected:
    void OnUnloaded() override;

private:
    struct Entry {
        Ref<ItemInfo> item;
        int index;             // in mAllItems
        bool isOwned = false;  // what the lists know
        Disposable watching;
    };
    struct Animation {
        double givenUpAt = 0;        // real time in seconds, after which the animation is no longer awaited
        bool notifiesLists = false;  // once it has ended
    };

    void OnCountChanged(int32_t id);
    void NotifyLists(int32_t id);
    Animation& AwaitAnimation(int32_t id);
    void CheckAnimations();
    void ParseStacks(const SFSArray& stacks);  // all that he has
    void ParseStoreItems(const SFSObject& storeInfo);
    void OnUpdateShopLimitItems(const SFSObject& reply);
    void OnUpdateToyPointItems(const SFSObject& reply);

    ItemList mAllItems;
    std::unordered_map<int32_t, Entry> mEntries;
    OrderedMap<int32_t, int64_t> mVanishTimes;
    OrderedMap<int32_t, Animation> mAnimations;
    Disposable mAnimationCheck;
    std::set<int32_t> mNewGoods, mDailyLimited;

    OfferList mHotOffers;
    Disposable mDayWatch;
};

BagItemMgr& Bag();
