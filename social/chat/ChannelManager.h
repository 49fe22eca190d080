#pragma once
// All channels that the player knows: the standard ones, rooms and private chats.

#include <set>

#include "app/KelBaseSystem.h"
#include "engine/reactive/ReactiveMap.h"
#include "social/chat/ChatContext.h"

namespace Chat {

// Published when any channel came, went or changed what a list shows of it.
struct ChannelDataChangedMessage {};

class ChannelManager : public KelSystemController<ChatSystem> {
public:
    using KelSystemController::KelSystemController;
    using OnContext = Callback<Ref<ChatContext>>;  // called with none if there can't be such a chat

    static constexpr int32_t CHAT_MAX_MSG_COUNT = 1000, CHAT_MAX_CHAT_ROOM_COUNT = 500, CHAT_OLD_CHAT_ROOM_DAYS = 100;

    // Called at every login, and after every automatic reconnect. Existing channels stay.
    void InitChannelMap();

    // ---- the standard channels. Those of an alliance are none while the player is in no alliance ----
    Ref<ChannelModel> WorldChannel, AllianceChannel, AllianceNotifyChannel, AllianceCommentChannel, CrossServerChannel,
        CrossServerLanguageChannel;
    Ref<ChatContext> GetWorldChannelContext() const { return ContextOf(WorldChannel); }
    Ref<ChatContext> GetAllianceChannelContext() const { return ContextOf(AllianceChannel); }
    Ref<ChatContext> GetAllianceNotifyChannelContext() const { return ContextOf(AllianceNotifyChannel); }
    Ref<ChatContext> GetAllianceCommentContext() const { return ContextOf(AllianceCommentChannel); }
    Ref<ChatContext> GetAllianceCommentContext(const std::string& allianceId);  // of any alliance
    Ref<ChatContext> GetCrossServerCommentContext() const { return ContextOf(CrossServerChannel); }
    Ref<ChatContext> GetCrossLanguageCommentContext() const { return ContextOf(CrossServerLanguageChannel); }

    void EnsureStandardChannels();
    Ref<ChannelModel> EnsureStandardChannel(EnumChannelType type);  // none if it needs an alliance, and he has none

    // ---- any channel ----
    Ptr<ChannelModel> GetChannelInfo(const std::string& channelId) const;
    Ref<ChatContext> GetChannelContext(const std::string& channelId) const { return mContexts.Get(channelId); }
    Ref<ChannelModel> EnsureGetChannel(EnumChannelType type, const std::string& channelId);
    RefList<ChannelModel> GetChannelList(const std::set<EnumChannelType>& types) const;  // the latest first
    const ReactiveMap<std::string, Ref<ChatContext>>& Contexts() const { return mContexts; }
    void DeleteChatChannelWithCleanup(const std::string& channelId);  // also deletes its history on the disk
    void DeleteChatChannelListWithCleanup(const std::vector<std::string>& channelIds);
    void DeleteChatChannelWithChannelType(EnumChannelType type);
    void ClearAllChatData();  // the channels stay, without a message. Nobody calls it yet

    // ---- rooms and private chats ----
    Ptr<ChannelModel> GetPrivateChatRoomChannel(const std::string& uid) const;  // none: he has no chat with that player
    void EnsureGetPrivateChatContext(const std::string& playerUid, OnContext callback);
    // Only one at a time: for further requests the callback is never called.
    void CreateChatChannelRoom(const std::vector<std::string>& uids, OnContext callback);
    void OnRoomCreateSuccess(const std::string& roomId);
    void OnRoomCreateFail() { mOnRoomCreated = nullptr; }
    void StartChatWithGM(OnContext callback);  // in the player's language, if a moderator speaks it

    // ---- what is new ----
    ReactiveProperty<int32_t> TotalUnreadCount;  // of rooms and private chats
    void UpdateTotalUnReadCount(int32_t delta);
    void OnUserInfoUpdate(const std::set<std::string>& uids);  // these records have changed
    void NotifyAllChannelContext();
    static void OnAnyChannelDataChanged();

private:
    void OnUnloaded() override;
    Ref<ChatContext> ContextOf(const Ref<ChannelModel>& channel) const;
    void ReadStoredChannels();
    void TrimOldData();
    void Forget(const Ref<ChannelModel>& channel);  // also deletes what is stored of it
    void DoStartChatWithGM(OnContext callback);     // once the moderators' languages are known
    void RequestRoom(const std::vector<std::string>& uids, const std::string& name, OnContext callback);

    ReactiveMap<std::string, Ref<ChatContext>> mContexts;  // by the channel's id
    OnContext mOnRoomCreated;                              // set while a room is being made
    std::vector<std::string> mModLanguages;                // which the moderators speak; empty: not known yet
};

}  // namespace Chat
