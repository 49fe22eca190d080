#pragma once
// Shows one step at a time. Steps are numbered: a report that a step is done carries the step's number, so a late or
// repeated report does nothing.

#include "config/guide/GuideSteps.h"
#include "engine/reactive/Subject.h"
#include "engine/time/Routine.h"

class GuideStepProperty : public Counted {
public:
    Ptr<const Guide_Step_Line> StepData;  // none between sections
    Subject<Ptr<const Guide_Step_Line>> StepDataObservable;
    int32_t StepId = 0;  // the number of the present step, one more for each; not the table's id

    void StartStep(Ptr<const Guide_Step_Line> data, Callback<> goNext);
    Callback<> GoNext_Callback();  // ends the step that is shown now, and no other
    void ForceGoNext();
    void Clear();

private:
    Routine Run(Guide_Type_Enum kind, Callback<> done);
    void EndStep();

    Callback<> mNextAction;
    Routine mWatchTask, mCustomWatchTask;
};
