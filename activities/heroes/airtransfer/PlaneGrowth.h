#pragma once
// What a plane has, or would have after a transfer. The game server uses it, too.

#include <algorithm>
#include <cstdint>

namespace AirTransfer {

struct PlaneGrowth {
    // This many per cent of it, and at least the first level and star.
    PlaneGrowth TakenOver(double rate) const {
        const auto part = [rate](int32_t value) { return std::max(static_cast<int32_t>(value * rate / 100), 1); };
        return {part(Level), part(Star)};
    }

    int32_t Level = 1, Star = 1;
};

}  // namespace AirTransfer
