/*
 * Creates the chat's controllers and ties them to the session: it prepares user, database and
 * channels, routes the server's pushes to the net manager, asks for new messages and follows the
 * player's alliance. The methods for windows mostly open a view; those for sharing first ask for a
 * channel and then hand the choice to ShareCache. Messages of features go straight to the context
 * of the world's or the alliance's channel, and are dropped if there is none. A refresh deletes
 * the stored history and logs in again.
 */
#include "social/chat/ChatSystem.h"

#include "app/localization/Lang.h"
#include "engine/core/Log.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "login/LoginSystem.h"
#include "login/session/SessionSystem.h"
#include "net/NetSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/models/PlayerModel.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "social/chat/ChatRestriction.h"
#include "social/chat/ChatShareCacheController.h"
#include "social/chat/ChatStickyController.h"
#include "social/chat/ChatTestController.h"
#include "social/chat/line/ChatNetManager.h"
#include "social/chat/messages/ChatDbProxy.h"
#include "social/chat/views/ChatFrameSelectView.h"
#include "social/chat/views/ChatPageFragment.h"
#include "social/chat/views/ChatPageSettingView.h"
#include "social/chat/views/ChatShareView.h"
#include "social/chat/views/ChatView.h"
#include "social/chat/views/PlayerChooseListView.h"
#include "social/mail/MailInfoModel.h"
#include "ui/core/UIManager.h"

using namespace Chat;

int32_t IMGlobalSwitch::ChatColdTime() const { return Tuning().Switch.ItemSwitch.ChatColdTime; }

namespace {

constexpr const char* autoTranslateKey = "Chat_Automatic_Translation";

// Whoever writes must have chosen a name: if he hasn't, this opens the page for it. Accounts from before 2.17.0 may
// keep the name that the game has given them.
bool CheckHasChosenName() {
    const bool isNameless = !Me().IsModifyNickName && User().CheckRegVersion("2.17.0");
    if (isNameless) ChangeNameJumper().Goto();
    return !isNameless;
}

}  // namespace

bool IMUserSwitch::IsAutoTranslate() const { return UserDefaultSecured::GetBoolForKey(autoTranslateKey); }
void IMUserSwitch::SetIsAutoTranslate(bool value) {
    UserDefaultSecured::SetBoolForKey(autoTranslateKey, value);
    UserDefaultSecured::Flush();
}

// Loaded in this order, as each uses those before it; unloaded the other way round.
ChatSystem::ChatSystem(KelSystemManager& manager)
    : KelBaseSystem(manager),
      DbProxy(*AddController<ChatDbProxy>(this)),
      Restriction(*AddController<RestrictionFactory>(this)),
      Channel(*AddController<ChannelManager>(this)),
      UserManager(*AddController<ChatUserManager>(this)),
      NetManager(*AddController<ChatNetManager>(this)),
      Sticky(*AddController<ChatStickyController>(this)),
      ShareCache(*AddController<ChatShareCacheController>(this)),
      Test(*AddController<ChatTestController>(this)) {}

// ---- each session, and after every automatic reconnect ----

bool ChatSystem::OnInitialize(const SFSObject* data) {
    // Comes first, as CurrentUser is used below without a check.
    UserManager.SetPlayerInfo();
    DbProxy.InitializeDatabase();
    Channel.InitChannelMap();
    if (data && data->ContainsKey("noticeBanTime"))
        UserManager.CurrentUser->NoticeBanTime = data->EnsureGetLong("noticeBanTime") / 1000;
    // The flag turns true only at the end of the first OnAllSystemsInitialized, so this still runs
    // at the first start.
    if (!mIsObservingPlayer)  // after an automatic reconnect his choice stays
        LastSelectedTab = Me().IsInAlliance() ? EnumChatTab::Alliance : EnumChatTab::World;
    return true;
}

void ChatSystem::ParsePushInitExt(const SFSObject& data) {
    data.Take("al_check_in", UserManager.CurrentUser->AllianceSignInToday);
}

