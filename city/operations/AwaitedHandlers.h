/*
 * Declares handler types whose methods all consist of one call to Unbuilt(), so that callers can
 * compile against the signatures. The handlers take over the constructor of
 * BuildOperationBaseHandler and so need a BuildOperationSystem from the start. The one piece of
 * state among them is the flag model, a plain list that callers read directly.
 */
#pragma once
// The handlers of the panels that aren't built yet.

#include "city/operations/BuildOperationBaseHandler.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Unbuilt.h"

// The base keeps a reference to its system, so a handler can't be default-constructed or assigned:
// build it in place, as a field of that system.
struct BuildOperationCityDefenseHandler : BuildOperationBaseHandler {
    using BuildOperationBaseHandler::BuildOperationBaseHandler;
    void ShowCityDefenseView() { Unbuilt(); }
    int64_t FireTimeStamp() const { return Unbuilt(); }
    int64_t GetCurrentDefenseValue() const { return Unbuilt(); }
    int64_t GetTotalDefenseValue() const { return Unbuilt(); }
};

struct BuildOperationBuildingHospitalHandler : BuildOperationBaseHandler {
    using BuildOperationBaseHandler::BuildOperationBaseHandler;
    void ShowBuildingHospitalView(Ptr<BuildingLogic> logic) { Unbuilt(); }
};

struct BuildOperationRefugeHandler : BuildOperationBaseHandler {
    using BuildOperationBaseHandler::BuildOperationBaseHandler;
    void ShowRefugeInfoView(Ptr<BuildingLogic> logic) { Unbuilt(); }
    void UpdateRefugeInfo(const OrderedMap<int32_t, int32_t>& resDict, const OrderedMap<std::string, int32_t>& armyDict,
                          bool isGetInfo) {
        Unbuilt();
    }
};

struct BattleFlagData {
    int32_t ActiveItemNum = 0;
};

struct BattleFlagModel {
    std::vector<BattleFlagData> BattleFlagList;
};

struct BuildOperationBattleFlagHandler : BuildOperationBaseHandler {
    using BuildOperationBaseHandler::BuildOperationBaseHandler;
    // Starts with an empty list, so check its size before indexing.
    BattleFlagModel FlagModel;
    void ShowBattleFlagView(Ptr<BuildingLogic> logic) { Unbuilt(); }
    void UpdateActiveBattleFlag(int32_t flag, int64_t endTime) { Unbuilt(); }
};

struct BuildOperationWatchtowerHandler : BuildOperationBaseHandler {
    using BuildOperationBaseHandler::BuildOperationBaseHandler;
    void ShowWatchtowerView(Ptr<BuildingModel> model) { Unbuilt(); }
};

// Not a handler: Open is static and needs no BuildOperationSystem.
struct FactoryBuildMaterialView {
    static void Open(Ptr<BuildingLogic> logic) { Unbuilt(); }
};
