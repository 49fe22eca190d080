/*
 * Gathers changes of the type and the states until LateUpdate, then tells the listeners only what
 * differs from what they were last told. Apply merely sets a flag, so several changes within one
 * frame lead to a single comparison, the states before the type. The tasks run after that in the
 * same LateUpdate, so they already meet what the listeners did. The default reaction to the CPU
 * state joins the two halves: it registers or removes the task that passes on the hiding distance.
 */
#include "app/PerformenceAdaptor.h"

#include "engine/core/Slot.h"

namespace {

constexpr float hide_medium_distance = 20, hide_low_distance = 15;

}  // namespace

// ---- tasks ----

void PerformenceTask::AddCondition(const Function<bool>& condition) {
    if (condition && std::find(mConditions.begin(), mConditions.end(), condition) == mConditions.end())
        mConditions.push_back(condition);
}

bool PerformenceTask::MeetConditions() const {
    return std::all_of(mConditions.begin(), mConditions.end(), [](const Function<bool>& each) { return each(); });
}

void PerformenceTask::OnExecute(int32_t currentFrame) {
    // 0 stands for never run, so the first call goes through whatever the interval. With an
    // interval of 3 and a first run in frame 10, frames 11 and 12 end here and 13 is due.
    if (mLastRun != 0 && currentFrame - mLastRun < mInterval) return;
    mLastRun = currentFrame;
    ++mRuns;
    if (MeetConditions()) mHandler(this);
}

void PerformenceTask::Reset() {
    mLastRun = mRuns = 0;
    if (Param) Param->Reset();
}

void PerformenceTaskManager::Register(PerformenceTaskType type, const Ref<PerformenceTask>& task) {
    if (task && !mTasks.Has(type)) mTasks.Set(type, task);
}

void PerformenceTaskManager::TaskExecute(int32_t currentFrame) {
    for (const Ref<PerformenceTask>& task : mTasks.Values())
        Guard("a task of the performance", [&] { task->OnExecute(currentFrame); });
}

void PerformenceTaskManager::ResetAll() {
    for (const auto& [type, task] : mTasks) task->Reset();
}

// ---- the adaptor ----

PerformenceAdaptor& PerformenceAdaptor::Instance() {
    static Slot<Ref<PerformenceAdaptor>> instance;
    if (!*instance) *instance = Make<PerformenceAdaptor>();
    return **instance;
}

void PerformenceAdaptor::LateUpdate() {
    // The flag is cleared before the listeners run, so an Apply that comes from one of them holds
    // for the next frame.
    if (std::exchange(mWillApply, false)) {
        AnalyseStateChange();
        AnalyseTypeChange();
    }
    // Counted up before the tasks run: the first frame is 1, since a task takes 0 for never run.
    ++mCurrentFrame;
    TaskManager.TaskExecute(mCurrentFrame);
}

void PerformenceAdaptor::AnalyseStateChange() {
    const std::pair<AnalysisState, PerformenceChangeHandler<bool>*> handlers[] = {
        {AnalysisState::CPU, &OnCPUStateChangeHandler},
        {AnalysisState::Memory, &OnMemoryStateChangeHandler},
        {AnalysisState::Log, &OnLogStateChangeHandler},
        {AnalysisState::Resolution, &OnResolutionStateChangeHandler},
    };
    for (const auto& [state, handler] : handlers)
        if (HasState(state) != Has(mLastStates, state)) handler->Execute(HasState(state));
    // Only after all four: Log shares its bits with CPU and Memory, so each comparison needs the
    // same earlier states. From 7 to 5, Memory and Log go off and CPU stays on.
    mLastStates = mStates;
}

void PerformenceAdaptor::AnalyseTypeChange() {
    if (CurrentType == mLastType) return;
    mTypeListeners.Execute(CurrentType);
    mLastType = CurrentType;
}

void PerformenceAdaptor::OnBattleStart() {
    if (CurrentType == IndicatedType) return;
    CurrentType = IndicatedType;
    Apply();
}

void PerformenceAdaptor::SetPerformenceTypeChange(const Callback<PerformenceType>& action, bool bActionAtFirst) {
    if (!action) return;
    mTypeListeners.AddHandler(action);
    if (bActionAtFirst) action(CurrentType);
}

void PerformenceAdaptor::RemovePerformenceTypeChange(const Callback<PerformenceType>& action) {
    mTypeListeners.Remove(action);
}

// What was last told is not reset, so listeners added afterwards aren't told it again by Apply.
// ClearAction comes after the lists are emptied, so a listener that it adds stays.
void PerformenceAdaptor::Clear() {
    for (PerformenceChangeHandler<bool>* each : {&OnCPUStateChangeHandler, &OnMemoryStateChangeHandler,
                                                 &OnLogStateChangeHandler, &OnResolutionStateChangeHandler})
        each->Clear();
    mTypeListeners.Clear();
    OnHideCollisionItemHandler.Clear();
    ClearAction.Invoke();
    TaskManager.ResetAll();
}

// ---- what follows the states ----

void PerformenceAdaptor::DefaultCPUStateChange(bool open) {
    if (!open) {
        TaskManager.UnRegister(PerformenceTaskType::Fps_Indicator);  // of others: nothing here registers it
        TaskManager.UnRegister(PerformenceTaskType::HideCollisionItem);
        return;
    }
    const auto task = Make<PerformenceTask>(1, PerformenceTask::Handler(this, &PerformenceAdaptor::HideCollisionItem));
    task->AddCondition({this, &PerformenceAdaptor::IsHideUpdateFrame});
    TaskManager.Register(PerformenceTaskType::HideCollisionItem, task);
}

bool PerformenceAdaptor::IsHideUpdateFrame() const {
    return CurrentType != PerformenceType::High && !OnHideCollisionItemHandler.Empty();
}

void PerformenceAdaptor::HideCollisionItem() {
    OnHideCollisionItemHandler.Execute(CurrentType == PerformenceType::Low ? hide_low_distance : hide_medium_distance);
}

void PerformenceAdaptor::DefaultResolutionStateChange(bool open) {
    // Made anew at each call: the removal finds the earlier one because it compares equal, not
    // because it is the same object.
    const Callback<PerformenceType> adapt(this, &PerformenceAdaptor::OnResolutionAdaptedtoPerformence);
    if (open)
        SetPerformenceTypeChange(adapt, /*bActionAtFirst=*/false);
    else
        RemovePerformenceTypeChange(adapt);
}
