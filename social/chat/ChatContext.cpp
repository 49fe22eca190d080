/*
 * Turns what the player does in a channel into changes of its ChannelModel and requests to the
 * server. A new message goes into the channel as a local copy, gets the fields that its kind
 * needs, and then passes through Send, which picks the request and notifies the handlers. Older
 * messages are sought on the disk first and on the server after that. The alliance board replaces
 * the server part with numbered pages, the cross channel with a fetch on each visit.
 */
#include "social/chat/ChatContext.h"

#include "social/chat/ChatRestriction.h"
#include "social/chat/ChatShareCacheController.h"
#include "social/chat/ChatSystem.h"
#include "social/chat/line/ChatNetManager.h"
#include "social/chat/messages/ChatText.h"

namespace Chat {

ChatContext::ChatContext(ChatSystem& system, const Ref<ChannelModel>& channel)
    : Channel(channel),
      mSystem(system),
      mSendRestriction(system.Restriction.EnsureGetRestrictionByChannelType(channel->ChannelType)) {}

// The handlers run first, and then the channel is marked as read only if one is registered. With
// no page listening, new messages stay unread.
void ChatContext::NotifyHandler() {
    mHandlers.OnNext();
    if (mHandlers.HasObservers()) Channel->MarkAsRead();
}

void ChatContext::EnterContext() { Channel->MarkAsRead(); }

// ---- sending ----

Ref<IMMsgItem> ChatContext::AddLocalCopy(const std::string& msg, EnumPostType postType) {
    Ref<IMMsgItem> message = Channel->CreateMsgItemWithSendMsg(msg, postType);
    Channel->AddLocalCopy(message);
    return message;
}

void ChatContext::Send(const Ref<IMMsgItem>& message) {
    // Tests whether a choice was made, not which one: an announcement paid with gold holds false
    // here and still goes out as a notice. Only an unset value means a plain message.
    if (message->HornUsesItem)
        mSystem.NetManager.NetRequestSendNotice(Channel, message, *message->HornUsesItem);
    else
        mSystem.NetManager.NetRequestSendMsg(Channel, message);
    NotifyHandler();
}

bool ChatContext::SendMessage(const std::string& msg, SendType sendType) {
    if (msg.empty() || !mSendRestriction->CanSend(msg)) return false;
    const Ref<IMMsgItem> message = AddLocalCopy(msg, POST_TYPE_COUNTRY);
    message->SendType = sendType;
    Send(message);
    return true;
}

bool ChatContext::SendRadio(const std::string& msg, bool useItem) {
    if (msg.empty() || !RestrictionFactory::CheckRadio()) return false;
    const Ref<IMMsgItem> message = AddLocalCopy(msg, POST_TYPE_COUNTRY);
    // Has to be set before Send, which would otherwise take the message for a plain one.
    message->HornUsesItem = useItem;
    Send(message);
    return true;
}

bool ChatContext::SendSystemMessage(const std::string& msg, const std::string& dialog, EnumPostType postType,
                                    const MsgExtras& extras) {
    if (msg.empty()) return false;
    const Ref<IMMsgItem> message = AddLocalCopy(msg, postType);
    message->Dialog = dialog;
    message->Extras = extras;
    Send(message);
    return true;
}

bool ChatContext::SendShare(ShareReportMessage& share) {
    if (!mSendRestriction->CanSend(share.Message) || share.IsSend) return false;
    const Ref<IMMsgItem> message = AddLocalCopy(share.Message, share.Post);
    message->AttachmentId = share.AttachmentId();
    message->Dialog = share.DialogString;
    message->Extras = share.Extras();
    // Marks the caller's own object, so a second call with the same share returns false.
    share.IsSend = true;
    Send(message);
    return true;
}

bool ChatContext::Resend(const Ref<IMMsgItem>& msg) {
    if (!msg || msg->SendState != IM_SEND_FAILED) return false;
    // Leaving the failed state at once makes a second call return false until this attempt has
    // failed too.
    msg->SendState = IM_SENDING;
    msg->HornUsesItem.reset();  // as plain text: the announcement may have succeeded, and was paid for
    // A day takes one greeting, and he may have sent another one since.
    if (mSystem.UserManager.CurrentUser->AllianceSignInToday.Value()) msg->SendType = SendType::Text;
    Send(msg);
    return true;
}

// ---- older messages ----

bool ChatContext::PullHistoryMsg() {
    // When the disk has nothing that continues the list, true means only that a request is on its
    // way; the handlers are then called later, by the answer.
    if (!Channel->MergePageFromDb()) return HaveMoreDataOnServer() && RequestMsgFromNet();
    NotifyHandler();
    return true;
}

void AllianceCommentsContext::EnterContext() {
    ChatContext::EnterContext();
    // On the first visit mNextPage is 1, and the request below fetches that page anyway. If it is
    // 3 by now, this visit asks for pages 1 and 3.
    if (mNextPage > 1) RequestPage(1);  // what was written since his last visit: no push tells of it
    RequestMsgFromNet();
}

bool AllianceCommentsContext::RequestPage(int32_t page) {
    const std::string allianceId = IMUtils::GetOriginalAllianceIdByCommentChannelId(Channel->ChannelID);
    if (allianceId.empty()) return false;
    // Keeps the page that was asked for. If page 2 is requested twice, the first answer moves
    // mNextPage to 3 and the second no longer matches, so page 3 isn't skipped.
    const auto onPage = [this, page](bool hasMore) {
        if (page == mNextPage) {  // not the newest page, loaded again
            mHasMore = hasMore;
            ++mNextPage;
        }
        NotifyHandler();
    };
    mSystem.NetManager.NetRequestGetAllianceComments(allianceId, page, {this, onPage});
    return true;
}

void CrossServerChatContext::EnterContext() {
    ChatContext::EnterContext();
    RequestMsgFromNet();
}

bool CrossServerChatContext::RequestMsgFromNet() {
    mSystem.NetManager.GetCrossChatMsg(Channel);
    return true;
}

// ---- rooms and players ----

void ChatContext::ChangeRoomName(const std::string& roomName) {
    if (roomName.empty() || roomName == Channel->ChannelName) return;
    // The handlers get the name that the channel holds when the answer comes, not the text that
    // was asked for.
    mSystem.NetManager.NetRequestModifyRoomName(Channel->ChannelID, roomName,
                                                {this, [this] { OnChannelNameChanged.OnNext(Channel->ChannelName); }});
}

void ChatContext::QuitChatRoom(Callback<bool> callback) {
    mSystem.NetManager.NetRequestRoomQuit(Channel->ChannelID, callback);
}

void ChatContext::BlockUser(const std::string& uid) { mSystem.NetManager.NetRequestBlockUser(uid); }
void ChatContext::UnBlockUser(const std::string& uid) { mSystem.NetManager.NetRequestUnBlockUser(uid); }
void ChatContext::BanUser(const std::string& uid) { mSystem.NetManager.NetRequestBanUser(uid); }
void ChatContext::UnBanUser(const std::string& uid) { mSystem.NetManager.NetRequestUnBanUser(uid); }

}  // namespace Chat
