#pragma once
// Facts about the device that the game sends to its servers, and the check whether content needs a newer program.

#include <string>
#include <string_view>

#include "engine/core/OrderedMap.h"
#include "engine/device/Device.h"

namespace DeviceExtension {

inline RuntimePlatform GetRuntimePlatform() { return Device::Facts().platform; }

// Compares number by number: "1.10" is newer than "1.9.3". An empty target is never newer.
bool IsGreaterthanAppVersion(std::string_view targetVersion);
bool IsGreaterthanAppVersion(std::string_view targetVersion, std::string_view appVersion);

std::string GetHandSetInfo();                          // model and system
OrderedMap<std::string, std::string> GetDeviceInfo();  // for the login

}  // namespace DeviceExtension
