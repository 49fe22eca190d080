#pragma once
// The gifts that members get for what others have done.

#include "app/KelBaseSystem.h"
#include "engine/core/Unbuilt.h"
#include "engine/reactive/ReactiveProperty.h"
#include "net/SFSObject.h"

class AllianceSystem;

class AllianceGiftController : public KelSystemController<AllianceSystem> {
public:
    using KelSystemController::KelSystemController;

    ReactiveProperty<int32_t> PresentCount;
    int64_t RewardIntervalTimeSeconds = 0, LastGetRewardTimeSeconds = 0;
    void UpdatePresentCount(const SFSObject& data) { Unbuilt(); }
};
