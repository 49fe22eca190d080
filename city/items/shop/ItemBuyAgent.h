#pragma once
// Buys items. `haveCount` is how much the player has of the currency; if that isn't enough, nothing is sent, and the
// caller must tell him (HasGoldOrOffersShop). A refusal of the server tells its reason itself. The callback learns
// whether it was bought. `buyBatch` is for any number, each at its own price; without it, the price of a number can be
// that of a fixed lot.

#include "app/KelBaseSystem.h"
#include "city/items/ItemModel.h"

class Command;
class ItemSystem;
enum class EnumWorldResourceType : int32_t;
enum class IconType : int32_t;

class ItemBuyAgent : public KelSystemController<ItemSystem> {
public:
    using KelSystemController::KelSystemController;
    using Offer = const Ref<ItemPresenterInfo>&;

    static bool CheckCanBuy(int32_t singlePrice, int32_t buyCount, int64_t haveCount) {
        return haveCount >= int64_t{singlePrice} * buyCount;
    }

    static int32_t PriceOf(Offer item);  // what `Buy` takes for one
    void Buy(Offer item, int32_t buyCount, int64_t haveCount, Callback<bool> onResponse, bool buyAndUse = false,
             bool buyBatch = false);
    void BatchBuy(const BatchBuyItemModel& batch, int64_t haveCount, Callback<bool> onResponse = nullptr,
                  bool buyAndUse = false, bool buyBatch = false);
    void BuyHotItem(Offer item, int32_t buyCount, int64_t haveCount, Callback<bool> onResponse);
    void BuyActivityVIPItem(Offer item, int32_t buyCount, int64_t haveCount, Callback<bool> onResponse);
    // For the coins of the world boss or of the service centre.
    void BuyWorldBossItem(Offer item, int32_t singlePrice, int32_t buyCount, int64_t haveCount, IconType iconType,
                          Callback<bool> onResponse, int32_t serverItemId = 0);

    static void TriggerPurchaseItem(Offer item, int32_t buyCount);  // for analytics, also if it is refused

private:
    using Apply = void (ItemBuyAgent::*)(const SFSObject& reply);
    void Send(Command& command, Apply apply, const Callback<bool>& onResponse);
    void BuyItemNormal(Offer item, int32_t buyCount, bool buyBatch, const Callback<bool>& onResponse);
    void TakeStack(const SFSObject& stack);
    void OnItemsBought(const SFSObject& reply);
    void OnHotItemBought(const SFSObject& reply);
    void OnVipItemBought(const SFSObject& reply);
};

// An entry of an exchange list. The list's owner sets the price.
struct ItemPresenterWithPriceModel : Counted {
    std::string Id;
    Ref<ItemPresenterInfo> Info;
    EnumWorldResourceType CostType{};
    int32_t Cost = 0;
    ReactiveProperty<int32_t> Limit{-1};  // purchases left; -1: any number

    void ParseFrom(const SFSObject& data);
};
