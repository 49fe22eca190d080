#pragma once
// What the player can buy.

#include "app/KelBaseSystem.h"
#include "engine/core/Unbuilt.h"
#include "progression/purchases/IPurchaseHandler.h"

// Packs around the training of troops, on offer for some days.
class TrainGiftDataProvider {
public:
    int64_t GiftEndTime = 0;  // in seconds of the world

    bool CanShowTrainGift() const;
};

class IAPSystem : public KelBaseSystem {
public:
    explicit IAPSystem(KelSystemManager& manager) : KelBaseSystem(manager) {}

    ::TrainGiftDataProvider TrainGiftDataProvider;
    ::PurchaseHandler PurchaseHandler;
    struct {
        bool IsMonthCardEffect() const { return Unbuilt(); }
    } MonthCardDataProvider;
};