void ChatSystem::OnAddPushCommandHandler() {
    SFSClientAgent& sfs = Systems().Net()->SFS();
    // These three share one handler. Each registration is tied to Disposables, and so ends with
    // it.
    for (const char* push : {"push.chat", "push.chat.global", "push.chat.language"})
        sfs.AddPushCommandHandler(push, {&NetManager, &ChatNetManager::ReceiveChatPush}).AddTo(Disposables());
    sfs.AddPushCommandHandler("push.chat.room.msg", {&NetManager, &ChatNetManager::ReceiveChatRoomMessage})
        .AddTo(Disposables());
    sfs.AddPushCommandHandler("push.chat.rooms", {&NetManager, &ChatNetManager::SynchronizeRooms}).AddTo(Disposables());
    // Looks up CurrentUser when the day changes instead of capturing it, so the value is reset on
    // whichever user object is current then.
    const auto onNewDay = [this] { UserManager.CurrentUser->AllianceSignInToday.SetValue(false); };
    User().Tomorrow.ObserveChange().Subscribe({this, onNewDay}).AddTo(Disposables());
    // Nothing to do: the player hears of a ban when he writes.
    for (const char* push : {"push.chat.ban", "push.chat.ban.gm"})
        sfs.AddPushCommandHandler(push, [](const SFSObject&) {}).AddTo(Disposables());
}

void ChatSystem::OnAllSystemsInitialized() {
    NetManager.NetRequestLatestChannelMessages();
    NetManager.NetRequestGetNewChatRoomMsg();
    // Either channel can be null, and the configuration can still lock it; such a channel is
    // passed over.
    for (const Ref<ChannelModel>& cross : {Channel.CrossServerChannel, Channel.CrossServerLanguageChannel})
        if (cross && Tuning().ChatCrossModel.ChannelIsUnlock(cross->ChannelType)) NetManager.GetCrossChatMsg(cross);
    // The exchange returns the old value: false the first time, which lets the subscriptions below
    // be made, and true afterwards. Without it, every reconnect would add another pair, and one
    // change of alliance would be handled several times. The requests above are meant to run each
    // time.
    if (std::exchange(mIsObservingPlayer, true)) return;
    Me().AllianceId.Subscribe({this, &ChatSystem::HandlerAllianceIdChanged}).AddTo(Disposables());
    Me().BattleOfficerId.Subscribe({this, [this] { Channel.NotifyAllChannelContext(); }}).AddTo(Disposables());
}

void ChatSystem::HandlerAllianceIdChanged(const std::string& allianceId) {
    // Lives until the method returns, by the early return as well, so both branches do their work
    // on the history within one batch.
    const ChatDbProxy::Batch writing(DbProxy);
    if (!allianceId.empty()) {
        // Must be worked out before EnsureStandardChannels, which may bring in the new channel and
        // so hide the difference. With a channel "a1" and the id "a2" he has joined, and messages
        // are fetched; with "a1" again, only his alliance's data is refreshed.
        const bool hasJoined = !Channel.AllianceChannel || Channel.AllianceChannel->ChannelID != allianceId;
        Channel.EnsureStandardChannels();
        if (hasJoined) NetManager.NetRequestLatestChannelMessages();
        return UserManager.refreshCurrentPlayerAllianceInfo();
    }
    using enum EnumChannelType;
    // An empty id means that he is in no alliance: its three kinds of channel go, then what is
    // kept about its users.
    for (EnumChannelType type : {Alliance, AllianceNotify, AllianceComments})
        Channel.DeleteChatChannelWithChannelType(type);
    UserManager.DeleteAllianceData();
}

// ---- windows ----

void ChatSystem::SetLastOpenChatTab(EnumChatTab tab) {
    // Other values are ignored and the earlier tab stays. The group tab lies within the range, so
    // it has to be excluded by name.
    if (tab >= EnumChatTab::World && tab <= EnumChatTab::Language && tab != EnumChatTab::GroupChat)
        LastSelectedTab = tab;
}

void ChatSystem::ShowChatView(EnumChatTab tab) {
    if (CheckHasChosenName()) ChatView::Open(tab);
}

void ChatSystem::ShowChatPage(const Ref<ChatContext>& context) { ChatPageView::Open(context); }
void ChatSystem::ShowChatPageSettingView(const Ref<ChatContext>& context) { ChatPageSettingView::Open(context); }
void ChatSystem::ShowChatFrameSelectView() { ChatFrameSelectView::Open(); }

