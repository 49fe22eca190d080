/*
 * Holds the fixed rows that tell how buildings are presented: which values the upgrade view lists
 * and in what form, and at which levels a building's model changes. Fields are filled by position,
 * so a row has to follow the order of its struct; a suffix that is left out keeps its default. In
 * the first table, Nextparaindex equals the number in Parakey in every row; if they differed, the
 * view would set one value beside the next level of another. A building's rows stand together, but
 * the buildings aren't sorted: 434000 follows 442000.
 */
#include "config/general/BuildingViewTables.h"

using Flag = Otherflag_Enum;
using Form = Formatenum_Enum;
using Prefix = Prefix_Enum;
using Suffix = Suffix_Enum;

namespace {

// clang-format off
const Buildeffectparaminfo_Line buildeffectparaminfo[] = {
    // The Trading Post (401000) only shows its values: trade goes by those of the Embassy (402000). Its tax and the
    // training speed (410000) are percentages that are shown without "%".
    {1, 401000, "para1", 1, "102219", Flag::None, Form::None, Prefix::Positive},  // "Trade capacity"
    {2, 401000, "para2", 2, "102220", Flag::None, Form::None, Prefix::Negative},  // "Trade tax"
    {3, 402000, "para1", 1, "102311", Flag::None, Form::None, Prefix::Positive},  // "Rally size"
    {4, 402000, "para2", 2, "ranking_3", Flag::None, Form::None, Prefix::Positive},  // "Help per task"
    {5, 402000, "para3", 3, "102221", Flag::None, Form::None, Prefix::Positive},  // "Seconds saved by each help"
    {6, 402000, "para4", 4, "102258", Flag::None, Form::None, Prefix::Positive},  // "Allied troops"
    {7, 402000, "para5", 5, "102219", Flag::None, Form::None, Prefix::Positive},
    {8, 402000, "para6", 6, "102220", Flag::None, Form::None, Prefix::Positive, Suffix::Percent},
    {9, 404000, "para1", 1, "107511", Flag::None, Form::Shortres, Prefix::Positive},  // "Wood"
    {10, 404000, "para2", 2, "107512", Flag::Basek4, Form::Shortres, Prefix::Positive},  // "Stone"
    {11, 404000, "para3", 3, "102210", Flag::Basek3, Form::Shortres, Prefix::Positive},  // "Iron"
    {12, 404000, "para4", 4, "107514", Flag::None, Form::Shortres, Prefix::Positive},  // "Food"
    {13, 407000, "para1", 1, "102311", Flag::None, Form::Shortres, Prefix::Positive},
    {14, 410000, "para1", 1, "102213", Flag::None, Form::None, Prefix::Positive},  // "Batch size"
    {15, 410000, "para2", 2, "102264", Flag::None, Form::None, Prefix::Positive},  // "Training speed"
    {16, 411000, "para1", 1, "102186", Flag::None, Form::None, Prefix::Positive},  // "Beds"
    {17, 412000, "para1", 1, "102122", Flag::None, Form::None, Prefix::Positive},  // "Output per hour"
    {18, 412000, "para2", 2, "info_panel_capacity", Flag::None, Form::Shortres, Prefix::Positive},
    {19, 413000, "para1", 1, "102122", Flag::None, Form::None, Prefix::Positive},
    {20, 413000, "para2", 2, "info_panel_capacity", Flag::None, Form::Shortres, Prefix::Positive},
    {21, 414000, "para1", 1, "102122", Flag::None, Form::None, Prefix::Positive},
    {22, 414000, "para2", 2, "info_panel_capacity", Flag::None, Form::Shortres, Prefix::Positive},
    {23, 415000, "para1", 1, "102122", Flag::None, Form::None, Prefix::Positive},
    {24, 415000, "para2", 2, "info_panel_capacity", Flag::None, Form::Shortres, Prefix::Positive},
    {25, 419000, "para1", 1, "skill_short_label_TrapCapacity", Flag::None, Form::None, Prefix::Positive},
    {26, 419000, "para2", 2, "ship_prop_sheild", Flag::None, Form::None, Prefix::Positive},
    {27, 419000, "para3", 3, "160737", Flag::None, Form::None, Prefix::Positive},  // "Traps per order"
    {28, 427000, "para1", 1, "113804", Flag::None, Form::Shortres, Prefix::Positive},  // "March size"
    {29, 436000, "para1", 1, "102458", Flag::None, Form::None, Prefix::Positive},  // "Tactic Points"
    {30, 439000, "para1", 1, "102462", Flag::None, Form::Dividbyk, Prefix::Positive, Suffix::Percent},  // "Arena bonus"
    {31, 441000, "para3", 3, "102463", Flag::Nextsplitsemicolon, Form::None, Prefix::Positive},  // "Flag duration..."
    {32, 442000, "para1", 1, "info_panel_capacity", Flag::None, Form::Shortres, Prefix::Positive},
    {33, 434000, "para1", 1, "160691", Flag::None, Form::Time, Prefix::Positive},  // "Execution after"
    {34, 434000, "para2", 2, "", Flag::Effectvalue, Form::None, Prefix::Positive, Suffix::Percent},
    {35, 440000, "para1", 1, "102122", Flag::None, Form::None, Prefix::Positive},  // "Output per hour"
    {36, 440000, "para2", 2, "info_panel_capacity", Flag::None, Form::Shortres, Prefix::Positive},
    {37, 443000, "para1", 1, "td_10000012", Flag::None, Form::None, Prefix::Positive},  // "Gun damage"
    {38, 444000, "para1", 1, "td_10000017", Flag::None, Form::None, Prefix::Positive},  // "Rocket damage"
    {39, 445000, "para1", 1, "td_10000019", Flag::None, Form::None, Prefix::Positive},  // "Flame damage"
    {40, 446000, "para1", 1, "td_10000021", Flag::None, Form::None, Prefix::Positive},  // "Frost damage"
    {41, 447000, "para1", 1, "td_10000002", Flag::None, Form::None, Prefix::Positive},  // "More seats for waiting..."
    {42, 448000, "para1", 1, "td_10000010", Flag::None, Form::None, Prefix::Positive},  // "Seconds of merging"
};

// The two lists of a row are paired by position, so they need the same length, and a level added
// to one needs its model in the other. Both rise and begin at 1, so any level from 1 on has an
// entry at or below it. For 401000 at level 12, the last entry not above it is 11, the fifth, and
// the fifth model is 12; at level 4 it is 2, with model 3. A model's number is therefore not the
// level at which it appears: most buildings share the models 1, 3, 6 to 30 but reach them at
// different levels.
const Buildleveldisplay_Line buildleveldisplay[] = {
    {1, 400000, {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 18, 19, 20, 21, 22, 23, 24, 25, 26, 27, 28, 29, 30, 41, 52, 63}, {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 18, 19, 20, 21, 22, 23, 24, 25, 26, 27, 28, 29, 30, 41, 52, 63}},
    {2, 401000, {1, 2, 5, 7, 11, 15, 19, 21, 24, 28, 30}, {1, 3, 6, 9, 12, 15, 18, 21, 24, 27, 30}},
    {3, 402000, {1, 3, 6, 9, 12, 15, 18, 21, 24, 27, 30}, {1, 3, 6, 9, 12, 15, 18, 21, 24, 27, 30}},
    {4, 403000, {1, 3, 6, 9, 12, 15, 18, 21, 24, 27, 30}, {1, 3, 6, 9, 12, 15, 18, 21, 24, 27, 30}},
    {5, 404000, {1, 3, 6, 9, 13, 17, 21, 22, 26, 29, 30}, {1, 3, 6, 9, 12, 15, 18, 21, 24, 27, 30}},
    {6, 407000, {1, 3, 6, 9, 12, 15, 18, 21, 24, 27, 30}, {1, 3, 6, 9, 12, 15, 18, 21, 24, 27, 30}},
    {7, 410000, {1, 2, 5, 7, 11, 15, 19, 21, 24, 28, 30}, {1, 3, 6, 9, 12, 15, 18, 21, 24, 27, 30}},
    {8, 411000, {1, 2, 4, 6, 10, 14, 18, 22, 26, 28, 30}, {1, 3, 6, 9, 12, 15, 18, 21, 24, 27, 30}},
    {9, 412000, {1, 4, 7, 10, 13, 16, 19, 22, 25, 28, 30}, {1, 3, 6, 9, 12, 15, 18, 21, 24, 27, 30}},
    {10, 413000, {1, 3, 6, 9, 13, 17, 21, 22, 26, 29, 30}, {1, 3, 6, 9, 12, 15, 18, 21, 24, 27, 30}},
    {11, 414000, {1, 4, 7, 10, 13, 16, 19, 22, 25, 28, 30}, {1, 3, 6, 9, 12, 15, 18, 21, 24, 27, 30}},
    {12, 415000, {1, 4, 7, 10, 13, 16, 19, 22, 25, 28, 30}, {1, 3, 6, 9, 12, 15, 18, 21, 24, 27, 30}},
    {13, 416000, {1, 4, 7, 9, 12, 15, 18, 21, 24, 27, 30}, {1, 3, 6, 9, 12, 15, 18, 21, 24, 27, 30}},
    {14, 417000, {1, 3, 6, 8, 12, 16, 20, 22, 25, 28, 30}, {1, 3, 6, 9, 12, 15, 18, 21, 24, 27, 30}},
    {15, 419000, {1, 3, 6, 9, 11, 14, 17, 20, 23, 26, 30}, {1, 3, 6, 9, 12, 15, 18, 21, 24, 27, 30}},
    {16, 423000, {1, 2, 4, 6, 10, 14, 18, 22, 26, 28, 30, 74}, {1, 3, 6, 9, 12, 15, 18, 21, 24, 27, 30, 74}},
    {17, 424000, {1, 2, 5, 7, 11, 15, 19, 21, 24, 28, 30, 74}, {1, 3, 6, 9, 12, 15, 18, 21, 24, 27, 30, 74}},
    {18, 425000, {1, 3, 6, 8, 12, 16, 20, 22, 25, 28, 30}, {1, 3, 6, 9, 12, 15, 18, 21, 24, 27, 30}},
    {19, 426000, {1, 3, 6, 9, 13, 17, 21, 22, 26, 29, 30}, {1, 3, 6, 9, 12, 15, 18, 21, 24, 27, 30}},
    {20, 427000, {1, 2, 4, 6, 10, 14, 18, 22, 26, 28, 30}, {1, 3, 6, 9, 12, 15, 18, 21, 24, 27, 30}},
    {21, 434000, {1, 3, 6, 9, 12, 15, 18, 21, 24, 27, 30}, {1, 3, 6, 9, 12, 15, 18, 21, 24, 27, 30}},
    {22, 436000, {1, 3, 6, 9, 12, 15, 18, 21, 24, 27, 30}, {1, 3, 6, 9, 12, 15, 18, 21, 24, 27, 30}},
    {23, 437000, {1, 3, 6, 9, 12, 15, 18, 21, 24, 27, 30}, {1, 3, 6, 9, 12, 15, 18, 21, 24, 27, 30}},
    {24, 438000, {1, 3, 6, 9, 12, 15, 18, 21, 24, 27, 30}, {1, 3, 6, 9, 12, 15, 18, 21, 24, 27, 30}},
    {25, 439000, {1, 3, 6, 9, 12, 15, 18, 21, 24, 27, 30}, {1, 3, 6, 9, 12, 15, 18, 21, 24, 27, 30}},
    {26, 440000, {1, 4, 7, 10, 13, 16, 19, 22, 25, 28, 30}, {1, 3, 6, 9, 12, 15, 18, 21, 24, 27, 30}},
    {27, 441000, {1, 3, 6, 9, 12, 15, 18, 21, 24, 27, 30}, {1, 3, 6, 9, 12, 15, 18, 21, 24, 27, 30}},
    {28, 442000, {1, 3, 6, 9, 12, 15, 18, 21, 24, 27, 30}, {1, 3, 6, 9, 12, 15, 18, 21, 24, 27, 30}},
    {29, 447000, {1, 2, 5, 7, 11, 15, 19, 21, 24, 28, 30}, {1, 3, 6, 9, 12, 15, 18, 21, 24, 27, 30}},
    {30, 448000, {1, 3, 6, 9, 12, 15, 18, 21, 24, 27, 30}, {1, 3, 6, 9, 12, 15, 18, 21, 24, 27, 30}},
};

}  // namespace

// The arrays are local to this source, so these lines are what connects them to the tables
// declared in the header. They have to come after the arrays that they name, and a further array
// would need a line of its own to be found through its table.
ROWS(Buildeffectparaminfo, buildeffectparaminfo)
ROWS(Buildleveldisplay, buildleveldisplay)
