// The game server's side over HTTP: the server list, the server's status, the features' pages, and reports that it only
// takes.

#include <algorithm>
#include <cstdlib>

#include "devserver/DevServer.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "engine/text/Utf.h"
#include "foundation/utils/EncryptUtils.h"
#include "net/NetConfig.h"

namespace {

constexpr size_t maxBytes = 1 << 20;  // of a request

struct Page {
    const char* path;
    const char* name;
};
const Page pages[] = {{"gsl.php", "gsl"}, {"probeNew.php", "gss"}};  // the server list, the server's status

std::string Scramble(const DevValue& answer) {
    return EncryptUtils::EncodeStr(answer.ToJson(), NetConfig::Instance().Secrets.GSL_KEY);
}

// Returns none until the whole request has come.
std::optional<WebRequest> ReadRequest(std::string_view bytes) {
    const size_t headEnd = bytes.find("\r\n\r\n");
    if (headEnd == bytes.npos) return std::nullopt;
    std::string head(bytes.substr(0, headEnd));
    const std::vector<std::string_view> words = Split(head, ' ');
    WebRequest request{.url = words.size() > 1 ? std::string(words[1]) : "",
                       .post = head.starts_with("POST"),
                       .body = std::string(bytes.substr(headEnd + 4))};
    head = LowerAscii(std::move(head));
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

}  // namespace

std::string DevServer::WebName(const std::string& url) {
    const std::string path = url.substr(0, url.find('?'));
    for (const Page& each : pages)
        if (path.ends_with(each.path)) return each.name;
    return path.substr(path.rfind('/') + 1);
}

WebReply DevServer::AnswerWeb(const WebRequest& request, const DevAnswer& how) {
    const std::string name = WebName(request.url);
    if (!how.drop.empty()) return {0, how.drop, ""};
    if (name != "gsl" && name != "gss") {
        if (!how.errorCode.empty()) return {ParseNumber<int>(how.errorCode).value_or(500), "", ""};
        if (const auto handler = mWebHandlers.find(name); handler != mWebHandlers.end()) {
            SaveSoon();
            return {200, "", handler->second(request)};
        }
        const DevValue stored = Read({"web", name});
        return {200, "", stored.IsNone() ? "ok" : stored.ToJson()};
    }
    DevValue answer = Read({name});
    if (name == "gsl") {  // a client chooses the first one listed: the kingdom of the game that is played there
        const DevValue played = Player().Kept["device"]["played"];
        DevPlayer& player = played.IsNone() ? Player() : Player(played.Text());
        const std::string home = Format("ZQV{0}", player.Kingdom()["id"].Int());
        for (DevValue& each : answer["serverList"]) {
            each["gameUid"] = player.GameUid;
            if (each["zone"].Text() == home) std::swap(each, *answer["serverList"].begin());
        }
    }
    if (mGameListener)
        for (DevValue& each : answer["serverList"]) each["port"] = std::to_string(GamePort());
    if (!how.errorCode.empty())
        answer = {{"aokerrcode", ParseNumber<int>(how.errorCode).value_or(500)}, {"message", ""}};
    std::string text = Scramble(answer);
    if (name == "gsl") text = ForAddress(text);
    return {200, "", how.cut ? text.substr(0, text.size() / 2) : text};
}

// Requests over real connections: one each, then the connection ends.
void DevServer::ServeWeb() {
    while (std::unique_ptr<ByteLine> line = mWebListener->Accept()) mWebConnections.push_back({std::move(line), ""});
    std::erase_if(mWebConnections, [this](WebConnection& each) {
        each.received += each.line->Receive();
        const std::optional<WebRequest> request = ReadRequest(each.received);
        if (!request) return each.received.size() > maxBytes || each.line->GetState() == ByteLine::State::Closed;
        const WebReply reply = AnswerWeb(*request, {});
        each.line->Send(
            Format("HTTP/1.1 200 OK\r\nContent-Length: {0}\r\nConnection: close\r\n\r\n", reply.body.size()) +
            reply.body);
        return true;
    });
}
