#pragma once
// The effects of a new level of the main building: buildings unlock, and features that waited for the level begin.

#include "app/KelBaseSystem.h"
#include "engine/core/OrderedMap.h"

class BuildingSystem;
enum class EnumBuildingType : int32_t;

enum class BaseLevelUpHandlers {
    _None = 0,
    AirPlaneActivation = 1,
    CrazyRobotUnlock = 2,
    BusinessMenUnlock = 3,
    SandArenaUnlock = 4,
    FlyFishUnlock = 5
};

class BaseLevelReactiveCtrl : public KelSystemController<BuildingSystem> {
public:
    using KelSystemController::KelSystemController;

    void RegisterLevelUpHandle(BaseLevelUpHandlers type, int32_t needBaseLevel);  // the first level of a type stays
    void SubscribeBaseLevelUp();                                                  // reacts to each rise from now on

private:
    void OnBaseLevel(int32_t level);
    void React(BaseLevelUpHandlers type);
    void ActivateAirPlane();
    void ReloadHudOf(EnumBuildingType type);

    OrderedMap<BaseLevelUpHandlers, int32_t> mNeededLevels;
    int32_t mLastBaseLevel = 0;
    Disposable mSubscription;
};
