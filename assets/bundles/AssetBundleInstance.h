#pragma once
// A bundle that somebody uses. It counts its users, directly by the handles they hold, indirectly by the bundles that
// need it, and is open while there are any.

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
        : mStorage(storage), mAssetBundleLocator(std::move(locator)) {}

    const AssetBundleStorage& Storage() const { return mStorage; }
    const AssetBundleLocator& GetAssetBundleLocator() const { return mAssetBundleLocator; }
    int32_t DirectRefCount() const { return mRefCounts[0]; }
    int32_t IndirectRefCount() const { return mRefCounts[1]; }
    bool Loaded() const { return mAssetBundle != nullptr; }
    const std::vector<AssetBundleLifeCycleStack>& LifeCycleStacks() const { return mLifeCycleStacks; }

    // Counts a user, and opens the file if it isn't open yet: one that was missing may have come.
    void Load(EnumAssetBundleRefType refType);
    // Answers whether that was the last one.
    bool Unload(EnumAssetBundleRefType refType);

    // None when the file isn't there or holds no such asset. Without a name, the first one that the bundle lists.
    template <class T>
    Ref<T> LoadAsset(const std::string& assetName) {
        return Loaded() ? mAssetBundle->Load<T>(FixEmptyAssetName(assetName)) : nullptr;
    }
    template <class T>
    std::vector<Ref<T>> LoadSubAssets(const std::string& assetName) {
        return Loaded() ? mAssetBundle->LoadParts<T>(FixEmptyAssetName(assetName)) : std::vector<Ref<T>>();
    }

private:
    void Count(EnumAssetBundleRefType refType, int32_t change);
    std::string FixEmptyAssetName(const std::string& assetName) const;

    const AssetBundleStorage& mStorage;
    AssetBundleLocator mAssetBundleLocator;
    Ref<Bundle> mAssetBundle;
    int32_t mRefCounts[2] = {0, 0};  // by EnumAssetBundleRefType
    std::vector<AssetBundleLifeCycleStack> mLifeCycleStacks;
};

// The bundles in use, by name: a name belongs to one storage only.
class AssetBundleInstanceManager {
public:
    Ref<AssetBundleInstance> LoadAssetBundle(const AssetBundleStorage& storage, const AssetBundleLocator& locator,
                                             EnumAssetBundleRefType refType);
    void UnLoadAssetBundle(Ref<AssetBundleInstance> instance, EnumAssetBundleRefType refType);
    std::vector<Ref<AssetBundleInstance>> LoadedInstances() const { return mInstanceMapping.Values(); }
    void Clear() { mInstanceMapping.Clear(); }

private:
    OrderedMap<std::string, Ref<AssetBundleInstance>> mInstanceMapping;
};
