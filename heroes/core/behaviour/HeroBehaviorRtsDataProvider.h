#pragma once
// The heroes that can be picked for a real-time battle.

#include "engine/core/Unbuilt.h"
#include "heroes/core/behaviour/HeroBehaviorDataProviders.h"

class HeroBehaviorRtsDataProvider : public AbsHeroBehaviorDataProvider {
public:
    HeroCards GetUsableHeroList() override { return Unbuilt(); }
    SkillValues GetActivedEffectList(Ptr<HeroCardInfo> hero) override { return Unbuilt(); }
};

// Those that others lend for a strike-back.
class HeroBehaviorRtsHelpDataProvider : public HeroBehaviorRtsDataProvider {
public:
    HeroCards GetUsableHeroList() override;
    std::vector<std::string> GetRecommendHeroList() override;
    bool IsAllHeroListEmpty() const override;
    std::string GetNoHeroTips() const override;
    void GoToGetHeroes() override;
};
