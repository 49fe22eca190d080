#pragma once
// Every HTTP exchange of the client, and questions about the network.

#include <functional>

#include "engine/core/OrderedMap.h"
#include "net/HttpRequest.h"

namespace NetworkHelper {

using Params = OrderedMap<std::string, std::string>;
using Builder = std::function<void(Net::HttpRequest&)>;
using Handler = Callback<Net::HttpResponse>;

// Without a handler nothing is sent.
void SendHttpRequest(const std::string& name, const Builder& builder, const Handler& handler);
// For the publisher's accounts: their replies are JSON, whose own code counts instead of the HTTP status.
void SendHttpRequestGlacierAccount(const std::string& name, const Builder& builder, const Handler& handler);

// ---- before the login; the parameter is scrambled already ----
void HTTP_RequestGetServerList(const std::string& address, const std::string& param, const Handler& handler);
void HTTP_RequestGetServerStatus(const std::string& address, const std::string& param, const Handler& handler);

// ---- reports; their answers don't matter ----
void HTTP_SendGMTracker(const std::string& token, int32_t seq, const Params& params);
void HTTP_SendGMTrackerGuideError(const std::string& token, int32_t seq, const Params& params);
void HTTP_SendGMTrackerCrash(const Params& params);
void HTTP_SendGMTrackerLoading(const Params& params);
void HTTP_SendSimpleLog(const std::string& eventKey, const std::string& eventValue);
void HTTP_SendDownloadFail(const std::string& url, const std::string& resource, const std::string& detail,
                           const std::string& debugInfo);
// Nothing in the client sends these four.
void HTTP_SendAfterDownloadCheckFail(const std::string& uid, const std::string& url, bool fileSizeCheck, bool md5Check,
                                     const std::string& info, const std::string& cachePath);
void HTTP_SendRenameFail(const std::string& uid, const std::string& url, const std::string& cachePath,
                         const std::string& tempCachePath);
void HTTP_SendSafeEventDispatcherException(const std::string& uid, const std::string& cachePath,
                                           const std::string& exception);
void HTTP_SendQH360Log(const JsonValue& params);

std::string GetUidOrDeviceId();  // always the device's; "None" before there is one
bool IsReachable();
bool IsMobileNetwork();
// Tells "ping ok 34ms" or "ping timeout 2s".
void CreatePing(const std::string& ip, const Callback<std::string>& callback);

}  // namespace NetworkHelper
