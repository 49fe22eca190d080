#pragma once
// What the application brings along under paths of its own: InternalAssets::Load<Template>("Audio/AudioManager"). In
// content/ it lies in scene/internal/. None when there is no such asset.

#include "assets/bundles/AssetBundleLoader.h"

namespace InternalAssets {

template <class T>
Ref<T> Load(std::string_view path) {
    AssetBundleLocator bundle = AssetBundleLocator::CreateWithFix("internal/" + std::string(path));
    return AssetBundleLoader::LoadAssetAsDisposable<T>(EnumLoaderType::Scene, bundle, "").LoomEngineAsset();
}

}  // namespace InternalAssets
