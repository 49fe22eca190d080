#pragma once
// Work that belongs to scene states. Its owner says when a state's work is due; each piece may ask for a pause between
// two runs. Nobody uses it yet.

#include <map>
#include <memory>

#include "engine/time/Clock.h"
#include "scene/core/SceneContext.h"

class SceneStateController {
public:
    using StateLogic = Callback<SceneStateController*>;

    explicit SceneStateController(SceneObjectContext& context) : SceneContext(context) {}
    SceneObjectContext& SceneContext;

    // `framedelta`: the least pause between two runs, in seconds; 0: runs each time.
    void AddState(SceneStateType type, StateLogic logic, float framedelta) {
        states[type].push_back(std::make_shared<Entry>(std::move(logic), framedelta));
    }
    void RemoveState(SceneStateType type, const StateLogic& logic) {
        auto found = states.find(type);
        if (found == states.end()) return;
        auto& entries = found->second;
        auto entry =
            std::find_if(entries.begin(), entries.end(), [&](const auto& each) { return each->logic == logic; });
        if (entry != entries.end()) entries.erase(entry);
    }
    void ClearState(SceneStateType type) { states.erase(type); }
    void ClearAllState() { states.clear(); }

    // What is added or removed meanwhile counts from the next time on.
    void ExecuteStateLogic(SceneStateType type) {
        auto found = states.find(type);
        if (found == states.end()) return;
        for (const std::shared_ptr<Entry>& entry : std::vector(found->second)) {
            if (entry->frameDelta > 0 && Clock::RealTime() - entry->startTime <= entry->frameDelta) continue;
            entry->startTime = Clock::RealTime();
            entry->logic(this);
        }
    }

private:
    struct Entry {
        Entry(StateLogic logic, float frameDelta) : logic(std::move(logic)), frameDelta(frameDelta) {}
        StateLogic logic;
        float frameDelta;
        double startTime = 0;
    };
    std::map<SceneStateType, std::vector<std::shared_ptr<Entry>>> states;
};
