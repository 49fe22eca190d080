/*
 * Gathers what strengthens the attacking heroes as lists of percentages, one list for each source,
 * and turns them into fractions. The collectors of the SOURCES table fill the lists through a
 * BuffCollector, which marks each entry with its hero. From there the lists go one of two ways:
 * SetBuffValuesToBattle clears the layer's earlier additions and adds the new ones, while
 * GenerateBuffBuffValues just sums them up by kind. Collecting for all attackers also refills
 * mBuffSums, from which GetBuffValueBySkillType answers, so that collection has to come before
 * such a question.
 */
#include "battle/combat/BattleBuffContainer.h"

#include "activities/battles/maze/MazeMapRTSController.h"
#include "activities/heroes/crazyrobot/CrazyRobots.h"
#include "app/KelSystemManager.h"
#include "battle/combat/BattleContainers.h"
#include "battle/combat/RTSCfgContainers.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/RTSMorale.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/modes/RTSEnemyBattleContainer.h"
#include "battle/modes/RTSStrikeBack.h"
#include "battle/units/config/RTSUnitClusterConfig.h"
#include "config/combat/BattleTables.h"
#include "config/types/ArmyType.h"
#include "config/types/GameEffect.h"
#include "engine/text/Parse.h"
#include "heroes/core/HeroListMgr.h"
#include "heroes/core/growth/HeroArmband.h"
#include "heroes/core/rules/HeroPowerSpec.h"
#include "heroes/core/rules/HeroRankSpec.h"
#include "heroes/core/skills/HeroSkill.h"
#include "heroes/core/skills/HeroSkillSpec.h"

