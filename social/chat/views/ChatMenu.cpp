/*
 * Builds the menu that opens on a chat message and carries out what is chosen there. A table pairs
 * each entry's title with a test of whether it is offered and a function that does it. InitMenu
 * runs the tests on the pressed message and turns those that pass into choices; the other InitMenu
 * shows a list of choices, wherever it comes from. The functions rely on their tests and don't
 * repeat them all. SetMenuPosition needs the menu's final size, so it must come after InitMenu.
 */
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
struct PressedMessage {
    // These references keep the objects alive while a question is open, as the menu is hidden by
    // then.
    Ref<ChatContext> Context;
    Ref<IMMsgItem> Message;
    Ref<IMUserInfo> Sender;

    bool IsOwn() const { return Message->IsSelfMsg; }
    bool IsPost(EnumPostType post) const { return Message->Post == post; }
    bool IsOnBoard() const { return Message->ChannelType == EnumChannelType::AllianceComments; }
    bool IsPrivate() const { return Context->Channel->ChannelType == EnumChannelType::User; }
    bool IsBlocked() const { return Systems().Chat()->UserManager.IsInRestrictList(Sender->Uid); }

    // ---- what can be done with it ----
    bool CanOpenReports() const { return Me().IsInAlliance() && !IsPrivate(); }
    bool CanOpenBattle() const { return Message->IsBattleReportMessage() && CanOpenReports(); }
    bool CanOpenScouting() const { return Message->IsDetectReportMessage() && CanOpenReports(); }
    bool CanHelp() const { return IsPost(POST_TYPE_NEW_YEAR_ACTIVE) && !IsOwn(); }
    // Once translations are offered, exactly one of this entry and the next is there, depending on
    // which text is shown now.
    bool CanShowOriginal() const { return OffersTranslations() && Message->IsUseTranslate(); }
    bool CanTranslate() const { return OffersTranslations() && !Message->IsUseTranslate(); }
    // Reports are excluded just where they can be opened. In a private chat, or for a player
    // without an alliance, a shared report can be copied.
    bool CanCopy() const {
        return !CanOpenBattle() && !CanOpenScouting() && !CanHelp() && !Message->IsRedPackageMessage();
    }
    bool CanAnswer() const { return !IsPrivate() && !IsOwn() && !IsPost(POST_TYPE_NPC_COMING); }
    // On the alliance's board, CanBlockComments takes the place of this entry, so the two never
    // appear together.
    bool CanBlock() const { return !IsOnBoard() && IsUnblockedPlayer(); }
    // Only the leader decides who may write on the alliance's board.
    bool CanBlockComments() const {
        return IsOnBoard() && IsUnblockedPlayer() && Me().AllianceRank == AllianceRankType::Rank_5;
    }
    // Visitors aren't excluded here, unlike in the tests for blocking: whoever is on the block
    // list can be taken off it.
    bool CanUnblock() const { return !IsOwn() && IsBlocked(); }
    // Includes the conditions for answering, so it is never offered in private chats or for own
    // messages. The alliance's id comes from the sender's record and may be out of date.
    bool CanJoinAlliance() const { return CanAnswer() && !Sender->AllianceId.empty() && !Me().IsInAlliance(); }
    bool CanReport() const { return !IsOwn(); }
    bool CanReportPicture() const { return !IsOwn() && Sender->IsCustomHeadImage(); }
    bool NamesPlace() const { return ChatMsgHelper::FindLinkCoord(Message->Msg).has_value(); }
    bool CallsToFight() const { return IsPost(POST_TYPE_GO_TO_GVE); }

private:
    bool IsUnblockedPlayer() const { return !IsOwn() && !Sender->IsNpc() && !IsBlocked(); }
    // Versions for China offer no translations.
    bool OffersTranslations() const {
        return !IsOwn() && Systems().Chat()->GlobalSwitch.AutoTranslateWithGoogle && !PublishHelper::IsKEL_CN_Channel();
    }
};

ChatNetManager& Net() { return Systems().Chat()->NetManager; }

void Ask(const std::string& question, const Callback<>& onConfirm) {
    UIManager::CreateConfirmAndCancelAlert(question, onConfirm);
}

