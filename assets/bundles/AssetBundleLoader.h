#pragma once
// Loads assets from bundles:
//
//   auto handle = AssetBundleLoader::LoadPrefabAsDisposable(EnumLoaderType::Ui, locator, "");
//   if (handle.LoomEngineAsset()) view = handle.LoomEngineAsset()->Clone(parent);
//
// A handle keeps its bundle and the dependencies open until it is disposed or dropped, even if nothing was loaded: a
// bundle that isn't downloaded yet gives no asset, and opens at its next use. Objects that are still shown survive the
// closing of their bundle. Nothing is downloaded here. Main thread only.

#include <unordered_set>

#include "assets/bundles/AssetBundleDatabase.h"
#include "assets/bundles/AssetBundleInstance.h"
#include "engine/assets/Template.h"
#include "engine/core/Disposable.h"

template <class T>
class [[nodiscard]] DisposableAsset : public Disposable {
public:
    DisposableAsset() = default;
    DisposableAsset(Disposable hold, Ref<T> asset) : Disposable(std::move(hold)), mAsset(std::move(asset)) {}
    Ref<T> LoomEngineAsset() const { return IsDisposed() ? Ref<T>() : mAsset; }

private:
    Ref<T> mAsset;
};

template <class T>
class [[nodiscard]] DisposableSubAssets : public Disposable {
public:
    DisposableSubAssets() = default;
    DisposableSubAssets(Disposable hold, std::vector<Ref<T>> assets)
        : Disposable(std::move(hold)), mAssets(std::move(assets)) {}
    std::vector<Ref<T>> LoomEngineSubAssets() const { return IsDisposed() ? std::vector<Ref<T>>() : mAssets; }

private:
    std::vector<Ref<T>> mAssets;
};

// The bundles of one loader type, and where their files are.
class AssetBundleStorage : public AssetBundleDatabase {
public:
    AssetBundleStorage(EnumLoaderType loaderType, const char* databaseFile, const std::string& folder);
    AssetBundleStorage(const AssetBundleStorage&) = delete;

    EnumLoaderType LoaderType() const { return mLoaderType; }
    void Initialize(bool validationEnabled);
    void ClearRuntime() { mFoundBundles.clear(); }

    std::string RemoteResourcePath(const AssetBundleLocator& locator) const;
    // Relative to the package for a local bundle, to the player's data folder for a remote one; else empty.
    std::string GetResourcePath(const AssetBundleLocator& locator) const;
    // True if its file is there; the database's function of this name only knows whether it is listed. A file that was
    // once there counts as there until ClearRuntime.
    bool IsAssetBundleExist(const AssetBundleLocator& locator) const;
    Ref<Stream> OpenAssetBundle(const AssetBundleLocator& locator) const;  // none when it isn't there
    void DeleteDamaged(const AssetBundleLocator& locator) const;           // so that it can be downloaded again

private:
    bool IsFileThere(const AssetBundleLocator& locator) const;

    EnumLoaderType mLoaderType;
    std::string mDatabasePath, mPackageFolder, mDownloadFolder;
    mutable std::unordered_set<AssetBundleLocator> mFoundBundles;
    bool mInitialized = false;
};

namespace AssetBundleLoader {

void PreLoad();  // does the work of the first use in advance
Ptr<AssetBundleStorage> GetStorage(EnumLoaderType loaderType);

// ---- loading ----
struct Loaded {
    Disposable hold;
    Ref<AssetBundleInstance> instance;
};
Loaded LoadAssetBundle(EnumLoaderType loaderType, const AssetBundleLocator& locator);
std::vector<Ref<AssetBundleInstance>> LoadedInstances();

template <class T>
DisposableAsset<T> LoadAssetAsDisposable(EnumLoaderType loaderType, const AssetBundleLocator& locator,
                                         const std::string& assetName) {
    Loaded loaded = LoadAssetBundle(loaderType, locator);
    return {std::move(loaded.hold), loaded.instance->LoadAsset<T>(assetName)};
}
template <class T>
DisposableSubAssets<T> LoadSubAssetsAsDisposable(EnumLoaderType loaderType, const AssetBundleLocator& locator,
                                                 const std::string& assetName) {
    Loaded loaded = LoadAssetBundle(loaderType, locator);
    return {std::move(loaded.hold), loaded.instance->LoadSubAssets<T>(assetName)};
}
inline DisposableAsset<Template> LoadPrefabAsDisposable(EnumLoaderType loaderType, const AssetBundleLocator& locator,
                                                        const std::string& assetName) {
    return LoadAssetAsDisposable<Template>(loaderType, locator, assetName);
}

// Closes every bundle. Handles that still exist have no effect on bundles opened later.
void Clear();

// ---- questions to the storage of a loader type ----
EnumAssetBundleLocation GetAssetBundleLocation(EnumLoaderType loaderType, const AssetBundleLocator& locator);
bool IsSupportedAssetBundle(EnumLoaderType loaderType, const AssetBundleLocator& locator);
bool IsAssetBundleExist(EnumLoaderType loaderType, const AssetBundleLocator& locator);
bool IsGroupExist(EnumLoaderType loaderType, const std::string& groupName);
std::vector<Ptr<const AssetBundleGroupConfig>> QueryGroupConfigs(EnumLoaderType loaderType,
                                                                 const AssetBundleDatabase::GroupPredicate& predicate);
Ptr<const AssetBundleGroupConfig> GetGroupConfigByGroupName(EnumLoaderType loaderType, const std::string& groupName);
std::string GetDigestByAssetBundleName(EnumLoaderType loaderType, const AssetBundleLocator& locator);
int64_t GetGroupSize(EnumLoaderType loaderType, const std::string& groupName);
int32_t GetAssetBundleSize(EnumLoaderType loaderType, const AssetBundleLocator& locator);

}  // namespace AssetBundleLoader

namespace LoaderConfig {
// The full path of a remote bundle after its download. It also identifies the download.
std::string GetTheRemoteBundlesCachePath(EnumLoaderType loaderType, const AssetBundleLocator& locator);
}  // namespace LoaderConfig
