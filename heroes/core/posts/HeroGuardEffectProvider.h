#pragma once
// The heroes on guard posts, and what their skills give to the city.

#include "app/KelBaseSystem.h"
#include "effects/EffectProviders.h"
#include "engine/core/Unbuilt.h"

class HeroSystem;

class HeroGuardEffectProvider : public KelSystemController<HeroSystem> {
public:
    using KelSystemController::KelSystemController;

    std::vector<std::string> GetGuardHeroList(EnumHeroGuradArea area) const { return Unbuilt(); }
    void AddHero2Guard(EnumHeroGuradArea area, const std::string& heroUid) { Unbuilt(); }
    void RemoveHeroFromGuard(EnumHeroGuradArea area, const std::string& heroUid) { Unbuilt(); }
    EffectValue GetEffectValue(EnumHeroGuradArea garrisonArea, SkillAddType targetSkType, const AbsBuffParam* param) {
        return Unbuilt();
    }
};
