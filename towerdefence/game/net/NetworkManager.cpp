/*
 * Keeps the two connections and the tables that lead from a packet's type to its handler. Update
 * pumps each connection, whose received call passes packets to the dispatcher. A lobby packet
 * without a handler goes on to Fallback, which Init points at a third table; so Init has to come
 * before the first packet. Sending over a connection that wasn't started does nothing.
 */
#include "towerdefence/game/net/NetworkManager.h"

#include "engine/core/Log.h"
#include "towerdefence/game/ui/RenderAPI.h"

namespace TD {
namespace {

using PacketHandlers = std::map<int32_t, PacketHandler>;

struct Network {
    PacketHandlerManager dispatcher;
    PacketHandlers fallbacks;
    Ref<Net> lobby, fight;
};
Slot<Network> network;

// The first handler stays in force when a second one throws, as emplace leaves an existing entry
// alone.
void AddPacketHandler(PacketHandlers& handlers, int32_t msg, PacketHandler handler) {
    if (!handlers.emplace(msg, std::move(handler)).second)
        throw std::invalid_argument(Format("packets of type {0} have a handler already", msg));
}

bool HandlePacket(const PacketHandlers& handlers, WfPacket& packet) {
    // Sets m_Command for the lookup and leaves the reading position at the body, even if another
    // table was tried before.
    packet.ReadHeader();
    const auto found = handlers.find(packet.m_Command);
    if (found == handlers.end()) return false;
    // The lambda holds a copy of the handler, so a handler may unregister its own type while it
    // runs.
    Guard("a packet", [&packet, handler = found->second] { handler(packet); });
    return true;
}

// Holds its own reference, because a listener or handler may call Destroy, which empties the slot.
void PumpLine(Ref<Net> net, SafeAction<int32_t>& stateChanged) {
    if (!net) return;
    // The flag is lowered before the listeners run, so a change that they cause is told in the
    // next frame. A change within Update is also told a frame later, after the packets of that
    // Update.
    if (std::exchange(net->m_bNetStateChanged, false)) stateChanged.Invoke(net->GetConnectState());
    net->Update();
}

}  // namespace

void PacketHandlerManager::Register(int32_t msg, PacketHandler handler) {
    AddPacketHandler(mHandlers, msg, std::move(handler));
}
void PacketHandlerManager::RegisterFight(int32_t msg, PacketHandler handler) {
    AddPacketHandler(mFightHandlers, msg, std::move(handler));
}

void PacketHandlerManager::ProcessPacket(WfPacket& packet) const {
    // The lobby may be absent, as SendPacketToMe comes here without a connection.
    if (network->lobby && network->lobby->m_bEnableDebug) Log::Info("Received: {0}", packet.m_Command);
    if (!HandlePacket(mHandlers, packet)) Fallback(packet);
}

// A fight packet without a handler is dropped silently; Fallback isn't asked.
void PacketHandlerManager::ProcessFightPacket(WfPacket& packet) const { HandlePacket(mFightHandlers, packet); }

void PacketHandlerManagerHF::Register(int32_t msg, PacketHandler handler) {
    // This table lies outside the dispatcher, so the reset in Init leaves it as it is.
    network->fallbacks[msg] = std::move(handler);
}
void PacketHandlerManagerHF::Unregister(int32_t msg) { network->fallbacks.erase(msg); }

void PacketHandlerManagerHF::ProcessPacket(WfPacket& packet) {
    if (!HandlePacket(network->fallbacks, packet))
        Log::Error("Nothing handles the message {0}: is it registered?", packet.m_Command);
}

void NetworkManager::Init() {
    network->dispatcher = {};
    // Set after the reset, which empties Fallback too.
    network->dispatcher.Fallback = &PacketHandlerManagerHF::ProcessPacket;
}

void NetworkManager::StartNetwork() {
    network->lobby = Make<Net>();
    network->lobby->m_ReceivedCall = [](WfPacket& packet) { network->dispatcher.ProcessPacket(packet); };
}

void NetworkManager::StartFightNetwork() {
    network->fight = Make<Net>();
    network->fight->m_ReceivedCall = [](WfPacket& packet) { network->dispatcher.ProcessFightPacket(packet); };
}

void NetworkManager::Update() {
    PumpLine(network->lobby, RenderAPI::GRenderEvent().OnNetStateChanged);
    PumpLine(network->fight, RenderAPI::GRenderEvent().OnFightNetStateChanged);
}

void NetworkManager::Destroy() {
    for (Ref<Net>* each : {&network->lobby, &network->fight})
        if (const Ref<Net> net = std::exchange(*each, nullptr)) net->Destroy();
}

PacketHandlerManager& NetworkManager::GetPacketHandlerManager() { return network->dispatcher; }
Ptr<Net> NetworkManager::TcpNet() { return network->lobby; }
Ptr<Net> NetworkManager::TcpFightNet() { return network->fight; }

void NetworkManager::SendPacket(const ISerializePacket& msg, int32_t msgType) {
    if (network->lobby) network->lobby->SendPacket(msg.ToPacket(msgType));
}

// The base's Serialize writes nothing, so only the eight bytes of the header are sent.
void NetworkManager::SendPacket(int32_t msgType) { SendPacket(ISerializePacket(), msgType); }

void NetworkManager::SendFightPacket(const ISerializePacket& msg, int32_t msgType) {
    if (network->fight) network->fight->SendPacket(msg.ToPacket(msgType));
}

void NetworkManager::SendPacketToMe(const ISerializePacket& msg, int32_t msgType) {
    // Its length bytes stay 0, which does no harm here: HandlePacket reads the header only for the
    // type.
    WfPacket packet = msg.ToPacket(msgType);
    network->dispatcher.ProcessPacket(packet);
}

}  // namespace TD
