#include "effects/BuffParams.h"

#include "app/KelSystemManager.h"
#include "scene/core/SceneSystem.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/tiles/WorldMapTileController.h"

bool WorldMarchViewTime_BuffParam::IsAllianceWeaponEffect(GameEffect effect) const {
    return effect == GameEffect::ADD_MARCH_SPEED &&
           Systems().Scene()->SceneContext().CurrentSceneType() == SceneType::BigMap &&
           Systems().WorldMap()->TileController().IsOtherPlayersTileUnderWeapon(DstTilePosition, effect);
}
