// What a desktop answers to calls meant for a phone: the truth, or nothing where it has no such thing.

#include "engine/core/Log.h"
#include "engine/device/Device.h"
#include "engine/device/PhoneBridge.h"
#include "engine/device/Screen.h"
#include "engine/io/Files.h"
#include "engine/time/Clock.h"
#include "engine/time/DateTime.h"
#include "engine/time/Zone.h"
#include "foundation/utils/device/CameraBridge.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"

namespace {

// These are keys that calls are addressed by, so their spelling has to stay as it is, odd or not.
constexpr const char *DeviceUtil = "org.petrel.utils.DeveiceUtil", *Notifications = "com.petrel.notifylib.GameActivity",
                     *DisplayMode = "com.petrel.displaymode.DisplayModeHelper", *CrashReporter = "CrashReporter";

using Arguments = const BridgeArguments&;

// An empty JsonValue, for calls that are made for their effect and have none here.
JsonValue Nothing(Arguments) { return {}; }
// The number is a template argument, so that each platform gets a function with the same signature
// as the other answers and the table needs no extra column for it.
template <int platform>  // as settings/account/BindPlatforms.h numbers them
JsonValue SignInCanceled(Arguments) {
    constexpr int canceled = 2;
    // The outcome travels as a message and not as the return value, which stays empty.
    // SignInCanceled<7> reports LoginCode 2 for platform 7.
    PhoneBridge::Tell("OnResponseBindPlatform",
                      JsonValue().Set("LoginCode", canceled).Set("platform", platform).Text());
    return {};
}
// The game itself shows the articles in a short form.
JsonValue NoHelpDesk(Arguments arguments) {
    // Four calls share this answer and may come with or without an argument, so the list is
    // checked before its first entry is read. Without one the message carries an empty text.
    PhoneBridge::Tell("OnHelpDeskMissing", arguments.empty() ? "" : arguments[0].ToText());
    return {};
}
// Unlike Nothing, this and the next two hand back a value of a definite kind: a boolean, a number
// or a text.
JsonValue No(Arguments) { return false; }
JsonValue Zero(Arguments) { return 0; }
JsonValue Empty(Arguments) { return ""; }

// A window with a tablet's proportions counts as a tablet.
JsonValue IsTablet(Arguments) {
    constexpr float widestPhone = 0.6f;
    // The device's own word is enough; otherwise the shape decides. An aspect of 0.75 (3:4) is a
    // tablet's, 0.5625 (9:16) is not, and neither is exactly 0.6, as the comparison is strict.
    return Device::Facts().isTablet || Screen::Aspect() > widestPhone;
}

// Language "en" with country "US" gives "en_US". Without a country the language stands alone, so
// that no underscore is left at the end.
std::string Locale() {
    const DeviceFacts& facts = Device::Facts();
    return facts.country.empty() ? facts.language : facts.language + "_" + facts.country;
}

// The default takes in Reachability::None, so the result is never null and can go straight into a
// JsonValue.
const char* NetworkName() {
    switch (Device::Facts().reachability) {
        case Reachability::Carrier: return "mobile";
        case Reachability::LocalNetwork: return "wifi";
        default: return "None";
    }
}

// OpenUid and SaveUid have to use the same key, or a saved id would not be found again.
constexpr const char* deviceIdKey = "account_device_id";
// A saved id takes precedence over the device's own. An empty text counts as none saved, so after
// SaveUid with "" the device's id is the answer again.
JsonValue OpenUid(Arguments) {
    const std::string stored = UserDefaultSecured::GetStringForKey(deviceIdKey);
    return stored.empty() ? Device::Facts().id : stored;
}
JsonValue SaveUid(Arguments arguments) {
    UserDefaultSecured::SetStringForKey(deviceIdKey, arguments.at(0).ToText());
    // Flushed with each save, so that the new id doesn't depend on some later flush.
    UserDefaultSecured::Flush();
    return {};
}

// There is no camera, and the album is a folder of the game's own: its newest picture is the chosen one.
JsonValue AllowPictures(Arguments source) {
    if (source.at(0).ToText() != "takePicture") return true;
    PhoneBridge::Tell(NativeCamera::CameraMissing);
    return false;
}
// The path is sent as a message, as with a picture from a phone, and the call returns nothing.
// Files written at 100, 300 and 200 ms yield the second; among equally new ones the first in the
// list wins.
JsonValue PickFromAlbum(Arguments) {
    const std::string folder = Files::DataFolder() + "/Album";
    const std::vector<Files::Found> album = Files::FilesIn(folder);
    const auto newest = std::ranges::max_element(album, {}, &Files::Found::writtenMs);
    // With no files max_element returns end(), which must not be dereferenced, so this test comes
    // before newest is read.
    if (newest == album.end())
        PhoneBridge::Tell(NativeCamera::AlbumEmpty, folder);
    else
        PhoneBridge::Tell(NativeCamera::PictureMessage, newest->path);
    return {};
}

// Each row names a class, a method and the function that answers. The table is constexpr, so its
// lambdas capture nothing and fetch the device's facts at the moment of the call. Rows are grouped
// by subject and not strictly by class: "Facebook" stands in three groups, so look through all of
// them before adding a row.
constexpr BridgeAnswer answers[] = {
    {NativeCamera::Bridge, "requestPermission", AllowPictures},
    {NativeCamera::Bridge, "pickAlbumPicture", PickFromAlbum},
    {DeviceUtil, "getSDKVersion", Zero},
    {DeviceUtil, "getSimpleOSVersion", [](Arguments) -> JsonValue { return Device::Facts().operatingSystemVersion; }},
    {DeviceUtil, "getOpenUid", OpenUid},
    {DeviceUtil, "saveUid", SaveUid},
    {DeviceUtil, "getLanguage", [](Arguments) -> JsonValue { return Locale(); }},
    {DeviceUtil, "getCountry", [](Arguments) -> JsonValue { return Device::Facts().country; }},
    {DeviceUtil, "getPublishChannel", [](Arguments) -> JsonValue { return "qv_ivo_gp"; }},  // a test build
    {DeviceUtil, "isNetworkAvailable",
     [](Arguments) -> JsonValue { return Device::Facts().reachability != Reachability::None; }},
    {DeviceUtil, "GetBatteryLevelRatio", [](Arguments) -> JsonValue { return Device::BatteryLevel(); }},
    {DeviceUtil, "IsBatteryCharging", [](Arguments) -> JsonValue { return Device::IsBatteryCharging(); }},
    {DeviceUtil, "IsTablet", IsTablet},
    {DeviceUtil, "IsSupportGameServices", No},
    {DeviceUtil, "IsInitSucessIAP", No},
    {DeviceUtil, "RateAppInMarket", Nothing},
    {DeviceUtil, "DownLoadFromMarket", Nothing},
    {DeviceUtil, "OpenPlayerCommunity", Nothing},
    {DeviceUtil, "ForceQuit", Nothing},
    {DeviceUtil, "GetStringForKeyFromOldClient", Empty},
    {DeviceUtil, "GetIntForKeyFromOldClient", Zero},
    {DeviceUtil, "GetBoolForKeyFromOldClient", No},
    {DeviceUtil, "HasPreferenceKeyOldClient", No},
    {DeviceUtil, "GetFreeDiskSpace", [](Arguments) -> JsonValue { return Device::FreeDiskMb(); }},
    {DeviceUtil, "GetFreeMemoryKb", [](Arguments) -> JsonValue { return Device::FreeMemoryKb(); }},
    // A text, which the game passes on to the server as it is.
    {DeviceUtil, "GetMemoryInfo", [](Arguments) -> JsonValue { return std::to_string(Device::FreeMemoryKb()); }},
    {DeviceUtil, "GetMobileNetWorkName", [](Arguments) -> JsonValue { return NetworkName(); }},
    {"com.petrel.cnutil.KELCNUtils", "GetPushRegid", Empty},

    {Notifications, "PushNotification", Nothing},
    {Notifications, "RepeatNotification", Nothing},
    {Notifications, "CancelNotification", Nothing},
    {Notifications, "CancelAllNotification", Nothing},
    {Notifications, "IsStartupFromNotification", No},
    // TimeHelper reckons it without asking.
    {Notifications, "GetTimeZoneRawOffset",
     [](Arguments) -> JsonValue { return Zone::StandardOffsetAt(Clock::UtcMs() / DateTime::Second); }},
    {Notifications, "GetDeepLinkURL", Empty},
    {Notifications, "SetDeepLinkURLEmpty", Nothing},

    {DisplayMode, "SetNavigationBarVisible", Nothing},
    {DisplayMode, "GetSafeInsetTopHeightRatio", Zero},
    {DisplayMode, "GetSafeInsetBottomHeightRatio", Zero},
    {DisplayMode, "GetSdkInt", Zero},
    {DisplayMode, "GetBrand", Empty},
    {DisplayMode, "GetManufacturer", Empty},

    {"Helpshift", "install", Nothing},
    {"Helpshift", "login", Nothing},
    {"Helpshift", "setLanguage", Nothing},
    {"Helpshift", "showFAQs", NoHelpDesk},
    {"Helpshift", "showFAQSection", NoHelpDesk},
    {"Helpshift", "showSingleFAQ", NoHelpDesk},
    {"Helpshift", "showConversation", NoHelpDesk},
    {"Helpshift", "registerDeviceToken", Nothing},
    {"Helpshift", "handlePushNotification", Nothing},

    // No analytics service runs on a desktop.
    {"Facebook", "start", No},
    {"Facebook", "logEvent", Nothing},
    {"Facebook", "logPurchase", Nothing},
    {"Facebook", "activateApp", Nothing},
    {"Firebase", "start", No},
    {"Firebase", "getToken", Empty},
    {"Firebase", "logEvent", Nothing},
    {"Firebase", "setUserId", Nothing},
    {"Firebase", "setUserProperty", Nothing},
    {"AppsFlyer", "start", Nothing},
    {"AppsFlyer", "sendEvent", Nothing},
    {"AppsFlyer", "setCustomerUserId", Nothing},
    {"AppsFlyer", "getAppsFlyerId", Empty},
    {"Advertising", "requestId", Nothing},

    // Nor does any app with which one could sign in.
    {"Facebook", "isInitialized", No},
    {"GooglePlay", "isSupported", No},
    {"com.petrel.sdk.WechatSdkLoader", "IsWXAppInstalled", No},
    {"com.petrel.sdk.SinaSdkLoader", "SinaLogin", SignInCanceled<7>},
    {"com.petrel.notifylib.VKLoginHelper", "VKLogin", SignInCanceled<9>},
    {"com.petrel.sdk.TwitterSdkLoader", "TwitterLogin", SignInCanceled<14>},
    {"com.petrel.sdk.LineSdkLoader", "LineLogin", SignInCanceled<15>},

    {"Facebook", "shareLink", Nothing},  // a phone says whether the player shared it
    {CrashReporter, "start", Nothing},
    {CrashReporter, "setUserId", Nothing},
    {CrashReporter, "addSceneData", Nothing},
    {CrashReporter, "log", Nothing},
    {CrashReporter, "reportException", Nothing},
    {"android.util.Log", "e",
     [](Arguments arguments) -> JsonValue {
         // The tag comes first and the text second, the order in which
         // GameExceptionHandler::NativeLog passes them: "GMCrashReport" and "Error" are logged as
         // "GMCrashReport: Error".
         Log::Error("{0}: {1}", arguments.at(0).ToText(), arguments.at(1).ToText());
         return {};
     }},
};

}  // namespace

// The span only points at the table, which has static storage, so it stays valid for the whole run
// and nobody has to own a copy.
std::span<const BridgeAnswer> DesktopAnswers() { return answers; }