// ---- what the entries do ----

void OpenReport(const PressedMessage& pressed) {
    if (IsRefusedInSinglePVP()) return;
    using enum Mail::EnumMailType;
    Systems().Mail()->DataController.ViewOtherPlayerMailReport(
        pressed.Message->Uid, pressed.Message->AttachmentId,
        pressed.Message->IsBattleReportMessage() ? MAIL_BATTLE_REPORT : MAIL_DETECT_REPORT);
}

// The message contains "uid|place" of the player who needs help.
void Help(const PressedMessage& pressed) {
    // The message can outlast the event, so the event is checked at the time of the click.
    const auto event = GetActivity<SpringFestival::NewYearActive>();
    if (!event || !event->CanShow()) return void(UIManager::CreateConfirmAlert(Lang::GetString("blog_event_end_text")));
    // "1234567|250" gives the uid 1234567 and the place 250. Without exactly two parts, with an
    // empty uid, or with a place that is no number or below 0, nothing happens.
    const std::vector<std::string_view> parts = Split(pressed.Message->AttachmentId, '|');
    const auto place = parts.size() == 2 ? ParseNumber<int64_t>(parts[1]) : std::nullopt;
    if (place && *place >= 0 && !parts[0].empty()) event->HelpSomeOne(std::string(parts[0]), *place);
}

void ShowOriginal(const PressedMessage& pressed) {
    // Clears both flags. The translation itself is kept, so that Translate can show it again
    // without a request.
    pressed.Message->ShowTransLate = pressed.Message->IsNewMsg = false;
    pressed.Context->NotifyHandler();
}

void Translate(const PressedMessage& pressed) {
    IMMsgItem& message = *pressed.Message;
    message.IsNewMsg = false;
    // A translation that is already there is just switched on, and the context is told to redraw.
    if (message.HasTranslated()) {
        message.ShowTransLate = true;
        return pressed.Context->NotifyHandler();
    }
    // The exchange sets the flag and returns its old value, so further clicks during a running
    // request send no second one.
    if (!std::exchange(message.IsTransLating, true))
        Net().NetRequestTranslateMsg(pressed.Context->Channel->ChannelID, message.SequenceId, message.Msg);
}

void Copy(const PressedMessage& pressed) {
    // Copies the text that is shown: the translation while it is in use, or else the original.
    Device::SetClipboard(pressed.Message->RealUsePureMsg());
    ToastOf("recall_invite_03");  // "The text is copied. You can paste it anywhere."
}

void Answer(const PressedMessage& pressed) { Systems().Chat()->ShowPrivateChatRoom(pressed.Sender->Uid); }

// Like the other questions, this one captures the pressed message by value, because the answer
// comes after this function has returned.
void Block(const PressedMessage& pressed) {
    // "Block all messages from {0}?"
    Ask(Lang::GetString(105313, AsTyped(pressed.Message->Name)),
        [pressed] { pressed.Context->BlockUser(pressed.Sender->Uid); });
}

void BlockComments(const PressedMessage& pressed) {
    // "Take no more comments from {0} on your..."
    Ask(Lang::GetString(115925, AsTyped(pressed.Message->Name)),
        [pressed] { Net().NetRequestBlockUserAllianceComment(pressed.Sender->Uid); });
}

// Asks no question, unlike blocking, as the player can block the sender again at once.
void Unblock(const PressedMessage& pressed) { pressed.Context->UnBlockUser(pressed.Sender->Uid); }

void ShowAlliance(const PressedMessage& pressed) {
    if (IsRefusedInSinglePVP()) return;
    if (!Unlocks().IsNewUnlockLevelUnlocked(EnumUnlockType::LT))
        return void(UIManager::CreateConfirmAlert(Lang::GetString("qn_unlock_text2")));  // "You can't join an..."
    // The sender may have left his alliance since the message was written. The fresh profile
    // decides, and if he has none now, no view opens.
    const auto onPlayer = [](const Ref<PlayerModel>& player, const auto&, const auto&) {
        if (player->IsInAlliance()) Systems().Alliance()->ShowAllianceDetailsView(player->Alliance);
    };
    Systems().Player()->SearchDataProvider.RequestPlayerInfo(pressed.Sender->Uid, onPlayer, /*leadsOn=*/true);
}

