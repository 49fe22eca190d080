#pragma once
// The languages that the game speaks, and which of them fits the device.

#include <string>
#include <string_view>

namespace SystemLanguageExtension {

bool IsSupported(std::string_view abbr);  // "en", "zh_CN"
std::string GetAbbrForCurrentSystemLanguage();

}  // namespace SystemLanguageExtension
