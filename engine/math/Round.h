#pragma once
// From floating point to integers, the same on every machine: toward zero, clamped to the type's range, 0 for NaN.

#include <cmath>
#include <cstdint>
#include <limits>

template <class Integer>
Integer TruncateTo(double value) {
    if (value != value) return 0;
    if (value <= static_cast<double>(std::numeric_limits<Integer>::min())) return std::numeric_limits<Integer>::min();
    if (value >= static_cast<double>(std::numeric_limits<Integer>::max())) return std::numeric_limits<Integer>::max();
    return static_cast<Integer>(value);
}
inline int32_t Truncate32(double value) { return TruncateTo<int32_t>(value); }
inline int64_t Truncate64(double value) { return TruncateTo<int64_t>(value); }
// To the nearest integer, halves to the even neighbour.
inline int32_t Round32(double value) { return Truncate32(std::nearbyint(value)); }
inline int64_t Round64(double value) { return Truncate64(std::nearbyint(value)); }
