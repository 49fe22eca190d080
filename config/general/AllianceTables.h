#pragma once
// Alliances: science, tasks, permissions and territory.

#include "config/ConfigTable.h"
#include "engine/math/Vector.h"

// A research of the alliance.
struct Alliance_ScienceConfigLine {
    int32_t Id = 0;
    int32_t Tab = 0;  // AllianceScienceType
    std::string_view Name;
    std::string_view Description;
    std::string_view Icon;
    std::string_view Position;     // row;column
    std::string_view Relation;     // the researches that its lines lead to: row;column|row;column
    int32_t Show = 0;              // how values are shown: 1 "5%", 2 "5X5"
    int32_t Ass = 0;               // shown from this AllianceScienceSwitchVersion on
    std::string_view Information;  // level,value,unit|level,value,unit; unit 0 is "%"
    std::string_view Need;         // required researches with their levels: science:level|science:level
};
COLUMNS(Alliance_ScienceConfig, Alliance_ScienceConfigLine, Id, Tab, Name, Description, Icon, Position, Relation, Show,
        Ass, Information, Need)
struct Alliance_ScienceConfig : ConfigTable<Alliance_ScienceConfigColumns> {};

// A tab of the science tree.
struct Alliance_Science_TypeConfigLine {
    int32_t Id = 0;
    std::string_view Desc;
    std::string_view Science;  // ids of Alliance_ScienceConfig: a;b
};
COLUMNS(Alliance_Science_TypeConfig, Alliance_Science_TypeConfigLine, Id, Desc, Science)
struct Alliance_Science_TypeConfig : ConfigTable<Alliance_Science_TypeConfigColumns> {};

// Names of the former alliance researches, for old entries of the alliance's log.
struct AlliancescienceConfigLine {
    int32_t Id = 0;
    int32_t Name = 0;
};
COLUMNS(AlliancescienceConfig, AlliancescienceConfigLine, Id, Name)
struct AlliancescienceConfig : ConfigTable<AlliancescienceConfigColumns> {};

// A task of a member for his alliance.
struct Alliance_TaskConfigLine {
    int32_t Id = 0;
    int32_t Name = 0;
    int32_t Desc = 0;
    int32_t Gotype = 0;  // kind of jump to the place where it is done
    int32_t Go = 0;      // where to, by kind of jump
    std::string_view Icon;
    int32_t Unlock_Lv = 0;  // of the alliance
    // Rewards: points, and the alliance's supplies and research parts.
    int32_t Point = 0;
    int32_t Supplies = 0;
    int32_t Science_Parts = 0;
};
COLUMNS(Alliance_TaskConfig, Alliance_TaskConfigLine, Id, Name, Desc, Gotype, Go, Icon, Unlock_Lv, Point, Supplies,
        Science_Parts)
struct Alliance_TaskConfig : ConfigTable<Alliance_TaskConfigColumns> {};

// A task for all members together, otherwise like the one above.
struct Alliance_Task_ForallConfigLine {
    int32_t Id = 0;
    int32_t Unlock_Lv = 0;  // of the alliance
    int32_t Name = 0;
    int32_t Desc = 0;
    int32_t Point = 0;
    int32_t Gotype = 0;
    int32_t Go = 0;
    std::string_view Icon;
    int32_t Supplies = 0;
    int32_t Science_Parts = 0;
    int32_t Type = 0;  // isn't used
};
COLUMNS(Alliance_Task_ForallConfig, Alliance_Task_ForallConfigLine, Id, Unlock_Lv, Name, Desc, Point, Gotype, Go, Icon,
        Supplies, Science_Parts, Type)
struct Alliance_Task_ForallConfig : ConfigTable<Alliance_Task_ForallConfigColumns> {};

// A kind of the alliance's treasure chests.
struct Alliance_Treasure_BoxConfigLine {
    int32_t Id = 0;
    int32_t Name = 0;
    int32_t Quality = 0;
    std::vector<int32_t> Color;  // red, green, blue, each up to 255

    ::Color ColorObj() const {
        return Color.size() == 3 ? ::Color{Color[0] / 255.0f, Color[1] / 255.0f, Color[2] / 255.0f} : ::Color();
    }
};
COLUMNS(Alliance_Treasure_BoxConfig, Alliance_Treasure_BoxConfigLine, Id, Name, Quality, Color)
struct Alliance_Treasure_BoxConfig : ConfigTable<Alliance_Treasure_BoxConfigColumns> {};

// A permission. Each rank has two flags, such as "1|0": the leader can change it | the rank has it from the start.
struct Rank_NewConfigLine {
    int32_t Id = 0;
    std::string_view L;  // the leader
    std::string_view R4;
    std::string_view R3;
    std::string_view R2;
    std::string_view R1;
};
COLUMNS(Rank_NewConfig, Rank_NewConfigLine, Id, L, R4, R3, R2, R1)
struct Rank_NewConfig : ConfigTable<Rank_NewConfigColumns> {};

// The requirements of a fortress, if the server doesn't send them.
struct TerritoryConfigLine {
    int32_t Id = 0;
    int32_t Condition1 = 0;  // members that the alliance must have
    int32_t Condition2 = 0;  // its power
};
COLUMNS(TerritoryConfig, TerritoryConfigLine, Id, Condition1, Condition2)
struct TerritoryConfig : ConfigTable<TerritoryConfigColumns> {};

// What a part of the territory brings to the alliance's members.
struct Territory_EffectConfigLine {
    int32_t Id = 0;
    std::string_view K1;  // effects: a;b
    std::string_view K2;  // their value; for a mine a share for each of its levels: 0.1,0.15
    std::string_view Icon;
    std::string_view Description;
    std::string_view Title;
};
COLUMNS(Territory_EffectConfig, Territory_EffectConfigLine, Id, K1, K2, Icon, Description, Title)
struct Territory_EffectConfig : ConfigTable<Territory_EffectConfigColumns> {};
