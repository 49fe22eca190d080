#pragma once
// What research, buildings and events add in the battle that is being prepared.

#include <map>

#include "config/types/SkillClassType.h"
#include "engine/core/Unbuilt.h"

class HeroCardInfo;

namespace CurrentBattle {
// Fractions: GenerateBuffBuffValues of CalculationAllBuffValues. Empty without the campaign's layer.
inline std::map<SkillAddType, float> BuffValuesOf(const HeroCardInfo& hero) { return Unbuilt(); }
}  // namespace CurrentBattle
