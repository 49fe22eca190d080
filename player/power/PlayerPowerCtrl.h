#pragma once
// Power that is gained flies to the counter first, and counts when it arrives there.

#include "app/KelBaseSystem.h"
#include "player/power/PowerModel.h"

class BuildingLogic;
class PlayerSystem;

class PlayerPowerCtrl : public KelSystemController<PlayerSystem> {
public:
    using KelSystemController::KelSystemController;

    void HandleArmyPowerAdd(int64_t powerAdd);
    void HandleFortPowerAdd(int64_t powerAdd);
    void HandleSciencePowerAdd(int64_t newPower);                  // the new total of research
    void HandleBuildingUpgradePowerAdd(Ptr<BuildingLogic> logic);  // once it has its new level
    void HandleBuildingPackPowerReduce(Ptr<BuildingLogic> logic);
    void HandleBuildingUnPackPowerAdd(Ptr<BuildingLogic> logic);
    void FlyPowerAddAlert(int64_t addPower, bool moveToPowerNode);

private:
    PowerModel& Power() const;
    void AddTroops(PowerModel::Part& part, int64_t change);
    void FlyThen(int64_t shown, double seconds, std::function<void()> count);

    int64_t mTroopsGain = 0;  // flies up at the end of this frame
};
