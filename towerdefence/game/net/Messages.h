/*
 * Declares the message numbers and, with one macro, a struct for each body. TD_PACKET walks its
 * list of type and name pairs three times, to declare the fields, to write them and to read them,
 * so the three can't get out of step. The structs inherit ToPacket, which puts the header in front
 * of what Serialize writes. A struct doesn't know its message number; the sender passes it along.
 */
#pragma once
// The messages of the tower defence's own protocol. A body is its fields, in the order in which they travel.
// Nobody uses them yet.

#include "engine/core/ForEach.h"
#include "towerdefence/game/net/WfPacket.h"

// The braces make numbers start at 0 and texts empty.
#define TD_FIELD_DECLARE(Type, name) Type name{};
// The declared type picks the overload and the width, so changing int32_t to int64_t in a list
// turns four bytes into eight for both directions.
#define TD_FIELD_WRITE(Type, name) w.Write(name);
// Read has no argument to deduce its type from, so the pair must supply it.
#define TD_FIELD_READ(Type, name) name = r.Read<Type>();
// The field is a pair in parentheses, so the macro's name in front of it makes a call:
// TD_FIELD_READ with (int32_t, m_rst) becomes m_rst = r.Read<int32_t>();
#define TD_FIELD(Use, field) Use field
// Reordering a list changes the format, as the fields carry neither names nor tags.
#define TD_PACKET(Class, ...)                                                                          \
    struct Class : ISerializePacket {                                                                  \
        FOR_EACH(TD_FIELD, TD_FIELD_DECLARE, __VA_ARGS__)                                              \
        void Serialize(WfPacket& w) const override { FOR_EACH(TD_FIELD, TD_FIELD_WRITE, __VA_ARGS__) } \
        void DeSerialize(WfPacket& r) override { FOR_EACH(TD_FIELD, TD_FIELD_READ, __VA_ARGS__) }      \
    };

namespace TD {

// C is the client, S the lobby's server, F that of a fight.
enum emPacket_Login : int32_t {
    // The rest count up from here, to 1015 for EM_SC_HeartEnable. These numbers travel in the
    // header, so an entry put in between would renumber all that follow it.
    EM_CS_Login = 1001,
    EM_SC_LoginRst,
    EM_CS_Register,
    EM_SC_RegisterRst,
    EM_CS_LoginGateWay,
    EM_SC_LoginGateWayRst,
    EM_CS_ReConnect,
    EM_CS_Logout,
    EM_SC_LogoutRst,
    EM_SC_ReConnect,
    EM_SC_KickOut,
    EM_CF_LoginFight,
    EM_FC_LoginFightResult,
    EM_CS_HeartEnable,
    EM_SC_HeartEnable,
};

enum emPacket_ErrorCode : int32_t {
    em_ErrorCode_NoError = 0,
    em_ErrorCode_LoginAgain,
    em_ErrorCode_LoginAccountNotFind,
    em_ErrorCode_LoginAccountPwdError,
    em_ErrorCode_RegAccountHas,
    em_ErrorCode_AuthenticationResponseTimeout,
    em_ErrorCode_ServerClose,
    // The explicit 8 leaves 7 unused, as ServerClose is 6. The count goes on from here, to 14 for
    // LoginRepeat.
    em_ErrorCode_ReceviceDataError = 8,
    em_ErrorCode_ClientShutdown,
    em_ErrorCode_ServerBanned,
    em_ErrorCode_Kick,
    em_ErrorCode_LoginOkCloseSocket,
    em_ErrorCode_LoginFail,
    em_ErrorCode_LoginRepeat,
};

enum emLoginResult : int32_t {
    emLoginResult_OK = 0,
    emLoginResult_Failed,
    emLoginResult_Timeout,
    // Set apart from the counted results, which end at 2.
    emLoginResult_None = 255
};

// From m_short on, the fields of a login have no meaning: there is one of each type.
TD_PACKET(Request_Login, (int32_t, m_type), (std::string, m_account), (std::string, m_pwd), (std::string, m_equipment),
          (std::string, m_machine), (int16_t, m_short), (uint16_t, m_ushort), (int32_t, m_int), (uint32_t, m_uint),
          (int64_t, m_long), (uint64_t, m_ulong), (double, m_double), (float, m_float), (std::string, m_string))
TD_PACKET(Response_LoginRst, (int32_t, m_rst), (std::string, m_Token), (std::string, m_serverlist),
          (int64_t, m_PlayerId))
TD_PACKET(Request_Register, (std::string, m_account), (std::string, m_pwd))
TD_PACKET(Response_RegisterRst, (int32_t, m_rst))
TD_PACKET(Request_LoginGateWay, (std::string, m_Token), (int64_t, m_PlayerId))
TD_PACKET(Response_LoginGateWayRst, (int32_t, m_rst))
TD_PACKET(Request_ReConnect, (std::string, m_Token), (int64_t, m_PlayerId))
TD_PACKET(Request_Logout, (std::string, m_account), (std::string, m_pwd), (int64_t, m_playerid))
TD_PACKET(Response_LogoutRst, (int32_t, m_rst))
TD_PACKET(Response_ReConnect, (int32_t, m_rst))
TD_PACKET(Response_KickOut, (int32_t, m_rst))
TD_PACKET(Request_LoginFight, (int64_t, m_PlayerId), (int64_t, m_BattleId))
TD_PACKET(Response_LoginFightResult, (int32_t, m_Rst), (uint32_t, m_Conv), (std::string, m_NewIp), (int32_t, m_NewPort))
TD_PACKET(Request_HeartEnable, (int32_t, m_Enable))
TD_PACKET(Response_HeartEnable, (int32_t, m_Enable))

// ---- without a type of their own ----
TD_PACKET(Response_PlayerInfo, (int64_t, m_playerid), (std::string, m_nickname), (int64_t, m_money), (int32_t, m_Stage))
TD_PACKET(Packet_BattlePlayer, (std::string, m_Name), (int64_t, m_ID), (int32_t, m_Group))
TD_PACKET(t_PlayerInfoData, (int64_t, m_playerid), (std::string, m_name), (int64_t, m_score), (int32_t, m_cfgId),
          (int32_t, m_entityType))
TD_PACKET(t_Vector3, (int32_t, m_x), (int32_t, m_y), (int32_t, m_z))
TD_PACKET(t_SceneInfoData, (int32_t, m_SceneId), (int32_t, m_CfgId))

}  // namespace TD
