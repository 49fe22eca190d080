#pragma once
// The tower defence's own connections: to a lobby and to a fight. Both are created at its start, but never connected.
//
//   NetworkManager::GetPacketHandlerManager().Register(EM_SC_LoginRst, handler);
//   NetworkManager::TcpNet()->Connect(ip, port);
//   NetworkManager::SendPacket(login, EM_CS_Login);

#include <map>

#include "towerdefence/game/net/Net.h"

namespace TD {

using PacketHandler = Callback<WfPacket&>;  // reads the body; its error ends only that packet

class PacketHandlerManager {
public:
    PacketHandler Fallback;  // for the lobby's other types

    // A type's second handler throws.
    void Register(int32_t msg, PacketHandler handler);
    void RegisterFight(int32_t msg, PacketHandler handler);  // nobody calls it yet
    void Unregister(int32_t msg) { mHandlers.erase(msg); }
    void UnregisterFight(int32_t msg) { mFightHandlers.erase(msg); }  // nobody calls it yet
    void ProcessPacket(WfPacket& packet) const;
    void ProcessFightPacket(WfPacket& packet) const;

private:
    std::map<int32_t, PacketHandler> mHandlers, mFightHandlers;
};

// The usual fallback; BeanBase.h explains the "HF". Here a later handler replaces the earlier one.
namespace PacketHandlerManagerHF {
void Register(int32_t msg, PacketHandler handler);
void Unregister(int32_t msg);
void ProcessPacket(WfPacket& packet);
}  // namespace PacketHandlerManagerHF

namespace NetworkManager {

void Init();
void StartNetwork();
void StartFightNetwork();
void Update();
void Destroy();

PacketHandlerManager& GetPacketHandlerManager();
Ptr<Net> TcpNet();  // none unless it was started
Ptr<Net> TcpFightNet();

void SendPacket(const ISerializePacket& msg, int32_t msgType);
void SendPacket(int32_t msgType);  // without a body
void SendFightPacket(const ISerializePacket& msg, int32_t msgType);
void SendPacketToMe(const ISerializePacket& msg, int32_t msgType);  // its handler has run when this returns

}  // namespace NetworkManager
}  // namespace TD
