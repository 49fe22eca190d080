#pragma once
// Paints the ground under thrones, flags and the like. It stays so until the map is left, also while he looks at other
// kingdoms: the small thrones stand at the same places there, and battlefields have maps of their own.

#include <unordered_set>

#include "worldmap/core/WorldMapSystem.h"

// A square of ground. Its top is the row of the smallest y, its left the column of the smallest x.
struct TileOverrideInfo {
    int64_t LocationID = 0;  // its middle
    int32_t Range = 0;       // its side
    // Pictures of the ground, by their numbers (TileMapConfig.h).
    uint32_t TopLeftCornerGid = 65, TopRightCornerGid = 69, BottomLeftCornerGid = 62, BottomRightCornerGid = 63;
    uint32_t TopGid = 80, BottomGid = 77, LeftGid = 78, RightGid = 79, MiddleGid = 76;

    uint32_t GidAt(int32_t column, int32_t row) const;
};

class WorldMapTileOverrideController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;

    void OverrideTile(RapidVector2Int logic, uint32_t gid);               // 0: the map's own ground again
    void OverrideTile(const TileOverrideInfo& info, bool force = false);  // without `force`, only once for each place

private:
    void OnSendToBack() override { mOverriddenTiles.clear(); }

    std::unordered_set<int64_t> mOverriddenTiles;
};
