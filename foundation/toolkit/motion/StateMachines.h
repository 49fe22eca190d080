#pragma once
// Small machines for states that are put together from callbacks.
//
//   SimpleFSM<Ref<Guard>> machine(guard);
//   machine.ChangeState(Make<SimpleState<Ref<Guard>>>());
//
// SimpleFSM holds a current state, the one before it and a global one; NamedFSM also finds states by name; LightFSM
// holds a stack. Whoever owns a machine updates it. A state may change the machine when it is
// entered or updated, but not when it is left. Only tests use them.

#include <optional>

#include "engine/core/Callback.h"
#include "engine/core/OrderedMap.h"
#include "foundation/basic/logging/QNLogger.h"

template <class T>
class SimpleFSM;

template <class T>
class SimpleState : public Counted {
public:
    using Call = Callback<SimpleFSM<T>&>;

    virtual void OnEnter(SimpleFSM<T>& fsm) { mOnEnter(fsm); }
    virtual void OnExcute(SimpleFSM<T>& fsm) { mOnUpdate(fsm); }
    virtual void OnExit(SimpleFSM<T>& fsm) { mOnLeave(fsm); }

    Ptr<SimpleState> SetEnter(Call call) { return Set(mOnEnter, std::move(call)); }
    Ptr<SimpleState> SetExcute(Call call) { return Set(mOnUpdate, std::move(call)); }
    Ptr<SimpleState> SetExit(Call call) { return Set(mOnLeave, std::move(call)); }
    void ClearEvents() { mOnEnter = mOnUpdate = mOnLeave = nullptr; }

private:
    Ptr<SimpleState> Set(Call& event, Call call) {
        event = std::move(call);
        return this;
    }
    Call mOnEnter, mOnUpdate, mOnLeave;
};

template <class T>
class NamedState : public SimpleState<T> {
public:
    explicit NamedState(std::string name) : mName(std::move(name)) {}
    const std::string& GetName() const { return mName; }

private:
    std::string mName;
};

template <class T>
class SimpleFSM {
public:
    using State = SimpleState<T>;

    explicit SimpleFSM(T owner = T()) : Owner(std::move(owner)) {}
    virtual ~SimpleFSM() = default;

    const T Owner;

    Ptr<State> CurrentState() const { return mCurrentState; }
    Ptr<State> PreviousState() const { return mPreviousState; }
    Ptr<State> GlobalState() const { return mGlobalState; }

    // A change to the current state leaves it and enters it anew.
    void ChangeState(Ref<State> changeState) {
        if (!changeState) throw std::invalid_argument("ChangeState() argument is null!!");
        if (Ref<State> left = mCurrentState) {
            left->OnExit(*this);
            mPreviousState = left;
        }
        mCurrentState = changeState;
        changeState->OnEnter(*this);
    }
    void GoToPreviousState() {
        if (mPreviousState) ChangeState(mPreviousState);
    }
    void SetGlobalState(Ref<State> state) {  // or none
        if (Ref<State> left = mGlobalState) left->OnExit(*this);
        mGlobalState = state;
        if (state) state->OnEnter(*this);
    }

    void Update() { Run(mCurrentState); }
    void UpdateGlobalState() { Run(mGlobalState); }

private:
    void Run(Ref<State> state) {
        if (state) state->OnExcute(*this);
    }
    Ref<State> mCurrentState, mPreviousState, mGlobalState;
};

template <class T>
class NamedFSM : public SimpleFSM<T> {
public:
    using SimpleFSM<T>::SimpleFSM;
    using SimpleFSM<T>::ChangeState;
    using SimpleFSM<T>::SetGlobalState;

    void AddState(Ref<NamedState<T>> addState) {  // in place of one of that name
        if (!addState) throw std::invalid_argument("AddState argument is null!!");
        mStates[addState->GetName()] = addState;
    }
    Ptr<NamedState<T>> GetState(const std::string& stateName) const {
        const Ref<NamedState<T>>* found = mStates.Find(stateName);
        return found ? Ptr<NamedState<T>>(*found) : nullptr;
    }
    bool HasState(const std::string& stateName) const { return GetState(stateName) != nullptr; }
    bool RemoveState(const std::string& stateName) { return mStates.Remove(stateName); }

    void ChangeState(const std::string& stateName) {
        if (Ptr<NamedState<T>> state = GetState(stateName))
            ChangeState(Ref<SimpleState<T>>(state));
        else
            QNLogger::LogWarning("not have add {0} state.", stateName);
    }
    void SetGlobalState(const std::string& stateName) {  // an unknown name changes nothing
        if (Ptr<NamedState<T>> state = GetState(stateName)) SetGlobalState(Ref<SimpleState<T>>(state));
    }

private:
    OrderedMap<std::string, Ref<NamedState<T>>> mStates;
};

class LightFSM {
public:
    class State : public Counted {
    public:
        virtual void onEnter();
        virtual void onUpdate() { mWhenUpdated(); }
        virtual void onLeave();

        double activeTime() const;  // 0 while it isn't the current one

        Ptr<State> setOnEnter(Callback<> evt);
        Ptr<State> setOnUpdate(Callback<> evt);
        Ptr<State> setOnLeave(Callback<> evt);
        void Clear() { mWhenEntered = mWhenUpdated = mWhenLeft = nullptr; }

    private:
        std::optional<double> mEnterTime;
        Callback<> mWhenEntered, mWhenUpdated, mWhenLeft;
    };

    Ptr<State> getCurrentState() const { return mStack.empty() ? nullptr : Ptr<State>(mStack.back()); }
    Ptr<State> globalState() const { return mGlobalState; }

    // Replaces the whole stack; none empties it. Of the old states, only the top one is told that it is left.
    void setState(Ref<State> newState, bool canTrasitionToSelf = false);
    void pushState(Ref<State> state, bool canPushCurrentState = false);
    Ref<State> popState();  // the one below is entered again
    void stackClear(bool callCurrentStateLeave);
    void setGlobalState(Ref<State> newState, bool canTrasitionToSelf = false);

    void update();
    void updateGlobalState();

private:
    void LeaveCurrent();

    RefList<State> mStack;
    Ref<State> mGlobalState;
};
