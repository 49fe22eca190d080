#pragma once
// The endpoints of the game server that the player is about to join, tried one after another until one works.

#include <string>
#include <vector>

struct GameServerInfo;

struct ConnectStrategy {  // an endpoint
    std::string HostAddress;
    int32_t Port = 0;
    bool operator==(const ConnectStrategy&) const = default;
    std::string ToString() const { return HostAddress + ":" + std::to_string(Port); }
};

class ConnectContext {
public:
    void InitStrategy(const GameServerInfo& server);  // keeps the list if it has several endpoints of this zone already
    void AddProxyConnectStrategy(const GameServerInfo& server);
    void AddConnectStrategy(ConnectStrategy strategy);  // unless it is there already
    void ChanageStrategy();                             // the next one, unless one has worked
    void LockStrategy();                                // this one works
    void LoadLastStrategyFromLocal();                   // nothing calls it: the one that worked is only stored

    bool UsingProxy = false;  // more reconnects are tried then
    std::string Zone;
    ConnectStrategy CurrentStrategy;  // without a host when there is none

private:
    std::vector<ConnectStrategy> mStrategies;
    size_t mCurrentIndex = 0;
    bool mIsLocked = false;  // the current one has worked
};
