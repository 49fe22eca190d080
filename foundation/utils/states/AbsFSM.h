#pragma once
// Something that decides which state it should be in, and switches when that is another one. Call Decide() whenever
// what it decides by has changed.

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
