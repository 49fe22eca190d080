/*
 * Holds an announced event in mPending until a timer of the next frame has run its listeners; this
 * entry is what merges repeats.
 */
#include "app/specs/GameSpecMgr.h"

#include "app/platform/GMTracker.h"
#include "app/specs/ResourceSpec.h"
#include "engine/core/Slot.h"
#include "engine/time/Timer.h"

namespace {
Slot<Ref<GameSpecMgr>> instance;
}

GameSpecMgr& GameSpecMgr::Instance() {
    if (instance.Get() == nullptr) {
        instance.Get() = Make<GameSpecMgr>();
        (*instance)->RegisterEventAction(GameSpecEvent::SessionInit, &ResourcePresentSpec::QueryMode);
        (*instance)->RegisterEventAction(GameSpecEvent::GameStartup, &GMTrackerUtils::TrackActived);
    }
    return **instance;
}

void GameSpecMgr::Fire(GameSpecEvent event) {
    if (mPending.Has(event) || !mActions.Has(event)) return;
    const auto afterwards = [this, event] {
        // The event is still pending while they run, so if a listener fires the same one again,
        // that is dropped.
        mActions[event].InvokeGuarded("a moment of the program");
        mPending.Remove(event);
    };
    mPending.Set(event, Timer::NextFrame({this, afterwards}));
}
