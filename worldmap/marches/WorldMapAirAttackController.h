#pragma once
// Air raids on monsters.

#include "engine/core/Unbuilt.h"
#include "worldmap/core/WorldMapSystem.h"

class WorldMapAirAttackController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;

    void OnAirAttackHit(const SFSObject& push) { Unbuilt(); }
};
