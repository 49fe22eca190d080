#pragma once
// Access by number or name to the tables whose rows are part of the program. Like other tables, each is read at its
// first use. Nothing stores their numbers; a new table goes to the end all the same, so that the others keep theirs.

#include "config/ConfigDb.h"

// clang-format off
#define ALL_COMPILED_TABLES \
    Armycatagory, Armyrestraint, Strengtheffects, Strengthmodelrelationships, Buildeffectparaminfo, \
    Buildleveldisplay, Guide_Assets, Guide_Finger_Type, Guide_Section, Guide_Section_Condition, \
    Guide_Step, Guide_Type, Guide_View_Result_Type, Guide_Custom_Event, Guide_Entity_Param, \
    Guide_Lag_Param, Guide_Plot_Param, Guide_View_Param, Guide_Beginner_Alliancefirstjoin, Guide_Beginner_Alliancetask, \
    Guide_Beginner_Battle, Guide_Beginner_Firstguide, Guide_Beginner_Reward, Guide_Beginner_Show, Guide_Beginner_Upgradebase, \
    Guide_Bigbook_View, Guide_Bind_Account, Guide_Download, Guide_First_Recharge, Guide_First_Recharge_2, \
    Guide_First_Recharge_3, Guide_Hero_Compose, Guide_Hero_Guard, Guide_Hero_Recruit, Guide_Hero_Upgrade_Level, \
    Guide_Hero_Upgrade_Rank, Guide_Hero_Upgrade_Star, Guide_League_Rank, Guide_Lord_Talent_Big, Guide_Lord_Talent_Small, \
    Guide_Mancity_Upgrade_2_3, Guide_Mancity_Upgrade_3_4, Guide_Rts_Boss, Guide_Rts_Brick, Guide_Rts_Newyear, \
    Guide_Rts_Personalboss, Guide_Rts_Plug_Reward, Guide_Science_Research, Guide_Strikeback, Guide_Strikeback_Buy, \
    Section_Build_A_Army_Tent, Section_Chapter_Task, Section_Daily_Task, Section_Hero_First_6Star, Section_Newer_Maincity_1, \
    Section_Newer_Maincity_2, Section_Newer_Maincity_3, Section_Newer_Maincity_4, Section_Newer_Maincity_5, Section_Newer_Maincity_6, \
    Section_Newer_Maincity_7, Section_Newer_Maincity_Rtsbattle, Section_Newer_Maincity_Rtsbattle_Reward, Section_Newer_Plug, Section_Newer_Plug_2, \
    Section_Newer_Plug_3, Section_Newer_Plug_4, Section_Newer_Plug_End, Section_Newer_Plug_Hero_Level, Section_Td_Newer_Assembly, \
    Section_Td_Newer_Automation, Section_Td_Newer_Maincity, Section_Td_Newer_Shop, Section_Td_Newer_Task, Section_Td_Newer_Tower_Jiqiang, \
    Section_Td_Newer_Tower_Jiqiang_2, Section_Worldmap_Monster_1, Section_Worldmap_Monster_2, Section_Worldmap_Resource_Gather, Section_Worldmap_Weather, \
    Base_Levelup, Click_Task, Rts_Battleover, Rts_Battleover_Maincity, Common_Assets, \
    Battlemap
// clang-format on

enum class CSVConfigIndex : int32_t { ALL_COMPILED_TABLES };
ENUM_NAMES(CSVConfigIndex, ALL_COMPILED_TABLES)

namespace CSVConfigFactory {

const TableInfo* GetConfigContainer(CSVConfigIndex classIndex);  // null if no table has this number
const TableInfo* GetConfigContainer(std::string_view name);      // a name in upper or lower case, or a number

std::vector<int32_t> GetIntValue(CSVConfigIndex classIndex, std::string_view name);  // a copy of the column

// Each changes a cell in a line, if the column exists and has that type. Unused.
void ChangeIntValue(CSVConfigIndex classIndex, std::string_view name, int32_t line, int32_t value);
// An enumeration: its column is called like the row's field, without the "_Mask" at the end.
void ChangeShortValue(CSVConfigIndex classIndex, std::string_view name, int32_t line, int16_t value);
void ChangeFloatValue(CSVConfigIndex classIndex, std::string_view name, int32_t line, float value);
void ChangeBoolValue(CSVConfigIndex classIndex, std::string_view name, int32_t line, bool value);
void ChangeStringValue(CSVConfigIndex classIndex, std::string_view name, int32_t line, std::string value);
// Changes one element of a cell that is a list.
void ChangeIntArrayValue(CSVConfigIndex classIndex, std::string_view name, int32_t line, int32_t pos, int32_t value);

}  // namespace CSVConfigFactory
