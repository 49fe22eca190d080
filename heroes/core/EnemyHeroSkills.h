#pragma once
// What the skills of an attacker's heroes add up to.

#include "engine/core/Unbuilt.h"
#include "worldmap/marches/EnemyModel.h"

struct HeroOneSkillValue;

namespace HeroSkillCalculateSpec {
// Their base skills: as in a rally against a city, or else as in the guard of its defence.
inline RefList<HeroOneSkillValue> CalculateEnemySkillAdd(const std::vector<HeroesModel>& heroes, bool asMarch) {
    return Unbuilt();
}
}  // namespace HeroSkillCalculateSpec
