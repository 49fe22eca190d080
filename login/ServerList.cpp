/*
 * Asks two web services over HTTP, one for the server of an account and one for that server's
 * status. Both requests send their parameters scrambled and get JSON back in the field "data",
 * scrambled with the same key. The list is tried up to four times; success fills
 * Session.ServerInfo and raises OnGetServerInfo, a final failure raises OnError. The status
 * request reads its server from ServerInfo, so that has to be filled first. It is sent once and
 * reports only errors: a good answer raises no event.
 */
#include "login/ServerList.h"

#include "app/localization/Lang.h"
#include "app/localization/LocalizationService.h"
#include "app/platform/GMTracker.h"
#include "app/platform/PublishHelper.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/io/Md5.h"
#include "foundation/basic/logging/CriticalEvent.h"
#include "foundation/utils/EncryptUtils.h"
#include "foundation/utils/analytics/AnalyticsHelper.h"
#include "foundation/utils/time/TimeHelper.h"
#include "login/LoginSystem.h"
#include "login/session/DeviceInfoSystem.h"
#include "net/NetConfig.h"
#include "net/NetworkHelper.h"
#include "net/line/NetTiming.h"

namespace {

constexpr int32_t maxRequests = 4;

const std::string& ScramblingKey() { return NetConfig::Instance().Secrets.GSL_KEY; }

// The text may have the URL form of base64, and lack the "=" at its end.
JsonValue Unscramble(std::string data) {
    std::ranges::replace(data, '-', '+');
    std::ranges::replace(data, '_', '/');
    // Rounds the length up to a multiple of 4: 10 characters become 12 with two "=", while 8 stay
    // 8.
    data.resize((data.size() + 3) / 4 * 4, '=');
    return JsonValue::Parse(EncryptUtils::DecodeStr(data, ScramblingKey()));
}

bool IsChineseStoreOnGlobalServers() {
    return NetConfig::Instance().TargetServer() == EnumTargetServer::Product &&
           PublishHelper::IsKEL_ThirdChannel_Android_CN();
}

// The domain is asked twice, then the second host.
const std::string& ServerListHost(int32_t retryCount) {
    const auto& hosts = NetConfig::Instance().GSL;
    if (IsChineseStoreOnGlobalServers()) return hosts.IP_CN;
    return retryCount >= 2 ? hosts.IP_ABS : hosts.IP_DOMAIN;
}

// On the players' servers, the old and the new address take turns.
std::string GetServerListUrl(int32_t retryCount) {
    const NetConfig& config = NetConfig::Instance();
    const std::string& host = ServerListHost(retryCount);
    switch (config.TargetServer()) {
        case EnumTargetServer::Dev: return NetConfig::Address(config.GSL.URL_TEST, host);
        case EnumTargetServer::Ptr:
        case EnumTargetServer::IOS_CN:
        case EnumTargetServer::Android_CN: return NetConfig::Address(config.GSL.URL_V2, host);
        // Tries 0 to 3 thus ask URL_V1 and URL_V2 at IP_DOMAIN, then URL_V1 and URL_V2 at IP_ABS.
        // A Chinese store on the global servers gets IP_CN each time, and only the URL alternates.
        // The targets above keep one URL and change only the host.
        default: return NetConfig::Address(retryCount % 2 ? config.GSL.URL_V2 : config.GSL.URL_V1, host);
    }
}

// Unlike the list, the status is asked at IP_CN for all Chinese servers.
std::string GetServerStatusUrl() {
    const NetConfig& config = NetConfig::Instance();
    EnumTargetServer target = config.TargetServer();
    bool isChinese =
        target == EnumTargetServer::IOS_CN || target == EnumTargetServer::Android_CN || IsChineseStoreOnGlobalServers();
    return NetConfig::Address(config.GSS.URL_V2, isChinese ? config.GSS.IP_CN : config.GSS.IP_DOMAIN);
}

std::string GetServerListParams() {
    const DeviceInfoSystem& device = *Systems().DeviceInfo();
    // The millisecond part of the time, without leading zeros: 1700000012007 gives "7". It is sent
    // as t, since the receiver needs the same text to form the digest; the secret in the digest
    // isn't sent.
    const std::string salt = std::to_string(TimeHelper::GetLocalTimestampInMilliSec() % 1000);
    const std::string sig = Md5Text(device.DeviceID() + salt + NetConfig::Instance().Secrets.GSL_SIGN);
    const std::string channel = PublishHelper::ChannelId();
    const std::string from = PublishHelper::IsKEL_ThirdChannel_Android_CN() ? "coop_channel_cn" : "";
    std::string params = "uuid=" + device.DeviceID() + "&loginFlag=1";
    if (!device.PlatformUID.empty())
        params += "&pfId=" + device.PlatformUID + "&pf=" + channel + "&token=" + device.PlatformToken;
    return params + "&country=" + device.Country + "&t=" + salt + "&sig=" + sig + "&channel=" + channel +
           "&r=" + std::to_string(Random::Range(0, 10000)) + "&from=" + from + "&appVersion=" + device.AppVersion;
}

// The server may write characters of its message as Unicode escapes.
ServerStatusError ErrorOf(const JsonValue& json) {
    ServerStatusError error{static_cast<EnumServerStatusCode>(json["aokerrcode"].ToInt()), json["message"].ToText()};
    // Looks for a backslash and a u still in the text after the JSON has been parsed. The message
    // is assigned only once decoding has succeeded, so a failure leaves it as it came.
    if (error.ErrorMessage.find("\\u") != std::string::npos)
        Guard("reading a server's message", [&] { error.ErrorMessage = EncryptUtils::DeUnicode(error.ErrorMessage); });
    return error;
}

void UseDeviceIdOfStore(const std::string& id) {
    DeviceInfoSystem& device = *Systems().DeviceInfo();
    device.SetDeviceId(id);
    // 8 and 101 stand for this place, in this run's log and in the stored one.
    device.DeviceIdChangeLog += "set8:" + id + ";";
    DeviceInfoSystem::AddDeviceIdChangeLogInUserDefault("set101:" + id + ";");
}

// How the reports name a service whose answer can't be read.
struct ServiceNames {
    const char *Trace, *Event, *Session;
    EnumServerStatusCode Code;
};
constexpr ServiceNames listNames{"OnGetServerList", "RequestGslError", "Gsl.DeccodeError",
                                 EnumServerStatusCode::GslRecvError};
constexpr ServiceNames statusNames{"OnGetServerStatus", "RequestGssError", "RequestGssError",
                                   EnumServerStatusCode::GssRecvError};

// The exception's text goes only to the reports; the returned error has a general message, and its
// code tells which service it was.
ServerStatusError ReportUnreadable(const ServiceNames& names, const std::exception& error) {
    CriticalEvent::TraceException(names.Trace, error);
    AnalyticsHelper::Instance().TriggerFirebase(names.Event, error.what());
    GMTrackerUtils::TrackSession(/*isSucess=*/false, names.Session);
    return {names.Code, Lang::GetString("E100085")};  // "The server can't be reached. Please try again."
}

}  // namespace

