/*
 * Creates the controllers of the air force and passes the game's life cycle on to them. On login
 * the config is loaded first, then the timers and the room for equipment are read, then planes,
 * pilots, equipment and components. Only when the other systems are ready too are pilots, pieces
 * and components put on their planes, and the research of the planes is refreshed after that. From
 * then on each frame drives two countdowns.
 */
#include "airforce/core/AirforceSystem.h"

#include "city/buildings/BuildingSystem.h"
#include "effects/BuffComputationSystem.h"
#include "net/NetSystem.h"
#include "net/line/PendingActionMgr.h"
#include "player/config/DataConfigModel.h"

// Members are set up in the order of their declaration, so mPlanes comes last: the constructors of
// the other controllers can't use AirplaneCtl() yet.
AirforceSystem::AirforceSystem(KelSystemManager& manager)
    : KelBaseSystem(manager),
      AirforceDataProvider(*AddController<AirforceDataProviderControl>(this)),
      CommandControl(*AddController<AirforceCommandControl>(this)),
      mAirSupportControl(*AddController<AirSupportControl>(this)),
      mAirforcePlayerPrefsControl(*AddController<AirforcePlayerPrefsControl>(this)),
      AfScienceDataProvider(*AddController<::AfScienceDataProvider>(this)),
      UIController(*AddController<AfUIController>(this)),
      AfEquipsSellControll(*AddController<AirEquipsSellControll>(this)),
      PilotCtl(*AddController<AirforcePilotControl>(this)),
      EquipCtr(*AddController<AirplaneEquipControl>(this)),
      PluginsCtl(*AddController<AirforcePluginsControl>(this)),
      AfNewMapMgr(*AddController<AirforceNewMapMgr>(this)),
      AfLimitTimeExperienceCtrl(*AddController<::AfLimitTimeExperienceCtrl>(this)),
      mPlanes(AddController<AirplaneControl>(this)) {}

bool AirforceSystem::IsUnlock() const { return Manager().Building()->BaseLevel() >= UNLOCK_MAIN_LEVEL; }
int32_t AirforceSystem::LevelForPlanes() { return Tuning().Switch.ItemSwitch.AirplaneLevel; }

void AirforceSystem::OnLoaded() {
    BuffComputationSystem& effects = *Manager().BuffComputation();
    effects.RegisterSystemEffectProvider(SystemEffectType::AirplaneEffect, mPlanes).AddTo(Disposables());
}

// Again after a short loss of the line, as the reply to a draw or a change of equipment may have been lost with it.
bool AirforceSystem::OnInitialize(const SFSObject* data) {
    // Without data nothing is read, and the answer is whether an earlier login has already filled
    // the system.
    if (!data) return IsInitialized();
    AfScienceDataProvider.LoadDataFromConfig();
    AfNewMapMgr.LoadDataFromConfig();
    UpadteCriticalData(data);
    bool isWhole = mPlanes->ParseOnInit(*data);
    // The &= calls the parser even if an earlier one failed, so the later parts are still read.
    // With && they would be skipped.
    isWhole &= PilotCtl.ParseOnInit(*data);
    isWhole &= EquipCtr.ParseOnInit(*data);
    isWhole &= PluginsCtl.ParseOnInit(*data);
    return isWhole;
}

void AirforceSystem::UpadteCriticalData(const SFSObject* data) {
    if (!data) return;
    AfScienceDataProvider.ParserAirforceTrainTime(*data);
    AirforceDataProvider.ParseOnInit(*data);
}

void AirforceSystem::OnAddPushCommandHandler() {
    SFSClientAgent& sfs = Manager().Net()->SFS();
    sfs.AddPushCommandHandler("push.air.active.skill",
                              {&AfScienceDataProvider, &::AfScienceDataProvider::UpdateEffectSkill})
        .AddTo(Disposables());
}

void AirforceSystem::OnAllSystemsInitialized() {
    // Pilots, pieces and components are fitted after the planes are ready, and the research is
    // refreshed once they are in place.
    mPlanes->OnAllSystemsInitialized();
    PilotCtl.SeatAll();
    EquipCtr.InitUpPlane();
    PluginsCtl.InitUpPlane();
    mPlanes->RefreshAllPlaneScience();
    AfNewMapMgr.OnAllSystemsInitialized();
    // Also after a short loss of the line, with which the request for the next training may have been lost.
    Manager().Net()->GetPendingActionMgr().PendingActionInQueue(
        {&AfScienceDataProvider, &::AfScienceDataProvider::RequestAirForceScience}, /*delayTimeAfterLogin=*/1);
}

// The length of the frame isn't passed on, so both countdowns have to find the time themselves.
void AirforceSystem::OnUpdate(float) {
    AfScienceDataProvider.TickAirforceTrainTime();
    AirforceDataProvider.TickAirforceEquipFreeLotteryTime();
}
