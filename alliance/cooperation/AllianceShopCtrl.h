#pragma once
// The shop in which members spend their honour.

#include "app/KelBaseSystem.h"
#include "engine/core/Unbuilt.h"

class AllianceSystem;

class AllianceShopCtrl : public KelSystemController<AllianceSystem> {
public:
    using KelSystemController::KelSystemController;

    int64_t AllianceHonorPoint() const { return Unbuilt(); }
    void SendAllianceShopUserBuyCommand(int32_t goodsId, int32_t count, Callback<bool> onBought) { Unbuilt(); }
    void NotifyAllianceShopBuy() { Unbuilt(); }
};
