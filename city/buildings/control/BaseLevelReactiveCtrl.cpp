/*
 * Turns a rise of the main building's level into effects in the city. Other code registers the
 * level that each reaction waits for, and subscribing notes the current level as the starting
 * point. Each later change is compared with the level before it, and whatever was unlocked in
 * between gets its reaction or a reloaded HUD.
 */
#include "city/buildings/control/BaseLevelReactiveCtrl.h"

#include "airforce/core/AirforceSystem.h"
#include "app/KelSystemManager.h"
#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingSystem.h"

void BaseLevelReactiveCtrl::RegisterLevelUpHandle(BaseLevelUpHandlers type, int32_t needBaseLevel) {
    if (!mNeededLevels.Has(type)) mNeededLevels.Set(type, needBaseLevel);
}

void BaseLevelReactiveCtrl::SubscribeBaseLevelUp() {
    mLastBaseLevel = mParentSystem.BaseLevel();
    mSubscription =
        mParentSystem.DataProvider().BaseLevel.ObserveChange().Subscribe({this, &BaseLevelReactiveCtrl::OnBaseLevel});
}

void BaseLevelReactiveCtrl::OnBaseLevel(int32_t level) {
    if (!mParentSystem.IsInitialized()) return;  // his first data aren't a rise
    // The new level is stored before anything reacts. A reaction fires only when its level is
    // crossed: with 5 needed, a jump from 4 to 7 fires it, and 7 to 8 doesn't. A drop fires
    // nothing.
    const int32_t before = std::exchange(mLastBaseLevel, level);
    for (const auto& [reaction, needed] : mNeededLevels)
        if (before < needed && level >= needed) React(reaction);
    for (const Ref<BuildingModel>& model : mParentSystem.DataProvider().ModelCollection()) {
        // The same test for each building that he has, by its own unlock level; those without a
        // logic are skipped.
        const int32_t needed = model->UnlockLevel();
        if (before >= needed || level < needed) continue;
        if (Ptr<BuildingLogic> logic = mParentSystem.LogicCtrl().GetBuildingLogicByModel(*model))
            logic->ReloadHud(/*assetBundleUpdate=*/false);
    }
}

void BaseLevelReactiveCtrl::React(BaseLevelUpHandlers type) {
    switch (type) {
        case BaseLevelUpHandlers::AirPlaneActivation: return ActivateAirPlane();
        case BaseLevelUpHandlers::CrazyRobotUnlock: return ReloadHudOf(EnumBuildingType::CrazyRobot);
        case BaseLevelUpHandlers::BusinessMenUnlock: return ReloadHudOf(EnumBuildingType::BusinessMen);
        case BaseLevelUpHandlers::SandArenaUnlock: return ReloadHudOf(EnumBuildingType::SAND_ARENA);
        case BaseLevelUpHandlers::FlyFishUnlock: return ReloadHudOf(EnumBuildingType::FlyFish);
        default: return;
    }
}

// The first plane appears, in place of its box. At present no city has such a box.
void BaseLevelReactiveCtrl::ActivateAirPlane() {
    BuildingDataProvider& city = mParentSystem.DataProvider();
    // The Ref keeps the model alive while its logic is destroyed and its entry removed.
    if (const Ref<BuildingModel> box = city.SpeBuildings.Get(EnumBuildingType::AirPlaneBox)) {
        mParentSystem.LogicCtrl().DestroyLogic(*box);
        city.SpeBuildings.Remove(EnumBuildingType::AirPlaneBox);
    }
    Systems().Airforce()->AirplaneCtl().UpdateShowPlaneId(0);
    ReloadHudOf(EnumBuildingType::AIRPORT_TERMINAL);
}

void BaseLevelReactiveCtrl::ReloadHudOf(EnumBuildingType type) {
    if (Ptr<BuildingLogic> logic = mParentSystem.LogicCtrl().GetBuildingLogicByBuildingType(type))
        logic->ReloadHud(/*assetBundleUpdate=*/false);
}
