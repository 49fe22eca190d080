#pragma once
// What the player shares: it is sent at once, or waits for the group that he opens next. Also keeps a text for the
// input of the next page.

#include "app/KelBaseSystem.h"
#include "social/chat/messages/IMMsgItem.h"

class ChatSystem;

namespace Mail {
class MailInfoModel;
}

namespace Chat {

class ChatContext;

struct ShareReportMessage : Counted {
    std::string Message;  // its text, in the player's language
    EnumPostType Post{};
    EnumChannelType To{};                                    // the kind of channel that he has chosen
    std::vector<std::string> MsgArray;                       // what the text names, or the vote's id
    std::string DialogString;                                // the text's key, or the text itself
    std::string ReportMailUid, ReportLanguage, SwitchItems;  // only for reports
    bool IsSend = false;                                     // it has been sent, and can't be sent again

    std::string AttachmentId() const;
    MsgExtras Extras() const;
};

class ChatShareCacheController : public KelSystemController<ChatSystem> {
public:
    using KelSystemController::KelSystemController;

    // ---- sharing: what he shares replaces what still waits ----
    void SendShareReport(EnumChannelType channelType, const Ref<Mail::MailInfoModel>& mail);  // a battle's or a scout's
    void SendShareVote(EnumChannelType channelType, const std::string& text, const std::string& voteId);
    void SendShareAnniversaryReport(EnumChannelType channelType);
    // Called when a page opens a channel. False if nothing waits for this kind of channel, or a restriction refuses it.
    bool TrySendCachedShare(const Ref<ChatContext>& context);

    // ---- the next page's input ----
    void SetNextChatDefaultText(std::string text) { mDraft = std::move(text); }
    std::string GetChatDefaultText() { return std::exchange(mDraft, {}); }  // only once: it is forgotten then
    void ClearAll();

private:
    void Route(EnumChannelType channelType, const Ref<ShareReportMessage>& share);

    std::string mDraft;
    Ref<ShareReportMessage> mWaitingShare;
};

}  // namespace Chat
