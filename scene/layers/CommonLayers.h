#pragma once
// Small services that take part in every scene.

#include "assets/bundles/AssetBundleDiagnostics.h"
#include "engine/core/SafeAction.h"
#include "scene/core/SceneLayer.h"

// For whoever must act once after a certain change of scenes: the listener gets the scene left and the one entered, and
// takes itself away when its moment has come.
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

// A scene without content. Bundles that are still open there are listed, for whoever looks for leaks.
class EmptyLayer : public ILayerInterface {
public:
    explicit EmptyLayer(SceneObjectContext& context) : ILayerInterface(context, SceneType::Empty, LayerType::Scene) {}

    Routine OnPostSwitch(SceneType, SceneType) override {
        AssetBundleLoader::DumpAllAssetBundleLifeCyclesWithCallingStack();
        AssetBundleLoader::DumpAllAssetBundleLifeCycles();
        return {};
    }
};