namespace {

using BuffSource = EnumRTSBuffSourceType;
using Adds = SkillAddType;

// It holds references alone and is made anew for each source and hero. Thus a collector function
// can't write into the list of another source, and each entry carries the right UUID.
struct BuffCollector {
    const BattleMapPreparationData& battle;
    HeroCardInfo& hero;
    std::vector<RTSBuffData>& buffs;
    void Add(SkillAddType type, float value) { buffs.push_back({hero.UUID, static_cast<int32_t>(type), value}); }
};

void PassiveSkillBuffs(BuffCollector& collector) {  // all but the first skill, which the hero casts
    // The stage of the hero's rank serves as the level for all his passive skills, so they grow
    // together when he rises.
    const int32_t stage = HeroRankSpec::RankLevel2RankStage(collector.hero.RankLevel(), collector.hero.RankExp());
    const RefList<RTSSkill>& skills = collector.hero.Skill->GetRTSSkill();
    for (size_t i = 1; i < skills.size(); ++i)
        if (!skills[i]->IsLocked())
            collector.Add(skills[i]->Type,
                          RTSCfgContainers::Get().GetSkillValueByLevel(std::to_string(skills[i]->Id), stage));
}

// The 50 percent go in as one entry of the combined kind. Apply and AddToSums later split it into
// attack and health, 0.5 for each.
void UpHeroBuffs(BuffCollector& collector) {  // for heroes whom the strike-backs favour
    constexpr float percent = 50;
    if (collector.battle.GameType == EnumRTSGameType::RTS_JOINT_ATTACK && RTSStrikeBack::IsUpHero(collector.hero.Id))
        collector.Add(Adds::Type_RTS_AttackHp_Add, percent);
}

// The lookup takes nothing of the hero but his army type. One entry is added for each pair it
// returns.
void CityBuffs(BuffCollector& collector) {
    for (const auto& [type, value] : RTSBattleLayer::GetBuffByArmyType(collector.hero.RtsAttr().ArmType))
        collector.Add(type, value);
}

void ArmbandBuffs(BuffCollector& collector) {
    if (collector.hero.ArmbandData)
        collector.Add(Adds::Type_RTS_AttackHp_Add, HeroArmbandSpec::SkillPercent(collector.hero.ArmbandData));
}

// Which of the weapon's effects help one army type. None_Effect marks a side without a bonus, and
// RobotWeaponBuffs must not look it up.
struct RobotWeapon {
    ArmyType army;
    GameEffect life, attack;
};
// For two kinds of troops there is only one effect.
constexpr RobotWeapon ROBOT_WEAPON[] = {
    {ArmyType::ARM_INFANTRY, GameEffect::CRAZY_ROBOT_WEAPON_RTS_INFANTRY_HP_ADD,
     GameEffect::CRAZY_ROBOT_WEAPON_RTS_INFANTRY_DAMAGE_ADD},
    {ArmyType::ARM_CAVALRY, GameEffect::None_Effect, GameEffect::CRAZY_ROBOT_WEAPON_RTS_CAVALRY_DAMAGE_ADD},
    {ArmyType::ARM_ARCHER, GameEffect::CRAZY_ROBOT_WEAPON_RTS_ARCHER_HP_ADD, GameEffect::None_Effect},
    {ArmyType::ARM_BATTERING, GameEffect::CRAZY_ROBOT_WEAPON_RTS_CAR_HP_ADD,
     GameEffect::CRAZY_ROBOT_WEAPON_RTS_CAR_DAMAGE_ADD},
};

void RobotSkillBuffs(BuffCollector& collector, const CrazyRobot::CrazyRobotModel& robot) {
    for (const std::string& skill : robot.Rs) {  // these have no ranks: their first level counts
        // The number serves to find the skill's row and kind, but the value is looked up by the
        // text itself. Ids without a row in the config are skipped.
        const int32_t id = NumberOrZero(skill);
        if (RtsskillstestConfig::GetDataById(id))
            collector.Add(HeroSkillSpec::SkillId2SkillAddType(id),
                          RTSCfgContainers::Get().GetSkillValueByLevel(skill, /*level=*/1));
    }
}

void RobotWeaponBuffs(BuffCollector& collector, const CrazyRobot::CrazyRobotWeaponModel& weapon) {
    const auto value = [&](GameEffect effect) {
        return effect == GameEffect::None_Effect ? 0 : weapon.GetEffectValue(effect);
    };
    // Attack starts with the bonus for all troops, to which the one for the hero's army type is
    // added; health has no such general part. With 5 for all and 10 for infantry, an infantry hero
    // gets a single entry of 15.
    float life = 0, attack = value(GameEffect::CRAZY_ROBOT_RTS_ALL_ADD_DAMAGE);
    for (const RobotWeapon& row : ROBOT_WEAPON)
        if (row.army == collector.hero.RtsAttr().ArmType) {
            life += value(row.life);
            attack += value(row.attack);
        }
    // Sums of zero leave no entry, as with a cavalry hero's health, for which the table has no
    // effect.
    if (life > 0) collector.Add(Adds::Type_RTS_Hp_Add, life);
    if (attack > 0) collector.Add(Adds::Type_RTS_Attack_Add, attack);
}

void RobotBuffs(BuffCollector& collector) {
    const Ref<CrazyRobot::CrazyRobotModel> robot = CrazyRobot::GetRobot(collector.battle.CrazyrobotID);
    if (!robot) return;
    RobotSkillBuffs(collector, *robot);
    // The skills above count at any level of the robot, his weapon just at the highest one and if
    // he carries one.
    if (robot->IsMaxLv() && robot->CurrentWeaponInfo) RobotWeaponBuffs(collector, *robot->CurrentWeaponInfo);
}

// The value doesn't depend on the hero, so each attacker gets the same entry under his own UUID.
void StrategyBuffs(BuffCollector& collector) {
    if (const float value = RTSEnemyBattleContainer::GetStrategyValue(); value > 0)
        collector.Add(Adds::Type_RTS_Attack_Add, value);
}

void MazeBuffs(BuffCollector& collector) {
    if (collector.battle.GameType != EnumRTSGameType::RTS_Maze_Battle) return;
    const auto maze = Maze::MazeMapRTSController::OfActivity();
    if (!maze) return;
    if (const float attack = maze->GetAttackBuffValue(collector.hero); attack > 0)
        collector.Add(Adds::Type_RTS_Attack_Add, attack);
    if (const float life = maze->GetHpBuffValue(collector.hero); life > 0) collector.Add(Adds::Type_RTS_Hp_Add, life);
}

// A new source needs its enum value, a collector and a row here. Both loops of
// CalculationAllBuffValues follow this table.
constexpr struct {
    BuffSource source;
    void (*collect)(BuffCollector& collector);
} SOURCES[] = {
    {BuffSource::PASSIVE_SKILL_TYPE, PassiveSkillBuffs}, {BuffSource::UP_HERO_TYPE, UpHeroBuffs},
    {BuffSource::CITY_EXTEND_TYPE, CityBuffs},           {BuffSource::ARM_BAND_TYPE, ArmbandBuffs},
    {BuffSource::CRAZY_ROBOT_TYPE, RobotBuffs},          {BuffSource::Enemy_Battle_Strategy, StrategyBuffs},
    {BuffSource::Maze_Battle_Type, MazeBuffs},
};

// With each of these, the robot strengthens one skill of his heroes.
constexpr struct {
    // Links the kind of an entry with its key in DefenderBuffs. GenerateBuffBuffValues,
    // SetBuffValuesToBattle and Apply all go by these rows.
    SkillAddType adds;
    EnumBattleBuffType buff;
} ROBOT_SKILLS[] = {
    {Adds::Type_Robot_Buff_For_HuoShen, EnumBattleBuffType::RTSBUFFType_Robot_Buff_For_HuoShen},
    {Adds::Type_Robot_Buff_For_LianFa, EnumBattleBuffType::RTSBUFFType_Robot_Buff_For_LianFa},
    {Adds::Type_Robot_Buff_For_YiLiaoBao, EnumBattleBuffType::RTSBUFFType_Robot_Buff_For_YiLiaoBao},
    {Adds::Type_Robot_Buff_For_KuaiSuSheJi, EnumBattleBuffType::RTSBUFFType_Robot_Buff_For_KuaiSuSheJi},
};

// Some kinds raise attack or health, too, or both.
void AddToSums(std::map<SkillAddType, float>& sums, SkillAddType type, float value) {
    // The combined kind has no entry of its own in the map that GenerateBuffBuffValues prepares,
    // so it counts in the two general sums and isn't found below. Plain attack or health skips the
    // first two lines and is added at the end. Kinds without an entry, such as morale, are dropped
    // there.
    const bool raisesBoth = type == Adds::Type_RTS_AttackHp_Add;
    if (raisesBoth || type == Adds::Type_Robot_Attack) sums[Adds::Type_RTS_Attack_Add] += value;
    if (raisesBoth || type == Adds::Type_Robot_Hp) sums[Adds::Type_RTS_Hp_Add] += value;
    if (auto sum = sums.find(type); sum != sums.end()) sum->second += value;
}

}  // namespace

