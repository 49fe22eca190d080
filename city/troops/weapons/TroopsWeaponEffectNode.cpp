/*
 * Picks the look of a city's weapon decoration by its WeaponDress: a value of 3 asks for
 * "E_UI_dingduanfufei_lv3". Without a target layer it does nothing.
 */
#include "city/troops/weapons/TroopsWeaponEffectNode.h"

#include "app/KelSystemManager.h"
#include "engine/text/Format.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/core/tiles/TileModels.h"
#include "worldmap/scene/BigMapLayer.h"

void TroopsWeaponEffectNode::SetModel(const CityTileModel& city) {
    if (Systems().WorldMap()->TargetLayer)
        Rent("E_UI_dingduanfufei", Format("E_UI_dingduanfufei_lv{0}", city.WeaponDress),
             *Systems().WorldMap()->TargetLayer->BadgeCacheRoot);
}
