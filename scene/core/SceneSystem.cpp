#include "scene/core/SceneSystem.h"

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/buildings/BuildingSystem.h"
#include "config/PresentationTables.h"
#include "engine/core/Random.h"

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

std::string SceneSystem::GetRandomCloudTips() const {
    Ptr<BuildingSystem> buildings = Manager().Building();
    int32_t level = buildings ? buildings->DataProvider().BaseLevel.Value() : 1;
    std::vector<std::string_view> tips;
    for (const Cloud_TipsConfigLine& line : Cloud_TipsConfig::DataList())
        if (line.Minlv <= level && level <= line.Maxlv) tips.push_back(line.Tips);
    return tips.empty() ? "" : Lang::GetString(tips[Random::Range(0, static_cast<int32_t>(tips.size()))]);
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
