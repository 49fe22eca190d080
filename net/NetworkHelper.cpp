#include "net/NetworkHelper.h"

#include "app/KelSystemManager.h"
#include "app/platform/PlatformHelper.h"
#include "app/platform/PublishHelper.h"
#include "engine/device/Device.h"
#include "engine/io/Stream.h"
#include "engine/net/Ping.h"
#include "engine/text/Encode.h"
#include "engine/time/Clock.h"
#include "engine/time/Routine.h"
#include "foundation/utils/time/TimeHelper.h"
#include "login/session/DeviceInfoSystem.h"
#include "login/session/SessionSystem.h"
#include "net/NetConfig.h"

namespace {

using NetworkHelper::Params;

constexpr int32_t TimeOutGSL_GSS = 60;  // seconds, for the server list and the servers' status
const NetworkHelper::Handler ignored = [](const Net::HttpResponse&) {};

void SetParams(Net::HttpRequest& request, const Params& params) {
    for (const auto& [key, value] : params) request.Params.Set(key, value);
}

// The host that collects one kind of report for this publish channel.
const std::string& HostOf(const std::string& googlePlay, const std::string& beta, const std::string& china) {
    if (PublishHelper::IsGooglePlayBeta()) return beta;
    return PublishHelper::IsKEL_CN_Channel() ? china : googlePlay;
}
const std::string& GetLogHttp() {
    const auto& hosts = NetConfig::Instance().Reports;
    return HostOf(hosts.GpLogHttp, hosts.GpBetaLogHttp, hosts.CnLogHttp);
}
const std::string& GetClientReportHttp() {
    const auto& hosts = NetConfig::Instance().Reports;
    return HostOf(hosts.GpClientReportHttp, hosts.GpBetaClientReportHttp, hosts.CnClientReportHttp);
}
const std::string& GetCrashReportHttp() {
    const auto& hosts = NetConfig::Instance().Reports;
    return HostOf(hosts.GpCrashReportHttp, hosts.GpBetaCrashReportHttp, hosts.CnCrashReportHttp);
}

Ref<Net::HttpRequest> MakeRequest(const std::string& name, const NetworkHelper::Builder& builder) {
    const auto request = Make<Net::HttpRequest>(name);
    if (builder) builder(*request);
    return request;
}

void SendTracker(const std::string& address, const std::string& token, int32_t seq, const Params& params) {
    NetworkHelper::SendHttpRequest(
        "gm",
        [&](Net::HttpRequest& request) {
            request.Endpoint = address;
            if (!token.empty()) request.Params.Set("token", token);
            if (seq > 0) request.Params.Set("seq", seq);
            SetParams(request, params);
        },
        ignored);
}

void PostEvent(const std::string& name, const Params& params) {
    NetworkHelper::SendHttpRequest(
        name,
        [&](Net::HttpRequest& request) {
            request.Endpoint = GetClientReportHttp() + "/GMTool/clientLogPostCallback.php";
            request.httpMethod = Net::HttpMethod::POST_URL_BODY;
            SetParams(request, params);
        },
        ignored);
}

// Reports what went wrong with a file or an event.
void SendFailure(const std::string& name, const std::string& type, const std::string& uid, bool wholeSeconds,
                 const Params& params) {
    NetworkHelper::SendHttpRequest(
        name,
        [&](Net::HttpRequest& request) {
            const double playTime = Clock::RealTime();
            request.Endpoint = GetClientReportHttp() + "/GMTool/client3dCallback.php";
            request.Params.Set("type", type).Set("uid", uid);
            // The servers expect "0" for Wi-Fi, whole seconds in one kind of report only, and a "detail" in all of
            // them, even an empty one.
            request.Params.Set("iswifi", Device::Facts().reachability == Reachability::LocalNetwork ? "0" : "1");
            request.Params.Set("playtime",
                               wholeSeconds ? JsonValue(static_cast<int64_t>(playTime)) : JsonValue(playTime));
            request.Params.Set("ver", Device::Facts().appVersion);
            SetParams(request, params);
        },
        ignored);
}

// The beginning of a file, for reports on what came in place of the expected one.
std::string FirstBytes(const std::string& path) {
    char bytes[512];
    return Base64({bytes, Make<FileStream>(path)->ReadFully(bytes, sizeof bytes)});
}

void AskBeforeLogin(const std::string& name, const std::string& address, const std::string& param,
                    const NetworkHelper::Handler& handler) {
    NetworkHelper::SendHttpRequest(
        name,
        [&](Net::HttpRequest& request) {
            request.DebugLog = true;
            request.Timeout = TimeOutGSL_GSS;
            request.httpMethod = Net::HttpMethod::POST;
            request.Endpoint = address;
            request.Params.Set("d", param);
        },
        handler);
}

Routine PingTestConnect(std::string ip, Callback<std::string> callback) {
    constexpr double maxSeconds = 2;
    const double start = Clock::RealTime();
    Ping ping(ip);
    while (!ping.IsDone()) {  // checked in each frame: the time runs until the answer is noticed
        if (Clock::RealTime() - start > maxSeconds) {
            callback("ping timeout 2s");
            co_return;
        }
        co_await Wait::Frame();
    }
    callback(Format("ping ok {0}ms", ping.Milliseconds()));
}

}  // namespace

