#pragma once
// The player's power by its sources: PlayerInfo.PowerModel.EquipPower.SetValue(900). The total follows by itself.

#include "engine/reactive/ReactiveProperty.h"

class SFSObject;

class PowerModel {
public:
    class Part {
    public:
        explicit Part(ReactiveProperty<int64_t> total) : mTotal(std::move(total)) {}
        int64_t Value() const { return mValue; }
        void SetValue(int64_t power) { Add(power - mValue); }
        void Add(int64_t change) {
            mValue += change;
            mTotal.SetValue(mTotal.Value() + change);
        }

    private:
        ReactiveProperty<int64_t> mTotal;
        int64_t mValue = 0;
    };

    ReactiveProperty<int64_t> TotalPower;
    Part ArmyPower{TotalPower}, FortPower{TotalPower}, TroopsWeaponPower{TotalPower};
    Part BuildingPower{TotalPower}, SciencePower{TotalPower}, QuestPower{TotalPower}, PlayerPower{TotalPower};
    Part HeroPower{TotalPower}, CabinetHeroPower{TotalPower}, GarrisonHeroPower{TotalPower};
    Part AirForcePower{TotalPower}, EquipPower{TotalPower}, BigBookPower{TotalPower};

    void ParseFrom(const SFSObject& data);
    void ParseFromPush(const SFSObject& data);         // but for troops and traps, which PlayerPowerCtrl counts
    void ShowFightToast(const SFSObject& data) const;  // of what the push is about to change
    void ResetEquipPowerToast(int64_t power);          // sets it, and tells the change
    static void ShowEquipPowerToast(int64_t change);   // none for 0
};
