#pragma once
// The stamina that a march costs.

#include "engine/core/Unbuilt.h"
#include "worldmap/core/WorldMapSystem.h"

class HeroCardInfo;

namespace WorldMapConfigStaminaSpec {
inline int32_t CalcUseStaminaForTileMarch(WorldMapSystem& system, const Ref<BaseTileModel>& targetTileModel,
                                          const RefList<HeroCardInfo>& heroes) {
    return Unbuilt();
}
}  // namespace WorldMapConfigStaminaSpec
