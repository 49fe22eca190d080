// What the tower defence sends the beginner into his city for.
#include "config/guide/GuideSectionTables.h"

namespace {

// Id, step, next step, section, parameters (Param_Index in the table of its kind: Guide_View_Param, Guide_Lag_Param and
// so on), custom event, step to re-enter at, kind. A player who closes the game during a lesson begins it again, or
// continues from the building that he has built. 1: the lesson's task is done, so the lesson doesn't return.
// View 27000200 is the way back, once for each window that lies over the city.
// Event 7021500 closes the upgrade's window, which stays open if the answer was lost with the line.
// clang-format off
const Guide_Step_Line tdNewerMaincitySteps[] = {
    {1, 1000, 1010, 30000, 1010, 0, 0, Guide_Type_Enum::Entity},
    {2, 1010, 1020, 30000, 51001000, 0, 0, Guide_Type_Enum::Lag},
    {3, 1020, 1030, 30000, 4131200, 0, 0, Guide_Type_Enum::View},
    {4, 1030, 1040, 30000, 4131300, 0, 0, Guide_Type_Enum::View},
    {5, 1040, 1050, 30000, 4131400, 0, 1050, Guide_Type_Enum::Lag},
    {6, 1050, 1060, 30000, 4132100, 0, 1050, Guide_Type_Enum::View},
    {7, 1060, 1070, 30000, 4132110, 0, 1, Guide_Type_Enum::Lag},
    {8, 1070, 1080, 30000, 1070, 0, 1, Guide_Type_Enum::Plot},
    {9, 1080, 1082, 30000, 1080, 0, 1, Guide_Type_Enum::Plot},
    {10, 1082, 1090, 30000, 1082, 0, 1, Guide_Type_Enum::Plot},
    {11, 1090, 0, 30000, 1090, 7021500, 1, Guide_Type_Enum::View},
};

// Up to step 2030 the player who comes back starts again at 2000. The row of the wait at 2040
// already names 2050, so leaving during that wait leads to 2050, which uses the same entity
// parameters, 2000, as the first step. From 2090 on the lesson is done. The column of the next
// step links the rows, not steps of ten: 2070 leads to 2072, and that to 2080. A step put in
// between must therefore also be written into the row before it, and the 0 in the last row ends
// the chain.
const Guide_Step_Line tdNewerAssemblySteps[] = {
    {1, 2000, 2010, 30001, 2000, 0, 0, Guide_Type_Enum::Entity},
    {2, 2010, 2020, 30001, 51001000, 0, 0, Guide_Type_Enum::Lag},
    {3, 2020, 2030, 30001, 25110200, 0, 0, Guide_Type_Enum::View},
    {4, 2030, 2040, 30001, 30133400, 0, 0, Guide_Type_Enum::View},
    {5, 2040, 2050, 30001, 51001000, 0, 2050, Guide_Type_Enum::Lag},
    {6, 2050, 2060, 30001, 2000, 0, 2050, Guide_Type_Enum::Entity},
    {7, 2060, 2070, 30001, 51001000, 0, 2050, Guide_Type_Enum::Lag},
    {8, 2070, 2072, 30001, 2070, 0, 2050, Guide_Type_Enum::View},
    {9, 2072, 2080, 30001, 10301030, 0, 2050, Guide_Type_Enum::Lag},
    {10, 2080, 2090, 30001, 2080, 0, 2050, Guide_Type_Enum::View},
    {11, 2090, 2100, 30001, 27000200, 0, 1, Guide_Type_Enum::View},
    {12, 2100, 2110, 30001, 2100, 0, 1, Guide_Type_Enum::Plot},
    {13, 2110, 2120, 30001, 2110, 0, 1, Guide_Type_Enum::Plot},
    {14, 2120, 2130, 30001, 2120, 0, 1, Guide_Type_Enum::Plot},
    {15, 2130, 0, 30001, 1090, 0, 1, Guide_Type_Enum::View},
};

// The re-entry follows the pattern of tdNewerAssemblySteps: 3050 from the wait at 3040 through
// 3090, and 1 from the wait at 3100, before the windows are left. A player who closes the game
// with both windows still open is therefore not taught again. The parameters need not equal the
// step number: 3050 uses the entity row 3000, and several waits share 4131120 or 7010200, so an
// edit to one of those parameter rows changes each step that names it.
const Guide_Step_Line tdNewerTowerJiqiangSteps[] = {
    {1, 3000, 3010, 30002, 3000, 0, 0, Guide_Type_Enum::Entity},
    {2, 3010, 3020, 30002, 51001000, 0, 0, Guide_Type_Enum::Lag},
    {3, 3020, 3030, 30002, 25110200, 0, 0, Guide_Type_Enum::View},
    {4, 3030, 3040, 30002, 30133400, 0, 0, Guide_Type_Enum::View},
    {5, 3040, 3050, 30002, 4131120, 0, 3050, Guide_Type_Enum::Lag},
    {6, 3050, 3060, 30002, 3000, 0, 3050, Guide_Type_Enum::Entity},
    {7, 3060, 3070, 30002, 4131120, 0, 3050, Guide_Type_Enum::Lag},
    {8, 3070, 3072, 30002, 3070, 0, 3050, Guide_Type_Enum::View},
    {9, 3072, 3080, 30002, 7010200, 0, 3050, Guide_Type_Enum::Lag},
    {10, 3080, 3082, 30002, 3080, 0, 3050, Guide_Type_Enum::View},
    {11, 3082, 3090, 30002, 7010200, 0, 3050, Guide_Type_Enum::Lag},
    {12, 3090, 3100, 30002, 3090, 0, 3050, Guide_Type_Enum::View},
    {13, 3100, 3110, 30002, 4131120, 0, 1, Guide_Type_Enum::Lag},
    {14, 3110, 3120, 30002, 27000200, 0, 1, Guide_Type_Enum::View},
    {15, 3120, 3130, 30002, 27000200, 0, 1, Guide_Type_Enum::View},
    {16, 3130, 3140, 30002, 3130, 0, 1, Guide_Type_Enum::Plot},
    {17, 3140, 3150, 30002, 3140, 0, 1, Guide_Type_Enum::Plot},
    {18, 3150, 3160, 30002, 3150, 0, 1, Guide_Type_Enum::Plot},
    {19, 3160, 0, 30002, 1090, 0, 1, Guide_Type_Enum::View},
};

// The lesson has no step in its middle to come back to. Leaving at 4060 means starting over from
// 4000, with the three Plot steps that come before the entity, while leaving at 4070 means that it
// is done. The change lies on the wait right after the last view of the task, so the Plot steps
// from 4080 to 4100 are not repeated for a player who leaves during them.
const Guide_Step_Line tdNewerAutomationSteps[] = {
    {1, 4000, 4010, 30003, 4000, 0, 0, Guide_Type_Enum::Plot},
    {2, 4010, 4020, 30003, 4010, 0, 0, Guide_Type_Enum::Plot},
    {3, 4020, 4030, 30003, 4020, 0, 0, Guide_Type_Enum::Plot},
    {4, 4030, 4040, 30003, 4030, 0, 0, Guide_Type_Enum::Entity},
    {5, 4040, 4050, 30003, 51001000, 0, 0, Guide_Type_Enum::Lag},
    {6, 4050, 4060, 30003, 25110200, 0, 0, Guide_Type_Enum::View},
    {7, 4060, 4070, 30003, 30133400, 0, 0, Guide_Type_Enum::View},
    {8, 4070, 4080, 30003, 51001000, 0, 1, Guide_Type_Enum::Lag},
    {9, 4080, 4090, 30003, 4080, 0, 1, Guide_Type_Enum::Plot},
    {10, 4090, 4100, 30003, 4090, 0, 1, Guide_Type_Enum::Plot},
    {11, 4100, 4110, 30003, 4100, 0, 1, Guide_Type_Enum::Plot},
    {12, 4110, 0, 30003, 1090, 0, 1, Guide_Type_Enum::View},
};

// No Entity row here: the lesson goes from a Plot step straight to its views. It counts as done
// from the wait at 5030, so a player who leaves there does not see the views of 5040 and 5050
// later.
const Guide_Step_Line tdNewerTaskSteps[] = {
    {1, 5000, 5010, 30004, 5000, 0, 0, Guide_Type_Enum::Plot},
    {2, 5010, 5012, 30004, 5010, 0, 0, Guide_Type_Enum::View},
    {3, 5012, 5020, 30004, 10120210, 0, 0, Guide_Type_Enum::Lag},
    {4, 5020, 5030, 30004, 4120500, 0, 0, Guide_Type_Enum::View},
    {5, 5030, 5040, 30004, 51001000, 0, 1, Guide_Type_Enum::Lag},
    {6, 5040, 5050, 30004, 5040, 0, 1, Guide_Type_Enum::View},
    {7, 5050, 0, 30004, 1090, 0, 1, Guide_Type_Enum::View},
};

// This lesson borrows parameters from tdNewerTowerJiqiangSteps: entity 3000 at step 6000, and
// views 3070 and 3090 at 6020 and 6040. Whoever changes those parameter rows changes both lessons;
// the view between them, 6030, is its own. Leaving before 6050 means beginning again at 6000, as
// there is no later step to re-enter at.
const Guide_Step_Line tdNewerTowerJiqiang2Steps[] = {
    {1, 6000, 6010, 30005, 3000, 0, 0, Guide_Type_Enum::Entity},
    {2, 6010, 6020, 30005, 7010200, 0, 0, Guide_Type_Enum::Lag},
    {3, 6020, 6022, 30005, 3070, 0, 0, Guide_Type_Enum::View},
    {4, 6022, 6030, 30005, 7010200, 0, 0, Guide_Type_Enum::Lag},
    {5, 6030, 6032, 30005, 6030, 0, 0, Guide_Type_Enum::View},
    {6, 6032, 6040, 30005, 7010200, 0, 0, Guide_Type_Enum::Lag},
    {7, 6040, 6050, 30005, 3090, 0, 0, Guide_Type_Enum::View},
    {8, 6050, 6060, 30005, 7010200, 0, 1, Guide_Type_Enum::Lag},
    {9, 6060, 6070, 30005, 6060, 0, 1, Guide_Type_Enum::View},
    {10, 6070, 6080, 30005, 7010200, 0, 1, Guide_Type_Enum::Lag},
    {11, 6080, 6090, 30005, 27000200, 0, 1, Guide_Type_Enum::View},
    {12, 6090, 6100, 30005, 27000200, 0, 1, Guide_Type_Enum::View},
    {13, 6100, 6110, 30005, 6100, 0, 1, Guide_Type_Enum::Plot},
    {14, 6110, 6120, 30005, 6110, 0, 1, Guide_Type_Enum::Plot},
    {15, 6120, 6130, 30005, 6120, 0, 1, Guide_Type_Enum::Plot},
    {16, 6130, 0, 30005, 1090, 0, 1, Guide_Type_Enum::View},
};

// The entity at 7010 has parameters 7000300, not the number of its step. From the wait at 7040 the
// lesson is done, so neither view 7050 nor the way back at 7060 is shown again to a player who
// leaves there.
const Guide_Step_Line tdNewerShopSteps[] = {
    {1, 7000, 7010, 30006, 7000, 0, 0, Guide_Type_Enum::Plot},
    {2, 7010, 7020, 30006, 7000300, 0, 0, Guide_Type_Enum::Entity},
    {3, 7020, 7030, 30006, 7010200, 0, 0, Guide_Type_Enum::Lag},
    {4, 7030, 7040, 30006, 7030, 0, 0, Guide_Type_Enum::View},
    {5, 7040, 7050, 30006, 51001000, 0, 1, Guide_Type_Enum::Lag},
    {6, 7050, 7060, 30006, 7050, 0, 1, Guide_Type_Enum::View},
    {7, 7060, 7070, 30006, 27000200, 0, 1, Guide_Type_Enum::View},
    {8, 7070, 0, 30006, 1090, 0, 1, Guide_Type_Enum::View},
};

}  // namespace

// The tables have internal linkage, so they can be reached by name in this file alone, and a new
// one needs its line here. Their sections run from 30000 to 30006 in this order, and the section
// in the rows must fit the name that is given here. Each table ends with view parameters 1090, but
// just the first one's last row adds an event.
ROWS(Section_Td_Newer_Maincity, tdNewerMaincitySteps)
ROWS(Section_Td_Newer_Assembly, tdNewerAssemblySteps)
ROWS(Section_Td_Newer_Tower_Jiqiang, tdNewerTowerJiqiangSteps)
ROWS(Section_Td_Newer_Automation, tdNewerAutomationSteps)
ROWS(Section_Td_Newer_Task, tdNewerTaskSteps)
ROWS(Section_Td_Newer_Tower_Jiqiang_2, tdNewerTowerJiqiang2Steps)
ROWS(Section_Td_Newer_Shop, tdNewerShopSteps)
// clang-format on
