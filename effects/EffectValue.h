#pragma once
// An amount that an effect adds to a rule value, with its sources.

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "config/ConfigEnums.h"
#include "config/types/GameEffect.h"
#include "config/types/SkillClassType.h"

// How an amount merges into a rule value.
enum class CalculationType {
    None = 0,
    Add = 1,  // after the value was rounded up
    Subtract = 2,
    Multiply = 3,  // a percentage: the value times (1 + total)
    Devided = 4,   // a percentage: the value divided by (1 + total)
    Max = 5,
    Min = 6,
    InsideAdd = 7,    // before the multipliers
    MultiplySub = 8,  // a fraction: the value times (1 - total), never below 0
    Customize = 9,    // for formulas of their own
};
ENUM_NAMES(CalculationType, None, Add, Subtract, Multiply, Devided, Max, Min, InsideAdd, MultiplySub, Customize)

enum class EffectCategory {
    kNull = 0,
    kGameEffect = 1,
    kOfficeEffect = 2,
    kGarrisonEffect = 3,  // skills of heroes who guard an area
    kBuildLevelEffect = 4,
    kFunBuildEffect = 5,
    kHeroMarchEffect = 6,
};

// What a building's level brings, by the numbers of Building_Level_EffectConfig. Live tables may have rows, ours has
// none. A number may mean something else in GameEffect. AttributeEffectMapper.cpp says what it raises ("B1824").
NAMED_ENUM(BuildLevelEffect, IDLE = 0, ARMY_ATK = 6, ARMY_DEF = 7, ARMY_HP = 5, ARMY_ADH = 1824, IN_ATK = 1011,
           IN_DEF = 1031, IN_HP = 1041, IN_ADH = 2021, CAV_ATK = 1013, CAV_DEF = 1033, CAV_HP = 1043, CAV_ADH = 2022,
           ARC_ATK = 1015, ARC_DEF = 1035, ARC_HP = 1045, ARC_ADH = 2023, CAT_ATK = 1017, CAT_DEF = 1037, CAT_HP = 1047,
           CAT_ADH = 2024, DEC_ATK = 2037, TRAP_ATK = 1741, SCIENCE_RESEARCH = 69, MARCH_QUEUE_COUNT = 55,
           SPECIAL_108056_ADH = 2117, SPECIAL_108156_ADH = 2118, SPECIAL_108256_ADH = 2119, SPECIAL_108356_ADH = 2120,
           ADD_REINFORCE_NUM = 2121, ADD_AIR_FORCE_POINT = 2122, ADD_AIR_FORCE_CHANCE = 2123, ADD_AIR_FORCE_CRIT = 2124,
           ADD_FORMATION = 2125, WORLD_MARCH_SOLDIER = 56, WORLD_YUAN_EFFECT = 58, ALLIANCE_MUSTER_SPEED = 75,
           ALLIANCE_HELP_TIME = 142, BATTLE_TROOPS_NUM = 144, SCIENCE_REDUCE_COST = 1717, MASS_NUM_UP = 1815,
           SCIENCE_NEED_POINT_BUILDING = 1943, SCIENCE_NEED_POINT_FIGHT = 1944, HELP_ARMY_ALL_BUFF = 2030,
           MASS_ALL = 2040, FACTORY_LEVEL_1 = 2041, FACTORY_LEVEL_2 = 2042, FACTORY_LEVEL_3 = 2043,
           TRAP_ATTACK_ADD = 1692, DEFENDE_ARMY_ATTRIBUTES = 1857, SCOUT_SKIN_EFFECT = 2281,
           SCOUT_ROBOT_AND_OFFICE_EFFECT = 2282, SCOUT_ARMY_HEIGHTEN_AND_TROOP_DESIGN_EFFECT = 2283,
           RTS_CAVALRY_HERO_ADD_HP = 2284, RTS_ARCHER_HERO_ADD_DAMAGE = 2285, RTS_INFANTRY_CAT_HERO_ADD_HP = 2286,
           FIGHT_CAVALRY_ATTRIBUTES = 2288, FIGHT_ARCHER_ATTRIBUTES = 2289, FIGHT_INFANTRY_CAR_ATTRIBUTES = 2290,
           STRENGTHEN_FIGHT_CAVALRY_ATTRIBUTES = 2291, STRENGTHEN_FIGHT_ARCHER_ATTRIBUTES = 2292,
           STRENGTHEN_FIGHT_INFANTRY_CAR_ATTRIBUTES = 2293, MASS_BUFF_UP = 2052)

NAMED_ENUM(FunBuildEffect, MIN = 0, HOSPITAL_ADD = 1, FORCE_TRAIN_SPEED = 2, TRAP_TRAIN_SPEED = 3,
           BARRACK_TRAIN_COUNT = 4, ALLIANCETRADE_MAX_EFFECT = 5, ALLIANCETRADE_RATE_EFFECT = 6,
           RES_OUTPUT_ADD_RATE_WITH_ITEM = 7, MAX = 8)

