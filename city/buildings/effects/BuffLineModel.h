#pragma once
// A line in a building's details: its value at this level, and what the player's effects currently add.

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

class BuildingModel;

enum class BuffLineKind {
    AggregationTroopsNumber,
    ArmyUnlock,
    AssemblageSpeed,
    BattleFlagTimeUp,
    BattleFlagUnlock,
    CaravanWeight,
    DefenseValue,
    HelpReduceTime,
    HelpTimes,
    MarchArmyNumber,
    PrisonDefault,
    PrisonEffect,
    RefugeCapacity,
    ReinforcementsCapacity,
    ResCapacity,
    ResOutput,
    ResProtection,
    SandArenaInfo,
    SingleHospitalCapacity,
    SingleTrainNumber,
    SingleTrainSpeed,
    TacticalPoints,
    TaxRate,
    TDDamage,
    TDFieldNumber,
    TDSynthesisTime,
    TotalHospitalCapacity,
    TotalTrainNumber,
    TotalTrainSpeed,
    TrapNumSingleFight,
    TrapTotalCapacity,
    TrapTrainNumber,
    WarehouseTitle
};

enum class BuffLineDisplayType { Number = 0, Percent = 1, Time = 2, UnLockText = 3, Title = 4 };

struct BuffLineModel {
    // Most kinds have one line, unlocks may have none, and protection and the prison's effects have several.
    static std::vector<BuffLineModel> Of(BuffLineKind kind, const BuildingModel& model);

    std::string Name;
    int64_t BasicValue = 0, BuffValue = 0;
    std::string Icon = "force_icon";
    BuffLineDisplayType DisplayType{};
    std::string Tips, CategoryName;         // no view shows the category
    std::string BuffConnectedString = "+";  // no view shows it
    std::optional<std::string> OwnBasicText;
    const char* BuffFormat = "+{0:###,###}";

    std::string GetBasicValueString() const;
    std::string GetBuffValueString() const;  // empty when nothing is added
};
