#pragma once
// Assets and objects from bundles. Each property also keeps the bundle open, and releases both together.
//
//   AssetBundleProperty<T>          an asset, shared or as a copy of one's own
//   AssetBundleGameObjectProperty   an object made from a template, with another one in its place while it downloads
//   AssetBundleRenderProperty       the object of an entity, made from a template at once
//
// A load replaces the one before it; what is replaced, destroyed or disposed of never calls back. A callback may start
// the next load.

#include "assets/content/AssetDownloader.h"
#include "scene/properties/GameObjectProperty.h"

// The state of an asynchronous load when the call returns. If the bundle lacks the asset, the result is the same as for
// an unknown bundle, but the callback is called.
enum AsyncLoad : int32_t { CannotLoadPlaceholder = -1, UnknownBundle = 0, Loaded = 1, Downloading = 2 };

template <class T>
class AssetBundleProperty : public Counted {
public:
    explicit AssetBundleProperty(std::string name) : Name(std::move(name)) {}

    std::string Name;
    Ptr<T> Target() const { return target; }

    // Loads a copy for this property alone, if such assets can be copied.
    bool ReloadSelfManagedAsset(EnumLoaderType loaderType, const AssetBundleLocator& locator,
                                const std::string& assetName) {
        DestroyTarget();
        target = Copy(LoadAssetNotInstance(loaderType, locator, assetName));
        return target != nullptr;
    }
    // Returns the asset itself, which others show as well. Doesn't hold it, but keeps its bundle open.
    Ref<T> LoadAssetNotInstance(EnumLoaderType loaderType, const AssetBundleLocator& locator,
                                const std::string& assetName) {
        DisposableAsset<T> asset = AssetBundleLoader::LoadAssetAsDisposable<T>(loaderType, locator, assetName);
        load = asset;
        return asset.LoomEngineAsset();
    }
    // With `isInstance` the property gets a copy of its own, if such assets can be copied.
    int32_t ReAsyncloadIndependentAsset(EnumLoaderType loaderType, const AssetBundleLocator& locator,
                                        const std::string& assetName, Callback<Ptr<T>> loaded = nullptr,
                                        bool isInstance = false) {
        const Ref keptAlive(this);  // the callback may let go of it
        DestroyTarget();
        callback = std::move(loaded);
        wantsCopy = isInstance;
        if (!AssetDownloader::NeedDownload(loaderType, locator)) {
            const Ref<T> asset = LoadAssetNotInstance(loaderType, locator, assetName);
            OnLoaded(asset);
            return asset != nullptr ? Loaded : UnknownBundle;
        }
        const int32_t number = loadNumber;
        Disposable next =
            AssetDownloader::LoadRemoteAsset<T>(loaderType, locator, assetName, {this, &AssetBundleProperty::OnLoaded});
        if (number == loadNumber) load = std::move(next);
        return Downloading;
    }
    void DestroyTarget() {
        ++loadNumber;
        callback = nullptr;
        target = nullptr;
        load = {};
    }
    void Dispose() { DestroyTarget(); }

private:
    static Ref<T> Copy(const Ref<T>& asset) {
        if constexpr (requires { asset->Copy(); })
            return asset ? asset->Copy() : nullptr;
        else
            return asset;
    }
    void OnLoaded(Ptr<T> asset) {
        target = wantsCopy ? Copy(asset) : Ref<T>(asset);
        std::exchange(callback, nullptr)(target);
    }

    Ref<T> target;
    Disposable load;
    Callback<Ptr<T>> callback;
    int32_t loadNumber = 0;
    bool wantsCopy = false;
};

class AssetBundleGameObjectProperty : public Counted {
public:
    // With `needsParent` an object that arrives after its parent died isn't made.
    explicit AssetBundleGameObjectProperty(std::string name, bool needsParent = false)
        : Name(std::move(name)), needsParent(needsParent) {}
    ~AssetBundleGameObjectProperty() override { DestroyTarget(); }

    std::string Name;
    Ptr<Node> Target() const { return target; }  // while it downloads: the placeholder

    struct Placeholder {
        AssetBundleLocator locator;  // empty: none
        std::string assetName;
        Callback<Ptr<Node>> shown;
    };
    // Creates it at its parent's place. The callback gets none if there is no such template; it isn't called for an
    // unknown bundle.
    int32_t ReAsyncloadSelfAsset(EnumLoaderType loaderType, Ptr<Node> parent, const AssetBundleLocator& locator,
                                 const std::string& assetName, Callback<Ptr<Node>> loaded,
                                 const Placeholder& placeholder = {});
    // Creates it at the top of the tree, placed as in its template. The callback moves it from there.
    int32_t ReAsyncloadIndependentAsset(EnumLoaderType loaderType, const AssetBundleLocator& locator,
                                        const std::string& assetName, Callback<Ptr<Node>> loaded);
    // False, and no object, when the bundle must be downloaded first.
    bool ReloadSelfManagedAsset(EnumLoaderType loaderType, const AssetBundleLocator& locator,
                                const std::string& assetName);
    void DestroyTarget();
    void Dispose() { DestroyTarget(); }

private:
    int32_t Load(EnumLoaderType loaderType, const AssetBundleLocator& locator, const std::string& assetName,
                 Callback<Ptr<Node>> loaded);
    void OnTemplate(Ptr<Template> model);
    Ref<Node> Instance(const Template& model) const;

    Ref<Node> target, parent;
    Disposable load, placeholderLoad;
    Callback<Ptr<Node>> callback;
    int32_t loadNumber = 0;
    const bool needsParent;
};

class AssetBundleRenderProperty : public GameObjectProperty {
public:
    explicit AssetBundleRenderProperty(std::string name = "") : GameObjectProperty(std::move(name)) {}
    ~AssetBundleRenderProperty() override { Destroy(target); }

    bool ReloadSelfManagedAsset(EnumLoaderType loaderType, const AssetBundleLocator& locator,
                                const std::string& assetName);
    // Another object, which isn't held; its bundle stays open until the held one is destroyed.
    Ref<Node> InstantiateAutoDisposeAsset(EnumLoaderType loaderType, const AssetBundleLocator& locator,
                                          const std::string& assetName);
    // The template itself, in the same way.
    Ref<Template> LoadAsset(EnumLoaderType loaderType, const AssetBundleLocator& locator, const std::string& assetName);
    DisposableGroup& AssetBundleDisposables() { return disposables; }
    void DestroyTarget() override {  // the bundles as well, of which some may have held nothing
        GameObjectProperty::DestroyTarget();
        disposables.Clear();
    }

private:
    DisposableGroup disposables;
};
