#pragma once
// What players write to each other:
//
//   if (Ptr<ChatSystem> chat = Systems().Chat()) chat->ShowPrivateChatRoom(uid);
//   if (Ref<Chat::ChatContext> alliance = chat->Channel.GetAllianceChannelContext()) alliance->SendSystemMessage(...);
//
// Of its controllers, only the headers for channels and users are included here: include those of the others where you
// use them.

#include "app/KelSystemManager.h"
#include "social/chat/ChannelManager.h"
#include "social/chat/users/ChatUserManager.h"

namespace Mail {
class MailInfoModel;
}

namespace Chat {
class ChatDbProxy;
class ChatNetManager;
class ChatShareCacheController;
class ChatStickyController;
class ChatTestController;
class PlayerChooseListView;
class RestrictionFactory;

struct IMGlobalSwitch {
    int32_t AllianceNotifyColdDownTime = 180;  // seconds; the pauses that count are in ChatRestriction.cpp
    bool AutoTranslateWithGoogle = true;       // translations of what others wrote are offered
    int32_t ChatColdTime() const;
};
struct IMUserSwitch {  // stored, but unused: the chat follows the preference AutoTranslate
    bool IsAutoTranslate() const;
    void SetIsAutoTranslate(bool value);
};
}  // namespace Chat

class ChatSystem : public KelBaseSystem {
public:
    explicit ChatSystem(KelSystemManager& manager);

    Chat::ChatDbProxy& DbProxy;
    Chat::RestrictionFactory& Restriction;
    Chat::ChannelManager& Channel;
    Chat::ChatUserManager& UserManager;
    Chat::ChatNetManager& NetManager;
    Chat::ChatStickyController& Sticky;
    Chat::ChatShareCacheController& ShareCache;
    Chat::ChatTestController& Test;
    Chat::IMGlobalSwitch GlobalSwitch;
    Chat::IMUserSwitch UserSwitch;

    Subject<float> OnKeyBoradOpen;        // the keyboard's height, in points of the window
    Subject<bool> OnKeyBoradClose;        // always true
    Chat::EnumChatTab LastSelectedTab{};  // on which the window opens
    void SetLastOpenChatTab(Chat::EnumChatTab tab);

    // ---- windows ----
    void ShowChatView(Chat::EnumChatTab tab);  // players who have never chosen a name do that first
    void ShowChatPage(const Ref<Chat::ChatContext>& context);
    void ShowPrivateChatRoom(const std::string& uid);
    void ShowChatPageSettingView(const Ref<Chat::ChatContext>& context);
    void ShowChatFrameSelectView();
    Ref<Chat::PlayerChooseListView> ShowCreateChannelView(const std::string& title);

    // ---- questions where to share something ----
    void ProcessWorldMapLocationShare(const std::string& text) { ShowShareCoordinateView(text); }
    void ShowShareCoordinateView(const std::string& text);
    void ShowShareBattleReportView(const Ref<Mail::MailInfoModel>& report);
    void ShowShareVoteView(const std::string& text, const std::string& voteId);
    void ShowShareAnniversaryReportView();

    // ---- messages of features, if the player has such a channel ----
    void SendWorldMessage(const std::string& text, const std::string& dialog, Chat::EnumPostType postType,
                          const std::vector<std::string>& params);
    // `more` is merged into the message's parameters. `dialog` is the key of a text, which everybody reads in their own
    // language.
    void SendAllianceSystemMessage(const std::string& text, Chat::EnumPostType postType, const SFSObject& more = {},
                                   const std::string& dialog = "");
    // Sends a call for help or an invitation, and opens the alliance's chat. False: he has never chosen a name, so he
    // is led to that first, and nothing is sent.
    bool CallAlliance(const std::string& text, Chat::EnumPostType postType, const SFSObject& more = {},
                      const std::string& dialog = "");

    // ---- the history is deleted, and comes back from the server after a login ----
    void TryRefreshChat();
    void DoRefreshChatAndReLoginGame();

    bool OnInitialize(const SFSObject* data) override;
    void ParsePushInitExt(const SFSObject& data);
    void OnAddPushCommandHandler() override;
    void OnAllSystemsInitialized() override;

private:
    void HandlerAllianceIdChanged(const std::string& allianceId);
    bool mIsObservingPlayer = false;
};
