#pragma once
// Access to the battle's config for the rest of the game. Unknown values are 0 or empty.

#include "assets/bundles/AssetPathUtils.h"

namespace RTSConfigProvider {
AssetPathUtils::AssetName GetUnitResourceNames(int32_t unitId);
float GetUnitSpeed(const std::string& unitId);      // world units per second, rounded up
float GetWeaponRange(const std::string& weaponId);  // in config units
float GetHpByLevel(const std::string& unitId, int32_t level);
float GetUnitDPS(const std::string& unitId, int32_t level, float addition);  // for the weapon with the unit's id
float GetSkillValueByLevel(const std::string& skillId, int32_t level);
}  // namespace RTSConfigProvider
