#pragma once
// How things are presented: effects, status effects, icons, dialogues, tips, help links.

#include "config/ConfigTable.h"

// A game effect: the bonuses of buffs, skills, equipment and decorations are added up by effect.
struct Game_EffectConfigLine {
    int32_t Id = 0;  // GameEffect
    std::string_view Icon;
    std::string_view Name;
    std::string_view Name_With_Value;  // has a place for the value; if empty, the name is used
    std::string_view Effect_Area;      // digits: 0 economy, 1 defence, 2 troops, 3 gathering
    int32_t Scout_Report = 0;          // 1: scout reports show it
    std::string_view Desc;             // if empty, Name_With_Value is used
    // 1: a number, else a percentage. For 0, Name_With_Value has the "%" itself; for 2, the value brings it along.
    int32_t Show = 0;
    std::string_view Short;  // if empty, the name is used

    // "+5%"
    std::string GetStringValue(int32_t value) const;
    std::string GetStringValue(float value) const;
};
COLUMNS(Game_EffectConfig, Game_EffectConfigLine, Id, Icon, Name, Name_With_Value, Effect_Area, Scout_Report, Desc,
        Show, Short)
struct Game_EffectConfig : ConfigTable<Game_EffectConfigColumns> {};

// A status that a player, city or march has for a while. Of the columns without a comment, only Icon, Name and
// Description are used.
struct StatusConfigLine {
    int32_t Id = 0;
    int32_t Type2 = 0;  // EnumItemStatusType
    std::string_view Effectart;
    int32_t Interrupt = 0;
    std::string_view Icon;
    // if one of its group is running: 0 replaces it unless that one ranks higher, 2 is added, 3 is refused
    int32_t Overlap = 0;
    int32_t Group = 0;   // hundreds: the group; the rest: its rank in the group
    int32_t Goodid = 0;  // the item that gives it
    std::string_view Md5;
    std::string_view Androidmd5;
    std::string_view Name;
    std::string_view Description;
    std::string_view Effect;  // effect;value|effect;value
    int32_t Speedup = 0;
    int32_t Card = 0;
    int32_t Castlelv = 0;
    int32_t Secondqueue = 0;
    int32_t Train = 0;
    int32_t Time = 0;  // seconds
    int32_t Level = 0;
    int32_t Effectid = 0;
    int32_t Value = 0;
    int32_t Type = 0;
    int32_t Effect_Times = 0;  // above 0: it ends after this number of uses, not by time. No row of ours has it
    std::string_view Param;
};
COLUMNS(StatusConfig, StatusConfigLine, Id, Type2, Effectart, Interrupt, Icon, Overlap, Group, Goodid, Md5, Androidmd5,
        Name, Description, Effect, Speedup, Card, Castlelv, Secondqueue, Train, Time, Level, Effectid, Value, Type,
        Effect_Times, Param)
struct StatusConfig : ConfigTable<StatusConfigColumns> {};

// A replacement for a sprite if the client's language is simplified Chinese.
struct Icon_CnConfigLine {
    std::string_view Id;
    std::string_view Icon_Cn;
};
COLUMNS(Icon_CnConfig, Icon_CnConfigLine, Id, Icon_Cn)
struct Icon_CnConfig : ConfigTable<Icon_CnConfigColumns> {
    static std::string_view GetSpriteName(std::string_view spriteName);
};

// A line of a dialogue. Ids are whole numbers stored as floats, so very large ones aren't exact. Seat and Closeallpop
// aren't used.
struct PlotConfigLine {
    float Id = 0;
    std::string_view Content;
    std::string_view Seat;
    std::string_view At;  // the speaker's side: "2" left, "1" right
    std::string_view Figure;
    std::string_view Name;
    std::string_view Closeallpop;
    std::string_view Sound;
    std::string_view Icon;
};
COLUMNS(PlotConfig, PlotConfigLine, Id, Content, Seat, At, Figure, Name, Closeallpop, Sound, Icon)
struct PlotConfig : ConfigTable<PlotConfigColumns> {};

// A tip on the cloud screen for players in a range of main-city levels.
struct Cloud_TipsConfigLine {
    int32_t Id = 0;
    std::string_view Tips;
    int32_t Minlv = 0;
    int32_t Maxlv = 0;
};
COLUMNS(Cloud_TipsConfig, Cloud_TipsConfigLine, Id, Tips, Minlv, Maxlv)
struct Cloud_TipsConfig : ConfigTable<Cloud_TipsConfigColumns> {};

// Connects a help link with an entry of the help centre.
struct Help_LinkConfigLine {
    int32_t Id = 0;
    int32_t Help_Id = 0;
};
COLUMNS(Help_LinkConfig, Help_LinkConfigLine, Id, Help_Id)
struct Help_LinkConfig : ConfigTable<Help_LinkConfigColumns> {};
