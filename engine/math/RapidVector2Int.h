#pragma once
// A place on a grid: a cell of the ground, or a position on the world map.

#include <cstddef>
#include <cstdint>
#include <functional>

struct RapidVector2Int {
    int32_t x = 0, y = 0;

    RapidVector2Int operator+(RapidVector2Int b) const { return {x + b.x, y + b.y}; }
    RapidVector2Int operator-(RapidVector2Int b) const { return {x - b.x, y - b.y}; }
    RapidVector2Int operator*(RapidVector2Int b) const { return {x * b.x, y * b.y}; }
    RapidVector2Int operator*(int32_t factor) const { return {x * factor, y * factor}; }
    RapidVector2Int operator/(int32_t divisor) const { return {x / divisor, y / divisor}; }  // towards zero
    bool operator==(const RapidVector2Int&) const = default;

    int32_t sqrMagnitude() const { return x * x + y * y; }
};

template <>
struct std::hash<RapidVector2Int> {
    size_t operator()(RapidVector2Int point) const {
        return static_cast<uint32_t>(point.x) ^ static_cast<uint32_t>(point.y) << 16;
    }
};
