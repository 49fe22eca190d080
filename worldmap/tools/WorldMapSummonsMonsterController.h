#pragma once
// Placing a monster that an item calls.

#include "engine/core/Unbuilt.h"
#include "worldmap/tools/WorldMapPlacingController.h"

class WorldMapSummonsMonsterController : public WorldMapPlacingController {
public:
    using WorldMapPlacingController::WorldMapPlacingController;

    bool IsPlacing() const override { return Unbuilt(); }
    void DoPlace() override { Unbuilt(); }
};
