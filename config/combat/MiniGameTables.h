#pragma once
// Mini-games: the city's side of the tower defence, and the toy adventure.

#include "config/ConfigTable.h"

// The towers of a tower-defence building.
struct Td_Gun_BuildingConfigLine {
    int32_t Id = 0;
    int32_t Building = 0;
    std::string_view Gun;            // ids of T_TowerbeanConfig, the first one from the start: 1|2
    std::string_view Unlockchippos;  // building level that opens each chip position: 1|5
};
COLUMNS(Td_Gun_BuildingConfig, Td_Gun_BuildingConfigLine, Id, Building, Gun, Unlockchippos)
struct Td_Gun_BuildingConfig : ConfigTable<Td_Gun_BuildingConfigColumns> {};

// A tower. Up_Star_Rate, Dmg, Ran, Spd and Dmg_Upgrade aren't used: the tower defence has tables of its own for them.
struct T_TowerbeanConfigLine {
    int32_t Id = 0;
    int32_t Building = 0;
    int32_t Up_Star_Rate = 0;  // hundredths
    std::string_view Buff;     // star;effect;value|star;effect;value
    std::string_view Name;
    std::string_view Pic;
    int32_t Dmg = 0;
    int32_t Ran = 0;
    int32_t Spd = 0;
    int32_t Max = 0;  // highest star
    int32_t Card_Item = 0;
    std::string_view Unlock;  // stars that other towers need: tower;star|tower;star
    int32_t Dmg_Upgrade = 0;
};
COLUMNS(T_TowerbeanConfig, T_TowerbeanConfigLine, Id, Building, Up_Star_Rate, Buff, Name, Pic, Dmg, Ran, Spd, Max,
        Card_Item, Unlock, Dmg_Upgrade)
struct T_TowerbeanConfig : ConfigTable<T_TowerbeanConfigColumns> {};

// The cost of raising a tower to a star. A tower's rows are in the order of its stars.
struct Td_Building_Ability_Up_StarConfigLine {
    int32_t Id = 0;
    int32_t Ability_Id = 0;  // the tower
    int32_t Star = 0;
    int32_t Power = 0;           // nothing reads it
    std::string_view Need_Item;  // item;count|item;count
};
COLUMNS(Td_Building_Ability_Up_StarConfig, Td_Building_Ability_Up_StarConfigLine, Id, Ability_Id, Star, Power,
        Need_Item)
struct Td_Building_Ability_Up_StarConfig : ConfigTable<Td_Building_Ability_Up_StarConfigColumns> {};

// A bonus when enough towers of one building have reached a star. Each tower-defence building has all of these rows,
// and counts its own towers.
struct T_TowermasterbeanConfigLine {
    int32_t Id = 0;
    int32_t Towercount = 0;
    int32_t Starcount = 0;
    int32_t Effectid = 0;  // GameEffect
    int32_t Para = 0;
};
COLUMNS(T_TowermasterbeanConfig, T_TowermasterbeanConfigLine, Id, Towercount, Starcount, Effectid, Para)
struct T_TowermasterbeanConfig : ConfigTable<T_TowermasterbeanConfigColumns> {};

// A level of a tower-defence chip.
struct Upgrade_LevelConfigLine {
    int32_t Id = 0;
    int32_t Exp = 0;      // from this level to the next
    float Attrratio = 0;  // factor of the chip's effect
};
COLUMNS(Upgrade_LevelConfig, Upgrade_LevelConfigLine, Id, Exp, Attrratio)
struct Upgrade_LevelConfig : ConfigTable<Upgrade_LevelConfigColumns> {};

// A kind of troops of the toy adventure, in the order of EnumToyAdventureSoliderType.
struct Toy_Adventure_ArmyConfigLine {
    int32_t Id = 0;
    std::string_view Icon;  // base name
    std::string_view Name;
};
COLUMNS(Toy_Adventure_ArmyConfig, Toy_Adventure_ArmyConfigLine, Id, Icon, Name)
struct Toy_Adventure_ArmyConfig : ConfigTable<Toy_Adventure_ArmyConfigColumns> {};

// A level of the player's stage in the toy adventure, which strengthens his troops there.
struct Toy_Adventure_BuffConfigLine {
    int32_t Id = 0;        // the level
    int32_t Need_Exp = 0;  // energy to the next level; 0 at the highest
    float Buff = 0;        // added share
    float Buff_Nextlv = 0;
};
COLUMNS(Toy_Adventure_BuffConfig, Toy_Adventure_BuffConfigLine, Id, Need_Exp, Buff, Buff_Nextlv)
struct Toy_Adventure_BuffConfig : ConfigTable<Toy_Adventure_BuffConfigColumns> {};

// A cell of the toy adventure's map.
struct Toy_Adventure_MapConfigLine {
    int32_t Id = 0;
    int32_t Floor = 0;  // 1 to 10
    int32_t Seq = 0;    // place on the floor
    int32_t Boss = 0;   // 1 for a boss
    int32_t Color = 0;  // of the picture
    std::string_view Name;
    int32_t Produce_Minutes = 0;  // energy that it gives in a minute
    int32_t Quality = 0;          // lowest adventure quality that may attack
    std::string_view Icon;
};
COLUMNS(Toy_Adventure_MapConfig, Toy_Adventure_MapConfigLine, Id, Floor, Seq, Boss, Color, Name, Produce_Minutes,
        Quality, Icon)
struct Toy_Adventure_MapConfig : ConfigTable<Toy_Adventure_MapConfigColumns> {};
