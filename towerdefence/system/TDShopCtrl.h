#pragma once
// The shop of the tower defence.

#include "app/KelBaseSystem.h"
#include "engine/core/Unbuilt.h"

class TDSystem;

class TDShopCtrl : public KelSystemController<TDSystem> {
public:
    using KelSystemController::KelSystemController;

    void GetViewData(Callback<> callback = nullptr) { Unbuilt(); }
    bool CanFreeLottery() const { return Unbuilt(); }
};
