#include "login/GameServerInfo.h"

#include "net/NetConfig.h"

int32_t GameServerInfo::GetProxyPort() const {
    const int32_t own = ServerId * 10;
    if (Port == NetConfig::Instance().Server.SERVER_PORT) return own + 10001;
    if (Port == 8080) return own + 10002;
    if (Port == 8088) return own + 10003;
    return own + (Port == NetConfig::Port9933 ? 10004 : 10001);
}
