#pragma once
// The player's planes.

#include "app/KelBaseSystem.h"
#include "engine/core/Unbuilt.h"
#include "engine/reactive/ReactiveProperty.h"

class SFSArray;

enum class EnumEquipmentSalesTab { enEquipmentSales, enBlackMarket };

class AirplaneControl {
public:
    ReactiveProperty<int32_t> ShowPlaneId{-1};  // in the city
    void UpdateShowPlaneId(int32_t planeId) { Unbuilt(); }
};

class AirforceSystem : public KelBaseSystem {
public:
    using KelBaseSystem::KelBaseSystem;

    struct {
        void UpdateCommonRefineToolData(const SFSArray& tools) { Unbuilt(); }
    } EquipCtr;
    struct {
        void ShowAirforceEquipmentSalesView(EnumEquipmentSalesTab tab) { Unbuilt(); }
        void OpenAirplaneShowView() { Unbuilt(); }      // on MyAirplane
        void ShowAirforceHandBookView() { Unbuilt(); }  // on enSuit
        void ShowAirforceCenterView() { Unbuilt(); }    // on enGear
    } UIController;

    AirplaneControl& AirplaneCtl() { return planes; }
    struct {
        ReactiveProperty<int32_t> AirforceChance, AirforceTrainTime;
    } AfScienceDataProvider;
    struct {
        ReactiveProperty<int32_t> AirforceEquipFreeLotteryTimeLeft;
    } AirforceDataProvider;
    struct {
        void SendScienceTrainCommand(Callback<> viewCallback = nullptr) { Unbuilt(); }
    } CommandControl;

private:
    AirplaneControl planes;
};
