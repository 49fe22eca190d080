#pragma once
// One kind of the player's troops or defences: its row of the table, and how many of them there are.

#include <array>

#include "config/ArmsTables.h"
#include "config/types/ArmyType.h"
#include "engine/reactive/ReactiveProperty.h"
#include "net/SFSObject.h"

enum class EnumBuildingType : int32_t;

class ArmyModel : public ISFSModel {
public:
    ArmyModel() = default;
    explicit ArmyModel(Ptr<const ArmsConfigLine> row);

    std::string Id;  // of the row, as a text
    Ptr<const ArmsConfigLine> ArmsConfig;
    ::ArmyType ArmyType{};
    bool isArmy = false;  // else a trap or turret
    int32_t Level = 0, Speed = 0;
    float Power = 0, Upkeep = 0;
    int32_t Load = 0;                                           // that one of them carries
    ReactiveProperty<int32_t> Free;                             // at home
    int32_t March = 0;                                          // on their way
    int32_t Wood = 0, Food = 0, Iron = 0, Stone = 0, Time = 0;  // of training one; seconds
    int32_t HealRes = 0, HealTime = 0;  // of healing one: hundredths of that price, thousandths of that time
    EnumBuildingType BelongsToBuild{};
    int32_t UnlockLevel = 0;  // of that building

    void ParseFrom(const SFSObject& data) override;
    std::string GetName() const;
    void UpdateCount(int32_t count) { Free.SetValue(std::max(0, count)); }

    ArmyRtsType RtsType() const { return GetRtsType(ArmyType); }
    static ArmyRtsType GetRtsType(::ArmyType armyType);  // None for what is no soldier
};

namespace ArmySpec {
ArmyType ArmyTypeByBuildingType(EnumBuildingType buildingType);  // that it trains; infantry for any other building
}

// Those at home, by class: infantry, cavalry, archers, battering.
struct ClassifiedArmyDatas : std::array<RefList<ArmyModel>, 4> {
    RefList<ArmyModel> fortDatas;  // turrets

    void AddArmyModel(const Ref<ArmyModel>& model);
};
