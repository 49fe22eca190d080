#pragma once
// What the city and the world map ask of events.

#include "engine/core/Unbuilt.h"

namespace MilitaryRankProvider {
inline void RefreshRewardTips() { Unbuilt(); }
}  // namespace MilitaryRankProvider