// ---- the server list ----

void GetServerListController::RequestGetServerList() {
    // mRequests is still the number of requests sent before this one, so the first uses 0. It is
    // raised before sending, so that TryAgain finds this one counted. Nothing is reset here: a
    // call in the middle of a series takes its next address.
    const std::string url = GetServerListUrl(mRequests);
    LoadingEvent::Trace(Format("ReqGsl-{0}:{1}", mRequests, url));
    ++mRequests;
    NetworkHelper::HTTP_RequestGetServerList(url, EncryptUtils::EncodeStr(GetServerListParams(), ScramblingKey()),
                                             {this, &GetServerListController::HandleGetServerList});
}

void GetServerListController::TryAgain(const std::string& error) {
    LoadingEvent::Trace("OnGetServerList.Error." + error);
    GMTrackerUtils::TrackSession(/*isSucess=*/false, error);
    // After the fourth request mRequests is 4 and the series ends. It goes back to 0 before
    // OnError, so a listener that asks again starts at the first address.
    if (mRequests < maxRequests) return RequestGetServerList();
    mRequests = 0;
    OnError.Invoke({EnumServerStatusCode::NetError, Lang::GetString("E100085")});  // "The server can't be reached..."
}

// An answer that came but can't be used isn't asked for again at another address.
void GetServerListController::OnUnreadable(const std::exception& error) {
    OnError.Invoke(ReportUnreadable(listNames, error));
}

