#pragma once
// A state machine that decides which state it should be in, and switches to it. Call Decide() whenever the data behind
// that decision have changed.

template <class T>
class AbsFSM {
public:
    virtual void OnEnterState(T state) = 0;
    virtual void OnExitState(T state) = 0;
    virtual T OnDecide() = 0;

    T CurState() const { return mCurState; }
    void Decide() {
        T next = OnDecide();
        if (next == mCurState) return;
        OnExitState(mCurState);
        mCurState = next;
        OnEnterState(mCurState);
    }
    void Clear() { mCurState = T(); }  // without a hook

protected:
    ~AbsFSM() = default;

private:
    T mCurState{};
};
