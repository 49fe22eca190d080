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
    mFollowed = &scenes;
    mEntered = scenes.SceneContext().CurrentSceneType();
    scenes.AddSceneStateAction(SceneType::Login, SceneStateType::AfterLogin, {this, [this] { mAfterLogin = true; }});
    for (SceneType each : {SceneType::Home, SceneType::BigMap, SceneType::RTSZone, SceneType::RTSBattle}) {
        scenes.AddSceneStateAction(each, SceneStateType::PreSwitch, {this, [this] { mEntered = SceneType::None; }});
        const auto onEntered = [this, each] {
            mEntered = each;
            TryPop();
        };
        scenes.AddSceneStateAction(each, SceneStateType::PostEnter, {this, onEntered});
    }
}

void UILoginAutoPopManager::AddPop(AutoPop pop) {
    mQueue[pop.PopType].push_back(std::move(pop));
    TryPop();
}

SceneType UILoginAutoPopManager::OpenScene() const {
    const Ref<SceneSystem> scenes = mFollowed.Lock();
    return scenes && scenes->SceneContext().CurrentSceneType() == mEntered ? mEntered : SceneType::None;
}

// Waits: if several views close together, a new one mustn't be closed with them.
void UILoginAutoPopManager::TryPop() {
    if (mAttempt.IsDisposed()) mAttempt = Timer::AfterFrames(0, {this, &UILoginAutoPopManager::Attempt});
}

void UILoginAutoPopManager::Attempt() {
    mAttempt.Dispose();
    if (!BehaviorOf(OpenScene()) || UIManager::IsShowingPopupView()) return;
    if (UIManager::IsWaitingInterfaceVisible()) {  // the reply may lead him elsewhere, and the view would close at once
        mAttempt = Timer::After(waitForReply, {this, &UILoginAutoPopManager::Attempt});
        return;
    }
    if (DeepLinkOpenUI() || IsInTutorial()) return;
    for (auto& [type, waiting] : mQueue) {
        const AutoPop& first = waiting.front();
        if ((first.IsAutoPopup && !first.IsAutoPopup()) || !IsMatch(first.PopBehavior)) continue;
        Callback<> show = first.ShowPopupView;
        waiting.pop_front();
        if (waiting.empty()) mQueue.erase(type);
        show();
        if (!UIManager::IsShowingPopupView()) TryPop();  // it had nothing to show
        return;
    }
}

bool UILoginAutoPopManager::IsMatch(int32_t behavior) {
    if (behavior & AfterPerLogin && std::exchange(mAfterLogin, false)) return true;
    return behavior & BehaviorOf(OpenScene());
}
