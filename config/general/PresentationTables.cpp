/*
 * Turns effect values into signed text, and swaps sprites for simplified Chinese.
 */
#include "config/general/PresentationTables.h"

#include "app/localization/LocalizationService.h"
#include "engine/text/Format.h"

namespace {

// Adds "+" to numbers from 0 on. The format below writes 0 as "", and a little less than 0 as "-".
std::string WithSign(std::string text, bool isNumber) {
    // Has to come before the sign test: 0.0f arrives as "", becomes "0", then "+0", and "+0%"
    // unless isNumber.
    if (text.empty() || text == "-") text = "0";
    if (text[0] != '-') text.insert(0, "+");
    return isNumber ? text : text + "%";
}

}  // namespace

std::string Game_EffectConfigLine::GetStringValue(int32_t value) const {
    return WithSign(std::to_string(value), Show == 1);
}

std::string Game_EffectConfigLine::GetStringValue(float value) const {
    return WithSign(Format("{0:##.###}", value), Show == 1);
}

// The result can be a view of the argument itself, so the caller's text must outlive it.
std::string_view Icon_CnConfig::GetSpriteName(std::string_view spriteName) {
    if (spriteName.empty() || !LocalizationService::Instance().IsSimpleChinese()) return spriteName;
    auto row = GetDataById(spriteName);
    return row && !row->Icon_Cn.empty() ? row->Icon_Cn : spriteName;
}
