#include "app/platform/PlatformHelper.h"

#include "engine/core/OrderedMap.h"
#include "engine/core/Slot.h"
#include "engine/device/Device.h"
#include "engine/device/PhoneBridge.h"

namespace {

constexpr const char* JAVA_CLASS_DEVEICE = "org.petrel.utils.DeveiceUtil";
Slot<OrderedMap<std::string, JsonValue>> cached;

const JsonValue& GetOnce(const std::string& method) {
    if (!cached->Has(method)) cached->Set(method, PhoneBridge::Call(JAVA_CLASS_DEVEICE, method));
    return *cached->Find(method);
}

}  // namespace

int32_t PlatformHelper::GetSDKVersion() { return GetOnce("getSDKVersion").ToInt(); }
std::string PlatformHelper::GetSimpleOSVersion() { return GetOnce("getSimpleOSVersion").ToText(); }
std::string PlatformHelper::GetLanguage() { return GetOnce("getLanguage").ToText(); }
std::string PlatformHelper::GetPublishChannel() { return GetOnce("getPublishChannel").ToText(); }
std::string PlatformHelper::GetNetWorkName() {
    if (Device::Facts().reachability == Reachability::LocalNetwork) return "wifi";
    return PhoneBridge::Call(JAVA_CLASS_DEVEICE, "GetMobileNetWorkName").ToText();
}
bool PlatformHelper::IsNetworkAvailable() {
    return PhoneBridge::Call(JAVA_CLASS_DEVEICE, "isNetworkAvailable").ToBool();
}
std::string PlatformHelper::GetMemoryInfo() { return PhoneBridge::Call(JAVA_CLASS_DEVEICE, "GetMemoryInfo").ToText(); }
