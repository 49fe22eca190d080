/*
 * Adds up what the skills of many heroes give, once as effects for calculations and once as lines
 * to show. Each skill comes in as a SkillCalculateNeedParam, a snapshot whose armband and event
 * extras start at 0 and are set from outside. Effects go from GetSingleSkillActivatedEffectValue
 * through GroupEffects into the sums; shown values go from GetSkillCalculateValue through
 * ShownValueInAGroup into CalculateSkillAdd, which merges them by type and then by name. The
 * functions at the end read the bonuses of a guard area, in percent, from the general effects and
 * from planes.
 */
#include "heroes/core/skills/HeroSkillCalculateSpec.h"

#include "engine/core/OrderedMap.h"
#include "engine/math/Round.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/behaviour/UserBehaviorFilter.h"
#include "heroes/core/posts/HeroGuardEffectProvider.h"
#include "heroes/core/rules/HeroDynamicConfig.h"
#include "login/session/SessionSystem.h"

// The copy and the cross-server flag are taken at this moment; a param kept while the player
// changes servers still has the old flag.
SkillCalculateNeedParam::SkillCalculateNeedParam(const BaseSkill& skill)
    : Skill(skill.Copy()),
      RankEffect(skill.RankEffect),
      Type(skill.EffectType()),
      IsAwakeSkill(skill.SkillCategory == EnumSkillCategory::AwakeSkill),
      HasDoubleEffectInCrossServer(skill.IsDoubleCrossServer() && User().IsInAnyCrossServerState()) {}

SkillCalculateNeedParam::SkillCalculateNeedParam(const BaseSkill& skill, const HeroCardInfo& hero)
    : SkillCalculateNeedParam(skill) {
    RankLevel = hero.RankLevel();
    HeroSpecId = hero.Id;
    // Just a view is stored, so the text behind it must outlive the param.
    HeroQuality = hero.Config.Q();
}

float SkillImprovement::ImprovementOf(const SkillCalculateNeedParam& param) const {
    if (param.Type != SkillEffectType::Battle) return 0;
    // The skill that improves S skills is not raised by itself: it falls through to the next line,
    // where quality S gives 0. An S hero's improver of A skills is raised by S all the same.
    if (param.HeroQuality == HeroQuality::S && param.Skill->Type != SkillAddType::Type_SSkillImproveOnAttack) return S;
    return param.HeroQuality == HeroQuality::A && param.Skill->Type != SkillAddType::Type_ASkillImproveOnAttack ? A : 0;
}

