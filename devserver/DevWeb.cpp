/*
 * Answers web requests that come in two ways. Take gets a transfer from this program and applies
 * the planned faults to it, such as refusal, silence or delay. Listen opens a real port, and
 * Update then gathers each connection's bytes until ReadRequest finds a whole request in them.
 * Both ways meet in Answer, which sends the server's own two pages to ServerPage and other names
 * to FeaturePage. A transfer's done flag is set last, after its reply.
 */
#include "devserver/DevWeb.h"

#include <algorithm>
#include <cstdlib>

#include "devserver/DevLine.h"
#include "devserver/DevServer.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "engine/text/Utf.h"
#include "foundation/utils/EncryptUtils.h"
#include "net/NetConfig.h"

namespace {

constexpr size_t maxBytes = 1 << 20;  // of a request
constexpr const char* timedOut = "no answer came in time";
constexpr const char *serverList = "gsl", *serverStatus = "gss";

// What tests and the data files call the page: the last part of its path, but for the server's own two.
std::string PageName(const std::string& url) {
    // Without a '?' find gives npos and substr keeps the whole URL. Without a '/' rfind gives
    // npos, and adding 1 wraps it to 0, so the whole path is the name. "a/b.php?x=1" gives
    // "b.php".
    const std::string path = url.substr(0, url.find('?'));
    if (path.ends_with("gsl.php")) return serverList;
    if (path.ends_with("probeNew.php")) return serverStatus;
    return path.substr(path.rfind('/') + 1);
}

// Returns none until the whole request has come.
std::optional<WebRequest> ReadRequest(std::string_view bytes) {
    const size_t headEnd = bytes.find("\r\n\r\n");
    if (headEnd == bytes.npos) return std::nullopt;
    std::string head(bytes.substr(0, headEnd));
    const std::vector<std::string_view> words = Split(head, ' ');
    // The words are views into head, so the URL is copied out before head is replaced by its
    // lower-case form below.
    WebRequest request{.url = words.size() > 1 ? std::string(words[1]) : "",
                       .post = head.starts_with("POST"),
                       .body = std::string(bytes.substr(headEnd + 4))};
    head = LowerAscii(std::move(head));
    // The line break in front keeps a longer header name that merely ends in these words from
    // matching. Lower case is needed because HTTP ignores the case of header names.
    constexpr std::string_view length = "\ncontent-length:";
    const size_t at = head.find(length);
    if (at != head.npos && request.body.size() < std::strtoull(&head[at + length.size()], nullptr, 10))
        return std::nullopt;
    return request;
}

// The URL form of base64, in which clients get the server list.
std::string ForAddress(std::string base64) {
    std::ranges::replace(base64, '+', '-');
    std::ranges::replace(base64, '/', '_');
    return base64.substr(0, base64.find('='));
}

int StatusOf(const DevAnswer& how) { return ParseNumber<int>(how.errorCode).value_or(500); }

// A client chooses the first one listed: the kingdom of the game that is played there.
void PutPlayedKingdomFirst(DevServer& server, DevValue& kingdoms) {
    DevPlayer& player = server.Player();
    const std::string home = Format("ZQV{0}", player.Kingdom()["id"].Int());
    for (DevValue& each : kingdoms) {
        each["gameUid"] = player.GameUid;
        if (each["zone"].Text() == home) std::swap(each, *kingdoms.begin());
    }
}

}  // namespace

void DevWeb::Take(const std::shared_ptr<WebTransfer>& transfer) {
    const WebRequest& request = transfer->request;
    const auto failAfter = [&](double seconds, const char* error) {
        mServer.After(seconds, [=] {
            transfer->reply.error = error;
            transfer->done = true;
        });
    };
    if (mServer.Reach == DevReach::Refused) return failAfter(0, "nobody listens there");
    if (mServer.Reach == DevReach::Silent) return failAfter(request.timeout, timedOut);
    const DevAnswer how = mServer.NextAnswer(PageName(request.url));
    if (how.times == 0) return failAfter(request.timeout, timedOut);
    mServer.WhenArrived(request.url, [=, this] {
        // The delay that is left is worked out once the request has arrived, not when Take was
        // called.
        mServer.After(DevLine::Current().DelayLeft(how), [=, this] {
            transfer->reply = Answer(transfer->request, how);
            transfer->done = true;
        });
    });
}

WebReply DevWeb::Answer(const WebRequest& request, const DevAnswer& how) {
    if (!how.drop.empty()) return {0, how.drop, ""};
    const std::string name = PageName(request.url);
    return name == serverList || name == serverStatus ? ServerPage(name, how) : FeaturePage(name, request, how);
}

WebReply DevWeb::FeaturePage(const std::string& name, const WebRequest& request, const DevAnswer& how) {
    if (!how.errorCode.empty()) return {StatusOf(how), "", ""};
    if (const DevRules::WebHandler& handler = mServer.WebHandlerOf(name)) {
        mServer.SaveSoon();
        return {200, "", handler(request)};
    }
    // Without a handler, data stored under "web" and the page's name answers. A page that has
    // neither gets "ok", so plain reports need no setup.
    const DevValue stored = mServer.Read({"web", name});
    return {200, "", stored.IsNone() ? "ok" : stored.ToJson()};
}

// Both are scrambled, and the list also reports its errors in that form.
WebReply DevWeb::ServerPage(const std::string& name, const DevAnswer& how) {
    DevValue answer = mServer.Read({name});
    if (name == serverList) PutPlayedKingdomFirst(mServer, answer["serverList"]);
    // Stored ports give way to the one that is really open, so a client that reads the list is led
    // to this server.
    if (mServer.IsListening())
        for (DevValue& each : answer["serverList"]) each["port"] = std::to_string(mServer.GamePort());
    if (!how.errorCode.empty()) answer = {{"aokerrcode", StatusOf(how)}, {"message", ""}};
    std::string text = EncryptUtils::EncodeStr(answer.ToJson(), NetConfig::Instance().Secrets.GSL_KEY);
    if (name == serverList) text = ForAddress(text);
    // A cut reply still has status 200 and no error: only half of its text shows the damage.
    return {200, "", how.cut ? text.substr(0, text.size() / 2) : text};
}

// ---- real connections: one request each, then the connection ends ----

void DevWeb::Listen(int32_t port) { mListener = ByteLines::Listen(port); }

void DevWeb::Update() {
    if (!mListener) return;
    while (std::unique_ptr<ByteLine> line = mListener->Accept()) mConnections.push_back({std::move(line), ""});
    // Reading comes before the other checks, so a request that has come in full is answered even
    // if its client has closed since. The limit ends connections that keep sending without ever
    // completing a request.
    std::erase_if(mConnections, [this](Connection& each) {
        const bool isAnswered = AnswerOver(each);
        return isAnswered || each.received.size() > maxBytes || each.line->GetState() == ByteLine::State::Closed;
    });
}

bool DevWeb::AnswerOver(Connection& connection) {
    connection.received += connection.line->Receive();
    const std::optional<WebRequest> request = ReadRequest(connection.received);
    if (!request) return false;
    const WebReply reply = Answer(*request, {});
    connection.line->Send(
        Format("HTTP/1.1 200 OK\r\nContent-Length: {0}\r\nConnection: close\r\n\r\n", reply.body.size()) + reply.body);
    return true;
}
