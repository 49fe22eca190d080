// How GameEffectGeneralProvider shows effects: their names, icons and values.

#include "app/localization/Lang.h"
#include "config/general/PresentationTables.h"
#include "effects/GameEffectGeneralProvider.h"
#include "effects/GameEffectSpec.h"

namespace {

using EffectText = std::string_view Game_EffectConfigLine::*;

// The column Show of Game_EffectConfig. Texts write only the second kind of percentage with its sign.
enum ShownAs { ShownAsPercentage = 0, ShownAsNumber = 1, ShownAsPercentageInTexts = 2 };

// The text whose key is in `column`, or in `otherwise` if that is empty.
std::string TextOf(GameEffect effect, EffectText column, EffectText otherwise = &Game_EffectConfigLine::Name) {
    auto row = Game_EffectConfig::GetDataById(static_cast<int32_t>(effect));
    if (!row) return "";
    // `column` points to a member of the row, so one function serves each text column of the
    // table.
    const std::string_view key = (*row).*column;
    // Only an empty key falls back. The key in `otherwise` is not tested in turn and goes to Lang
    // as it is.
    return Lang::GetString(key.empty() ? (*row).*otherwise : key);
}

}  // namespace

std::string GameEffectGeneralProvider::GetGameEffectIcon(GameEffect effect) const {
    auto row = Game_EffectConfig::GetDataById(static_cast<int32_t>(effect));
    return row ? std::string(row->Icon) : "";
}

std::string GameEffectGeneralProvider::GetGameEffectName(GameEffect effect) const {
    return GameEffectSpec::EffectName(effect);
}

std::string GameEffectGeneralProvider::GetGameEffectShortName(GameEffect effect) const {
    return GameEffectSpec::ShortEffectName(effect);
}

std::string GameEffectGeneralProvider::Description(GameEffect effect) const {
    return TextOf(effect, &Game_EffectConfigLine::Desc, &Game_EffectConfigLine::Name_With_Value);
}

std::string GameEffectGeneralProvider::GetGameEffectNameWithValue(GameEffect effect, float value) const {
    auto row = Game_EffectConfig::GetDataById(static_cast<int32_t>(effect));
    // The negated test also catches NaN, so that gives an empty text just as zero and negative
    // values do.
    if (!row || !(value > 0)) return "";
    // The value becomes text first and is then put into the translated pattern. With 12.34, Show 2
    // gives "12.3%", while Show 0 and 1 both give "12" without a sign.
    return Format(TextOf(effect, &Game_EffectConfigLine::Name_With_Value),
                  row->Show == ShownAsPercentageInTexts ? Format("{0:F1}%", value) : Format("{0:F0}", value));
}

std::string GameEffectGeneralProvider::GetGameEffectNameAndValue(GameEffect effect, float value) const {
    auto row = Game_EffectConfig::GetDataById(static_cast<int32_t>(effect));
    if (!row || !(value > 0)) return "";
    // Show plays no part here: the value is written as a percentage with one decimal for every
    // effect that has a row.
    const std::string percentage = Format("{0:F1}%", value);
    // The plain name is joined to the number without a space: "Attack" and 12.34 give
    // "Attack12.3%".
    if (row->Name_With_Value.empty()) return GetGameEffectName(effect) + percentage;
    return Lang::GetString(row->Name_With_Value, percentage);
}

std::string GameEffectGeneralProvider::GetGameEffectNameWithoutValue(GameEffect effect) const {
    // An empty argument takes the value out of the pattern, but a sign written in the pattern
    // itself stays: "Attack {0}%" becomes "Attack %".
    std::string text = Format(TextOf(effect, &Game_EffectConfigLine::Name_With_Value), "");
    // Cuts all percent signs at the end. If nothing else is left, find_last_not_of returns npos,
    // and npos + 1 wraps to 0, which empties the text.
    text.resize(text.find_last_not_of('%') + 1);
    return text;
}

std::string GameEffectGeneralProvider::GetEffectDisplayValue(GameEffect effect, float value) const {
    auto row = Game_EffectConfig::GetDataById(static_cast<int32_t>(effect));
    if (!row || !(value > 0)) return "";
    // Unlike in the texts, both kinds of percentage get their sign here: 12.34 gives "12.34%" for
    // Show 0 and 2, and "12" for Show 1.
    const bool isPercentage = row->Show == ShownAsPercentage || row->Show == ShownAsPercentageInTexts;
    return isPercentage ? Format("{0:F2}%", value) : Format("{0:F0}", value);
}
