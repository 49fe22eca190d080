// The requests about rooms.

#include "app/localization/Lang.h"
#include "net/Command.h"
#include "player/config/DataConfigModel.h"
#include "player/models/PlayerModel.h"
#include "social/chat/ChatSystem.h"
#include "social/chat/line/ChatNetManager.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"

namespace Chat {

// The handlers for inviting and kicking come here when the error code is RemovedFromRoom. The
// lambda runs when the player confirms, after this method has returned, so it holds its own copy
// of roomId. Until he confirms, the channel stays as it is.
void ChatNetManager::DropRoomAfterAlert(const std::string& code, const std::string& roomId) {
    const auto onConfirm = [this, roomId] {
        // Goes first, so that the channel is deleted after the return to the main UI and not
        // beneath an open room.
        UIManager::BackToUIMain();
        mParentSystem.Channel.DeleteChatChannelWithCleanup(roomId);
    };
    UIManager::CreateConfirmAlert(Lang::TextOrKey(code), {this, onConfirm});
}

// The id in the reply serves twice: onReply makes sure that the channel exists, and openRoom hands
// the id to OnRoomCreateSuccess. An empty uidList returns before anything is sent, so none of the
// callbacks run.
void ChatNetManager::NetRequestCreateChatRoom(const Uids& uidList, const std::string& roomName,
                                              const std::string& content) {
    if (uidList.empty()) return;
    Uids members = uidList;
    const std::string& ownUid = Me().Uid;
    // Works on a copy and adds the player's own uid only if it is missing, so he isn't listed
    // twice: {"7"} chosen by player "9" becomes {"7", "9"}.
    if (!std::ranges::count(members, ownUid)) members.push_back(ownUid);
    const auto onReply = [this](const SFSObject& reply) {
        mParentSystem.Channel.EnsureGetChannel(EnumChannelType::ChatRoom, reply.EnsureGetUtfString("id"));
    };
    const auto openRoom = [this](const SFSObject& reply) {
        mParentSystem.Channel.OnRoomCreateSuccess(reply.EnsureGetUtfString("id"));
    };
    Command("chat.room.mk")
        .PutUtfString("name", roomName)
        .PutUtfString("msg", content)
        .PutSFSArray("members", members)
        .Waiting()
        // Also after a lost request, which would block all later ones otherwise.
        .AtFirstEnd({this, [this] { mParentSystem.Channel.OnRoomCreateFail(); }})
        .LeadsTo({this, openRoom})
        .Send({this, onReply});
}

// True means that the request was sent, not that the server agreed. With false nothing was sent,
// and the callback won't run.
bool ChatNetManager::NetRequestRoomInviteUsers(const Ref<ChannelModel>& channel, const Uids& users,
                                               Callback<> callback) {
    if (users.empty()) return false;
    // With a maximum of 50, 45 known members and 4 guests make 49 and pass, while 5 guests make 50
    // and are refused. The alert names the full 50.
    const int32_t maxMembers = Tuning().Switch.ItemSwitch.MaxRoomMemberCount;
    // One place stays free: the list may lack the player himself.
    if (std::ssize(channel->MemberUidSet) + std::ssize(users) > maxMembers - 1) {
        UIManager::CreateConfirmAlert(Lang::GetString(105377, maxMembers));  // "A group has at most {0}..."
        return false;
    }
    const std::string id = channel->ChannelID;
    const auto onError = [this, id](const std::string& code) {
        // This one error also costs the player the local channel. After other errors the channel
        // stays and he just sees the message.
        if (code == RemovedFromRoom) return DropRoomAfterAlert(code, id);
        UIManager::CreateConfirmAlert(Lang::TextOrKey(code));
    };
    Command("chat.room.member.invite")
        .PutUtfString("id", id)
        .PutSFSArray("members", users)
        .Waiting()
        .OnError({this, onError})
        .Send({this, callback});
    return true;
}

// Doesn't take the users out of the local member set: what has to follow a successful kick belongs
// in the callback.
void ChatNetManager::NetRequestRoomKickUsers(const std::string& roomId, const Uids& users, Callback<> callback) {
    if (users.empty()) return;
    const auto onError = [this, roomId](const std::string& code) {
        if (code == RemovedFromRoom) return DropRoomAfterAlert(code, roomId);
        ToastError(code);  // his choice stays open
    };
    Command("chat.room.member.kick")
        .PutUtfString("id", roomId)
        .PutSFSArray("members", users)
        .Waiting()
        .OnError({this, onError})
        .Send({this, callback});
}

// Leaves the local channel's name alone, so what has to follow the change belongs in response.
void ChatNetManager::NetRequestModifyRoomName(const std::string& roomId, const std::string& roomName,
                                              Callback<> response) {
    Command("chat.room.name")
        .PutUtfString("id", roomId)
        .PutUtfString("name", roomName)
        .Waiting()
        .Send({this, response});
}

// The local channel goes even if the server answers with an error, and the callback learns through
// its flag which of the two happened. NetRequestRoomQuitMulti differs: it keeps the channels after
// an error.
void ChatNetManager::NetRequestRoomQuit(const std::string& roomId, OnDone callback) {
    const auto leaveRoom = [this, roomId, callback](bool accepted) {
        mParentSystem.Channel.DeleteChatChannelWithCleanup(roomId);
        callback(accepted);
    };
    Command("chat.room.member.quit")
        .PutUtfString("id", roomId)
        .Waiting()
        .OnError({this, [leaveRoom] { leaveRoom(/*accepted=*/false); }})
        .Send({this, [leaveRoom] { leaveRoom(/*accepted=*/true); }});
}

// Drops ids that are unknown or belong to another type of channel, without telling the player. If
// no room is left, he gets a toast and the callback doesn't run.
void ChatNetManager::NetRequestQuitChatRooms(const Uids& channelIds, OnDone callback) {
    Uids rooms;
    for (const std::string& id : channelIds)
        if (const auto room = mParentSystem.Channel.GetChannelInfo(id);
            room && room->ChannelType == EnumChannelType::ChatRoom)
            rooms.push_back(id);
    if (rooms.empty()) return ToastOf("pls_choose_channel_to_del");
    NetRequestRoomQuitMulti(rooms, callback);
}

void ChatNetManager::NetRequestRoomQuitMulti(const Uids& roomIds, OnDone callback) {
    if (roomIds.empty()) return;
    // The ids are captured by value, because the caller's list may be gone when the reply arrives.
    // The rooms are deleted before the callback, which therefore finds them already gone.
    const auto onReply = [this, roomIds, callback] {
        mParentSystem.Channel.DeleteChatChannelListWithCleanup(roomIds);
        callback(true);
    };
    const auto onError = [callback](const std::string& code) {
        ToastError(code);
        callback(false);
    };
    Command("chat.room.member.quitmult")
        .PutSFSArray("roomids", roomIds)
        .Waiting()
        .OnError({this, onError})
        .Send({this, onReply});
}

}  // namespace Chat
