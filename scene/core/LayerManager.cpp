/*
 * Makes the layers in two batches, passes them the login, the frames and the end, and finds them
 * by scene type. A layer's state decides its frame: init and login set their own state around the
 * hook and go back to Pending, and OnRoutine and OnLateUpdate read the state to choose a hook.
 * Each hook runs in a Guard of its own.
 */
#include "scene/core/LayerManager.h"

#include "app/KelSystemManager.h"
#include "engine/core/Log.h"
#include "engine/time/Timer.h"
#include "login/LoginSystem.h"
#include "scene/core/SceneSystem.h"

using State = SceneStateType;

void LayerManager::OnInit(std::vector<LayerRegistration> registrations) {
    for (const LayerRegistration& each : registrations)
        if (!each.nextFrame) layers.push_back(each.make(context));
    // The whole first batch is in `layers` before the first OnInit, so a hook can already find the
    // others. The walk is over a copy, because OnInit may add a layer; AddLayer initializes that
    // one itself.
    for (const Ref<ILayerInterface>& layer : RefList<ILayerInterface>(layers)) InitLayer(layer);

    std::erase_if(registrations, [](const auto& each) { return !each.nextFrame; });
    // The rest is captured by value, since the parameter is gone by the next frame.
    Timer::NextFrame([this, registrations] {
        for (const LayerRegistration& each : registrations) AddLayer(each);
    }).AddTo(disposables);
}

void LayerManager::AddLayer(const LayerRegistration& registration) {
    layers.push_back(registration.make(context));
    // InitLayer gets a Ref of its own: if OnInit adds a layer, the list may move its elements, and
    // a reference into it would dangle.
    InitLayer(Ref(layers.back()));
}

void LayerManager::InitLayer(const Ref<ILayerInterface>& layer) {
    const SceneType type = layer->GetSceneType();
    layer->SetStateType(State::Init);
    Guard("making a layer", [&] { layer->OnInit(type); });
    layer->SetStateType(State::Pending);
    context.SceneAction.Invoke(type, State::Init, type);
}

void LayerManager::AfterLogin() {
    for (const Ref<ILayerInterface>& layer : RefList<ILayerInterface>(layers)) {
        const SceneType type = layer->GetSceneType();
        layer->SetStateType(State::AfterLogin);
        Guard("a layer after the login", [&] { layer->AfterLogin(type); });
        layer->SetStateType(State::Pending);
        context.SceneAction.Invoke(type, State::AfterLogin, type);
    }
    if (Ptr<LoginSystem> login = context.SceneSystem.Manager().Login(); login != nullptr)
        login->AfterLogin.Clear();  // each login adds its own
}

// By index, here and in OnLateUpdate: a call may add a layer.
void LayerManager::OnRoutine() {
    for (size_t i = 0; i < layers.size(); ++i) {
        // The copied Ref stays valid if the call makes the list grow. The size is read anew each
        // time, so a layer added now still gets its turn in this frame.
        Ref<ILayerInterface> layer = layers[i];
        switch (layer->StateType()) {
            case State::AfterLogin:
            case State::Clear:
            case State::PreLeaveScene:
            case State::LeaveScene:
            case State::DestroyScene: break;
            case State::Update: Guard("a layer's update", [&] { layer->OnUpdate(); }); break;
            default: Guard("a waiting layer", [&] { layer->OnPending(); });
        }
    }
}

void LayerManager::OnLateUpdate() {
    for (size_t i = 0; i < layers.size(); ++i) {
        Ref<ILayerInterface> layer = layers[i];
        if (layer->StateType() == State::Update) Guard("a layer's late update", [&] { layer->OnLateUpdate(); });
    }
}

void LayerManager::OnUnload() {
    // Three passes, so that every layer has had OnPreLeave before the first OnLeave, and OnLeave
    // before the first OnDestroy. They walk the list itself: these hooks must not add a layer.
    for (const auto& layer : layers) Guard("a layer before it leaves", [&] { layer->OnPreLeave(); });
    for (const auto& layer : layers) Guard("a leaving layer", [&] { layer->OnLeave(); });
    for (const auto& layer : layers) Guard("a layer's end", [&] { layer->OnDestroy(); });
    disposables.Dispose();
}

Ptr<ILayerInterface> LayerManager::TryGetLayer(SceneType type) const {
    for (const Ref<ILayerInterface>& layer : layers)
        if (layer->GetSceneType() == type) return layer;
    return nullptr;
}
