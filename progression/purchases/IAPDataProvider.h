#pragma once
// The catalogue of all that can be bought or claimed.
//
//   Systems().IAP()->DataProvider.GetGoldExchangeItem("gold_1")
//
// Three kinds of update change it: "exchange" replaces all packs, "exchange.info" replaces some, and "all_exchange"
// updates them in place. OnDataChanagedListener reports each update.

#include <map>

#include "engine/core/OrderedMap.h"
#include "engine/reactive/Subject.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "progression/purchases/payment/IPurchaseHandler.h"

struct PurchasePriceInfo;

using IapList = RefList<GoldExchangeItem>;

// How often a free pack was claimed.
struct FreeExchangeInfo {
    std::string Id;
    int32_t Rewarded = 0;  // 1: not again now
    int32_t Level = 0;     // the level of the main city that it requires
    int32_t TotalNum = 0, CurNum = 0;

    void ParseFrom(const SFSObject& data);
    bool IsUsedUp() const { return CurNum >= TotalNum; }
    bool IsLeft() const { return !IsUsedUp() && Rewarded != 1; }  // he can claim it now, if his level allows it
};

class IAPDataProvider : public KelSystemController<IAPSystem>, public IPurchaseHandler {
public:
    using KelSystemController::KelSystemController;

    Subject<bool> OnDataChanagedListener;  // always true; also when a pack's discount begins or ends
    Subject<> AllReplaced;  // by the server's whole list, which lacks the packs that open pages have added

    // ---- one pack; none when it isn't there ----
    Ref<GoldExchangeItem> GetGoldExchangeItem(const std::string& iapId) const { return mPacks.Get(iapId); }
    Ref<GoldExchangeItem> GetGoldExchangeItemByName(const std::string& name) const;
    bool HasGoldExchangeItem(const std::string& iapId) const { return mPacks.Has(iapId); }

    // ---- packs whose sale hasn't ended, by falling weight ----
    IapList GetIapList(EnumIapGroup iapGroup) const;
    IapList GetIapList(EnumIAPResType iapResType) const;
    IapList GetIapList(EnumIapType iapType) const;
    IapList GetIapList(EnumPageType pageType) const;
    IapList GetIapList(EnumIapType iapType,
                       const Function<bool, Ref<GoldExchangeItem>>& filter) const;  // includes ended ones
    IapList GetIapList(const std::vector<std::string>& iapNames) const;             // by the keys of their names
    IapList GetIapList(const std::vector<int32_t>& itemIds) const {
        return GetIapList(EnumIAPItemType::TriggerIapType10, itemIds);
    }
    IapList GetIapList(int32_t heroSpecId) const;  // on sale, with that hero or pieces of that hero
    IapList GetIapList(const std::string& robotId) const;
    // Those that hold one of the items, or the packs with these ids.
    IapList GetIapList(EnumIAPItemType type, const std::vector<int32_t>& itemIds) const;
    IapList GetIapList(EnumIAPItemType type, const std::vector<std::string>& ids) const;

    // ---- the shop's pages ----
    std::vector<EnumIapGroup> GetUsableIapGroups() const;
    bool IsUsableIapGroup(EnumIapGroup iapGroup) const;
    std::vector<EnumPageType> GetUsableIapPages() const;
    IapList GeneralRecommandGoldIapList() const;  // gold packs; offers replace the plain ones
    IapList GeneralRecommandIapList() const;      // of the tab with recommended offers
    IapList GeneralNewIapLimit() const;           // of the pages that end: offers for a time, a day, a week, a month
    Ref<GoldExchangeItem> GetMinLeftTimeRecommandIap() const;  // the recommended one that ends first
    Ref<GoldExchangeItem> GetLimitIap() const;                 // the first of GeneralNewIapLimit
    bool HasFreeRecommendGift() const;
    bool HasFreeNewIapLimitGift() const;
    int32_t GetOriginalGoldNum(const std::string& productId) const;  // of the plain gold at that price
    // The pack's contents, with its gold before them: the plain part, and what is extra.
    ItemPresenterInfoList ContentsWithGold(GoldExchangeItem& pack) const;

    // ---- those that pop up ----
    // `sortWithTrigger`: the newest first; else by weight. `isLogin`: with those for members, whether or not he is one.
    // The other list has what he may buy.
    IapList GetBlackBoxGiftList(bool sortWithTrigger, bool isLogin) const;
    IapList GetPopupGiftList(bool sortWithTrigger) const;
    std::vector<std::string> GenBlackBoxGiftIdSets() const;  // of those on sale, without those for members

    // ---- what the store takes here ----
    std::string CurrencyCode;
    // As the store or a pack names it. Until one of them does, `dollar` if there is one.
    static std::string GetDisplayPrice(const std::string& productId, const std::string& dollar = "");
    void UpdateIapItemLocalPrice(const std::vector<PurchasePriceInfo>& priceList);
    void UpdateDisplayPriceFromLocal();  // those of the last run, until the store answers

    // ---- free ones ----
    const FreeExchangeInfo* GetFreeExchangeInfo(const std::string& iapId) const { return mFreePacks.Find(iapId); }
    const OrderedMap<std::string, FreeExchangeInfo>& FreeExchanges() const { return mFreePacks; }

    // ---- from the server ----
    bool Parse(const SFSObject& data);  // reads "free_exchange" and "exchange"; returns whether the latter was there
    void SendGetData();
    void UpdateAllExchangeItem(const SFSArray& packs);
    bool HanddleVouchersShop(const SFSObject& data);  // "exchangeArr" of an event's reply
    bool HandleRandomGift(const SFSObject& data) { return HanddleVouchersShop(data); }
    bool HandlePurchase(Ptr<GoldExchangeItem> pack, const SFSObject& data) override;
    void AddItem(const Ref<GoldExchangeItem>& pack, bool forceSort = false);
    void Remove(const std::string& iapId);

private:
    template <class KEY>
    using Groups = std::map<KEY, IapList>;

    void OnLoaded() override;
    void OnUnloaded() override {
        OnDataChanagedListener.Dispose();
        AllReplaced.Dispose();
    }
    void ReplaceAllPacks(const SFSArray& packs);
    void ReplacePacks(const SFSArray& packs);
    template <class Change>
    void ForEachGroup(Change change);
    void TakeOutOfGroups(const std::vector<const GoldExchangeItem*>& packs);
    void AddToGroups(const Ref<GoldExchangeItem>& pack);
    void SortRecommended();
    void NotifyDataChanaged() { OnDataChanagedListener.OnNext(true); }
    IapList ListOfMatching(EnumIAPResType resType, const std::vector<int32_t>& itemIds) const;

    OrderedMap<std::string, FreeExchangeInfo> mFreePacks;
    OrderedMap<std::string, Ref<GoldExchangeItem>> mPacks;
    Groups<EnumIapGroup> mPacksByGroup;
    Groups<EnumIAPResType> mPacksByResource;
    Groups<EnumIapType> mPacksByType;
    Groups<EnumPageType> mPacksByPage;
    bool mHasPrices = false;
};
