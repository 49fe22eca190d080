#pragma once
// Tells features to draw less on a weak device. The adaptor measures nothing itself: others set the type and the
// states, and call Apply(). So far only a developers' window does, and no feature listens. Its tasks run again every
// few frames.
//
//   PerformenceAdaptor::Instance().SetPerformenceTypeChange({this, &Fireworks::ShowAsFits}, true);

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/SafeAction.h"

enum class PerformenceType : int32_t { High = 0, Medium = 1, Low = 2, Init = 3 };  // Init: no listener called yet
enum class PerformenceOperationType : int32_t { Manual = 0, Auto = 1 };
enum class AnalysisState : int32_t { None = 0, CPU = 1, Memory = 2, Log = 3, Resolution = 4 };  // Log: CPU and Memory
enum class PerformenceTaskType : int32_t { Fps_Indicator = 0, HideCollisionItem = 1 };

// Actions in the order in which they were added; one may be added twice.
template <class T>
class PerformenceChangeHandler {
public:
    void AddHandler(const Callback<T>& action) { mHandlers.push_back(action); }
    void Remove(const Callback<T>& action) {
        const auto found = std::find(mHandlers.begin(), mHandlers.end(), action);
        if (found != mHandlers.end()) mHandlers.erase(found);
    }
    void Clear() { mHandlers.clear(); }
    bool Empty() const { return mHandlers.empty(); }

    void Execute(T value) {  // also those that are added meanwhile
        for (size_t i = 0; i < mHandlers.size(); ++i) Run(i, value);
    }

    // Runs one action at a time: call Start, then ExecuteNext until it returns -1.
    void Start() { mNext = mHandlers.empty() ? -1 : 0; }
    int32_t ExecuteNext(T value) {
        const auto isInside = [this] { return mNext >= 0 && mNext < static_cast<int32_t>(mHandlers.size()); };
        if (!isInside()) return -1;
        Run(static_cast<size_t>(mNext), value);
        ++mNext;
        if (!isInside()) mNext = -1;
        return mNext;
    }

private:
    void Run(size_t at, T value) {
        const Callback<T> action = mHandlers[at];  // a copy, as the action may change the list
        Guard("adapting the performance", [&] { action(value); });
    }

    std::vector<Callback<T>> mHandlers;
    int32_t mNext = -1;
};

// What a task keeps between its runs.
struct PerformenceParam : Counted {
    virtual void Reset() = 0;
};
struct FPSIndicator : PerformenceParam {  // for a task of the type Fps_Indicator, which nothing registers yet
    float StartTime = -1;
    void Reset() override { StartTime = -1; }
};

class PerformenceTask : public Counted {
public:
    using Handler = Callback<Ptr<PerformenceTask>>;
    PerformenceTask(int32_t interval, Handler handler, Ref<PerformenceParam> param = nullptr)
        : Param(std::move(param)), mInterval(interval), mHandler(std::move(handler)) {}

    const Ref<PerformenceParam> Param;

    void AddCondition(const Function<bool>& condition);
    bool MeetConditions() const;
    void OnExecute(int32_t currentFrame);  // in each frame; a run whose conditions fail counts, too
    void Reset();
    int32_t RunFrame() const { return mRuns; }  // how often it ran

private:
    int32_t mInterval, mLastRun = 0;  // frames
    int32_t mRuns = 0;
    Handler mHandler;
    std::vector<Function<bool>> mConditions;
};

class PerformenceTaskManager {
public:
    void Register(PerformenceTaskType type, const Ref<PerformenceTask>& task);  // the first of a type stays
    void UnRegister(PerformenceTaskType type) { mTasks.Remove(type); }
    void TaskExecute(int32_t currentFrame);
    void ResetAll();

private:
    OrderedMap<PerformenceTaskType, Ref<PerformenceTask>> mTasks;
};

class PerformenceAdaptor : public Counted {
public:
    static PerformenceAdaptor& Instance();

    PerformenceOperationType OperationType = PerformenceOperationType::Auto;  // who chose the type; nothing reads it
    PerformenceType CurrentType = PerformenceType::High;
    PerformenceType IndicatedType = PerformenceType::High;  // the type that is restored when a battle starts

    bool HasState(AnalysisState state) const { return Has(mStates, state); }
    void SetStateOn(AnalysisState state) { mStates |= static_cast<int32_t>(state); }
    void SetStateOff(AnalysisState state) { mStates &= ~static_cast<int32_t>(state); }
    void Apply() { mWillApply = true; }  // at the end of this frame
    void OnBattleStart();                // no battle calls it yet
    void LateUpdate();

    void SetPerformenceTypeChange(const Callback<PerformenceType>& action, bool bActionAtFirst);
    void RemovePerformenceTypeChange(const Callback<PerformenceType>& action);
    PerformenceChangeHandler<bool> OnCPUStateChangeHandler, OnMemoryStateChangeHandler, OnLogStateChangeHandler,
        OnResolutionStateChangeHandler;
    PerformenceChangeHandler<float> OnHideCollisionItemHandler;  // from which distance on things are hidden
    PerformenceTaskManager TaskManager;
    SafeAction<> ClearAction;
    void Clear();  // removes the listeners and restarts the tasks

    // The default reactions to a change of the processor's or the resolution's state. Nothing registers them yet.
    void DefaultCPUStateChange(bool open);
    void DefaultResolutionStateChange(bool open);

protected:
    virtual void OnResolutionAdaptedtoPerformence(PerformenceType type) {}

private:
    static bool Has(int32_t states, AnalysisState state) {
        return (states & static_cast<int32_t>(state)) == static_cast<int32_t>(state);
    }
    void AnalyseStateChange();
    void AnalyseTypeChange();
    bool IsHideUpdateFrame() const;
    void HideCollisionItem();

    PerformenceChangeHandler<PerformenceType> mTypeListeners;
    PerformenceType mLastType = PerformenceType::Init;
    int32_t mStates = 7, mLastStates = 0;  // bits of AnalysisState: all, and none
    int32_t mCurrentFrame = 0;
    bool mWillApply = true;
};
