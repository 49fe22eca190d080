#pragma once
// The battlefield on which the player's troop fights.

#include "app/KelBaseSystem.h"
#include "engine/reactive/ReactiveProperty.h"
#include "net/data/SFSObject.h"

class PlayerSystem;

class BigSmashDataProvider : public KelSystemController<PlayerSystem> {
public:
    using KelSystemController::KelSystemController;

    ReactiveProperty<int32_t> CurCustom, TotalCustom;  // the stage, and how many there are
    int64_t EndTime = 0;                               // when they all go home

    void ParseFrom(const SFSObject& data) {
        if (!data) return;
        data.Read("c", CurCustom).Read("a", TotalCustom);
        EndTime = data.EnsureGetLong("e_t") / 1000;
    }
};
