/*
 * Tells the effect system how much the heroes of a march contribute. While loaded, the provider is
 * registered in BuffComputationSystem. For each request a HeroMarchQuestion picks the heroes and
 * the skill types that matter, NormalSkillsFor collects the usable skills of those heroes, and
 * their values are added up. MarchTime comes back as a fraction and MarchTime_ADD as seconds; the
 * other effects are split into whole units and fractions. Real-time skills play no part.
 */
#include "heroes/core/behaviour/HeroMarchEffectProvider.h"

#include "effects/HeroMarchEffectMap.h"
#include "engine/math/Round.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/rules/HeroDynamicConfig.h"
#include "heroes/core/skills/HeroSkill.h"
#include "worldmap/MarchMethodType.h"
#include "worldmap/TileType.h"

namespace {

// Type_Fast helps towards every target, and the cases add what only helps towards theirs. A new
// tile type without a case gets Type_Fast alone.
std::vector<SkillAddType> SpeedSkillsTowards(EnumTileType target) {
    using enum SkillAddType;
    switch (target) {
        case EnumTileType::City: return {Type_Fast, Type_Conqueror};
        case EnumTileType::Resource: return {Type_Fast, Type_Collector};
        case EnumTileType::Monster: return {Type_Fast, Type_Explorer};
        case EnumTileType::FieldMonster:
        case EnumTileType::WorldBoss:
        case EnumTileType::LargeMonster: return {Type_Fast, Type_Sweeper, Type_SpeedStaminaOnBoss};
        case EnumTileType::HeroComeMidBoss: return {Type_Fast, Type_Sweeper};
        case EnumTileType::NpcComing:
        case EnumTileType::ChristmasBoss:
        case EnumTileType::AlienDefendWall:
        case EnumTileType::AlienDefendCenter: return {Type_Fast, Type_ActivityAddSpeedMarch};
        default: return {Type_Fast};
    }
}

SkillParams NormalSkillsFor(const HeroMarchQuestion& question) {
    SkillParams inputs;
    for (const Ref<HeroCardInfo>& hero : question.Heroes) {
        if (!hero || !hero->Skill) continue;
        for (const Ref<NormalSkill>& skill : hero->Skill->GetNormalSkill()) {
            // Skills that can't be used or don't serve the question are left out here, so an empty
            // result means that the heroes add nothing.
            if (!skill->CanUsing() || !skill->IsSkillWorkForAny(question.Skills)) continue;
            SkillCalculateNeedParam& input = inputs.emplace_back(*skill, *hero);
            // The armband's extra is a fraction: 0.2 multiplies the rank effect by 1.2. It only
            // changes this input, not the skill.
            input.RankEffect *= 1 + hero->Skill->GetArmbandExtraEffectValue(*skill);
        }
    }
    return inputs;
}

}  // namespace

// Each effect expects its own kind of parameter: MarchNum_Add the soldier count, the others the
// march. With the wrong kind Heroes stays empty, and GetEffectValue then answers with nothing
// instead of failing.
HeroMarchQuestion::HeroMarchQuestion(HeroMarchEffect effect, const AbsBuffParam* param)
    : Skills(HeroMarchEffectMapConfig::GetSkillList(effect)) {
    if (effect == HeroMarchEffect::MarchNum_Add) {
        if (const auto* size = dynamic_cast<const MarchSoldierCount_BuffParam*>(param)) Heroes = size->HeroList;
        return;
    }
    const auto* march = dynamic_cast<const WorldMarchViewTime_BuffParam*>(param);
    if (!march) return;
    Heroes = march->HeroList;
    if (effect == HeroMarchEffect::MarchTime_ADD) Skills = {SkillAddType::Type_FastAdd};
    if (effect != HeroMarchEffect::MarchTime) return;
    // For the march time the target decides, so the list from the table is replaced.
    // MethodYuanSolider then adds Type_HelpMarch to whatever the target gave.
    Skills = SpeedSkillsTowards(march->TargetTileType);
    if (march->MarchMethod == EnumMarchMethodType::MethodYuanSolider) Skills.push_back(SkillAddType::Type_HelpMarch);
}

EffectValue HeroMarchQuestion::CalculatorEffectValue(const SkillParams& inputs) const {
    EffectValue sum;
    for (SkillAddType type : Skills) {
        const float value = HeroSkillCalculateSpec::GetSkillsActivatedEffectValue(inputs, type);
        // Each base value is cut to a whole number before it is added: 2.7 and 1.6 give 2 + 1 = 3,
        // not 4.
        if (HeroDynamicConfig::GetSkillAddRuler(type) == SkillAddRuler::SkillAddRuler_Base_Value)
            sum.LongValue += Truncate64(value);
        else
            sum.DoubleValue += value;
    }
    return sum;
}

void HeroMarchEffectProvider::OnLoaded() { Systems().BuffComputation()->HeroMarchProvider = this; }

void HeroMarchEffectProvider::OnUnloaded() {
    // The effect system may already be gone at this point, hence the check. If it is there, it
    // must not keep a pointer to this provider.
    if (const Ptr<BuffComputationSystem> effects = Systems().BuffComputation()) effects->HeroMarchProvider = nullptr;
}

EffectValue HeroMarchEffectProvider::GetEffectValue(HeroMarchEffect effect, const AbsBuffParam* param) {
    if (!param || HeroSources::Switches().TowerDefence_HideHeroSwitch) return {};
    const HeroMarchQuestion question(effect, param);
    const SkillParams inputs = NormalSkillsFor(question);
    if (inputs.empty()) return {};
    if (effect == HeroMarchEffect::MarchTime_ADD)  // seconds off the march
        return EffectValue(HeroSkillCalculateSpec::GetSkills_AddValue(inputs, SkillAddType::Type_FastAdd, 0));
    if (effect != HeroMarchEffect::MarchTime) return question.CalculatorEffectValue(inputs);
    float faster = 0;  // a fraction, whatever CalculatorEffectValue would make of these skills
    // Added as floats on purpose: as a base value, 0.15 would be cut to 0.
    for (SkillAddType type : question.Skills)
        faster += HeroSkillCalculateSpec::GetSkillsActivatedEffectValue(inputs, type);
    return EffectValue(faster);
}
