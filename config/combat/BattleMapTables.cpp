#include "config/combat/BattleMapTables.h"

// clang-format off
static const Battlemap_Line battlemap[] = {
    {1, "TestMap", 1, 0, 1, 1, 0, Game_Level_Type_Enum::RTS_GAMELEVEL},
};
ROWS(Battlemap, battlemap)

static const Common_Assets_Line commonAssets[] = {
    {1, "RTSBattleMap_ShaFa/Res", "PointIndicator", Common_Asset_Index_Enum::Rts_Moveto_Point_Indicator},
};
ROWS(Common_Assets, commonAssets)
