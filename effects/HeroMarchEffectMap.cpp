/*
 * Builds one table from march effects to the skill types that feed them, and answers lookups from
 * it. BuildMap runs once, at the first lookup, and fills the attack, defence and hp lists for each
 * of the four kinds of troops, which differ only in that kind's own skills. The effect for the
 * number of marches is added on its own. Lookups return references to static lists that don't
 * change after that, so callers may keep them.
 */
#include "effects/HeroMarchEffectMap.h"

#include <map>

namespace {

using enum SkillAddType;
using SkillMap = std::map<HeroMarchEffect, std::vector<SkillAddType>>;

// The skills for one kind of troops alone.
struct OwnSkills {
    // The master skill goes into all three lists of its kind, the other three into one list each.
    SkillAddType attack, defence, hp, master;
};
// A row's position is the offset that BuildMap adds to the foot effect, so moving a row would give
// its skills to another kind of troops.
constexpr OwnSkills kinds[] = {  // foot, ride, bow, car: as the effects count them
    {Type_InfAttackImprove, Type_InfDefenceImprove, Type_InfHpImprove, Type_InfMaster},
    {Type_CavAttackImprove, Type_CavDefenceImprove, Type_CavHpImprove, Type_CavMaster},
    {Type_ArcAttackImprove, Type_ArcDefenceImprove, Type_ArcHpImprove, Type_ArcMaster},
    {Type_CatAttackImprove, Type_CatDefenceImprove, Type_CatHpImprove, Type_CatMaster}};

SkillMap BuildMap() {
    SkillMap map;
    for (int32_t kind = 0; kind < std::ssize(kinds); ++kind) {
        const OwnSkills& own = kinds[kind];
        // Relies on the effects of the four kinds having consecutive values, foot first. For kind
        // 2, Mass_FootArmyAtk plus 2 is the key whose list gets Type_ArcAttackImprove. The
        // declared reference type matters: a copy would be filled and lost, leaving the map's
        // entry empty.
        auto listOf = [&](HeroMarchEffect ofFoot) -> std::vector<SkillAddType>& {
            return map[static_cast<HeroMarchEffect>(static_cast<int32_t>(ofFoot) + kind)];
        };
        // All skills here except `own` count for every kind of troops, whatever their names say.
        // clang-format off
        listOf(HeroMarchEffect::Mass_FootArmyAtk) = {
            Type_AttackDeclare, own.attack, Type_AllAttackImprove, Type_AllImproveDeclare, Type_AllImprove,
            Type_AttackImproveSuperioritySpeciallyOnAttack, own.master, Type_HitHeroes, Type_CrosskingFightImprove,
            Type_CrosskingAttImprove, Type_ReduceSoldierImproveAttOnAtt, Type_ImproveAttWithTurn,
            Type_EnemyAllDepressOnAttack, Type_AtkImproveSpecialLevelInf, Type_AttImproveByTroopsAlive,
            Type_DamageImproveByLevelGap, Type_AtkCavalrySpecialLevelInf, Type_AtkArcSpecialLevelInf,
            Type_AllImproveSpecialCav};
        listOf(HeroMarchEffect::Mass_FootArmyDef) = {
            Type_DefenceDeclare, own.defence, Type_AllDefenceImprove, Type_AllImproveDeclare, Type_AllImprove,
            own.master, Type_CrosskingFightImprove, Type_CrosskingDefImproveOnAttack,
            Type_ReduceSoldierImproveDefOnAtt, Type_DefImproveSpecialLevelInf, Type_DefCavalrySpecialLevelInf,
            Type_DefArcSpecialLevelInf, Type_DefenseTogether, Type_AllImproveSpecialCav};
        listOf(HeroMarchEffect::Mass_FootArmyHp) = {
            Type_HpDeclare, own.hp, Type_AllHpImprove, Type_AllImproveDeclare, Type_AllImprove, own.master,
            Type_CrosskingFightImprove, Type_CrosskingHpImproveOnAttack, Type_ReduceSoldierImproveHpOnAtt,
            Type_HpImproveSpecialLevelInf, Type_HpCavalrySpecialLevelInf, Type_HpArcSpecialLevelInf,
            Type_AllImproveSpecialCav};
        // clang-format on
    }
    // Not tied to a kind of troops, so it is set once, after the loop.
    map[HeroMarchEffect::MarchNum_Add] = {Type_NumOfMarch};
    return map;
}

}  // namespace

const std::vector<SkillAddType>& HeroMarchEffectMapConfig::GetSkillList(HeroMarchEffect effect) {
    static const SkillMap map = BuildMap();
    static const std::vector<SkillAddType> none;
    auto found = map.find(effect);
    return found == map.end() ? none : found->second;
}
