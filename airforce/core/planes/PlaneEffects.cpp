/*
 * Calculates what a plane adds to each effect, in two stages. What depends only on the plane is
 * gathered into terms, which are kept on the plane, sorted by effect, and built again at the first
 * query after Outdate. What can change without the plane, such as guarding heroes, troops, the
 * research building or an event, is applied to the terms at each query. The gains of guards need
 * sums over the whole game, which include the planes again, so their cache also has to stop that
 * circle.
 */
#include "airforce/core/planes/PlaneEffects.h"

#include <cmath>
#include <set>

#include "activities/payments/christmas2020privilege/Christmas2020PrivilegeSpec.h"
#include "airforce/core/AirforceSpec.h"
#include "airforce/core/AirplaneInfo.h"
#include "app/KelSystemManager.h"
#include "city/buildings/BuildingDataProvider.h"
#include "city/troops/TroopsSystem.h"
#include "effects/BuffComputationSystem.h"
#include "engine/core/Slot.h"
#include "engine/time/Clock.h"

namespace PlaneEffects {
namespace {

using Terms = std::vector<Term>;
using AirforceSpec::EnumPlaneStarEffectType;

// It starts at 1 because a new Summary has 0, so a new plane builds its terms at its first query.
uint64_t revision = 1;  // of all planes: a Summary with another one is out of date

float StarGain(const AirplaneInfo& plane, EnumPlaneStarEffectType type) {
    return AirforceSpec::GetPlaneStarAddValue(plane.Config.ID, plane.SyncInfo.Star.Value(), type);
}

// A set, because several pieces of one series share its row, and its tiers must be added only
// once.
std::set<const Air_Force_Equip_SerieConfigLine*> SeriesOn(const AirplaneInfo& plane) {
    std::set<const Air_Force_Equip_SerieConfigLine*> series;
    for (const auto& piece : plane.GetEquipList())
        if (const auto row = piece->SerieRow()) series.insert(row.Raw());
    return series;
}

// ---- the terms ----

void AddComponentTerms(const AirplaneInfo& plane, Terms& terms) {
    AfEffects sums;
    for (const auto& component : plane.ListComponentInfo.Value())
        if (component->Config) AirforceSpec::CombineGameEffectValueDict(sums, component->Config->EffectDict);
    for (const auto& [effect, value] : sums) terms.push_back({effect, Source::Component, value});
}

// For two skills of plane 8, the special value is a percentage of the base. For all others it is added.
float ResearchValue(const AfScienceModel& science) {
    constexpr int32_t skillsWithPercentage[] = {1880500, 1881000};
    const auto base = static_cast<float>(science.BaseEffectValue),
               special = static_cast<float>(science.SpecialEffectValue);
    if (!std::ranges::count(skillsWithPercentage, science.ItemId)) return base + special;
    // Here a base of 30 with a special value of 25 gives 1.25 * 30 = 37.5, cut to 37. Any other
    // research would give 30 + 25 = 55.
    return std::trunc((special / 100 + 1) * base);
}

void AddScienceTerms(const AirplaneInfo& plane, Terms& terms) {
    AfEffects sums;
    for (const auto& science : plane.ListScienceEffectModel.Value()) {
        if (science->EffectValue() < 1) continue;
        // This value is in seconds, and the plane's pages would list it as a percentage.
        if (science->Effect == GameEffect::AIR_ACTIVE_SKILL_MARCH_LIGHTNING) continue;
        sums[science->Effect] += ResearchValue(*science);
    }
    const float gain = StarGain(plane, EnumPlaneStarEffectType::PlaneScience);
    for (const auto& [effect, value] : sums) terms.push_back({effect, Source::Science, value, gain});
}

void AddEquipmentTerms(const AirplaneInfo& plane, Terms& terms) {
    for (const auto& piece : plane.GetEquipList()) {
        // The pieces aren't summed up here, since the event's bonus is looked up by the id of each
        // piece. Rolled effects carry no id, so the event leaves them as they are.
        for (const auto& [effect, value] : piece->GetBaseEffects())
            terms.push_back({effect, Source::EquipBase, value, /*Gain=*/0, piece->SerieRow() ? piece->Id : 0});
        for (const auto& [effect, rolled] : piece->GetIdentifyEffects())
            terms.push_back({effect, Source::EquipIdentify, rolled.Value});
    }
}

void AddTermsOfSeries(const AirplaneInfo& plane, const Air_Force_Equip_SerieConfigLine& series, Terms& terms) {
    const float star = StarGain(plane, EnumPlaneStarEffectType::PlaneSuit);
    // The research raises only the series that belongs to this plane.
    const float percent = plane.GetSciencesEffect()[GameEffect::ADD_AIR_FORCE_EQUIP_EFFECT_PLANE_8];
    // Star and research are fractions and percentages: with 20 percent from research and a star
    // gain of 0.5, the gain is 20 * 1.5 / 100 = 0.3. Without the research the star adds nothing
    // here, but it still acts on the value below.
    const float gain = series.Plane_Id == plane.Id && percent > 0 ? percent * (1 + star) / 100 : 0;
    const int32_t worn = plane.GetSeriesEquipCount(series.Serie);
    for (const auto& [needed, effects] : series.NumToEffectDict) {
        // Tiers add up. With four pieces on and tiers at 2, 4 and 6, the first two count and the
        // third ends the loop; with unsorted tiers, this return could skip one that is reached.
        if (worn < needed) return;  // the tiers are sorted
        for (const auto& [effect, value] : effects)
            terms.push_back(
                {effect, Source::EquipSeries, AirforceSpec::GetSeriesValueWithStar(effect, value, star), gain});
    }
}

void AddSeriesTerms(const AirplaneInfo& plane, Terms& terms) {
    for (const auto* series : SeriesOn(plane)) AddTermsOfSeries(plane, *series, terms);
}

void AddAttributeTerms(const AirplaneInfo& plane, Terms& terms) {
    constexpr float pointsPerPercent = 1000;
    const PlaneAttributeInfo& points = plane.PlaneAttrInfo.Value();
    const auto add = [&](GameEffect effect, int32_t value) {
        // 2500 points become 2.5 percent. Without points there is no term, so lists don't show the
        // attribute at all.
        if (value > 0) terms.push_back({effect, Source::Attribute, static_cast<float>(value) / pointsPerPercent});
    };
    add(GameEffect::ATK_PERCENT, points.Attack);
    add(GameEffect::DEF_PERCENT, points.Defense);
    add(GameEffect::ADD_MARCH_SPEED, points.Speed);
}

// The reference points into the plane's own cache. It must not be held across Outdate, as the next
// query clears and refills the vector.
const Terms& TermsOf(const AirplaneInfo& plane) {
    Summary& summary = plane.EffectSummary;
    if (summary.Revision == revision) return summary.Terms;
    // Set before the terms are built: a query for the same plane that arrives meanwhile gets the
    // terms gathered so far, instead of starting over without end. Research is added before the
    // series, whose gain asks for it.
    summary.Revision = revision;
    summary.Terms.clear();
    for (auto add : {AddComponentTerms, AddScienceTerms, AddEquipmentTerms, AddSeriesTerms, AddAttributeTerms})
        add(plane, summary.Terms);
    // GetEffectValue searches by halves and needs this order. A stable sort also keeps the terms
    // of one effect in the order of their sources.
    std::ranges::stable_sort(summary.Terms, {}, &Term::Effect);
    return summary.Terms;
}

// ---- what the rest of the game adds to guards ----

// Fractions, cached for a frame: the sum of an effect includes all planes, and each guard among them needs these sums.
// The server calculates the same: the two effects raise components, though they are named after research, and guarding
// heroes raise research only in the economic zone.
struct GuardGains {
    uint64_t Frame = 0, Revision = 0;
    float EconomicScience = 0, EconomicComponents = 0, BattleComponents = 0;
};
Slot<GuardGains> guardGains;

const GuardGains& GainsOfGuards() {
    GuardGains& gains = *guardGains;
    if (gains.Frame == Clock::FrameNumber() && gains.Revision == revision) return gains;
    // The stamp comes before the sums because they lead back here through the guards, which must
    // find the gains current. If a guard's component gives 10 percent of such an effect and
    // nothing else does, the inner query sees a gain of 0 and returns 10, so the gain becomes 0.1
    // and stays so for this frame.
    gains = {Clock::FrameNumber(), revision};
    BuffComputationSystem& effects = *Systems().BuffComputation();
    if (effects.HeroProvider)
        gains.EconomicScience = effects.HeroProvider
                                    ->GetEffectValue(EnumHeroGuradArea::AREA_ECONOMICS,
                                                     SkillAddType::Type_DevAreaAirForceTechImprove, nullptr)
                                    .FloatValue();
    // These sums include the planes, too. Both gains stay 0 until both are known, so a component can't raise itself.
    const float economicPercent = effects.SumAllGameEffect(GameEffect::STRENGTHEN_DEVELOPMENT_AIR_SCIENCE).FloatValue(),
                battlePercent = effects.SumAllGameEffect(GameEffect::STRENGTHEN_WAR_AIR_SCIENCE).FloatValue();
    gains.EconomicComponents = economicPercent / 100;
    gains.BattleComponents = battlePercent / 100;
    return gains;
}

// ---- their values now ----

float SeriesValue(const Term& term) {
    if (AirforceSpec::IsTroopStepEffect(term.Effect))
        return AirforceSpec::GetTroopStepValue(term.Effect, term.Value, TotalTroops());
    // An effect that grows by 0.5 per level is worth 10 with the building at level 20, and nothing
    // without the building's levels.
    return AirforceSpec::GrowsWithResearchLevel(term.Effect) ? term.Value * static_cast<float>(ResearchLevel())
                                                             : term.Value;
}

float ValueOf(const AirplaneInfo& plane, const Term& term) {
    switch (term.From) {
        case Source::Component: return term.Value * (1 + GetScienceAddComponentValue(plane));
        // The gains of star and heroes are added before they multiply: 100 with 0.1 and 0.2 gives
        // 130, not 132.
        case Source::Science: return term.Value * (1 + term.Gain + GetHeroGuardAddScienceValue(plane));
        case Source::EquipSeries: return SeriesValue(term) * (1 + term.Gain);
        default:
            // Only base effects of pieces in a series carry an id. The event's value is a
            // percentage, so 20 raises 50 to 60.
            if (term.EquipId == 0) return term.Value;
            return term.Value * (1 + Christmas2020PrivilegeSpec::CalculateEquipExtraValue(term.EquipId) / 100);
    }
}

}  // namespace

// This is cheap, as nothing is calculated until the next query. The gains of guards compare the
// same number, so they expire as well, even within the frame.
void Outdate() { ++revision; }

float GetEffectValue(const AirplaneInfo& plane, GameEffect effect) {
    const Terms& terms = TermsOf(plane);
    float sum = 0;
    // Only the terms of this effect are visited, and an effect without terms gives 0. For effects
    // of equipment alone just the research is left out; components and attributes still count.
    for (auto term = std::ranges::lower_bound(terms, effect, {}, &Term::Effect);
         term != terms.end() && term->Effect == effect; ++term)
        if (term->From != Source::Science || !IsOnlyEquipEffect(effect)) sum += ValueOf(plane, *term);
    return sum;
}

AfEffects GetEffects(const AirplaneInfo& plane, std::initializer_list<Source> sources) {
    AfEffects sums;
    for (const Term& term : TermsOf(plane))
        if (std::ranges::count(sources, term.From)) sums[term.Effect] += ValueOf(plane, term);
    return sums;
}

AfEffects GetAirplaneEffect(const AirplaneInfo& plane, bool onlyEquipEffect) {
    using enum Source;
    // Components count as equipment here; research and attributes are what is left out.
    if (onlyEquipEffect) return GetEffects(plane, {Component, EquipBase, EquipIdentify, EquipSeries});
    return GetEffects(plane, {Component, Science, EquipBase, EquipIdentify, EquipSeries, Attribute});
}

AfRolledEffects GetEquipIdentifyEffect(const AirplaneInfo& plane) {
    AfRolledEffects sums;
    // Goes to the pieces themselves, because terms don't keep the colour of a line.
    for (const auto& piece : plane.GetEquipList())
        for (const auto& [effect, rolled] : piece->GetIdentifyEffects())
            sums[effect] = {.Value = sums[effect].Value + rolled.Value, .Color = rolled.Color};
    return sums;
}

AfEffects GetAllEquipSeriesEffect(const AirplaneInfo& plane) {
    AfEffects sums;
    // Every tier is taken without counting pieces, and only the star raises the sums: the research
    // gain and the growth with troops or building level don't enter.
    for (const auto* series : SeriesOn(plane))
        for (const auto& [needed, effects] : series->NumToEffectDict)
            AirforceSpec::CombineGameEffectValueDict(sums, effects);
    return AirforceSpec::AddGainToDict(sums, StarGain(plane, EnumPlaneStarEffectType::PlaneSuit));
}

float GetScienceAddComponentValue(const AirplaneInfo& plane) {
    // The state decides which gain applies, and a plane that guards neither zone gets 0 without
    // asking for the sums.
    const EnumAirplaneState state = plane.SyncInfo.State.Value();
    if (state == EnumAirplaneState::enGuardEconomicZone) return GainsOfGuards().EconomicComponents;
    return state == EnumAirplaneState::enGuardBattleZone ? GainsOfGuards().BattleComponents : 0;
}

float GetHeroGuardAddScienceValue(const AirplaneInfo& plane) {
    return plane.SyncInfo.State.Value() == EnumAirplaneState::enGuardEconomicZone ? GainsOfGuards().EconomicScience : 0;
}

float TotalTroops() { return static_cast<float>(OwnTroops().GetTotalArmy()); }
int32_t ResearchLevel() { return City().GetMaxLvOfBuildByType(EnumBuildingType::SCIENCE); }

}  // namespace PlaneEffects
