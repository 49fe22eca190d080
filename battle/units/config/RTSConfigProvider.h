#pragma once
// What the rest of the game asks of the battle's config. What is unknown is 0, or empty.

#include "assets/bundles/AssetPathUtils.h"

namespace RTSConfigProvider {
AssetPathUtils::AssetName GetUnitResourceNames(int32_t unitId);
float GetUnitSpeed(const std::string& unitId);
float GetWeaponRange(const std::string& weaponId);
float GetHpByLevel(const std::string& unitId, int32_t level);
float GetUnitDPS(const std::string& unitId, int32_t level, float addition);  // by the weapon that bears the unit's id
float GetSkillValueByLevel(const std::string& skillId, int32_t level);
}  // namespace RTSConfigProvider
