#pragma once
// What events add to a hero's troop in a real-time battle.

#include "engine/core/Unbuilt.h"
#include "heroes/core/HeroCardInfo.h"

namespace MazeMapRTSController {  // of the maze that is open; percent, and 0 for none
inline float GetAttackBuffValue(const HeroCardInfo& hero) { return Unbuilt(); }
inline float GetHpBuffValue(const HeroCardInfo& hero) { return Unbuilt(); }
}  // namespace MazeMapRTSController
