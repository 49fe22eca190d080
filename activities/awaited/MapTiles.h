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

class AlienDefendTileModel : public BaseTileModel {
public:
    using BaseTileModel::BaseTileModel;

    int32_t SubType = 0;  // which of the nine parts
};

class AlienDefendWallTileModel : public AlienDefendTileModel {
public:
    explicit AlienDefendWallTileModel(WorldMapSystem& system)
        : AlienDefendTileModel(system, EnumTileType::AlienDefendWall) {}

    int32_t HurtRate = 0;  // percent of those who attack it
};

struct AlienDefendWallTileView {
    static void Open(const Ref<AlienDefendWallTileModel>& model) { Unbuilt(); }
};

struct BigMapLightDarkMonsterView {
    static void Open(const Ref<FieldMonsterTileModel>& model) { Unbuilt(); }
};

class BigThroneTileModel;
struct ArcadeGameStatusView {  // of the arena's throne
    static void Open(const Ref<BigThroneTileModel>& model) { Unbuilt(); }
};
