#pragma once
// The table of steps of each section of the tutorial. Players see only the last seven, Section_Td_...: the others are
// switched off by GuideExecutiveProperty::DebugClose. "Plug" is the short campaign (battle/modes/plug/).

#include "config/guide/GuideSteps.h"

#define GUIDE_STEPS(Section, Table) \
    SAME_COLUMNS(Table, Guide_Step) \
    struct Table : CompiledTable<Table##Columns> {};
GUIDE_SECTIONS(GUIDE_STEPS)
