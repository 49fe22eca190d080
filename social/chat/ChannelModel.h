#pragma once
// A channel: its messages, who is in it, and how much of it the player has read. Views follow it by its ChatContext.
//
// The server numbers a channel's messages. MsgList holds the newest ones without a gap. Older ones come from the
// history on the disk while that continues without a gap, and otherwise from the server. A message that the player
// sends is added at the end at once, as a local copy, until the server's copy arrives.

#include <set>

#include "social/chat/ChatTables.h"

class ChatSystem;

namespace Chat {

struct IMMsgItem;
struct MsgExtras;
using MsgItems = RefList<IMMsgItem>;

class ChannelModel : public ChannelTable {
public:
    explicit ChannelModel(ChatSystem& system) : mSystem(system) {}

    MsgItems MsgList;         // the oldest first
    MsgItems SendingMsgList;  // the local copies among them
    std::set<std::string> MemberUidSet;
    ReactiveProperty<std::string> ContentsString;  // a room's newest message, for lists
    std::string TimeString;                        // when that message came
    bool IsShouldBeClean = false;                  // the player is no member any more

    // ---- incoming messages ----
    void HandleMessage(MsgItems batch);  // as the server sent them
    // Called before HandleMessage with the range of numbers in the batch, including messages that aren't shown. If the
    // batch doesn't continue the list, the list begins anew.
    void NoteArrivedNumbers(int32_t lowestSeqId, int32_t highestSeqId);
    void MergeMsgArray(MsgItems batch);
    void HandleTranslateMsg(int32_t sequenceId, const std::string& text);
    void OnTranslationEnd(int32_t sequenceId);  // it has arrived or failed: he may ask again
    int32_t GetMinSequenceId() const;           // -1: none is held
    int32_t GetMaxSequenceId() const;           // 0: none
    // Nobody calls these two yet. If fewer messages are held than asked for, they come in the order of MsgList, else
    // the newest first.
    MsgItems GetLatestMsgFromCache(size_t count) const;
    int64_t GetMaxNotNewMsgCreateTime() const;  // 0: all that are held are new

    // ---- older messages ----
    Ref<IMMsgItem> GetLatestOneMsgFromDb() const;
    void EnsureLoadLatestMessages();
    bool MergePageFromDb();    // false: the history doesn't go on
    bool RequestMsgFromNet();  // false: there is nothing older
    void OnNoHistory();        // the server had none after all
    bool HaveMoreDataOnServer() const { return mKnownFrom > 1; }

    // ---- sending ----
    Ref<IMMsgItem> CreateMsgItemWithSendMsg(const std::string& text, EnumPostType postType) const;
    void AddLocalCopy(const Ref<IMMsgItem>& message);
    void RemoveMessage(const Ref<IMMsgItem>& message);

    // ---- reading ----
    int32_t UnreadCount() const { return ListenedUnreadCount.Value(); }
    void SetUnreadCount(int32_t count);
    void MarkAsRead();
    void UpdateUnReadCount();
    bool CountsInTotal() const;

    // ---- rooms; one with a single other player is a private chat ----
    void AddMemberUid(const std::string& uid) { MemberUidSet.insert(uid); }
    void RemoveMemberUid(const std::string& uid) { MemberUidSet.erase(uid); }
    void UpdateMemberList();  // from the stored text
    bool IsChatPrivate() const;
    bool IsChatPrivateWith(const std::string& uid) const;
    std::string GetPrivateChatUid() const;  // empty: it is none
    std::string GetPrivateChatName() const;
    void SetChannelNameByMemberCount(const std::string& roomName);
    void SetName(const std::string& name);            // also renames its open page, and its row in the list
    void CheckChannelCreateTime(int32_t createTime);  // a later one: it was made anew, and begins empty

    bool IsValidChannel() const;  // it still belongs to the player
    void SaveToDb();
    void UpdateWithUserInfo(const std::set<std::string>& uids);  // the records of these players have changed
    void PersonalDecoChanged();  // the player wears another bubble or frame; nobody calls it yet
    void ClearMessages();        // the local copies stay
    void NotifyOthersWhenDataChanged();

private:
    bool HasNumberedMessages() const;  // without gaps
    void Insert(const Ref<IMMsgItem>& message);
    void KeepUnbrokenRun(MsgItems& newestFirst);         // those that continue the list downwards without a gap
    void SyncSendingWithReceive(const MsgItems& batch);  // each replaces the local copy of itself, if there is one
    void RemoveDuplicateMsg(MsgItems& batch) const;
    void UpdateChannelProperty(const IMMsgItem& newest);

    ChatSystem& mSystem;
    int32_t mKnownFrom = 0, mKnownTo = 0;  // the range of numbers that the list covers, shown or not; 0: none
    bool mBeganAnew = false;               // the list, with the batch that is being handled
};

}  // namespace Chat
