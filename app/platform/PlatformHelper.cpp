/*
 * Answers questions about the phone by calling a Java helper class over the bridge. Facts that
 * stay the same while the program runs go through GetOnce, which keeps the first answer in a map;
 * changeable ones, such as battery or network, go through Ask and reach the phone each time. A new
 * getter has to pick the right one, since nothing removes an entry from the map.
 */
#include "app/platform/PlatformHelper.h"

#include "app/platform/PublishHelper.h"
#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Slot.h"
#include "engine/device/Device.h"
#include "engine/device/PhoneBridge.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "ui/alerts/ToastOf.h"

namespace {

constexpr const char* JAVA_CLASS_DEVEICE = "org.petrel.utils.DeveiceUtil";
// Shared by both forms of GetOnce, so a key must be unique across plain method names and names
// joined with an argument.
Slot<OrderedMap<std::string, JsonValue>> cached;

JsonValue Ask(const std::string& method, const BridgeArguments& arguments = {}) {
    return PhoneBridge::Call(JAVA_CLASS_DEVEICE, method, arguments);
}
// The reference points into the cache. The getters convert it at once and don't hold it while
// other entries are added.
const JsonValue& GetOnce(const std::string& method) {
    if (!cached->Has(method)) cached->Set(method, Ask(method));
    return *cached->Find(method);
}
const JsonValue& GetOnce(const std::string& method, const std::string& argument) {
    // With the argument "level", the key is "GetIntForKeyFromOldClient_level". The method is part
    // of it because the same preference may also be read as text or as a flag, and each answer has
    // its own entry.
    const std::string key = method + "_" + argument;
    if (!cached->Has(key)) cached->Set(key, Ask(method, {argument}));
    return *cached->Find(key);
}

}  // namespace

namespace PlatformHelper {

int32_t GetSDKVersion() { return GetOnce("getSDKVersion").ToInt(); }
std::string GetSimpleOSVersion() { return GetOnce("getSimpleOSVersion").ToText(); }
std::string GetLanguage() { return GetOnce("getLanguage").ToText(); }
std::string GetCountry() { return GetOnce("getCountry").ToText(); }
std::string GetPublishChannel() { return GetOnce("getPublishChannel").ToText(); }
bool IsSupportGameServices() { return GetOnce("IsSupportGameServices").ToBool(); }

// Not cached, because SaveTestUid can change the answer while the program runs.
std::string GetOpenUid() { return Ask("getOpenUid").ToText(); }
void SaveTestUid(const std::string& uid) { Ask("saveUid", {uid}); }
std::string GetDeviceToken() {
    const char* service =
        PublishHelper::IsKEL_Android_YYB_CN() ? "com.petrel.sdk.YYBSdkLoader" : "com.petrel.cnutil.KELCNUtils";
    std::string token;  // without one, the login goes on
    // The guard keeps a failing push service from breaking the login; the token then stays empty.
    Guard("asking for the push registration", [&] { token = PhoneBridge::Call(service, "GetPushRegid").ToText(); });
    return token;
}

std::string GetNetWorkName() {
    // On a local network the phone isn't asked at all; the carrier's name matters only otherwise.
    if (Device::Facts().reachability == Reachability::LocalNetwork) return "wifi";
    return Ask("GetMobileNetWorkName").ToText();
}
bool IsNetworkAvailable() { return Ask("isNetworkAvailable").ToBool(); }
std::string GetMemoryInfo() { return Ask("GetMemoryInfo").ToText(); }
int64_t GetFreeDiskSpaceMb() { return Ask("GetFreeDiskSpace").ToLong(); }
int32_t GetFreeMemoryKb() { return Ask("GetFreeMemoryKb").ToInt(); }
float GetBatteryLevelRatio() { return static_cast<float>(Ask("GetBatteryLevelRatio").ToDouble()); }
bool IsBatteryCharging() { return Ask("IsBatteryCharging").ToBool(); }
bool IsTablet() { return Ask("IsTablet").ToBool(); }
bool IsInitSucessIAP() { return Ask("IsInitSucessIAP").ToBool(); }

void OpenAppInMarket(const std::string& url) { Ask("RateAppInMarket", {url}); }
void DownLoadFromMarket() { Ask("DownLoadFromMarket"); }
void OpenURL(const std::string& url) {
    if (!Device::OpenUrl(url)) ToastOf("no_browser");
}
void OpenPlayerCommunity(const std::string& gameId) { Ask("OpenPlayerCommunity", {gameId}); }

std::string GetStringForKeyFromOldClient(const std::string& key) {
    return GetOnce("GetStringForKeyFromOldClient", key).ToText();
}
int32_t GetIntForKeyFromOldClient(const std::string& key) { return GetOnce("GetIntForKeyFromOldClient", key).ToInt(); }
bool GetBoolForKeyFromOldClient(const std::string& key) { return GetOnce("GetBoolForKeyFromOldClient", key).ToBool(); }
bool HasPreferenceKeyOldClient(const std::string& key) { return GetOnce("HasPreferenceKeyOldClient", key).ToBool(); }

void Quit() {
    // Saving comes first, because nothing after the forced end of the process is sure to run.
    UserDefaultSecured::DoSave();
    Engine::Quit();
    Ask("ForceQuit");  // else a phone may keep the process
}

}  // namespace PlatformHelper
