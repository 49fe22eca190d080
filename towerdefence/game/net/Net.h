#pragma once
// One connection of the tower defence's own protocol. It never blocks: Update moves its bytes, once a frame.

#include "engine/core/Callback.h"
#include "engine/net/ByteLine.h"
#include "towerdefence/game/net/WfPacket.h"

namespace TD {

class Net : public Counted {
public:
    enum EConnectState : int32_t { PostConnecting = 0, Connected = 2, Disconnected = 99 };
    static constexpr int32_t HeartMsgTypeCS = 1, HeartMsgTypeSC = 2;  // nobody sends the first yet
    static constexpr size_t LargestPacket = 8192;  // that it accepts; one that it sends may have WfPacket::MostBytes

    Callback<WfPacket&> m_ReceivedCall;                       // all but heartbeats
    bool m_bEnableDebug = false, m_bNetStateChanged = false;  // nobody sets the first yet

    void Connect(const std::string& ip, int32_t port);
    void SendPacket(WfPacket packet);  // dropped unless it runs
    void Update();
    void Shutdown();
    void Destroy();

    // Doesn't change when the other end closes the connection; use IsNetRun for that.
    EConnectState GetConnectState() const { return m_ConnectState; }
    bool IsNetRun() const { return line && m_ConnectState == Connected; }
    bool PopHeart() { return std::exchange(m_ReceHeart, false); }  // one has come since the last call; only tests ask
    const std::string& GetServerIP() const { return m_strServerIP; }
    int32_t GetServerPort() const { return m_nServerPort; }

private:
    void SetState(EConnectState state);
    bool DeliverPacket();
    void CloseSocket();

    std::unique_ptr<ByteLine> line;
    std::string received, m_strServerIP;
    int32_t m_nServerPort = 0;
    EConnectState m_ConnectState = Disconnected;
    bool m_ReceHeart = false;
};

}  // namespace TD
