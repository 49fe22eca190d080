#include "battle/combat/BattleBuffContainer.h"

#include "engine/core/Unbuilt.h"

std::map<SkillAddType, float> CurrentBattle::BuffValuesOf(const HeroCardInfo& hero) { return Unbuilt(); }
