/*
 * Works out what the usable awake skills of a group of heroes add to an effect, for guards of an
 * area and for marches. Both ways first find the heroes concerned, collect their skills as
 * parameters, and leave the sum to HeroSkillCalculateSpec or to the march question. No heroes or
 * no usable skills give an empty value.
 */
#include "heroes/core/growth/HeroAwakeSkillEffectProvider.h"

#include "heroes/core/HeroSources.h"
#include "heroes/core/behaviour/HeroMarchEffectProvider.h"
#include "heroes/core/posts/HeroGuardEffectProvider.h"

namespace {

// Gives one entry for each usable skill, so a hero may appear several times. Empty places among
// the heroes and empty slots are passed over.
SkillParams UsableAwakeSkillsOf(const HeroCards& heroes) {
    SkillParams params;
    for (const Ref<HeroCardInfo>& hero : heroes) {
        if (!hero) continue;
        for (const auto& [slot, skill] : hero->AwakeSkills)
            if (skill && skill->CanUsing()) params.emplace_back(*skill);
    }
    return params;
}

}  // namespace

EffectValue HeroAwakeSkillEffectProvider::GetGuardEffectValue(EnumHeroGuradArea area, SkillAddType type) {
    // Tests of the effect engine run without any system.
    const Ptr<HeroSystem> heroes = HasSystems() ? Systems().Hero() : nullptr;
    if (!heroes) return {};
    SkillParams params = UsableAwakeSkillsOf(heroes->GuardEffectProvider.GetGuardHeroes(area));
    if (params.empty()) return {};
    // Nothing raises them here, but a time between rewards is rounded up.
    for (SkillCalculateNeedParam& param : params)
        param.RankEffect = HeroGuardEffectProvider::Raised(param.Skill->Type, param.RankEffect, /*factor=*/1);
    return EffectValue(HeroSkillCalculateSpec::ImproveBySkill(
        type, HeroSkillCalculateSpec::GetAwakeSkillsActivatedEffectValue(params, type)));
}

EffectValue HeroAwakeSkillEffectProvider::GetMarchEffectValue(HeroMarchEffect effect, const AbsBuffParam* param) {
    // Without a parameter there is no march to find the heroes of.
    if (!param) return {};
    const HeroMarchQuestion question(effect, param);
    const SkillParams params = UsableAwakeSkillsOf(question.Heroes);
    if (params.empty()) return {};
    // March times leave the common calculation; their values are added up over the skill types
    // that the question names, so 0.1 and 0.05 give 0.15.
    if (effect != HeroMarchEffect::MarchTime && effect != HeroMarchEffect::MarchTime_ADD)
        return question.CalculatorEffectValue(params);
    float faster = 0;  // a fraction; for MarchTime_ADD seconds, which no awake skill in our table saves
    for (SkillAddType type : question.Skills)
        faster += HeroSkillCalculateSpec::GetAwakeSkillsActivatedEffectValue(params, type);
    return EffectValue(faster);
}
