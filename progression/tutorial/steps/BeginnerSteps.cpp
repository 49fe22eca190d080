// The first minutes of a new account, in three older versions: "Beginner", "Plug" and "Maincity". All are switched off
// (see GuideSectionTables.h): new players get the lessons of TowerSteps.cpp.
#include "config/guide/GuideSectionTables.h"

namespace {

// Id, step, next step, section, parameters, custom event, step to re-enter at, kind. Nothing reads the next step of a
// section's last one.
// clang-format off
const Guide_Step_Line beginnerFirstguideSteps[] = {
    {1, 3070700, 4239800, 10001, 3070700, 3070700, 0, Guide_Type_Enum::Lag},
    {2, 4239800, 4239900, 10001, 4239800, 0, 4120200, Guide_Type_Enum::Custom_Event},
    {3, 4239900, 4240000, 10001, 4239900, 0, 4120200, Guide_Type_Enum::Lag},
    {4, 4240000, 4240100, 10001, 4240000, 0, 4120200, Guide_Type_Enum::Custom_Event},
    {5, 4240100, 4240200, 10001, 4240100, 0, 4120200, Guide_Type_Enum::Lag},
    {6, 4240200, 4240210, 10001, 4240200, 4240200, 4120200, Guide_Type_Enum::Plot},
    {7, 4240210, 4240400, 10001, 4240210, 0, 4120200, Guide_Type_Enum::Plot},
    {8, 4240400, 4240410, 10001, 4240400, 0, 4120200, Guide_Type_Enum::Custom_Event},
    {9, 4240410, 4240440, 10001, 4240410, 0, 4120200, Guide_Type_Enum::Lag},
    {10, 4240440, 4111300, 10001, 4240440, 0, 4120200, Guide_Type_Enum::Plot},
    {11, 4111300, 4111310, 10001, 4111300, 0, 4120200, Guide_Type_Enum::Custom_Event},
    {12, 4111310, 4111400, 10001, 4111310, 0, 4120200, Guide_Type_Enum::Custom_Event},
    {13, 4111400, 4111500, 10001, 4111400, 0, 4120200, Guide_Type_Enum::Lag},
    {14, 4111500, 4111820, 10001, 4111500, 0, 4120200, Guide_Type_Enum::Custom_Event},
    {15, 4111820, 4111840, 10001, 4111820, 0, 4120200, Guide_Type_Enum::Plot},
    {16, 4111840, 4112100, 10001, 4111840, 0, 4120200, Guide_Type_Enum::Lag},
    {17, 4112100, 4112300, 10001, 4112100, 0, 4120200, Guide_Type_Enum::Custom_Event},
    {18, 4112300, 4112400, 10001, 4112300, 0, 4120200, Guide_Type_Enum::Lag},
    {19, 4112400, 4120200, 10001, 4112400, 0, 4120200, Guide_Type_Enum::Plot},
    {20, 4120200, 4120300, 10001, 4120200, 4120200, 4120200, Guide_Type_Enum::Entity},
    {21, 4120300, 4120400, 10001, 4120300, 0, 4120200, Guide_Type_Enum::Lag},
    {22, 4120400, 4120410, 10001, 4120400, 0, 4120200, Guide_Type_Enum::Plot},
    {23, 4120410, 4120500, 10001, 4120410, 0, 4120200, Guide_Type_Enum::Plot},
    {24, 4120500, 4120600, 10001, 4120500, 0, 4120200, Guide_Type_Enum::Entity},
    {25, 4120600, 0, 10001, 4120600, 0, 4120200, Guide_Type_Enum::Lag},
};

// Each step reads the parameters with its own number. newerPlug3Steps and
// newerMaincityRtsbattleSteps run the same seven parameter rows in the same order under other step
// ids, so an edit to, say, the Lag row 4130020 changes the pause in three sections. Custom event
// 4130000 belongs to the first step here.
const Guide_Step_Line beginnerBattleSteps[] = {
    {1, 4130000, 4130010, 10002, 4130000, 4130000, 0, Guide_Type_Enum::View},
    {2, 4130010, 4130020, 10002, 4130010, 0, 0, Guide_Type_Enum::Entity},
    {3, 4130020, 4130030, 10002, 4130020, 0, 0, Guide_Type_Enum::Lag},
    {4, 4130030, 4130040, 10002, 4130030, 0, 0, Guide_Type_Enum::Entity},
    {5, 4130040, 4130050, 10002, 4130040, 0, 0, Guide_Type_Enum::Lag},
    {6, 4130050, 4130060, 10002, 4130050, 0, 0, Guide_Type_Enum::View},
    {7, 4130060, 0, 10002, 4130060, 0, 0, Guide_Type_Enum::Entity},
};

// These six parameter rows are used again, in the same order, by newerPlug4Steps and
// newerMaincityRtsbattleRewardSteps. The last of them, 4121010, also opens newerPlugHeroLevelSteps
// and firstRechargeSteps, so the control it names is pointed at in five sections.
const Guide_Step_Line beginnerRewardSteps[] = {
    {1, 4120700, 4120800, 10003, 4120700, 0, 0, Guide_Type_Enum::Lag},
    {2, 4120800, 4120900, 10003, 4120800, 0, 0, Guide_Type_Enum::Plot},
    {3, 4120900, 4120910, 10003, 4120900, 0, 0, Guide_Type_Enum::Plot},
    {4, 4120910, 4121000, 10003, 4120910, 0, 0, Guide_Type_Enum::Custom_Event},
    {5, 4121000, 4121010, 10003, 4121000, 0, 0, Guide_Type_Enum::Lag},
    {6, 4121010, 0, 10003, 4121010, 0, 0, Guide_Type_Enum::View},
};

// Other sections use this one in pieces. The two Plot rows open newerPlugEndSteps and close
// newerMaincityRtsbattleRewardSteps, while the Lag and View rows open newerMaincity7Steps. The Lag
// row 10301030 is also the second step of newerMaincity2Steps, newerMaincity3Steps and
// newerMaincity5Steps.
const Guide_Step_Line beginnerShowSteps[] = {
    {1, 10301010, 10301020, 10004, 10301010, 0, 0, Guide_Type_Enum::Plot},
    {2, 10301020, 10301030, 10004, 10301020, 0, 0, Guide_Type_Enum::Plot},
    {3, 10301030, 10301040, 10004, 10301030, 10301030, 0, Guide_Type_Enum::Lag},
    {4, 10301040, 0, 10004, 10301040, 0, 0, Guide_Type_Enum::View},
};

// The step to re-enter at is 4131010, the first one, up to step 4131300, and 4132110 from 4131400
// on. It can lie ahead of the step that was interrupted: from 4131400 the lesson goes on at
// 4132110 and passes over the View step 4132100. When rows are added, both re-entry steps must
// remain in the section.
const Guide_Step_Line beginnerUpgradebaseSteps[] = {
    {1, 4131010, 4131000, 10005, 4131010, 0, 4131010, Guide_Type_Enum::Plot},
    {2, 4131000, 4131100, 10005, 4131000, 0, 4131010, Guide_Type_Enum::View},
    {3, 4131100, 4131110, 10005, 4131100, 0, 4131010, Guide_Type_Enum::Lag},
    {4, 4131110, 4131120, 10005, 4131110, 0, 4131010, Guide_Type_Enum::View},
    {5, 4131120, 4131200, 10005, 4131120, 0, 4131010, Guide_Type_Enum::Lag},
    {6, 4131200, 4131300, 10005, 4131200, 0, 4131010, Guide_Type_Enum::View},
    {7, 4131300, 4131400, 10005, 4131300, 0, 4131010, Guide_Type_Enum::View},
    {8, 4131400, 4132100, 10005, 4131400, 0, 4132110, Guide_Type_Enum::Lag},
    {9, 4132100, 4132110, 10005, 4132100, 0, 4132110, Guide_Type_Enum::View},
    {10, 4132110, 4121300, 10005, 4132110, 0, 4132110, Guide_Type_Enum::Lag},
    {11, 4121300, 4121400, 10005, 4121300, 0, 4132110, Guide_Type_Enum::View},
    {12, 4121400, 4121500, 10005, 4121400, 0, 4132110, Guide_Type_Enum::Lag},
    {13, 4121500, 0, 10005, 4121500, 0, 4132110, Guide_Type_Enum::View},
};

// Step 3070700, with its event of the same number, also opens beginnerFirstguideSteps and
// newerMaincity1Steps, so a step id identifies a row only together with its section. The three
// Plot steps take their parameters from beginnerFirstguideSteps: 4240200, 4240210 and 4240440. The
// event that goes with 4240200 there is left at 0 here.
const Guide_Step_Line newerPlugSteps[] = {
    {1, 3070700, 24000100, 20000, 3070700, 3070700, 0, Guide_Type_Enum::Lag},
    {2, 24000100, 24000200, 20000, 24000100, 24000100, 0, Guide_Type_Enum::Lag},
    {3, 24000200, 24000300, 20000, 4240200, 0, 0, Guide_Type_Enum::Plot},
    {4, 24000300, 24000400, 20000, 4240210, 0, 0, Guide_Type_Enum::Plot},
    {5, 24000400, 24000500, 20000, 24000400, 0, 0, Guide_Type_Enum::Custom_Event},
    {6, 24000500, 24000600, 20000, 24000500, 0, 0, Guide_Type_Enum::Lag},
    {7, 24000600, 24000700, 20000, 4240440, 0, 0, Guide_Type_Enum::Plot},
    {8, 24000700, 0, 20000, 24000700, 0, 0, Guide_Type_Enum::Custom_Event},
};

// Four Plot steps follow one another, and the callback of one story leads to the next. Two of
// them, 4111820 and 4112400, tell parts of beginnerFirstguideSteps. To insert a step, give the row
// before it the new id as its next step; placing the new row between the others doesn't link it.
const Guide_Step_Line newerPlug2Steps[] = {
    {1, 25010000, 25010100, 20001, 25010000, 0, 0, Guide_Type_Enum::Lag},
    {2, 25010100, 25010200, 20001, 4111820, 0, 0, Guide_Type_Enum::Plot},
    {3, 25010200, 25010300, 20001, 25010200, 0, 0, Guide_Type_Enum::Plot},
    {4, 25010300, 25010400, 20001, 4112400, 0, 0, Guide_Type_Enum::Plot},
    {5, 25010400, 25010500, 20001, 25010400, 0, 0, Guide_Type_Enum::Plot},
    {6, 25010500, 25010600, 20001, 25010500, 0, 0, Guide_Type_Enum::View},
    {7, 25010600, 25010700, 20001, 25010600, 0, 0, Guide_Type_Enum::View},
    {8, 25010700, 0, 20001, 25010700, 0, 0, Guide_Type_Enum::Lag},
};

// Two stories of its own come before the seven parameter rows of beginnerBattleSteps. The section
// starts at 25020010 and reaches the lower 25020000 as its third step. Custom event 4130000 stands
// on the first story here, two steps before the View step that reads parameters 4130000; in
// beginnerBattleSteps both numbers share a row.
const Guide_Step_Line newerPlug3Steps[] = {
    {1, 25020010, 25020020, 20002, 25020010, 4130000, 0, Guide_Type_Enum::Plot},
    {2, 25020020, 25020000, 20002, 25020020, 0, 0, Guide_Type_Enum::Plot},
    {3, 25020000, 25020100, 20002, 4130000, 0, 0, Guide_Type_Enum::View},
    {4, 25020100, 25020200, 20002, 4130010, 0, 0, Guide_Type_Enum::Entity},
    {5, 25020200, 25020300, 20002, 4130020, 0, 0, Guide_Type_Enum::Lag},
    {6, 25020300, 25020400, 20002, 4130030, 0, 0, Guide_Type_Enum::Entity},
    {7, 25020400, 25020500, 20002, 4130040, 0, 0, Guide_Type_Enum::Lag},
    {8, 25020500, 25020600, 20002, 4130050, 0, 0, Guide_Type_Enum::View},
    {9, 25020600, 0, 20002, 4130060, 0, 0, Guide_Type_Enum::Entity},
};

// The first six steps repeat beginnerRewardSteps with the same parameters and kinds, and a Lag
// step with parameters of its own, 25080100, is added at the end. Step ids grow by 10000 up to
// 25080000 and then by 100, so they show nothing about the distance between steps.
const Guide_Step_Line newerPlug4Steps[] = {
    {1, 25030000, 25040000, 20003, 4120700, 0, 0, Guide_Type_Enum::Lag},
    {2, 25040000, 25050000, 20003, 4120800, 0, 0, Guide_Type_Enum::Plot},
    {3, 25050000, 25060000, 20003, 4120900, 0, 0, Guide_Type_Enum::Plot},
    {4, 25060000, 25070000, 20003, 4120910, 0, 0, Guide_Type_Enum::Custom_Event},
    {5, 25070000, 25080000, 20003, 4121000, 0, 0, Guide_Type_Enum::Lag},
    {6, 25080000, 25080100, 20003, 4121010, 0, 0, Guide_Type_Enum::View},
    {7, 25080100, 0, 20003, 25080100, 0, 0, Guide_Type_Enum::Lag},
};

// Up to step 25101000 the lesson is re-entered at 25100200, its third step; from 25101100 on the
// column is 0. A player interrupted at 25100900 would thus see the story at 25100200 again, but
// not the two steps before it. Step ids from 25100000 on occur in newerMaincity1Steps as well:
// 25100300 is a View step here and a Lag step there.
const Guide_Step_Line newerPlugHeroLevelSteps[] = {
    {1, 25100000, 25100100, 20004, 4121010, 0, 25100200, Guide_Type_Enum::View},
    {2, 25100100, 25100200, 20004, 7010200, 0, 25100200, Guide_Type_Enum::Lag},
    {3, 25100200, 25100300, 20004, 7010210, 0, 25100200, Guide_Type_Enum::Plot},
    {4, 25100300, 25100400, 20004, 25100300, 0, 25100200, Guide_Type_Enum::View},
    {5, 25100400, 25100500, 20004, 7010310, 0, 25100200, Guide_Type_Enum::Lag},
    {6, 25100500, 25100600, 20004, 7010400, 0, 25100200, Guide_Type_Enum::View},
    {7, 25100600, 25100700, 20004, 7010410, 0, 25100200, Guide_Type_Enum::Lag},
    {8, 25100700, 25100800, 20004, 7010500, 0, 25100200, Guide_Type_Enum::View},
    {9, 25100800, 25100900, 20004, 7010510, 0, 25100200, Guide_Type_Enum::Plot},
    {10, 25100900, 25101000, 20004, 7010600, 0, 25100200, Guide_Type_Enum::View},
    {11, 25101000, 25101100, 20004, 7010700, 0, 25100200, Guide_Type_Enum::View},
    {12, 25101100, 25101200, 20004, 7010710, 0, 0, Guide_Type_Enum::Lag},
    {13, 25101200, 25101300, 20004, 7010800, 0, 0, Guide_Type_Enum::Plot},
    {14, 25101300, 25101400, 20004, 7010810, 0, 0, Guide_Type_Enum::View},
    {15, 25101400, 25101500, 20004, 7010820, 0, 0, Guide_Type_Enum::Lag},
    {16, 25101500, 0, 20004, 7011300, 0, 0, Guide_Type_Enum::View},
};

// Every row is re-entered at 25081000, so an interruption at any point replays both stories. Their
// parameters come from beginnerShowSteps; only the closing custom event has its own, 26000000.
const Guide_Step_Line newerPlugEndSteps[] = {
    {1, 25081000, 25081100, 20005, 10301010, 0, 25081000, Guide_Type_Enum::Plot},
    {2, 25081100, 26000000, 20005, 10301020, 0, 25081000, Guide_Type_Enum::Plot},
    {3, 26000000, 0, 20005, 26000000, 0, 25081000, Guide_Type_Enum::Custom_Event},
};

// Repeats the first nineteen steps of beginnerFirstguideSteps, with the same kinds and parameters
// but new step ids. From the second step on, re-entry goes to 25101700, the last step, so an
// interrupted player gets just the closing story. Event 4120200 stands on that story here, whereas
// in beginnerFirstguideSteps it stands on the Entity step that follows it.
const Guide_Step_Line newerMaincity1Steps[] = {
    {1, 3070700, 25100000, 20010, 3070700, 3070700, 0, Guide_Type_Enum::Lag},
    {2, 25100000, 25100100, 20010, 4239800, 0, 25101700, Guide_Type_Enum::Custom_Event},
    {3, 25100100, 25100200, 20010, 4239900, 0, 25101700, Guide_Type_Enum::Lag},
    {4, 25100200, 25100300, 20010, 4240000, 0, 25101700, Guide_Type_Enum::Custom_Event},
    {5, 25100300, 25100400, 20010, 4240100, 0, 25101700, Guide_Type_Enum::Lag},
    {6, 25100400, 25100500, 20010, 4240200, 4240200, 25101700, Guide_Type_Enum::Plot},
    {7, 25100500, 25100600, 20010, 4240210, 0, 25101700, Guide_Type_Enum::Plot},
    {8, 25100600, 25100700, 20010, 4240400, 0, 25101700, Guide_Type_Enum::Custom_Event},
    {9, 25100700, 25100800, 20010, 4240410, 0, 25101700, Guide_Type_Enum::Lag},
    {10, 25100800, 25100900, 20010, 4240440, 0, 25101700, Guide_Type_Enum::Plot},
    {11, 25100900, 25101000, 20010, 4111300, 0, 25101700, Guide_Type_Enum::Custom_Event},
    {12, 25101000, 25101100, 20010, 4111310, 0, 25101700, Guide_Type_Enum::Custom_Event},
    {13, 25101100, 25101200, 20010, 4111400, 0, 25101700, Guide_Type_Enum::Lag},
    {14, 25101200, 25101300, 20010, 4111500, 0, 25101700, Guide_Type_Enum::Custom_Event},
    {15, 25101300, 25101400, 20010, 4111820, 0, 25101700, Guide_Type_Enum::Plot},
    {16, 25101400, 25101500, 20010, 4111840, 0, 25101700, Guide_Type_Enum::Lag},
    {17, 25101500, 25101600, 20010, 4112100, 0, 25101700, Guide_Type_Enum::Custom_Event},
    {18, 25101600, 25101700, 20010, 4112300, 0, 25101700, Guide_Type_Enum::Lag},
    {19, 25101700, 25101800, 20010, 4112400, 4120200, 25101700, Guide_Type_Enum::Plot},
};

// Steps up to 25110300 are re-entered at the beginning, later ones at 25110800, the closing Lag.
// An interruption at the View step 25110500 therefore skips the View step 25110700 as well. Two of
// the pauses share parameters 4131400 with beginnerUpgradebaseSteps, so they can't be tuned
// separately.
const Guide_Step_Line newerMaincity2Steps[] = {
    {1, 25110000, 25110100, 20011, 25110000, 0, 25110000, Guide_Type_Enum::Entity},
    {2, 25110100, 25110200, 20011, 10301030, 0, 25110000, Guide_Type_Enum::Lag},
    {3, 25110200, 25110300, 20011, 25110200, 0, 25110000, Guide_Type_Enum::View},
    {4, 25110300, 25110400, 20011, 25110300, 0, 25110000, Guide_Type_Enum::View},
    {5, 25110400, 25110500, 20011, 4131400, 0, 25110800, Guide_Type_Enum::Lag},
    {6, 25110500, 25110600, 20011, 25110500, 0, 25110800, Guide_Type_Enum::View},
    {7, 25110600, 25110700, 20011, 4131400, 0, 25110800, Guide_Type_Enum::Lag},
    {8, 25110700, 25110800, 20011, 25110700, 0, 25110800, Guide_Type_Enum::View},
    {9, 25110800, 0, 20011, 25110800, 0, 25110800, Guide_Type_Enum::Lag},
};

// The two View steps in the middle read parameters 25110200 and 25110300 of newerMaincity2Steps,
// so they look for the same controls as that lesson. Custom event 25120200 is set on the first of
// them. Re-entry changes from the first step to the closing Lag at 25120400, right after these
// two.
const Guide_Step_Line newerMaincity3Steps[] = {
    {1, 25120000, 25120100, 20012, 25120000, 0, 25120000, Guide_Type_Enum::Entity},
    {2, 25120100, 25120200, 20012, 10301030, 0, 25120000, Guide_Type_Enum::Lag},
    {3, 25120200, 25120300, 20012, 25110200, 25120200, 25120000, Guide_Type_Enum::View},
    {4, 25120300, 25120400, 20012, 25110300, 0, 25120000, Guide_Type_Enum::View},
    {5, 25120400, 25120500, 20012, 4131400, 0, 25120600, Guide_Type_Enum::Lag},
    {6, 25120500, 25120600, 20012, 25120500, 0, 25120600, Guide_Type_Enum::View},
    {7, 25120600, 0, 20012, 25120600, 0, 25120600, Guide_Type_Enum::Lag},
};

// Most parameters here are numbered 301301 to 301306 followed by 00, apart from the last row,
// which uses its own id. The event column follows no single rule: the Entity step has its step id
// there, 25130100, and the View step after it has its parameter number, 30130300. Copy these
// values instead of deriving them.
const Guide_Step_Line newerMaincity4Steps[] = {
    {1, 25130000, 25130100, 20013, 30130100, 0, 25130000, Guide_Type_Enum::Plot},
    {2, 25130100, 25130200, 20013, 30130200, 25130100, 25130000, Guide_Type_Enum::Entity},
    {3, 25130200, 25130300, 20013, 30130300, 30130300, 25130000, Guide_Type_Enum::View},
    {4, 25130300, 25130400, 20013, 30130400, 0, 25130000, Guide_Type_Enum::View},
    {5, 25130400, 25130500, 20013, 30130500, 0, 25130600, Guide_Type_Enum::Lag},
    {6, 25130500, 25130600, 20013, 30130600, 0, 25130600, Guide_Type_Enum::View},
    {7, 25130600, 0, 20013, 25130600, 0, 25130600, Guide_Type_Enum::Lag},
};

// Begins with the Entity parameters 25120000 of newerMaincity3Steps, so the same entity is pointed
// at, but goes on to View steps with parameters of its own. The pause at 25140400 reads 24000100,
// which also times the second step of newerPlugSteps. From that pause on, re-entry goes to the
// closing Lag.
const Guide_Step_Line newerMaincity5Steps[] = {
    {1, 25140000, 25140100, 20014, 25120000, 0, 25140000, Guide_Type_Enum::Entity},
    {2, 25140100, 25140200, 20014, 10301030, 0, 25140000, Guide_Type_Enum::Lag},
    {3, 25140200, 25140300, 20014, 25140200, 25140200, 25140000, Guide_Type_Enum::View},
    {4, 25140300, 25140400, 20014, 25140300, 0, 25140000, Guide_Type_Enum::View},
    {5, 25140400, 25140500, 20014, 24000100, 0, 25140600, Guide_Type_Enum::Lag},
    {6, 25140500, 25140600, 20014, 25140500, 0, 25140600, Guide_Type_Enum::View},
    {7, 25140600, 0, 20014, 25140600, 0, 25140600, Guide_Type_Enum::Lag},
};

// Re-entry changes at 25150800, the ninth step, from the beginning to 25151300. An interruption at
// 25151000 thus leaves out the View steps 25151100 and 25151200, while one at 25151500 goes back
// and replays the stories from 25151300. Parameter numbers don't give the order: 7000740 is used
// before 7000710.
const Guide_Step_Line newerMaincity6Steps[] = {
    {1, 25150000, 25150100, 20015, 25150000, 0, 25150000, Guide_Type_Enum::Plot},
    {2, 25150100, 25150200, 20015, 7000220, 0, 25150000, Guide_Type_Enum::Plot},
    {3, 25150200, 25150300, 20015, 7000300, 0, 25150000, Guide_Type_Enum::Entity},
    {4, 25150300, 25150400, 20015, 7000310, 0, 25150000, Guide_Type_Enum::Lag},
    {5, 25150400, 25150500, 20015, 7000400, 0, 25150000, Guide_Type_Enum::View},
    {6, 25150500, 25150600, 20015, 7000410, 0, 25150000, Guide_Type_Enum::Plot},
    {7, 25150600, 25150700, 20015, 7000500, 0, 25150000, Guide_Type_Enum::View},
    {8, 25150700, 25150800, 20015, 7000510, 0, 25150000, Guide_Type_Enum::Custom_Event},
    {9, 25150800, 25150900, 20015, 7000520, 0, 25151300, Guide_Type_Enum::View},
    {10, 25150900, 25151000, 20015, 7000530, 0, 25151300, Guide_Type_Enum::Lag},
    {11, 25151000, 25151100, 20015, 7000540, 0, 25151300, Guide_Type_Enum::View},
    {12, 25151100, 25151200, 20015, 7000550, 0, 25151300, Guide_Type_Enum::View},
    {13, 25151200, 25151300, 20015, 7000740, 0, 25151300, Guide_Type_Enum::View},
    {14, 25151300, 25151400, 20015, 7000710, 0, 25151300, Guide_Type_Enum::Plot},
    {15, 25151400, 25151500, 20015, 7000720, 0, 25151300, Guide_Type_Enum::Plot},
    {16, 25151500, 25151600, 20015, 7000730, 0, 25151300, Guide_Type_Enum::Plot},
    {17, 25151600, 0, 20015, 7000800, 0, 25151300, Guide_Type_Enum::Lag},
};

// Joins the last two steps of beginnerShowSteps to all thirteen of beginnerUpgradebaseSteps, which
// makes fifteen. Re-entry changes at the same pause, parameters 4131400, but leads one step
// further than there: to the View step with parameters 4121300 instead of the Lag step before it.
const Guide_Step_Line newerMaincity7Steps[] = {
    {1, 25160000, 25160100, 20016, 10301030, 10301030, 25160000, Guide_Type_Enum::Lag},
    {2, 25160100, 25160200, 20016, 10301040, 0, 25160000, Guide_Type_Enum::View},
    {3, 25160200, 25160300, 20016, 4131010, 0, 25160000, Guide_Type_Enum::Plot},
    {4, 25160300, 25160400, 20016, 4131000, 0, 25160000, Guide_Type_Enum::View},
    {5, 25160400, 25160500, 20016, 4131100, 0, 25160000, Guide_Type_Enum::Lag},
    {6, 25160500, 25160600, 20016, 4131110, 0, 25160000, Guide_Type_Enum::View},
    {7, 25160600, 25160700, 20016, 4131120, 0, 25160000, Guide_Type_Enum::Lag},
    {8, 25160700, 25160800, 20016, 4131200, 0, 25160000, Guide_Type_Enum::View},
    {9, 25160800, 25160900, 20016, 4131300, 0, 25160000, Guide_Type_Enum::View},
    {10, 25160900, 25161000, 20016, 4131400, 0, 25161200, Guide_Type_Enum::Lag},
    {11, 25161000, 25161100, 20016, 4132100, 0, 25161200, Guide_Type_Enum::View},
    {12, 25161100, 25161200, 20016, 4132110, 0, 25161200, Guide_Type_Enum::Lag},
    {13, 25161200, 25161300, 20016, 4121300, 0, 25161200, Guide_Type_Enum::View},
    {14, 25161300, 25161400, 20016, 4121400, 0, 25161200, Guide_Type_Enum::Lag},
    {15, 25161400, 0, 20016, 4121500, 0, 25161200, Guide_Type_Enum::View},
};

// The first five steps read the parameters of the last five in beginnerFirstguideSteps, 4120300 to
// 4120600, and the other seven those of beginnerBattleSteps. Custom event 4130000 isn't set on the
// View step here, and the re-entry column is 0 throughout.
const Guide_Step_Line newerMaincityRtsbattleSteps[] = {
    {1, 25170000, 25170100, 20017, 4120300, 0, 0, Guide_Type_Enum::Lag},
    {2, 25170100, 25170200, 20017, 4120400, 0, 0, Guide_Type_Enum::Plot},
    {3, 25170200, 25170300, 20017, 4120410, 0, 0, Guide_Type_Enum::Plot},
    {4, 25170300, 25170400, 20017, 4120500, 0, 0, Guide_Type_Enum::Entity},
    {5, 25170400, 25170500, 20017, 4120600, 0, 0, Guide_Type_Enum::Lag},
    {6, 25170500, 25170600, 20017, 4130000, 0, 0, Guide_Type_Enum::View},
    {7, 25170600, 25170700, 20017, 4130010, 0, 0, Guide_Type_Enum::Entity},
    {8, 25170700, 25170800, 20017, 4130020, 0, 0, Guide_Type_Enum::Lag},
    {9, 25170800, 25170900, 20017, 4130030, 0, 0, Guide_Type_Enum::Entity},
    {10, 25170900, 25171000, 20017, 4130040, 0, 0, Guide_Type_Enum::Lag},
    {11, 25171000, 25171100, 20017, 4130050, 0, 0, Guide_Type_Enum::View},
    {12, 25171100, 0, 20017, 4130060, 0, 0, Guide_Type_Enum::Entity},
};

// The six steps of beginnerRewardSteps come first, then the two stories of beginnerShowSteps. As
// the last story's next step is 0, the View and Lag steps that follow it in beginnerShowSteps
// aren't part of this section; newerMaincity7Steps opens with them.
const Guide_Step_Line newerMaincityRtsbattleRewardSteps[] = {
    {1, 25180000, 25180100, 20018, 4120700, 0, 0, Guide_Type_Enum::Lag},
    {2, 25180100, 25180200, 20018, 4120800, 0, 0, Guide_Type_Enum::Plot},
    {3, 25180200, 25180300, 20018, 4120900, 0, 0, Guide_Type_Enum::Plot},
    {4, 25180300, 25180400, 20018, 4120910, 0, 0, Guide_Type_Enum::Custom_Event},
    {5, 25180400, 25180500, 20018, 4121000, 0, 0, Guide_Type_Enum::Lag},
    {6, 25180500, 25180600, 20018, 4121010, 0, 0, Guide_Type_Enum::View},
    {7, 25180600, 25180700, 20018, 10301010, 0, 0, Guide_Type_Enum::Plot},
    {8, 25180700, 0, 20018, 10301020, 0, 0, Guide_Type_Enum::Plot},
};

}  // namespace

