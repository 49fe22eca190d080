#pragma once
// The rows of the window that breaks the player's power down, each with the ways to raise it.

#include <cstdint>
#include <vector>

enum class FightingCellType {
    FightingCellType_None = 0,
    Army,
    Building,
    Science,
    AirForce,
    Defence,
    Hero,
    CabinetHero,
    GarrisonHero,
    TroopsWeapon,  // has no row: its power only counts in the total
    BigBook
};

enum class FightEnhanceType {
    TagArmyUnlock = 1001,
    TagArmyTrain,
    TagBuildingUpgrade,
    TagScienceResearch,
    TagDefenceUnlock,
    TagDefenceBuild,
    TagHeroRecruit,
    TagHeroUpgrade,
    TagHeroPromote
};

struct FightingPowerSubCellConfig {
    const char* Name;  // key of its text
    const char* SpriteName;
    FightEnhanceType SubType;
};

struct FightingPowerCellConfig {
    const char* Name;
    FightingCellType CellType;
    int64_t PowerValue;
    std::vector<FightingPowerSubCellConfig> SubCellConfigs;

    bool CanExpand() const { return !SubCellConfigs.empty(); }
    static std::vector<FightingPowerCellConfig> CellConfigs();  // as power and switches are now
};
