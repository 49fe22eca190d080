/*
 * Turns table rows and pieces into attribute rows for lists. The work goes through three layers:
 * values are computed for each effect, then written as text, then packed into rows, which
 * GetAttrDatalistByType puts under a title. Nothing is stored between calls. What a star, the
 * research building or the troops add is either passed in or read from the player's state at the
 * time of the call, so results that use it must be computed again when that state changes.
 */
#include "airforce/core/equipment/EquipAttributes.h"

#include <cmath>
#include <ranges>

#include "airforce/core/AirforceSystem.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "config/general/PresentationTables.h"
#include "effects/GameEffectGeneralProvider.h"
#include "engine/text/Format.h"

namespace EquipAttributes {
namespace {

// Puts the effects of one tier into a single text, one on each line and without a line break at
// the end. No effects give an empty text.
std::string TierText(const AfEffects& tier, float starAdd) {
    std::string text;
    // Effects that grow with the level of the research building are shown for a single level.
    for (const auto& [effect, value] : GetSerieNumToEffectDict(tier, starAdd, /*scienceLv=*/1))
        text += (text.empty() ? "" : "\n") + GameEffects().GetGameEffectNameWithValue(effect, value);
    return text;
}

// Takes the rows by value, as the title is inserted in front of them. An empty list is returned as
// it is, so a title never stands alone.
AttrDataList UnderTitle(EnumAfEquipTitleAttrType type, const EquipRow& row, AttrDataList rows) {
    const std::string title =
        AirforceSpec::GetEquipAttrTypeName(type, std::to_string(AirforceSpec::GetIdentifyPoolCount(row)));
    if (!rows.empty()) rows.insert(rows.begin(), Make<AfEquipTitleAttrData>(title));
    return rows;
}

}  // namespace

// ---- values ----

AfEffects GetAfEquipBaseAttrDict(const EquipRow& row, int32_t level) {
    // Works on the table row and any level, so it can show levels that the piece doesn't have yet.
    return AirforceSpec::AddGainToDict(row.EffectDict, AirforceSpec::GetAfEquipStrengthenEffectAdd(row, level));
}

// An unknown pool gives an empty list, and ids in the pool without a row are left out.
std::vector<const Airforce_Equip_Identification_BaseConfigLine*> GetIdentifyPoolLineList(int32_t poolId) {
    std::vector<const Airforce_Equip_Identification_BaseConfigLine*> lines;
    if (const auto pool = Airforce_Equip_Identification_PoolConfig::GetDataById(poolId))
        for (int32_t id : pool->Effect_Pool)
            if (const auto line = Airforce_Equip_Identification_BaseConfig::GetDataById(id))
                lines.push_back(line.Raw());
    return lines;
}

std::map<GameEffect, Range> GetIdentifyPoolDict(const EquipRow& row, int32_t poolId, int32_t level) {
    std::map<GameEffect, Range> ranges;
    for (const auto* line : GetIdentifyPoolLineList(poolId)) {
        const float value = line->Effect_Num * (1 + AirforceSpec::GetAfEquipStrengthenEffectAdd(row, level));
        // The first line of an effect sets both ends, and later ones only widen them. With a gain
        // of 0.5, lines of 10, 6 and 14 give 15 to 15, then 9 to 15, then 9 to 21.
        Range& range = ranges.try_emplace(GameEffect{line->Effect_Id}, Range{value, value}).first->second;
        range = {std::min(range.Least, value), std::max(range.Most, value)};
    }
    return ranges;
}

float GetPlaneStarAddValue(int32_t planeId) {
    const Ref<AirplaneInfo> plane = Systems().Airforce()->AirplaneCtl().GetAirplaneInfo(planeId);
    // The plane has the value in percent: 15 becomes 0.15.
    return plane ? static_cast<float>(plane->GetEquipExtraEffectValue()) / 100 : 0;
}

AfEffects GetSerieNumToEffectDict(const AfEffects& tier, float starAdd, int32_t scienceLv) {
    // A copy, as the tier belongs to the table and must keep its plain values.
    AfEffects effects = tier;
    for (auto& [effect, value] : effects) {
        // The star comes first and the research level multiplies its result: 2 with the star at
        // level 5 gives 10. At level 0 such a growing effect becomes 0.
        if (starAdd > 0) value = AirforceSpec::GetSeriesValueWithStar(effect, value, starAdd);
        if (AirforceSpec::GrowsWithResearchLevel(effect)) value *= static_cast<float>(scienceLv);
    }
    return effects;
}

OrderedMap<GameEffect, float> GetSerieGameEffectDict(const SerieRow& series, int32_t curCount, float starAdd,
                                                     int32_t scienceLv) {
    // Reached tiers add up. With 4 pieces worn, the tiers for 2 and 4 both count and the one for 6
    // doesn't; an effect found in both is summed.
    OrderedMap<GameEffect, float> sums;
    for (const int32_t needed : std::views::keys(series.NumToEffectDict))
        if (needed <= curCount)
            for (const auto& [effect, value] :
                 GetSerieNumToEffectDict(series.GetEffectDictByNum(needed), starAdd, scienceLv))
                sums[effect] += value;
    return sums;
}

std::vector<SerieEffect> GetSerieEffectList(const SerieRow& series, int32_t curCount, float starAdd) {
    // Unlike GetSerieGameEffectDict this sums nothing: tiers not reached are listed too, marked as
    // inactive, and an effect in two tiers appears twice.
    std::vector<SerieEffect> effects;
    const int32_t scienceLv = PlaneEffects::ResearchLevel();
    for (const int32_t needed : std::views::keys(series.NumToEffectDict))
        for (const auto& [effect, value] :
             GetSerieNumToEffectDict(series.GetEffectDictByNum(needed), starAdd, scienceLv))
            effects.push_back({effect, value, curCount >= needed});
    return effects;
}

float GetSerieValueNow(GameEffect effect, float value) {
    // Values of 0 or less and effects that don't depend on troops pass through unchanged.
    if (value <= 0 || !AirforceSpec::IsTroopStepEffect(effect)) return value;
    return AirforceSpec::GetTroopStepValue(effect, value, PlaneEffects::TotalTroops());
}

// ---- texts ----

std::string GetBaseAttrDataName(GameEffect effect) { return GameEffects().GetGameEffectName(effect); }

std::string GetBaseAttrDataValue(GameEffect effect, float value) {
    // A percent value is already in percent, not a fraction: 5 gives "+5.00%", or "+5.0" for an
    // effect that isn't a percentage. The empty text also hides an increase that is 0 or negative.
    return value > 0 ? Format(IsGameEffectPercent(effect) ? "+{0:F2}%" : "+{0:F1}", value) : "";
}

std::string GetIdentifyPoolAttrDataValue(GameEffect effect, Range range) {
    // Has no plus sign and is written for any range, even 0: 9 to 21 percent gives
    // "(9.00%~21.00%)".
    return Format(IsGameEffectPercent(effect) ? "({0:F2}%~{1:F2}%)" : "({0:F2}~{1:F2})", range.Least, range.Most);
}

// "Attack{0}%" first becomes "Attack%" and then "Attack". A name without a place for the value
// only loses percent signs at its end.
std::string GetSerieAttrDataName(GameEffect effect) {
    // The short name may end with a place for the value and a percent sign.
    std::string name = Format(GameEffects().GetGameEffectShortName(effect), "");
    while (name.ends_with('%')) name.pop_back();
    return name;
}

std::string GetSerieEffectOnlyValueString(GameEffect effect, float value) {
    if (value <= 0) return "";
    // From here on the value includes the current troops, so the text shows what the effect gives
    // now. An effect without a row is written as a plain number.
    value = GetSerieValueNow(effect, value);
    const auto row = Game_EffectConfig::GetDataById(static_cast<int32_t>(effect));
    return row ? row->GetStringValue(value) : NumberText(value, "F2");
}

// ---- rows ----

AttrDataList GetBaseAttrDataList(const EquipRow& row, int32_t level, int32_t nextLevel) {
    AttrDataList rows;
    // Both dictionaries come from the same row, so each effect of the current level must also be
    // in this one; at() relies on that. With 100 now and 110 at the next level, the row shows
    // "+100.0" and "+10.0".
    const AfEffects next = GetAfEquipBaseAttrDict(row, nextLevel);
    for (const auto& [effect, value] : GetAfEquipBaseAttrDict(row, level))
        rows.push_back(Make<AfEquipBaseAttrData>(GetBaseAttrDataName(effect), GetBaseAttrDataValue(effect, value),
                                                 GetBaseAttrDataValue(effect, next.at(effect) - value)));
    return rows;
}

AttrDataList GetIdentifyAttrDataList(const AirplaneEquipInfo& piece, int32_t level, int32_t nextLevel) {
    AttrDataList rows;
    for (const auto& [effect, rolled] : piece.GetIdentifyEffects(level, nextLevel))
        rows.push_back(Make<AfEquipIdentifyAttrData>(GetBaseAttrDataName(effect),
                                                     GetBaseAttrDataValue(effect, rolled.Value), rolled.Color,
                                                     GetBaseAttrDataValue(effect, rolled.Increase)));
    // This list is never empty: without rolled effects it holds one line of text. So UnderTitle
    // always adds a title to it.
    if (!rows.empty()) return rows;
    // "Not identified yet"
    return {Make<CommonAttrContentData>(Lang::GetString(161817), TextStyleEnum::KEL_Blue_W4_Normal_,
                                        TextAnchor::MiddleLeft)};
}

// The pool is a parameter because a piece has its own, which may differ from the one in its table
// row.
AttrDataList GetIdentifyPoolAttrDataList(const EquipRow& row, int32_t poolId, int32_t level) {
    AttrDataList rows;
    for (const auto& [effect, range] : GetIdentifyPoolDict(row, poolId, level))
        rows.push_back(Make<AfEquipIdentifyPoolAttrData>(GetBaseAttrDataName(effect),
                                                         GetIdentifyPoolAttrDataValue(effect, range)));
    return rows;
}

AttrDataList GetSerieAttrDataList(const SerieRow& series, int32_t curCount, float starAdd, float specialAdd) {
    constexpr int32_t fullSet = 6;  // a piece in each slot
    AttrDataList rows;
    const auto add = [&](const std::string& name, const AfEffects& effects, int32_t needed) {
        rows.push_back(
            Make<AfEquipSerieAttrData>(name, TierText(effects, starAdd), curCount < 1 || curCount >= needed));
    };
    // "{0} {0:piece|pieces}:"
    for (const auto& [needed, tier] : series.NumToEffectDict)
        add(Lang::GetString(161555, needed), AirforceSpec::AddGainToDict(tier, specialAdd), needed);
    // The special effect gets the star's share but not specialAdd, and counts as active only with
    // the full set, or when no piece is worn.
    if (const auto special = series.GetSpecialEffect())
        add(Lang::Labelled(Lang::GetString("air_force_plane8_series")), {*special}, fullSet);
    return rows;
}

AttrDataList GetSerieAttrDataList(const AirplaneEquipInfo& piece, int32_t curCount) {
    if (!piece.SerieRow()) return {};
    const Ref<AirplaneInfo> plane = Systems().Airforce()->AirplaneCtl().GetAirplaneInfo(piece.PlaneId.Value());
    // The research effect is in percent, so 20 becomes 0.2. It only counts if the plane is found
    // and is the one its series belongs to.
    const float special = plane && piece.IsEquipOnExclusivePlane()
                              ? plane->GetSciencesEffect()[GameEffect::ADD_AIR_FORCE_EQUIP_EFFECT_PLANE_8] / 100
                              : 0;
    return GetSerieAttrDataList(*piece.SerieRow(), curCount, GetPlaneStarAddValue(piece.PlaneId.Value()), special);
}

AttrDataList GetAttrDatalistByType(EnumAfEquipTitleAttrType type, const EquipRow& row, int32_t level) {
    using enum EnumAfEquipTitleAttrType;
    if (type == Base) return UnderTitle(type, row, GetBaseAttrDataList(row, level));
    if (type == IdentifyPool)
        return UnderTitle(type, row, GetIdentifyPoolAttrDataList(row, row.Identification_Pool, level));
    // A table row has no rolled effects, so Identify ends here with an empty list. A series is
    // shown with 0 worn, which makes each tier active, and with nothing added by a star or
    // research.
    const auto series = Air_Force_Equip_SerieConfig::GetDataBySerie(row.Serie);
    return type == Serie && series ? UnderTitle(type, row, GetSerieAttrDataList(*series, 0, 0, 0)) : AttrDataList();
}

AttrDataList GetAttrDatalistByType(EnumAfEquipTitleAttrType type, const AirplaneEquipInfo& piece, int32_t level,
                                   int32_t nextLevel) {
    using enum EnumAfEquipTitleAttrType;
    // Must come before the dereference below, as a piece without a row has no attributes to show.
    if (!piece.Config) return {};
    const EquipRow& row = *piece.Config;
    switch (type) {
        case Base: return UnderTitle(type, row, GetBaseAttrDataList(row, level, nextLevel));
        case Identify: return UnderTitle(type, row, GetIdentifyAttrDataList(piece, level, nextLevel));
        case IdentifyPool:
            return UnderTitle(type, row, GetIdentifyPoolAttrDataList(row, piece.IdentificationPool.Value(), level));
        case Serie: return UnderTitle(type, row, GetSerieAttrDataList(piece, level));
        default: return {};
    }
}

}  // namespace EquipAttributes
