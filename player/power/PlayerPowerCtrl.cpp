#include "player/power/PlayerPowerCtrl.h"

#include <optional>
#include <utility>

#include "app/KelSystemManager.h"
#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingSystem.h"
#include "engine/time/Timer.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"
#include "ui/core/UIManager.h"

namespace {

struct PowerOfBuilding {
    int64_t now, levelBefore;
};

std::optional<PowerOfBuilding> PowerOf(Ptr<BuildingLogic> logic) {
    Ptr<BuildingModel> model = logic ? logic->BModel() : nullptr;
    if (!model || !model->Config || model->Level < 1 || model->Level > std::ssize(model->Config->Power)) return {};
    const std::vector<int32_t>& powers = model->Config->Power;
    return PowerOfBuilding{powers[model->Level - 1], model->Level > 1 ? powers[model->Level - 2] : 0};
}

}  // namespace

PowerModel& PlayerPowerCtrl::Power() const { return ParentSystem.PlayerInfo.PowerModel; }

void PlayerPowerCtrl::FlyPowerAddAlert(int64_t addPower, bool moveToPowerNode) {
    UIManager::CreateFlyPowerAlert(addPower, moveToPowerNode);
}

void PlayerPowerCtrl::FlyThen(int64_t shown, double seconds, std::function<void()> count) {
    Timer::After(seconds, {this, std::move(count)}).AddTo(Disposables());
    FlyPowerAddAlert(shown, /*moveToPowerNode=*/true);
}

// Several kinds of troops come at once: what they bring together flies up as one.
void PlayerPowerCtrl::AddTroops(PowerModel::Part& part, int64_t change) {
    if (change <= 0) return part.Add(change);
    const auto count = [&part, change] { part.Add(change); };
    Timer::After(1, {this, count}).AddTo(Disposables());  // Intended: sooner than other power
    if (std::exchange(mTroopsGain, mTroopsGain + change) > 0) return;
    const auto fly = [this] { FlyPowerAddAlert(std::exchange(mTroopsGain, 0), /*moveToPowerNode=*/true); };
    Timer::EndOfFrame({this, fly}).AddTo(Disposables());
}

void PlayerPowerCtrl::HandleArmyPowerAdd(int64_t powerAdd) { AddTroops(Power().ArmyPower, powerAdd); }
void PlayerPowerCtrl::HandleFortPowerAdd(int64_t powerAdd) { AddTroops(Power().FortPower, powerAdd); }

void PlayerPowerCtrl::HandleSciencePowerAdd(int64_t newPower) {
    const auto count = [this, newPower] { Power().SciencePower.SetValue(newPower); };
    // Away from home there is no animation, but the power counts all the same.
    if (!ParentSystem.Manager().Building()->LogicCtrl().GetBuildingLogicByBuildingType(EnumBuildingType::SCIENCE))
        return count();
    FlyThen(newPower - Power().SciencePower.Value(), 2, count);
}

void PlayerPowerCtrl::HandleBuildingUpgradePowerAdd(Ptr<BuildingLogic> logic) {
    const auto power = PowerOf(logic);
    if (!power) return;
    const int64_t gain = power->now - power->levelBefore;
    FlyThen(gain, 2, [this, gain] { Power().BuildingPower.Add(gain); });
}

void PlayerPowerCtrl::HandleBuildingPackPowerReduce(Ptr<BuildingLogic> logic) {
    if (const auto power = PowerOf(logic)) Power().BuildingPower.Add(-power->now);
}

void PlayerPowerCtrl::HandleBuildingUnPackPowerAdd(Ptr<BuildingLogic> logic) {
    const auto power = PowerOf(logic);
    if (!power) return;
    Power().BuildingPower.Add(power->now);  // Intended: at once, as it isn't new power
    FlyPowerAddAlert(power->now, /*moveToPowerNode=*/true);
}
