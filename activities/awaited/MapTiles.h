#pragma once
// What the world map asks of the events that put tiles on it, until those have folders of their own.

#include "engine/core/Unbuilt.h"
#include "worldmap/core/tiles/TileModels.h"
#include "worldmap/marches/WorldMapConfigStaminaSpec.h"

class RaindropTileModel : public BaseTileModel, public ITileModelStaminaComponent {
public:
    explicit RaindropTileModel(WorldMapSystem& system) : BaseTileModel(system, EnumTileType::WEATHER_RAINDROP) {}
};
