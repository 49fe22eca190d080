#include "ui/core/UILoginAutoPopManager.h"

#include "engine/time/Timer.h"
#include "scene/core/SceneSystem.h"
#include "ui/core/UIManager.h"

namespace {

constexpr double replyCheckSeconds = 0.5;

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
    mScenes = &scenes;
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
    const Ref<SceneSystem> scenes = mScenes.Lock();
    return scenes && scenes->SceneContext().CurrentSceneType() == mEntered ? mEntered : SceneType::None;
}

// Waits: if several views close together, a new one mustn't be closed with them.
void UILoginAutoPopManager::TryPop() {
    if (mAttempt.IsDisposed()) mAttempt = Timer::AfterFrames(0, {this, &UILoginAutoPopManager::Attempt});
}

void UILoginAutoPopManager::Attempt() {
    mAttempt.Dispose();
    if (BehaviorOf(OpenScene()) == 0 || UIManager::IsShowingPopupView()) return;
    if (UIManager::IsWaitingInterfaceVisible()) {  // the reply may lead him elsewhere, and the view would close at once
        mAttempt = Timer::After(replyCheckSeconds, {this, &UILoginAutoPopManager::Attempt});
        return;
    }
    if (DeepLinkOpenUI() || IsInTutorial()) return;
    for (const auto& [type, waiting] : mQueue)
        if (TakesTurn(waiting.front())) return OpenFirst(type);
}

// Whether it wants to open and may. It may use up the one view that each login opens whatever the scene.
bool UILoginAutoPopManager::TakesTurn(const AutoPop& pop) {
    if (pop.IsAutoPopup && !pop.IsAutoPopup()) return false;
    if (pop.PopBehavior & AfterPerLogin && std::exchange(mAfterLogin, false)) return true;
    return pop.PopBehavior & BehaviorOf(OpenScene());
}

void UILoginAutoPopManager::OpenFirst(EnumPopType type) {
    std::deque<AutoPop>& waiting = mQueue[type];
    const Callback<> show = waiting.front().ShowPopupView;
    waiting.pop_front();
    if (waiting.empty()) mQueue.erase(type);
    show();
    if (!UIManager::IsShowingPopupView()) TryPop();  // it had nothing to show
}
