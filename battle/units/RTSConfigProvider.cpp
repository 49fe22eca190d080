/*
 * Gives the bundle and asset name for a unit type from a table that the first query fills. While
 * the table is still empty, as after a failed load, each query tries to load it again.
 */
#include "battle/units/RTSConfigProvider.h"

#include "assets/bundles/AssetBundleLoader.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Slot.h"

namespace {

Slot<OrderedMap<std::string, RTSCfgUnit>> units;  // by id; of two with one id the first one stays

void Load() {
    auto config = AssetBundleLoader::LoadPrefabAsDisposable(
        EnumLoaderType::Scene, AssetBundleLocator::Create("rtsbattle/prefab/rtsconfig.assetbundle"), "");
    if (!config.LoomEngineAsset()) return Log::Error("rtsconfig.ab 加载失败");
    Ptr<RTSConfigContainer> container = config.LoomEngineAsset()->Tree()->Get<RTSConfigContainer>();
    if (!container.WasSet()) return;
    for (const RTSCfgUnit& unit : container->units)
        if (!units->Has(unit.id)) units->Set(unit.id, unit);
}

}  // namespace

AssetPathUtils::AssetName RTSConfigProvider::GetUnitResourceNames(int32_t unitId) {
    if (units->IsEmpty()) Load();
    // The keys are texts: 12 is looked up as "12" and wouldn't find "012".
    const RTSCfgUnit* unit = units->Find(std::to_string(unitId));
    if (!unit) return {};
    return {AssetBundleLocator::CreateWithFix(unit->bundleName), unit->assetName};
}
