/*
 * Paints squares of ground by giving the map layer a picture for each tile. GidAt picks the
 * corner, edge or middle picture, and a set of the squares' middles keeps a place from being
 * painted twice unless forced.
 */
#include "worldmap/tiles/WorldMapTileOverrideController.h"

#include "engine/core/Log.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/scene/BigMapLayer.h"

uint32_t TileOverrideInfo::GidAt(int32_t column, int32_t row) const {
    const uint32_t gids[3][3] = {{TopLeftCornerGid, TopGid, TopRightCornerGid},
                                 {LeftGid, MiddleGid, RightGid},
                                 {BottomLeftCornerGid, BottomGid, BottomRightCornerGid}};
    // With a side of 5, 0 gives 0, 1 to 3 give 1, and 4 gives 2. The last place is tested first,
    // so a side of 1 uses the bottom right corner.
    const auto third = [this](int32_t at) {
        if (at == Range - 1) return 2;
        return at == 0 ? 0 : 1;
    };
    return gids[third(row)][third(column)];
}

void WorldMapTileOverrideController::OverrideTile(RapidVector2Int logic, uint32_t gid) {
    if (mParentSystem.TargetLayer) mParentSystem.TargetLayer->SetGroundTileOverride(logic, gid);
}

void WorldMapTileOverrideController::OverrideTile(const TileOverrideInfo& info, bool force) {
    constexpr int32_t widest = 100;
    if (info.Range > widest) return Log::Warning("a ground {0} tiles wide is no place", info.Range);
    if (!mOverriddenTiles.insert(info.LocationID).second && !force) return;
    // A side of 3 starts 1 before the middle and ends 1 after it; a side of 4 reaches from 2
    // before to 1 after.
    const RapidVector2Int corner =
        WorldMapSpec::LocationIdToLogicPosition(info.LocationID) - RapidVector2Int{info.Range, info.Range} / 2;
    for (int32_t x = 0; x < info.Range; ++x)
        for (int32_t y = 0; y < info.Range; ++y) OverrideTile(corner + RapidVector2Int{x, y}, info.GidAt(x, y));
}
