/*
 * Declares a controller that belongs to PlayerSystem rather than to TroopsSystem; each of its
 * three methods hands over to Unbuilt().
 */
#pragma once
// The weapons of the player's troops.

#include "app/KelBaseSystem.h"
#include "engine/core/Unbuilt.h"

class PlayerSystem;
class SFSArray;

class TroopsWeaponDataProvider : public KelSystemController<PlayerSystem> {
public:
    using KelSystemController::KelSystemController;

    void OnInitialize() { Unbuilt(); }
    void ParseFrom(const SFSArray& designs) { Unbuilt(); }
    bool IsWeaponConfigBySpecId(int32_t specId) const { return Unbuilt(); }
};
