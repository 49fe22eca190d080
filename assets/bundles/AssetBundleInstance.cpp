#include "assets/bundles/AssetBundleInstance.h"

#include "assets/bundles/AssetBundleLoader.h"
#include "engine/core/Log.h"

std::string AssetBundleLocator::Fix(std::string_view name) {
    std::string fixed(name);
    if (!fixed.ends_with(".assetbundle")) fixed += ".assetbundle";
    for (char& c : fixed)
        if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
    return fixed;
}

void AssetBundleInstance::Load(EnumAssetBundleRefType refType) {
    ++mRefCounts[static_cast<int>(refType)];
    if (Loaded()) return;
    Guard("opening the bundle " + mAssetBundleLocator.ToString(), [&] {
        if (Ref<Stream> file = mStorage.OpenAssetBundle(mAssetBundleLocator)) mAssetBundle = Make<Bundle>(file);
    });
}

bool AssetBundleInstance::Unload(EnumAssetBundleRefType refType) {
    --mRefCounts[static_cast<int>(refType)];
    return DirectRefCount() <= 0 && IndirectRefCount() <= 0;
}

std::string AssetBundleInstance::FixEmptyAssetName(const std::string& assetName) const {
    if (!assetName.empty()) return assetName;
    std::vector<std::string> names = mAssetBundle->AssetNames();
    return names.empty() ? "" : names.front();
}

Ref<AssetBundleInstance> AssetBundleInstanceManager::LoadAssetBundle(const AssetBundleStorage& storage,
                                                                     const AssetBundleLocator& locator,
                                                                     EnumAssetBundleRefType refType) {
    Ref<AssetBundleInstance>& instance = mInstanceMapping[locator.AssetBundleName()];
    if (!instance) instance = Make<AssetBundleInstance>(storage, locator);
    Ref<AssetBundleInstance> held = instance;
    held->Load(refType);
    return held;
}

void AssetBundleInstanceManager::UnLoadAssetBundle(Ref<AssetBundleInstance> instance, EnumAssetBundleRefType refType) {
    if (!instance->Unload(refType)) return;
    const AssetBundleLocator& locator = instance->GetAssetBundleLocator();
    if (mInstanceMapping.Get(locator) == instance) mInstanceMapping.Remove(locator);
}
