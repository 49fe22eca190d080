#pragma once
// What one plane gives. Cores and groups of pilots give nothing here: the server counts those.

#include <vector>

#include "airforce/core/AirforceTypes.h"

class AirplaneInfo;

namespace PlaneEffects {

enum class Source { Component, Science, EquipBase, EquipIdentify, EquipSeries, Attribute };

// What follows from the plane and its fittings alone. What depends on the rest of the game is applied when it is asked.
struct Term {
    GameEffect Effect;
    Source From;
    float Value;
    float Gain = 0;       // of the plane's star; of a series, of its research
    int32_t EquipId = 0;  // of a piece in a series
};

// A plane keeps its terms by effect until anything on any plane changes: effects are asked far more often.
struct Summary {
    uint64_t Revision = 0;
    std::vector<Term> Terms;
};
void Outdate();  // by whoever changes what a term is made of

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
AfRolledEffects GetEquipIdentifyEffect(const AirplaneInfo& plane);  // with the quality of the last piece's line
AfEffects GetAllEquipSeriesEffect(const AirplaneInfo& plane);       // if every series on it were complete

// Fractions that a guard's components and research give more.
float GetScienceAddComponentValue(const AirplaneInfo& plane);
float GetHeroGuardAddScienceValue(const AirplaneInfo& plane);

inline bool IsOnlyEquipEffect(GameEffect effect) {  // research and attributes don't count for it
    return effect >= GameEffect::EQUIP_EFFECT_DIZZINESS && effect <= GameEffect::EQUIP_EFFECT_ECNOMIC;
}

// What some effects of series grow with.
float TotalTroops();
int32_t ResearchLevel();

}  // namespace PlaneEffects
