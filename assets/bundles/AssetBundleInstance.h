#pragma once
// A bundle in use. It counts its direct users, by their handles, and its indirect ones, the bundles that depend on it.
// It is open while there are any.

#include <unordered_map>

#include "assets/bundles/AssetBundleDiagnostics.h"
#include "assets/bundles/AssetBundleLocator.h"
#include "engine/assets/Bundle.h"
#include "engine/core/OrderedMap.h"

class AssetBundleStorage;

enum class EnumAssetBundleRefType { Direct = 0, Indirect = 1 };

class AssetBundleInstance final : public Counted {
public:
    AssetBundleInstance(const AssetBundleStorage& storage, AssetBundleLocator locator)
        : mStorage(storage), mLocator(std::move(locator)) {}

    const AssetBundleStorage& Storage() const { return mStorage; }
    const AssetBundleLocator& GetAssetBundleLocator() const { return mLocator; }
    int32_t DirectRefCount() const { return mRefCounts[0]; }
    int32_t IndirectRefCount() const { return mRefCounts[1]; }
    bool Loaded() const { return mBundle != nullptr; }
    const std::vector<AssetBundleLifeCycleStack>& LifeCycleStacks() const { return mLifeCycleStacks; }

    // Adds a user, and opens the file if it isn't open: it may have been missing until now.
    void Load(EnumAssetBundleRefType refType);
    // Returns whether that was the last user.
    bool Unload(EnumAssetBundleRefType refType);

    // None if the file or the asset is missing. Without a name it returns the first asset in the bundle.
    template <class T>
    Ref<T> LoadAsset(const std::string& assetName) {
        return Loaded() ? mBundle->Load<T>(FixEmptyAssetName(assetName)) : nullptr;
    }
    template <class T>
    std::vector<Ref<T>> LoadSubAssets(const std::string& assetName) {
        return Loaded() ? mBundle->LoadParts<T>(FixEmptyAssetName(assetName)) : std::vector<Ref<T>>();
    }

private:
    void Count(EnumAssetBundleRefType refType, int32_t change);
    std::string FixEmptyAssetName(const std::string& assetName) const;

    const AssetBundleStorage& mStorage;
    AssetBundleLocator mLocator;
    Ref<Bundle> mBundle;
    int32_t mRefCounts[2] = {0, 0};  // by EnumAssetBundleRefType
    std::vector<AssetBundleLifeCycleStack> mLifeCycleStacks;
};

// The bundles in use by name, which is unique across the storages.
class AssetBundleInstanceManager {
public:
    Ref<AssetBundleInstance> LoadAssetBundle(const AssetBundleStorage& storage, const AssetBundleLocator& locator,
                                             EnumAssetBundleRefType refType);
    void UnLoadAssetBundle(Ref<AssetBundleInstance> instance, EnumAssetBundleRefType refType);
    std::vector<Ref<AssetBundleInstance>> LoadedInstances() const { return mInstances.Values(); }
    void Clear() { mInstances.Clear(); }

private:
    OrderedMap<std::string, Ref<AssetBundleInstance>> mInstances;
};
