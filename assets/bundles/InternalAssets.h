#pragma once
// Assets that ship with the application under paths of their own: InternalAssets::Load<Template>("Audio/AudioManager").
// In content/ they are in scene/internal/. Returns none if there is no such asset.

#include "assets/bundles/AssetBundleLoader.h"

namespace InternalAssets {

template <class T>
Ref<T> Load(std::string_view path) {
    AssetBundleLocator bundle = AssetBundleLocator::CreateWithFix("internal/" + std::string(path));
    return AssetBundleLoader::LoadAssetAsDisposable<T>(EnumLoaderType::Scene, bundle, "").LoomEngineAsset();
}

}  // namespace InternalAssets
