/*
 * Keeps states as bits and calls the listeners registered under exactly the value that was added
 * or removed. The bits change first, so a listener already sees the new state. A stored end time
 * ends nothing by itself.
 */
#include "scene/properties/values/StateProperty.h"

#include "engine/time/Clock.h"

void State32Property::AddState(EnumValue value) {
    // A value that is partly there is still added: with 1 set, adding 3 tells the listeners of 3.
    if (HasState(value)) return;
    state |= value.number;
    Tell(value, &StateChangeProperty::OnEnter);
}

void State32Property::RemoveState(EnumValue value) {
    if (!HasState(value)) return;
    state &= ~value.number;
    Tell(value, &StateChangeProperty::OnLeave);
}

void State32Property::Tell(EnumValue value, SafeAction<> StateChangeProperty::* which) const {
    if (const StateChangeProperty* found = stateChange.Find(value.number)) (found->*which).Invoke();
}

void State32Property::AddStateWithEndTime(EnumValue value, double endTime) {
    // Does nothing if the state is on; then only its time moves.
    AddState(value);
    stateWithEndTime.Set(value.number, endTime);
}

void State32Property::RemoveStateCheckEndTime(EnumValue value, std::optional<double> until) {
    // If an end at 10 was moved to 12, the check at 10 keeps the state.
    if (until.value_or(Clock::RealTime()) >= stateWithEndTime.TryGetValue(value.number)) RemoveState(value);
}

void State32Property::RegisterStateOnChange(EnumValue value, const Callback<>& enter, const Callback<>& leave) {
    if (enter) stateChange.EnsureGetValue(value.number).OnEnter.AddListener(enter);
    if (leave) stateChange.EnsureGetValue(value.number).OnLeave.AddListener(leave);
}

void State32Property::UnRegisterStateOnChange(EnumValue value, const Callback<>& enter, const Callback<>& leave) {
    StateChangeProperty* found = stateChange.Find(value.number);
    if (!found) return;
    found->OnEnter.RemoveListener(enter);
    found->OnLeave.RemoveListener(leave);
}

void State32Property::Clear() {
    state = 0;
    stateChange.Clear();
    stateWithEndTime.Clear();
}
