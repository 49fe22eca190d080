#pragma once
// Straight roads over the map's tiles.

#include <span>

#include "engine/math/RapidVector2Int.h"

enum class EnumTileType : int32_t;

namespace TileMath {

// The side of a march's target when its time is calculated: all but a few types count as one tile.
int32_t TargetSize(EnumTileType type);

// The road's ends, and between them where it enters and leaves the relic's zone.
struct Road {
    static constexpr size_t maxPoints = 4;
    RapidVector2Int points[maxPoints];
    size_t count = 0;
    operator std::span<const RapidVector2Int>() const { return {points, count}; }
};
Road CalcSegmentsWithRelic(RapidVector2Int source, RapidVector2Int target);

}  // namespace TileMath
