#pragma once
// One section of the tutorial: it waits until it may begin, and then shows its steps, each naming the next.

#include "config/guide/GuideSteps.h"
#include "engine/core/Disposable.h"
#include "engine/time/Routine.h"

class GuideStepProperty;
enum class SceneType;

class GuideSection : public Counted {
public:
    // The rules that differ between the sections (GuideSectionRules.cpp).
    struct Rules {
        Section_Index_Enum Index;
        // Asked every 0.1 s until true; may close windows or end the section; nullptr: begins at once.
        bool (*TryOpen)(GuideSection& section) = nullptr;
        bool (*HasOutgrown)() = nullptr;  // the player no longer needs it
        bool SavesItsStart = false;       // saved as soon as it waits to begin
    };
    // All sections. A saved step that two contain resumes the earlier one.
    static RefList<GuideSection> MakeAll();

    GuideSection(const Rules& rules, const Guide_Section_Line& row);

    const Section_Index_Enum SectionType;
    const Guide_Section_Line& Data;
    const Ref<GuideStepProperty> GuideStep;

    std::string Name() const;
    Guide_Step_Parent::Steps Steps() const { return Guide_Step_Parent::GetDataContainer(SectionType); }
    Ptr<const Guide_Step_Line> GetStepLine(int32_t stepId) const;

    void Start(Ptr<const Guide_Step_Line> from);  // none: from its first step
    void ClearOnRoutine();

    // ---- state that the TryOpen functions keep ----
    SceneType CheckViewType{};  // where the second hunt may begin; set by who starts it
    SerialDisposable ConditionWatch;
    bool HasEnteredBattle = false;

    int32_t RepeatedFrom = 0;  // the step to which RepeatLostUpgrade went back last, since the login

private:
    bool CheckCondition();
    Routine Begin(Ptr<const Guide_Step_Line> first);
    void NextStep();

    const Rules& mRules;
    Routine mRun;
};
