#pragma once
// The total of several heroes' skills. Effects are fractions, shown values percent; of equal skills the best counts.

#include "heroes/core/skills/Skills.h"

class UserBehaviorFilter;

// One skill as part of a sum, with its own copy of the skill.
struct SkillCalculateNeedParam {
    explicit SkillCalculateNeedParam(const BaseSkill& skill);
    SkillCalculateNeedParam(const BaseSkill& skill, const HeroCardInfo& hero);

    Ref<BaseSkill> Skill;
    float RankEffect;
    SkillEffectType Type;
    bool IsAwakeSkill, HasDoubleEffectInCrossServer;
    int32_t RankLevel = 0;  // nobody reads it: RankEffect follows from it
    int32_t HeroSpecId = 0;
    std::string_view HeroQuality;
    float ArmbandValue = 0;           // added to 1
    float FactorSkillExtraValue = 0;  // from events, added to 1; on guard posts the whole factor, as 1.2
};
using SkillParams = std::vector<SkillCalculateNeedParam>;

// How much the battle skills of heroes of the qualities A and S are raised, as fractions.
struct SkillImprovement {
    float A = 0, S = 0;
    // 0 unless it is a battle skill, and for skills that improve others.
    float ImprovementOf(const SkillCalculateNeedParam& param) const;
};

namespace HeroSkillCalculateSpec {

// ---- effects ----
// 0 if the skill adds nothing to that type.
float GetSingleSkillActivatedEffectValue(const SkillCalculateNeedParam& info, SkillAddType target);
// The best of each kind of skill, and each awake skill. isCalculateDisplay: all of a kind instead of the best; no
// caller uses it.
float GetSkillsActivatedEffectValue(const SkillParams& skills, SkillAddType target, bool isCalculateDisplay = false);
float GetAwakeSkillsActivatedEffectValue(const SkillParams& skills, SkillAddType target);       // the best
int32_t GetSkills_AddValue(const SkillParams& skills, SkillAddType target, int32_t baseValue);  // in whole units

// ---- rules of single skills and heroes; others keep their value ----
// Those that grow with the player's army, up to 200%. `hundredPercent` is 1 for an effect, 100 for a shown value.
float ImproveBySkill(SkillAddType type, float value, float hundredPercent = 1);
float ImproveByHero(int32_t heroSpecId, float value);   // for the hero who is raised by her partner on guard
float CapBySkill(SkillAddType type, float shownValue);  // at 100%

// ---- what is shown ----
// One skill's own value, which a few skills double on another server.
float GetSkillCalculateValue(const SkillCalculateNeedParam& param);
// A line for each name of a skill that the filter counts.
SkillValues CalculateSkillAdd(const UserBehaviorFilter& filter, int32_t heroCount, const SkillParams& paramList,
                              SkillImprovement byTech = {});

}  // namespace HeroSkillCalculateSpec

namespace HeroSkillExtraValueSpec {

SkillImprovement ImprovementOnMarches();

// In percent. ByPlaneSuits comes from planes' equipment, which raises only the heroes of the economic post.
struct AreaExtra {
    float ByPlaneSuits = 0, A_SkillImproveByTech = 0, S_SkillImproveByTech = 0;
};
AreaExtra CalculateSkillExtraValue(EnumHeroGuradArea area);

}  // namespace HeroSkillExtraValueSpec
