#pragma once
// What the player's own records ask of events.

#include "engine/core/Unbuilt.h"

inline void ShowBirthDayDecorationView() { Unbuilt(); }