namespace HeroSkillCalculateSpec {

namespace {

using enum SkillAddType;
using Param = SkillCalculateNeedParam;

constexpr int32_t EffectFactor_CrossServer = 2;
constexpr float MAX_EffVal_Type_IronHead = 1, MAX_EffVal_Calculator_ArmyPower = 2;
constexpr float InPercent = 100;  // what is shown, where effects are fractions

struct EffectsOfAKind {
    float best = 0, total = 0;
};

// Groups by the skill's own type, not by the target, since skills of several types may serve one
// target. With 0.1 and 0.3 of one type and 0.2 of another, the first group has best 0.3 and total
// 0.4, the second 0.2 for both. Effects of 0 or less make no group, so a group's best is above 0.
OrderedMap<SkillAddType, EffectsOfAKind> GroupEffects(const SkillParams& skills, SkillAddType target, bool withAwake) {
    OrderedMap<SkillAddType, EffectsOfAKind> groups;
    for (const Param& param : skills) {
        const float effect = withAwake || !param.IsAwakeSkill ? GetSingleSkillActivatedEffectValue(param, target) : 0;
        if (effect <= 0) continue;
        EffectsOfAKind& group = groups[param.Skill->Type];
        group.best = std::max(group.best, effect);
        group.total += effect;
    }
    return groups;
}

// With a base of 1000, an effect of 0.05 by percent gives 50; 300 seconds give 5 minutes; dividing
// turns 0.25 into 0.25 / 1.25 = 0.2 and never reaches 1. Other rules give 0, which
// GetSkills_AddValue then lifts to 1.
float InUnits(SkillAddRuler ruler, float effect, int32_t baseValue) {
    switch (ruler) {
        case SkillAddRuler::SkillAddRuler_Base_Value: return effect;
        case SkillAddRuler::SkillAddRuler_Base_Percent: return static_cast<float>(baseValue) * effect;
        case SkillAddRuler::SkillAddRuler_Time_Second_To_Minute: return effect / 60;
        case SkillAddRuler::SKillAddRuler_Divide: return effect / (effect + 1);
        default: return 0;
    }
}

// Skills that serve heroes of one quality are left out when none of them is there.
bool ServesNobody(SkillAddType type, const SkillParams& all) {
    // The holder of the skill is in the list too, so the skill stays if its own hero has the
    // quality.
    const auto lacks = [&](std::string_view quality) { return !std::ranges::count(all, quality, &Param::HeroQuality); };
    if (type == Type_SLeadershipOnAttack || type == Type_SSkillImproveOnAttack) return lacks(HeroQuality::S);
    if (type == Type_ALeadershipOnAttack || type == Type_ASkillImproveOnAttack) return lacks(HeroQuality::A);
    return type == Type_BLeadershipOnAttack && lacks(HeroQuality::B);
}

// 0 if the filter doesn't count the type, or no skill has it.
float BestFractionOf(SkillAddType type, const UserBehaviorFilter& filter, const SkillParams& params) {
    // Shown values are percent while SkillImprovement wants fractions, hence the division: a best
    // of 15 becomes 0.15.
    if (!filter.ContainsSkill(type)) return 0;
    float best = 0;
    for (const Param& param : params)
        if (param.Skill->Type == type) best = std::max(best, GetSkillCalculateValue(param) / 100);
    return best;
}

// Keeps one line for each type; on equal values the earlier line stays.
void KeepHigher(SkillValues& lines, const HeroOneSkillValue& line) {
    const auto same = std::ranges::find(lines, line.SkillAddType, &HeroOneSkillValue::SkillAddType);
    if (same == lines.end())
        lines.push_back(line);
    else if (line.fValue > same->fValue)
        *same = line;
}

// Different types can share a name, and their lines become one: 10 and 5 show as 15, under the
// type of the first. The line is created again so that its text fits the new sum. Needs the lines
// after KeepHigher, or equal skills would be added up instead of the best being taken.
SkillValues SummedByName(const SkillValues& lines) {
    SkillValues sums;
    for (const HeroOneSkillValue& line : lines) {
        const auto same = std::ranges::find(sums, line.Name, &HeroOneSkillValue::Name);
        if (same == sums.end())
            sums.push_back(line);
        else
            *same = HeroOneSkillValue::CreateDisplayValue(same->SkillAddType, same->fValue + line.fValue);
    }
    return sums;
}

float ShownValueInAGroup(const Param& param, int32_t heroCount, SkillImprovement improvement) {
    const SkillAddType type = param.Skill->Type;
    float value = GetSkillCalculateValue(param);
    // These grow with the number of heroes: 3 percent with 5 heroes is 15.
    if (type == Type_AttackTogether || type == Type_HpTogether) value *= static_cast<float>(heroCount);
    // The real value is random between two: the middle is shown.
    if (type == Type_AllAttackRandomImproveOnAttack || type == Type_AllHpRandomImproveOnAttack)
        if (const Ptr<NormalSkill> skill = Cast<NormalSkill>(param.Skill))
            value = (skill->Config->Para1_2 * param.RankEffect * InPercent + value) * 0.5f;
    // Our tables have nothing below 0 for the last two.
    const float extra = improvement.ImprovementOf(param) + std::max(param.ArmbandValue, 0.f) +
                        std::max(param.FactorSkillExtraValue, 0.f);
    // The hero's own bonus comes after the limit inside ImproveBySkill, so it can lift a value
    // beyond that limit.
    return ImproveByHero(param.HeroSpecId, ImproveBySkill(type, (extra + 1) * value, InPercent));
}

}  // namespace

float GetSingleSkillActivatedEffectValue(const Param& info, SkillAddType target) {
    if (!info.Skill->IsSkillWork(target)) return 0;
    // The rank effect of an awake skill is already the whole effect: Para1 is not applied, nor the
    // doubling on another server.
    if (info.IsAwakeSkill) return info.RankEffect;
    // Here the effect is a number of uses, not a fraction.
    if (info.Skill->Type == Type_StealthDetection)
        return static_cast<float>(info.Skill->GetSkillUsingCountFromConfig());
    const auto row = Skill_BaseConfig::GetDataById(info.Skill->Id);
    if (!row) return 0;
    // Rounded like this, and with this trifle more, as the server has it.
    const double effect = std::nearbyint(double{row->Para1} * 10000) / 10000 * (double{info.RankEffect} + 0.00001);
    return static_cast<float>(info.HasDoubleEffectInCrossServer ? effect * EffectFactor_CrossServer : effect);
}

// Awake skills are added separately. If they counted among the others, too, they would give twice what their text says.
float GetSkillsActivatedEffectValue(const SkillParams& skills, SkillAddType target, bool isCalculateDisplay) {
    float value = 0;
    // With 0.1 and 0.3 of one type and two awake skills of 0.2, the result is 0.3 + 0.2 + 0.2 =
    // 0.7, or 0.8 when isCalculateDisplay takes the total.
    for (const auto& [type, group] : GroupEffects(skills, target, /*withAwake=*/false))
        value += isCalculateDisplay ? group.total : group.best;
    for (const Param& param : skills)
        if (param.IsAwakeSkill) value += std::max(GetSingleSkillActivatedEffectValue(param, target), 0.f);
    return value;
}

float GetAwakeSkillsActivatedEffectValue(const SkillParams& skills, SkillAddType target) {
    // Awake skills of 0.2 and 0.3 give 0.3 here, while GetSkillsActivatedEffectValue adds both.
    float best = 0;
    for (const Param& param : skills)
        if (param.IsAwakeSkill) best = std::max(best, GetSingleSkillActivatedEffectValue(param, target));
    return best;
}

// Each kind that has any effect adds 1 at least.
int32_t GetSkills_AddValue(const SkillParams& skills, SkillAddType target, int32_t baseValue) {
    int32_t sum = 0;
    // The unit follows the type of the group, not the target. Each group is cut to a whole number
    // before adding: by percent of a base of 30, 0.05 gives 1.5 and counts 1, and 0.01 gives 0.3
    // and counts 1 as well. Awake skills compete within their type here instead of being added.
    for (const auto& [type, group] : GroupEffects(skills, target, /*withAwake=*/true))
        sum += std::max(1, Truncate32(InUnits(HeroDynamicConfig::GetSkillAddRuler(type), group.best, baseValue)));
    return sum;
}

float ImproveBySkill(SkillAddType type, float value, float hundredPercent) {
    if (type != Type_KeepTrain && type != Type_KeepTrainDef && type != Type_KeepTrainHp) return value;
    constexpr int32_t powerOfOneStep = 2'000'000;
    const auto steps = static_cast<float>(Me().PowerModel.ArmyPower.Value() / powerOfOneStep);
    // The limit is scaled to the unit of the value. An army power of 6,000,000 makes 3 steps: a
    // shown 50 becomes 150, but 80 stops at 200 instead of 240.
    return std::min(steps * value, MAX_EffVal_Calculator_ArmyPower * hundredPercent);
}

float ImproveByHero(int32_t heroSpecId, float value) {
    if (heroSpecId != HeroIds::Id_2154) return value;
    HeroGuardEffectProvider& guards = HeroSources::Heroes().GuardEffectProvider;
    const float bonus =
        guards.GetEffectValue(EnumHeroGuradArea::AREA_DEFENSE, Type_ImproveValentineWomanOnDefense, nullptr)
            .FloatValue();
    // A bonus of 0.2 turns 50 into 60; without a bonus the value stays.
    return bonus > 0 ? (bonus + 1) * value : value;
}

float CapBySkill(SkillAddType type, float shownValue) {
    // Expects percent: 130 becomes 100, while a fraction would pass far below the limit.
    return type == Type_IronHead ? std::min(shownValue, MAX_EffVal_Type_IronHead * InPercent) : shownValue;
}

float GetSkillCalculateValue(const Param& param) {
    float value = param.Skill->SkillValue().fValue;
    const auto row = Skill_BaseConfig::GetDataById(param.Skill->Id);
    // Returns before the doubling, so the cross-server flag has no influence on these.
    if (!row) return value;  // a skill of battles
    if (param.Skill->Type == Type_StealthDetection)
        return static_cast<float>(param.Skill->GetSkillUsingCountFromConfig());
    return param.HasDoubleEffectInCrossServer ? value * EffectFactor_CrossServer : value;
}

SkillValues CalculateSkillAdd(const UserBehaviorFilter& filter, int32_t heroCount, const SkillParams& paramList,
                              SkillImprovement byTech) {
    // Worked out from the whole list before the loop, because these skills raise the lines of
    // others. A technology bonus of 0.1 and a best improving skill of 15 percent make 0.25.
    const SkillImprovement improvement{.A = byTech.A + BestFractionOf(Type_ASkillImproveOnAttack, filter, paramList),
                                       .S = byTech.S + BestFractionOf(Type_SSkillImproveOnAttack, filter, paramList)};
    SkillValues bestOfEach;
    for (const Param& param : paramList) {
        const SkillAddType type = param.Skill->Type;
        if (type == Type_Null || !filter.ContainsSkill(type) || ServesNobody(type, paramList)) continue;
        const float value = ShownValueInAGroup(param, heroCount, improvement);
        // The best is chosen after all raises, so a weaker skill can win: 15 with an extra of 0.5
        // is 22.5 and beats a plain 20.
        KeepHigher(bestOfEach, HeroOneSkillValue::CreateDisplayValue(type, value));
    }
    return SummedByName(bestOfEach);
}

}  // namespace HeroSkillCalculateSpec

