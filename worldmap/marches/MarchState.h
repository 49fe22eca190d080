#pragma once

#include <cstdint>

// Occupy: it stays somewhere, also while a rally gathers.
// Explore: in the war of single players, the explorer has arrived.
enum class EnumMarchState : int32_t { StateMarch = 0, StateOccupy = 1, StateReturn = 2, StateExplore = 3 };
