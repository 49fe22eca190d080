#pragma once
// The tower bases of the city, and the towers that the player has raised there.

#include <optional>

#include "app/KelBaseSystem.h"
#include "config/types/BuildingType.h"
#include "engine/core/Unbuilt.h"
#include "towerdefence/system/SaveData.h"

class TDSystem;

class TDBuildingDataProvider : public KelSystemController<TDSystem> {
public:
    using KelSystemController::KelSystemController;
    using Cards = OrderedMap<int32_t, Save_TowerLevelInfo>;

    void InitTowerBaseModels(const SFSObject* data) { Unbuilt(); }
    void RegisterPush() { Unbuilt(); }

    Cards GetAllTowerItems() const { return Unbuilt(); }
    Cards GetDefaultActiveTowerList() const { return Unbuilt(); }
    std::optional<Save_TowerLevelInfo> GetDefaultActiveTowerByMaxStage(int32_t level, EnumBuildingType type) const {
        Unbuilt();
        return {};
    }
    EnumBuildingType GetBuildingTypeByTowerId(int32_t towerId) const { return Unbuilt(); }
    int32_t GetActivedTowerIdByBuildingType(EnumBuildingType type) const { return Unbuilt(); }  // -1: none
    int32_t GetInitTowerLv() const {
        Unbuilt();
        return 1;
    }
    bool CanAnyTowerItemUpgrade() const { return Unbuilt(); }
    bool CanTowerCenterUpgrade() const { return Unbuilt(); }
    bool CanTowerBaseUpgrade(EnumBuildingType type) const { return Unbuilt(); }  // any of the towers of its model
};
