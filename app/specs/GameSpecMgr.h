#pragma once
// Announces a few events of the whole program, so that their source needn't know the listeners. Listeners run once in
// the next frame, even if the event was announced several times.

#include "engine/core/Disposable.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/SafeAction.h"

// So far only the first two are announced.
enum class GameSpecEvent { GameStartup = 0, SessionInit = 1, LanguageChanged = 2, CDNSwitched = 3 };

class GameSpecMgr : public Counted {
public:
    static GameSpecMgr& Instance();

    void RegisterEventAction(GameSpecEvent event, const Callback<>& action) { mActions[event].AddListener(action); }
    void Fire(GameSpecEvent event);

private:
    OrderedMap<GameSpecEvent, SafeAction<>> mActions;
    OrderedMap<GameSpecEvent, Disposable> mPending;
};
