#pragma once
// The battlefield on which the player's troop fights, as told by the login there. Each fight is a visit of its own.

#include "app/KelBaseSystem.h"
#include "engine/reactive/ReactiveProperty.h"
#include "net/data/SFSObject.h"

class PlayerSystem;

class BigSmashDataProvider : public KelSystemController<PlayerSystem> {
public:
    using KelSystemController::KelSystemController;

    ReactiveProperty<int32_t> CurCustom, TotalCustom;  // the stage, and how many there are
    int64_t EndTime = 0;                               // when they all go home: world seconds

    void ParseFrom(const SFSObject& data) {
        if (!data) return;
        data.Read("a", TotalCustom).Read("c", CurCustom);  // last: its subscribers show both
        EndTime = data.EnsureGetLong("e_t") / 1000;
    }
};
