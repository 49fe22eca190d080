#pragma once
// The player's planes, and all that is fitted to them.
//
//   planes/      who owns which, and what they add to effects     equipment/   pieces, their lists and lotteries
//   fittings/    pilots, research, components and their board     views/       lists of attributes

#include "airforce/core/AfUIController.h"
#include "airforce/core/AirforceCommandControl.h"
#include "airforce/core/AirforceSettings.h"
#include "airforce/core/equipment/AirplaneEquipControl.h"
#include "airforce/core/equipment/EquipLotteries.h"
#include "airforce/core/planes/AirplaneControl.h"
#include "airforce/core/planes/OfferedPlanes.h"

class AirforceSystem : public KelBaseSystem {
public:
    static constexpr int32_t UNLOCK_MAIN_LEVEL = 12;

    explicit AirforceSystem(KelSystemManager& manager);

    AirforceDataProviderControl& AirforceDataProvider;
    AirforceCommandControl& CommandControl;
    AirSupportControl& mAirSupportControl;
    AirforcePlayerPrefsControl& mAirforcePlayerPrefsControl;
    ::AfScienceDataProvider& AfScienceDataProvider;
    AfUIController& UIController;
    AirEquipsSellControll& AfEquipsSellControll;
    AirforcePilotControl& PilotCtl;
    AirplaneEquipControl& EquipCtr;
    AirforcePluginsControl& PluginsCtl;
    AirforceNewMapMgr& AfNewMapMgr;
    ::AfLimitTimeExperienceCtrl& AfLimitTimeExperienceCtrl;
    AirplaneControl& AirplaneCtl() const { return *mPlanes; }

    bool IsUnlock() const;

    void OnLoaded() override;
    bool OnInitialize(const SFSObject* data) override;
    void UpadteCriticalData(const SFSObject* data) override;
    void OnAddPushCommandHandler() override;
    void OnAllSystemsInitialized() override;
    void OnUpdate(float delta) override;

private:
    Ref<AirplaneControl> mPlanes;
};
