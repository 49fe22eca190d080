#pragma once
// The attributes of a piece for lists: its own effects, those that it rolled or can roll, and those of its series.

#include "airforce/core/AirforceSpec.h"
#include "ui/windows/CommonAttrData.h"

namespace EquipAttributes {

using EquipRow = Air_Force_Equip_2ConfigLine;
using SerieRow = Air_Force_Equip_SerieConfigLine;

struct Range {
    float Least, Most;
};

struct SerieEffect {
    GameEffect Effect;
    float Value;
    bool IsActive;
};

// ---- values. `starAdd` is the fraction that the plane's star adds to series, `scienceLv` the research building's
// level, `curCount` how many pieces of a series are worn ----
AfEffects GetAfEquipBaseAttrDict(const EquipRow& row, int32_t level);
std::vector<const Airforce_Equip_Identification_BaseConfigLine*> GetIdentifyPoolLineList(int32_t poolId);
std::map<GameEffect, Range> GetIdentifyPoolDict(const EquipRow& row, int32_t poolId, int32_t level);
float GetPlaneStarAddValue(int32_t planeId);  // 0 for a plane that isn't his
AfEffects GetSerieNumToEffectDict(const AfEffects& tier, float starAdd, int32_t scienceLv);
// Reports leave out what a plane's star and the research building add.
OrderedMap<GameEffect, float> GetSerieGameEffectDict(const SerieRow& series, int32_t curCount, float starAdd = 0,
                                                     int32_t scienceLv = 1);
std::vector<SerieEffect> GetSerieEffectList(const SerieRow& series, int32_t curCount, float starAdd);
float GetSerieValueNow(GameEffect effect, float value);  // with his troops, if the effect grows with them

// ---- texts; none for a value of 0 or less ----
std::string GetBaseAttrDataName(GameEffect effect);
std::string GetBaseAttrDataValue(GameEffect effect, float value);
std::string GetIdentifyPoolAttrDataValue(GameEffect effect, Range range);
std::string GetSerieAttrDataName(GameEffect effect);
std::string GetSerieEffectOnlyValueString(GameEffect effect, float value);

// ---- rows, with what a higher `nextLevel` adds. With no piece of a series worn, all its tiers show as active ----
AttrDataList GetBaseAttrDataList(const EquipRow& row, int32_t level = 0, int32_t nextLevel = 0);
AttrDataList GetIdentifyAttrDataList(const AirplaneEquipInfo& piece, int32_t level, int32_t nextLevel = 0);
AttrDataList GetIdentifyPoolAttrDataList(const EquipRow& row, int32_t poolId, int32_t level);
AttrDataList GetSerieAttrDataList(const SerieRow& series, int32_t curCount, float starAdd, float specialAdd);
AttrDataList GetSerieAttrDataList(const AirplaneEquipInfo& piece, int32_t curCount);

// ---- a group under its title; nothing when it is empty. For the series of a piece, `level` is how many are worn ----
AttrDataList GetAttrDatalistByType(EnumAfEquipTitleAttrType type, const EquipRow& row, int32_t level);
AttrDataList GetAttrDatalistByType(EnumAfEquipTitleAttrType type, const AirplaneEquipInfo& piece, int32_t level,
                                   int32_t nextLevel = 0);

}  // namespace EquipAttributes
