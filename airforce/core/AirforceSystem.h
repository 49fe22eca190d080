#pragma once
// The player's planes.

#include "app/KelBaseSystem.h"
#include "engine/core/Unbuilt.h"

class SFSArray;

enum class EnumEquipmentSalesTab { enEquipmentSales, enBlackMarket };

class AirforceSystem : public KelBaseSystem {
public:
    using KelBaseSystem::KelBaseSystem;

    struct {
        void UpdateCommonRefineToolData(const SFSArray& tools) { Unbuilt(); }
    } EquipCtr;
    struct {
        void ShowAirforceEquipmentSalesView(EnumEquipmentSalesTab tab) { Unbuilt(); }
    } UIController;
};
