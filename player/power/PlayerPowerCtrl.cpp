/*
 * Brings gains and losses of power from troops, traps, research and buildings into the player's
 * PowerModel. A gain usually shows a flying number first, and a timer in mGains changes the model
 * a little later; until that timer fires, the model still holds the old figure. Clearing mGains
 * drops what has not counted yet. Losses of troops and the packing of buildings change the model
 * at once. The lookup by text key only reads, so it too shows a gain only once it has counted.
 */
#include "player/power/PlayerPowerCtrl.h"

#include <map>
#include <utility>

#include "app/KelSystemManager.h"
#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/BuildingUtils.h"
#include "engine/time/Timer.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"
#include "ui/core/UIManager.h"

PowerModel& PlayerPowerCtrl::Power() const { return mParentSystem.PlayerInfo.PowerModel; }

void PlayerPowerCtrl::FlyPowerAddAlert(int64_t addPower, bool moveToPowerNode) {
    UIManager::CreateFlyPowerAlert(addPower, moveToPowerNode);
}

// Before the city is made he plays the tower defence. Power of buildings and research counts without flying then.
bool PlayerPowerCtrl::IsCityMade() const {
    return bool(mParentSystem.Manager().Building()->LogicCtrl().GetBuildingLogicByBuildingType(EnumBuildingType::MAIN));
}

// Without a city, count runs before this returns and nothing flies. Callers must therefore have
// their own state ready before they call.
void PlayerPowerCtrl::FlyThen(int64_t shown, std::function<void()> count) {
    constexpr double secondsUntilItCounts = 2;
    if (!IsCityMade()) return count();
    Timer::After(secondsUntilItCounts, {this, std::move(count)}).AddTo(mGains);
    FlyPowerAddAlert(shown, /*moveToPowerNode=*/true);
}

// Several kinds of troops come at once: what they bring together flies up as one.
void PlayerPowerCtrl::AddTroops(PowerModel::Part& part, int64_t change) {
    constexpr double secondsUntilItCounts = 1;
    // A loss, or 0, counts at once and never joins the sum that flies.
    if (change <= 0) return part.Add(change);
    // The part is held by reference, so it must outlive the timer. Both callers pass a member of
    // the player's own PowerModel.
    const auto count = [&part, change] { part.Add(change); };
    // Each change keeps its own timer and part, though the alert is shared. 300 for the army and
    // 200 for traps in one frame fly as 500, and a second later 300 and 200 are added separately.
    Timer::After(secondsUntilItCounts, {this, count}).AddTo(mGains);
    const bool fliesAlready = mTroopsGain > 0;  // with what came before in this frame
    mTroopsGain += change;
    if (fliesAlready) return;
    // Taking the sum sets it back to 0, so the next gain schedules an alert again.
    const auto fly = [this] { FlyPowerAddAlert(std::exchange(mTroopsGain, 0), /*moveToPowerNode=*/true); };
    // This isn't in mGains, so ForgetGains leaves it to run. If it were dropped, mTroopsGain would
    // stay above 0 and later gains would find an alert that never comes.
    Timer::EndOfFrame({this, fly}).AddTo(Disposables());
}

void PlayerPowerCtrl::HandleArmyPowerAdd(int64_t powerAdd) { AddTroops(Power().ArmyPower, powerAdd); }
void PlayerPowerCtrl::HandleFortPowerAdd(int64_t powerAdd) { AddTroops(Power().FortPower, powerAdd); }

void PlayerPowerCtrl::HandleSciencePowerAdd(int64_t newPower) {
    // The gain is measured from the total told last, even if that hasn't counted yet. With 1000
    // counted, 1200 and then 1500 told in quick succession fly as 200 and 300, not as 200 and 500.
    const int64_t gain = newPower - mSciencePower.value_or(Power().SciencePower.Value());
    if (gain == 0) return;
    // This must come before FlyThen, which may count at once and then clears the value again.
    mSciencePower = newPower;
    FlyThen(gain, [this, newPower] {
        Power().SciencePower.SetValue(newPower);
        // A newer total may be on its way. When 1200 counts while 1500 is waiting, the value
        // stays, and the timer of 1500 clears it.
        if (mSciencePower == newPower) mSciencePower.reset();
    });
}

