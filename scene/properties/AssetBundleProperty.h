#pragma once
// Things out of bundles, held together with what keeps their bundle open, and given back together.
//
//   AssetBundleProperty<T>          an asset, shared or as a copy of one's own
//   AssetBundleGameObjectProperty   an object made from a template, with another one in its place while it downloads
//   AssetBundleRenderProperty       the object of an entity, made from a template at once
//
// A load replaces the one before it; what is replaced, destroyed or disposed of never calls back. A callback may start the
// next load.

#include "assets/content/AssetDownloader.h"
#include "scene/properties/GameObjectProperty.h"

// Where an asynchronous load stands when the call returns.
enum AsyncLoad : int32_t { CannotLoadPlaceholder = -1, UnknownBundle = 0, Loaded = 1, Downloading = 2 };

template <class T>
class AssetBundleProperty : public Counted {
public:
    explicit AssetBundleProperty(std::string name) : Name(std::move(name)) {}

    std::string Name;
    Ptr<T> Target() const { return target; }

    // The asset itself, which others show as well.
    bool ReloadSelfManagedAsset(EnumLoaderType loaderType, const AssetBundleLocator& locator,
                                const std::string& assetName) {
        DestroyTarget();
        DisposableAsset<T> asset = AssetBundleLoader::LoadAssetAsDisposable<T>(loaderType, locator, assetName);
        target = asset.LoomEngineAsset();
        load = std::move(asset);
        return target.WasSet();
    }
    int32_t ReAsyncloadIndependentAsset(EnumLoaderType loaderType, const AssetBundleLocator& locator,
                                        const std::string& assetName, Callback<Ptr<T>> loaded = nullptr) {
        DestroyTarget();
        callback = std::move(loaded);
        bool downloads = AssetDownloader::NeedDownload(loaderType, locator);
        const int32_t number = loadNumber;
        Disposable next =
            AssetDownloader::LoadRemoteAsset<T>(loaderType, locator, assetName, {this, &AssetBundleProperty::OnLoaded});
        if (number == loadNumber) load = std::move(next);
        return downloads ? Downloading : Loaded;
    }
    void DestroyTarget() {
        ++loadNumber;
        callback = nullptr;
        target = nullptr;
        load = {};
    }
    void Dispose() { DestroyTarget(); }

private:
    void OnLoaded(Ptr<T> asset) {
        target = asset;
        std::exchange(callback, nullptr)(asset);
    }

    Ref<T> target;
    Disposable load;
    Callback<Ptr<T>> callback;
    int32_t loadNumber = 0;
};

class AssetBundleGameObjectProperty : public Counted {
public:
    // With `needsParent` an object that arrives after its parent died isn't made.
    explicit AssetBundleGameObjectProperty(std::string name, bool needsParent = false)
        : Name(std::move(name)), needsParent(needsParent) {}
    ~AssetBundleGameObjectProperty() override { DestroyTarget(); }

    std::string Name;
    Ptr<Node> Target() const { return target; }  // while it downloads, what stands in its place

    struct Placeholder {
        AssetBundleLocator locator;  // empty: none
        std::string assetName;
        Callback<Ptr<Node>> shown;
    };
    // The callback gets none when the bundle has no such template. An unknown bundle calls nothing.
    int32_t ReAsyncloadSelfAsset(EnumLoaderType loaderType, Ptr<Node> parent, const AssetBundleLocator& locator,
                                 const std::string& assetName, Callback<Ptr<Node>> loaded,
                                 const Placeholder& placeholder = {});
    // At once, or not at all.
    bool ReloadSelfManagedAsset(EnumLoaderType loaderType, const AssetBundleLocator& locator,
                                const std::string& assetName);
    void DestroyTarget();
    void Dispose() { DestroyTarget(); }

private:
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
    DisposableGroup& AssetBundleDisposables() { return disposables; }
    void DestroyTarget() override {  // the bundles as well, of which some may have held nothing
        GameObjectProperty::DestroyTarget();
        disposables.Clear();
    }

private:
    DisposableGroup disposables;
};
