/*
 * Answers questions about planes, equipment, series and effects from the config tables and its
 * arguments, and keeps no state of its own. The lookups turn a missing row into a neutral result,
 * such as 0, false or an empty text, so an unknown id needs no check beforehand. The id functions
 * build on one another: a number is first looked up as it stands, and only then taken apart into
 * level and piece. Strengthening goes through one function that picks the table, and the questions
 * about areas share one search. The comparators at the end are for sorting lists.
 */
#include "airforce/core/AirforceSpec.h"

#include <cmath>

#include "airforce/core/equipment/AirplaneEquipInfo.h"
#include "airforce/core/fittings/Components.h"
#include "app/localization/Lang.h"
#include "app/localization/LocalizationService.h"
#include "city/items/ItemSpec.h"
#include "config/general/PresentationTables.h"
#include "engine/math/Round.h"
#include "engine/text/Format.h"

namespace AirforceSpec {

// ---- looks ----

// Equipment counts its qualities from 1, items from 0.
Color GetEquipQualityColor(int32_t quality) {
    // Quality 5 becomes item quality 4. Anything outside 1 to 5 gets the colour with all four
    // channels at 1 instead of reaching the item colours with a number they may not know.
    return quality >= 1 && quality <= 5 ? ItemSpec::GetItemQualityColor(quality - 1) : Color{1, 1, 1, 1};
}

std::string GetEquipQualityPic(int32_t quality) {
    // Quality 1 and anything out of range share tool_1, so 0 or 7 still gives a usable name.
    return Format("tool_{0}", quality >= 2 && quality <= 5 ? quality : 1);
}

// Live servers may have this series; our table hasn't.
std::string GetIcon(const EquipRow& config) {
    const bool bearsLetters = config.Serie == "DivorOrad_5" && LocalizationService::Instance().IsChinese();
    return std::string(config.Icon) + (bearsLetters ? "_ZH" : "");
}

std::string GetEquipPosSprite(AirplaneEquipPos pos) {
    // None is caught first, as it would otherwise be formatted into a sprite name like a real
    // position.
    return pos == AirplaneEquipPos::None ? "" : Format("icon_airforce_equip_pos_{0}", pos);
}

std::string GetEquipAttrTypeName(EnumAfEquipTitleAttrType type, const std::string& param) {
    switch (type) {
        case EnumAfEquipTitleAttrType::Base: return Lang::GetString(161567);  // "Basic effects"
        case EnumAfEquipTitleAttrType::Identify:
            return Lang::GetString(161803);  // "Identified effects"
        // "Identifying gives {0}..."
        case EnumAfEquipTitleAttrType::IdentifyPool: return Lang::GetString(161944, param);
        case EnumAfEquipTitleAttrType::Serie: return Lang::GetString(161554);       // "Series effects"
        case EnumAfEquipTitleAttrType::UnIdentify: return Lang::GetString(161817);  // "Not identified yet"
        default: return "";
    }
}

std::string GetAirplaneNameByID(int32_t id) {
    const auto row = Air_Force_PlaneConfig::GetDataById(id);
    return row ? Lang::GetString(row->Name) : "";
}

// ---- ids ----

bool IsNoneLevelAirplaneEquip(int32_t equipId) { return Air_Force_Equip_2Config::GetDataById(equipId) != nullptr; }

// 4'051'234 is piece 1234 at level 5.
constexpr int32_t FirstIdWithLevel = 4'000'000, LastIdWithLevel = 4'999'999, IdsPerLevel = 10'000;

// Both bounds are exclusive. The range alone isn't enough: the remainder, 1234 for 4'051'234, must
// be a piece in the table too.
bool IsLevelHaveAirplaneEquip(int32_t equipId) {
    return equipId > FirstIdWithLevel && equipId < LastIdWithLevel && IsNoneLevelAirplaneEquip(equipId % IdsPerLevel);
}

int32_t GetAirplaneEquipId(int32_t equipId) {
    // The plain lookup comes first, so an id that has a row of its own is never split, even if it
    // lies in the range of ids with a level.
    if (IsNoneLevelAirplaneEquip(equipId)) return equipId;
    return IsLevelHaveAirplaneEquip(equipId) ? equipId % IdsPerLevel : 0;
}

int32_t GetAirplaneEquipLevel(int32_t equipId) {
    // A plain id and a number that is no piece both give 0, so the level can't tell whether the id
    // is valid.
    if (IsNoneLevelAirplaneEquip(equipId) || !IsLevelHaveAirplaneEquip(equipId)) return 0;
    // For 4'051'234 this is 51'234 / 10'000, and the integer division drops the piece number and
    // leaves 5.
    return (equipId - FirstIdWithLevel) / IdsPerLevel;
}

// ---- strengthening, series and stars ----

Ptr<const Air_Force_Equip_StrengthenConfigLine> GetEquipStrengthenInfo(const EquipRow& row, int32_t level) {
    // The row decides which of two tables counts, and both are looked up by level. The result is
    // null for a level without a row, which the two callers below check.
    if (row.UseNewStrengthenInfo()) return Air_Force_Equip_Strengthen_NewConfig::GetDataById(level);
    return Air_Force_Equip_StrengthenConfig::GetDataById(level);
}

float GetAfEquipStrengthenEffectAdd(const EquipRow& row, int32_t level) {
    const auto info = GetEquipStrengthenInfo(row, level);
    return info ? info->Effect_Add : 0;
}

int32_t GetStrengthenCost(const EquipRow& row, int32_t level) {
    const auto info = GetEquipStrengthenInfo(row, level);
    if (!info) return 0;
    constexpr double decimals = 1e5;  // rounds first, so that a float's error doesn't cost a tool
    const float tools = info->Consume_Multi * static_cast<float>(row.Strengthen_Num);
    // A product of 12.000001 becomes 1'200'000.1, is rounded to 1'200'000 and costs 12 tools,
    // where rounding up alone would take 13. A real fraction such as 12.3 still costs 13.
    return Truncate32(std::ceil(std::nearbyint(tools * decimals) / decimals));
}

int32_t GtSeriesEffectNeedCount(std::string_view series) {
    const auto row = Air_Force_Equip_SerieConfig::GetDataBySerie(series);
    return row ? row->GetEffectNeedCount() : 0;
}

bool IsSeriesEffectEnable(const EquipRow& row) {
    const auto series = Air_Force_Equip_SerieConfig::GetDataBySerie(row.Serie);
    // The quality must be equal: a piece of a higher one doesn't count either. A piece whose
    // series has no row gives false.
    return series && series->Color == row.Color;
}

int32_t GetStarEffectValue(int32_t planeId, int32_t star, GameEffect effect) {
    const auto row = Plane_UpstarConfig::GetLineDataByIDAndStar(planeId, star);
    return row ? row->TryGetEffectValue(static_cast<int32_t>(effect)) : 0;
}

float GetPlaneStarAddValue(int32_t planeId, int32_t star, EnumPlaneStarEffectType type) {
    // Any type other than PlaneScience is read as the equipment effect, so a new enumerator would
    // need its own case here.
    const GameEffect effect = type == EnumPlaneStarEffectType::PlaneScience ? GameEffect::ADD_AIR_FORCE_SCIENCE_EFFECT
                                                                            : GameEffect::ADD_AIR_FORCE_EQUIP_EFFECT;
    // The table holds percent: 5 becomes 0.05, the fraction by which GetSeriesValueWithStar raises
    // a value. The cast comes before the division, as whole numbers would give 0.
    return static_cast<float>(GetStarEffectValue(planeId, star, effect)) / 100;
}

// ---- effects ----

bool IsEffectWorkOnBehavior(GameEffect effect, EnumBehaviorType behavior) {
    using enum GameEffect;
    // clang-format off
    constexpr GameEffect gathering[] = {COLLECT_SPEED, WORLD_LOAD, ALL_ARMY_WORLD_LOAD, ADD_MARCH_SPEED};
    constexpr GameEffect fighting[] = {
        HP_PERCENT, ATK_PERCENT, DEF_PERCENT,
        ATK_ADD, FOOT_ARMY_ATK_ADD1, RIDE_ARMY_ATK_ADD1, BOW_ARMY_ATK_ADD1, CAR_ARMY_ATK_ADD1,
        DEFEND_ADD, FOOT_ARMY_DEFENSE1, RIDE_ARMY_DEFENSE1, BOW_ARMY_DEFENSE1, CAR_ARMY_DEFENSE1,
        LIFE_ADD, FOOT_ARMY_LIFE1, RIDE_ARMY_LIFE1, BOW_ARMY_LIFE1, CAR_ARMY_LIFE1,
        ALL_ARMY_ATTRIBUTES, ALL_ARMY_DEFENCE_PERCENT, ALL_ARMY_LIFE_PERCENT, ALL_ARMY_ATTACK_PERCENT,
        TRAP_ATTACK_ADD, TRAP_DAMAGE_REDUCE, RANDOM_ATK_PER_ROUND, ENEMY_REDUCE_LEVEL,
        EQUIP_EFFECT_DIZZINESS, EQUIP_EFFECT_POISONING, MASS_ATK, MASS_DEF, MASS_HP, MASS_ALL};
    // clang-format on
    if (behavior == EnumBehaviorType::BehaviorType_Collect) return std::ranges::count(gathering, effect);
    // The second half compares enumerator values, so whatever is numbered between the two ends
    // counts as fighting. Behaviours other than collecting and PVP get false.
    return behavior == EnumBehaviorType::BehaviorType_PVP &&
           (std::ranges::count(fighting, effect) || (effect >= EXPEDITION_INFANTRY_ATK && effect <= MASS_CHARIOT_HP));
}

// No series in our tables has these effects, or those of GrowsWithResearchLevel.
bool IsTroopStepEffect(GameEffect effect) {
    using enum GameEffect;
    return effect == IN_HOME_DEFEND_EFFECT || effect == IN_HOME_ATTACK_EFFECT || effect == IN_HOME_HP_EFFECT;
}

float GetTroopStepValue(GameEffect effect, float troopsOfAStep, float troops) {
    constexpr float maxPercent = 200;
    const float percentOfAStep = effect == GameEffect::IN_HOME_ATTACK_EFFECT ? 20 : 10;
    // A step of no troops would divide by zero, so it counts as the maximum at once.
    if (troopsOfAStep == 0) return maxPercent;
    // Only full steps count: with 1000 troops a step, 3900 troops give three steps, which is 60
    // percent for attack and 30 for the others. Attack reaches the maximum after ten steps, the
    // others after twenty.
    return std::min(std::floor(troops / troopsOfAStep) * percentOfAStep, maxPercent);
}

// For a troop step, the value is the number of troops that it takes, so less is better.
float GetSeriesValueWithStar(GameEffect effect, float value, float starAdd) {
    // With a star that adds 0.25, a step of 1000 troops shrinks to 800, while an ordinary value of
    // 8 grows to 10.
    return IsTroopStepEffect(effect) ? std::floor(value / (1 + starAdd)) : value * (1 + starAdd);
}

bool GrowsWithResearchLevel(GameEffect effect) {
    return effect == GameEffect::EQUIP_EFFECT_RESEARCH_RESOURCE || effect == GameEffect::EQUIP_EFFECT_RESEARCH_SPEED;
}

// ---- orders ----

// The best come first, and of equal ones those with the lower id.
bool SortAirforceEquip(const Ref<AirplaneEquipInfo>& a, const Ref<AirplaneEquipInfo>& b) {
    // Quality and level are swapped between the sides to run downwards, while the id isn't and
    // runs upwards. Equal pieces give false both ways, as sorting needs.
    return std::tuple(b->Color(), b->StrengthenLevel.Value(), a->Id) <
           std::tuple(a->Color(), a->StrengthenLevel.Value(), b->Id);
}

bool SortAirforceSerie(const Air_Force_Equip_SerieConfigLine* a, const Air_Force_Equip_SerieConfigLine* b) {
    // The highest quality comes first, and of equal ones the higher id, unlike the order of
    // equipment above.
    return std::pair(a->Color, a->Id) > std::pair(b->Color, b->Id);
}

// The lowest quality comes first, and of equal ones the higher id.
bool SortComponent(const Ref<AirforceComponentInfo>& a, const Ref<AirforceComponentInfo>& b) {
    return std::pair(a->Color(), b->Id) < std::pair(b->Color(), a->Id);
}

}  // namespace AirforceSpec

namespace {

// The values are the digits as characters, not the numbers 0 to 3, because they are searched for
// in Effect_Area.
enum EffectArea : char { EconomicArea = '0', DefenceArea = '1', TroopArea = '2', GatheringArea = '3' };

bool WorksInArea(GameEffect effect, EffectArea area) {
    const auto row = Game_EffectConfig::GetDataById(static_cast<int32_t>(effect));
    // An effect may work in several areas: one that lists '0' and '3' is both economic and
    // gathering. One without a row works in none.
    return row && std::ranges::count(row->Effect_Area, area);
}

}  // namespace

bool AfEffectProvider::isEffectWorkInEconomic(GameEffect effect) { return WorksInArea(effect, EconomicArea); }
bool AfEffectProvider::isEffectWorkInDefense(GameEffect effect) { return WorksInArea(effect, DefenceArea); }
bool AfEffectProvider::isEffectWorkInTroop(GameEffect effect) {
    return WorksInArea(effect, TroopArea) || WorksInArea(effect, GatheringArea);
}
