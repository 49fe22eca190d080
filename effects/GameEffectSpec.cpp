/*
 * Turns an effect and its value into text, and finds the names and text keys of effects in
 * Game_EffectConfig. EffectValueFormat asks the small predicates which form an effect takes and
 * writes a percentage if none applies. No state is kept, so the functions can be called in any
 * order once tables and texts are loaded.
 */
#include "effects/GameEffectSpec.h"

#include "app/localization/Lang.h"
#include "app/localization/TimeTexts.h"
#include "config/general/PresentationTables.h"
#include "config/types/GameEffect.h"
#include "engine/math/Round.h"
#include "engine/math/Vector.h"
#include "engine/text/Format.h"
#include "foundation/utils/time/TimeHelper.h"

namespace GameEffectSpec {

namespace {

// The column is a pointer to a member, so one lookup serves all getters of keys. The text is
// copied into a string of its own.
std::string KeyOf(GameEffect effect, std::string_view Game_EffectConfigLine::* column) {
    auto row = Game_EffectConfig::GetDataById(static_cast<int32_t>(effect));
    return row ? std::string((*row).*column) : "";
}

}  // namespace

// An effect that is missing from this list and from the three checks below is written as a
// percentage, so a new one that is a plain number has to be added here.
bool IsAbsGameEffect(GameEffect effect) {
    switch (effect) {
        case GameEffect::ALL_ADD_ATK:
        case GameEffect::ALL_ADD_DEF:
        case GameEffect::ALL_ADD_HP:
        case GameEffect::RTS_FIGHT_ENERGY:
        case GameEffect::WORLD_MARCH_NUM: return true;
        default: return false;
    }
}
bool IsTimeGameEffect(GameEffect effect) { return effect == GameEffect::ADD_FREE_BUILD_SEC; }
bool IsTime2GameEffect(GameEffect effect) { return effect == GameEffect::ROBOT_SIDE_LOWER_SPEED; }
bool IsWorkGameEffect(GameEffect effect) { return effect == GameEffect::ArmyCrystal_CANNOT_PLUNDER; }

std::string EffectValueFormat(GameEffect effect, float value) {
    // Used for the texts that take a whole number. Plain numbers and percentages below keep the
    // fraction.
    const auto wholeNumber = Truncate32(value);
    if (IsAbsGameEffect(effect)) return Format("{0}", value);
    if (IsTimeGameEffect(effect)) return TimeHelper::GetTimeDescriptionBySeconds(wholeNumber);
    if (IsTime2GameEffect(effect)) return Lang::GetString("102455", wholeNumber);  // "{0}% slower"
    if (IsWorkGameEffect(effect)) return Lang::GetString("skill_short_label_work");
    // P1 multiplies by 100 and writes one decimal, so the value is divided first: 12.5 becomes
    // 0.125 and then "12.5%".
    return Format("{0:P1}", value * 0.01f);
}

Color QualityColor(int32_t quality) {
    constexpr uint32_t colors[] = {0xbdbdbdff, 0x58d35eff, 0x5bb0ffff, 0xf15de5ff, 0xf6d51fff};
    // Quality 1 takes the first colour, at index 0. The check keeps 0, negative and too high
    // qualities from reading outside the array.
    return quality >= 1 && quality <= std::ssize(colors) ? Color::FromHex(colors[quality - 1]) : Color();
}

std::string EffectName(GameEffect effect) {
    const auto row = Game_EffectConfig::GetDataById(static_cast<int32_t>(effect));
    return row ? Lang::GetString(row->Name) : "";
}

std::string ShortEffectName(GameEffect effect) {
    const auto row = Game_EffectConfig::GetDataById(static_cast<int32_t>(effect));
    // An empty Short column falls back to the full name. So does a missing row, for which
    // EffectName returns an empty text.
    return row && !row->Short.empty() ? Lang::GetString(row->Short) : EffectName(effect);
}

// These return the key itself, not the text in the player's language.
std::string GetNameLangKeyByEffect(GameEffect effect) { return KeyOf(effect, &Game_EffectConfigLine::Name); }
std::string GetNameWithValueByEffect(GameEffect effect) {
    return KeyOf(effect, &Game_EffectConfigLine::Name_With_Value);
}
std::string GetDescLangKeyByEffect(GameEffect effect) { return KeyOf(effect, &Game_EffectConfigLine::Desc); }

}  // namespace GameEffectSpec