Ref<PlayerChooseListView> ChatSystem::ShowCreateChannelView(const std::string& title) {
    const Ref<PlayerChooseListView> picker = PlayerChooseListView::Open();
    picker->InitAllianceMemberChooseView(title, PlayerChooseListView::EnumTabType::All, {});
    return picker;
}

void ChatSystem::ShowPrivateChatRoom(const std::string& uid) {
    if (uid.empty()) return Log::Error("a private chat with nobody was asked for");
    const auto onContext = [this](const Ref<ChatContext>& context) {
        // The context arrives through a callback and can be null; then no page opens.
        if (context) ShowChatPage(context);
    };
    Channel.EnsureGetPrivateChatContext(uid, {this, onContext});
}

// ---- sharing ----

// Only puts the text into the input of the page that opens: he sends it himself.
void ChatSystem::ShowShareCoordinateView(const std::string& text) {
    // The text is captured by value, because the view calls back after this method has returned.
    // The chosen channel doesn't matter here: the draft goes to whichever page asks for it next.
    if (!text.empty()) ChatShareView::Open([this, text](EnumChannelType) { ShareCache.SetNextChatDefaultText(text); });
}

void ChatSystem::ShowShareBattleReportView(const Ref<Mail::MailInfoModel>& report) {
    if (report)
        ChatShareView::Open([=, this](EnumChannelType channel) { ShareCache.SendShareReport(channel, report); });
}

void ChatSystem::ShowShareVoteView(const std::string& text, const std::string& voteId) {
    if (text.empty() || voteId.empty()) return;
    ChatShareView::Open([=, this](EnumChannelType channel) {
        // Stands inside the callback, so the windows close only once he has chosen; if he doesn't
        // choose, he stays where he was.
        UIManager::BackToUIMain();
        ShareCache.SendShareVote(channel, text, voteId);
    });
}

void ChatSystem::ShowShareAnniversaryReportView() {
    const auto share = [this](EnumChannelType channel) {
        UIManager::BackToUIMain();
        ShareCache.SendShareAnniversaryReport(channel);
    };
    // The world isn't offered for this report.
    ChatShareView::Open(share, /*withWorld=*/false);
}

// ---- messages of features ----

void ChatSystem::SendWorldMessage(const std::string& text, const std::string& dialog, EnumPostType postType,
                                  const std::vector<std::string>& params) {
    if (const Ref<ChatContext> world = Channel.GetWorldChannelContext())
        world->SendSystemMessage(text, dialog, postType, params);
}

void ChatSystem::SendAllianceSystemMessage(const std::string& text, EnumPostType postType, const SFSObject& more,
                                           const std::string& dialog) {
    MsgExtras extras;
    // MsgArr is created only when there is something to put in: without `more`, the message
    // carries no parameters, instead of an array with an empty object.
    if (more.Size() > 0) extras.MsgArr.emplace().AddSFSObject(more);
    if (const Ref<ChatContext> alliance = Channel.GetAllianceChannelContext())
        alliance->SendSystemMessage(text, dialog, postType, extras);
}

bool ChatSystem::CallAlliance(const std::string& text, EnumPostType postType, const SFSObject& more,
                              const std::string& dialog) {
    // Asked before sending, as SendAllianceSystemMessage doesn't check the name itself. True
    // doesn't prove that a message went out: without an alliance's channel nothing is sent, yet
    // the window opens.
    if (!CheckHasChosenName()) return false;
    SendAllianceSystemMessage(text, postType, more, dialog);
    ShowChatView(EnumChatTab::Alliance);
    return true;
}

// ---- refreshing ----

void ChatSystem::TryRefreshChat() {
    UIManager::CreateConfirmAndCancelAlert(Lang::GetString("retrieve_chat_confirm"),
                                           {this, &ChatSystem::DoRefreshChatAndReLoginGame});
}

void ChatSystem::DoRefreshChatAndReLoginGame() {
    // Deleted before the login, since the new session sets the database up again in OnInitialize;
    // the other way round, the deletion could hit the new one.
    DbProxy.RemoveDatabase();
    LoginSystem::Relogin(ShowLoadingView | WithoutTestUi, EnumLoginJumpTarget::Home, "RefreshChat");
}
