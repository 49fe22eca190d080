#pragma once
// Which skills of a march's heroes count towards an effect of the march.

#include "effects/EffectValue.h"

namespace HeroMarchEffectMapConfig {
// Empty for an effect that no skill feeds.
const std::vector<SkillAddType>& GetSkillList(HeroMarchEffect effect);
}  // namespace HeroMarchEffectMapConfig
