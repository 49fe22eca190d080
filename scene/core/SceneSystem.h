#pragma once
// The system through which everyone changes scenes, hooks into changes, and reaches the layers:
//
//     Systems().Scene()->TrySwitchScene(SceneType::Home);

#include "app/KelSystemManager.h"
#include "scene/core/SceneContext.h"

class SceneSystem : public KelBaseSystem {
public:
    explicit SceneSystem(KelSystemManager& manager);

    SceneObjectContext& SceneContext() { return context; }
    void TrySwitchScene(SceneType type, Callback<> callback = nullptr, std::optional<Vector3> cameraLookat = {});
    void AddSceneStateAction(SceneType type, SceneStateType state, const Callback<SceneType>& action);
    void RemoveSceneStateAction(SceneType type, SceneStateType state, const Callback<SceneType>& action);
    std::string GetRandomCloudTips() const;  // one for his main building's level; shown on the clouds between scenes
    bool IsInVisitLayer() const { return context.CurrentSceneType() == SceneType::Visit; }

    void OnLoaded() override;
    void OnUpdate(float delta) override;
    void OnLateUpdate(float delta) override;
    void OnAboutToDismissNonPermanentSystems() override;
    void OnUnloaded() override;

private:
    SceneObjectContext context;
};

// Finds a layer, also where there may be no scenes at all: LayerFinderProperty<HomeLayer>::TryFindLayer()
template <class T>
struct LayerFinderProperty {
    static Ptr<T> TryFindLayer() {
        Ptr<SceneSystem> scenes = HasSystems() ? Systems().Scene() : nullptr;
        return scenes != nullptr ? scenes->SceneContext().Layer<T>() : nullptr;
    }
};
