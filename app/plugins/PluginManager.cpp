/*
 * Starts the outside services: crash reports, help desk, social network, attribution and push
 * messages. OnCreate picks the plugins that suit the channel, and Setup later runs their start
 * functions in list order with the user's token. Facebook, AppsFlyer and Firebase also add a
 * tracker to the analytics when they start. Since the list is made in OnCreate, a channel set
 * afterwards doesn't change which plugins are in it, though the start functions still ask for the
 * current one.
 */
#include "app/plugins/PluginManager.h"

#include "app/DebugToggles.h"
#include "app/GameLastBuildInfo.h"
#include "app/KelSystemManager.h"
#include "app/platform/GMTracker.h"
#include "app/platform/PlatformHelper.h"
#include "app/platform/PublishHelper.h"
#include "app/plugins/Trackers.h"
#include "engine/core/Log.h"
#include "engine/device/Device.h"
#include "engine/device/PhoneBridge.h"
#include "foundation/utils/analytics/AnalyticsHelper.h"
#include "login/session/AccountConfig.h"
#include "login/session/DeviceInfoSystem.h"
#include "net/NetConfig.h"

namespace {

using Token = const std::string&;

// For plugins that need no start here but should still appear in Names.
void Nothing(Token) {}

// The debug test comes first, so a debug build reports to the debug app whatever its channel.
std::string CrashReporterAppOnAndroid() {
    const auto& apps = NetConfig::Instance().Secrets;
    if (Device::IsDebugBuild()) return apps.BUGLY_DEBUG_APPID;
    if (PublishHelper::IsKEL_ThirdChannel_Android_CN()) return apps.BUGLY_RELEASE_ANDROID_CN_APPID;
    if (PublishHelper::IsKEL_Android_HUAWEI_GLOBAEL()) return apps.BUGLY_RELEASE_Android_GLOBAL_HUAWEI_APPID;
    return apps.BUGLY_RELEASE_ANDROID_APPID;
}

std::string CrashReporterAppOnIPhone() {
    const auto& apps = NetConfig::Instance().Secrets;
    if (Device::IsDebugBuild()) return apps.BUGLY_DEBUG_IOS_APPID;
    if (PublishHelper::IsPreviousJapanChannel()) return apps.BUGLY_RELEASE_IOS_JP_APPID;
    if (PublishHelper::IsKEL_IOS_CN()) return apps.BUGLY_RELEASE_IOS_CN_APPID;
    return apps.BUGLY_RELEASE_IOS_APPID;
}

// None on a desktop.
std::string CrashReporterApp() {
    switch (Device::Facts().platform) {
        case RuntimePlatform::Android: return CrashReporterAppOnAndroid();
        case RuntimePlatform::IPhone: return CrashReporterAppOnIPhone();
        default: return "";
    }
}

// Does nothing on a desktop, where there is no app id, or when the toggle is off. The user is set
// only after the reporter has started: the game's uid if one is known, else the token.
void StartCrashReporter(Token userToken) {
    const std::string app = CrashReporterApp();
    if (app.empty() || !DebugToggles::BuglyEnabled) return;
    const std::string player = AccountConfig::GameUid();
    PhoneBridge::Call("CrashReporter", "start", {app, Device::IsDebugBuild()});
    PluginManager::UpdateBuglyUserId(player.empty() ? userToken : player);
    using namespace GameLastBuildInfo;
    const std::pair<const char*, const char*> build[] = {{"RelativeUrl", RelativeUrl},
                                                         {"LastChangedDate", LastChangedDate},
                                                         {"MainRevision", MainRevision},
                                                         {"UiDatabaseRevision", UiDatabaseRevision},
                                                         {"EditorDatabaseRevision", EditorDatabaseRevision}};
    for (const auto& [key, value] : build) PhoneBridge::Call("CrashReporter", "addSceneData", {key, value});
}

void StartHelpDesk(Token) { HelpShiftHelper::Init(); }

void StartSocialNetwork(Token) {
    if (PublishHelper::IsKEL_CN() || PublishHelper::IsKEL_Android_CN() ||
        PublishHelper::IsKEL_ThirdChannel_Android_CN())
        return;
    // The tracker is added only if the network has really started, so no events go to one that
    // hasn't.
    if (PhoneBridge::Call("Facebook", "start").ToBool()) AnalyticsHelper::Instance().AddTracker(MakeFBTracker());
}

void StartAttribution(Token userToken) {
    // Debug builds send no attribution data and get no tracker for it.
    if (Device::IsDebugBuild()) return;
    PhoneBridge::Call("AppsFlyer", "start",
                      {NetConfig::Instance().Secrets.APPSFLYER_DEV_KEY, Device::Facts().packageId});
    PhoneBridge::Call("AppsFlyer", "setCustomerUserId", {userToken});
    AnalyticsHelper::Instance().AddTracker(MakeAppsTracker());
}

// Reached both from the direct question at the start and from the phone's later messages, so it
// may run several times; the newest token replaces the one before. Without the systems, only the
// help desk gets it.
void OnTokenReceived(const std::string& token) {
    // Normal on a first start, when the service has no token yet; the listener brings it later.
    if (token.empty()) return;
    if (Ptr<DeviceInfoSystem> device = HasSystems() ? Systems().DeviceInfo() : nullptr; device != nullptr)
        device->NotificationTokenKey = token;
    PhoneBridge::Call("Helpshift", "registerDeviceToken", {token});
}

// The help desk handles its own messages; the phone shows all others.
void OnMessageReceived(const std::string& data) {
    if (JsonValue::Parse(data)["origin"].ToText() == "helpshift")
        PhoneBridge::Call("Helpshift", "handlePushNotification", {data});
}

// The service sends its token later, and again whenever it changes.
void StartPushMessages(Token) {
    // The answer serves twice: as a flag for success and, if that is false, as the text of the
    // problem.
    const JsonValue status = PhoneBridge::Call("Firebase", "start");
    if (!status.ToBool()) {
        const std::string problem = "Could not resolve all Firebase dependencies: " + status.Text();
        Log::Error("{0}", problem);
        PhoneBridge::Call("CrashReporter", "reportException", {"Firebase dependencies status", problem});
        return;
    }
    AnalyticsHelper::Instance().AddTracker(MakeFirebaseTracker());
    // Listening begins before the token is asked for, so one that arrives in between isn't missed.
    PhoneBridge::Hear("OnTokenReceived", &OnTokenReceived);
    PhoneBridge::Hear("OnMessageReceived", &OnMessageReceived);
    OnTokenReceived(PhoneBridge::Call("Firebase", "getToken").ToText());
}

}  // namespace

