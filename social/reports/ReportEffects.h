#pragma once
// Bonuses in reports, as they are shown: 12.5 for 12.5%. They keep the order of the data.

#include "config/types/GameEffect.h"
#include "config/types/SkillClassType.h"
#include "engine/core/OrderedMap.h"
#include "net/data/SFSObject.h"

namespace Mail {

using EffectValues = OrderedMap<GameEffect, double>;
using SkillEffects = OrderedMap<SkillAddType, double>;

double ReadNumber(const SFSObject& data, std::string_view key);  // a double or an int; 0 for any other type

void ReadEffects(const SFSObject& data, EffectValues& effects);  // the keys are the effects' ids
// By ids of heroes' skills. If two add to the same effect, the larger one counts.
void ReadSkills(const SFSObject& data, SkillEffects& largest);

// What research adds to a plane: as text, id|effect|value.
struct MailAirforceScienceModel {
    int32_t Id = 0, EffectValue = 0;
    GameEffect EffectId{};
    std::string EffectDesc;

    void ParseFrom(const std::string& text);
};
// What a component on a plane's board adds.
struct MailDetectAirforceTetrisModel : MailAirforceScienceModel {
    void ParseFrom(const SFSObject& data);
};

std::string EffectName(GameEffect effect);  // the short one

}  // namespace Mail
