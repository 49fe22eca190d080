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
    EConnectState GetConnectState() const { return mConnectState; }
    bool IsNetRun() const { return mLine && mConnectState == Connected; }
    bool PopHeart() { return std::exchange(mHasHeartbeat, false); }  // one has come since the last call; only tests ask
    const std::string& GetServerIP() const { return mServerIP; }
    int32_t GetServerPort() const { return mServerPort; }

private:
    void SetState(EConnectState state);
    void FinishConnecting(ByteLine::State state);
    bool DeliverPacket();
    void CloseSocket();

    std::unique_ptr<ByteLine> mLine;
    std::string mReceived, mServerIP;
    int32_t mServerPort = 0;
    EConnectState mConnectState = Disconnected;
    bool mHasHeartbeat = false;
};

}  // namespace TD
