#pragma once
// What the player's own records ask of events.

#include <cstdint>

#include "engine/core/Unbuilt.h"

// What his robots add to an effect; 0 without their event.
inline float GetRobotEffectDisplayValue(int32_t effectId) { return Unbuilt(); }
inline void ShowBirthDayDecorationView() { Unbuilt(); }
