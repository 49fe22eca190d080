#pragma once
// Binary search for whoever has a list that is sorted by something else than its elements' own order: the comparison
// tells how the sought key lies to an element, below zero when it lies before it. Only tests use it yet.

#include <cstdint>
#include <span>
#include <vector>

namespace AlgorithmHelper {

// The last place in low..high (without high) whose element doesn't lie after the key, and whether that is the key.
template <class T, class Comparer>
bool BinSearch(std::span<const T> list, int32_t low, int32_t high, Comparer&& comparer, int32_t& index) {
    while (low < high) {
        int32_t middle = (low + high) >> 1;
        if (comparer(list[middle]) < 0)
            high = middle;
        else
            low = middle + 1;
    }
    index = low - 1;
    return index >= 0 && comparer(list[index]) == 0;
}
template <class T, class Comparer>
bool BinSearch(const std::vector<T>& list, int32_t low, int32_t high, Comparer&& comparer, int32_t& index) {
    return BinSearch(std::span<const T>(list), low, high, comparer, index);
}

}  // namespace AlgorithmHelper
