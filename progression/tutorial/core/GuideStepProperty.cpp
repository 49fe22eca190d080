/*
 * Runs one step and calls the next action once when it is done. StartStep saves the step and
 * starts up to two routines: an accompanying custom event, which has no callback, and the step's
 * own process, whose end leads through ForceGoNext to the next step. EndStep raises StepId, which
 * makes callbacks from earlier steps void.
 */
#include "progression/tutorial/core/GuideStepProperty.h"

#include "app/KelSystemManager.h"
#include "progression/tutorial/GuideSystem.h"
#include "progression/tutorial/GuideTracker.h"
#include "progression/tutorial/processes/StepProcesses.h"
#include "scene/core/SceneContext.h"

namespace {

// Stores the routine first: its first part runs at once, and may already begin the next step.
void StoreAndStart(Routine& place, Routine routine) {
    place = routine;
    routine.Start();
}

}  // namespace

void GuideStepProperty::StartStep(Ptr<const Guide_Step_Line> data, Callback<> goNext) {
    GuideSystem& guide = *Systems().Guide();
    const int32_t numberOfThis = StepId;
    mNextAction = std::move(goNext);
    StepData = data;
    StepDataObservable.OnNext(data);
    GMTrackerHelperNew::TrackGuide_Step(guide.GuideExecutive.CurrentSection->Name(), std::to_string(data->Step_Id));
    guide.Controller.SaveIdToLocal(data->Step_Id);
    if (data->Custom_Param_Index > 0) StoreAndStart(mCustomWatchTask, Run(Guide_Type_Enum::Custom_Event, nullptr));
    // The custom event may have ended the step already. StepData then belongs to another step or
    // is null, so the process must not start.
    if (StepId == numberOfThis) StoreAndStart(mWatchTask, Run(data->Guide_Step_Guide_Type_Mask, GoNext_Callback()));
}

Routine GuideStepProperty::Run(Guide_Type_Enum kind, Callback<> done) {
    const int32_t row = StepData->Step_Id;  // kept, as an error may come when the next step is shown
    while (Scenes().LayerManager.InSwitching()) co_await Wait::Seconds{0.05};
    try {
        co_await StepProcess(kind, *this);
    } catch (const std::exception& error) {
        Log::Error("Guide error:stepId:{0}, {1}", row, error.what());
    }
    // Reached after an error too, so a step that fails is passed over instead of blocking the
    // tutorial.
    done();
}

Callback<> GuideStepProperty::GoNext_Callback() {
    const auto goNext = [this, numberOfThis = StepId] {
        if (StepId == numberOfThis) ForceGoNext();
    };
    return {this, goNext};
}

void GuideStepProperty::ForceGoNext() {
    Systems().Guide()->Controller.ClearSaveId();
    EndStep();
    // Emptied before the call, which may start the next step and store a new action here.
    std::exchange(mNextAction, nullptr)();
}

void GuideStepProperty::Clear() {
    EndStep();
    mNextAction = nullptr;
    StepData = nullptr;
    StepDataObservable.OnNext(nullptr);
}

void GuideStepProperty::EndStep() {
    // Raised before the routines stop, so a report that comes while they do is already out of
    // date.
    ++StepId;
    std::exchange(mCustomWatchTask, {}).Stop();
    std::exchange(mWatchTask, {}).Stop();
}
