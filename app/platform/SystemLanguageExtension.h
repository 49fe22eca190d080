#pragma once
// The languages of the game, and the choice of the one for the device.

#include <string>
#include <string_view>

namespace SystemLanguageExtension {

bool IsSupported(std::string_view abbr);  // "en", "zh_CN"
std::string GetAbbrForCurrentSystemLanguage();

}  // namespace SystemLanguageExtension
