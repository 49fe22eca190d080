#pragma once
// The border of an alliance's ground, on one tile.

#include "worldmap/tiles/WorldMapRenderCacheManager.h"

struct RangeRenderDiretion {
    enum : int32_t { Left = 1, Top = 2, Right = 4, Bottom = 8 };
};

struct RangeRenderProperty {
    int32_t Directions = 0;  // the edges to draw
    bool IsSelf = false;     // it is the player's own alliance

    bool operator==(const RangeRenderProperty&) const = default;
};

class AreaRangeRender : public Counted {
public:
    explicit AreaRangeRender(WorldMapSystem& system) : mSystem(system) {}

    void AttachWithData(RapidVector2Int location, const RangeRenderProperty& border);
    void Detach();

private:
    WorldMapSystem& mSystem;
    RapidVector2Int mLocation;
    RangeRenderProperty mShown;
    std::vector<TileEffect> mAreaEffects;
};
