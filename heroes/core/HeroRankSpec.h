#pragma once
// Rules about the ranks of heroes.

#include "engine/core/Ref.h"
#include "engine/core/Unbuilt.h"

namespace HeroRankSpec {
inline int32_t RankLevel2RankStage(int32_t rankLevel, int32_t rankExp) { return Unbuilt(); }
}  // namespace HeroRankSpec
