#include "ui/core/UILoginAutoPopManager.h"

#include "engine/time/Timer.h"
#include "scene/core/SceneSystem.h"
#include "ui/core/UIManager.h"

namespace {

constexpr double waitForReply = 0.5;  // seconds between two looks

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
    followed = &scenes;
    entered = scenes.SceneContext().CurrentSceneType();
    scenes.AddSceneStateAction(SceneType::Login, SceneStateType::AfterLogin, {this, [this] { afterLogin = true; }});
    for (SceneType each : {SceneType::Home, SceneType::BigMap, SceneType::RTSZone, SceneType::RTSBattle}) {
        scenes.AddSceneStateAction(each, SceneStateType::PreSwitch, {this, [this] { entered = SceneType::None; }});
        const auto onEntered = [this, each] {
            entered = each;
            TryPop();
        };
        scenes.AddSceneStateAction(each, SceneStateType::PostEnter, {this, onEntered});
    }
}

void UILoginAutoPopManager::AddPop(AutoPop pop) {
    queue[pop.PopType].push_back(std::move(pop));
    TryPop();
}

SceneType UILoginAutoPopManager::OpenScene() const {
    const Ref<SceneSystem> scenes = followed.Lock();
    return scenes && scenes->SceneContext().CurrentSceneType() == entered ? entered : SceneType::None;
}

// Waits: if several views close together, a new one mustn't be closed with them.
void UILoginAutoPopManager::TryPop() {
    if (attempt.IsDisposed()) attempt = Timer::AfterFrames(0, {this, &UILoginAutoPopManager::Attempt});
}

void UILoginAutoPopManager::Attempt() {
    attempt.Dispose();
    if (!BehaviorOf(OpenScene()) || UIManager::IsShowingPopupView()) return;
    if (UIManager::IsWaitingInterfaceVisible()) {  // the reply may lead him elsewhere, and the view would close at once
        attempt = Timer::After(waitForReply, {this, &UILoginAutoPopManager::Attempt});
        return;
    }
    if (DeepLinkOpenUI() || IsInTutorial()) return;
    for (auto& [type, waiting] : queue) {
        const AutoPop& first = waiting.front();
        if ((first.IsAutoPopup && !first.IsAutoPopup()) || !IsMatch(first.PopBehavior)) continue;
        Callback<> show = first.ShowPopupView;
        waiting.pop_front();
        if (waiting.empty()) queue.erase(type);
        show();
        if (!UIManager::IsShowingPopupView()) TryPop();  // it had nothing to show
        return;
    }
}

bool UILoginAutoPopManager::IsMatch(int32_t behavior) {
    if (behavior & AfterPerLogin && std::exchange(afterLogin, false)) return true;
    return behavior & BehaviorOf(OpenScene());
}
