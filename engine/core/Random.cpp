/*
 * Draws everything from one 64-bit generator, which starts from the system's randomness until Seed
 * fixes the sequence.
 */
#include "engine/core/Random.h"

#include <random>

namespace {
std::mt19937_64 generator{std::random_device()()};
}

void Random::Seed(uint64_t seed) { generator.seed(seed); }
uint64_t Random::Next() { return generator(); }

// The width is taken in 64 bits, as the full span of int32_t doesn't fit into an int32_t. An empty
// range draws nothing, so the sequence doesn't advance.
int32_t Random::Range(int32_t from, int32_t below) {
    if (below <= from) return from;
    return static_cast<int32_t>(from + static_cast<int64_t>(Next() % static_cast<uint64_t>(int64_t{below} - from)));
}

float Random::Range(float from, float to) {
    // 53 random bits, as many as a double holds, divided by their largest number.
    return from + (to - from) * static_cast<float>(static_cast<double>(Next() >> 11) / 9007199254740991.0);
}

int32_t Random::Weighted(std::span<const int64_t> weights) {
    int64_t sum = 0;
    for (int64_t weight : weights) sum += weight > 0 ? weight : 0;
    if (sum <= 0) return -1;
    // With weights 2, 0, 3 the sum is 5; a draw of 3 passes the first, leaving 1, and lands on
    // index 2.
    int64_t drawn = static_cast<int64_t>(Next() % static_cast<uint64_t>(sum));
    for (size_t i = 0; i < weights.size(); ++i) {
        if (weights[i] <= 0) continue;
        if (drawn < weights[i]) return static_cast<int32_t>(i);
        drawn -= weights[i];
    }
    return -1;
}
