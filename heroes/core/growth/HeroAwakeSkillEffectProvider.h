#pragma once
// What the awake skills of heroes add to effects.

#include "effects/EffectProviders.h"

class HeroAwakeSkillEffectProvider {
public:
    static EffectValue GetGuardEffectValue(EnumHeroGuradArea area, SkillAddType type);
    static EffectValue GetMarchEffectValue(HeroMarchEffect effect, const AbsBuffParam* param);
};
