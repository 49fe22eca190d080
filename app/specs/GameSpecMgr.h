#pragma once
// Tells a few moments of the whole program to helpers that whoever announces them doesn't know. Listeners run in the next
// frame, once, however often the moment was announced.

#include "engine/core/Disposable.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/SafeAction.h"

enum class GameSpecEvent { GameStartup = 0, SessionInit = 1, LanguageChanged = 2, CDNSwitched = 3 };

class GameSpecMgr : public Counted {
public:
    static GameSpecMgr& Instance();

    void RegisterEventAction(GameSpecEvent event, const Callback<>& action) { actions[event].AddListener(action); }
    void Fire(GameSpecEvent event);

private:
    OrderedMap<GameSpecEvent, SafeAction<>> actions;
    OrderedMap<GameSpecEvent, Disposable> pending;
};
