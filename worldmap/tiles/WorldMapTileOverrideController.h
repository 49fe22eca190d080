#pragma once
// Ground that is painted over.

#include "engine/core/Unbuilt.h"
#include "worldmap/core/WorldMapSystem.h"

class WorldMapTileOverrideController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;
};
