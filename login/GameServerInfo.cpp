/*
 * Keeps the server and account of this login, filled from a server list, from single updates or
 * from what the device has saved. Changes are handed on to AccountConfig, where
 * LoadFromUserDefault() finds them at the next start. The CDN addresses that come with an answer
 * go to the shared NetConfig instead. mHasServerInfo tells fresh data from saved data and so
 * decides whether a new list is needed.
 */
#include "login/GameServerInfo.h"

#include "app/platform/PublishHelper.h"
#include "engine/core/Log.h"
#include "engine/data/JsonValue.h"
#include "engine/io/Md5.h"
#include "engine/text/Parse.h"
#include "login/session/AccountConfig.h"
#include "net/NetConfig.h"
#include "net/NetSystem.h"

namespace {

// A proxy keeps ten ports for each server. These lead to the server's usual port, and to its ports 8080, 8088 and 9933.
enum class ProxyPort : int32_t { Usual = 10001, Of8080 = 10002, Of8088 = 10003, Of9933 = 10004 };

ProxyPort ProxyPortOf(int32_t port) {
    // Tested before the switch: if the configured port is itself 8080, it still counts as the
    // usual one. Unknown ports do, too.
    if (port == NetConfig::Instance().Server.SERVER_PORT) return ProxyPort::Usual;
    switch (port) {
        case 8080: return ProxyPort::Of8080;
        case 8088: return ProxyPort::Of8088;
        case NetConfig::Port9933: return ProxyPort::Of9933;
        default: return ProxyPort::Usual;
    }
}

// For server 12 the usual port is 10001 + 120 = 10121, and the one for 8088 is 10123.
int32_t PortOn(ProxyPort port, int32_t serverId) { return static_cast<int32_t>(port) + serverId * 10; }

}  // namespace

// LoginCommand sends this as "sig"; the Sig from the server list plays no part in it.
std::string GameServerInfo::SignValue() const { return Md5Text(Uuid + NetConfig::Instance().Secrets.SIG_TOKEN); }

int32_t GameServerInfo::GetProxyPort() const { return PortOn(ProxyPortOf(Port), ServerId); }
int32_t GameServerInfo::GetProxyPort9933() const { return PortOn(ProxyPort::Of9933, ServerId); }

bool GameServerInfo::NeedRenewServerList() const {
    // An id of fewer than three digits is none. In Chinese stores the account may be another one at each start.
    return !mHasServerInfo && (GameUid.size() < 3 || PublishHelper::IsKEL_ThirdChannel_Android_CN());
}

void GameServerInfo::ParserFromJson(const JsonValue& json) {
    // Only the first server of the list is used.
    const JsonValue& server = json["serverList"].Items().at(0);
    mHasServerInfo = true;
    Port = NumberOrZero(server["port"].ToText());
    // A port that is missing or no number has become 0 and gives way to the configured one.
    if (Port == 0) Port = NetConfig::Instance().Server.SERVER_PORT;
    Zone = server["zone"].ToText();
    Ip = server["ip"].ToText();
    Pub_ip = server["pub_ip"].ToText();
    // From here on, a field that the answer lacks keeps its present value.
    GameUid = server["gameUid"].ToText(GameUid);
    Uuid = server["uuid"].ToText(Uuid);
    Sig = server["sig"].ToText(Sig);
    UserLevel = server["gameUserLevel"].ToText(UserLevel);
    Time = server["t"].ToText(Time);
    // Needs the new Zone, so it must follow that assignment.
    ServerId = LoginHelper::GetServerIdByZone(Zone);
    // ParseProxyAndCdn() reads the CDN and saves by itself. Without "proxy" in the answer, the
    // proxy fields stay as they were.
    if (json.Has("proxy")) return ParseProxyAndCdn(json, /*forceUpdateProxyStrategy=*/false);
    ParseCdn(json);
    SaveToUserDefault();
}

void GameServerInfo::ParseProxyAndCdn(const JsonValue& json, bool forceUpdateProxyStrategy) {
    UsingProxy = json["proxy"].ToInt() == 1;
    // Turning the proxy off also clears its old addresses.
    ProxyDomain = UsingProxy ? json["proxy_domain"].ToText() : "";
    ProxyIp = UsingProxy ? json["proxy_ip"].ToText() : "";
    ParseCdn(json);
    SaveToUserDefault();
    if (forceUpdateProxyStrategy && UsingProxy)
        Guard("AddProxyConnectStrategy",
              [&] { Systems().Net()->SFS().NetworkClient().AddProxyConnectStrategy(*this); });
}

void GameServerInfo::ParseCdn(const JsonValue& json) {
    CDNConfig& cdn = NetConfig::Instance().CDN.CurrentCDN;
    cdn.SetAssertsUrl(json["cdn"].ToText());
    // Without an "_ori" address the ordinary one serves for both; the same holds for the pictures.
    cdn.SetAssertsUrlOri(json["cdn_ori"].ToText(json["cdn"].ToText()));
    cdn.SetPlayerHeadUrl(json["cdn_pic"].ToText());
    cdn.SetPlayerHeadUrlOri(json["cdn_pic_ori"].ToText(json["cdn_pic"].ToText()));
}

void GameServerInfo::UpdateUserId(const std::string& gameUid, const std::string& uuid) {
    GameUid = gameUid;
    Uuid = uuid;
    AccountConfig::UpdateUserId(gameUid, uuid);
}

void GameServerInfo::SetServerEndPoint(const std::string& pubIp, const std::string& ip, const std::string& zone) {
    if (!pubIp.empty()) Pub_ip = pubIp;
    if (!ip.empty()) Ip = ip;
    if (!zone.empty()) Zone = zone;
    SaveToUserDefault();
}

void GameServerInfo::SetServerInfo(const GameServerInfo& target) {
    // The ids are set first, because SetServerEndPoint() ends by saving the whole object.
    GameUid = target.GameUid;
    Uuid = target.Uuid;
    SetServerEndPoint(target.Pub_ip, target.Ip, target.Zone);
}

void GameServerInfo::Reset() {
    mHasServerInfo = UsingProxy = false;
    for (std::string* each : {&Uuid, &GameUid, &Ip, &Zone, &Pub_ip, &ProxyDomain, &ProxyIp}) each->clear();
    Port = NetConfig::Instance().Server.SERVER_PORT;
    ServerId = 0;
    // Saved as well, so that the next start doesn't bring the old server back.
    SaveToUserDefault();
}

void GameServerInfo::LoadFromUserDefault() {
    AccountConfig::ReadFromLocal(*this);
    // Saved data don't count as a server list, so NeedRenewServerList() goes by the GameUid again.
    mHasServerInfo = false;
}

void GameServerInfo::SaveToUserDefault() { AccountConfig::Save2Local(*this); }

int32_t LoginHelper::GetServerIdByZone(const std::string& zone) {
    if (zone.empty()) return NetConfig::Instance().Server.DEFAULT_SERVER_ID;
    // Skips the three leading characters. A zone of one to three characters gives 0, an empty one
    // the default server.
    return zone.size() > 3 ? NumberOrZero(std::string_view(zone).substr(3)) : 0;
}
