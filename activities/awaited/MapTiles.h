#pragma once
// What the world map asks of the events that put tiles on it, until those have folders of their own.

#include "engine/core/Unbuilt.h"
#include "worldmap/core/tiles/TileModels.h"
#include "worldmap/marches/WorldMapConfigStaminaSpec.h"

class WorldMapAllianceArenaController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;

    void ParsePushInit(const SFSObject& data) { Unbuilt(); }
};

class RaindropTileModel : public BaseTileModel, public ITileModelStaminaComponent {
public:
    explicit RaindropTileModel(WorldMapSystem& system) : BaseTileModel(system, EnumTileType::WEATHER_RAINDROP) {}
};

struct BigMapLightDarkMonsterView {
    static void Open(const Ref<FieldMonsterTileModel>& model) { Unbuilt(); }
};

class BigThroneTileModel;
struct ArcadeGameStatusView {  // of the arena's throne
    static void Open(const Ref<BigThroneTileModel>& model) { Unbuilt(); }
};
