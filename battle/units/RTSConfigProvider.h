#pragma once
// What the rest of the game asks of the battle's unit configs. They lie in one object of a bundle.

#include "assets/bundles/AssetPathUtils.h"
#include "engine/core/Unbuilt.h"
#include "engine/object/Component.h"

struct RTSCfgUnit {
    std::string id;  // the unit type, as a text
    std::string bundleName, assetName;
    void ListFields(Fields& f) { f("id", id)("bundleName", bundleName)("assetName", assetName); }
};

class RTSConfigContainer : public Component {
public:
    std::vector<RTSCfgUnit> units;
    void ListFields(Fields& f) override { f("units", units); }
};

namespace RTSConfigProvider {
AssetPathUtils::AssetName GetUnitResourceNames(int32_t unitId);  // empty for an unknown unit
// 0 for what is unknown.
inline float GetUnitSpeed(const std::string& unitId) { return Unbuilt(); }
inline float GetWeaponRange(const std::string& weaponId) { return Unbuilt(); }
inline float GetHpByLevel(const std::string& unitId, int32_t level) { return Unbuilt(); }
inline float GetUnitDPS(const std::string& unitId, int32_t level, float addition) { return Unbuilt(); }
inline float GetSkillValueByLevel(const std::string& skillId, int32_t level) { return Unbuilt(); }
}  // namespace RTSConfigProvider
