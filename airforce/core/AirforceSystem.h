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

    AirforceDataProviderControl& AirforceDataProvider;  // room for equipment, and the free draw
    AirforceCommandControl& CommandControl;
    AirSupportControl& mAirSupportControl;                    // the plane shop's lists
    AirforcePlayerPrefsControl& mAirforcePlayerPrefsControl;  // the default plane for marches
    ::AfScienceDataProvider& AfScienceDataProvider;
    AfUIController& UIController;
    AirEquipsSellControll& AfEquipsSellControll;  // lotteries of equipment
    AirforcePilotControl& PilotCtl;
    AirplaneEquipControl& EquipCtr;
    AirforcePluginsControl& PluginsCtl;                      // components
    AirforceNewMapMgr& AfNewMapMgr;                          // marks of what is new
    ::AfLimitTimeExperienceCtrl& AfLimitTimeExperienceCtrl;  // planes on trial
    AirplaneControl& AirplaneCtl() const { return *mPlanes; }

    bool IsUnlock() const;
    // For upgrades and pilots. On our server it is the level that opens planes; others may ask for more.
    static int32_t LevelForPlanes();

    void OnLoaded() override;
    bool OnInitialize(const SFSObject* data) override;
    void UpadteCriticalData(const SFSObject* data) override;
    void OnAddPushCommandHandler() override;
    void OnAllSystemsInitialized() override;
    void OnUpdate(float delta) override;

private:
    Ref<AirplaneControl> mPlanes;
};
