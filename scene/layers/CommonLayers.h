#pragma once
// Small services that take part in every scene.

#include "assets/bundles/AssetBundleDiagnostics.h"
#include "engine/core/SafeAction.h"
#include "scene/core/SceneLayer.h"

// For actions after a certain change of scenes: a listener gets the old and the new scene, and has to remove itself
// when it has acted.
class SwitchInjectorLayer : public ILayerInterface {
public:
    explicit SwitchInjectorLayer(SceneObjectContext& context)
        : ILayerInterface(context, SceneType::None, LayerType::Common) {}

    SafeAction<SceneType, SceneType> OnPostEnterScene;
    Routine OnPostEnter(SceneType from, SceneType to) override {
        OnPostEnterScene.InvokeGuarded("after entering a scene", from, to);
        return {};
    }
};

// A scene without content. It lists the bundles that are still open, which helps to find leaks.
class EmptyLayer : public ILayerInterface {
public:
    explicit EmptyLayer(SceneObjectContext& context) : ILayerInterface(context, SceneType::Empty, LayerType::Scene) {}

    Routine OnPostSwitch(SceneType, SceneType) override {
        AssetBundleLoader::DumpAllAssetBundleLifeCyclesWithCallingStack();
        AssetBundleLoader::DumpAllAssetBundleLifeCycles();
        return {};
    }
};
