/*
 * Tells whether a line of the attribute overview takes its value from the player's record or from
 * game effects. Both tests look only at the first entry of Effect. GameEffects converts all
 * entries, but only if IsAttributeBuf holds, and SingleGameEffect takes the first of that result.
 */
#include "config/general/PlayerTables.h"

#include <algorithm>

#include "effects/EffectValue.h"
#include "engine/text/Parse.h"

namespace {

// Keys in the player's record: battle results, troops, power by kind.
constexpr std::string_view recordKeys[] = {
    "war_win",        "war_lose",           "attack_win",    "attack_lose", "defense_win",       "win_rate",
    "scout_num",      "kill_troops",        "loss_troops",   "heal_troops", "power_sum",         "power_lord",
    "power_troops",   "power_build",        "power_science", "power_trap",  "power_cabinetHero", "power_garrisonHero",
    "power_airforce", "power_troopsWeapon", "power_bigbook",
};

}  // namespace

bool LorddetailsConfigLine::IsNormalAttriubte() const {
    return std::ranges::find(recordKeys, SingleEffectId()) != std::end(recordKeys);
}

// With Attr set this is true even if Effect is empty; GameEffects then returns nothing and
// SingleGameEffect gives None_Effect.
bool LorddetailsConfigLine::IsAttributeBuf() const {
    return Attr != AttributeType::_None || NumberOrZero(SingleEffectId()) > 0;
}

GameEffect LorddetailsConfigLine::SingleGameEffect() const {
    const std::vector<GameEffect> effects = GameEffects();
    return effects.empty() ? GameEffect::None_Effect : effects[0];
}

std::vector<GameEffect> LorddetailsConfigLine::GameEffects() const {
    std::vector<GameEffect> effects;
    if (IsAttributeBuf())
        for (std::string_view id : Effect) effects.push_back(static_cast<GameEffect>(NumberOrZero(id)));
    return effects;
}

CalculationType LorddetailsConfigLine::CalulationType() const {
    return Show == EnumLordDetailsShowType::Display_Percent ? CalculationType::Multiply : CalculationType::Add;
}