void PlayerPowerCtrl::HandleBuildingUpgradePowerAdd(const BuildingModel& building) {
    // The model should grow by the difference only. At level 3 with a power of 500, Power[1] is
    // that of level 2; if it is 300, 200 is added. At level 1 the whole power is new.
    const int64_t power = BuildingUtils::GetBuildingPower(building);
    // The table begins with level 1, so this is the power of the level before.
    if (power > 0) AddBuildingPower(power - (building.Level > 1 ? building.Config->Power[building.Level - 2] : 0));
}

void PlayerPowerCtrl::AddBuildingPower(int64_t gain) {
    if (gain != 0) FlyThen(gain, [this, gain] { Power().BuildingPower.Add(gain); });
}

void PlayerPowerCtrl::HandleBuildingPackPowerReduce(const BuildingModel& building) {
    if (const int64_t power = BuildingUtils::GetBuildingPower(building)) Power().BuildingPower.Add(-power);
}

// Unlike an upgrade, this counts at once, and the alert after it is only for show.
void PlayerPowerCtrl::HandleBuildingUnPackPowerAdd(const BuildingModel& building) {
    const int64_t power = BuildingUtils::GetBuildingPower(building);
    if (power == 0) return;
    Power().BuildingPower.Add(power);
    if (IsCityMade()) FlyPowerAddAlert(power, /*moveToPowerNode=*/true);
}

std::optional<int64_t> PlayerPowerCtrl::FindAttribute(std::string_view key, const PlayerModel& player) {
    const int64_t battles = static_cast<int64_t>(player.BattleWin) + player.BattleLose;  // without any there is no rate
    // Whole percents, rounded down: 2 wins and 1 defeat give 200 / 3 = 66. Without battles the key
    // falls through to the map, which doesn't have it, so the result is empty.
    if (key == "win_rate" && battles != 0) return int64_t{player.BattleWin} * 100 / battles;
    std::map<std::string_view, int64_t> values = {
        {"war_win", player.BattleWin},      {"war_lose", player.BattleLose},    {"attack_win", player.AttackWin},
        {"attack_lose", player.AttackLose}, {"defense_win", player.DefenseWin}, {"scout_num", player.DetectNum},
        {"kill_troops", player.ArmyKill},   {"loss_troops", player.ArmyDead},   {"heal_troops", player.ArmyCure}};
    // The power figures come from the signed-in player's model, so for others these keys stay
    // unknown.
    if (player.IsSelf()) {
        const PowerModel& power = Me().PowerModel;
        values.insert({{"power_sum", power.TotalPower.Value()},
                       {"power_lord", power.PlayerPower.Value()},
                       {"power_troops", power.ArmyPower.Value()},
                       {"power_build", power.BuildingPower.Value()},
                       {"power_science", power.SciencePower.Value()},
                       {"power_trap", power.FortPower.Value()},
                       {"power_cabinetHero", power.CabinetHeroPower.Value()},
                       {"power_garrisonHero", power.GarrisonHeroPower.Value()},
                       {"power_airforce", power.AirForcePower.Value() + power.EquipPower.Value()},
                       {"power_troopsWeapon", power.TroopsWeaponPower.Value()},
                       {"power_bigbook", power.BigBookPower.Value()}});
    }
    const auto found = values.find(key);
    return found == values.end() ? std::nullopt : std::optional(found->second);
}

double PlayerPowerCtrl::GetAttributeByKey(const std::string& key) const {
    // A missing win rate means no battles yet and reads as 0, so that -1 is left for keys that
    // gave nothing.
    const int64_t otherwise = key == "win_rate" ? 0 : -1;
    return static_cast<double>(FindAttribute(key, mParentSystem.PlayerInfo).value_or(otherwise));
}
