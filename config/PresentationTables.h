#pragma once
// How things are presented: effects, icons, personal decorations, tips, help links.

#include "config/ConfigTable.h"

// A tip shown on the cloud transition screen to players within a range of main-city levels.
struct Cloud_TipsConfigLine {
    int32_t Id = 0;
    std::string_view Tips;  // localization key
    int32_t Minlv = 0;
    int32_t Maxlv = 0;
};
COLUMNS(Cloud_TipsConfig, Cloud_TipsConfigLine, Id, Tips, Minlv, Maxlv)
struct Cloud_TipsConfig : ConfigTable<Cloud_TipsConfigColumns> {};

// From an in-game help link to an entry of the help centre.
struct Help_LinkConfigLine {
    int32_t Id = 0;
    int32_t Help_Id = 0;
};
COLUMNS(Help_LinkConfig, Help_LinkConfigLine, Id, Help_Id)
struct Help_LinkConfig : ConfigTable<Help_LinkConfigColumns> {};
