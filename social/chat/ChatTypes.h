#pragma once
// The kinds of channels and messages. Their numbers are stored in the history and sent to the server.
//
// Country is the kingdom's channel, AllianceNotify has the alliance's notices, and AllianceComments is the board on
// which anybody can write to an alliance. The two cross channels are shared by several kingdoms. Private chats are
// rooms (ChatRoom), too: User, SystemMail, BBS and Blog can only come from old histories.

#include "engine/core/Enum.h"

namespace Chat {

NAMED_ENUM(EnumChannelType, _None = -1, Country = 0, Alliance, User, ChatRoom, SystemMail, BBS, Blog, AllianceNotify,
           Cross_Servers, Cross_Language, AllianceComments = 50)

constexpr bool IsCrossChannel(EnumChannelType type) {
    return type == EnumChannelType::Cross_Servers || type == EnumChannelType::Cross_Language;
}

enum class EnumChatTab { World = 0, Alliance = 1, GroupChat = 2, Server = 3, Language = 4 };

// SELF, BATTLE_FB, MONTH_CARD, GO_TO_GVE, NPC_COMING, TIP and MOD come only from live servers or old histories: neither
// the client nor our game server sends them. MONTH_CARD, TIP and MOD are shown like typed texts.
enum EnumPostType : int32_t {
    POST_TYPE_COUNTRY = 0,  // what a player typed
    POST_TYPE_SELF = 1,     // shown like the game's own messages
    POST_TYPE_ALLIANCE = 2,
    POST_TYPE_INVITE = 3,
    POST_TYPE_BATTLE_SHARE = 4,
    POST_TYPE_DETECT_SHARE = 5,
    POST_TYPE_NOTICE = 6,
    POST_TYPE_BATTLE_FB = 7,  // a piece of equipment
    POST_TYPE_MONTH_CARD = 8,
    POST_TYPE_ASSEMBLE = 9,
    POST_TYPE_GO_TO_GVE = 10,   // its menu leads to the fights beside others
    POST_TYPE_NPC_COMING = 11,  // what a visitor of the tables says
    POST_TYPE_NEWYEAR_RTS = 12,
    POST_TYPE_BOATRACE = 13,
    POST_TYPE_BIGSMASH = 14,
    POST_TYPE_RED_PACKAGE = 15,
    POST_TYPE_VOTE = 16,
    POST_TYPE_BUILD_BOAT = 17,
    POST_TYPE_ALLIANCE_INTERACT = 18,
    POST_TYPE_TOY_ADVENTURE = 19,
    POST_TYPE_NEW_YEAR_ACTIVE = 20,
    POST_TYPE_VALENTINE2021 = 21,
    POST_TYPE_ANNIVERSARY_REPORT = 22,
    POST_TYPE_TIP = 100,
    POST_TYPE_MOD = 200
};

enum IMMsgSendState : int32_t { IM_SEND_NONE = -1, IM_SENDING = 0, IM_SEND_FAILED = 1, IM_SEND_SUCCESS = 2 };

// What happened in a room: it was made, somebody invited or removed players, left, wrote a text, or renamed the room.
enum class RoomChatType : int32_t { MK = 0, INVITE = 1, KICK = 2, QUIT = 3, CHAT = 4, NAME = 5 };

enum class SendType : int32_t { Text = 0, SignIn = 1 };

}  // namespace Chat
