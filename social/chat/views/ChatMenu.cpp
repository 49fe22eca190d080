#include "social/chat/views/ChatMenu.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/hunts/springfestival/NewYearActive.h"
#include "alliance/core/AllianceModel.h"
#include "alliance/core/AllianceSystem.h"
#include "app/platform/PublishHelper.h"
#include "engine/device/Device.h"
#include "engine/text/Parse.h"
#include "engine/ui/layout/Layout.h"
#include "login/session/AwayRefusals.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/config/UnlockDataProvider.h"
#include "player/controllers/SearchDataProvider.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "social/chat/ChatSystem.h"
#include "social/chat/line/ChatNetManager.h"
#include "social/chat/messages/ChatMsgHelper.h"
#include "social/mail/MailDataController.h"
#include "social/mail/MailSystem.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapSystem.h"

namespace Chat {
namespace {

// The message that was pressed, where it stands and who wrote it.
struct Pressed {
    Ref<ChatContext> Context;
    Ref<IMMsgItem> Message;
    Ref<IMUserInfo> Sender;

    bool IsOwn() const { return Message->IsSelfMsg; }
    bool IsPost(EnumPostType post) const { return Message->Post == post; }
    bool IsBlocked() const { return Systems().Chat()->UserManager.IsInRestrictList(Sender->Uid); }
    bool IsOnBoard() const { return Message->ChannelType == EnumChannelType::AllianceComments; }
    bool IsPrivate() const { return Context->Channel->ChannelType == EnumChannelType::User; }
    bool IsReport() const { return Message->IsBattleReportMessage() || Message->IsDetectReportMessage(); }
    bool CanOpenReport() const { return IsReport() && Me().IsInAlliance() && !IsPrivate(); }
    bool CanHelp() const { return IsPost(POST_TYPE_NEW_YEAR_ACTIVE) && !IsOwn(); }
};

ChatNetManager& Net() { return Systems().Chat()->NetManager; }

void Ask(const std::string& question, const Callback<>& whenConfirm) {
    UIManager::CreateConfirmAndCancelAlert(question, whenConfirm);
}

// ---- what the entries do ----

void OpenReport(const Pressed& on) {
    if (IsRefusedInSinglePVP()) return;
    using enum Mail::EnumMailType;
    Systems().Mail()->DataController.ViewOtherPlayerMailReport(
        on.Message->Uid, on.Message->AttachmentId,
        on.Message->IsBattleReportMessage() ? MAIL_BATTLE_REPORT : MAIL_DETECT_REPORT);
}

// The message contains "uid|place" of the player who needs help.
void Help(const Pressed& on) {
    const auto event = GetActivity<SpringFestival::NewYearActive>();
    if (!event || !event->CanShow()) return void(UIManager::CreateConfirmAlert(Lang::GetString("blog_event_end_text")));
    const std::vector<std::string_view> parts = Split(on.Message->AttachmentId, '|');
    const auto place = parts.size() == 2 ? ParseNumber<int64_t>(parts[1]) : std::nullopt;
    if (place && *place >= 0 && !parts[0].empty()) event->HelpSomeOne(std::string(parts[0]), *place);
}

void ShowOriginal(const Pressed& on) {
    on.Message->ShowTransLate = on.Message->IsNewMsg = false;
    on.Context->NotifyHandler();
}

void Translate(const Pressed& on) {
    IMMsgItem& message = *on.Message;
    message.IsNewMsg = false;
    if (message.HasTranslated()) {
        message.ShowTransLate = true;
        return on.Context->NotifyHandler();
    }
    if (!std::exchange(message.IsTransLating, true))
        Net().NetRequestTranslateMsg(on.Context->Channel->ChannelID, message.SequenceId, message.Msg);
}

void Block(const Pressed& on) {
    const auto block = [on] {
        on.IsOnBoard() ? Net().NetRequestBlockUserAllianceComment(on.Sender->Uid)
                       : on.Context->BlockUser(on.Sender->Uid);
    };
    // "Take no more comments from {0} on your...", "See no more messages from {0}?"
    Ask(Lang::GetString(on.IsOnBoard() ? 115925 : 105313, AsTyped(on.Message->Name)), block);
}

void ShowAlliance(const Pressed& on) {
    if (IsRefusedInSinglePVP()) return;
    if (!Unlocks().IsNewUnlockLevelUnlocked(EnumUnlockType::LT))
        return void(UIManager::CreateConfirmAlert(Lang::GetString("qn_unlock_text2")));  // "You can't join an..."
    const auto onPlayer = [](const Ref<PlayerModel>& player, const auto&, const auto&) {
        if (player->IsInAlliance()) Systems().Alliance()->ShowAllianceDetailsView(player->Alliance);
    };
    Systems().Player()->SearchDataProvider.RequestPlayerInfo(on.Sender->Uid, onPlayer, /*leadsOn=*/true);
}

void ReportMessage(const Pressed& on) {
    Ask(Lang::GetString("report_chat_confirm"), [on] {
        const IMMsgItem& message = *on.Message;
        Net().NetReportChatMsg(message.ChannelId, message.SequenceId, message.Msg, message.ChannelType, message.Uid);
    });
}

void GoToPlace(const Pressed& on) {
    if (IsRefusedInSinglePVP()) return;
    const auto place = ChatMsgHelper::FindLinkCoord(on.Message->Msg);
    const UserSession& session = User();
    const int32_t serverId = place->ServerId > 0 ? place->ServerId : Me().ServerId;
    UIManager::BackToUIMain();
    if (std::ranges::count(Tuning().AllianceArenaModel.ServerList, serverId) && !session.IsInRoom())
        return ToastOf("guildbattle_57");  // "Only those who take part can go to this..."
    if (serverId > 0) return Systems().WorldMap()->EnterWorldWithCheck(serverId, place->X, place->Y);
    // The server hasn't said where he is. Ours always does.
    Systems().WorldMap()->EnterWorldWithCheck(place->X, place->Y);
}

// ---- the entries, in their order ----

struct MenuEntry {
    std::string (*Title)(const Pressed& on);
    bool (*IsOffered)(const Pressed& on);
    void (*Do)(const Pressed& on);
};
template <int32_t KEY>
std::string Says(const Pressed&) {
    return Lang::GetString(KEY);
}

// Versions for China offer no translations.
bool CanTranslate(const Pressed& on) {
    return !on.IsOwn() && Systems().Chat()->GlobalSwitch.AutoTranslateWithGoogle && !PublishHelper::IsKEL_CN_Channel();
}

const MenuEntry entries[] = {
    // "Open the report", "Scout Report"
    {&Says<115281>, [](const Pressed& on) { return on.CanOpenReport() && on.Message->IsBattleReportMessage(); },
     &OpenReport},
    {&Says<105522>, [](const Pressed& on) { return on.CanOpenReport() && on.Message->IsDetectReportMessage(); },
     &OpenReport},
    {&Says<133169>, [](const Pressed& on) { return on.CanHelp(); }, &Help},  // "Reinforce"
    // "Show the original", "Translate"
    {&Says<105322>, [](const Pressed& on) { return CanTranslate(on) && on.Message->IsUseTranslate(); }, &ShowOriginal},
    {&Says<105326>, [](const Pressed& on) { return CanTranslate(on) && !on.Message->IsUseTranslate(); }, &Translate},
    {&Says<105304>,  // "Copy"
     [](const Pressed& on) { return !on.CanOpenReport() && !on.CanHelp() && !on.Message->IsRedPackageMessage(); },
     [](const Pressed& on) {
         Device::SetClipboard(on.Message->RealUsePureMsg());
         ToastOf("recall_invite_03");  // "The text is copied. You can paste it anywhere."
     }},
    {&Says<105308>,  // "Write a message"
     [](const Pressed& on) { return !on.IsPrivate() && !on.IsOwn() && !on.IsPost(POST_TYPE_NPC_COMING); },
     [](const Pressed& on) { Systems().Chat()->ShowPrivateChatRoom(on.Sender->Uid); }},
    // "Block his comments", "Block"
    {[](const Pressed& on) { return Lang::GetString(on.IsOnBoard() ? 115922 : 105312); },
     [](const Pressed& on) {
         // Only the leader decides who may write on the alliance's board.
         const bool mayHide = !on.IsOnBoard() || Me().AllianceRank == AllianceRankType::Rank_5;
         return !on.IsOwn() && !on.Sender->IsNpc() && !on.IsBlocked() && mayHide;
     },
     &Block},
    {&Says<105315>, [](const Pressed& on) { return !on.IsOwn() && on.IsBlocked(); },  // "Unblock players"
     [](const Pressed& on) { on.Context->UnBlockUser(on.Sender->Uid); }},
    {&Says<115020>,  // "Join"
     [](const Pressed& on) {
         return !on.IsOwn() && !on.IsPrivate() && !on.Sender->AllianceId.empty() && !Me().IsInAlliance() &&
                !on.IsPost(POST_TYPE_NPC_COMING);
     },
     &ShowAlliance},
    // "Report his picture", "Report this player's picture?"
    {&Says<105777>, [](const Pressed& on) { return !on.IsOwn() && on.Sender->IsCustomHeadImage(); },
     [](const Pressed& on) { Ask(Lang::GetString(164647), [on] { Net().NetRequestPlayerHead(on.Sender->Uid); }); }},
    {[](const Pressed&) { return Lang::GetString("report_nickname"); }, [](const Pressed& on) { return !on.IsOwn(); },
     [](const Pressed& on) {
         Ask(Lang::GetString("report_nickname_confirm"),
             [on] { Net().NetReportNickName(on.Sender->Uid, on.Message->Name); });
     }},
    {[](const Pressed&) { return Lang::GetString("report_chat"); }, [](const Pressed& on) { return !on.IsOwn(); },
     &ReportMessage},
    // "Go"
    {&Says<108525>, [](const Pressed& on) { return ChatMsgHelper::FindLinkCoord(on.Message->Msg).has_value(); },
     &GoToPlace},
    {&Says<138113>, [](const Pressed& on) { return on.IsPost(POST_TYPE_GO_TO_GVE); },  // "Fight beside him"
     [](const Pressed&) {
         if (IsRefusedInSinglePVP()) return;
         UIManager::BackToUIMain();
         RTSJumper(EnumRTSJumperType::GVE).Goto();
     }},
};

class ChatMenuCell : public UIItem {
public:
    void SetData(const std::string& name, const Callback<>& callback) {
        mLblTitle->SetText(name);
        mMenuCallback = callback;
    }

private:
    void OnBind(Binder& node) override {
        node("", [this] { mMenuCallback(); });
        node("mlblTitle", mLblTitle);
    }
    Ref<StyledText> mLblTitle;
    Callback<> mMenuCallback;
};

}  // namespace

void ChatMenu::OnBind(Binder& node) {
    node("", &ChatMenu::Hide);
    node("mMenuNode", mMenuNode);
}

void ChatMenu::InitMenu(const Ref<ChatContext>& context, const Ref<IMMsgItem>& message) {
    const Pressed on{context, message, message->UserInfo()};
    std::vector<Choice> choices;
    for (const MenuEntry& entry : entries)
        if (entry.IsOffered(on)) choices.push_back({entry.Title(on), {this, [on, &entry] { entry.Do(on); }}});
    InitMenu(choices);
}

void ChatMenu::InitMenu(const std::vector<Choice>& choices) {
    ShowItems<ChatMenuCell>(mMenuNode, choices, [this](ChatMenuCell& cell, const Choice& choice) {
        cell.SetData(choice.Title, {this, [this, act = choice.Do] {
                                        Hide();
                                        act();
                                    }});
    });
}

void ChatMenu::SetMenuPosition(Ptr<Node> bubble) {
    Layout::Rebuild(mMenuNode);
    const Rect room = Root()->LocalRect(), of = bubble->LocalRect();
    const float height = mMenuNode->Size().y, half = mMenuNode->Size().x / 2;
    const float above = Root()->LocalPoint(bubble->WorldPoint({0, of.YMax(), 0})).y;
    const Vector3 below = Root()->LocalPoint(bubble->WorldPoint({of.Center().x, of.y, 0}));
    const float whereAbove = std::max(room.y, std::min(above, room.YMax() - height));
    const float y = below.y - height >= room.y ? below.y - height : whereAbove;
    mMenuNode->SetLocalPosition({std::clamp(below.x, room.x + half, room.XMax() - half), y + height / 2, 0});
}

}  // namespace Chat