void ReportPicture(const PressedMessage& pressed) {
    // "Report this player's picture?"
    Ask(Lang::GetString(164647), [pressed] { Net().NetRequestPlayerHead(pressed.Sender->Uid); });
}

void ReportName(const PressedMessage& pressed) {
    // Reports the name that the message carries, which may differ from the one in the sender's
    // record by now.
    Ask(Lang::GetString("report_nickname_confirm"),
        [pressed] { Net().NetReportNickName(pressed.Sender->Uid, pressed.Message->Name); });
}

void ReportMessage(const PressedMessage& pressed) {
    Ask(Lang::GetString("report_chat_confirm"), [pressed] {
        // The text goes along with the ids of the channel and the message, and with the uid of its
        // writer.
        const IMMsgItem& message = *pressed.Message;
        Net().NetReportChatMsg(message.ChannelId, message.SequenceId, message.Msg, message.ChannelType, message.Uid);
    });
}

void GoToPlace(const PressedMessage& pressed) {
    if (IsRefusedInSinglePVP()) return;
    // Used below without a check: NamesPlace has found a place in the same text before this entry
    // was offered.
    const auto place = ChatMsgHelper::FindLinkCoord(pressed.Message->Msg);
    const UserSession& session = User();
    // A place without a kingdom's number lies in the player's own kingdom. A link with 0 leads a
    // player of kingdom 120 to 120, and one with 95 leads him to 95.
    const int32_t serverId = place->ServerId > 0 ? place->ServerId : Me().ServerId;
    UIManager::BackToUIMain();
    // Kingdoms of the arena can be entered from within a room only. The player is already back on
    // the main screen when he reads the refusal.
    if (std::ranges::count(Tuning().AllianceArenaModel.ServerList, serverId) && !session.IsInRoom())
        return ToastOf("guildbattle_57");  // "Only those who take part can go to this..."
    if (serverId > 0) return Systems().WorldMap()->EnterWorldWithCheck(serverId, place->X, place->Y);
    // Without any kingdom's number, it is the one where he is. Live servers may send no number; ours always does.
    Systems().WorldMap()->EnterWorldWithCheck(place->X, place->Y);
}

// Needs nothing from the message, but must have the signature that the table asks for.
void OpenSharedFight(const PressedMessage&) {
    if (IsRefusedInSinglePVP()) return;
    UIManager::BackToUIMain();
    RTSJumper(EnumRTSJumperType::GVE).Goto();
}

// ---- the entries, in their order ----

struct MenuEntry {
    const char* Title;  // a text's key
    bool (PressedMessage::*IsOffered)() const;
    void (*Do)(const PressedMessage& pressed);
};
// The order of the rows is the order in the menu. A new entry needs a test, a function and a row
// here. Several tests can pass at once: another player's plain text may offer translating,
// copying, answering, blocking and reporting together, while an own one without a place offers
// just copying.
const MenuEntry entries[] = {
    {"115281", &PressedMessage::CanOpenBattle, &OpenReport},        // "Open the report"
    {"105522", &PressedMessage::CanOpenScouting, &OpenReport},      // "Scout Report"
    {"133169", &PressedMessage::CanHelp, &Help},                    // "Reinforce"
    {"105322", &PressedMessage::CanShowOriginal, &ShowOriginal},    // "Show the original"
    {"105326", &PressedMessage::CanTranslate, &Translate},          // "Translate"
    {"105304", &PressedMessage::CanCopy, &Copy},                    // "Copy"
    {"105308", &PressedMessage::CanAnswer, &Answer},                // "Write a message"
    {"115922", &PressedMessage::CanBlockComments, &BlockComments},  // "Block comments"
    {"105312", &PressedMessage::CanBlock, &Block},                  // "Block"
    {"105315", &PressedMessage::CanUnblock, &Unblock},              // "Unblock players"
    {"115020", &PressedMessage::CanJoinAlliance, &ShowAlliance},    // "Join"
    {"105777", &PressedMessage::CanReportPicture, &ReportPicture},  // "Report picture"
    {"report_nickname", &PressedMessage::CanReport, &ReportName},
    {"report_chat", &PressedMessage::CanReport, &ReportMessage},
    {"108525", &PressedMessage::NamesPlace, &GoToPlace},          // "Go"
    {"138113", &PressedMessage::CallsToFight, &OpenSharedFight},  // "Join the fight"
};

