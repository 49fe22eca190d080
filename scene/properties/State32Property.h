#pragma once
// A set of up to 32 states. A value may name several; its listeners are called when just that value is added or removed.

#include "engine/core/SafeAction.h"
#include "engine/time/Clock.h"

template <class E>
class State32Property {
public:
    int32_t State() const { return state; }
    bool HasState(E value) const { return (state & Bits(value)) == Bits(value); }

    void AddState(E value) {
        if (HasState(value)) return;
        state |= Bits(value);
        Tell(value, &Listeners::enter);
    }
    void RemoveState(E value) {
        if (!HasState(value)) return;
        state &= ~Bits(value);
        Tell(value, &Listeners::leave);
    }

    // A state that ends by itself: whoever adds it waits as long and calls the second, which leaves a state that was
    // prolonged meanwhile.
    //
    //   states.AddStateWithEndTime(State::Stunned, Clock::RealTime() + 3);
    //   co_await Wait::RealSeconds(3);
    //   states.RemoveStateCheckEndTime(State::Stunned);
    void AddStateWithEndTime(E value, double endTime) {
        AddState(value);
        endTimes[Bits(value)] = endTime;
    }
    void RemoveStateCheckEndTime(E value) {
        if (Clock::RealTime() >= endTimes.Get(Bits(value))) RemoveState(value);
    }

    void RegisterStateOnChange(E value, const Callback<>& enter, const Callback<>& leave) {
        if (enter) listeners[Bits(value)].enter.AddListener(enter);
        if (leave) listeners[Bits(value)].leave.AddListener(leave);
    }
    void UnRegisterStateOnChange(E value, const Callback<>& enter, const Callback<>& leave) {
        if (Listeners* found = listeners.Find(Bits(value))) {
            found->enter.RemoveListener(enter);
            found->leave.RemoveListener(leave);
        }
    }
    void ClearStateOnChange(E value) { listeners.Remove(Bits(value)); }

    void Clear() {  // tells nobody
        state = 0;
        listeners.Clear();
        endTimes.Clear();
    }

private:
    struct Listeners {
        SafeAction<> enter, leave;
    };
    static int32_t Bits(E value) { return static_cast<int32_t>(value); }
    void Tell(E value, SafeAction<> Listeners::* which) {
        if (const Listeners* found = listeners.Find(Bits(value))) (found->*which).Invoke();
    }

    int32_t state = 0;
    OrderedMap<int32_t, Listeners> listeners;
    OrderedMap<int32_t, double> endTimes;
};
