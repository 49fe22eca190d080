#include "scene/core/SceneSystem.h"

SceneSystem::SceneSystem(KelSystemManager& manager) : KelBaseSystem(manager), context(*this) {}

void SceneSystem::TrySwitchScene(SceneType type, Callback<> callback, std::optional<Vector3> cameraLookat) {
    context.Layers.SwitchScene(type, cameraLookat, std::move(callback));
}

void SceneSystem::AddSceneStateAction(SceneType type, SceneStateType state, const Callback<SceneType>& action) {
    context.Actions.Add(type, state, action);
}

void SceneSystem::RemoveSceneStateAction(SceneType type, SceneStateType state, const Callback<SceneType>& action) {
    context.Actions.Remove(type, state, action);
}

void SceneSystem::OnLoaded() {
    context.Layers.OnInit(RegisteredLayers());
    Initialize(nullptr);
}

void SceneSystem::OnUpdate(float) {
    context.LogicTime += SceneObjectContext::LOGIC_FRAME_DELTA;
    ++context.LogicFrame;
    context.Layers.OnRoutine();
}

void SceneSystem::OnLateUpdate(float) { context.Layers.OnLateUpdate(); }

void SceneSystem::OnAboutToDismissNonPermanentSystems() { context.Routines->StopAllRoutines(); }

void SceneSystem::OnUnloaded() {
    TrySwitchScene(SceneType::None);
    context.Layers.OnUnload();
    context.Routines->StopAllRoutines();
}
