#pragma once
// The assets of real-time battles. The rows are part of the program.

#include "config/ConfigTable.h"

NAMED_ENUM(Game_Level_Type_Enum, None, RTS_GAMELEVEL)

// A battle map. Nothing uses these rows.
struct Battlemap_Line {
    int32_t Map_Id = 0;
    std::string_view Name;
    int32_t Tower_Pos = 0;
    int32_t Status = 0;
    int32_t Monster_Level = 0;
    int32_t Unlock_Level = 0;
    int32_t Left_Time = 0;
    Game_Level_Type_Enum Battlemap_Game_Level_Type_Mask = Game_Level_Type_Enum();
};
COLUMNS(Battlemap, Battlemap_Line, Map_Id, Name, Tower_Pos, Status, Monster_Level, Unlock_Level, Left_Time,
        Battlemap_Game_Level_Type_Mask)
struct Battlemap : CompiledTable<BattlemapColumns> {};

NAMED_ENUM(Common_Asset_Index_Enum, None, Rts_Moveto_Point_Indicator)

// An asset with a fixed use in battles, which its index names.
struct Common_Assets_Line {
    int32_t Id = 0;
    std::string_view Bundle_Name;
    std::string_view Asset_Name;
    Common_Asset_Index_Enum Common_Assets_Common_Asset_Index_Mask = Common_Asset_Index_Enum();
};
COLUMNS(Common_Assets, Common_Assets_Line, Id, Bundle_Name, Asset_Name, Common_Assets_Common_Asset_Index_Mask)
struct Common_Assets : CompiledTable<Common_AssetsColumns> {
    static auto GetLineGroupData_Common_Asset_Index(Common_Asset_Index_Enum key) {
        return AllBy<&Line::Common_Assets_Common_Asset_Index_Mask>(key);
    }
};
