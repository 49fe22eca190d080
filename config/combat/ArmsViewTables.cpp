/*
 * Holds four tables for the troop views whose rows are compiled in, not loaded from files; the
 * ROWS lines at the end hand each array to its table type. In the first, the hundreds digit of a
 * troop id picks name and icon: 107205 and 108265 both have a 2 there and get arms_special_forces
 * with picture 202. Traps go by the tens digit instead, and downwards: 107900 has picture 103,
 * 107910 has 102 and 107920 has 101, with no name. The twenty ids listed in ArmsTables.cpp each
 * have a row here.
 */
#include "config/combat/ArmsViewTables.h"

using Relation = Relationshiptype_Enum;
using Effect = GameEffect;

namespace {

// clang-format off
// Nothing in the game depends on the order of these rows.
const Armycatagory_Line armycatagory[] = {
    {107000, "103660", "icon_army_type_200"},  // "Vehicles"
    {107004, "103660", "icon_army_type_200"},
    {107001, "103660", "icon_army_type_200"},
    {107005, "103660", "icon_army_type_200"},
    {107002, "103660", "icon_army_type_200"},
    {107003, "103660", "icon_army_type_200"},
    {107006, "103660", "icon_army_type_200"},
    {107007, "103660", "icon_army_type_200"},
    {107008, "103660", "icon_army_type_200"},
    {107009, "103660", "icon_army_type_200"},
    {107010, "103660", "icon_army_type_200"},
    {107100, "arms_commando", "icon_army_type_201"},
    {107104, "arms_commando", "icon_army_type_201"},
    {107101, "arms_commando", "icon_army_type_201"},
    {107105, "arms_commando", "icon_army_type_201"},
    {107102, "arms_commando", "icon_army_type_201"},
    {107103, "arms_commando", "icon_army_type_201"},
    {107106, "arms_commando", "icon_army_type_201"},
    {107107, "arms_commando", "icon_army_type_201"},
    {107108, "arms_commando", "icon_army_type_201"},
    {107109, "arms_commando", "icon_army_type_201"},
    {107110, "arms_commando", "icon_army_type_201"},
    {107200, "arms_special_forces", "icon_army_type_202"},
    {107204, "arms_special_forces", "icon_army_type_202"},
    {107201, "arms_special_forces", "icon_army_type_202"},
    {107205, "arms_special_forces", "icon_army_type_202"},
    {107202, "arms_special_forces", "icon_army_type_202"},
    {107203, "arms_special_forces", "icon_army_type_202"},
    {107206, "arms_special_forces", "icon_army_type_202"},
    {107207, "arms_special_forces", "icon_army_type_202"},
    {107208, "arms_special_forces", "icon_army_type_202"},
    {107209, "arms_special_forces", "icon_army_type_202"},
    {107210, "arms_special_forces", "icon_army_type_202"},
    {107300, "arms_artillery", "icon_army_type_203"},
    {107304, "arms_artillery", "icon_army_type_203"},
    {107301, "arms_artillery", "icon_army_type_203"},
    {107305, "arms_artillery", "icon_army_type_203"},
    {107302, "arms_artillery", "icon_army_type_203"},
    {107303, "arms_artillery", "icon_army_type_203"},
    {107306, "arms_artillery", "icon_army_type_203"},
    {107307, "arms_artillery", "icon_army_type_203"},
    {107308, "arms_artillery", "icon_army_type_203"},
    {107309, "arms_artillery", "icon_army_type_203"},
    {107310, "arms_artillery", "icon_army_type_203"},
    // Traps
    {107900, "", "icon_army_type_103"},
    {107901, "", "icon_army_type_103"},
    {107902, "", "icon_army_type_103"},
    {107903, "", "icon_army_type_103"},
    {107904, "", "icon_army_type_103"},
    {107910, "", "icon_army_type_102"},
    {107911, "", "icon_army_type_102"},
    {107912, "", "icon_army_type_102"},
    {107913, "", "icon_army_type_102"},
    {107914, "", "icon_army_type_102"},
    {107920, "", "icon_army_type_101"},
    {107921, "", "icon_army_type_101"},
    {107922, "", "icon_army_type_101"},
    {107923, "", "icon_army_type_101"},
    {107924, "", "icon_army_type_101"},
    // Special troops, most of them of events: ArmsTables.cpp names them
    {108055, "103660", "icon_army_type_200"},  // "Vehicles"
    {108155, "arms_commando", "icon_army_type_201"},
    {108265, "arms_special_forces", "icon_army_type_202"},
    {108365, "arms_artillery", "icon_army_type_203"},
    {108056, "103660", "icon_army_type_200"},
    {108156, "arms_commando", "icon_army_type_201"},
    {108266, "arms_special_forces", "icon_army_type_202"},
    {108366, "arms_artillery", "icon_army_type_203"},
    {108075, "103660", "icon_army_type_200"},
    {108175, "arms_commando", "icon_army_type_201"},
    {108275, "arms_special_forces", "icon_army_type_202"},
    {108375, "arms_artillery", "icon_army_type_203"},
    {108076, "103660", "icon_army_type_200"},
    {108176, "arms_commando", "icon_army_type_201"},
    {108276, "arms_special_forces", "icon_army_type_202"},
    {108376, "arms_artillery", "icon_army_type_203"},
    {108077, "103660", "icon_army_type_200"},
    {108177, "arms_commando", "icon_army_type_201"},
    {108277, "arms_special_forces", "icon_army_type_202"},
    {108377, "arms_artillery", "icon_army_type_203"},
};

// Gives names to the restraint ids that Damage and Counter of ArmsConfigLine carry. Ids 1 to 8 go
// in pairs that share a name, so a Counter of 3|4 leads to arms_commando twice. The ids then jump
// to 101, and nothing between 9 and 100 has a row, so an id can't serve as an index into the
// array. 101 and 102 read the same in the noted translation but have different keys, 160647 and
// 103669, and other languages may tell them apart; they shouldn't be merged.
const Armyrestraint_Line armyrestraint[] = {
    {1, "arms_vehicle"},
    {2, "arms_vehicle"},
    {3, "arms_commando"},
    {4, "arms_commando"},
    {5, "arms_special_forces"},
    {6, "arms_special_forces"},
    {7, "arms_artillery"},
    {8, "arms_artillery"},
    {101, "160647"},  // "Traps"
    {102, "103669"},  // "Traps"
    {103, "103670"},  // "Obstacles"
};

// Nine rows for each of 423000 to 426000, in the same order: attack, defence, health, march speed,
// load, upkeep, then three that weaken an enemy. The block of 425000 thus starts at 2 * 9 + 1 =
// 19. The enemy rows set the first flag and the upkeep rows only the second; the others leave both
// at their defaults. The weakened enemy is the next kind in the circle FOOT, RIDE, BOW, CAR, FOOT.
// By the noted texts, FOOT effects concern vehicles and RIDE effects commandos, so go by the
// enumerator when changing a row, not by the everyday sense of its name.
const Strengtheffects_Line strengtheffects[] = {
    {1, 423000, "108607", Effect::FOOT_ARMY_ATK_ADD1},  // "Attack"
    {2, 423000, "reslevel_name_4", Effect::FOOT_ARMY_DEFENSE1},  // "Defence"
    {3, 423000, "103605", Effect::FOOT_ARMY_LIFE1},  // "Health"
    {4, 423000, "city_office_effect_name_33", Effect::FOOT_ARMY_MARCH_SPEED},  // "March speed"
    {5, 423000, "ship_prop_resource_load", Effect::FOOT_ARMY_WORLD_LOAD},
    {6, 423000, "103606", Effect::FOOT_ARMY_FOOD_COST, false, true},  // "Upkeep"
    {7, 423000, "spary_again5", Effect::ENEMY_RIDE_ATK_REDUCE, true},  // "Enemy commandos lose attack"
    {8, 423000, "spary_again6", Effect::ENEMY_RIDE_DEF_REDUCE, true},  // "Enemy commandos lose defence"
    {9, 423000, "spary_again7", Effect::ENEMY_RIDE_HP_REDUCE, true},  // "Enemy commandos lose health"
    {10, 424000, "108607", Effect::RIDE_ARMY_ATK_ADD1},
    {11, 424000, "reslevel_name_4", Effect::RIDE_ARMY_DEFENSE1},
    {12, 424000, "103605", Effect::RIDE_ARMY_LIFE1},
    {13, 424000, "city_office_effect_name_33", Effect::RIDE_ARMY_MARCH_SPEED},
    {14, 424000, "ship_prop_resource_load", Effect::RIDE_ARMY_WORLD_LOAD},
    {15, 424000, "103606", Effect::RIDE_ARMY_FOOD_COST, false, true},
    {16, 424000, "spary_again8", Effect::ENEMY_BOW_ATK_REDUCE, true},  // "Enemy helicopters lose attack"
    {17, 424000, "spary_again9", Effect::ENEMY_BOW_DEF_REDUCE, true},  // "Enemy helicopters lose defence"
    {18, 424000, "spary_again10", Effect::ENEMY_BOW_HP_REDUCE, true},  // "Enemy helicopters lose health"
    {19, 425000, "108607", Effect::BOW_ARMY_ATK_ADD1},
    {20, 425000, "reslevel_name_4", Effect::BOW_ARMY_DEFENSE1},
    {21, 425000, "103605", Effect::BOW_ARMY_LIFE1},
    {22, 425000, "city_office_effect_name_33", Effect::BOW_ARMY_MARCH_SPEED},
    {23, 425000, "ship_prop_resource_load", Effect::BOW_ARMY_WORLD_LOAD},
    {24, 425000, "103606", Effect::BOW_ARMY_FOOD_COST, false, true},
    {25, 425000, "spary_again11", Effect::ENEMY_CAR_ATK_REDUCE, true},  // "Enemy artillery lose attack"
    {26, 425000, "spary_again12", Effect::ENEMY_CAR_DEF_REDUCE, true},  // "Enemy artillery lose defence"
    {27, 425000, "spary_again13", Effect::ENEMY_CAR_HP_REDUCE, true},  // "Enemy artillery lose health"
    {28, 426000, "108607", Effect::CAR_ARMY_ATK_ADD1},
    {29, 426000, "reslevel_name_4", Effect::CAR_ARMY_DEFENSE1},
    {30, 426000, "103605", Effect::CAR_ARMY_LIFE1},
    {31, 426000, "city_office_effect_name_33", Effect::CAR_ARMY_MARCH_SPEED},
    {32, 426000, "ship_prop_resource_load", Effect::CAR_ARMY_WORLD_LOAD},
    {33, 426000, "103606", Effect::CAR_ARMY_FOOD_COST, false, true},
    {34, 426000, "spary_again14", Effect::ENEMY_FOOT_ATK_REDUCE, true},  // "Enemy vehicles lose attack"
    {35, 426000, "spary_again15", Effect::ENEMY_FOOT_DEF_REDUCE, true},  // "Enemy vehicles lose defence"
    {36, 426000, "spary_again16", Effect::ENEMY_FOOT_HP_REDUCE, true},  // "Enemy vehicles lose health"
};

// Each of 423000 to 426000 has eleven rows: three Normal, one Items2, three Attack, three Defense
// and one Reform. The first numbers are unique but not in ascending order, as 101300 stands before
// 100400, so a binary search over the array would miss rows. Nor does one formula cover them: the
// first Normal row moves on by 300 from one group to the next (100100, 100400), the first Attack
// row by 600 (102100, 102700), and the Reform row by 1000 (104500, 105500). A new row therefore
// has to state its group and relation outright.
const Strengthmodelrelationships_Line strengthmodelrelationships[] = {
    {100100, 423000, Relation::Normal},
    {100200, 423000, Relation::Normal},
    {100300, 423000, Relation::Normal},
    {101300, 423000, Relation::Items2},
    {100400, 424000, Relation::Normal},
    {100500, 424000, Relation::Normal},
    {100600, 424000, Relation::Normal},
    {101400, 424000, Relation::Items2},
    {100700, 425000, Relation::Normal},
    {100800, 425000, Relation::Normal},
    {100900, 425000, Relation::Normal},
    {101500, 425000, Relation::Items2},
    {101000, 426000, Relation::Normal},
    {101100, 426000, Relation::Normal},
    {101200, 426000, Relation::Normal},
    {101600, 426000, Relation::Items2},
    {102100, 423000, Relation::Attack},
    {102200, 423000, Relation::Attack},
    {102300, 423000, Relation::Attack},
    {102400, 423000, Relation::Defense},
    {102500, 423000, Relation::Defense},
    {102600, 423000, Relation::Defense},
    {102700, 424000, Relation::Attack},
    {102800, 424000, Relation::Attack},
    {102900, 424000, Relation::Attack},
    {103000, 424000, Relation::Defense},
    {103100, 424000, Relation::Defense},
    {103200, 424000, Relation::Defense},
    {103300, 425000, Relation::Attack},
    {103400, 425000, Relation::Attack},
    {103500, 425000, Relation::Attack},
    {103600, 425000, Relation::Defense},
    {103700, 425000, Relation::Defense},
    {103800, 425000, Relation::Defense},
    {103900, 426000, Relation::Attack},
    {104000, 426000, Relation::Attack},
    {104100, 426000, Relation::Attack},
    {104200, 426000, Relation::Defense},
    {104300, 426000, Relation::Defense},
    {104400, 426000, Relation::Defense},
    {104500, 423000, Relation::Reform},
    {105500, 424000, Relation::Reform},
    {106500, 425000, Relation::Reform},
    {107500, 426000, Relation::Reform},
};

}  // namespace

// The first name is the table type from the header, the second the array above. The arrays have
// internal linkage, so without its line here an array would be out of reach for the rest of the
// program. They are declared without a length and the compiler counts the rows, so adding one
// needs no change here. These tables aren't in the list of TableList.cpp, and the checks of
// AddRows don't cover them: an id entered twice compiles without a message, and a changed row
// takes effect only with a new build.
ROWS(Armycatagory, armycatagory)
ROWS(Armyrestraint, armyrestraint)
ROWS(Strengtheffects, strengtheffects)
ROWS(Strengthmodelrelationships, strengthmodelrelationships)
