/*
 * Makes scene objects by cloning templates from bundles, and keeps the bundle's handle while the
 * clone is in use. A load first empties the property with DestroyTarget, then takes the template
 * at once or waits for a download; both ways of an asynchronous load meet in OnTemplate, which
 * replaces the placeholder and calls back. Since a callback may start another load, loadNumber is
 * compared before an older load touches the fields again. The render property loads at once and
 * gathers its handles in a group.
 */
#include "scene/properties/AssetBundleProperty.h"

#include "foundation/basic/logging/CriticalEvent.h"
#include "foundation/utils/extensions/GameObjectExtension.h"

int32_t AssetBundleGameObjectProperty::ReAsyncloadSelfAsset(EnumLoaderType loaderType, Ptr<Node> newParent,
                                                            const AssetBundleLocator& locator,
                                                            const std::string& assetName, Callback<Ptr<Node>> loaded,
                                                            const Placeholder& placeholder) {
    const Ref held(this);  // a callback may let go of it
    DestroyTarget();
    // DestroyTarget has already run, so an unknown bundle still leaves the property empty, and
    // `loaded` is dropped.
    if (AssetBundleLoader::GetAssetBundleLocation(loaderType, locator) == EnumAssetBundleLocation::Undefined)
        return UnknownBundle;
    parent = newParent;
    if (!placeholder.locator.IsEmpty() && AssetDownloader::NeedDownload(loaderType, locator)) {
        auto standIn =
            AssetBundleLoader::LoadPrefabAsDisposable(loaderType, placeholder.locator, placeholder.assetName);
        if (!standIn.LoomEngineAsset()) {
            Log::Error("AssetBundleProperty.ReAsyncloadSelfAsset, error.  loadingBundlePath={0}",
                       placeholder.locator.ToString());
            loaded(nullptr);
            return CannotLoadPlaceholder;
        }
        target = Instance(*standIn.LoomEngineAsset());
        placeholderLoad = std::move(standIn);
        // If DestroyTarget raised the number to 5 and `shown` starts another load, it becomes 6.
        // Going on to Load would then put this load's callback in place of the newer one's.
        const int32_t number = loadNumber;
        placeholder.shown(target);
        if (number != loadNumber) return Downloading;  // it started another load
    }
    return Load(loaderType, locator, assetName, std::move(loaded));
}

int32_t AssetBundleGameObjectProperty::ReAsyncloadIndependentAsset(EnumLoaderType loaderType,
                                                                   const AssetBundleLocator& locator,
                                                                   const std::string& assetName,
                                                                   Callback<Ptr<Node>> loaded) {
    DestroyTarget();
    return Load(loaderType, locator, assetName, std::move(loaded));
}

int32_t AssetBundleGameObjectProperty::Load(EnumLoaderType loaderType, const AssetBundleLocator& locator,
                                            const std::string& assetName, Callback<Ptr<Node>> loaded) {
    const Ref held(this);
    callback = std::move(loaded);
    if (!AssetDownloader::NeedDownload(loaderType, locator)) {
        auto model = AssetBundleLoader::LoadPrefabAsDisposable(loaderType, locator, assetName);
        const Ref<Template> found = model.LoomEngineAsset();
        // Stored before OnTemplate, whose callback may start another load; stored afterwards, it
        // would overwrite the newer handle. The result rests on `found`, since `target` may by
        // then belong to that other load.
        load = std::move(model);
        OnTemplate(found);
        return found != nullptr ? Loaded : UnknownBundle;
    }
    const int32_t number = loadNumber;
    Disposable next = AssetDownloader::LoadRemotePrefab(loaderType, locator, assetName,
                                                        {this, &AssetBundleGameObjectProperty::OnTemplate});
    // If OnTemplate ran before the call returned, its callback may have begun another load. Then
    // `load` belongs to that one, and `next` is dropped.
    if (number == loadNumber) load = std::move(next);
    return Downloading;
}

bool AssetBundleGameObjectProperty::ReloadSelfManagedAsset(EnumLoaderType loaderType, const AssetBundleLocator& locator,
                                                           const std::string& assetName) {
    DestroyTarget();
    auto model = AssetBundleLoader::LoadPrefabAsDisposable(loaderType, locator, assetName);
    if (model.LoomEngineAsset()) target = Instance(*model.LoomEngineAsset());
    load = std::move(model);
    return target != nullptr;
}

void AssetBundleGameObjectProperty::OnTemplate(Ptr<Template> model) {
    // The placeholder's object goes first, then the handle of the bundle it was made from.
    Destroy(std::exchange(target, nullptr));
    placeholderLoad = {};
    if (model && needsParent && !parent)
        CriticalEvent::Trace(CriticalEventType::AssetBundle,
                             "The parent has gone before its model came: " + model->Name());
    else if (model)
        target = Instance(*model);
    if (callback && !target)
        CriticalEvent::Trace(CriticalEventType::AssetBundle, "Target is null" + (model ? model->Name() : ""));
    // Emptied before the call, so that a load started inside it can set its own callback without
    // having it wiped afterwards. `target` is null if no object was made.
    std::exchange(callback, nullptr)(target);
}

Ref<Node> AssetBundleGameObjectProperty::Instance(const Template& model) const {
    Ref<Node> made = model.Clone(parent ? Ptr<Node>(parent) : nullptr, &model.Name());
    if (parent) GameObjectExtension::ResetTransform(made);
    return made;
}

// A waiting callback is dropped without a call. The object goes before the handles that keep its
// bundle open.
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
    return target != nullptr;
}

Ref<Node> AssetBundleRenderProperty::InstantiateAutoDisposeAsset(EnumLoaderType loaderType,
                                                                 const AssetBundleLocator& locator,
                                                                 const std::string& assetName) {
    const Ref<Template> model = LoadAsset(loaderType, locator, assetName);
    return model ? model->Clone(nullptr, &model->Name()) : Ref<Node>();
}

Ref<Template> AssetBundleRenderProperty::LoadAsset(EnumLoaderType loaderType, const AssetBundleLocator& locator,
                                                   const std::string& assetName) {
    auto model = AssetBundleLoader::LoadPrefabAsDisposable(loaderType, locator, assetName);
    // A handle is added on each call, even when the asset is missing. None is released singly
    // here; DestroyTarget clears them together.
    disposables.Add(model);
    return model.LoomEngineAsset();
}
