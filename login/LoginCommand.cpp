#include "login/LoginCommand.h"

#include <unistd.h>

#include "app/notifications/NotificationSystem.h"
#include "app/platform/DeviceExtension.h"
#include "app/platform/PlatformHelper.h"
#include "app/platform/PublishHelper.h"
#include "engine/device/PhoneBridge.h"
#include "engine/io/Md5.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "login/LoginSystem.h"
#include "login/channels/ThirdChannelLogin.h"
#include "login/session/DeviceInfoSystem.h"
#include "net/NetConfig.h"
#include "net/NetSystem.h"

namespace {

constexpr const char* lastDeviceIdKey = "logindeviceid";

// If the id has changed since the last login, its history is sent, too.
void ReportDeviceIdChange(DeviceInfoSystem& device, SFSObject& body) {
    const std::string previousId = UserDefaultSecured::GetStringForKey(lastDeviceIdKey);
    if (!previousId.empty() && previousId != device.DeviceID()) {
        // The colon belongs to the key.
        body.PutUtfString("didchangereason:", device.DeviceIdChangeLog +
                                                  ";cachelog:" + DeviceInfoSystem::GetDeviceIdChangeLogInUserDefault());
        device.DeviceIdChangeLog.clear();
        DeviceInfoSystem::ClearDeviceIdChangeLogInUserDefault();
    }
    UserDefaultSecured::SetStringForKey(lastDeviceIdKey, device.DeviceID());
    UserDefaultSecured::Flush();
}

// The account of the store that the build is for.
void ReportStoreAccount(SFSObject& body) {
    const bool isGlobalHuaWei = PublishHelper::IsKEL_Android_HUAWEI_GLOBAEL();
    if (!isGlobalHuaWei && !PublishHelper::IsKEL_ThirdChannel_Android_CN()) return;
    // The server needn't check the accounts of these two.
    if (PublishHelper::IsKEL_Android_UC_CN() ||
        PublishHelper::ChannelId() == PublishChannelConstant::PUBLISH_KEL_WINDOWS_QH360)
        return body.PutBool("china_login_already_check", true);
    const ChannelLoginInfo& account = ThirdChannelLoginHelper::GetChannelLoginInfo();
    const bool isChecked = ThirdChannelLoginHelper::DonotCheckAuth();
    body.PutUtfString("playerId", account.playerId);
    body.PutUtfString("playerLevel", account.playerLevel);
    body.PutUtfString("playerSSign", account.playerSSign);
    body.PutUtfString("ts", account.ts);
    body.PutBool("china_login_already_check", isChecked);
    if (isGlobalHuaWei) body.PutBool("global_login_already_check", isChecked);
    if (account.channel == ChannelLoginInfo::ChannelWithAdId) body.PutUtfString("ad_src_ext", account.adId);
}

// Where the server can send notifications, and under which ids advertisements know the device.
void ReportServicesOfPhone(const DeviceInfoSystem& device, SFSObject& body) {
    // The Chinese Android builds have no push service but the phone's own.
    const bool usesPhone = PublishHelper::IsKEL_CN() || PublishHelper::IsKEL_Android_CN() ||
                           PublishHelper::IsKEL_ThirdChannel_Android_CN();
    const std::string token = usesPhone ? PlatformHelper::GetDeviceToken() : device.NotificationTokenKey;
    if (!token.empty()) body.PutUtfString("gcmRegisterId", token);
    const std::string appsFlyerId = PhoneBridge::Call("AppsFlyer", "getAppsFlyerId").ToText();
    if (appsFlyerId.empty()) return;
    body.PutUtfString("appsflyerDeviceId", appsFlyerId);
    body.PutUtfString("advertising_id", device.AdvertisingId);
}

}  // namespace

std::string LoginCommand::SecurityCode(int64_t baseTime, const std::string& gameUid) {
    const auto& secrets = NetConfig::Instance().Secrets;
    return Md5Text(std::to_string(baseTime) + secrets.s_key1 + secrets.LOGIN_SALT + secrets.s_key2 + gameUid);
}

void LoginCommand::OnConstructBody(SFSObject& body) {
    DeviceInfoSystem& device = *Systems().DeviceInfo();
    const GameServerInfo& server = *Systems().Login()->Session.ServerInfo;
    const std::string channel = PublishHelper::ChannelId();

    // The server wants some of the numbers and switches as texts. Ours checks only SecurityCode, live ones perhaps all.
    body.PutUtfString("cmdBaseTime", std::to_string(CmdbaseTime));
    if (const std::string& reason = LoginSystem::LoginReason(); !reason.empty())
        body.PutUtfString("loginReason", reason);
    body.PutInt("launchByPush", LocalNotification::IsStartupFromNotification());
    ReportDeviceIdChange(device, body);
    // Despite the key's name, no list has come yet. LoginSystem asks for the list first, so only the debug window's
    // test of a lost line can log in like this.
    if (GameUid.empty() && server.NeedRenewServerList()) {
        body.PutBool("hasGotServerList", true);
        body.PutUtfString("GotServerZone", server.Zone);
    }

    body.PutUtfString("mt", DeviceExtension::GetHandSetInfo());
    body.PutUtfString("gameUid", GameUid);
    body.PutUtfString("uuid", server.Uuid);
    body.PutUtfString("packageName", Device::Facts().packageId);
    body.PutUtfString("serverId", std::to_string(server.ServerId));
    body.PutUtfString("appVersion", device.AppVersion);
    body.PutUtfString("deviceId", device.DeviceID());
    ReportStoreAccount(body);
    body.PutUtfString("fromCountry", device.Country);
    body.PutUtfString("SecurityCode", SecurityCode(CmdbaseTime, GameUid));
    // The server expects all of these keys: some are always 0 or empty, and one id goes under two names.
    body.PutInt("gmLogin", 0);
    body.PutUtfString("using-proxy", server.UsingProxy ? "True" : "False");
    body.PutUtfString("googlePlay", "");
    body.PutUtfString("pf", channel);
    body.PutUtfString("pfId", "");
    body.PutUtfString("event_log_did", Device::Facts().id);
    body.PutUtfString("download_log_did", Device::Facts().id);
    ReportServicesOfPhone(device, body);
    for (const auto& [key, value] : DeviceExtension::GetDeviceInfo()) body.PutUtfString(key, value);
    body.PutUtfString("sig", server.SignValue());
    body.PutInt("pid", getpid());
}

void LoginCommand::Send() { Systems().Net()->SFS_Join(this); }
