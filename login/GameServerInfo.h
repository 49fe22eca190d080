#pragma once
// The game server that this login goes to, as the server list described it; kept for the next start.

#include "engine/core/Ref.h"

class JsonValue;

struct GameServerInfo : Counted {
    std::string Zone, Ip, Pub_ip;      // Ip is usually a domain, Pub_ip the address
    std::string GameUid, Uuid;         // the player on this server, and his account
    std::string Sig, UserLevel, Time;  // nobody reads these
    std::string ProxyDomain, ProxyIp;
    int32_t Port = 0, ServerId = 0;
    bool UsingProxy = false;

    std::string SignValue() const;     // proves the uuid to the game server
    int32_t GetProxyPort() const;      // which leads to this Port
    int32_t GetProxyPort9933() const;  // which leads to the server's port 9933
    bool NeedRenewServerList() const;  // it isn't known where the account plays
    std::string ToString() const { return "Server:" + Zone + " " + Ip + " " + Pub_ip + " " + GameUid; }

    void ParserFromJson(const JsonValue& json);  // the answer with a server list
    void ParseProxyAndCdn(const JsonValue& json, bool forceUpdateProxyStrategy);
    void UpdateUserId(const std::string& gameUid, const std::string& uuid);
    void SetServerEndPoint(const std::string& pubIp, const std::string& ip,
                           const std::string& zone);   // empty arguments change nothing
    void SetServerInfo(const GameServerInfo& target);  // for a relogin, which gets the ServerId from the zone
    void Reset();                                      // forgets where the account plays

    void LoadFromUserDefault();
    void SaveToUserDefault();

private:
    void ParseCdn(const JsonValue& json);
    bool mHasServerInfo = false;  // from the server list, since the last start or reset
};

namespace LoginHelper {
int32_t GetServerIdByZone(const std::string& zone);  // "ZQV12": 12
}  // namespace LoginHelper
