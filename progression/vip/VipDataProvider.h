#pragma once
// The player's VIP level and its points.

#include "app/KelBaseSystem.h"
#include "engine/core/Unbuilt.h"
#include "engine/reactive/ReactiveProperty.h"

class SFSObject;
class VipSystem;

class VipDataProvider : public KelSystemController<VipSystem> {
public:
    using KelSystemController::KelSystemController;

    ReactiveProperty<int64_t> VipPoints, VipLeftTimeSeconds;
    ReactiveProperty<int32_t> VipLevel;
    ReactiveProperty<bool> VipRedPoint;

    void OnReceiveActiveVipWithItem(const SFSObject& effects) { Unbuilt(); }
    bool IsVipActive() const { return Unbuilt(); }
    int32_t GetCurBuildingSpeedUpFreeTimeSeconds() const { return Unbuilt(); }
    int32_t GetCurTechSpeedUpFreeTimeSeconds() const { return Unbuilt(); }
};