NAMED_ENUM(HeroMarchEffect, MIN = 0, MarchTime = 1, MarchTime_ADD = 2, Mass_FootArmyAtk = 3, Mass_RideArmyAtk = 4,
           Mass_BowArmyAtk = 5, Mass_CarArmyAtk = 6, Mass_FootArmyDef = 7, Mass_RideArmyDef = 8, Mass_BowArmyDef = 9,
           Mass_CarArmyDef = 10, Mass_FootArmyHp = 11, Mass_RideArmyHp = 12, Mass_BowArmyHp = 13, Mass_CarArmyHp = 14,
           MarchNum_Add = 15, MAX = 16)

// Which system granted a game effect. The server sends the number ("ca"), and only lists for developers show it: no
// amount depends on it. Ours sends few of them.
enum class GESourceType {
    None = 0,
    INIT = 1,
    SCIENCE = 2,
    SCIENCE_ROOT = 3,
    VIP = 4,
    STATUS = 5,
    ARMY_HEIGTHEN = 6,
    CRAZY_ROBOT = 7,
    ALLIANCE_SCIENCE = 8,
    AIRFORCE_EQUIP = 9,
    ALADDIN = 10,
    BUILDING = 11,
    HERO_SPECIALZED_SKILL = 12,
    KINGDOM_POSITION = 13,
    MONTH_CARD = 14,
    NEW_WORLD_EFFECT = 15,
    OLD_ROBOT = 16,
    PRIVILEGE_PACK = 17,
    PROFESSION = 18,
    STRONGHOLD = 19,
    TERRITORY = 20,
    TIMESPACE = 21,
    TRAIN_GIFT = 22,
    WORLD_EFFECT = 23,
    LORD_TALENT_EFFECT = 24,
    KING_BLESSING_EFFECT = 25,
    BUILDING_LEVEL = 26,
    MILITARY_DEFEND = 27,
    HERO_WEAPON = 28,
    FOUR_KINGDOMS = 29,
    BORDER_PERMANENT = 30,
    TROOP_DESIGN = 31,
    HERO_OFFICE = 32,
    CHRISTMAS_COLLECT = 33,
    Christmas2020Privilege = 34,
    HERO_OFFICER = 100,
    HERO_GARRISON = 101,
    FUNBUILD_UP = 103,
    HERO_MARCH = 104,
};

// One contribution to an amount, for displays and debugging. Only the fields of its category count.
struct EffectSource {
    EffectCategory Category = EffectCategory::kNull;
    GESourceType SourceType = GESourceType::None;
    ::GameEffect GameEffect{};
    ::OfficeEffect OfficeEffect{};
    EnumHeroGuradArea GardArea{};
    ::SkillAddType SkillAddType{};
    ::BuildLevelEffect BuildLevelEffect{};
    ::FunBuildEffect FunBuildEffect{};
    ::HeroMarchEffect HeroMarchEffect{};
    std::string CustomDesc;  // replaces the description
    double DoubleValue = 0;
    int64_t LongValue = 0;
    CalculationType CalculType = CalculationType::None;
    int32_t ContainerIndex = 0;  // which of the attribute's effects it is (AttributeEffectMapper.cpp)

    bool operator==(const EffectSource&) const = default;
    bool IsZero() const;
    std::string GetSourceDesc() const;
    static const char* GetDebugSourceName(GESourceType type);
};

// The amount is the sum of both parts; producers may fill either. Copies share one list of sources, which exists only
// while BuffComputationSystem::IsShowBuffResource is set.
struct EffectValue {
    static constexpr int64_t INVALID_EFFECT_VALUE = -999999999;
    static constexpr double SLG_MIN_FLT_VALUE = 0.0001f;  // at or below it an amount counts as absent

    CalculationType Type = CalculationType::None;
    double DoubleValue = 0;
    int64_t LongValue = 0;

    EffectValue() = default;
    explicit EffectValue(double value) : DoubleValue(value) {}
    static EffectValue InvalidValue();  // nobody calls it yet

    bool IsInValid() const { return LongValue == INVALID_EFFECT_VALUE; }
    bool IsZero() const;
    bool IsPercent() const { return Type == CalculationType::Multiply || Type == CalculationType::Devided; }
    float FloatValue() const { return static_cast<float>(DoubleValue); }
    double GetSumValue_Double() const { return DoubleValue + static_cast<double>(LongValue); }
    int64_t GetSumValue_Long() const;
    std::string ToString() const;

    // The operators don't keep the calculation type.
    EffectValue operator+(const EffectValue& b) const;
    EffectValue operator-(const EffectValue& b) const;
    EffectValue operator*(const EffectValue& b) const;  // 0 counts as 1; the two parts are multiplied separately
    bool operator==(const EffectValue& b) const { return LongValue == b.LongValue && DoubleValue == b.DoubleValue; }

    const std::vector<EffectSource>& GetEffectSource() const&;
    std::vector<EffectSource> GetEffectSource() && { return std::as_const(*this).GetEffectSource(); }
    void AddEffectSource(EffectSource source);
    void MergeEffectSource(const EffectValue& other);
    void RemoveEffectSource(const EffectValue& other);  // one equal source for each of the other's

private:
    std::shared_ptr<std::vector<EffectSource>> mSources;
};
