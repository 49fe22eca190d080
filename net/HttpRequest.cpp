/*
 * Builds a web request from a method, an address and parameters, sends it and turns the reply into
 * an HttpResponse. Both Send methods start the same routine, Exchange, and differ only in the
 * reader that they hand it. The routine looks once a frame whether the exchange is done, marks a
 * slow request meanwhile, and calls back with what the reader made of the reply.
 */
#include "net/HttpRequest.h"

#include "app/localization/LocalizationService.h"
#include "app/platform/PlatformHelper.h"
#include "engine/device/Device.h"
#include "engine/text/Encode.h"
#include "engine/text/Format.h"
#include "engine/time/Clock.h"
#include "engine/time/Routine.h"
#include "foundation/basic/logging/CriticalEvent.h"

namespace Net {

namespace {

constexpr double HTTP_REQUEST_LAG_PROMPT_THRESHOLD = 2;  // seconds
constexpr const char* neverLagging = "sl";               // no request has this name now

// Without the quotes that JSON puts around a text.
std::string TextOf(const JsonValue& value) {
    return value.GetKind() == JsonValue::Kind::Text ? value.ToText() : value.Text();
}

// Pairs each key with the item at the same index: a = 1 and b = 2 give "a=1&b=2". Only values are
// encoded, so keys must be fit for an address as they are.
std::string QueryOf(const JsonValue& params) {
    std::string query;
    for (size_t i = 0; i < params.Keys().size(); ++i) {
        if (i > 0) query += '&';
        query += params.Keys()[i] + "=" + FormEncode(TextOf(params.Items()[i]));
    }
    return query;
}

using ReplyReader = HttpResponse (HttpRequest::*)(const WebReply& reply) const;

// The arguments are taken by value because the routine outlives the call that starts it; the Ref
// keeps the request alive between frames.
Routine Exchange(Ref<HttpRequest> request, Callback<HttpResponse> onResponse, ReplyReader read) {
    WebRequest web = request->makeHttpRequest();
    request->Trace("HttpRequest.BeginSend");
    const double start = Clock::RealTime();
    WebExchange exchange(std::move(web));
    while (!exchange.IsDone()) {
        request->CheckLag(Clock::RealTime() - start);
        co_await Wait::Frame();
    }
    onResponse((*request.*read)(exchange.Reply()));
}

}  // namespace

std::string GetDefaultUserAgent() {
    return Format("KEL Client/{0}(Linux; U; Android {1}; {2})Version/{0}", Device::Facts().appVersion,
                  PlatformHelper::GetSimpleOSVersion(), LocalizationService::Instance().CurrentLanguageAbbr());
}

void HttpRequest::Send(const Callback<HttpResponse>& onResponse) {
    Exchange(this, onResponse, &HttpRequest::ReadReply).Start();
}
void HttpRequest::SendGlacierAccount(const Callback<HttpResponse>& onResponse) {
    Exchange(this, onResponse, &HttpRequest::ReadAccountReply).Start();
}

WebRequest HttpRequest::makeHttpRequest() const {
    // Indexed by the enum's number, so the order must follow HttpMethod.
    constexpr const char* traces[] = {"HttpGet=", "Http.Post=", "HttpPost="};  // by HttpMethod
    Trace(traces[static_cast<int>(httpMethod)] + Endpoint);
    WebRequest request{.url = Endpoint, .post = httpMethod != HttpMethod::GET, .timeout = Timeout};
    // Only POST_URL_BODY fills the body. A POST carries its parameters in the address, like a GET,
    // and its body stays empty.
    if (httpMethod == HttpMethod::POST_URL_BODY)
        request.body = Params.Text();
    else
        request.url += "?" + QueryOf(Params);
    // A GET leaves here without headers, so UserAgent has no effect on it.
    if (!request.post) return request;
    request.headers.emplace_back("Content-Type", "application/json;charset=utf-8");
    if (httpMethod == HttpMethod::POST) request.headers.emplace_back("Accept-Language", "en-US");
    request.headers.emplace_back("User-Agent", UserAgent.empty() ? GetDefaultUserAgent() : UserAgent);
    return request;
}

void HttpRequest::TraceReply(const WebReply& reply) const {
    if (reply.error.empty())
        Trace(Format("HttpRequest.onResponse.Code:{0} length:{1}", reply.status, reply.body.size()));
    else
        Trace(Format("HttpRequest.onResponse.err:{0} code:{1}", reply.error, reply.status));
}

HttpResponse HttpRequest::ReadReply(const WebReply& reply) const {
    TraceReply(reply);
    // Any status but 200 is an error, even another success such as 204, and its body is dropped.
    if (!reply.error.empty() || reply.status != 200) return {StateType::Error, {}, GUID};
    return {StateType::OK, JsonValue().Set("data", reply.body), GUID};
}

// Whatever the status: the body has a code of its own.
HttpResponse HttpRequest::ReadAccountReply(const WebReply& reply) const {
    TraceReply(reply);
    const JsonValue nothing(JsonValue::Kind::Object);
    if (!reply.error.empty()) return {StateType::Error, nothing, GUID};
    const JsonValue parsed = JsonValue::Parse(reply.body);
    // A body that parses to null still counts as OK, but with an empty object, so HasData tells
    // the difference.
    return {StateType::OK, parsed.IsNull() ? nothing : parsed, GUID};
}

// The mark is set from exactly 2 seconds on and isn't taken back here, so it remains when the same
// request is sent again.
void HttpRequest::CheckLag(double waited) {
    if (Name != neverLagging && waited >= HTTP_REQUEST_LAG_PROMPT_THRESHOLD) Tag = 1;
}

void HttpRequest::Trace(std::string_view text) const {
    if (DebugLog) LoadingEvent::Trace(text);
}

}  // namespace Net
