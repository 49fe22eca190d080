#pragma once
// "Your Own Packs": he chooses the contents of a pack from its pool, up to a value in gold, and pays for just these.
// They are sold on the event's page, and at any time on a page of the shop.

#include "activities/framework/GameActivity.h"
#include "engine/core/OrderedMap.h"

namespace OptionalStores {

struct OptionalStoreItemsModel : ISFSModel {
    int32_t Id = 0, ItemId = 0, Num = 0, UnitGold = 0;

    void ParseFrom(const SFSObject& data) override;
    int64_t Gold() const { return int64_t{Num} * UnitGold; }
};

struct OptionalStoreModel : ISFSModel {
    int32_t Id = 0;
    int32_t ExchangeId = 0;                    // the pack's in the catalogue
    std::string OriginalProductId, ProductId;  // of its full price, and of its price now
    double Dollar = 0, Gold = 0;               // its price, and the gold that it brings besides his picks
    int32_t GoldLimit = 0;                     // highest value of his picks
    OrderedMap<int32_t, Ref<OptionalStoreItemsModel>> Items;  // by their ids

    void ParseFrom(const SFSObject& data) override;
    std::string PackId() const { return std::to_string(ExchangeId); }
};

class OptionalStoreDataCom : public ActivityInfo {
public:
    bool IsNewUser = false;  // as sent; nobody reads it

    void ParseFrom(const SFSObject& data) override;
};

class OptionalStoreActivity : public GameActivity<OptionalStoreDataCom> {
public:
    using GameActivity::GameActivity;

    RefList<OptionalStoreModel> Packs;
    std::vector<int32_t> SelectedIds;  // of the pack whose tab is open, in the order of his picks
    Subject<> PacksChanged;            // his picks are reset, too

    int64_t SelectedGold(const OptionalStoreModel& pack) const;
    // The catalogue's pack, which gets his picks as its contents. It is added there if it's missing.
    Ref<GoldExchangeItem> ConvertToGoldExchangeItem(const OptionalStoreModel& pack);

    void AddToCatalogue();  // all packs: the button finds their prices there

    void SendGetData(bool isInShop);
    void SendPickData(const OptionalStoreModel& pack, bool isInShop, Callback<> onPicked);

    Ref<UIItem> ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) override;
    EnumPageAtEnd PageAtEnd() const override { return EnumPageAtEnd::Closes; }
    std::string GetTipStr() override;
    void HandlePurchase(GoldExchangeItem& pack, const SFSObject& data) override;

private:
    SFSObject CatalogueData(const OptionalStoreModel& pack) const;
    void OnPacks(const SFSObject& reply);
    Command StoreRequest(const char* name, bool isInShop);

    std::string mRoundId;  // the event round of the packs that he sees
};

}  // namespace OptionalStores
