#pragma once
// Turns a moved viewport into tiles that appear and disappear. The ground follows at once. The objects on it are
// created anew for each tile, so only a few appear in each frame, those next to the centre first.

#include <unordered_set>
#include <vector>

#include "engine/core/Callback.h"
#include "worldmap/tilemap/TileMapController.h"

class TileChangeDispatcher {
public:
    Callback<RapidVector2Int> OnGroundIn, OnGroundOut;
    Callback<RapidVector2Int> OnTileIn, OnTileOut;

    void OnRecalcTileContext(const TileMapUpdateContext& now);
    void Update();  // each frame
    bool IsGroundVisible(RapidVector2Int cell) const { return mContext.IsVisible(cell); }
    bool IsTileVisible(RapidVector2Int cell) const { return mTiles.contains(cell); }
    void Clear();  // without callbacks

private:
    TileMapUpdateContext mContext;
    std::unordered_set<RapidVector2Int> mTiles;  // that have come in
    std::vector<RapidVector2Int> mWaiting;       // the next ones last
};
