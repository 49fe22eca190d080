/*
 * Keeps the list of endpoints at which a zone's game server can be tried, and the one in use.
 * InitStrategy fills the list in the order of trying, ChanageStrategy steps through it in a
 * circle, and LockStrategy ends the stepping and saves the current endpoint under the zone's name.
 * LoadLastStrategyFromLocal brings a saved endpoint back into the list.
 */
#include "net/line/ConnectContext.h"

#include <algorithm>

#include "engine/text/Format.h"
#include "foundation/basic/logging/CriticalEvent.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "login/GameServerInfo.h"
#include "net/NetConfig.h"

namespace {

void Trace(std::string_view text) { CriticalEvent::Trace(CriticalEventType::SFSClient, text); }
std::string HostKey(const std::string& zone) { return zone + "_Strategy_host"; }
std::string PortKey(const std::string& zone) { return zone + "_Strategy_port"; }

}  // namespace

void ConnectContext::InitStrategy(const GameServerInfo& server) {
    // In the same zone it goes on with the current endpoint, unless there is no other to change to.
    if (server.Zone == Zone && mStrategies.size() > 1) return;
    mStrategies.clear();
    mIsLocked = false;
    Zone = server.Zone;
    UsingProxy = server.UsingProxy;
    AddProxyConnectStrategy(server);
    // These come behind the proxy's endpoints. If both addresses or both ports are the same,
    // AddConnectStrategy drops the duplicates.
    for (const std::string& host : {server.Ip, server.Pub_ip}) {
        if (host.empty() || host == "-1") continue;  // as the server list writes it if there is none
        AddConnectStrategy({host, server.Port});
        AddConnectStrategy({host, NetConfig::Port9933});
    }
    mCurrentIndex = 0;
    // The list is empty if the server names no usable host, and front would then be undefined.
    CurrentStrategy = mStrategies.empty() ? ConnectStrategy() : mStrategies.front();
}

void ConnectContext::AddProxyConnectStrategy(const GameServerInfo& server) {
    if (!server.UsingProxy) return;
    mCurrentIndex = 0;  // the current one stays; the next change starts again behind the first
    for (const std::string& host : {server.ProxyDomain, server.ProxyIp}) {
        if (host.empty()) continue;
        AddConnectStrategy({host, server.GetProxyPort()});
        AddConnectStrategy({host, server.GetProxyPort9933()});
    }
}

void ConnectContext::AddConnectStrategy(ConnectStrategy strategy) {
    if (std::find(mStrategies.begin(), mStrategies.end(), strategy) == mStrategies.end())
        mStrategies.push_back(std::move(strategy));
}

void ConnectContext::ChanageStrategy() {
    Trace(Format("ChanageConnectStrategy:{0}", mIsLocked));
    if (mIsLocked || mStrategies.empty()) return;
    // With three endpoints the index goes 0, 1, 2 and back to 0. The check for an empty list above
    // also prevents a division by zero here.
    mCurrentIndex = (mCurrentIndex + 1) % mStrategies.size();
    CurrentStrategy = mStrategies[mCurrentIndex];
    Trace("UsingStrategy." + CurrentStrategy.ToString());
}

void ConnectContext::LockStrategy() {
    Trace("LockStrategy");
    mIsLocked = true;
    UserDefaultSecured::SetStringForKey(HostKey(Zone), CurrentStrategy.HostAddress);
    UserDefaultSecured::SetIntForKey(PortKey(Zone), CurrentStrategy.Port);
    UserDefaultSecured::Flush();
}

// Call it after InitStrategy, which sets the zone used in the keys and may clear the list. The
// saved endpoint goes to the end unless it is already listed, and CurrentStrategy stays as it is
// until the next change.
void ConnectContext::LoadLastStrategyFromLocal() {
    const std::string host = UserDefaultSecured::GetStringForKey(HostKey(Zone));
    const int32_t port = UserDefaultSecured::GetIntForKey(PortKey(Zone));
    if (!host.empty() && port != 0) AddConnectStrategy({host, port});
}
