// Heroes: how they are recruited, raised and posted. Players don't get these lessons now (see GuideSectionTables.h).
#include "config/guide/GuideSectionTables.h"

namespace {

// Id, step, next step, section, parameters, custom event, step to re-enter at, kind. There is no step 1: who would
// re-enter there goes on with the next section.
// clang-format off
const Guide_Step_Line heroUpgradeLevelSteps[] = {
    {1, 7010100, 7010200, 10009, 4121010, 0, 7010210, Guide_Type_Enum::View},
    {2, 7010200, 7010210, 10009, 7010200, 0, 7010210, Guide_Type_Enum::Lag},
    {3, 7010210, 7010300, 10009, 7010210, 0, 7010210, Guide_Type_Enum::Plot},
    {4, 7010300, 7010310, 10009, 7010300, 0, 7010210, Guide_Type_Enum::View},
    {5, 7010310, 7010400, 10009, 7010310, 0, 7010210, Guide_Type_Enum::Lag},
    {6, 7010400, 7010410, 10009, 7010400, 0, 7010210, Guide_Type_Enum::View},
    {7, 7010410, 7010500, 10009, 7010410, 0, 7010210, Guide_Type_Enum::Lag},
    {8, 7010500, 7010510, 10009, 7010500, 0, 7010210, Guide_Type_Enum::View},
    {9, 7010510, 7010600, 10009, 7010510, 0, 7010210, Guide_Type_Enum::Plot},
    {10, 7010600, 7010700, 10009, 7010600, 0, 7010210, Guide_Type_Enum::View},
    {11, 7010700, 7010710, 10009, 7010700, 0, 7010210, Guide_Type_Enum::View},
    {12, 7010710, 7010800, 10009, 7010710, 0, 1, Guide_Type_Enum::Lag},
    {13, 7010800, 7010810, 10009, 7010800, 0, 1, Guide_Type_Enum::Plot},
    {14, 7010810, 7010820, 10009, 7010810, 0, 1, Guide_Type_Enum::View},
    {15, 7010820, 7011300, 10009, 7010820, 0, 1, Guide_Type_Enum::Lag},
    {16, 7011300, 0, 10009, 7011300, 0, 1, Guide_Type_Enum::View},
};

// Up to 7020700 each row re-enters at 7020210. Who leaves at 7020400 goes back and sees 7020300
// and 7020310 again; who leaves at 7020000 skips ahead over the first View. From 7020710 on it is
// 1, so the rest isn't repeated. The parameters 4121010 open five other hero lessons in this file,
// so changing them changes all six.
const Guide_Step_Line heroUpgradeStarSteps[] = {
    {1, 7020000, 7020100, 10010, 7020000, 0, 7020210, Guide_Type_Enum::Lag},
    {2, 7020100, 7020200, 10010, 4121010, 0, 7020210, Guide_Type_Enum::View},
    {3, 7020200, 7020210, 10010, 7020200, 0, 7020210, Guide_Type_Enum::Lag},
    {4, 7020210, 7020300, 10010, 7020210, 0, 7020210, Guide_Type_Enum::Plot},
    {5, 7020300, 7020310, 10010, 7020300, 0, 7020210, Guide_Type_Enum::View},
    {6, 7020310, 7020400, 10010, 7020310, 0, 7020210, Guide_Type_Enum::Lag},
    {7, 7020400, 7020410, 10010, 7020400, 0, 7020210, Guide_Type_Enum::View},
    {8, 7020410, 7020500, 10010, 7020410, 0, 7020210, Guide_Type_Enum::Lag},
    {9, 7020500, 7020700, 10010, 7020500, 0, 7020210, Guide_Type_Enum::View},
    {10, 7020700, 7020710, 10010, 7020700, 0, 7020210, Guide_Type_Enum::View},
    {11, 7020710, 7021100, 10010, 7020710, 0, 1, Guide_Type_Enum::Lag},
    {12, 7021100, 7021200, 10010, 7021100, 0, 1, Guide_Type_Enum::Plot},
    {13, 7021200, 7021500, 10010, 7021200, 0, 1, Guide_Type_Enum::Plot},
    {14, 7021500, 0, 10010, 7021500, 0, 1, Guide_Type_Enum::Custom_Event},
};

// Every row re-enters at 10130000, the last one included, so leaving at any point brings back the
// three Plots; there is no late part that counts as done. The first step is 10130010, though its
// number is higher than that of 10130000, and it is the one step a return leaves out.
const Guide_Step_Line heroComposeSteps[] = {
    {1, 10130010, 10130000, 10011, 4121010, 0, 10130000, Guide_Type_Enum::View},
    {2, 10130000, 10130100, 10011, 10130000, 0, 10130000, Guide_Type_Enum::Plot},
    {3, 10130100, 10130200, 10011, 10130100, 0, 10130000, Guide_Type_Enum::Plot},
    {4, 10130200, 10130300, 10011, 10130200, 0, 10130000, Guide_Type_Enum::Plot},
    {5, 10130300, 10130310, 10011, 10130300, 0, 10130000, Guide_Type_Enum::View},
    {6, 10130310, 10130400, 10011, 10130310, 0, 10130000, Guide_Type_Enum::Lag},
    {7, 10130400, 10130500, 10011, 10130400, 0, 10130000, Guide_Type_Enum::View},
    {8, 10130500, 10130600, 10011, 10130500, 0, 10130000, Guide_Type_Enum::View},
    {9, 10130600, 0, 10011, 10130600, 0, 10130000, Guide_Type_Enum::View},
};

// The Lag 7030730 comes before 7030710 and 7030720 in spite of its number. The re-entry point
// changes from 7030210 to 1 at that Lag, by the order of play: judged by number alone, 7030710
// would seem to come first. A step added before 7030730 should re-enter at 7030210 like its
// neighbours.
const Guide_Step_Line heroUpgradeRankSteps[] = {
    {1, 7030200, 7030210, 10022, 4121010, 0, 7030210, Guide_Type_Enum::View},
    {2, 7030210, 7030300, 10022, 7030210, 0, 7030210, Guide_Type_Enum::Plot},
    {3, 7030300, 7030310, 10022, 7030300, 0, 7030210, Guide_Type_Enum::View},
    {4, 7030310, 7030400, 10022, 7030310, 0, 7030210, Guide_Type_Enum::Lag},
    {5, 7030400, 7030410, 10022, 7030400, 0, 7030210, Guide_Type_Enum::View},
    {6, 7030410, 7030500, 10022, 7030410, 0, 7030210, Guide_Type_Enum::Lag},
    {7, 7030500, 7030510, 10022, 7030500, 0, 7030210, Guide_Type_Enum::View},
    {8, 7030510, 7030600, 10022, 7030510, 0, 7030210, Guide_Type_Enum::Lag},
    {9, 7030600, 7030700, 10022, 7030600, 0, 7030210, Guide_Type_Enum::View},
    {10, 7030700, 7030730, 10022, 7030700, 0, 7030210, Guide_Type_Enum::View},
    {11, 7030730, 7030710, 10022, 7030730, 0, 1, Guide_Type_Enum::Lag},
    {12, 7030710, 7030720, 10022, 7030710, 0, 1, Guide_Type_Enum::Plot},
    {13, 7030720, 0, 10022, 7030720, 0, 1, Guide_Type_Enum::Plot},
};

// The re-entry point moves twice. Up to 7000410 it is 7000210, so the lesson starts over. From
// 7000500 to 7000740 it is 7000710, which lies ahead: who leaves at 7000520 skips 7000530,
// 7000540, 7000550 and 7000740 and goes straight to the closing Plots. From 7000710 on it is 1.
// Note that 7000740 is played before 7000710, so the rows aren't in order of number there.
const Guide_Step_Line heroRecruitSteps[] = {
    // Harmless: it names another section, which nothing reads, and an event beside it that does nothing.
    {1, 7000200, 7000210, 10022, 4121010, 4121010, 7000210, Guide_Type_Enum::View},
    {2, 7000210, 7000220, 10023, 7000210, 0, 7000210, Guide_Type_Enum::Plot},
    {3, 7000220, 7000300, 10023, 7000220, 0, 7000210, Guide_Type_Enum::Plot},
    {4, 7000300, 7000310, 10023, 7000300, 0, 7000210, Guide_Type_Enum::Entity},
    {5, 7000310, 7000400, 10023, 7000310, 0, 7000210, Guide_Type_Enum::Lag},
    {6, 7000400, 7000410, 10023, 7000400, 0, 7000210, Guide_Type_Enum::View},
    {7, 7000410, 7000500, 10023, 7000410, 0, 7000210, Guide_Type_Enum::Plot},
    {8, 7000500, 7000510, 10023, 7000500, 0, 7000710, Guide_Type_Enum::View},
    {9, 7000510, 7000520, 10023, 7000510, 0, 7000710, Guide_Type_Enum::Custom_Event},
    {10, 7000520, 7000530, 10023, 7000520, 0, 7000710, Guide_Type_Enum::View},
    {11, 7000530, 7000540, 10023, 7000530, 0, 7000710, Guide_Type_Enum::Lag},
    {12, 7000540, 7000550, 10023, 7000540, 0, 7000710, Guide_Type_Enum::View},
    {13, 7000550, 7000740, 10023, 7000550, 0, 7000710, Guide_Type_Enum::View},
    {14, 7000740, 7000710, 10023, 7000740, 0, 7000710, Guide_Type_Enum::View},
    {15, 7000710, 7000720, 10023, 7000710, 0, 1, Guide_Type_Enum::Plot},
    {16, 7000720, 7000730, 10023, 7000720, 0, 1, Guide_Type_Enum::Plot},
    {17, 7000730, 7000800, 10023, 7000730, 0, 1, Guide_Type_Enum::Plot},
    {18, 7000800, 0, 10023, 7000800, 0, 1, Guide_Type_Enum::Lag},
};

// The Lag 6201130 is played before the View 6201120, then comes 6201140; sorting by number would
// break this. Up to 6201400 a return goes to 6201110, and from 6201500 on it is 1. The last step
// takes its parameters, 7021500, from the last step of the star lesson, a custom event as well, so
// both lessons end with the same one.
const Guide_Step_Line heroGuardSteps[] = {
    {1, 6201100, 6201110, 10024, 4121010, 0, 6201110, Guide_Type_Enum::View},
    {2, 6201110, 6201130, 10024, 6201110, 0, 6201110, Guide_Type_Enum::Entity},
    {3, 6201130, 6201120, 10024, 6201130, 0, 6201110, Guide_Type_Enum::Lag},
    {4, 6201120, 6201140, 10024, 6201120, 0, 6201110, Guide_Type_Enum::View},
    {5, 6201140, 6201200, 10024, 6201140, 0, 6201110, Guide_Type_Enum::Lag},
    {6, 6201200, 6201300, 10024, 6201200, 0, 6201110, Guide_Type_Enum::View},
    {7, 6201300, 6201400, 10024, 6201300, 0, 6201110, Guide_Type_Enum::View},
    {8, 6201400, 6201500, 10024, 6201400, 0, 6201110, Guide_Type_Enum::View},
    {9, 6201500, 6201600, 10024, 6201500, 0, 1, Guide_Type_Enum::Plot},
    {10, 6201600, 0, 10024, 7021500, 0, 1, Guide_Type_Enum::Custom_Event},
};

// Unlike the other tables here, this one has 0 as the step to re-enter at in each row, and doesn't
// open with the shared View 4121010. Its parameters are all its own, and no Lag parts the three
// Views in a row, 27000200 to 27000400.
const Guide_Step_Line heroFirst6StarSteps[] = {
    {1, 27000100, 27000200, 20020, 27000100, 0, 0, Guide_Type_Enum::Plot},
    {2, 27000200, 27000300, 20020, 27000200, 0, 0, Guide_Type_Enum::View},
    {3, 27000300, 27000400, 20020, 27000300, 0, 0, Guide_Type_Enum::View},
    {4, 27000400, 27000500, 20020, 27000400, 0, 0, Guide_Type_Enum::View},
    {5, 27000500, 27000600, 20020, 27000500, 0, 0, Guide_Type_Enum::Plot},
    {6, 27000600, 0, 20020, 27000600, 0, 0, Guide_Type_Enum::View},
};

}  // namespace

// These lines are the only way to the arrays from outside, as the unnamed namespace hides them.
// The name on the left decides which section gets the rows; the section number inside the rows has
// no say in it. That is why the first recruiting step can carry 10022 and still belong to
// Guide_Hero_Recruit.
ROWS(Guide_Hero_Upgrade_Level, heroUpgradeLevelSteps)
ROWS(Guide_Hero_Upgrade_Star, heroUpgradeStarSteps)
ROWS(Guide_Hero_Compose, heroComposeSteps)
ROWS(Guide_Hero_Upgrade_Rank, heroUpgradeRankSteps)
ROWS(Guide_Hero_Recruit, heroRecruitSteps)
ROWS(Guide_Hero_Guard, heroGuardSteps)
ROWS(Section_Hero_First_6Star, heroFirst6StarSteps)
// clang-format on
