#pragma once
// The player's buffs in a battle: his heroes' passive skills and armbands, research, the robot and events. They are
// first collected by source, then applied to the battle.

#include <map>

#include "battle/combat/BattleContainer.h"
#include "battle/combat/RTSCfgFile.h"
#include "scene/properties/collections/KeyValueProperty.h"

class HeroCardInfo;
enum class SkillAddType : int32_t;

enum class EnumRTSBuffSourceType {
    PASSIVE_SKILL_TYPE,
    UP_HERO_TYPE,      // heroes whom the strike-backs favour
    CITY_EXTEND_TYPE,  // research
    ARM_BAND_TYPE,
    CRAZY_ROBOT_TYPE,
    Enemy_Battle_Strategy,
    Maze_Battle_Type
};
enum class EnumBattleBuffType {
    RTSBUFFType_Defender_HP,  // factors
    RTSBUFFType_Defender_Attack,
    // Fractions by which the robot strengthens a skill of his heroes:
    RTSBUFFType_Robot_Buff_For_HuoShen,     // Vulcan missiles
    RTSBUFFType_Robot_Buff_For_LianFa,      // running fire
    RTSBUFFType_Robot_Buff_For_YiLiaoBao,   // first aid
    RTSBUFFType_Robot_Buff_For_KuaiSuSheJi  // rapid fire
};

class BattleBuffContainer : public BattleContainer {
public:
    using Buffs = std::map<EnumRTSBuffSourceType, std::vector<RTSBuffData>>;

    KeyValueProperty<EnumBattleBuffType, float> DefenderBuffs;  // and those from the player's robot
    KeyValueProperty<int32_t, float> DefendersLifeRatio;        // buildings' health after earlier fights, by their ids

    Buffs CalculationAllBuffValues();                                                 // of all who attack
    void CalculationAllBuffValues(Buffs& buffs, Ptr<HeroCardInfo> hero) const;        // adds those of one hero
    static std::map<SkillAddType, float> GenerateBuffBuffValues(const Buffs& buffs);  // as fractions
    void SetBuffValuesToBattle(const Buffs& buffs);                                   // in place of the earlier ones
    float GetBuffValueBySkillType(SkillAddType type) const;  // the sum of the last collection, in percent

    void ClearOnExiting() override;

private:
    void Apply(const RTSBuffData& buff);

    std::map<int32_t, float> mBuffSums;
};

namespace CurrentBattle {
// Fractions: GenerateBuffBuffValues of CalculationAllBuffValues. Empty without the battles' layer.
std::map<SkillAddType, float> BuffValuesOf(const HeroCardInfo& hero);
}  // namespace CurrentBattle
