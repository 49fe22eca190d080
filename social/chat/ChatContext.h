#pragma once
// A channel as views and features use it: they send messages, load older ones, and are notified of changes.
//
//   context->SendMessage(text);                                     false: refused, and the player was told why
//   mListening = context->RegisterMsgHandler({this, &ChatPageView::OnMessageDataUpdate});     reads MsgList()

#include "engine/reactive/Subject.h"
#include "social/chat/ChannelModel.h"
#include "social/chat/messages/IMMsgItem.h"

namespace Chat {

class IMessageSendRestriction;
struct ShareReportMessage;

class ChatContext : public Counted {
public:
    ChatContext(ChatSystem& system, const Ref<ChannelModel>& channel);

    const Ref<ChannelModel> Channel;
    const MsgItems& MsgList() const { return Channel->MsgList; }  // the oldest first
    Disposable RegisterMsgHandler(const Callback<>& onMessageDataUpdate) {
        return mHandlers.Subscribe(onMessageDataUpdate);
    }
    void NotifyHandler();         // while a handler is registered, new messages count as read
    virtual void EnterContext();  // the player opens it

    // ---- sending; a message stands in the list at once ----
    bool SendMessage(const std::string& msg, SendType sendType = SendType::Text);
    bool SendRadio(const std::string& msg, bool useItem);  // an announcement to all, for an item or gold
    // A line that the game writes in the player's name: no restriction applies. `dialog` is the key of its text. For
    // `extras`, a list with the text's parameters is enough.
    bool SendSystemMessage(const std::string& msg, const std::string& dialog, EnumPostType postType,
                           const MsgExtras& extras = {});
    bool SendShare(ShareReportMessage& share);  // a report, a vote; each once
    bool Resend(const Ref<IMMsgItem>& msg);     // one that has failed, with all that it carried

    // ---- older messages ----
    // Loads older messages, at once or from the server. The handlers are called in either case. False: there are none.
    bool PullHistoryMsg();
    virtual bool HaveMoreDataOnServer() const { return Channel->HaveMoreDataOnServer(); }
    virtual bool RequestMsgFromNet() { return Channel->RequestMsgFromNet(); }

    // ---- rooms and players ----
    Subject<std::string> OnChannelNameChanged;
    void ChangeRoomName(const std::string& roomName);
    void QuitChatRoom(Callback<bool> callback);
    void BlockUser(const std::string& uid);
    void UnBlockUser(const std::string& uid);
    // Nobody calls these two yet.
    void BanUser(const std::string& uid);
    void UnBanUser(const std::string& uid);

protected:
    ChatSystem& mSystem;

private:
    Ref<IMMsgItem> AddLocalCopy(const std::string& msg, EnumPostType postType);
    void Send(const Ref<IMMsgItem>& message);

    Ref<IMessageSendRestriction> mSendRestriction;
    Subject<> mHandlers;
};

// The board on which players write to an alliance. Each visit and each pull brings its next older page, and a later
// visit also the newest one again.
class AllianceCommentsContext : public ChatContext {
public:
    using ChatContext::ChatContext;
    void EnterContext() override;
    bool HaveMoreDataOnServer() const override { return mHasMore; }
    bool RequestMsgFromNet() override { return RequestPage(mNextPage); }

private:
    bool RequestPage(int32_t page);

    int32_t mNextPage = 1;  // the next one to ask for; 1 has the newest comments
    bool mHasMore = true;
};

// A cross channel: each visit brings its newest messages. Only the disk has older ones.
class CrossServerChatContext : public ChatContext {
public:
    using ChatContext::ChatContext;
    void EnterContext() override;
    bool HaveMoreDataOnServer() const override { return false; }
    bool RequestMsgFromNet() override;
};

}  // namespace Chat