void GetServerListController::HandleGetServerList(const Net::HttpResponse& response) {
    LoadingEvent::Trace("OnGetServerList");
    if (response.State != Net::StateType::OK || !response.Data.Has("data"))
        return TryAgain(Format("HttpCode-{0}.data-{1}", static_cast<int32_t>(response.State), response.HasData()));
    // Only the decoding stands inside the try: an exception from HandleAnswer or its listeners
    // mustn't pass for an unreadable answer.
    JsonValue json;
    try {
        json = Unscramble(response.Data["data"].ToText());
    } catch (const std::exception& error) {
        return OnUnreadable(error);
    }
    if (json.IsNull()) return TryAgain("Gsl.JsonIsNull");
    HandleAnswer(json);
}

void GetServerListController::HandleAnswer(const JsonValue& json) {
    // A readable answer ends the series, so the second request further down has all four tries
    // again.
    mRequests = 0;
    if (json["aokerrcode"].ToInt() != 0) {
        const ServerStatusError error = ErrorOf(json);
        LoadingEvent::Trace("OnGetServerList.ServerError." + error.ErrorMessage);
        return OnError.Invoke(error);
    }
    if (PublishHelper::IsKEL_ThirdChannel_Android_CN()) {
        // Taken before a possible second request, which then carries the new id in uuid and in its
        // signature.
        if (const std::string id = json["coop_deviceid"].ToText(); !id.empty()) UseDeviceIdOfStore(id);
        // The answer can send a player of the Chinese store to the global servers. The client then
        // switches over and asks again. Once IsChineseStoreOnGlobalServers holds, is_global no
        // longer matters, which keeps this from going round forever.
        if (json["is_global"].ToBool() && !IsChineseStoreOnGlobalServers()) {
            PublishHelper::CovertKEL_ThirdChannel_CN_CN2Global();
            return RequestGetServerList();
        }
    }
    // An empty list is reported like an unreadable answer, and leaves ServerInfo untouched.
    if (json["serverList"].Items().empty()) return OnUnreadable(std::runtime_error("it names no server"));
    mParentSystem.Session.ServerInfo->ParserFromJson(json);
    NetTiming::End(EnumNetTimingType::GetServerList);
    GMTrackerUtils::TrackSession(/*isSucess=*/true);
    OnGetServerInfo.Invoke();
}

// ---- the status of the selected one ----

void GetServerStatusController::RequestGetServerStatus() {
    const DeviceInfoSystem& device = *Systems().DeviceInfo();
    const GameServerInfo& server = *mParentSystem.Session.ServerInfo;
    const std::string params = "uuid=" + device.DeviceID() + "&loginFlag=1&country=" + device.Country +
                               "&gameuid=" + server.GameUid +
                               "&lang=" + LocalizationService::Instance().CurrentLanguageAbbr() +
                               "&serverId=" + std::to_string(server.ServerId) + "&serverIp=" + server.Ip +
                               "&r=" + std::to_string(Random::Range(1, 99999)) + "&from=";
    const std::string url = GetServerStatusUrl();
    LoadingEvent::Trace("ReqGSS-" + url);
    NetworkHelper::HTTP_RequestGetServerStatus(url, EncryptUtils::EncodeStr(params, ScramblingKey()),
                                               {this, &GetServerStatusController::HandleGetServerStatus});
}

void GetServerStatusController::HandleGetServerStatus(const Net::HttpResponse& response) {
    LoadingEvent::Trace("OnGetReqGSS");
    if (response.State != Net::StateType::OK || !response.Data.Has("data")) {  // the login may still succeed
        LoadingEvent::Trace("OnGetReqGSS.Error.HttpCode");
        return;
    }
    JsonValue json;
    try {
        json = Unscramble(response.Data["data"].ToText());
    } catch (const std::exception& error) {
        return OnError.Invoke(ReportUnreadable(statusNames, error));
    }
    // Without aokerrcode the rest is ignored, the proxy included.
    if (!json.Has("aokerrcode")) return;
    // Stored before an error is raised, so listeners of OnError find the new proxy data.
    if (json.Has("proxy")) mParentSystem.Session.ServerInfo->ParseProxyAndCdn(json, /*forceUpdateProxyStrategy=*/true);
    if (json["aokerrcode"].ToInt() != 0) OnError.Invoke(ErrorOf(json));
}
