/*
 * Connect opens a line, and Update then collects its bytes in one buffer, settles the state and
 * cuts whole packets off the front. Heartbeats only raise a flag; other packets go to
 * m_ReceivedCall. A handler may shut the connection down while Update runs, and the checks after
 * each delivery allow for that.
 */
#include "towerdefence/game/net/Net.h"

#include "engine/core/Log.h"
#include "engine/device/Device.h"

namespace TD {

// The reader lowers the flag, so several changes between two looks are seen as one: Connect passes
// through Disconnected, but a listener hears only of PostConnecting.
void Net::SetState(EConnectState state) {
    mConnectState = state;
    m_bNetStateChanged = true;
}

void Net::Connect(const std::string& ip, int32_t port) {
    Shutdown();
    mServerIP = ip;
    mServerPort = port;
    SetState(PostConnecting);
    Log::Info("Connect:{0}:{1} internettype:{2}", ip, port, static_cast<int32_t>(Device::Facts().reachability));
    if (!ip.empty() && port != 0) mLine = ByteLines::Open(ip, port);
}

void Net::SendPacket(WfPacket packet) {
    if (!IsNetRun()) return;
    packet.SetHeadLength();
    mLine->Send(packet.GetReadBytes());
}

void Net::Update() {
    if (!mLine) return;
    mReceived += mLine->Receive();
    // Read before the packets are delivered, since a handler may call Shutdown and leave mLine
    // null.
    const ByteLine::State state = mLine->GetState();
    if (mConnectState == PostConnecting) FinishConnecting(state);
    if (mConnectState != Connected) return;

    bool wasWhole = true;
    while (wasWhole) wasWhole = DeliverPacket();
    // Comes after the delivery, so that packets which arrived ahead of the closing still reach
    // their handlers.
    if (IsNetRun() && state == ByteLine::State::Closed) {
        Log::Error("The other end has closed the connection");
        CloseSocket();
    }
}

void Net::FinishConnecting(ByteLine::State state) {
    if (state == ByteLine::State::Opening) return;
    // A closed line that has brought bytes was open for a while. It passes as connected, so that
    // they are delivered.
    if (state == ByteLine::State::Closed && mReceived.empty()) {
        mLine = nullptr;
        return SetState(Disconnected);
    }
    Log::Info("socket connect ok, socket start");
    SetState(Connected);
}

// False when no whole one is there.
bool Net::DeliverPacket() {
    if (mReceived.size() < WfPacket::HeaderLength) return false;
    WfPacket packet;
    packet.CreateReadData(mReceived.substr(0, WfPacket::HeaderLength));
    // Without the sign, a length of 0xFFFF is 65535 and is refused as too long.
    const size_t length = static_cast<uint16_t>(packet.ReadHeader());
    if (length < WfPacket::HeaderLength || length > LargestPacket) {
        Log::Error(length > LargestPacket ? "A packet is too long to be kept"
                                          : "A packet with a bad header: type {0}, length {1}",
                   packet.m_Command, length);
        // With a wrong length nothing tells where the next packet begins, so the connection can't
        // go on.
        CloseSocket();
        return false;
    }
    if (mReceived.size() < length) return false;
    packet.CreateReadData(mReceived.substr(0, length));
    // Removed before the handler runs, so the buffer already starts with the next packet whatever
    // the handler does.
    mReceived.erase(0, length);
    if (packet.m_Command == HeartMsgTypeSC)
        mHasHeartbeat = true;
    else
        m_ReceivedCall(packet);
    return true;
}

void Net::CloseSocket() {
    Log::Info("Closed the connection to {0}", mServerIP);
    mLine = nullptr;
    mReceived.clear();
}

void Net::Shutdown() {
    if (mLine) {
        CloseSocket();
        Log::Warning("The socket has closed");
    }
    SetState(Disconnected);
}

void Net::Destroy() {
    Shutdown();
    Log::Info("network is destroy, ip:{0} port:{1}", mServerIP, mServerPort);
}

}  // namespace TD
