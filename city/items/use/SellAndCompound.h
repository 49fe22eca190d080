#pragma once
// Two ways to turn some of one item into some of another.

#include "app/KelBaseSystem.h"
#include "city/items/ItemModel.h"

class ItemSystem;

class ItemSellHandler : public KelSystemController<ItemSystem> {
public:
    using KelSystemController::KelSystemController;

    void OnReadySellItem(const Ref<ItemInfo>& item);  // asks how many
    void OnConfirmSell(const Ref<ItemInfo>& item, int32_t count);
};

class ItemCompoundHandler : public KelSystemController<ItemSystem> {
public:
    using KelSystemController::KelSystemController;

    void OnReadyCompoundItem(const Ref<ItemInfo>& item, Callback<Ptr<ItemInfo>> whenDone = nullptr);  // asks how often
    void OnConfirmCompound(const Ref<ItemInfo>& item, int32_t times, Callback<Ptr<ItemInfo>> whenDone = nullptr);
};
