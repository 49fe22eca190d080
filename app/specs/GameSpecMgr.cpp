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
    if (pending.Has(event) || !actions.Has(event)) return;
    const auto afterwards = [this, event] {
        actions[event].InvokeGuarded("a moment of the program");
        pending.Remove(event);
    };
    pending.Set(event, Timer::NextFrame({this, afterwards}));
}
