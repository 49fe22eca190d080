#pragma once
// Research. There are two versions of the tree, of which the new one is used (ScienceRootCfg).

#include "config/ConfigTable.h"

// A research.
struct ScienceConfigLine {
    int32_t Id = 0;
    std::string_view Name;
    std::string_view Description;
    std::string_view Icon;
    std::string_view Position;      // position in its group of precision research: row;column
    std::string_view Relation;      // the researches that its lines lead to: row;column|row;column
    int32_t Show = 0;               // 1: the value is a percentage
    Information Upgradeinfotitle;   // the text id SciUpEffKey means a percentage without text
    std::string_view Pre_Class_Id;  // classes that must be researched first: a|b
    int32_t Pre_Class_P = 0;        // the required percentage of those classes

    static constexpr int32_t SciUpEffKey = -9999;
    static constexpr int32_t SciUpEffKeyFValueFactor = 100;  // the factor with which such percentages are stored
};
COLUMNS(ScienceConfig, ScienceConfigLine, Id, Name, Description, Icon, Position, Relation, Show, Upgradeinfotitle,
        Pre_Class_Id, Pre_Class_P)
struct ScienceConfig : ConfigTable<ScienceConfigColumns> {};

// A class of researches.
struct Science_RootConfigLine {
    int32_t Id = 0;
    int32_t Tab = 0;            // 1 common research, 3 precision research; 2 isn't used at present
    std::string_view Base_Id;   // its researches: a|b
    int32_t Lv = 0;             // its stage
    int32_t Type = 0;           // decides its name, icon and kind of points
    int32_t Building_Lv = 0;    // the institute's level that unlocks it
    std::string_view Final_Id;  // additional researches, listed separately: a|b
    int32_t Pre = 0;            // the class that must be finished first
};
COLUMNS(Science_RootConfig, Science_RootConfigLine, Id, Tab, Base_Id, Lv, Type, Building_Lv, Final_Id, Pre)
struct Science_RootConfig : ConfigTable<Science_RootConfigColumns> {};
SAME_COLUMNS(Science_Root_NewConfig, Science_RootConfig)
struct Science_Root_NewConfig : ConfigTable<Science_Root_NewConfigColumns> {};

// The effect of a stage.
struct Science_Root_EffectConfigLine {
    int32_t Id = 0;
    int32_t Lv = 0;         // the stage
    int32_t Effect_Id = 0;  // GameEffect
    int32_t Effect_Value = 0;
    int32_t Show = 0;        // 1: the value is a percentage
    int32_t Need_Light = 0;  // classes that must be finished; 0: all
};
COLUMNS(Science_Root_EffectConfig, Science_Root_EffectConfigLine, Id, Lv, Effect_Id, Effect_Value, Show, Need_Light)
struct Science_Root_EffectConfig : ConfigTable<Science_Root_EffectConfigColumns> {};
SAME_COLUMNS(Science_Root_Effect_NewConfig, Science_Root_EffectConfig)
struct Science_Root_Effect_NewConfig : ConfigTable<Science_Root_Effect_NewConfigColumns> {};
