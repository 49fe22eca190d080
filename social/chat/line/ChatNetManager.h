#pragma once
// The chat's requests to the game server, and the handling of its replies and pushes.

#include <set>

#include "app/KelBaseSystem.h"
#include "social/chat/messages/IMMsgItem.h"

class AllianceMemberListData;
class ChatSystem;
class Command;

namespace Chat {

class ChannelModel;
class ChatNetManager : public KelSystemController<ChatSystem> {
public:
    using KelSystemController::KelSystemController;
    using Uids = std::vector<std::string>;
    using OnDone = Callback<bool>;

    // ---- sending ----
    void NetRequestSendMsg(const Ref<ChannelModel>& channel, const Ref<IMMsgItem>& msg);
    void NetRequestSendNotice(const Ref<ChannelModel>& channel, const Ref<IMMsgItem>& msg, bool useItem);

    // ---- new and older messages ----
    void NetRequestLatestChannelMessages();
    void NetRequestGetNewChatRoomMsg();  // since the last time
    // The messages behind sequenceIdFrom, up to and with sequenceIdTo.
    void NetRequestGetHistoryChatMsg(const Ref<ChannelModel>& channel, int32_t sequenceIdFrom, int32_t sequenceIdTo);
    // onPage gets false if the page was empty, so that there are no older comments.
    void NetRequestGetAllianceComments(const std::string& allianceId, int32_t page, Callback<bool> onPage);
    void GetCrossChatMsg(const Ref<ChannelModel>& channel);  // the newest messages replace those of a cross channel

    // ---- players ----
    void NetRequestGetMultiUserInfo(const Uids& uids);
    // False: the player is in no alliance.
    bool NetRequestGetAllianceMemberList(Callback<Ref<AllianceMemberListData>> onResponse, bool skipMe);
    void NetRequestBlockUser(const std::string& uid);
    void NetRequestUnBlockUser(const std::string& uid);
    // Without a player's uid, it blocks the comments of the whole alliance.
    void NetRequestBlockUserAllianceComment(const std::string& playerUid, const std::string& allianceId = "");
    int32_t BanTime = 0;  // seconds, to be set before a ban; below 0: an hour. Nobody sets it yet, and 0 ends at once
    void NetRequestBanUser(const std::string& uid);
    void NetRequestUnBanUser(const std::string& uid);
    void NetRequestPlayerHead(const std::string& uid);  // reports this player's picture
    void NetReportChatMsg(const std::string& channelId, int32_t sequenceId, const std::string& msg,
                          EnumChannelType type, const std::string& uid);
    void NetReportNickName(const std::string& uid, const std::string& nickname);
    void NetRequestMODLanguageList(Callback<std::vector<std::string>> callback);
    void NetRequestGmInfo(const std::string& language, Callback<std::string> gmUidCallback);  // empty: there is none

    // ---- rooms (ChatRoomRequests.cpp) ----
    void NetRequestCreateChatRoom(const Uids& uidList, const std::string& roomName, const std::string& content);
    // False: nothing is sent, as nobody was chosen or the room would get too many members.
    bool NetRequestRoomInviteUsers(const Ref<ChannelModel>& channel, const Uids& users, Callback<> callback);
    void NetRequestRoomKickUsers(const std::string& roomId, const Uids& users, Callback<> callback);
    void NetRequestModifyRoomName(const std::string& roomId, const std::string& roomName, Callback<> response);
    void NetRequestRoomQuit(const std::string& roomId, OnDone callback);
    void NetRequestRoomQuitMulti(const Uids& roomIds, OnDone callback);
    void NetRequestQuitChatRooms(const Uids& channelIds, OnDone callback);  // ignores ids of other channels

    // ---- translations ----
    void NetRequestTranslateMsg(const std::string& channelId, int32_t sequenceId, const std::string& msg);
    // A comment on a vote; the reply names it by the same number.
    void NetRequestTranslateVoteMsg(int32_t sequenceId, const std::string& msg, Callback<SFSObject> callback,
                                    Callback<> atTheEnd);

    // ---- incoming data (ChatReceiver.cpp) ----
    void ReceiveChatPush(const SFSObject& data);
    void ReceiveChatRoomMessage(const SFSObject& data);
    void SynchronizeRooms(const SFSObject& data);  // all rooms that have new messages, with these

private:
    using Objects = std::vector<SFSObject>;
    static constexpr const char *RemovedFromRoom = "CE0001", *NoSuchRoom = "RNE0001";  // error codes

    void SendToRoom(const Ref<ChannelModel>& room, const Ref<IMMsgItem>& msg);
    void SendComment(const Ref<ChannelModel>& channel, const Ref<IMMsgItem>& msg);
    void SendThenWatch(Command& command, const Ref<ChannelModel>& channel, const Ref<IMMsgItem>& msg);
    void DropRoomAfterAlert(const std::string& code, const std::string& roomId);

    Ref<ChannelModel> ChannelFor(EnumChannelType type, const std::string& id);
    Ref<IMMsgItem> ReadMessage(const ChannelModel& channel, const SFSObject& data);
    void UpdateSenderRecord(IMMsgItem& item);
    void HandleMessages(const Ref<ChannelModel>& channel, const Objects& messages);
    // areNews: they were pushed as they happened, so that the players' names in them are the latest.
    void HandleRoomMessages(const std::string& roomId, const Objects& messages, bool areNews);
    void HandleRoomEvent(ChannelModel& room, const SFSObject& message, bool isNews);
    void SynchronizeRoomChannel(const SFSObject& entry);
    void OnLatestMessages(const SFSObject& reply, const std::string& askedAlliance);
    void RenewAllianceChannels(const std::set<EnumChannelType>& listedTypes);
    void OnUserProfiles(const SFSObject& reply);
};

}  // namespace Chat
