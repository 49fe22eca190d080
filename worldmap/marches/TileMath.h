#pragma once
// Straight roads over the map's tiles.

#include <span>

#include "engine/math/RapidVector2Int.h"

namespace TileMath {

// The road's ends, and between them where it enters and leaves the relic's zone.
struct Road {
    RapidVector2Int points[4];
    size_t count = 0;
    operator std::span<const RapidVector2Int>() const { return {points, count}; }
};
Road CalcSegmentsWithRelic(RapidVector2Int source, RapidVector2Int target);

}  // namespace TileMath
