// The player's VIP level, and what it brings while it is active.
#pragma once

#include "app/KelBaseSystem.h"
#include "engine/core/Unbuilt.h"

enum class EnumResItemType : int32_t;

class VipSystem : public KelBaseSystem {
public:
    using KelBaseSystem::KelBaseSystem;

    struct {
        void OnReceiveActiveVipWithItem(const SFSObject& effects) { Unbuilt(); }
        bool IsVipActive() const { return Unbuilt(); }
        int32_t GetCurBuildingSpeedUpFreeTimeSeconds() const { return Unbuilt(); }
        int32_t GetCurTechSpeedUpFreeTimeSeconds() const { return Unbuilt(); }
    } DataProvider;
    // ShowUseToolViewIconText of the items, under a VipUseToolActiveData or a VipUseToolTopIconTextData.
    void ShowUseToolView(EnumResItemType itemType) { Unbuilt(); }
    void ShowVIPMainView(int32_t jumpPage) { Unbuilt(); }
};
