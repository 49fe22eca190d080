#pragma once
// How troops are shown: their categories, and the effects of strengthening. The rows are part of the program.

#include "config/ConfigTable.h"
#include "config/types/GameEffect.h"

// The category of a kind of troops.
struct Armycatagory_Line {
    int32_t Id = 0;             // of ArmsConfig
    std::string_view Category;  // localization key; traps have none, as only soldiers show it
    std::string_view Categoryimage;
};
COLUMNS(Armycatagory, Armycatagory_Line, Id, Category, Categoryimage)
struct Armycatagory : CompiledTable<ArmycatagoryColumns> {};

// The classes of troops for Damage and Counter of ArmsConfig.
struct Armyrestraint_Line {
    int32_t Id = 0;
    std::string_view Category;  // localization key
};
COLUMNS(Armyrestraint, Armyrestraint_Line, Id, Category)
struct Armyrestraint : CompiledTable<ArmyrestraintColumns> {};

// An effect that the strengthening view of a troop building lists.
struct Strengtheffects_Line {
    int32_t Id = 0;
    int32_t Buildtype = 0;        // EnumBuildingType
    std::string_view Effectname;  // localization key
    GameEffect Effectkey = GameEffect();
    bool Effectshowcheck = false;  // locked until the troops are reformed
    bool Negative = false;         // shown with "-"
};
COLUMNS(Strengtheffects, Strengtheffects_Line, Id, Buildtype, Effectname, Effectkey, Effectshowcheck, Negative)
struct Strengtheffects : CompiledTable<StrengtheffectsColumns> {
    static auto GetLineGroupData_Buildtype(int32_t key) { return AllBy<&Line::Buildtype>(key); }
};

// Players raise the Normal steps, and then Reform. The others are only seen in scout reports.
NAMED_ENUM(Relationshiptype_Enum, None, Normal, Items2, Attack, Defense, Reform)

// The troop building that a step of Soldier_StrengthConfig belongs to, and its role there.
struct Strengthmodelrelationships_Line {
    int32_t Id = 0;
    int32_t Buildid = 0;  // EnumBuildingType
    Relationshiptype_Enum Strengthmodelrelationships_Relationshiptype_Mask = Relationshiptype_Enum();
};
COLUMNS(Strengthmodelrelationships, Strengthmodelrelationships_Line, Id, Buildid,
        Strengthmodelrelationships_Relationshiptype_Mask)
struct Strengthmodelrelationships : CompiledTable<StrengthmodelrelationshipsColumns> {
    static auto GetLineGroupData_Buildid(int32_t key) { return AllBy<&Line::Buildid>(key); }
};
