/*
 * Puts one front before the scene context: requests go on to its layer manager, and actions to its
 * action table. The engine's calls drive the rest: loading registers the layers, each update moves
 * the logic clock and then the layers, and unloading takes the layers down before the last
 * routines are stopped.
 */
#include "scene/core/SceneSystem.h"

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/buildings/BuildingSystem.h"
#include "config/general/PresentationTables.h"
#include "engine/core/Random.h"
#include "towerdefence/TDSystem.h"
#include "ui/alerts/ToastOf.h"

SceneSystem::SceneSystem(KelSystemManager& manager) : KelBaseSystem(manager), context(*this) {}

// A refused request shows a toast and goes no further, so its callback is not called. Without a
// tower defence system nothing is refused.
void SceneSystem::TrySwitchScene(SceneType type, Callback<> callback, std::optional<Vector3> cameraLookat) {
    Ptr<TDSystem> towers = Manager().TDSys();
    if (type == SceneType::Home && towers != nullptr && towers->IsCityClosed())
        return ToastOf("td_1900022", towers->GetUnlockHomeStage());  // "Win stage {0} to open this."
    context.LayerManager.SwitchScene(type, cameraLookat, std::move(callback));
}

void SceneSystem::AddSceneStateAction(SceneType type, SceneStateType state, const Callback<SceneType>& action) {
    context.SceneAction.AddSceneStateAction(type, state, action);
}

void SceneSystem::RemoveSceneStateAction(SceneType type, SceneStateType state, const Callback<SceneType>& action) {
    context.SceneAction.RemoveSceneStateAction(type, state, action);
}

std::string SceneSystem::GetRandomCloudTips() const {
    Ptr<BuildingSystem> buildings = Manager().Building();
    int32_t level = buildings ? buildings->DataProvider().BaseLevel.Value() : 1;
    std::vector<std::string_view> tips;
    // Both bounds count: Minlv 3 and Maxlv 5 fit levels 3, 4 and 5. If no line fits, the result is
    // empty.
    for (const Cloud_TipsConfigLine& line : Cloud_TipsConfig::DataList())
        if (line.Minlv <= level && level <= line.Maxlv) tips.push_back(line.Tips);
    return tips.empty() ? "" : Lang::GetString(tips[Random::Range(0, static_cast<int32_t>(tips.size()))]);
}

void SceneSystem::OnLoaded() {
    context.LayerManager.OnInit(RegisteredLayers());
    Initialize(nullptr);  // it needs nothing from the server
}

void SceneSystem::OnUpdate(float) {
    // The clock moves by a fixed step per update, whatever the real delta, and before the layers
    // run.
    context.LogicTime += SceneObjectContext::LOGIC_FRAME_DELTA_FIX;
    ++context.LogicFrame;
    context.LayerManager.OnRoutine();
}

void SceneSystem::OnLateUpdate(float) { context.LayerManager.OnLateUpdate(); }

void SceneSystem::OnAboutToDismissNonPermanentSystems() { context.Routine->StopAll(); }

void SceneSystem::OnUnloaded() {
    TrySwitchScene(SceneType::None);  // to no other scene, so that the current one begins to leave
    context.LayerManager.OnUnload();
    // Catches routines started since the earlier stop.
    context.Routine->StopAll();
}
