#pragma once
// For tests of what keeps still during the tutorial: a section stands at its first step, and shows nothing.

#include "progression/tutorial/GuideSystem.h"
#include "progression/tutorial/core/GuideStepProperty.h"

inline void PutInLesson(GuideSystem& guide,
                        Section_Index_Enum index = Section_Index_Enum::Section_Newer_Maincity_Rtsbattle) {
    for (const Ref<GuideSection>& section : GuideSection::MakeAll()) {
        if (section->SectionType != index) continue;
        section->GuideStep->StepData = section->Steps().front();
        guide.GuideExecutive.CurrentSection = section;
    }
}
