#pragma once
// What stands on the tiles of the map, and what a tap on one does.

#include "config/types/GameEffect.h"
#include "engine/core/Unbuilt.h"
#include "engine/math/RapidVector2Int.h"

class WorldMapTileController {
public:
    void AddOrUpdateTileRenderByLogicPosition(RapidVector2Int logic) { Unbuilt(); }
    void RemoveTileRenderByLogicPosition(RapidVector2Int logic) { Unbuilt(); }
    // Whether the tile is owned by a player who is no ally, and IsTileContainAllianceWeaponEffect holds for it.
    bool IsOtherPlayersTileUnderWeapon(RapidVector2Int logic, GameEffect effect) const { return Unbuilt(); }
};

class WorldMapTileOperationController {
public:
    void ProcessTileClick(RapidVector2Int logic) { Unbuilt(); }
};
