#pragma once
// What the heroes of a march add to its speed, its strength in a rally and its size.

#include "app/KelBaseSystem.h"
#include "effects/EffectProviders.h"
#include "heroes/core/HeroDefines.h"
#include "heroes/core/skills/HeroSkillCalculateSpec.h"

class HeroSystem;

// The input for an effect on a march; also used for awake skills.
struct HeroMarchQuestion {
    HeroMarchQuestion(HeroMarchEffect effect, const AbsBuffParam* param);

    HeroCards Heroes;                  // empty when the parameter is of another kind
    std::vector<SkillAddType> Skills;  // those that add up to it

    EffectValue CalculatorEffectValue(const SkillParams& inputs) const;  // whole where a skill counts in units
};

class HeroMarchEffectProvider : public KelSystemController<HeroSystem>, public IHeroMarchEffectProviderInterface {
public:
    using KelSystemController::KelSystemController;

    EffectValue GetEffectValue(HeroMarchEffect effect, const AbsBuffParam* param) override;

private:
    void OnLoaded() override;
    void OnUnloaded() override;
};
