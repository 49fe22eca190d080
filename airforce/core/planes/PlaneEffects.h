#pragma once
// The effects of a single plane. Those of cores and groups of pilots aren't included: the server adds them.

#include <vector>

#include "airforce/core/AirforceTypes.h"

class AirplaneInfo;

namespace PlaneEffects {

enum class Source { Component, Science, EquipBase, EquipIdentify, EquipSeries, Attribute };

// The part of an effect that depends only on the plane and its equipment. All else is applied at each query.
struct Term {
    GameEffect Effect;
    Source From;
    float Value;
    float Gain = 0;       // from the plane's star; for a series, from its research
    int32_t EquipId = 0;  // set if the piece belongs to a series: an event may strengthen it
};

// A plane's terms, sorted by effect. They are cached until anything on any plane changes, as queries are far more
// frequent.
struct Summary {
    uint64_t Revision = 0;
    std::vector<Term> Terms;
};
void Outdate();  // must be called after each change to anything on a plane

float GetEffectValue(const AirplaneInfo& plane, GameEffect effect);
AfEffects GetEffects(const AirplaneInfo& plane, std::initializer_list<Source> sources);
AfEffects GetAirplaneEffect(const AirplaneInfo& plane, bool onlyEquipEffect = false);
inline AfEffects GetCommponentsEffect(const AirplaneInfo& plane) { return GetEffects(plane, {Source::Component}); }
inline AfEffects GetSciencesEffect(const AirplaneInfo& plane) { return GetEffects(plane, {Source::Science}); }
inline AfEffects GetEquipBaseEffect(const AirplaneInfo& plane) { return GetEffects(plane, {Source::EquipBase}); }
inline AfEffects GetEquipSeriesEffect(const AirplaneInfo& plane) { return GetEffects(plane, {Source::EquipSeries}); }
inline AfEffects GetPlaneAttrEffect(const AirplaneInfo& plane) { return GetEffects(plane, {Source::Attribute}); }
inline AfEffects GetEquipGameEffectDict(const AirplaneInfo& plane) {
    return GetEffects(plane, {Source::EquipBase, Source::EquipIdentify, Source::EquipSeries});
}
AfRolledEffects GetEquipIdentifyEffect(const AirplaneInfo& plane);  // the quality is that of the last piece's line
AfEffects GetAllEquipSeriesEffect(const AirplaneInfo& plane);       // if every series on it were complete

// The fractions by which a guard's components and research are raised.
float GetScienceAddComponentValue(const AirplaneInfo& plane);
float GetHeroGuardAddScienceValue(const AirplaneInfo& plane);

// An effect to which research adds nothing, as on the server. GetEffects, which is for lists, adds it all the same.
inline bool IsOnlyEquipEffect(GameEffect effect) {
    return effect >= GameEffect::EQUIP_EFFECT_DIZZINESS && effect <= GameEffect::EQUIP_EFFECT_ECNOMIC;
}

// Some effects of series grow with these.
float TotalTroops();
int32_t ResearchLevel();

}  // namespace PlaneEffects
