#pragma once
// The heroes that can be picked for a real-time battle.

#include "heroes/core/behaviour/HeroBehaviorDataProviders.h"

class HeroBehaviorRtsDataProvider : public AbsHeroBehaviorDataProvider {
public:
    HeroCards GetUsableHeroList() override;
    std::vector<std::string> GetRecommendHeroList() override;
    SkillValues GetActivedEffectList(Ptr<HeroCardInfo> hero) override;
    std::set<SkillAddType> GetActiviedBaseSkill(Ptr<HeroCardInfo> seated) override {
        return GetAllActiviedBaseSkill(seated, /*includeRTS=*/true);
    }
    static int32_t SortRTS(const Ref<HeroCardInfo>& a, const Ref<HeroCardInfo>& b);  // recommended, then the strong
};

// The heroes that others lend for a strike-back.
class HeroBehaviorRtsHelpDataProvider : public HeroBehaviorRtsDataProvider {
public:
    HeroCards GetUsableHeroList() override;
    std::vector<std::string> GetRecommendHeroList() override;
    bool IsAllHeroListEmpty() const override;
    std::string GetNoHeroTips() const override;
    void GoToGetHeroes() override;
};
