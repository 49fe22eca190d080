/*
 * Keeps the running section in one reference and lets others follow its steps through the subject
 * that the section carries. Sections are counted, so whoever holds one may outlast the change to
 * the next.
 */
#pragma once
// Plays the tutorial's sections.

#include "config/GuideTables.h"
#include "engine/core/Unbuilt.h"
#include "engine/reactive/Subject.h"

struct Guide_Step_Line;

struct GuideSection : Counted {
    Section_Index_Enum SectionType{};
    Subject<Ptr<const Guide_Step_Line>> StepDataObservable;  // each step that begins
};

class GuideExecutiveProperty {
public:
    Ref<GuideSection> CurrentSection;  // none while none runs

    void StartSpecificSection(Section_Index_Enum section) { Unbuilt(); }
    void StartSpecificSection(Section_Index_Enum section, int32_t stepId) { Unbuilt(); }
    void StartSectionOnHomeBaseLevelup(int32_t level) { Unbuilt(); }
    void StopCurrentSection(bool closeInterruptView) { Unbuilt(); }
};
