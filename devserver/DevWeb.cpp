// The game server's side over HTTP: the server list, the server's status, and reports that it only takes.

#include "devserver/DevServer.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "net/EncryptUtils.h"
#include "net/NetConfig.h"

namespace {

constexpr size_t mostBytes = 1 << 20;  // of a request

struct Page {
    const char* path;
    const char* name;
};
const Page pages[] = {{"gsl.php", "gsl"}, {"probeNew.php", "gss"}};

std::string Scramble(const JsonValue& answer) {
    return EncryptUtils::EncodeStr(answer.Text(), NetConfig::Instance().Secrets.GSL_KEY);
}

// The list names the port that the game is served on.
JsonValue WithPort(const JsonValue& list, int32_t port) {
    JsonValue servers(JsonValue::Kind::List), all = list;
    for (JsonValue each : list["serverList"].Items()) servers.Add(each.Set("port", std::to_string(port)));
    return all.Set("serverList", servers);
}

// As it may stand in an address.
std::string ForAddress(std::string base64) {
    for (char& each : base64) each = each == '+' ? '-' : each == '/' ? '_' : each;
    return base64.substr(0, base64.find('='));
}

}  // namespace

std::string DevServer::WebName(const std::string& url) {
    const std::string path = url.substr(0, url.find('?'));
    for (const Page& each : pages)
        if (path.ends_with(each.path)) return each.name;
    return "";
}

WebReply DevServer::AnswerWeb(const std::string& url, const DevAnswer& how) {
    const std::string name = WebName(url);
    if (name.empty()) return {200, "", "ok"};
    if (!how.drop.empty()) return {0, how.drop, ""};
    JsonValue answer = mSections[name];
    if (name == "gsl" && mGameListener) answer = WithPort(answer, GamePort());
    if (!how.errorCode.empty()) answer = JsonValue().Set("aokerrcode", std::stoi(how.errorCode)).Set("message", "");
    std::string text = Scramble(answer);
    if (name == "gsl") text = ForAddress(text);
    return {200, "", how.cut ? text.substr(0, text.size() / 2) : text};
}

// Requests that come over real lines: one each, then the line ends.
void DevServer::ServeWeb() {
    while (std::unique_ptr<ByteLine> line = mWebListener->Accept()) mWebConnections.push_back({std::move(line), ""});
    std::erase_if(mWebConnections, [this](WebConnection& each) {
        each.received += each.line->Receive();
        const size_t headEnd = each.received.find("\r\n\r\n");
        if (headEnd == std::string::npos)
            return each.received.size() > mostBytes || each.line->GetState() == ByteLine::State::Closed;
        const std::vector<std::string_view> words = Split(std::string_view(each.received).substr(0, headEnd), ' ');
        const WebReply reply = AnswerWeb(words.size() > 1 ? std::string(words[1]) : "", {});
        each.line->Send(
            Format("HTTP/1.1 200 OK\r\nContent-Length: {0}\r\nConnection: close\r\n\r\n", reply.body.size()) +
            reply.body);
        return true;
    });
}
