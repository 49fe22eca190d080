#include "worldmap/marches/TileMath.h"

#include <algorithm>
#include <cstdlib>

#include "worldmap/TileType.h"
#include "worldmap/core/WorldMapSpec.h"

namespace {

// The outermost tiles of the relic's zone.
bool IsOnRelicBorder(RapidVector2Int tile) {
    const int32_t x = std::abs(tile.x - WorldMapSpec::RELIC_CENTER_X),
                  y = std::abs(tile.y - WorldMapSpec::RELIC_CENTER_Y);
    return std::max(x, y) == WorldMapSpec::RELIC_TILE_LOGIC_END - WorldMapSpec::RELIC_CENTER_X;
}

}  // namespace

int32_t TileMath::TargetSize(EnumTileType type) {
    switch (type) {
        case EnumTileType::City:
        case EnumTileType::Trebuchet:
        case EnumTileType::WareHouse: return 2;
        case EnumTileType::Throne: return 3;
        default: return 1;
    }
}

TileMath::Road TileMath::CalcSegmentsWithRelic(RapidVector2Int source, RapidVector2Int target) {
    const RapidVector2Int offset = target - source;
    const bool isAlongY = std::abs(offset.x) < std::abs(offset.y);
    const int32_t length = isAlongY ? offset.y : offset.x, step = length > 0 ? 1 : -1;
    const float slope = length ? static_cast<float>(isAlongY ? offset.x : offset.y) / static_cast<float>(length) : 0;

    Road road{{source}, 1};
    for (int32_t i = 0; i != length && road.count < Road::maxPoints - 1; i += step) {  // the last point is the target
        const float crossOffset = slope * static_cast<float>(i);
        const RapidVector2Int tile =
            isAlongY ? RapidVector2Int{static_cast<int32_t>(crossOffset + static_cast<float>(source.x)), source.y + i}
                     : RapidVector2Int{source.x + i, static_cast<int32_t>(crossOffset + static_cast<float>(source.y))};
        if (!IsOnRelicBorder(tile)) continue;
        // Game servers time marches like this: along the border, the road leaves the zone not at the next tile, but at
        // the one after it.
        if (road.count == 2 && (tile - road.points[1]).sqrMagnitude() <= 1) continue;
        road.points[road.count++] = tile;
    }
    road.points[road.count++] = target;
    return road;
}
