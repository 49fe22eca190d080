/*
 * Counts the users of each bundle and decides when it can close. The manager holds one instance
 * per name: a load finds or makes it, adds a user and opens the file if needed. An unload takes
 * that user away, and the manager drops its reference when none is left. Each load therefore needs
 * one unload with the same reference type.
 */
#include "assets/bundles/AssetBundleInstance.h"

#include "assets/bundles/AssetBundleLoader.h"
#include "engine/core/Log.h"
#include "foundation/basic/logging/FileStreamLogger.h"

std::string AssetBundleLocator::Fix(std::string_view name) {
    // A name that already has the ending keeps it, so fixing a fixed name changes nothing.
    return LowerAscii(std::string(name) + (name.ends_with(".assetbundle") ? "" : ".assetbundle"));
}

namespace {

EnumAssetBundleLifeCycleState StateOfChange(EnumAssetBundleRefType refType, bool isAdded) {
    using State = EnumAssetBundleLifeCycleState;
    if (refType == EnumAssetBundleRefType::Direct) return isAdded ? State::AddDirectRef : State::RemoveDirectRef;
    return isAdded ? State::AddIndirectRef : State::RemoveIndirectRef;
}

}  // namespace

void AssetBundleInstance::Count(EnumAssetBundleRefType refType, int32_t change) {
    mRefCounts[static_cast<int>(refType)] += change;
    // Comes after the change, so that the record holds the new counts.
    if (AssetBundleDiagnostics::Switched().EnableAssetBundleLifeCycleStackLog)
        mLifeCycleStacks.push_back(
            AssetBundleDiagnostics::Capture(StateOfChange(refType, change > 0), DirectRefCount(), IndirectRefCount()));
}

void AssetBundleInstance::Load(EnumAssetBundleRefType refType) {
    Count(refType, 1);
    if (Loaded()) return;
    // A missing file just leaves mBundle empty, without being treated as damage, and the next Load
    // tries again.
    const bool isIntact = Guard("opening the bundle " + mLocator.ToString(), [&] {
        if (Ref<Stream> file = mStorage.OpenAssetBundle(mLocator)) mBundle = Make<Bundle>(file, mLocator.ToString());
    });
    if (!isIntact) mStorage.DeleteDamaged(mLocator);
}

bool AssetBundleInstance::Unload(EnumAssetBundleRefType refType) {
    Count(refType, -1);
    // With one handle and one dependent bundle, releasing the handle leaves 0 and 1, so the bundle
    // stays.
    if (DirectRefCount() > 0 || IndirectRefCount() > 0) return false;
    if (AssetBundleDiagnostics::Switched().ShowResourceLoadingLog)
        FileStreamLogger::Instance().LogFormat(
            LoggerCategory::AssetBundleUnload, "Unload asset bundle instance {0}({1})::{2}",
            EnumText(mStorage.GetLocation(mLocator)), EnumText(mStorage.LoaderType()), mLocator.ToString());
    return true;
}

// Needs an open bundle; LoadAsset and LoadSubAssets check that first.
std::string AssetBundleInstance::FixEmptyAssetName(const std::string& assetName) const {
    if (!assetName.empty()) return assetName;
    std::vector<std::string> names = mBundle->AssetNames();
    return names.empty() ? "" : names.front();
}

Ref<AssetBundleInstance> AssetBundleInstanceManager::LoadAssetBundle(const AssetBundleStorage& storage,
                                                                     const AssetBundleLocator& locator,
                                                                     EnumAssetBundleRefType refType) {
    Ref<AssetBundleInstance>& instance = mInstances[locator.AssetBundleName()];
    if (!instance) instance = Make<AssetBundleInstance>(storage, locator);
    instance->Load(refType);
    return instance;
}

// Taking the instance by value keeps it, and the locator inside it, alive while the map's entry is
// removed.
void AssetBundleInstanceManager::UnLoadAssetBundle(Ref<AssetBundleInstance> instance, EnumAssetBundleRefType refType) {
    if (!instance->Unload(refType)) return;
    const AssetBundleLocator& locator = instance->GetAssetBundleLocator();
    // After a Clear, the name may belong to a newer one.
    if (mInstances.Get(locator) == instance) mInstances.Remove(locator);
}