class ChatMenuCell : public UIItem {
public:
    void SetData(const std::string& name, const Callback<>& callback) {
        mTitle->SetText(name);
        mOnChosen = callback;
    }

private:
    void OnBind(Binder& node) override {
        // Calls what mOnChosen holds at the click, so a reused cell runs the action of its latest
        // entry.
        node("", [this] { mOnChosen(); });
        node("mlblTitle", mTitle);
    }
    Ref<StyledText> mTitle;
    Callback<> mOnChosen;
};

}  // namespace

void ChatMenu::OnBind(Binder& node) {
    node("", &ChatMenu::Hide);
    node("mMenuNode", mMenu);
}

void ChatMenu::InitMenu(const Ref<ChatContext>& context, const Ref<IMMsgItem>& message) {
    const PressedMessage pressed{context, message, message->UserInfo()};
    std::vector<Choice> choices;
    // The choices hold a reference to their row, which is valid for as long as the program runs
    // because the table is static. The pressed message is copied into each.
    for (const MenuEntry& entry : entries)
        if ((pressed.*entry.IsOffered)())
            choices.push_back({Lang::GetString(entry.Title), {this, [pressed, &entry] { entry.Do(pressed); }}});
    InitMenu(choices);
}

void ChatMenu::InitMenu(const std::vector<Choice>& choices) {
    ShowItems<ChatMenuCell>(mMenu, choices, [this](ChatMenuCell& cell, const Choice& choice) {
        // The menu is hidden first, so that it doesn't cover the question or page that the action
        // opens. The action is copied, as the list of choices may be gone by the time of the
        // click.
        const auto onChosen = [this, act = choice.Do] {
            Hide();
            act();
        };
        cell.SetData(choice.Title, {this, onChosen});
    });
}

void ChatMenu::SetMenuPosition(Ptr<Node> bubble) {
    // Without this, the size read below could still be that of the previous entries.
    Layout::Rebuild(mMenu);
    // The bubble's points are converted through world space into the coordinates of the root, in
    // which the page and the menu are measured. There y grows upwards.
    const Rect page = Root()->LocalRect(), bubbleRect = bubble->LocalRect();
    const float height = mMenu->Size().y, halfWidth = mMenu->Size().x / 2;
    const float bubbleTop = Root()->LocalPoint(bubble->WorldPoint({0, bubbleRect.YMax(), 0})).y;
    const Vector3 bubbleFoot = Root()->LocalPoint(bubble->WorldPoint({bubbleRect.Center().x, bubbleRect.y, 0}));
    // The menu goes below the bubble if it fits. On a page from -500 to 500, a menu 200 high under
    // a foot at -200 has its bottom at -400. With the foot at -400 it would reach -600, so it goes
    // above.
    const float bottomBelow = bubbleFoot.y - height;
    // Above, the menu starts at the bubble's top, but moves down if it would leave the page. With
    // a top at 450 its bottom is 300, and it covers part of the bubble. The outer maximum keeps a
    // menu that is taller than the page at the page's foot.
    const float bottomAbove = std::max(page.y, std::min(bubbleTop, page.YMax() - height));
    const float bottom = bottomBelow >= page.y ? bottomBelow : bottomAbove;
    // Keeps both sides on the page: on one from -300 to 300, a menu 200 wide under a bubble
    // centred at -280 moves to -200. The menu mustn't be wider than the page, since std::clamp
    // needs its lower bound to be no greater than the upper.
    const float x = std::clamp(bubbleFoot.x, page.x + halfWidth, page.XMax() - halfWidth);
    // The position is that of the menu's middle, hence half the height on top of its bottom.
    mMenu->SetLocalPosition({x, bottom + height / 2, 0});
}

}  // namespace Chat
