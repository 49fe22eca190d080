#pragma once
// What the game asks of the phone beyond the engine. Answers that can't change are asked for once.

#include <cstdint>
#include <string>

namespace PlatformHelper {

int32_t GetSDKVersion();
std::string GetSimpleOSVersion();
std::string GetLanguage();  // "en_US", "zh-Hant"
std::string GetPublishChannel();
std::string GetNetWorkName();  // "wifi", or the carrier's network
bool IsNetworkAvailable();
std::string GetMemoryInfo();

}  // namespace PlatformHelper
