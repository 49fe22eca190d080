#pragma once
// The panels of buildings, each opened by its handler.

#include "app/KelBaseSystem.h"
#include "config/types/BuildingType.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Unbuilt.h"

class BuildingLogic;

struct BuildOperationBuildingHandler {
    void ShowBuildingView(Ptr<BuildingLogic> logic, EnumBuildingType selectdType) { Unbuilt(); }
};

struct BuildOperationUpgradeHandler {
    void ShowUpgradeDetail(Ptr<BuildingLogic> logic) { Unbuilt(); }
};

struct BuildOperationBuildSeatUnlockHandler {
    void ShowSeatUnlockView(Ptr<BuildingLogic> logic) { Unbuilt(); }
    void ShowSeatUnlockWithItemDlg(Ptr<BuildingLogic> logic) { Unbuilt(); }
};

struct BuildOperationRefugeHandler {
    void UpdateRefugeInfo(const OrderedMap<int32_t, int32_t>& resDict, const OrderedMap<std::string, int32_t>& armyDict,
                          bool isGetInfo) {
        Unbuilt();
    }
    void ShowRefugeInfoView(Ptr<BuildingLogic> logic) { Unbuilt(); }
};

struct BattleFlagData {
    int32_t ActiveItemNum = 0;
};

struct BattleFlagModel {
    std::vector<BattleFlagData> BattleFlagList;
};

struct BuildOperationBattleFlagHandler {
    BattleFlagModel FlagModel;
    void UpdateActiveBattleFlag(int32_t flag, int64_t endTime) { Unbuilt(); }
    void ShowBattleFlagView(Ptr<BuildingLogic> logic) { Unbuilt(); }
};

struct NewSoliderManualView {
    static void Open() { Unbuilt(); }  // as an alert that a tap beside it closes
};

struct BuildOperationDetailHandler {
    void ShowBuildDetail(Ptr<BuildingLogic> logic) { Unbuilt(); }
};

struct BuildOperationBuildingHospitalHandler {
    void ShowBuildingHospitalView(Ptr<BuildingLogic> logic) { Unbuilt(); }
};

struct BuildingOperationStorageHandler {
    void ShowStorageView(Ptr<BuildingLogic> logic) { Unbuilt(); }
};

struct BuildOperationWatchtowerHandler {
    void ShowWatchtowerView(Ptr<class BuildingModel> model) { Unbuilt(); }
};

struct BuildOperationCityDefenseHandler {
    int32_t GetCurrentDefenseValue() const { return Unbuilt(); }
    int32_t GetTotalDefenseValue() const { return Unbuilt(); }
    int64_t FireTimeStamp() const { return Unbuilt(); }
    void ShowCityDefenseView() { Unbuilt(); }
};

struct FactoryBuildMaterialView {
    static void Open(Ptr<BuildingLogic> logic) { Unbuilt(); }
};

class BuildOperationSystem : public KelBaseSystem {
public:
    using KelBaseSystem::KelBaseSystem;

    BuildOperationBuildingHandler BuildingHandler;
    BuildOperationUpgradeHandler UpgradeHandler;
    BuildOperationBuildSeatUnlockHandler SeatUnlockHandler;
    BuildOperationRefugeHandler RefugeHandler;
    BuildOperationBattleFlagHandler BattleFlagHandler;
    BuildOperationDetailHandler DetailHandler;
    BuildOperationBuildingHospitalHandler BuildingHospitalHandler;
    BuildingOperationStorageHandler StorageHandler;
    BuildOperationWatchtowerHandler WatchtowerHandler;
    BuildOperationCityDefenseHandler CityDefenseHandler;
};
