#pragma once
// Short exchanges over HTTP, beside the game server's line. NetworkHelper sends those of the client.

#include "engine/core/Callback.h"
#include "engine/data/JsonValue.h"
#include "engine/net/Web.h"

namespace Net {

enum class HttpMethod : int32_t {
    GET = 0,
    POST = 1,          // parameters in the address
    POST_URL_BODY = 2  // parameters as JSON in the body
};
enum class StateType : int32_t { None = 0, Cancel = 1, Error = 2, OK = 3 };

struct HttpResponse {
    StateType State = StateType::None;
    JsonValue Data;  // {"data": the whole body as a text}; of an account request the body, parsed
    int32_t GUID = 0;
    bool HasData() const { return !Data.Items().empty(); }
};

class HttpRequest : public Counted {
public:
    explicit HttpRequest(std::string name) : Name(std::move(name)) {}

    const std::string Name;
    std::string Endpoint;  // without a query
    HttpMethod httpMethod = HttpMethod::GET;
    JsonValue Params{JsonValue::Kind::Object};  // texts and numbers, sent in this order
    int32_t Timeout = 15;                       // seconds
    std::string UserAgent;                      // of a post, in place of the client's own
    int32_t GUID = 0;                           // given back with the response
    int32_t Tag = 0;                            // 1 once it has waited longer than a player likes; read by nobody
    bool DebugLog = false;                      // logs its steps in the loading trace, never its contents

    // One response comes, whatever happens. Each call sends it anew.
    void Send(const Callback<HttpResponse>& onResponse);
    void SendGlacierAccount(const Callback<HttpResponse>& onResponse);

    WebRequest makeHttpRequest() const;
    HttpResponse ReadReply(const WebReply& reply) const;
    HttpResponse ReadAccountReply(const WebReply& reply) const;
    void CheckLag(double waited);  // in seconds
    void Trace(std::string_view text) const;

private:
    void TraceReply(const WebReply& reply) const;
};

std::string GetDefaultUserAgent();

}  // namespace Net
