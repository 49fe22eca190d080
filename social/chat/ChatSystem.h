#pragma once
// What players write to each other.

#include "app/KelBaseSystem.h"
#include "engine/core/Unbuilt.h"
#include "engine/reactive/ReactiveProperty.h"
#include "engine/reactive/Subject.h"
#include "social/chat/ChatContext.h"

class PlayerModel;

namespace Mail {
class MailInfoModel;
}

namespace Chat {

enum class EnumChatTab { World = 0, Alliance = 1, GroupChat = 2, Server = 3, Language = 4 };
struct ChannelModel : Counted {
    ReactiveProperty<int32_t> ListenedUnreadCount;
};
class IMUserInfo : public Counted {
public:
    static Ref<IMUserInfo> FromSearchResult(const SFSObject& player) {
        Unbuilt();
        return nullptr;
    }
};
}  // namespace Chat

class ChatSystem : public KelBaseSystem {
public:
    using KelBaseSystem::KelBaseSystem;

    struct {
        void NotifyAllChannelContext() { Unbuilt(); }
        ReactiveProperty<int32_t> TotalUnreadCount;
        Ref<Chat::ChatContext> GetWorldChannelContext() const { return Unbuilt(); }
        Ref<Chat::ChatContext> GetAllianceChannelContext() const { return Unbuilt(); }
        Ref<Chat::ChannelModel> AllianceNotifyChannel;
        Ref<Chat::ChatContext> GetAllianceNotifyChannelContext() const { return Unbuilt(); }
        // The comment board of any alliance; its channel is made when there is none.
        Ref<Chat::ChatContext> GetAllianceCommentContext(const std::string& allianceId) { return Unbuilt(); }
    } Channel;
    struct {
        void TryUpdatePlayer(const PlayerModel& player) { Unbuilt(); }
        void refreshCurrentPlayerAllianceInfo() { Unbuilt(); }
        ReactiveProperty<bool> AllianceSignInToday;  // of the CurrentUser
    } UserManager;

    void ProcessWorldMapLocationShare(const std::string& text) { Unbuilt(); }
    void ShowShareBattleReportView(const Ref<Mail::MailInfoModel>& report) { Unbuilt(); }
    void ShowPrivateChatRoom(const std::string& uid) { Unbuilt(); }
    void ShowChatPage(const Ref<Chat::ChatContext>& context) { Unbuilt(); }
    // NetRequestSendMsg of a new message of the world's channel, if there is one.
    void SendWorldMessage(const std::string& text, const std::string& dialog, int32_t postType,
                          const std::vector<std::string>& params) {
        Unbuilt();
    }
    void ShowChatView(Chat::EnumChatTab tab) { Unbuilt(); }
    // SendSystemMessage of the alliance's channel, if there is one; the object joins its message array.
    void SendAllianceSystemMessage(const std::string& text, int32_t postType, const SFSObject& more) { Unbuilt(); }
    Subject<float> OnKeyboardOpened;  // the room it takes, in points of the window
    Subject<bool> OnKeyboardClosed;
    Chat::EnumChatTab LastSelectedTab{};
};
