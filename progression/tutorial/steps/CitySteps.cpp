// The city, the alliance and the world map. Players don't get these lessons now (see GuideSectionTables.h).
#include "config/guide/GuideSectionTables.h"

namespace {

// Id, step, next step, section, parameters, custom event, step to re-enter at, kind. Nothing reads the section, nor the
// next step of a section's last one.
// clang-format off
const Guide_Step_Line buildAArmyTentSteps[] = {  // nothing starts this section
    {1, 30130100, 30130200, 10007, 30130100, 0, 0, Guide_Type_Enum::Plot},
    {2, 30130200, 30130300, 10007, 30130200, 0, 0, Guide_Type_Enum::Entity},
    {3, 30130300, 30130400, 10007, 30130300, 30130300, 0, Guide_Type_Enum::View},
    {4, 30130400, 30130500, 10007, 30130400, 0, 0, Guide_Type_Enum::View},
    {5, 30130500, 30130600, 10007, 30130500, 0, 0, Guide_Type_Enum::Lag},
    {6, 30130600, 0, 10007, 30130600, 0, 0, Guide_Type_Enum::View},
    {7, 30133100, 30133200, 10007, 30130100, 0, 0, Guide_Type_Enum::Plot},  // nothing leads to this and the next three
    {8, 30133200, 30133300, 10007, 30130200, 0, 0, Guide_Type_Enum::Entity},
    {9, 30133300, 30133400, 10007, 30130300, 30130300, 0, Guide_Type_Enum::View},
    {10, 30133400, 0, 10007, 30133400, 0, 0, Guide_Type_Enum::View},
};

// Each row names the step that follows it, and here the links run in row order: 10120000 to
// 10120010 to 10120100, and so on to 10120700. The gaps between numbers mean nothing in
// themselves. To put a step in between, give it its own row and turn the next step of the row
// before it to it. Up to 10120400 a Lag stands before each View, then three Plots end the lesson.
const Guide_Step_Line scienceResearchSteps[] = {
    {1, 10120000, 10120010, 10008, 10120000, 0, 0, Guide_Type_Enum::Entity},
    {2, 10120010, 10120100, 10008, 10120010, 0, 0, Guide_Type_Enum::Lag},
    {3, 10120100, 10120110, 10008, 10120100, 0, 0, Guide_Type_Enum::View},
    {4, 10120110, 10120200, 10008, 10120110, 0, 0, Guide_Type_Enum::Lag},
    {5, 10120200, 10120210, 10008, 10120200, 0, 0, Guide_Type_Enum::View},
    {6, 10120210, 10120300, 10008, 10120210, 0, 0, Guide_Type_Enum::Lag},
    {7, 10120300, 10120310, 10008, 10120300, 0, 0, Guide_Type_Enum::View},
    {8, 10120310, 10120400, 10008, 10120310, 0, 0, Guide_Type_Enum::Lag},
    {9, 10120400, 10120500, 10008, 10120400, 0, 0, Guide_Type_Enum::View},
    {10, 10120500, 10120600, 10008, 10120500, 0, 0, Guide_Type_Enum::Plot},
    {11, 10120600, 10120700, 10008, 10120600, 0, 0, Guide_Type_Enum::Plot},
    {12, 10120700, 0, 10008, 10120700, 0, 0, Guide_Type_Enum::Plot},
};

// All three steps are of the kind Custom_Event, yet their custom event column is 0 and their own
// number stands under the parameters. The kind and that column are separate: in the army tent
// steps 30130300 is a View and has a custom event beside it.
const Guide_Step_Line beginnerAlliancefirstjoinSteps[] = {
    {1, 30160100, 30160200, 10012, 30160100, 0, 0, Guide_Type_Enum::Custom_Event},
    {2, 30160200, 30160300, 10012, 30160200, 0, 0, Guide_Type_Enum::Custom_Event},
    {3, 30160300, 0, 10012, 30160300, 0, 0, Guide_Type_Enum::Custom_Event},
};

// A Lag stands before the custom event and before each of the two Views, so 51001000 waits for
// 51002000, 51003000 for 51004000 and 51005000 for 51006000. Only the closing Plot follows
// straight on a View.
const Guide_Step_Line leagueRankSteps[] = {
    {1, 51001000, 51002000, 80001, 51001000, 0, 0, Guide_Type_Enum::Lag},
    {2, 51002000, 51003000, 80001, 51002000, 0, 0, Guide_Type_Enum::Custom_Event},
    {3, 51003000, 51004000, 80001, 51003000, 0, 0, Guide_Type_Enum::Lag},
    {4, 51004000, 51005000, 80001, 51004000, 0, 0, Guide_Type_Enum::View},
    {5, 51005000, 51006000, 80001, 51005000, 0, 0, Guide_Type_Enum::Lag},
    {6, 51006000, 51007000, 80001, 51006000, 0, 0, Guide_Type_Enum::View},
    {7, 51007000, 0, 80001, 51007000, 0, 0, Guide_Type_Enum::Plot},
};

// The Lag 30170310 lies between the custom event 30170300 and the View 30170400. It is reached
// only because 30170300 names it as next; pointing that row at 30170400 would drop the wait. The
// lesson ends on a second custom event, 30170500.
const Guide_Step_Line dailyTaskSteps[] = {
    {1, 30170100, 30170200, 10017, 30170100, 0, 0, Guide_Type_Enum::Plot},
    {2, 30170200, 30170300, 10017, 30170200, 0, 0, Guide_Type_Enum::View},
    {3, 30170300, 30170310, 10017, 30170300, 0, 0, Guide_Type_Enum::Custom_Event},
    {4, 30170310, 30170400, 10017, 30170310, 0, 0, Guide_Type_Enum::Lag},
    {5, 30170400, 30170500, 10017, 30170400, 0, 0, Guide_Type_Enum::View},
    {6, 30170500, 0, 10017, 30170500, 0, 0, Guide_Type_Enum::Custom_Event},
};

// From 3150200 to 3150500 four Views alternate with three Lags, between a Plot at either end. The
// last row gives 3150610 as its next step where other tables have 0. No row here has that number,
// and being in the last row it leads nowhere.
const Guide_Step_Line bindAccountSteps[] = {
    {1, 3150100, 3150200, 10018, 3150100, 0, 0, Guide_Type_Enum::Plot},
    {2, 3150200, 3150210, 10018, 3150200, 0, 0, Guide_Type_Enum::View},
    {3, 3150210, 3150300, 10018, 3150210, 0, 0, Guide_Type_Enum::Lag},
    {4, 3150300, 3150310, 10018, 3150300, 0, 0, Guide_Type_Enum::View},
    {5, 3150310, 3150400, 10018, 3150310, 0, 0, Guide_Type_Enum::Lag},
    {6, 3150400, 3150410, 10018, 3150400, 0, 0, Guide_Type_Enum::View},
    {7, 3150410, 3150500, 10018, 3150410, 0, 0, Guide_Type_Enum::Lag},
    {8, 3150500, 3150600, 10018, 3150500, 0, 0, Guide_Type_Enum::View},
    {9, 3150600, 3150610, 10018, 3150600, 0, 0, Guide_Type_Enum::Plot},
};

// Two custom events run one after the other between an opening and a closing Plot, with no Lag
// among them: 5500100, 5500200, 5500300, 5500400.
const Guide_Step_Line beginnerAlliancetaskSteps[] = {
    {1, 5500100, 5500200, 10019, 5500100, 0, 0, Guide_Type_Enum::Plot},
    {2, 5500200, 5500300, 10019, 5500200, 0, 0, Guide_Type_Enum::Custom_Event},
    {3, 5500300, 5500400, 10019, 5500300, 0, 0, Guide_Type_Enum::Custom_Event},
    {4, 5500400, 0, 10019, 5500400, 0, 0, Guide_Type_Enum::Plot},
};

// Three for each chapter, whose row names the first of them.
const Guide_Step_Line chapterTaskSteps[] = {
    {1, 10302010, 10302020, 10020, 10302010, 0, 0, Guide_Type_Enum::Plot},
    {2, 10302020, 10302030, 10020, 10302020, 0, 0, Guide_Type_Enum::Plot},
    {3, 10302030, 0, 10020, 10302030, 0, 0, Guide_Type_Enum::View},
    {4, 10306010, 10306020, 10020, 10306010, 0, 0, Guide_Type_Enum::Plot},
    {5, 10306020, 10306030, 10020, 10306020, 0, 0, Guide_Type_Enum::Plot},
    {6, 10306030, 0, 10020, 10306030, 0, 0, Guide_Type_Enum::Plot},  // he chooses the next chapter in it
    {7, 10311010, 10311020, 10020, 10311010, 0, 0, Guide_Type_Enum::Plot},
    {8, 10311020, 10311030, 10020, 10311020, 0, 0, Guide_Type_Enum::Plot},
    {9, 10311030, 0, 10020, 10311030, 0, 0, Guide_Type_Enum::View},
    {10, 10310010, 10310020, 10020, 10310010, 0, 0, Guide_Type_Enum::Plot},
    {11, 10310020, 10310030, 10020, 10310020, 0, 0, Guide_Type_Enum::Plot},
    {12, 10310030, 0, 10020, 10310030, 0, 0, Guide_Type_Enum::View},
    {13, 10304010, 10304020, 10020, 10304010, 0, 0, Guide_Type_Enum::Plot},
    {14, 10304020, 10304030, 10020, 10304020, 0, 0, Guide_Type_Enum::Plot},
    {15, 10304030, 0, 10020, 10304030, 0, 0, Guide_Type_Enum::View},
    {16, 10305010, 10305020, 10020, 10305010, 0, 0, Guide_Type_Enum::Plot},
    {17, 10305020, 10305030, 10020, 10305020, 0, 0, Guide_Type_Enum::Plot},
    {18, 10305030, 0, 10020, 10305030, 0, 0, Guide_Type_Enum::View},
    {19, 10307010, 10307020, 10020, 10307010, 0, 0, Guide_Type_Enum::Plot},
    {20, 10307020, 10307030, 10020, 10307020, 0, 0, Guide_Type_Enum::Plot},
    {21, 10307030, 0, 10020, 10307030, 0, 0, Guide_Type_Enum::View},
    {22, 10308010, 10308020, 10020, 10308010, 0, 0, Guide_Type_Enum::Plot},
    {23, 10308020, 10308030, 10020, 10308020, 0, 0, Guide_Type_Enum::Plot},
    {24, 10308030, 0, 10020, 10308030, 0, 0, Guide_Type_Enum::View},
    {25, 10309010, 10309020, 10020, 10309010, 0, 0, Guide_Type_Enum::Plot},
    {26, 10309020, 10309030, 10020, 10309020, 0, 0, Guide_Type_Enum::Plot},
    {27, 10309030, 0, 10020, 10309030, 0, 0, Guide_Type_Enum::View},
};

// The links and not the numbers set the order: it begins at 7250110, goes back to the lower
// 7250100 and then on to 7250200. Sorting the rows by step would put the Lag after the View it has
// to precede. The parameters 7250100 are used by the small talent lesson as well, so a change to
// them shows in both.
const Guide_Step_Line lordTalentBigSteps[] = {
    {1, 7250110, 7250100, 10021, 7250110, 0, 0, Guide_Type_Enum::Lag},
    {2, 7250100, 7250200, 10021, 7250100, 0, 0, Guide_Type_Enum::View},
    {3, 7250200, 7250300, 10021, 7250200, 0, 0, Guide_Type_Enum::Plot},
    {4, 7250300, 0, 10021, 7250300, 0, 0, Guide_Type_Enum::View},
};

// This too begins with the higher number, 7240110, before 7240100. Step 7240200 has no parameters
// of its own but takes 7250100 from the big talent lesson, where they also belong to a View. Keep
// the two kinds alike if either row changes. Here a Plot comes between the first Lag and that
// View, while the big lesson goes straight to it.
const Guide_Step_Line lordTalentSmallSteps[] = {
    {1, 7240110, 7240100, 10025, 7240110, 0, 0, Guide_Type_Enum::Lag},
    {2, 7240100, 7240200, 10025, 7240100, 0, 0, Guide_Type_Enum::Plot},
    {3, 7240200, 7240300, 10025, 7250100, 0, 0, Guide_Type_Enum::View},
    {4, 7240300, 7240400, 10025, 7240300, 0, 0, Guide_Type_Enum::Plot},
    {5, 7240400, 7240500, 10025, 7240400, 0, 0, Guide_Type_Enum::View},
    {6, 7240500, 0, 10025, 7240500, 0, 0, Guide_Type_Enum::View},
};

// The Entity step 8000400 has a Lag on both sides, 8000320 before it and 8000500 after it. The
// numbers jump from 8000600 to 8010000 within the one lesson, which the next step of 8000600
// bridges; the last two Views are reached through that link alone.
const Guide_Step_Line worldmapResourceGatherSteps[] = {
    {1, 8000000, 8000100, 10026, 8000000, 0, 0, Guide_Type_Enum::View},
    {2, 8000100, 8000200, 10026, 8000100, 0, 0, Guide_Type_Enum::Lag},
    {3, 8000200, 8000300, 10026, 8000200, 0, 0, Guide_Type_Enum::View},
    {4, 8000300, 8000320, 10026, 8000300, 0, 0, Guide_Type_Enum::View},
    {5, 8000320, 8000400, 10026, 8000320, 0, 0, Guide_Type_Enum::Lag},
    {6, 8000400, 8000500, 10026, 8000400, 0, 0, Guide_Type_Enum::Entity},
    {7, 8000500, 8000600, 10026, 8000500, 0, 0, Guide_Type_Enum::Lag},
    {8, 8000600, 8010000, 10026, 8000600, 0, 0, Guide_Type_Enum::View},
    {9, 8010000, 8010100, 10026, 8010000, 0, 0, Guide_Type_Enum::View},
    {10, 8010100, 0, 10026, 8010100, 0, 0, Guide_Type_Enum::View},
};

// The first eight steps have the same kinds in the same order as the gathering lesson, down to the
// Entity step between two Lags: 7230500, 7230600, 7230601. Only the end differs, with a Plot
// before the last two Views. The parameters are separate, though, so a change to one lesson
// doesn't carry over to the other.
const Guide_Step_Line worldmapMonster1Steps[] = {
    {1, 7230100, 7230200, 10027, 7230100, 0, 0, Guide_Type_Enum::View},
    {2, 7230200, 7230300, 10027, 7230200, 0, 0, Guide_Type_Enum::Lag},
    {3, 7230300, 7230400, 10027, 7230300, 0, 0, Guide_Type_Enum::View},
    {4, 7230400, 7230500, 10027, 7230400, 0, 0, Guide_Type_Enum::View},
    {5, 7230500, 7230600, 10027, 7230500, 0, 0, Guide_Type_Enum::Lag},
    {6, 7230600, 7230601, 10027, 7230600, 0, 0, Guide_Type_Enum::Entity},
    {7, 7230601, 7230700, 10027, 7230601, 0, 0, Guide_Type_Enum::Lag},
    {8, 7230700, 7230800, 10027, 7230700, 0, 0, Guide_Type_Enum::View},
    {9, 7230800, 7230900, 10027, 7230800, 0, 0, Guide_Type_Enum::Plot},
    {10, 7230900, 7231000, 10027, 7230900, 0, 0, Guide_Type_Enum::View},
    {11, 7231000, 0, 10027, 7231000, 0, 0, Guide_Type_Enum::View},
};

// There are two ways in, and they meet at 7260300. Off the map it goes 7260000, 7260200, 7260300;
// on the map it goes 7260100, 7260300 and so leaves out the View 7260200. That makes twelve steps
// one way and eleven the other. Both first steps are Plots with the parameters 7260100, so they
// change together. No row leads to 7260100, so it has to be started by its number, and must keep
// it.
const Guide_Step_Line worldmapMonster2Steps[] = {
    {1, 7260000, 7260200, 10028, 7260100, 0, 0, Guide_Type_Enum::Plot},
    {2, 7260200, 7260300, 10028, 7260200, 0, 0, Guide_Type_Enum::View},
    {3, 7260100, 7260300, 10028, 7260100, 0, 0, Guide_Type_Enum::Plot},  // it begins here if he is on the map
    {4, 7260300, 7260400, 10028, 7260300, 0, 0, Guide_Type_Enum::Lag},
    {5, 7260400, 7260500, 10028, 7260400, 0, 0, Guide_Type_Enum::View},
    {6, 7260500, 7260600, 10028, 7260500, 0, 0, Guide_Type_Enum::View},
    {7, 7260600, 7260700, 10028, 7260600, 0, 0, Guide_Type_Enum::Lag},
    {8, 7260700, 7260701, 10028, 7260700, 0, 0, Guide_Type_Enum::Entity},
    {9, 7260701, 7260800, 10028, 7260701, 0, 0, Guide_Type_Enum::Lag},
    {10, 7260800, 7261000, 10028, 7260800, 0, 0, Guide_Type_Enum::View},
    {11, 7261000, 7261300, 10028, 7261000, 0, 0, Guide_Type_Enum::View},
    {12, 7261300, 7261400, 10028, 7261300, 0, 0, Guide_Type_Enum::Plot},
    {13, 7261400, 0, 10028, 7261400, 0, 0, Guide_Type_Enum::View},
};

// The order leaves the numbers twice: 5000610 goes on to 5010620, which goes back to 5010600, so
// two Lags run one after the other before the Plot 5010700. The parameters 5000200, 5000300,
// 5000310 and 5000400 also serve the next upgrade lesson below. Change them with both lessons in
// mind, and give a row new parameters if only one of the two should differ.
const Guide_Step_Line maincityUpgrade23Steps[] = {
    {1, 5000010, 5000100, 10029, 5000010, 0, 0, Guide_Type_Enum::Lag},
    {2, 5000100, 5000200, 10029, 5000100, 0, 0, Guide_Type_Enum::Plot},
    {3, 5000200, 5000300, 10029, 5000200, 0, 0, Guide_Type_Enum::Lag},
    {4, 5000300, 5000310, 10029, 5000300, 0, 0, Guide_Type_Enum::View},
    {5, 5000310, 5000400, 10029, 5000310, 0, 0, Guide_Type_Enum::Lag},
    {6, 5000400, 5000610, 10029, 5000400, 0, 0, Guide_Type_Enum::View},
    {7, 5000610, 5010620, 10029, 5000610, 0, 0, Guide_Type_Enum::View},
    {8, 5010620, 5010600, 10029, 5010620, 0, 0, Guide_Type_Enum::Lag},
    {9, 5010600, 5010700, 10029, 5010600, 0, 0, Guide_Type_Enum::Lag},
    {10, 5010700, 5010800, 10029, 5010700, 0, 0, Guide_Type_Enum::Plot},
    {11, 5010800, 5010900, 10029, 5010800, 0, 0, Guide_Type_Enum::Plot},
    {12, 5010900, 0, 10029, 5010900, 0, 0, Guide_Type_Enum::Lag},
};

// Five of the seven rows borrow their parameters from the upgrade lesson above; only 30150100 and
// 30150600 have their own. The Lag 5000200 is used twice, by 30150110 before the Plot and by
// 30150300 after it. The steps still need numbers of their own, as the links go by step: 30150400
// shows the View 5000300 but goes on to 30150410, not to 5000310.
const Guide_Step_Line maincityUpgrade34Steps[] = {
    {1, 30150110, 30150100, 10030, 5000200, 0, 0, Guide_Type_Enum::Lag},
    {2, 30150100, 30150300, 10030, 30150100, 0, 0, Guide_Type_Enum::Plot},
    {3, 30150300, 30150400, 10030, 5000200, 0, 0, Guide_Type_Enum::Lag},
    {4, 30150400, 30150410, 10030, 5000300, 0, 0, Guide_Type_Enum::View},
    {5, 30150410, 30150500, 10030, 5000310, 0, 0, Guide_Type_Enum::Lag},
    {6, 30150500, 30150600, 10030, 5000400, 0, 0, Guide_Type_Enum::View},
    {7, 30150600, 0, 10030, 30150600, 0, 0, Guide_Type_Enum::View},
};

// Two Plots and nothing else: 9000100 leads to 9000200, whose next step is 0, so there is nothing
// to press or wait for in the table between them.
const Guide_Step_Line downloadSteps[] = {
    {1, 9000100, 9000200, 10031, 9000100, 0, 0, Guide_Type_Enum::Plot},
    {2, 9000200, 0, 10031, 9000200, 0, 0, Guide_Type_Enum::Plot},
};

// It opens with an Entity, a Lag and a View, as the research lesson does, but ends on a Lag. The
// View 12000200 is thus the last step before that closing wait, and whatever is added after it
// belongs behind 12000300 if the wait is to stay in front.
const Guide_Step_Line bigbookViewSteps[] = {
    {1, 12000000, 12000100, 10032, 12000000, 0, 0, Guide_Type_Enum::Entity},
    {2, 12000100, 12000200, 10032, 12000100, 0, 0, Guide_Type_Enum::Lag},
    {3, 12000200, 12000300, 10032, 12000200, 0, 0, Guide_Type_Enum::View},
    {4, 12000300, 0, 10032, 12000300, 0, 0, Guide_Type_Enum::Lag},
};

// A Plot and then two Views, linked in row order with no Lag between them. Each row has parameters
// under its own number, so they can be changed without touching another lesson in this file.
const Guide_Step_Line worldmapWeatherSteps[] = {
    {1, 26000000, 26000100, 10039, 26000000, 0, 0, Guide_Type_Enum::Plot},
    {2, 26000100, 26000200, 10039, 26000100, 0, 0, Guide_Type_Enum::View},
    {3, 26000200, 0, 10039, 26000200, 0, 0, Guide_Type_Enum::View},
};

}  // namespace

