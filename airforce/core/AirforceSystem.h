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
    } UIController;

    AirplaneControl& AirplaneCtl() { return planes; }

private:
    AirplaneControl planes;
};
