#pragma once
// The one source of chance. Tests seed it.

#include <cstdint>
#include <span>
#include <vector>

namespace Random {

void Seed(uint64_t seed);
uint64_t Next();
int32_t Range(int32_t from, int32_t below);  // excludes the upper end; `from` if the range is empty
float Range(float from, float to);           // with both ends
// An index drawn by weight; -1 when no weight is above 0.
int32_t Weighted(std::span<const int64_t> weights);

template <class T>
void Shuffle(std::vector<T>& list) {
    for (size_t i = list.size(); i > 1; --i) std::swap(list[i - 1], list[Next() % i]);
}

}  // namespace Random
