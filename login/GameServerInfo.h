#pragma once
// The game server that this login goes to, as the server list described it.

#include "engine/core/Ref.h"

struct GameServerInfo : Counted {
    std::string Zone, Ip, Pub_ip, GameUid, Uuid;
    std::string ProxyDomain, ProxyIp;
    int32_t Port = 0, ServerId = 0;
    bool UsingProxy = false;

    int32_t GetProxyPort() const;
    int32_t GetProxyPort9933() const { return ServerId * 10 + 10004; }
    std::string ToString() const { return "Server:" + Zone + " " + Ip + " " + Pub_ip + " " + GameUid; }
};
