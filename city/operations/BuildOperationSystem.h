/*
 * Owns the handlers of the building panels and offers them a few shared answers and a way to open
 * a view. Callers reach a handler as a public field. Handlers live exactly as long as the system,
 * so fetch them through Systems() each time instead of keeping a pointer across a relogin.
 */
#pragma once
// The panels of buildings, each opened by its handler:
//
//   Systems().BuildOperation()->DetailHandler.ShowBuildDetail(logic);

#include "app/KelBaseSystem.h"
#include "city/operations/construction/ConstructionHandlers.h"
#include "city/operations/defence/CityDefenseHandler.h"
#include "city/operations/details/DetailHandlers.h"
#include "city/operations/flag/BattleFlagHandler.h"
#include "city/operations/hospital/HospitalHandler.h"
#include "city/operations/shelter/RefugeHandler.h"
#include "city/operations/watchtower/WatchtowerHandler.h"
#include "ui/core/UIManager.h"

class BuildOperationSystem : public KelBaseSystem {
public:
    using KelBaseSystem::KelBaseSystem;

    // The handlers get *this while the system is still being constructed. Their constructors may
    // store the reference but must not use the system's other fields, as those declared later
    // don't exist yet.
    BuildOperationDetailHandler DetailHandler{*this};
    BuildOperationUpgradeHandler UpgradeHandler{*this};
    BuildOperationBuildingHandler BuildingHandler{*this};
    BuildOperationBuildSeatUnlockHandler SeatUnlockHandler{*this};
    BuildOperationCityDefenseHandler CityDefenseHandler{*this};
    BuildOperationBuildingHospitalHandler BuildingHospitalHandler{*this};
    BuildOperationRefugeHandler RefugeHandler{*this};
    BuildOperationBattleFlagHandler BattleFlagHandler{*this};
    BuildingOperationStorageHandler StorageHandler{*this};
    BuildOperationWatchtowerHandler WatchtowerHandler{*this};

    // VIEW can't be deduced from an argument, so callers have to name it.
    template <class VIEW>
    Ref<VIEW> OpenPanel() {
        return UIManager::CreateActionBarView<VIEW>();
    }

    int32_t GetMainBaseLevel() const;
    int64_t GetWoodNum() const;
    int64_t GetFoodNum() const;

    bool OnInitialize(const SFSObject* data) override;
    void OnUpdate(float delta) override;
    void OnUnloaded() override;
};
