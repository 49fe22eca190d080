#pragma once
// The home city: kinds of buildings, and the seats on which they stand.

#include "config/ConfigTable.h"

enum class EnumBuildingType : int32_t;

// A kind of building.
struct BuildingConfigLine {
    int32_t Id = 0;  // EnumBuildingType
    std::string_view Name;
    std::string_view Description;
    std::string_view Pic;  // only the battle flag's: its flags are named after it. A building's own picture is Icon()
    IntVec2 Building;      // unlocked by another kind: (kind, level)
    int32_t Wood = 0;      // price of the first level
    int32_t Stone = 0;
    int32_t Iron = 0;
    int32_t Food = 0;
    int32_t Time = 0;            // seconds for the first level
    std::vector<int32_t> Power;  // at each level
    std::string_view Destip;     // its text in the list of new buildings
    Information Information;
    int32_t Num = 0;            // the allowed number if there is no Level_Control
    std::vector<int32_t> Item;  // items needed to build it: item, count
    // what a level unlocks: level,thing,thing; campaign: level,heroes; battle flag: level;effect;percent;seconds
    std::vector<std::string_view> Unlock_Item;
    std::vector<IntArray> Produce_Item;           // ids of Building_ProducerConfig, by the step that unlocks them
    std::vector<std::string_view> Level_Control;  // level;allowed count; for the campaign's building level;power
    std::vector<IntArray> Open_Arms;              // (level, kind of troops)

    static constexpr int32_t ArmyUnlockByScienceLv = 99;  // used as the level if research unlocks the troops

    EnumBuildingType Type() const { return static_cast<EnumBuildingType>(Id); }
    int32_t UnlockBaseLevel() const { return Building.v2; }
    std::string Icon() const;
    bool IsUnlock() const;  // depends on the player's buildings
    // The parts of the first entry of Unlock_Item above this level, starting with its level; empty if there is none.
    // `buildingType` is the type of this row.
    std::vector<std::string_view> GetUnlockItemsByLevel(EnumBuildingType buildingType, int32_t level) const;
    // The level of the campaign's building that allows this number of troops.
    int32_t GetUnlockLevelByRtsTroopNumber(int32_t troopNumber) const;
};
COLUMNS(BuildingConfig, BuildingConfigLine, Id, Name, Description, Pic, Building, Wood, Stone, Iron, Food, Time, Power,
        Destip, Information, Num, Item, Unlock_Item, Produce_Item, Level_Control, Open_Arms)
struct BuildingConfig : ConfigTable<BuildingConfigColumns> {};

// The effects of a building's levels. The lists have the same order.
struct Building_Level_EffectConfigLine {
    int32_t Id = 0;  // EnumBuildingType
    std::vector<int32_t> Level;
    std::vector<int32_t> Effect;
    std::vector<int32_t> Effect_Value;
};
COLUMNS(Building_Level_EffectConfig, Building_Level_EffectConfigLine, Id, Level, Effect, Effect_Value)
struct Building_Level_EffectConfig : ConfigTable<Building_Level_EffectConfigColumns> {};

// A product of a production building.
struct Building_ProducerConfigLine {
    int32_t Id = 0;
    int32_t Item_Id = 0;
    int32_t Pro_Sec = 0;  // how long it takes
    int32_t Count = 0;
    std::string_view Pro_Need;  // its price: resource;amount|resource;amount
};
COLUMNS(Building_ProducerConfig, Building_ProducerConfigLine, Id, Item_Id, Pro_Sec, Count, Pro_Need)
struct Building_ProducerConfig : ConfigTable<Building_ProducerConfigColumns> {};

// A seat of the home city.
struct PositionConfigLine {
    int32_t Id = 0;                 // the seat's item
    int32_t Position = 0;           // its number in the city
    std::vector<int32_t> Building;  // kinds of buildings that fit here, from the seat's first row
    int32_t Unlock = 0;             // above 0: open from the start
};
COLUMNS(PositionConfig, PositionConfigLine, Id, Position, Building, Unlock)
struct PositionConfig : ConfigTable<PositionConfigColumns> {
    static Ptr<const Line> GetDataByPosition(int32_t position) { return LastBy<&Line::Position>(position); }
};

// The requirements for unlocking a seat.
struct Position_UnlockConfigLine {
    int32_t Id = 0;
    int32_t Lv = 0;        // of the main building
    int32_t Unlock = 0;    // above 0: the seat is already unlocked
    int32_t Position = 0;  // the seat's item
    int32_t Wood = 0;
    int32_t Food = 0;
    int32_t mPos = 0;  // the area that it unlocks

    int32_t PositionItemId() const { return Position; }
    int32_t UnlockAreaId() const { return mPos; }
};
COLUMNS(Position_UnlockConfig, Position_UnlockConfigLine, Id, Lv, Unlock, Position, Wood, Food, mPos)
struct Position_UnlockConfig : ConfigTable<Position_UnlockConfigColumns> {
    static Ptr<const Line> GetDataByPositionItemId(int32_t item) { return LastBy<&Line::Position>(item); }
    static Ptr<const Line> GetDataByAreaId(int32_t area) { return LastBy<&Line::mPos>(area); }
};

// The seats that must be bought, all in one row.
struct Need_Buy_TilesConfigLine {
    int32_t Id = 0;
    std::string_view Position;  // seat;seat
};
COLUMNS(Need_Buy_TilesConfig, Need_Buy_TilesConfigLine, Id, Position)
struct Need_Buy_TilesConfig : ConfigTable<Need_Buy_TilesConfigColumns> {
    static constexpr int32_t CONFIG_SHOULD_BUY_POS_ITEM_ID = 99901;
    static bool IsPositionNeedBuy(int32_t position);
};
