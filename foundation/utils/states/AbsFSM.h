#pragma once
// A state machine that decides which state it should be in, and switches to it. Call Decide() whenever the data behind
// that decision have changed.

template <class T>
class AbsFSM {
public:
    virtual void OnEnterState(T state) = 0;
    virtual void OnExitState(T state) = 0;
    virtual T OnDecide() = 0;

    T CurState() const { return mState; }
    void Decide() {
        T next = OnDecide();
        if (next == mState) return;
        OnExitState(mState);
        mState = next;
        OnEnterState(mState);
    }
    void Clear() { mState = T(); }  // without a hook

protected:
    ~AbsFSM() = default;

private:
    T mState{};
};
