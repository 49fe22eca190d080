#pragma once
// Rules that the air force's models and views share. They don't depend on what the player owns.

#include "airforce/core/AirforceTypes.h"
#include "config/combat/PlaneTables.h"
#include "engine/math/Vector.h"

class AirforceComponentInfo;
class AirplaneEquipInfo;

namespace AirforceSpec {

using EquipRow = Air_Force_Equip_2ConfigLine;

constexpr int32_t NoPlane = -1;  // the plane of a piece or component in the bag

// ---- looks ----
Color GetEquipQualityColor(int32_t quality);
std::string GetEquipQualityPic(int32_t quality);
std::string GetIcon(const EquipRow& config);
std::string GetEquipPosSprite(AirplaneEquipPos pos);
// `param`: how many effects identifying gives, which only the title of IdentifyPool names.
std::string GetEquipAttrTypeName(EnumAfEquipTitleAttrType type, const std::string& param = "");
std::string GetAirplaneNameByID(int32_t id);

// ---- ids. A piece's id may contain its level: 4'051'234 is piece 1234 at level 5 ----
bool IsNoneLevelAirplaneEquip(int32_t equipId);  // a piece's id without a level
bool IsLevelHaveAirplaneEquip(int32_t equipId);  // one that contains a level
int32_t GetAirplaneEquipId(int32_t equipId);     // 0 if it isn't a piece
int32_t GetAirplaneEquipLevel(int32_t equipId);
inline bool IsAirplaneEquip(int32_t equipId) { return GetAirplaneEquipId(equipId) != 0; }
inline bool IsOldAirforceEquip(int32_t equipId) { return equipId < 1246; }  // our table has none of these
// Nobody calls these two.
inline bool IsPilot(int32_t itemId) { return itemId >= 100'000 && itemId <= 109'999; }
inline bool IsAirTetrisComponet(int32_t itemId) { return itemId >= 10'000 && itemId <= 99'999; }

// ---- strengthening, series and stars ----
// How many effects a piece gets when it is identified. The oldest get one, whatever their row says.
inline int32_t GetIdentifyPoolCount(const EquipRow& row) { return IsOldAirforceEquip(row.Id) ? 1 : row.Identify_Num; }
Ptr<const Air_Force_Equip_StrengthenConfigLine> GetEquipStrengthenInfo(const EquipRow& row, int32_t level);
float GetAfEquipStrengthenEffectAdd(const EquipRow& row, int32_t level);  // 0.25: a quarter more
int32_t GetStrengthenCost(const EquipRow& row, int32_t level);            // tools needed for the next level
inline bool IsSameSeries(const EquipRow& a, const EquipRow& b) { return !a.Serie.empty() && a.Serie == b.Serie; }
int32_t GtSeriesEffectNeedCount(std::string_view series);  // how many effects all its tiers have
bool IsSeriesEffectEnable(const EquipRow& row);            // it has the quality that its series requires
enum class EnumPlaneStarEffectType { PlaneScience, PlaneSuit };
int32_t GetStarEffectValue(int32_t planeId, int32_t star, GameEffect effect);
float GetPlaneStarAddValue(int32_t planeId, int32_t star, EnumPlaneStarEffectType type);

// ---- effects ----
// Only for what reports and the watchtower list: no battle or march asks it.
bool IsEffectWorkOnBehavior(GameEffect effect, EnumBehaviorType behavior);
// Whether this effect of a series grows with the number of troops, in steps.
bool IsTroopStepEffect(GameEffect effect);
float GetTroopStepValue(GameEffect effect, float troopsOfAStep, float troops);
// The value that a series' effect has on a plane whose star adds this fraction.
float GetSeriesValueWithStar(GameEffect effect, float value, float starAdd);
bool GrowsWithResearchLevel(GameEffect effect);

template <class Effects>
AfEffects AddGainToDict(const Effects& effects, float gain) {
    AfEffects raised;
    for (const auto& [effect, value] : effects) raised[effect] = value * (1 + gain);
    return raised;
}
template <class Effects>
AfEffects& CombineGameEffectValueDict(AfEffects& sum, const Effects& more) {
    for (const auto& [effect, value] : more) sum[effect] += value;
    return sum;
}

// ---- orders: whether the first stands before the second ----
bool SortAirforceEquip(const Ref<AirplaneEquipInfo>& a, const Ref<AirplaneEquipInfo>& b);
bool SortAirforceSerie(const Air_Force_Equip_SerieConfigLine* a, const Air_Force_Equip_SerieConfigLine* b);
bool SortComponent(const Ref<AirforceComponentInfo>& a, const Ref<AirforceComponentInfo>& b);

}  // namespace AirforceSpec

// Where an effect works.
namespace AfEffectProvider {
bool isEffectWorkInEconomic(GameEffect effect);
bool isEffectWorkInDefense(GameEffect effect);
bool isEffectWorkInTroop(GameEffect effect);  // includes gathering
}  // namespace AfEffectProvider
