#pragma once
// Conversions between kinds of numbers.

#include <cstdint>
#include <limits>

// A float as an integer: the fraction is cut off, what lies outside the range becomes the nearest bound, and what is no
// number 0.
template <class T>
constexpr T Truncate(double value) {
    constexpr double below = static_cast<double>(std::numeric_limits<T>::min());
    constexpr double above = static_cast<double>(uint64_t(1) << std::numeric_limits<T>::digits);
    if (value >= above) return std::numeric_limits<T>::max();
    if (value > below) return static_cast<T>(value);
    return value == value ? std::numeric_limits<T>::min() : 0;
}
