#pragma once
// The steps of the tutorial's sections. Each section has a table of its own; they all share one kind of row, and are
// found by section.

#include "config/guide/GuideTables.h"

// How a step is played.
NAMED_ENUM(Guide_Type_Enum, None, Lag, View, Entity, Layer, Plot, Custom_Event)

struct Guide_Step_Line {
    int32_t Id = 0;                  // steps run by ascending id
    int32_t Step_Id = 0;             // the id that the player's progress refers to
    int32_t Next_Id = 0;             // Step_Id of the next; 0 ends the section
    int32_t Section_Id = 0;          // of Guide_Section
    int32_t Param_Index = 0;         // finds its row in the table of parameters of its kind
    int32_t Custom_Param_Index = 0;  // above 0: of Guide_Custom_Event, which runs beside the step
    int32_t Reenter_Stepid = 0;  // where to go on if the player left here; 0 from the start, 1 with the next section
    Guide_Type_Enum Guide_Step_Guide_Type_Mask = Guide_Type_Enum();
};
COLUMNS(Guide_Step, Guide_Step_Line, Id, Step_Id, Next_Id, Section_Id, Param_Index, Custom_Param_Index, Reenter_Stepid,
        Guide_Step_Guide_Type_Mask)
struct Guide_Step : CompiledTable<Guide_StepColumns> {};

// The kinds of steps. Nothing uses these rows.
struct Guide_Type_Line {
    int32_t Id = 0;
    Guide_Type_Enum Guide_Type_Guide_Type_Mask = Guide_Type_Enum();
};
COLUMNS(Guide_Type, Guide_Type_Line, Id, Guide_Type_Guide_Type_Mask)
struct Guide_Type : CompiledTable<Guide_TypeColumns> {};

namespace Guide_Step_Parent {

using Steps = std::span<const Guide_Step_Line* const>;

// By ascending id; none for a section without steps.
Steps GetDataContainer(Section_Index_Enum type);
int32_t GetDataCount(Section_Index_Enum type);
Ptr<const Guide_Step_Line> GetLineData(Section_Index_Enum type, int32_t key);
// The rows of a Step_Id; the first one is the step.
Steps Get_Step_IdIndexLineData(Section_Index_Enum type, int32_t key);

}  // namespace Guide_Step_Parent
