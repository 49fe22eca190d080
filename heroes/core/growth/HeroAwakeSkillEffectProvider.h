#pragma once
// What the awake skills of heroes add to effects.

#include "effects/EffectProviders.h"

class HeroAwakeSkillEffectProvider {
public:
    static EffectValue GetGuardEffectValue(EnumHeroGuradArea garrisonArea, SkillAddType targetSkType);
    static EffectValue GetMarchEffectValue(HeroMarchEffect effectId, const AbsBuffParam* param);
};
