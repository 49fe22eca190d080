#pragma once
// A chain of levels on a map of areas: winning one opens the next. Nobody uses it yet.

#include "engine/core/SafeAction.h"
#include "scene/properties/collections/ListProperty.h"

enum class RTSAreaState { Invisible = 0, Locked = 1, Open = 2, Occupied = 3 };

class PlayLevelProperty : public Counted {
public:
    explicit PlayLevelProperty(std::string name) : Name(std::move(name)) {}

    std::string Name;
    int32_t Level = 0;
    RTSAreaState AreaState = RTSAreaState::Invisible;
    int32_t LinkedEntityID = 0;  // the entity that shows it on the map
    ListProperty<int32_t> Rewards;
    Ref<PlayLevelProperty> NextLevel;
    SafePredicate<int32_t> OpenCheck;              // takes the level's number
    SafeAction<int32_t, RTSAreaState> OpenEntity;  // handled by the entity that shows it

    void OpenLevel() {
        AreaState = OpenCheck.Invoke(Level) ? RTSAreaState::Open : RTSAreaState::Locked;
        OpenEntity.Invoke(LinkedEntityID, AreaState);
    }
    void Occupy() {
        if (AreaState == RTSAreaState::Occupied) return;
        AreaState = RTSAreaState::Occupied;
        if (NextLevel) NextLevel->OpenLevel();
    }
};
