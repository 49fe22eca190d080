#pragma once
// What moves freely over the map, and is drawn only in view.

#include "engine/core/Unbuilt.h"
#include "worldmap/core/WorldMapSystem.h"

class WorldMapEntityRenderController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;
};
