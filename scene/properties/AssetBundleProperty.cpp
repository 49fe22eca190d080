#include "scene/properties/AssetBundleProperty.h"

#include "foundation/basic/logging/CriticalEvent.h"

int32_t AssetBundleGameObjectProperty::ReAsyncloadSelfAsset(EnumLoaderType loaderType, Ptr<Node> newParent,
                                                            const AssetBundleLocator& locator,
                                                            const std::string& assetName, Callback<Ptr<Node>> loaded,
                                                            const Placeholder& placeholder) {
    DestroyTarget();
    if (AssetBundleLoader::GetAssetBundleLocation(loaderType, locator) == EnumAssetBundleLocation::Undefined)
        return UnknownBundle;
    parent = newParent;
    bool downloads = AssetDownloader::NeedDownload(loaderType, locator);
    const int32_t number = loadNumber;
    if (downloads && !placeholder.locator.IsEmpty()) {
        auto stand = AssetBundleLoader::LoadPrefabAsDisposable(loaderType, placeholder.locator, placeholder.assetName);
        if (!stand.LoomEngineAsset()) {
            Log::Error("AssetBundleProperty.ReAsyncloadSelfAsset, error.  loadingBundlePath={0}",
                       placeholder.locator.ToString());
            loaded(nullptr);
            return CannotLoadPlaceholder;
        }
        target = Instance(*stand.LoomEngineAsset());
        placeholderLoad = std::move(stand);
        placeholder.shown(target);
        if (number != loadNumber) return Downloading;
    }
    callback = std::move(loaded);
    Disposable next = AssetDownloader::LoadRemotePrefab(loaderType, locator, assetName,
                                                        {this, &AssetBundleGameObjectProperty::OnTemplate});
    if (number == loadNumber) load = std::move(next);
    return downloads ? Downloading : Loaded;
}

bool AssetBundleGameObjectProperty::ReloadSelfManagedAsset(EnumLoaderType loaderType, const AssetBundleLocator& locator,
                                                           const std::string& assetName) {
    DestroyTarget();
    auto model = AssetBundleLoader::LoadPrefabAsDisposable(loaderType, locator, assetName);
    if (model.LoomEngineAsset()) target = Instance(*model.LoomEngineAsset());
    load = std::move(model);
    return target.WasSet();
}

void AssetBundleGameObjectProperty::OnTemplate(Ptr<Template> model) {
    Destroy(std::exchange(target, nullptr));
    placeholderLoad = {};
    if (model && needsParent && !parent)
        CriticalEvent::Trace(CriticalEventType::AssetBundle, "the parent of " + model->Name() + " is gone");
    else if (model)
        target = Instance(*model);
    std::exchange(callback, nullptr)(target);
}

Ref<Node> AssetBundleGameObjectProperty::Instance(const Template& model) const {
    return model.Clone(parent ? Ptr<Node>(parent) : nullptr, &model.Name());
}

void AssetBundleGameObjectProperty::DestroyTarget() {
    ++loadNumber;
    callback = nullptr;
    parent = nullptr;
    Destroy(std::exchange(target, nullptr));
    load = {};
    placeholderLoad = {};
}

bool AssetBundleRenderProperty::ReloadSelfManagedAsset(EnumLoaderType loaderType, const AssetBundleLocator& locator,
                                                       const std::string& assetName) {
    DestroyTarget();
    target = InstantiateAutoDisposeAsset(loaderType, locator, assetName);
    return target.WasSet();
}

Ref<Node> AssetBundleRenderProperty::InstantiateAutoDisposeAsset(EnumLoaderType loaderType,
                                                                 const AssetBundleLocator& locator,
                                                                 const std::string& assetName) {
    auto model = AssetBundleLoader::LoadPrefabAsDisposable(loaderType, locator, assetName);
    disposables.Add(model);
    return model.LoomEngineAsset() ? model.LoomEngineAsset()->Clone(nullptr, &model.LoomEngineAsset()->Name())
                                   : Ref<Node>();
}
