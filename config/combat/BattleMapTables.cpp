/*
 * Defines the compiled-in rows of two battle tables; values are positional, so they must follow
 * their Line struct's member order.
 */
#include "config/combat/BattleMapTables.h"

namespace {

// clang-format off
const Battlemap_Line battlemap[] = {
    {1, "TestMap", 1, 0, 1, 1, 0, Game_Level_Type_Enum::RTS_GAMELEVEL},
};

const Common_Assets_Line commonAssets[] = {
    {1, "RTSBattleMap_ShaFa/Res", "PointIndicator", Common_Asset_Index_Enum::Rts_Moveto_Point_Indicator},
};

}  // namespace

ROWS(Battlemap, battlemap)
ROWS(Common_Assets, commonAssets)
