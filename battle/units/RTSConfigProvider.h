#pragma once
// What the rest of the game asks of the battle's unit configs. They lie in one object of a bundle.

#include "assets/bundles/AssetPathUtils.h"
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
}
