/*
 * Loads config assets on demand and keeps them by the name of their bundle. A plain name is first
 * turned into a bundle's name, so both ways of asking end in getRenderConfigByAssetBundleName and
 * share one entry. The store doesn't look at the class of a config; GetRenderConfig casts what it
 * gets. Clear drops entries by kind, after which the next request loads again.
 */
#include "scene/renderconfigs/RenderConfigs.h"

#include <algorithm>

#include "assets/bundles/AssetBundleLoader.h"
#include "engine/core/Slot.h"

namespace {

// The ending of a bundle's name; empty for any other text.
std::string_view EndingOf(std::string_view name) {
    for (std::string_view ending : {".assetbundle", ".ab"})
        if (name.ends_with(ending)) return ending;
    return "";
}

}  // namespace

// ---- what they hold ----

void EffectRenderConfig::ListFields(Fields& f) {
    BaseRenderConfig::ListFields(f);
    f("duration", Duration);
}

void ArmorRenderConfig::ListFields(Fields& f) {
    BaseRenderConfig::ListFields(f);
    f("feature", Feature)("prefabs", Prefabs);
}

void PartsRenderConfig::Effect::ListFields(Fields& f) {
    RenderBundle::ListFields(f);
    f("name", Name);
}

void PartsRenderConfig::ListFields(Fields& f) {
    BaseRenderConfig::ListFields(f);
    f("effects", Effects);
}

void WeaponRenderConfig::ListFields(Fields& f) {
    PartsRenderConfig::ListFields(f);
    f("id", Id);
}

// The result points into Effects, so it is valid only until that list changes. An entry whose name
// was left at None can't be found.
const PartsRenderConfig::Effect* PartsRenderConfig::FindEffect(EffectName findName) const {
    if (findName == EffectName::None) return nullptr;
    const auto found =
        std::find_if(Effects.begin(), Effects.end(), [&](const Effect& e) { return e.Name == findName; });
    return found == Effects.end() ? nullptr : &*found;
}

// ---- how they are found ----

RenderConfigTotalManager& RenderConfigTotalManager::Instance() {
    static Slot<RenderConfigTotalManager> instance;
    return *instance;
}

Ptr<BaseRenderConfig> RenderConfigTotalManager::Find(const std::string& name) {
    return EndingOf(name).empty() ? getRenderConfigByName(name) : getRenderConfigByAssetBundleName(name);
}

Ptr<BaseRenderConfig> RenderConfigTotalManager::getRenderConfigByName(const std::string& name) {
    if (name.empty()) return nullptr;
    // "Tank A" becomes "Tank A/prefab/Tank A_config", and then "Tank_A/prefab/Tank_A_config". The
    // case of the letters isn't changed here.
    std::string bundle = Format("{0}/prefab/{1}_config", name, name);
    std::replace(bundle.begin(), bundle.end(), ' ', '_');
    return getRenderConfigByAssetBundleName(bundle);
}

// One that isn't there yet may have been downloaded when it is next asked for.
Ptr<BaseRenderConfig> RenderConfigTotalManager::getRenderConfigByAssetBundleName(const std::string& assetBundleName) {
    // Without the ending, "x.ab", "x.assetbundle" and "x" lead to the same key. The key is the
    // locator's name rather than the text that was passed in, both for finding and for storing.
    const std::string_view plain(assetBundleName.data(), assetBundleName.size() - EndingOf(assetBundleName).size());
    if (plain.empty()) return nullptr;
    const AssetBundleLocator bundle = AssetBundleLocator::CreateWithFix(plain);
    if (const Ref<BaseRenderConfig>* entry = loaded.Find(bundle.AssetBundleName())) return *entry;
    Ref<BaseRenderConfig> config =
        AssetBundleLoader::LoadAssetAsDisposable<BaseRenderConfig>(EnumLoaderType::Scene, bundle, "").LoomEngineAsset();
    if (config) loaded.Set(bundle.AssetBundleName(), config);
    return config;
}

void RenderConfigTotalManager::Clear(int32_t flags) {
    const bool all = flags & static_cast<int32_t>(RenderConfigFlag::All);
    // Runs over a copy, since removing from the map that is being walked would disturb the loop.
    // All is a bit of its own (2), not the sum of the others: 48 clears heroes and weapons, 2
    // clears everything, 0 nothing. Whoever still holds a Ref keeps the old config.
    for (const auto& [bundle, config] : OrderedMap(loaded))
        if (all || flags & static_cast<int32_t>(config->Kind())) loaded.Remove(bundle);
}
