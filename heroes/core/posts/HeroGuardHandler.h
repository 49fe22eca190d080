#pragma once
// Putting heroes on guard posts.

#include "engine/core/Unbuilt.h"
#include "heroes/core/behaviour/HeroBehaviorDataProviders.h"

class HeroBehaviorGuardDataProvider : public AbsHeroBehaviorDataProvider {
public:
    HeroCards GetUsableHeroList() override { return Unbuilt(); }
    SkillValues GetActivedEffectList(Ptr<HeroCardInfo> hero) override { return Unbuilt(); }
};

class HeroGuardHandler : public Counted {
public:
    void SetCurrentDepartment(EnumHeroGuradArea area) { Unbuilt(); }
    int32_t GetUnlockHeroGuardSlotNum(EnumHeroGuradArea area) const { return Unbuilt(); }
    HeroCards Get2GuardHeroList() const { return Unbuilt(); }
};
