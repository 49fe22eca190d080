#pragma once
// Plays the tutorial's sections.

#include "config/GuideTables.h"
#include "engine/core/Unbuilt.h"

class GuideExecutiveProperty {
public:
    void StartSpecificSection(Section_Index_Enum section) { Unbuilt(); }
    void StartSpecificSection(Section_Index_Enum section, int32_t stepId) { Unbuilt(); }
    void StartSectionOnHomeBaseLevelup(int32_t level) { Unbuilt(); }
    void StopCurrentSection(bool closeInterruptView) { Unbuilt(); }
};
