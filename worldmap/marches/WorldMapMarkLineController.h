#pragma once
// The lines to the alliance's mark.

#include "engine/core/Unbuilt.h"
#include "worldmap/core/WorldMapSystem.h"

class WorldMapMarkLineController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;
};
