#pragma once
// The ground of a map: one byte a cell says which picture lies there, another which decoration stands on it. It draws
// the cells that it is told to draw, and knows the terrain of all. Positions are cells of its grid.

#include <unordered_map>

#include "engine/world/TileGrid.h"
#include "worldmap/tilemap/TileMapConfig.h"

// The cells around a centre that the camera can see: a rectangle whose sides run along the cells' diagonals.
struct TileMapUpdateContext {
    static constexpr int32_t HalfShortSide = 14, HalfLongSide = 26;  // in half diagonals of a cell
    // How many columns and rows its corners are away from its centre.
    static constexpr int32_t Reach = (HalfShortSide + HalfLongSide) / 2;

    RapidVector2Int Center;
    int32_t Width = 0, Height = 0;  // of the map; none is visible while they are 0

    bool IsVisible(RapidVector2Int cell) const;
    template <class Visit>
    void ForEachVisible(Visit&& visit) const {
        for (int32_t x = std::max(0, Center.x - Reach); x <= std::min(Width - 1, Center.x + Reach); ++x)
            for (int32_t y = std::max(0, Center.y - Reach); y <= std::min(Height - 1, Center.y + Reach); ++y)
                if (IsVisible({x, y})) visit(RapidVector2Int{x, y});
    }
};

class TileMapController : public Component {
public:
    // Loads pictures and tiles of this map. What is missing is logged, and stays empty.
    void Init(Ref<TileMapConfig> newConfig);

    Vector2 Center() const { return mCenter; }  // on the ground: world x and z
    void SetCenter(Vector2 newCenter);
    RapidVector2Int TileCenter() const { return mTileCenter; }

    RapidVector2Int WorldToCell(Vector2 ground) const;
    // The corner of the cell with the smallest x and the largest y. A tile of the map begins there, as its y runs the
    // other way.
    Vector2 CellToWorld(Vector2 cell) const;
    bool IsCellPositionValide(RapidVector2Int cell) const;

    Ptr<const TileMapTerrainConfig> GetTileTerrianConfigByCellPos(RapidVector2Int cell) const;
    int32_t GetAdorningTileGid(RapidVector2Int cell) const { return GidIn(mAdorningGids, cell); }

    // ---- what is drawn ----
    void UpdateGroundAt(RapidVector2Int cell);
    void ClearGroundAt(RapidVector2Int cell);
    void SetGroundTileOverride(int32_t gid, RapidVector2Int cell);  // shown when its ground is set next
    void ClearTileOverrides() { mOverrides.clear(); }
    void SetTileMapEnable(bool enable);
    // Clouds over a cell, until its ground is cleared: a bit for each quarter. 1 and 2 are those with the larger y, 1
    // and 4 those with the smaller x.
    static constexpr int32_t AllClouded = 15;
    void ShowClouds(RapidVector2Int cell, int32_t quarters);

private:
    size_t CalcTileIndex(RapidVector2Int cell) const;
    int32_t GidIn(const std::string& gids, RapidVector2Int cell) const;
    int32_t OverrideAt(RapidVector2Int cell) const;  // 0: none

    Ref<TileMapConfig> mConfig;
    Ref<TileGrid> mGrid;
    Ref<TileLayerRenderer> mGround, mClouds;
    std::string mGroundGids, mAdorningGids;  // a byte a cell, the top row first
    std::unordered_map<size_t, int32_t> mOverrides;
    std::unordered_map<int32_t, Ref<Sprite>> mPictures, mCloudPictures;  // by gid, and by clouded quarters
    Vector2 mCenter;
    RapidVector2Int mTileCenter;
};
