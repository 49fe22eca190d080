/*
 * Takes one section from its wait to its last step. Start refuses a section that has no steps or
 * comes too late; otherwise Begin polls CheckCondition and hands the first step to GuideStep.
 * GuideStep calls NextStep after each step, which follows Next_Id until the last row or an id that
 * isn't in the section, and then GuideExecutive moves on.
 */
#include "progression/tutorial/core/GuideSection.h"

#include "app/KelSystemManager.h"
#include "progression/tutorial/GuideSystem.h"
#include "progression/tutorial/core/GuideStepProperty.h"

namespace {

bool IsTooLate(const GuideSection::Rules& rules) { return rules.HasOutgrown && rules.HasOutgrown(); }

}  // namespace

GuideSection::GuideSection(const Rules& rules, const Guide_Section_Line& row)
    : SectionType(rules.Index), Data(row), GuideStep(Make<GuideStepProperty>()), mRules(rules) {}

std::string GuideSection::Name() const { return EnumText(SectionType); }

Ptr<const Guide_Step_Line> GuideSection::GetStepLine(int32_t stepId) const {
    const Guide_Step_Parent::Steps rows = Guide_Step_Parent::Get_Step_IdIndexLineData(SectionType, stepId);
    return rows.empty() ? nullptr : rows.front();
}

void GuideSection::Start(Ptr<const Guide_Step_Line> from) {
    GuideSystem& guide = *Systems().Guide();
    if (Steps().empty() || IsTooLate(mRules))
        return guide.GuideExecutive.StopCurrentSection(/*closeInterruptView=*/true);
    if (!from) from = Steps().front();
    // Without this, a restart during the wait would find no step of this section, as the other
    // sections save theirs only when the step is shown.
    if (mRules.SavesItsStart) guide.Controller.SaveIdToLocal(from->Step_Id);
    Routine run = Begin(from);
    mRun = run;  // before its start, which may begin the next section at once
    run.Start();
}

bool GuideSection::CheckCondition() {
    using enum Section_Start_Condition_Enum;
    const Section_Start_Condition_Enum condition = Data.Guide_Section_Section_Start_Condition_Mask;
    // Default begins at once, and Custom asks TryOpen if there is one. Another value is never met,
    // so Begin keeps waiting.
    if (condition != Custom) return condition == Default;
    return !mRules.TryOpen || mRules.TryOpen(*this);
}

Routine GuideSection::Begin(Ptr<const Guide_Step_Line> first) {
    while (!CheckCondition()) {
        co_await Wait::Seconds{0.1};
        if (!IsTooLate(mRules)) continue;
        Systems().Guide()->GuideExecutive.StopCurrentSection(/*closeInterruptView=*/true);
        co_return;
    }
    GuideStep->StartStep(first, {this, &GuideSection::NextStep});
}

// The last step ends the section, whatever step it names.
void GuideSection::NextStep() {
    Ptr<const Guide_Step_Line> done = GuideStep->StepData;
    Ptr<const Guide_Step_Line> next = done.Raw() == Steps().back() ? nullptr : GetStepLine(done->Next_Id);
    if (next) return GuideStep->StartStep(next, {this, &GuideSection::NextStep});
    Systems().Guide()->GuideExecutive.GoNextSection();
}

// This ends the section, whether it still waits to begin or already shows a step.
void GuideSection::ClearOnRoutine() {
    // Begin can get here from inside itself, through StopCurrentSection, so this may stop the
    // routine that is now running.
    std::exchange(mRun, {}).Stop();
    ConditionWatch.Dispose();
    GuideStep->Clear();
}
