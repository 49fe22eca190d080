#pragma once
// Power that is gained flies to the counter first, and counts when it arrives there.

#include <optional>

#include "app/KelBaseSystem.h"
#include "player/power/PowerModel.h"

class BuildingModel;
class PlayerModel;
class PlayerSystem;

class PlayerPowerCtrl : public KelSystemController<PlayerSystem> {
public:
    using KelSystemController::KelSystemController;

    void HandleArmyPowerAdd(int64_t powerAdd);
    void HandleFortPowerAdd(int64_t powerAdd);                          // of traps
    void HandleSciencePowerAdd(int64_t newPower);                       // the new total of research
    void HandleBuildingUpgradePowerAdd(const BuildingModel& building);  // once it has its new level, one higher
    void AddBuildingPower(int64_t gain);                                // of one that has risen by any levels
    void HandleBuildingPackPowerReduce(const BuildingModel& building);
    void HandleBuildingUnPackPowerAdd(const BuildingModel& building);
    void ForgetGains() {  // those on their way to the counter
        mGains.Clear();
        mSciencePower.reset();
    }
    // A figure of a player's battles or, if he is the signed-in one, of his power.
    static std::optional<int64_t> FindAttribute(std::string_view key, const PlayerModel& player);
    double GetAttributeByKey(const std::string& key) const;  // of the signed-in one; -1 for an unknown key
    void FlyPowerAddAlert(int64_t addPower, bool moveToPowerNode);

private:
    PowerModel& Power() const;
    bool IsCityMade() const;
    void AddTroops(PowerModel::Part& part, int64_t change);
    void FlyThen(int64_t shown, std::function<void()> count);

    DisposableGroup mGains;
    int64_t mTroopsGain = 0;               // flies up at the end of this frame
    std::optional<int64_t> mSciencePower;  // as last told, until it counts
};