// The arrays above are in an unnamed namespace, so no other file can name them: these lines have
// to stay in this file and below the arrays. A new table needs its line here too, or nothing
// outside can reach it. Each line pairs a section's name with its rows, and the two spellings
// needn't agree, as Guide_Mancity_Upgrade_2_3 with maincityUpgrade23Steps shows. Swapping two
// arrays would still look right to the eye, so check the pairs.
ROWS(Section_Build_A_Army_Tent, buildAArmyTentSteps)
ROWS(Guide_Science_Research, scienceResearchSteps)
ROWS(Guide_Beginner_Alliancefirstjoin, beginnerAlliancefirstjoinSteps)
ROWS(Guide_League_Rank, leagueRankSteps)
ROWS(Section_Daily_Task, dailyTaskSteps)
ROWS(Guide_Bind_Account, bindAccountSteps)
ROWS(Guide_Beginner_Alliancetask, beginnerAlliancetaskSteps)
ROWS(Section_Chapter_Task, chapterTaskSteps)
ROWS(Guide_Lord_Talent_Big, lordTalentBigSteps)
ROWS(Guide_Lord_Talent_Small, lordTalentSmallSteps)
ROWS(Section_Worldmap_Resource_Gather, worldmapResourceGatherSteps)
ROWS(Section_Worldmap_Monster_1, worldmapMonster1Steps)
ROWS(Section_Worldmap_Monster_2, worldmapMonster2Steps)
ROWS(Guide_Mancity_Upgrade_2_3, maincityUpgrade23Steps)
ROWS(Guide_Mancity_Upgrade_3_4, maincityUpgrade34Steps)
ROWS(Guide_Download, downloadSteps)
ROWS(Guide_Bigbook_View, bigbookViewSteps)
ROWS(Section_Worldmap_Weather, worldmapWeatherSteps)
// clang-format on
