/*
 * A controller of the world map system that keeps no state of its own: each call, whether it
 * brings a tile model, a location id or a tile, goes straight to Unbuilt().
 */
#pragma once
// The ground that alliances hold.

#include "engine/core/Unbuilt.h"
#include "worldmap/core/WorldMapSystem.h"

class WorldMapAllianceAreaInfluenceController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;

    void AddAreaModel(Ptr<BaseTileModel> model) { Unbuilt(); }
    void OnTileModelDelete(Ptr<BaseTileModel> model) { Unbuilt(); }
    bool IsInPlayerSelfAllianceTerritory(int64_t locationId) const { return Unbuilt(); }
    void ProcessTileInViewport(RapidVector2Int logic) { Unbuilt(); }
    void ProcessTileOffViewport(RapidVector2Int logic) { Unbuilt(); }
};
