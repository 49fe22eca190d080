#pragma once
// Troops: their kinds, training, promotion, strengthening and weapons.

#include "config/ConfigEnums.h"
#include "config/ConfigTable.h"
#include "config/types/GameEffect.h"

// A kind of troops. Id / 100 is its line.
struct ArmsConfigLine {
    int32_t Id = 0;
    std::string_view Name;
    std::string_view Description;
    int32_t Level = 0;
    int32_t Arm = 0;          // ArmyType
    std::string_view Icon;    // base name of the picture in the unlock view
    std::string_view Damage;  // troops that it hits, ids of Armyrestraint: restraint;value|restraint;value
    int32_t Speed = 0;
    int32_t Upkeep = 0;        // of a soldier
    float Power = 0;           // of a soldier
    std::string_view Counter;  // troops that it counters: restraint|restraint
    int32_t Extend_Id = 0;     // above 0: uses the icons and the lock of this kind, unless it is a Christmas army
    int32_t Special_Train_Skill = 0;  // above 0 for special-trained troops
    std::string_view Arm_Skill;       // ids of Special_Train_SkillConfig: 1|2

    // Event troops.
    bool IsChristmas2018Army() const;
    bool IsChristmas2019Army() const;
    bool IsChristmas2020Army() const;
    bool IsChristmasArmy() const { return IsChristmas2018Army() || IsChristmas2019Army() || IsChristmas2020Army(); }
    bool IsLinkageArmy() const;
    bool IsSpec11Army() const;          // also true for linkage armies
    int32_t GetSpecialSortKey() const;  // 0 for all others

    std::string getIcon() const;
    std::string GetHeadIcon() const { return getIcon() + "_small"; }
};
COLUMNS(ArmsConfig, ArmsConfigLine, Id, Name, Description, Level, Arm, Icon, Damage, Speed, Upkeep, Power, Counter,
        Extend_Id, Special_Train_Skill, Arm_Skill)
struct ArmsConfig : ConfigTable<ArmsConfigColumns> {};

// The cost of promoting one soldier to the next level.
struct SoldierpromotionConfigLine {
    int32_t Id = 0;    // the kind of troops
    int32_t Time = 0;  // seconds
    int32_t Food = 0;
    int32_t Wood = 0;
    int32_t Iron = 0;
    int32_t Stone = 0;
    int32_t Scroll = 0;  // promotion scrolls
};
COLUMNS(SoldierpromotionConfig, SoldierpromotionConfigLine, Id, Time, Food, Wood, Iron, Stone, Scroll)
struct SoldierpromotionConfig : ConfigTable<SoldierpromotionConfigColumns> {};

// The special trainings for a kind of troops.
struct Special_Train_ArmsConfigLine {
    int32_t Id = 0;
    std::string_view Goods;  // for each of Special_Arm_Id item;count|item;count
    std::vector<int32_t> Special_Arm_Id;
};
COLUMNS(Special_Train_ArmsConfig, Special_Train_ArmsConfigLine, Id, Goods, Special_Arm_Id)
struct Special_Train_ArmsConfig : ConfigTable<Special_Train_ArmsConfigColumns> {};

// A special training or skill of troops.
struct Special_Train_SkillConfigLine {
    int32_t Id = 0;
    int32_t Goods = 0;  // the item that trains it, or 0
    std::string_view Icon;
    int32_t Name = 0;  // localization key
    int32_t Desc = 0;  // localization key
};
COLUMNS(Special_Train_SkillConfig, Special_Train_SkillConfigLine, Id, Goods, Icon, Name, Desc)
struct Special_Train_SkillConfig : ConfigTable<Special_Train_SkillConfigColumns> {};

// A step of soldier strengthening.
struct Soldier_StrengthConfigLine {
    int32_t Id = 0;
    std::string_view Name;
    std::string_view Icon;
    int32_t Show = 0;  // 1: the value is a percentage
    Information Upgradeinfotitle;
    Information Upgradeinfotitlenew;  // shown instead while a switch is on; the same in our tables
    int32_t Description = 0;          // localization key
};
COLUMNS(Soldier_StrengthConfig, Soldier_StrengthConfigLine, Id, Name, Icon, Show, Upgradeinfotitle, Upgradeinfotitlenew,
        Description)
