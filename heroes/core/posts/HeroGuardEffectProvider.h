#pragma once
// The heroes on guard posts, and what their skills give to the city.

#include <optional>

#include "app/KelBaseSystem.h"
#include "heroes/core/HeroDefines.h"
#include "heroes/core/posts/EffectCache.h"
#include "heroes/core/skills/HeroSkillCalculateSpec.h"

class HeroSystem;

class HeroGuardEffectProvider : public KelSystemController<HeroSystem>, public IHeroEffectProviderInterface {
public:
    using KelSystemController::KelSystemController;

    std::vector<std::string> GetGuardHeroList(EnumHeroGuradArea area) const;  // in the order in which they came
    const std::map<EnumHeroGuradArea, std::vector<std::string>>& GetGuardHeroList() const { return mGuards; }
    HeroCards GetGuardHeroes(EnumHeroGuradArea area) const;
    void AddHero2Guard(EnumHeroGuradArea area, const std::string& heroUuid);
    void RemoveHeroFromGuard(EnumHeroGuradArea area, const std::string& heroUuid);
    void ClearGuard(EnumHeroGuradArea area) { mGuards[area].clear(); }

    // A change of the guards takes effect in the next second.
    EffectValue GetEffectValue(EnumHeroGuradArea area, SkillAddType type, const AbsBuffParam* param) override;
    // The area's strongest skill of a type. Its RankEffect is the effect without FactorSkillExtraValue.
    std::optional<SkillCalculateNeedParam> GetSkillCalculateNeedParam(EnumHeroGuradArea area, SkillAddType type) const;

    // By how much research, equipment and festivals raise a hero's skills there, as a fraction.
    static float GetExtraOf(const HeroCardInfo& hero, const HeroSkillExtraValueSpec::AreaExtra& extra);
    static float Raised(SkillAddType type, float value, float factor);  // a time between rewards gets shorter

private:
    void OnLoaded() override;
    void OnUnloaded() override;
    SkillParams GetGuardSkillCalculatorParams(EnumHeroGuradArea area) const;

    std::map<EnumHeroGuradArea, std::vector<std::string>> mGuards;
    EffectCache<std::pair<EnumHeroGuradArea, SkillAddType>> mCache;
};
