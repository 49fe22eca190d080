#pragma once
// A piece of plane equipment. Without a row in the table (no Config) it is invalid, and is never stored.

#include "airforce/core/AirforceTypes.h"
#include "config/combat/PlaneTables.h"
#include "ui/items/ItemPresenterInfo.h"

class SFSObject;

class AirplaneEquipInfo : public ItemPresenterInfo {
public:
    explicit AirplaneEquipInfo(int32_t id);
    explicit AirplaneEquipInfo(const SFSObject& data);

    const Ptr<const Air_Force_Equip_2ConfigLine> Config;
    std::string Uuid;  // empty for one that is only shown
    int32_t Page = 0;  // nothing reads it
    ReactiveProperty<int32_t> PlaneId{-1};
    ReactiveProperty<AirplaneEquipPos> Pos;  // its slot; None in the bag
    ReactiveProperty<int32_t> StrengthenLevel, RefineLevel;
    ReactiveProperty<int32_t> ServerColor;  // nothing reads it: the table's colour counts
    // Its hidden effects: their pool (0: none), how often he has identified them, may do so, and the scanners needed.
    ReactiveProperty<int32_t> IdentificationPool, IdentificationTimes, IdentificationMaxTimes,
        IdentificationNeedItemCount;
    ReactiveProperty<int32_t> ResetIdentificationNeedItemId, ResetIdentificationNeedItemCount;
    ReactiveProperty<std::vector<std::string>> VecIdentificationInfos;  // ids of the rolled effects
    ReactiveProperty<bool> Refresh;                                     // notifies after each parse
    ReactiveProperty<bool> IsNewFlag;

    std::string Name() const override;
    std::string Desc() const override;
    std::string ColorStr() const override;
    void parseData(const SFSObject& data);  // keeps missing values, except refine level and colour

    int32_t GetMaxStrengthenLevel() const;
    Ptr<const Air_Force_Equip_Strengthen_BreakthroughConfigLine> GetRefineConfigLine() const;  // of its next refining
    int32_t GetCurRefineStrengthenMaxLevel() const;                                            // highest until then
    Ptr<const Air_Force_Equip_SerieConfigLine> SerieRow() const;
    bool IsEquipOnExclusivePlane() const;

    // ---- effects, at its level or at another ----
    AfEffects GetBaseEffects() const;
    std::vector<const Airforce_Equip_Identification_BaseConfigLine*> GetIdentifyLineList() const;
    AfRolledEffects GetIdentifyEffects(int32_t level, int32_t nextLevel) const;  // the last line of each effect counts
    AfRolledEffects GetIdentifyEffects() const {
        return GetIdentifyEffects(StrengthenLevel.Value(), StrengthenLevel.Value());
    }
};
