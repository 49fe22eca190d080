#pragma once
// Rain, snow and wind over the tiles.

#include "engine/core/Unbuilt.h"
#include "worldmap/core/WorldMapSystem.h"

enum class EnumWeatherType : int32_t;

class WorldMapWeatherController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;

    void SetWeatherType(EnumWeatherType type) { Unbuilt(); }
    void ProcessTileInViewport(RapidVector2Int logic) { Unbuilt(); }
    void ProcessTileOffViewport(RapidVector2Int logic) { Unbuilt(); }
};
