#pragma once
// For benchmarks: how often this thread has asked for memory. effects/EffectsBench.cpp counts it.

#include <cstdint>

inline thread_local int64_t allocationsSoFar = 0;
