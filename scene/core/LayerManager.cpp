#include "scene/core/LayerManager.h"

#include "engine/core/Log.h"
#include "engine/time/Timer.h"
#include "scene/core/SceneContext.h"

void LayerManager::OnInit(std::vector<LayerRegistration> registrations) {
    for (const LayerRegistration& each : registrations)
        if (!each.nextFrame) Create(each);
    for (const Ref<ILayerInterface>& layer : std::vector(layers)) InitLayer(layer);

    std::erase_if(registrations, [](const auto& each) { return !each.nextFrame; });
    Timer::NextFrame([this, registrations] {
        for (const LayerRegistration& each : registrations) {
            Create(each);
            InitLayer(layers.back());
        }
    }).AddTo(disposables);
}

void LayerManager::Create(const LayerRegistration& registration) { layers.push_back(registration.make(context)); }

void LayerManager::InitLayer(const Ref<ILayerInterface>& layer) {
    SceneType type = layer->GetSceneType();
    layer->SetStateType(SceneStateType::Init);
    Guard("making a layer", [&] { layer->OnInit(type); });
    layer->SetStateType(SceneStateType::Pending);
    context.Actions.Invoke(type, SceneStateType::Init, type);
}

void LayerManager::AfterLogin() {
    for (const Ref<ILayerInterface>& layer : std::vector(layers)) {
        SceneType type = layer->GetSceneType();
        layer->SetStateType(SceneStateType::AfterLogin);
        Guard("a layer after the login", [&] { layer->AfterLogin(type); });
        layer->SetStateType(SceneStateType::Pending);
        context.Actions.Invoke(type, SceneStateType::AfterLogin, type);
    }
}

void LayerManager::OnRoutine() {
    for (size_t i = 0; i < layers.size(); ++i) {
        Ref<ILayerInterface> layer = layers[i];
        switch (layer->StateType()) {
            case SceneStateType::AfterLogin:
            case SceneStateType::Clear:
            case SceneStateType::PreLeaveScene:
            case SceneStateType::LeaveScene:
            case SceneStateType::DestroyScene: break;
            case SceneStateType::Update: Guard("a layer's update", [&] { layer->OnUpdate(); }); break;
            default: Guard("a waiting layer", [&] { layer->OnPending(); });
        }
    }
}

void LayerManager::OnLateUpdate() {
    for (size_t i = 0; i < layers.size(); ++i) {
        Ref<ILayerInterface> layer = layers[i];
        if (layer->StateType() == SceneStateType::Update)
            Guard("a layer's late update", [&] { layer->OnLateUpdate(); });
    }
}

void LayerManager::OnUnload() {
    for (const auto& layer : layers) Guard("a layer before it leaves", [&] { layer->OnPreLeave(); });
    for (const auto& layer : layers) Guard("a leaving layer", [&] { layer->OnLeave(); });
    for (const auto& layer : layers) Guard("a layer's end", [&] { layer->OnDestroy(); });
    disposables.Dispose();
}

Ptr<ILayerInterface> LayerManager::Find(SceneType type) const {
    for (const Ref<ILayerInterface>& layer : layers)
        if (layer->GetSceneType() == type) return layer;
    return nullptr;
}