void PluginManager::OnCreate() {
    // The order counts. The crash reporter comes first because a failed start of the push messages
    // is reported to it, and the help desk comes before "FCM", which hands it the device token.
    mPlugins = {{"Bugly", StartCrashReporter},
                {"Helpshift", StartHelpDesk},
                {"Facebook", StartSocialNetwork},
                {"AppsFlyer", StartAttribution},
                {"WeChat", Nothing}};
    const bool isChinese = PublishHelper::IsKEL_CN() || PublishHelper::IsKEL_Android_CN();
    // The Chinese iOS build has "ReYun" only while it is on the Chinese servers. Below, the same
    // build is refused "FCM" even after its move, because IsKEL_IOS_CN looks at the channel alone.
    if (isChinese || PublishHelper::IsIOSCN_AndUnConnect_IOSGlobal()) mPlugins.push_back({"ReYun", Nothing});
    if (PlatformHelper::IsSupportGameServices() && !isChinese && !PublishHelper::IsKEL_ThirdChannel_Android_CN() &&
        !PublishHelper::IsKEL_IOS_CN())
        mPlugins.push_back({"FCM", StartPushMessages});
    if (PublishHelper::ChannelId() == PublishChannelConstant::PUBLISH_KEL_DeveloperTest)
        mPlugins.push_back({"PoCo", Nothing});
}

void PluginManager::Setup() {
    // The mark is set before the first plugin runs, so a second call does nothing, even if some
    // plugin failed the first time.
    if (std::exchange(mIsLoaded, true)) return;
    // Each plugin has its own guard under its own name, so one that fails doesn't hold up those
    // after it.
    for (const Plugin& plugin : mPlugins) Guard(plugin.name, [&] { plugin.setup(mUserToken); });
}

void PluginManager::UpdateBuglyUserId(const std::string& userId) {
    // An empty id is ignored, so the reporter keeps the user it had.
    if (!userId.empty()) PhoneBridge::Call("CrashReporter", "setUserId", {userId});
}

// Lists what was chosen for the channel, in starting order, including plugins that failed or chose
// not to start.
std::vector<std::string> PluginManager::Names() const {
    std::vector<std::string> names;
    for (const Plugin& plugin : mPlugins) names.push_back(plugin.name);
    return names;
}
