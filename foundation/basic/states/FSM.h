#pragma once
// A machine whose states are objects, one for each class, made at the first use and kept. The current one decides
// whether it may be left. Only tests use it.

#include <typeindex>

#include "engine/core/LiveObjects.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/SafeAction.h"
#include "foundation/basic/logging/QNLogger.h"

class IFSMState : public Counted {
public:
    virtual void OnEnter(Ptr<IFSMState> previousState) {}
    virtual void OnExit(Ptr<IFSMState> nextState) {}
    virtual bool SwitchCheck(Ptr<IFSMState> newState) { return true; }
};

template <class BASE_STATE>
class FSM {
public:
    // If `switchEvenOnSameState` is set, a switch to the current state leaves it and enters it again.
    explicit FSM(bool switchEvenOnSameState) : mSwitchEvenOnSameState(switchEvenOnSameState) {}
    virtual ~FSM() = default;

    SafeAction<Ptr<BASE_STATE>, Ptr<BASE_STATE>> StateChangedEvent;  // old state, new state

    Ptr<BASE_STATE> State() const { return mState; }
    std::string StateName() const { return mState ? TypeName(typeid(*mState)) : "NULL"; }
    template <class STATE>
    Ptr<STATE> EnsureGetState() {
        Ref<BASE_STATE>& state = mStates[typeid(STATE)];
        if (!state) {
            state = Make<STATE>();
            onPostCreateState(state);
        }
        return Cast<STATE>(state);
    }
    template <class S>
    bool IsState() {  // makes that state if there is none yet
        return mState && EnsureGetState<S>() == mState;
    }
    // False when the current state doesn't allow it.
    template <class S>
    bool Switch() {
        return Switch(Ref<BASE_STATE>(EnsureGetState<S>()));
    }

    // The same with one that EnsureGetState gave.
    bool Switch(const Ref<BASE_STATE>& newState) {
        if (!IsCachedState(newState)) {
            QNLogger::LogError("Switc to [{0}] with not preregistered", newState ? TypeName(typeid(*newState)) : "");
            return false;
        }
        if (mState && !mState->SwitchCheck(newState)) return false;
        Change(newState);
        return true;
    }
    bool IsCachedState(const Ref<BASE_STATE>& state) const {
        const Ref<BASE_STATE>* cached = state ? mStates.Find(std::type_index(typeid(*state))) : nullptr;
        return cached && *cached == state;
    }

protected:
    virtual void onPostCreateState(Ptr<BASE_STATE> newState) {}
    virtual void onPreSwitchState(Ptr<BASE_STATE> oldState, Ptr<BASE_STATE> newState) {}
    virtual void onPostSwitchState(Ptr<BASE_STATE> oldState, Ptr<BASE_STATE> newState) {
        StateChangedEvent.Invoke(oldState, newState);
    }

private:
    void Change(Ref<BASE_STATE> next) {
        if (!mSwitchEvenOnSameState && next == mState) return;
        onPreSwitchState(mState, next);
        Ref<BASE_STATE> previous = mState;
        if (previous) previous->OnExit(next);
        mState = next;
        next->OnEnter(previous);
        onPostSwitchState(previous, next);
    }

    bool mSwitchEvenOnSameState;
    Ref<BASE_STATE> mState;
    OrderedMap<std::type_index, Ref<BASE_STATE>> mStates;
};