// Pairs each section's name with its array, in the order of the arrays above. The section number
// is repeated inside the rows, so rows copied from one array to another need the new number in
// their fourth column, and a new array needs a line here.
ROWS(Guide_Beginner_Firstguide, beginnerFirstguideSteps)
ROWS(Guide_Beginner_Battle, beginnerBattleSteps)
ROWS(Guide_Beginner_Reward, beginnerRewardSteps)
ROWS(Guide_Beginner_Show, beginnerShowSteps)
ROWS(Guide_Beginner_Upgradebase, beginnerUpgradebaseSteps)
ROWS(Section_Newer_Plug, newerPlugSteps)
ROWS(Section_Newer_Plug_2, newerPlug2Steps)
ROWS(Section_Newer_Plug_3, newerPlug3Steps)
ROWS(Section_Newer_Plug_4, newerPlug4Steps)
ROWS(Section_Newer_Plug_Hero_Level, newerPlugHeroLevelSteps)
ROWS(Section_Newer_Plug_End, newerPlugEndSteps)
ROWS(Section_Newer_Maincity_1, newerMaincity1Steps)
ROWS(Section_Newer_Maincity_2, newerMaincity2Steps)
ROWS(Section_Newer_Maincity_3, newerMaincity3Steps)
ROWS(Section_Newer_Maincity_4, newerMaincity4Steps)
ROWS(Section_Newer_Maincity_5, newerMaincity5Steps)
ROWS(Section_Newer_Maincity_6, newerMaincity6Steps)
ROWS(Section_Newer_Maincity_7, newerMaincity7Steps)
ROWS(Section_Newer_Maincity_Rtsbattle, newerMaincityRtsbattleSteps)
ROWS(Section_Newer_Maincity_Rtsbattle_Reward, newerMaincityRtsbattleRewardSteps)
// clang-format on
