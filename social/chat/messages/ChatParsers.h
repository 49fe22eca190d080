#pragma once
// Reads messages as the server sends them. What other players' clients put into them may be anything: what can't be
// read stays empty.

#include "social/chat/messages/IMMsgItem.h"

namespace Chat {

// The sentences with which a battle's report is shared: keys of texts that name the other side.
struct ReportSentences {
    const char *Won, *Draw, *Lost;
    bool Has(std::string_view key) const { return key == Won || key == Draw || key == Lost; }
};
// "I attacked {0} and won!", "My attack on {0} ended in a draw.", "I attacked {0} and lost."
constexpr ReportSentences attackerSentences{"115277", "115283", "115278"};
// "{0} attacked me and lost!", "An attack by {0} ended in a draw.", "{0} attacked me and won."
constexpr ReportSentences defenderSentences{"115279", "115284", "115280"};

// Pushes have their own numbers for the kinds of channels.
EnumChannelType ChannelTypeOf(int32_t pushType);

// A message of the world, an alliance or beyond the server.
void ReadChannelMessage(IMMsgItem& item, const SFSObject& data);
// A message of a room, or what happened in the room.
void ReadRoomMessage(IMMsgItem& item, const SFSObject& data, const std::string& ownUid);
// A comment on an alliance's board.
void ReadAllianceComment(IMMsgItem& item, const SFSObject& data);

// A player who is named when a room is made, or when players are invited, removed or leave.
struct RoomMember {
    std::string Uid, Name;
};
std::vector<RoomMember> MembersOf(const SFSObject& roomMessage);
SFSObject BodyOf(const SFSObject& roomMessage);  // empty when it has none
// Unlike GetSFSArray, it takes any type: what is no list is empty.
std::vector<SFSObject> ObjectsIn(const SFSObject& data, std::string_view key);

}  // namespace Chat