void BattleBuffContainer::CalculationAllBuffValues(Buffs& buffs, Ptr<HeroCardInfo> hero) const {
    for (const auto& row : SOURCES) buffs[row.source];  // an empty list for each, also without a hero
    // A hero without a passive skill gets no other buffs, either.
    if (!BattleLayer || !hero || !hero->Skill || hero->Skill->GetRTSSkillId().size() < 2) return;
    // The collectors append, so calls for several heroes can share one map. A second call for the
    // same hero would count his entries twice.
    for (const auto& row : SOURCES) {
        BuffCollector collector{BattleLayer->PreparationData(), *hero, buffs[row.source]};
        row.collect(collector);
    }
}

// Needs the layer with its unit configs. A group whose hero isn't found adds no values, since the
// other overload stops at a null hero.
BattleBuffContainer::Buffs BattleBuffContainer::CalculationAllBuffValues() {
    Buffs buffs;
    for (const Ref<RTSUnitClusterConfig>& group : BattleLayer->UnitConfigs->AttackerConfigs)
        if (group) CalculationAllBuffValues(buffs, OwnHeroes().GetHeroByUUID(group->CfgHeroUid));
    // The sums belong to this collection alone. They add up over all heroes and stay in percent:
    // 10 from each of two heroes gives 20.
    mBuffSums.clear();
    for (const auto& [source, list] : buffs)
        for (const RTSBuffData& buff : list) mBuffSums[buff.SkillType] += buff.BuffValue;
    return buffs;
}

std::map<SkillAddType, float> BattleBuffContainer::GenerateBuffBuffValues(const Buffs& buffs) {
    // The entries set to zero here decide which kinds can appear in the result, and let callers
    // read each of them even when no buff raised it.
    std::map<SkillAddType, float> values{{Adds::Type_RTS_Attack_Add, 0}, {Adds::Type_RTS_Hp_Add, 0}};
    for (const auto& row : ROBOT_SKILLS) values[row.adds] = 0;
    // The UUIDs play no part here. Lists of several heroes would be summed as if they were one
    // hero's.
    for (const auto& [source, list] : buffs)
        for (const RTSBuffData& buff : list)
            AddToSums(values, static_cast<SkillAddType>(buff.SkillType), buff.BuffValue / 100);
    return values;
}

