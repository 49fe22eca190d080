#pragma once
// The stamina that a march costs.

#include "worldmap/core/WorldMapSystem.h"

class HeroCardInfo;

// A tile of an event that states its own price.
struct ITileModelStaminaComponent {
    int32_t Stamina = 0;
};

namespace WorldMapConfigStaminaSpec {
int32_t CalcUseStaminaForTileMarch(WorldMapSystem& system, const Ref<BaseTileModel>& targetTileModel,
                                   const RefList<HeroCardInfo>& heroes);
int32_t CalcFieldMonsterUseStamina(int32_t monsterId);
int32_t DePowerByHeroSkill(const RefList<HeroCardInfo>& heroes, int32_t cost);  // half of it if one has the skill
}  // namespace WorldMapConfigStaminaSpec
