#pragma once
// Research. The tree comes in two versions; a switch of the server says which one holds.

#include "config/ConfigTable.h"

struct ScienceConfigLine {
    int32_t Id = 0;
    std::string_view Name;
    std::string_view Description;
    std::string_view Icon;
    std::string_view Position;
    std::string_view Relation;
    int32_t Show = 0;
    Information Upgradeinfotitle;  // a text id of SciUpEffKey stands for a bare percentage
    std::string_view Pre_Class_Id;
    int32_t Pre_Class_P = 0;

    static constexpr int32_t SciUpEffKey = -9999;
    static constexpr int32_t SciUpEffKeyFValueFactor = 100;  // such a percentage is stored times this
};
COLUMNS(ScienceConfig, ScienceConfigLine, Id, Name, Description, Icon, Position, Relation, Show, Upgradeinfotitle,
        Pre_Class_Id, Pre_Class_P)
struct ScienceConfig : ConfigTable<ScienceConfigColumns> {};

struct Science_RootConfigLine {
    int32_t Id = 0;
    int32_t Tab = 0;
    std::string_view Base_Id;
    int32_t Lv = 0;
    int32_t Type = 0;
    int32_t Building_Lv = 0;
    std::string_view Final_Id;
    int32_t Pre = 0;
};
COLUMNS(Science_RootConfig, Science_RootConfigLine, Id, Tab, Base_Id, Lv, Type, Building_Lv, Final_Id, Pre)
struct Science_RootConfig : ConfigTable<Science_RootConfigColumns> {};
SAME_COLUMNS(Science_Root_NewConfig, Science_RootConfig)
struct Science_Root_NewConfig : ConfigTable<Science_Root_NewConfigColumns> {};

struct Science_Root_EffectConfigLine {
    int32_t Id = 0;
    int32_t Lv = 0;
    int32_t Effect_Id = 0;
    int32_t Effect_Value = 0;
    int32_t Show = 0;
    int32_t Need_Light = 0;
};
COLUMNS(Science_Root_EffectConfig, Science_Root_EffectConfigLine, Id, Lv, Effect_Id, Effect_Value, Show, Need_Light)
struct Science_Root_EffectConfig : ConfigTable<Science_Root_EffectConfigColumns> {};
SAME_COLUMNS(Science_Root_Effect_NewConfig, Science_Root_EffectConfig)
struct Science_Root_Effect_NewConfig : ConfigTable<Science_Root_Effect_NewConfigColumns> {};