struct Soldier_StrengthConfig : ConfigTable<Soldier_StrengthConfigColumns> {};

// A kind of troop weapon.
struct UnitConfigLine {
    int32_t Id = 0;
    int32_t Part = 0;  // slot
    EnumTroopsWeaponType Arms_Type = EnumTroopsWeaponType();
    int32_t Color = 0;  // quality that it starts with
    GameEffect Base_Effect = GameEffect();
    float Base_Value = 0;  // times Unit_Ratio of its level
    std::string_view Name;
    std::string_view Icon;
};
COLUMNS(UnitConfig, UnitConfigLine, Id, Part, Arms_Type, Color, Base_Effect, Base_Value, Name, Icon)
struct UnitConfig : ConfigTable<UnitConfigColumns> {};

// A quality of troop weapons; row n is quality n.
struct Unit_DevelopConfigLine {
    int32_t Id = 0;
    int32_t Max_Level = 0;
    std::string_view Return_Item;   // what recycling gives back: item;count|item;count
    int32_t Suit_Effect_Ratio = 0;  // factor of the suit's bonus
};
COLUMNS(Unit_DevelopConfig, Unit_DevelopConfigLine, Id, Max_Level, Return_Item, Suit_Effect_Ratio)
struct Unit_DevelopConfig : ConfigTable<Unit_DevelopConfigColumns> {};

// A level of troop weapons; row n is level n.
struct Unit_UpgradeConfigLine {
    int32_t Id = 0;
    int32_t Unit_Ratio = 0;        // factor of Base_Value
    std::string_view Return_Item;  // item;count
};
COLUMNS(Unit_UpgradeConfig, Unit_UpgradeConfigLine, Id, Unit_Ratio, Return_Item)
struct Unit_UpgradeConfig : ConfigTable<Unit_UpgradeConfigColumns> {};

// The bonus for several weapons of one kind of troops.
struct SuitConfigLine {
    int32_t Id = 0;
    EnumTroopsWeaponType Arms_Type = EnumTroopsWeaponType();
    int32_t Num = 0;
    GameEffect Group_Effect = GameEffect();
    float Base_Value = 0;
};
COLUMNS(SuitConfig, SuitConfigLine, Id, Arms_Type, Num, Group_Effect, Base_Value)
struct SuitConfig : ConfigTable<SuitConfigColumns> {};

// A random effect that a troop weapon can carry.
struct Random_PoolConfigLine {
    int32_t Id = 0;
    int32_t Color = 0;   // EnumTroopsWeaponColor
    int32_t Effect = 0;  // GameEffect
    float Value_Min = 0;
    float Value_Max = 0;  // from this value on, it counts as the highest
};
COLUMNS(Random_PoolConfig, Random_PoolConfigLine, Id, Color, Effect, Value_Min, Value_Max)
struct Random_PoolConfig : ConfigTable<Random_PoolConfigColumns> {};

// An entry of the new soldier's manual. Lang isn't used.
struct New_Solider_ManualConfigLine {
    int32_t Id = 0;
    std::string_view Name;
    int32_t Type = 0;    // EnumManualCellType, the place that it opens
    int32_t Param1 = 0;  // parameter of that place
    std::string_view Pic;
    int32_t Recommend = 0;  // not 0 to show it as recommended
    std::string_view Lang;
};
COLUMNS(New_Solider_ManualConfig, New_Solider_ManualConfigLine, Id, Name, Type, Param1, Pic, Recommend, Lang)
struct New_Solider_ManualConfig : ConfigTable<New_Solider_ManualConfigColumns> {};

// A defence named in the texts of events. Only its name is used.
struct Military_Defend_InfoConfigLine {
    int32_t Id = 0;
    int32_t Name = 0;  // localization key
    int32_t Desc = 0;
    std::string_view Ani;
    int32_t Img = 0;
};
COLUMNS(Military_Defend_InfoConfig, Military_Defend_InfoConfigLine, Id, Name, Desc, Ani, Img)
struct Military_Defend_InfoConfig : ConfigTable<Military_Defend_InfoConfigColumns> {};
