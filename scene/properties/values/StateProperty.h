#pragma once
// Sets of states, each a bit. A value may name several; its listeners are called when just that value comes or goes.

#include <optional>

#include "engine/core/SafeAction.h"
#include "scene/properties/collections/KeyValueProperty.h"
#include "scene/properties/values/EnumValue.h"

class State32Property {
public:
    int32_t State() const { return state; }
    bool HasState(EnumValue value) const { return (state & value.number) == value.number; }
    void AddState(EnumValue value);
    void RemoveState(EnumValue value);

    // For a state that ends after a time. The caller waits for that time and calls RemoveStateCheckEndTime, which keeps
    // the state if it was prolonged meanwhile:
    //
    //   states.AddStateWithEndTime(State::Stunned, Clock::RealTime() + 3);
    //   co_await Wait::RealSeconds(3);
    //   states.RemoveStateCheckEndTime(State::Stunned);
    //
    // To end the state earlier, pass the time at which it would have ended.
    void AddStateWithEndTime(EnumValue value, double endTime);
    void RemoveStateCheckEndTime(EnumValue value, std::optional<double> until = {});

    void RegisterStateOnChange(EnumValue value, const Callback<>& enter, const Callback<>& leave);
    void UnRegisterStateOnChange(EnumValue value, const Callback<>& enter, const Callback<>& leave);
    void ClearStateOnChange(EnumValue value) { stateChange.Remove(value.number); }

    void Clear();  // tells nobody

private:
    struct StateChangeProperty {
        SafeAction<> OnEnter, OnLeave;
    };
    void Tell(EnumValue value, SafeAction<> StateChangeProperty::* which) const;

    int32_t state = 0;
    KeyValueProperty<int32_t, StateChangeProperty> stateChange;
    KeyValueProperty<int32_t, double> stateWithEndTime;
};

// Nobody uses it yet.
class State64Property {
public:
    int64_t State() const { return state; }
    bool HasState(int64_t value) const { return (state & value) == value; }
    void AddState(int64_t value) { state |= value; }
    void RemoveState(int64_t value) { state &= ~value; }

private:
    int64_t state = 0;
};
