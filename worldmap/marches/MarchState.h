#pragma once

#include <cstdint>

enum class EnumMarchState : int32_t { StateMarch = 0, StateOccupy = 1, StateReturn = 2, StateExplore = 3 };
