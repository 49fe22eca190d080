/*
 * Loads the battle's config at the first Get and finds its records by id. OnInitialize moves them
 * into one shared file, and the tables point into it; a record handed out shares ownership of that
 * whole file. Look-ups over several records give an empty or zero result when a link is missing.
 */
#include "battle/combat/RTSCfgContainers.h"

#include "assets/bundles/AssetBundleLoader.h"
#include "engine/core/Slot.h"

namespace {

Slot<RTSCfgContainers> containers;

template <class Record>
void Index(const std::vector<Record>& records, std::unordered_map<std::string, const Record*>& table) {
    table.clear();
    for (const Record& each : records) table.emplace(each.id, &each);
}

}  // namespace

RTSCfgContainers& RTSCfgContainers::Get() {
    if (!containers->IsLoaded() && !containers->mHasTriedToLoad) containers->LoadFromAssets();
    return *containers;
}

void RTSCfgContainers::LoadFromAssets() {
    // Set before anything can fail, so that Get doesn't load again at each call.
    mHasTriedToLoad = true;
    auto config = AssetBundleLoader::LoadPrefabAsDisposable(
        EnumLoaderType::Scene, AssetBundleLocator::Create("rtsbattle/prefab/rtsconfig.assetbundle"), "");
    if (!config.LoomEngineAsset()) return Log::Error("rtsconfig.ab can't be loaded");
    Ptr<RTSConfigContainer> container = config.LoomEngineAsset()->Tree()->Get<RTSConfigContainer>();
    if (!container) return Log::Error("rtsconfig.ab has no config");
    OnInitialize(container->RTSConfig);
}

// A new file may free the old one at once, so all five tables must be rebuilt before the next
// look-up.
void RTSCfgContainers::OnInitialize(RTSCfgFile cfgFile) {
    mFile = std::make_shared<const RTSCfgFile>(std::move(cfgFile));
    Index(mFile->units, mUnits);
    Index(mFile->weapons, mWeapons);
    Index(mFile->effects, mEffects);
    Index(mFile->passive, mPassive);
    Index(mFile->upgrades, mUpgrades);
}

CfgRecord<RTSCfgWeapon> RTSCfgContainers::GetWeapon(const std::string& unitId) const {
    const CfgRecord<RTSCfgUnit> unit = GetUnit(unitId);
    return unit && !unit->weapons.empty() ? GetUnitWeapon(unit->weapons.front()) : nullptr;
}

AssetPathUtils::AssetName RTSCfgContainers::GetCommonEffectNames(const std::string& type) const {
    const CfgRecord<RTSCfgEffect> effect = GetEffect("common_effect_" + type);
    if (!effect) return {};
    return {AssetBundleLocator::CreateWithFix(effect->bundleName), effect->assetName};
}

// The link names both the effect and the kind of value to read from it. A stored -30 gives 30; a
// level without a value gives 0.
float RTSCfgContainers::GetSkillValueByLevel(const std::string& skillId, int32_t level) const {
    const CfgRecord<RTSCfgUpgrade> link = GetUpgrade(RTSConfigurationUtil::GetSkillUpgradeName(skillId));
    const CfgRecord<RTSCfgEffect> effect = link ? GetEffect(link->UpgradeId) : nullptr;
    float value = 0;
    if (effect) effect->upgrades.GetValue(link->UpgradeType, level, value);
    return std::abs(value);
}
