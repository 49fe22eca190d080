#include "player/power/PowerModel.h"

#include "app/localization/Lang.h"
#include "net/data/SFSObject.h"
#include "ui/core/UIManager.h"

namespace {

struct PowerKey {
    const char* key;
    PowerModel::Part PowerModel::* part;
    const char* toastLabel = nullptr;  // of several that have changed, the last one names the toast
};

constexpr PowerKey pushedPowers[] = {
    {"sciencePower", &PowerModel::SciencePower},
    {"questpower", &PowerModel::QuestPower},
    {"playerPower", &PowerModel::PlayerPower},  // the lord's
    {"buildingPower", &PowerModel::BuildingPower},
    {"heroPower", &PowerModel::HeroPower},
    {"troopDesignPower", &PowerModel::TroopsWeaponPower},
    // The power of heroes in office and on guard comes on top of heroPower, and airForcePower on top of equipPower,
    // which is the planes' own. Live servers may send these three.
    {"cabinetHeroPower", &PowerModel::CabinetHeroPower, "105154"},    // "Power of heroes in office"
    {"garrisonHeroPower", &PowerModel::GarrisonHeroPower, "105155"},  // "Power of heroes on guard"
    {"equipPower", &PowerModel::EquipPower, "airforce_power_text"},
    {"airForcePower", &PowerModel::AirForcePower, "airforce_power_text"},
    {"intelligentPower", &PowerModel::BigBookPower, "bigbook_power_desc"},
};

}  // namespace

void PowerModel::ParseFrom(const SFSObject& data) {
    data.Take("armyPower", ArmyPower).Take("fortPower", FortPower);
    ParseFromPush(data);
}

void PowerModel::ParseFromPush(const SFSObject& data) {
    for (const PowerKey& power : pushedPowers) data.Take(power.key, this->*power.part);
}

void PowerModel::ShowFightToast(const SFSObject& data) const {
    int64_t change = 0;
    const char* label = nullptr;
    for (const PowerKey& power : pushedPowers) {
        if (!power.toastLabel || !data.ContainsKey(power.key)) continue;
        const int64_t gain = data.EnsureGetLong(power.key) - (this->*power.part).Value();
        change += gain;
        if (gain != 0) label = power.toastLabel;
    }
    if (change != 0)
        UIManager::CreateToast(Format("{0}      {1}{2}", Lang::GetString(label), change > 0 ? "+" : "", change));
}

void PowerModel::ResetEquipPowerToast(int64_t power) {
    const int64_t change = power - EquipPower.Value();
    EquipPower.SetValue(power);
    ShowEquipPowerToast(change);
}

void PowerModel::ShowEquipPowerToast(int64_t change) {
    if (change == 0) return;
    UIManager::CreateCommonIconToast(
        Format(change > 0 ? "{0}    <color=green>+{1}</color>" : "{0}    <color=red>{1}</color>",
               Lang::GetString("airforce_power_text"), change));
}