void BattleBuffContainer::SetBuffValuesToBattle(const Buffs& buffs) {
    // The battle's view is created twice, and applies the buffs each time.
    BattleLayer->PassiveSkillAddition->ClearOnExiting();
    BattleLayer->CrazyRobotSkillAddition->ClearOnExiting();
    // DefenderBuffs also holds the defenders' own factors, so just the robot's keys are taken out
    // instead of clearing it all.
    for (const auto& row : ROBOT_SKILLS) DefenderBuffs.Remove(row.buff);

    for (const auto& [source, list] : buffs)
        for (const RTSBuffData& buff : list) Apply(buff);
}

// Most cases add to what is there, which is why SetBuffValuesToBattle clears first. Passive attack
// and health are kept by hero, the robot's as one number for all.
void BattleBuffContainer::Apply(const RTSBuffData& buff) {
    PassiveSkillAdditionContainer& passive = *BattleLayer->PassiveSkillAddition;
    CrazyRobotSkillAdditionContainer& robot = *BattleLayer->CrazyRobotSkillAddition;
    const SkillAddType type = static_cast<SkillAddType>(buff.SkillType);
    // Turns percent into a fraction, 15 into 0.15. The two kinds of morale growth use the raw
    // value instead.
    const float value = buff.BuffValue / 100;
    switch (type) {
        case Adds::Type_RTS_Morale_GrowUp:
            // The key is the kind, not the hero, so the growth from all heroes runs into one sum.
            passive.MoraleGrowUp.EnsureGetValue(type) += buff.BuffValue;  // points
            break;
        case Adds::Type_RTS_AttackHp_Add:
            passive.AttackAdd.EnsureGetValue(buff.HeroUuid) += value;
            passive.HpAdd.EnsureGetValue(buff.HeroUuid) += value;
            break;
        case Adds::Type_RTS_Attack_Add: passive.AttackAdd.EnsureGetValue(buff.HeroUuid) += value; break;
        case Adds::Type_RTS_Hp_Add: passive.HpAdd.EnsureGetValue(buff.HeroUuid) += value; break;
        // Each attacking hero adds the robot's bonuses again, and all troops get the sum.
        case Adds::Type_Robot_Attack: robot.AttackAdd += value; break;
        case Adds::Type_Robot_Hp: robot.HpAdd += value; break;
        case Adds::Type_Robot_MoraleGrowUp: robot.MoraleGrowUp += buff.BuffValue; break;  // also points
        // Handed on at once rather than summed here, unlike the other robot values.
        case Adds::Type_Robot_MoraleCutConsume: BattleLayer->BattleMapArrangement->Morale->SetCutMorale(value); break;
        default:
            for (const auto& row : ROBOT_SKILLS)
                if (row.adds == type) DefenderBuffs.Add(row.buff, value);  // of several, the first counts
    }
}

// Answers from the last collection over all attackers. A kind that didn't occur in it gives 0.
float BattleBuffContainer::GetBuffValueBySkillType(SkillAddType type) const {
    auto found = mBuffSums.find(static_cast<int32_t>(type));
    return found == mBuffSums.end() ? 0 : found->second;
}

void BattleBuffContainer::ClearOnExiting() {
    DefenderBuffs.Clear();
    DefendersLifeRatio.Clear();
}

// Works on a map of its own and calls the overload that leaves mBuffSums alone, so asking for one
// hero changes nothing in a running battle.
std::map<SkillAddType, float> CurrentBattle::BuffValuesOf(const HeroCardInfo& hero) {
    Ptr<RTSBattleLayer> layer = RTSBattleLayer::Find();
    if (!layer) return {};
    BattleBuffContainer::Buffs buffs;
    layer->Buffs->CalculationAllBuffValues(buffs, const_cast<HeroCardInfo*>(&hero));  // which only reads it
    return BattleBuffContainer::GenerateBuffBuffValues(buffs);
}
