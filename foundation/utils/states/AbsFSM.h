#pragma once
// A state machine that decides which state it should be in, and switches to it. Call Decide() whenever the data behind
// that decision have changed.

template <class T>
class AbsFSM {
public:
    virtual void OnEnterState(T state) = 0;
    virtual void OnExitState(T state) = 0;
    virtual T OnDecide() = 0;

    T CurState() const { return curState; }
    void Decide() {
        T next = OnDecide();
        if (next == curState) return;
        OnExitState(curState);
        curState = next;
        OnEnterState(curState);
    }
    void Clear() { curState = T(); }  // without a hook

protected:
    ~AbsFSM() = default;

private:
    T curState{};
};
