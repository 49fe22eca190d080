#include "ui/core/UILoginAutoPopManager.h"

#include "engine/time/Timer.h"
#include "scene/core/SceneSystem.h"
#include "ui/core/UIManager.h"

namespace {

// 0 in scenes where nothing opens.
int32_t BehaviorOf(SceneType scene) {
    switch (scene) {
        case SceneType::Home: return OnEnterHome;
        case SceneType::BigMap: return OnEnterBigMap;
        case SceneType::RTSZone:
        case SceneType::RTSBattle: return OnEnterRTS;
        default: return 0;
    }
}

}  // namespace

void UILoginAutoPopManager::Follow(SceneSystem& scenes) {
    scene = scenes.SceneContext().CurrentSceneType();
    scenes.AddSceneStateAction(SceneType::Login, SceneStateType::AfterLogin, {this, [this] { afterLogin = true; }});
    for (SceneType each : {SceneType::Home, SceneType::BigMap, SceneType::RTSZone, SceneType::RTSBattle}) {
        scenes.AddSceneStateAction(each, SceneStateType::PreSwitch, {this, [this] { scene = SceneType::None; }});
        const auto onEntered = [this, each] {
            scene = each;
            TryPop();
        };
        scenes.AddSceneStateAction(each, SceneStateType::PostEnter, {this, onEntered});
    }
}

void UILoginAutoPopManager::AddPop(AutoPop pop) {
    queue[pop.PopType].push_back(std::move(pop));
    TryPop();
}

// Waits: if several views close together, a new one mustn't be closed with them.
void UILoginAutoPopManager::TryPop() {
    if (attempt.IsDisposed()) attempt = Timer::AfterFrames(0, {this, &UILoginAutoPopManager::Attempt});
}

void UILoginAutoPopManager::Attempt() {
    attempt.Dispose();
    if (!BehaviorOf(scene) || UIManager::Instance().IsShowingPopupView()) return;
    if (DeepLinkOpenUI() || IsInTutorial()) return;
    for (auto& [type, waiting] : queue) {
        const AutoPop& first = waiting.front();
        if ((first.IsAutoPopup && !first.IsAutoPopup()) || !IsMatch(first.PopBehavior)) continue;
        Callback<> show = first.ShowPopupView;
        waiting.pop_front();
        if (waiting.empty()) queue.erase(type);
        show();
        if (!UIManager::Instance().IsShowingPopupView()) TryPop();  // it had nothing to show
        return;
    }
}

bool UILoginAutoPopManager::IsMatch(int32_t behavior) {
    if (behavior & AfterPerLogin && std::exchange(afterLogin, false)) return true;
    return behavior & BehaviorOf(scene);
}
