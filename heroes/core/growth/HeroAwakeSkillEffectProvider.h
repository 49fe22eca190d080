#pragma once
// What the awake skills of heroes add to effects.

#include "effects/EffectProviders.h"
#include "engine/core/Unbuilt.h"

class HeroAwakeSkillEffectProvider {
public:
    static EffectValue GetGuardEffectValue(EnumHeroGuradArea garrisonArea, SkillAddType targetSkType,
                                           const AbsBuffParam* param) {
        return Unbuilt();
    }
    static EffectValue GetMarchEffectValue(HeroMarchEffect effectId, const AbsBuffParam* param) { return Unbuilt(); }
};
