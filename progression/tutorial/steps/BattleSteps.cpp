// The battles and their events. Players don't get these lessons now (see GuideSectionTables.h).
#include "config/guide/GuideSectionTables.h"

namespace {

// Id, step, next step, section, parameters, custom event, step to re-enter at, kind.
// Numbers such as 510100992 are right: the tables of parameters have them, too.
// clang-format off
const Guide_Step_Line strikebackSteps[] = {
    {1, 50010000, 50010100, 10006, 50010000, 0, 0, Guide_Type_Enum::Plot},
    {2, 50010100, 50010200, 10006, 50010100, 0, 0, Guide_Type_Enum::Custom_Event},
    {3, 50010200, 50010300, 10006, 50010200, 0, 0, Guide_Type_Enum::Plot},
    {4, 50010300, 50010400, 10006, 50010300, 0, 0, Guide_Type_Enum::View},
    {5, 50010400, 50010500, 10006, 50010400, 0, 0, Guide_Type_Enum::Lag},
    {6, 50010500, 0, 10006, 50010500, 0, 0, Guide_Type_Enum::View},
};

// The first try of a lent hero, which is offered while the first recharge's event runs: before it, in it and after it.
const Guide_Step_Line firstRechargeSteps[] = {
    {1, 8020020, 8020000, 10012, 4121010, 0, 0, Guide_Type_Enum::View},
    {2, 8020000, 8020100, 10012, 8020000, 0, 0, Guide_Type_Enum::Plot},
    {3, 8020100, 0, 10012, 8020100, 0, 0, Guide_Type_Enum::Entity},
};

// The next-step column gives the order, not the size of the ids: 8020220 is followed by 8020200.
// That View step uses parameters 4130000, which beginnerBattleSteps also uses, so a change to them
// shows in both lessons.
const Guide_Step_Line firstRecharge2Steps[] = {
    {1, 8020210, 8020220, 10015, 8020210, 0, 0, Guide_Type_Enum::Lag},
    {2, 8020220, 8020200, 10015, 8020220, 0, 0, Guide_Type_Enum::Plot},
    {3, 8020200, 8020300, 10015, 4130000, 0, 0, Guide_Type_Enum::View},
    {4, 8020300, 0, 10015, 8020300, 0, 0, Guide_Type_Enum::Entity},
};

// The story's callback leads on to the custom event, whose next step of 0 closes the section.
const Guide_Step_Line firstRecharge3Steps[] = {
    {1, 40010000, 40010100, 10016, 40010000, 0, 0, Guide_Type_Enum::Plot},
    {2, 40010100, 0, 10016, 40010100, 0, 0, Guide_Type_Enum::Custom_Event},
};

// The ids rise by 96, 96 and 128, so a following id can't be calculated and has to be copied into
// the next-step column.
const Guide_Step_Line strikebackBuySteps[] = {
    {1, 510100992, 510101088, 10033, 510100992, 0, 0, Guide_Type_Enum::Plot},
    {2, 510101088, 510101184, 10033, 510101088, 0, 0, Guide_Type_Enum::View},
    {3, 510101184, 510101312, 10033, 510101184, 0, 0, Guide_Type_Enum::Lag},
    {4, 510101312, 0, 10033, 510101312, 0, 0, Guide_Type_Enum::View},
};

// Has the same four kinds as strikebackBuySteps, with ids 100000 higher, except for the third:
// 510101184 there, but 510201216 here.
const Guide_Step_Line rtsBrickSteps[] = {
    {1, 510200992, 510201088, 10034, 510200992, 0, 0, Guide_Type_Enum::Plot},
    {2, 510201088, 510201216, 10034, 510201088, 0, 0, Guide_Type_Enum::View},
    {3, 510201216, 510201312, 10034, 510201216, 0, 0, Guide_Type_Enum::Lag},
    {4, 510201312, 0, 10034, 510201312, 0, 0, Guide_Type_Enum::View},
};

// Step 10035300 reads parameters 510301184. The processes search by the parameter column, so the
// two numbers may differ, and renaming a step leaves its parameters alone.
const Guide_Step_Line rtsPersonalbossSteps[] = {
    {1, 510300992, 510301088, 10035, 510300992, 0, 0, Guide_Type_Enum::Plot},
    {2, 510301088, 10035300, 10035, 510301088, 0, 0, Guide_Type_Enum::Lag},
    {3, 10035300, 0, 10035, 510301184, 0, 0, Guide_Type_Enum::Custom_Event},
};

// Sorting these rows by id would break the lesson: 10036300 comes before 10036200, with the far
// larger 1003601088 between them. The fourth step also takes its parameters from another number,
// 1003601216.
const Guide_Step_Line rtsNewyearSteps[] = {
    {1, 10036100, 10036300, 10036, 10036100, 0, 0, Guide_Type_Enum::Plot},
    {2, 10036300, 1003601088, 10036, 10036300, 0, 0, Guide_Type_Enum::Plot},
    {3, 1003601088, 10036200, 10036, 1003601088, 0, 0, Guide_Type_Enum::Lag},
    {4, 10036200, 1003601280, 10036, 1003601216, 0, 0, Guide_Type_Enum::Custom_Event},
    {5, 1003601280, 0, 10036, 1003601280, 0, 0, Guide_Type_Enum::View},
};

// Here the parameter number equals the step id in each row, although the last id, 10037400, is
// smaller than those before it.
const Guide_Step_Line rtsBossSteps[] = {
    {1, 1003700992, 1003701120, 10037, 1003700992, 0, 0, Guide_Type_Enum::Plot},
    {2, 1003701120, 1003701184, 10037, 1003701120, 0, 0, Guide_Type_Enum::Lag},
    {3, 1003701184, 10037400, 10037, 1003701184, 0, 0, Guide_Type_Enum::Custom_Event},
    {4, 10037400, 0, 10037, 10037400, 0, 0, Guide_Type_Enum::View},
};

// Both Lag steps, 10038200 and 10038800, read parameters 7010200, as does a Lag step of
// newerPlugHeroLevelSteps. Changing that one row alters three pauses. The ids run out of order
// here, too: 10038500 comes before 10038300.
const Guide_Step_Line rtsPlugRewardSteps[] = {
    {1, 10038100, 10038200, 10038, 10038100, 0, 0, Guide_Type_Enum::View},
    {2, 10038200, 10038500, 10038, 7010200, 0, 0, Guide_Type_Enum::Lag},
    {3, 10038500, 10038300, 10038, 10038500, 0, 0, Guide_Type_Enum::Custom_Event},
    {4, 10038300, 10038400, 10038, 10038300, 0, 0, Guide_Type_Enum::Plot},
    {5, 10038400, 10038800, 10038, 10038400, 0, 0, Guide_Type_Enum::View},
    {6, 10038800, 10038700, 10038, 7010200, 0, 0, Guide_Type_Enum::Lag},
    {7, 10038700, 0, 10038, 10038700, 0, 0, Guide_Type_Enum::View},
};

}  // namespace

// The arrays are local to this file, so a new one also needs a line here that pairs it with its
// section's name.
ROWS(Guide_Strikeback, strikebackSteps)
ROWS(Guide_First_Recharge, firstRechargeSteps)
ROWS(Guide_First_Recharge_2, firstRecharge2Steps)
ROWS(Guide_First_Recharge_3, firstRecharge3Steps)
ROWS(Guide_Strikeback_Buy, strikebackBuySteps)
ROWS(Guide_Rts_Brick, rtsBrickSteps)
ROWS(Guide_Rts_Personalboss, rtsPersonalbossSteps)
ROWS(Guide_Rts_Newyear, rtsNewyearSteps)
ROWS(Guide_Rts_Boss, rtsBossSteps)
ROWS(Guide_Rts_Plug_Reward, rtsPlugRewardSteps)
// clang-format on
