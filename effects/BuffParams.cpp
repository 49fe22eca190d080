/*
 * Decides whether an alliance weapon's march-speed effect reaches a planned march's target, asking
 * the tile controller only when the big map is the current scene.
 */
#include "effects/BuffParams.h"

#include "app/KelSystemManager.h"
#include "scene/core/SceneContext.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/tiles/WorldMapTileController.h"

bool WorldMarchViewTime_BuffParam::IsAllianceWeaponEffect(GameEffect effect) const {
    return effect == GameEffect::ADD_MARCH_SPEED && Scenes().CurrentSceneType() == SceneType::BigMap &&
           Systems().WorldMap()->TileController().IsOtherPlayersTileUnderWeapon(DstTilePosition, effect);
}
