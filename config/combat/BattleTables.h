#pragma once
// Real-time battles: skills, stories, the campaign map and the maze.

#include "config/ConfigEnums.h"
#include "config/ConfigTable.h"
#include "config/types/SkillClassType.h"

// A hero's skill in real-time battles. Texts and picture are found as in Skill_BaseConfig.
struct RtsskillstestConfigLine {
    int32_t Id = 0;      // above 10000
    int32_t Cosume = 0;  // morale for the first use; each further use costs Cosumestep more
    int32_t Cosumestep = 0;
    SkillClassType Skill_Class = SkillClassType();
    SkillAddRuler Desc_Ruler = SkillAddRuler();
    int32_t Icon_Index = 0;  // rarity
};
COLUMNS(RtsskillstestConfig, RtsskillstestConfigLine, Id, Cosume, Cosumestep, Skill_Class, Desc_Ruler, Icon_Index)
struct RtsskillstestConfig : ConfigTable<RtsskillstestConfigColumns> {};

// The reward for destroying a defending unit.
struct RtsbuildingConfigLine {
    int32_t Id = 0;  // the unit
    int32_t Morale = 0;
};
COLUMNS(RtsbuildingConfig, RtsbuildingConfigLine, Id, Morale)
struct RtsbuildingConfig : ConfigTable<RtsbuildingConfigColumns> {};

// An area of the campaign map.
struct Rts_Climb_Unlock_V2ConfigLine {
    int32_t Id = 0;         // 1 to 50
    int32_t Rcplanelv = 0;  // level of the War Room that unlocks it; 0 from the start
    int32_t Chest_Id = 0;
};
COLUMNS(Rts_Climb_Unlock_V2Config, Rts_Climb_Unlock_V2ConfigLine, Id, Rcplanelv, Chest_Id)
struct Rts_Climb_Unlock_V2Config : ConfigTable<Rts_Climb_Unlock_V2ConfigColumns> {};

// A map of the maze event.
struct Rts_Maze_MapConfigLine {
    int32_t Id = 0;
    std::string_view Name;
    std::string_view Desc;
    std::string_view Icon;
    int32_t Birth_X = 0;  // where the player starts if the server names no road
    int32_t Birth_Y = 0;
    std::string_view Map_Info;  // rows of EnumMazeMapRoadType, 0 for no road: 1,0,2|0,3,1
};
COLUMNS(Rts_Maze_MapConfig, Rts_Maze_MapConfigLine, Id, Name, Desc, Icon, Birth_X, Birth_Y, Map_Info)
struct Rts_Maze_MapConfig : ConfigTable<Rts_Maze_MapConfigColumns> {};

// An object on a road of a maze. If a place has several rows, the first one is used.
struct Rts_Maze_BuildConfigLine {
    int32_t Id = 0;
    int32_t Map_Id = 0;
    std::string_view Icon;
    int32_t Build_Type = 0;  // EnumMazeMapBuildType
    int32_t X = 0;
    int32_t Y = 0;
    int32_t Level = 0;
    int32_t To_X = 0;  // the teleporter's destination
    int32_t To_Y = 0;
    std::string_view Name;
    int32_t Fix_X = 0;  // the teleporter that an event turns to To_X, To_Y
    int32_t Fix_Y = 0;
};
COLUMNS(Rts_Maze_BuildConfig, Rts_Maze_BuildConfigLine, Id, Map_Id, Icon, Build_Type, X, Y, Level, To_X, To_Y, Name,
        Fix_X, Fix_Y)
struct Rts_Maze_BuildConfig : ConfigTable<Rts_Maze_BuildConfigColumns> {};

// A buff of the maze.
struct Rts_Maze_BuffConfigLine {
    int32_t Id = 0;  // EnumMazeBuffType
    std::string_view Name;
    std::string_view Desc;
    std::string_view Icon;
};
COLUMNS(Rts_Maze_BuffConfig, Rts_Maze_BuffConfigLine, Id, Name, Desc, Icon)
struct Rts_Maze_BuffConfig : ConfigTable<Rts_Maze_BuffConfigColumns> {};

// A story told before a battle level.
struct Rts_Plot_SpecifyConfigLine {
    int32_t Id = 0;
    int32_t Rts_Id = 0;            // the level
    std::string_view Rts_Plot_Id;  // ids of Rts_Plot_IdConfig: 1,2
    int32_t Rts_Seat = 0;          // 1; in the table for won battles 2. Other rows aren't told
};
COLUMNS(Rts_Plot_SpecifyConfig, Rts_Plot_SpecifyConfigLine, Id, Rts_Id, Rts_Plot_Id, Rts_Seat)
struct Rts_Plot_SpecifyConfig : ConfigTable<Rts_Plot_SpecifyConfigColumns> {};

// The stories after won battles.
SAME_COLUMNS(Rts_Plot_Specify_ChapterConfig, Rts_Plot_SpecifyConfig)
struct Rts_Plot_Specify_ChapterConfig : ConfigTable<Rts_Plot_Specify_ChapterConfigColumns> {};

// The story of a place in the plug campaign.
struct Rts_Plug_Plot_SpecifyConfigLine {
    int32_t Id = 0;
    int32_t Rts_Chapter_Id = 0;
    int32_t Rts_Pos_Id = 0;
    std::string_view Rts_Plot_Id;  // ids of Rts_Plot_IdConfig: 1,2
    int32_t Rts_Seat = 0;          // 1 before the fight, 2 after it
};
COLUMNS(Rts_Plug_Plot_SpecifyConfig, Rts_Plug_Plot_SpecifyConfigLine, Id, Rts_Chapter_Id, Rts_Pos_Id, Rts_Plot_Id,
        Rts_Seat)
struct Rts_Plug_Plot_SpecifyConfig : ConfigTable<Rts_Plug_Plot_SpecifyConfigColumns> {};

// A line of a story.
struct Rts_Plot_IdConfigLine {
    int32_t Id = 0;
    std::string_view Content;
    int32_t At = 0;           // 1 speaker on the right, 2 on the left
    std::string_view Figure;  // portrait
    std::string_view Name;
    std::string_view Sound;
};
COLUMNS(Rts_Plot_IdConfig, Rts_Plot_IdConfigLine, Id, Content, At, Figure, Name, Sound)
struct Rts_Plot_IdConfig : ConfigTable<Rts_Plot_IdConfigColumns> {};