SkillImprovement HeroSkillExtraValueSpec::ImprovementOnMarches() {
    const AreaExtra extra = CalculateSkillExtraValue(EnumHeroGuradArea::AREA_MARCH);
    // The effects come in percent, but SkillImprovement holds fractions: 15 becomes 0.15.
    return {extra.A_SkillImproveByTech / 100, extra.S_SkillImproveByTech / 100};
}

HeroSkillExtraValueSpec::AreaExtra HeroSkillExtraValueSpec::CalculateSkillExtraValue(EnumHeroGuradArea area) {
    using enum EnumHeroGuradArea;
    constexpr struct {
        EnumHeroGuradArea area;
        GameEffect a, s;
    } effects[] = {
        {AREA_MARCH, GameEffect::BATTLE_A_HERO_SKILL_IMPROVE, GameEffect::BATTLE_S_HERO_SKILL_IMPROVE},
        {AREA_ECONOMICS, GameEffect::LOGISTICS_CREAM, GameEffect::LOGISTICS_MASTER},
        {AREA_TECHNOLOGY, GameEffect::SCIENCE_CREAM, GameEffect::SCIENCE_MASTER},
        {AREA_ATTACK, GameEffect::MILITARY_CREAM, GameEffect::MILITARY_MASTER},
        {AREA_DEFENSE, GameEffect::DEFEND_A_HERO_SKILL_IMPROVE, GameEffect::DEFEND_S_HERO_SKILL_IMPROVE},
    };
    AreaExtra extra;
    // The values follow the order of AreaExtra's fields: planes, A, S. An area outside the table
    // keeps zeros.
    for (const auto& each : effects)
        if (each.area == area) extra = {0, HeroSources::GeneralEffect(each.a), HeroSources::GeneralEffect(each.s)};
    const auto planes = Systems().BuffComputation()->GetSystemEffectProvider(SystemEffectType::AirplaneEffect);
    // Has to follow the loop, which sets the whole struct and would put ByPlaneSuits back to 0.
    if (planes && area == AREA_ECONOMICS)
        extra.ByPlaneSuits = planes->GetEffectValue(GameEffect::EQUIP_EFFECT_ECNOMIC, nullptr).FloatValue();
    return extra;
}