namespace NetworkHelper {

void SendHttpRequest(const std::string& name, const Builder& builder, const Handler& handler) {
    if (handler) MakeRequest(name, builder)->Send(handler);
}

void SendHttpRequestGlacierAccount(const std::string& name, const Builder& builder, const Handler& handler) {
    if (handler) MakeRequest(name, builder)->SendGlacierAccount(handler);
}

void HTTP_RequestGetServerList(const std::string& address, const std::string& param, const Handler& handler) {
    AskBeforeLogin("gsl", address, param, handler);
}
void HTTP_RequestGetServerStatus(const std::string& address, const std::string& param, const Handler& handler) {
    AskBeforeLogin("gss", address, param, handler);
}

void HTTP_SendGMTracker(const std::string& token, int32_t seq, const Params& params) {
    SendTracker(GetLogHttp() + "/GMTool/clientLogCallback.php", token, seq, params);
}
void HTTP_SendGMTrackerGuideError(const std::string& token, int32_t seq, const Params& params) {
    SendTracker(GetLogHttp() + "/GMTool/client404CallBack.php", token, seq, params);
}
void HTTP_SendGMTrackerCrash(const Params& params) {
    SendTracker(GetCrashReportHttp() + "/GMTool/buglyCallback.php", "", -1, params);
}
void HTTP_SendGMTrackerLoading(const Params& params) { PostEvent("Loading", params); }

void HTTP_SendSimpleLog(const std::string& eventKey, const std::string& eventValue) {
    const Ptr<SessionSystem> session = HasSystems() ? Systems().Session() : nullptr;
    PostEvent("SimpleLog", {{"uid", session ? session->User().GameUid : ""},
                            {"t", std::to_string(TimeHelper::GetWorldTimestampInSec())},
                            {"v", Device::Facts().appVersion},
                            {"eventKey", eventKey},
                            {"eventValue", eventValue}});
}

void HTTP_SendDownloadFail(const std::string& url, const std::string& resource, const std::string& detail,
                           const std::string& debugInfo) {
    SendFailure("logDownloadFail", "DownloadFail", GetUidOrDeviceId(), /*wholeSeconds=*/true,
                {{"url", url},
                 {"detail", detail},
                 {"debuginfo", debugInfo},
                 {"res", resource},
                 {"pf", PublishHelper::ChannelId()}});
}

void HTTP_SendAfterDownloadCheckFail(const std::string& uid, const std::string& url, bool fileSizeCheck, bool md5Check,
                                     const std::string& info, const std::string& cachePath) {
    Params params{
        {"url", url}, {"info", info}, {"detail", Format("filesizecheck:{0} md5check:{1}", fileSizeCheck, md5Check)}};
    Guard("reading " + cachePath, [&] { params.Set("debuginfo", FirstBytes(cachePath)); });
    params.Set("pf", PublishHelper::ChannelId());
    SendFailure("logAfterDownloadCheckFileFail", "CheckFileFail", uid, /*wholeSeconds=*/false, params);
}

void HTTP_SendRenameFail(const std::string& uid, const std::string& url, const std::string& cachePath,
                         const std::string& tempCachePath) {
    SendFailure("logRenameFail", "RenameFail", uid, /*wholeSeconds=*/false,
                {{"url", url},
                 {"cachepath", cachePath},
                 {"tempcachepath", tempCachePath},
                 {"detail", ""},
                 {"pf", PublishHelper::ChannelId()}});
}

void HTTP_SendSafeEventDispatcherException(const std::string& uid, const std::string& cachePath,
                                           const std::string& exception) {
    SendFailure("logDispatchEventException", "DispatchEventException", uid, /*wholeSeconds=*/false,
                {{"cachepath", cachePath}, {"exception", exception}, {"detail", ""}});
}

void HTTP_SendQH360Log(const JsonValue& params) {
    SendHttpRequest(
        "qh360log",
        [&](Net::HttpRequest& request) {
            request.Endpoint = NetConfig::Instance().Reports.QH360LogUrl;
            request.Params = params;
        },
        ignored);
}

std::string GetUidOrDeviceId() {
    const Ptr<DeviceInfoSystem> device = HasSystems() ? Systems().DeviceInfo() : nullptr;
    return device ? device->DeviceID() : "None";
}
bool IsReachable() { return PlatformHelper::IsNetworkAvailable(); }
bool IsMobileNetwork() { return Device::Facts().reachability == Reachability::Carrier; }

void CreatePing(const std::string& ip, const Callback<std::string>& callback) {
    if (!ip.empty() && callback) PingTestConnect(ip, callback).Start();
}

}  // namespace NetworkHelper
