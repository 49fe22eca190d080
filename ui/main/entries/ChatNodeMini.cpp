#include "ui/main/entries/ChatNodeMini.h"

#include "alliance/core/AllianceModel.h"
#include "app/specs/ChannelAlertSpec.h"
#include "engine/anim/Tween.h"
#include "engine/time/Timer.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/friends/FriendController.h"
#include "player/friends/mentors/MasterApprenticeCtrl.h"
#include "player/models/PlayerModel.h"
#include "social/chat/ChatContext.h"
#include "social/chat/ChatSystem.h"
#include "social/mail/MailSystem.h"
#include "social/reports/ReportModels.h"
#include "ui/ViewParts.h"
#include "ui/effects/ImageExtension.h"
#include "ui/richtext/AsTyped.h"
#include "ui/richtext/CutText.h"
#include "worldmap/core/WorldMapSpec.h"

namespace {

constexpr size_t sChatDisplayCount = 2;                                 // lines
constexpr size_t sMessageDisplayLength = 40, reportDisplayLength = 22;  // UTF-16 units
constexpr float vipGap = 6;                                             // between a writer's VIP level and his words

// Reports when the width of the lines changes. It is 0 until the chat is first shown.
class ChatLinesRoom : public Component {
public:
    Callback<> OnChanged;
    void OnRectChanged() override { OnChanged(); }
};

// Shows as much of the text as fits, in any language.
void ShowCut(UIRichText& label, const std::string& text, float room) {
    if (room <= 0) return label.SetText("");
    for (size_t units = sMessageDisplayLength; units > 0; --units) {
        label.SetText(AsTyped(CutAfter(text, units)));
        if (label.PreferredWidth() <= room) return;
    }
}

// Lines that the player wrote as a member show his current alliance.
std::string GetPlayerName(const Chat::IMMsgItem& msg) {
    const CurrentPlayerModel& player = Me();
    std::string tag = msg.Asn;
    if (!tag.empty() && msg.Uid == player.Uid)
        tag = player.IsInAlliance() && player.Alliance ? player.Alliance->Abbr : "";
    return WorldMapSpec::GetFormattedPlayerNameFlat(tag, msg.Name);
}

void OpenChatTab(Chat::EnumChatTab tab) {
    if (Systems().Chat() && !ChannelAlertSpec::IsKEL_CN_LEGAL_GUEST_CANTDO()) Systems().Chat()->ShowChatView(tab);
}

int32_t TextOfResult(Mail::EnumMailMonsterResult result) {
    using enum Mail::EnumMailMonsterResult;
    switch (result) {
        case None:
        case Invalid: return 103786;   // "Target lost"
        case FirstKil: return 103758;  // "First victory"
        case Failed:
        case End: return 140095;  // "Battle over"
        case Victory: break;
    }
    return 105117;  // "Victory"
}

std::string DescribeHunt(const Mail::MailMonsterReportInfoModel& report) {
    using enum Mail::EnumMailMonsterResult;
    const Mail::MailMonsterReportModel& fight = *report.MonsterReports.front();
    const bool wasGone = fight.MonsterResult == None || fight.MonsterResult == Invalid;
    if (report.Type == Mail::EnumMailType::MAIL_ATTACK_MONSTER && !wasGone)
        return Lang::GetString(164778, fight.GetMonsterName());  // "You attacked {0}"
    // The alliance fights its boss together, so no single march wins.
    const bool isShared = !wasGone && report.Type == Mail::EnumMailType::MAIL_ALLIANCE_BOSS_ATTACK;
    return fight.GetMonsterName() + "  " + Lang::GetString(TextOfResult(isShared ? End : fight.MonsterResult));
}

Ref<Mail::MailMonsterReportInfoModel> MonsterReportOf(Mail::EnumMailChannelID channel) {
    return Cast<Mail::MailMonsterReportInfoModel>(Systems().Mail()->DataProvider.GetSpecMailByChannelID(channel));
}

}  // namespace

// ---- the chat ----

ChatNodeMini::ChatNodeMini() : IMainUIProperty(HomeAndMap()) {}

bool ChatNodeMini::VisibleCondition() const { return bool(Systems().Chat()); }

void ChatNodeMini::OnBind(Binder& node) {
    node("mChatNode/CCNode/m_countryIcon", mCountryIcon);
    node("mChatNode/CCNode/m_allianceIcon", mAllianceIcon);
    node("mChatNode/MsgNode", mLines);
    node("mChatNode/MsgNode/MsgNode{0}/m_chatName", mVipLabels, sChatDisplayCount);
    node("mChatNode/MsgNode/MsgNode{0}/MessageRichText", mMessages, sChatDisplayCount);
    node("mChatNode/mClickArea", [this] { OpenChatTab(mChannelTab); });
    node("mChatNode/mBtnBlogEntrance", [] { OpenChatTab(Chat::EnumChatTab::GroupChat); });
    node("mChatNode/mBtnBlogEntrance/mUnReadCount", mUnreadCount);
    node("mChatNode/mBtnFriendEntrance", mFriendsButton, [] {
        if (!ChannelAlertSpec::IsKEL_CN_LEGAL_GUEST_CANTDO()) Systems().Player()->FriendCtrl.OpenFirendMainView();
    });
    node("mChatNode/mBtnFriendEntrance/mFriendCount", mFriendCount);
}

void ChatNodeMini::OnInitializeComponent() {
    PlayerSystem& player = *Systems().Player();
    mFriendsButton->SetActive(player.FriendCtrl.mProvider.mEnabled);
    const auto count = [this] { UpdateFriendCount(); };
    player.FriendCtrl.mProvider.mFriendRequestCount.Subscribe({this, count}).AddTo(Disposables());
    player.MasterApprenticeCtrl.RedPoint.Subscribe({this, count}).AddTo(Disposables());
    const Callback<> update(this, &ChatNodeMini::UpdateChatContext);
    const auto updateSoon = [this, update] { mNextUpdate = Timer::NextFrame(update); };
    mLines->Add<ChatLinesRoom>()->OnChanged = {this, updateSoon};
    // Soon, not now: the chat opens or closes the alliance's channel at the same change.
    player.PlayerInfo.AllianceId.Subscribe({this, updateSoon}).AddTo(Disposables());
    // The main screen outlives a move to another server; the chat doesn't.
    const auto onStatus = [this](SystemStatus status) {
        if (status == SystemStatus::OnInitialized) UpdateChatContext();
    };
    Systems().ObserveSystemStatus<ChatSystem>().AddListener({this, onStatus});
    ShowMessageForMiniNode({});
    UpdateChatContext();
}

void ChatNodeMini::UpdateFriendCount() {
    PlayerSystem& player = *Systems().Player();
    const bool hasMentorNews =
        player.DataConfig.Switch.ItemSwitch.MasterApprenticeSwitch && player.MasterApprenticeCtrl.RedPoint.Value();
    mFriendCount->SetDigital(player.FriendCtrl.mProvider.mFriendRequestCount.Value() + (hasMentorNews ? 1 : 0));
}

void ChatNodeMini::UpdateChatContext() {
    Ptr<ChatSystem> chat = Systems().Chat();
    if (!chat) return;
    mUnreadSubscription = chat->Channel.TotalUnreadCount.Subscribe({mUnreadCount, &UIRedPointDigital::SetDigital});
    mChannelTab = chat->LastSelectedTab;
    const Ref<Chat::ChatContext> alliance = chat->Channel.GetAllianceChannelContext();
    // He may have left the alliance since.
    if (mChannelTab == Chat::EnumChatTab::Alliance && !alliance) mChannelTab = Chat::EnumChatTab::World;
    const bool isAlliance = mChannelTab == Chat::EnumChatTab::Alliance;
    const Ref<Chat::ChatContext> context = isAlliance ? alliance : chat->Channel.GetWorldChannelContext();
    if (!context) return;
    mAllianceIcon->SetActive(isAlliance);
    mCountryIcon->SetActive(!isAlliance);
    mChatContext = context;
    const Callback<> show(this, [this] { ShowMessageForMiniNode(mChatContext->MsgList()); });
    // Once a frame is enough, however many messages come.
    mMessageSubscription = context->RegisterMsgHandler({this, [this, show] { mNextShow = Timer::EndOfFrame(show); }});
    show();
}

void ChatNodeMini::ShowMessageForMiniNode(const RefList<Chat::IMMsgItem>& msgList) {
    for (size_t line = 0; line < sChatDisplayCount; ++line) {
        const size_t fromEnd = sChatDisplayCount - line;
        const Ptr<Chat::IMMsgItem> msg = fromEnd <= msgList.size() ? msgList[msgList.size() - fromEnd] : nullptr;
        const bool isVip = msg && msg->Vip >= 1;
        StyledText& vipLabel = *mVipLabels[line];
        vipLabel.SetActive(isVip);
        vipLabel.SetText(isVip ? Lang::GetString(Lang::Vip, msg->Vip) : "");
        const float room = mLines->Size().x - (isVip ? vipLabel.PreferredWidth() + vipGap : 0);
        ShowCut(*mMessages[line], msg ? GetPlayerName(*msg) + ": " + msg->RealUsePureMsg() : "", room);
    }
}

// ---- reports ----

void BattleReportBubbleNode::OnBind(Binder& node) {
    node("Body", &BattleReportBubbleNode::OnClick);
    node("Body/m_battleBubbleCup", mBattleBubbleCup);
    node("Body/m_battleBubbleTitle", mBattleBubbleTitle);
    node("Body/m_battleBubbleTip", mBattleBubbleTip);
}

void BattleReportBubbleNode::OnInitializeComponent() {
    Root()->Find("Body")->SetLocalScale({0, 0, 1});
    Ptr<MailSystem> mail = Systems().Mail();
    if (!mail) return;
    mail->DataProvider.ReceiveMailUid.Subscribe({this, &BattleReportBubbleNode::ShowBattleReport}).AddTo(Disposables());
    mail->DataProvider.ReceiveMailChannelID.Subscribe({this, &BattleReportBubbleNode::ShowHuntReport})
        .AddTo(Disposables());
}

void BattleReportBubbleNode::ShowBattleReport(const std::string& mailUid) {
    if (mailUid.empty()) return;
    const Ref<Mail::MailBattleReportInfoModel> report =
        Cast<Mail::MailBattleReportInfoModel>(Systems().Mail()->DataProvider.GetMailByUid(mailUid));
    if (!report) return;
    mReportChannel = report->ChannelId;
    ShowBubbleContent(report->CellTitle, report->CellDesc, report->ReportState == Mail::EnumMailBattleResult::WIN);
}

void BattleReportBubbleNode::ShowHuntReport(Mail::EnumMailChannelID channelId) {
    if (channelId == Mail::EnumMailChannelID::CHANNELID_NONE) return;
    const Ref<Mail::MailMonsterReportInfoModel> report = MonsterReportOf(channelId);
    if (!report || report->MonsterReports.empty()) return;
    mReportChannel = report->ChannelId;
    // "Battle Reports"
    ShowBubbleContent(Lang::GetString(105519), DescribeHunt(*report), /*win=*/true);
}

void BattleReportBubbleNode::ShowBubbleContent(const std::string& title, const std::string& desc, bool win) {
    if (Ptr<MailSystem> mail = Systems().Mail()) {  // a report shows once
        mail->DataProvider.ReceiveMailUid.SetValue("");
        mail->DataProvider.ReceiveMailChannelID.SetValue(Mail::EnumMailChannelID::CHANNELID_NONE);
    }
    mBattleBubbleTitle->SetStyle(win ? TextStyleEnum::KEL_Green_W4_Normal_ : TextStyleEnum::KEL_Red_Normal_);
    mBattleBubbleTitle->SetText(title);
    mBattleBubbleTip->SetText(AsTyped(CutAfter(desc, reportDisplayLength)));
    ImageExtension::SetGrayForUI(mBattleBubbleCup, !win);

    const Ptr<Node> body = Root()->Find("Body");
    const auto scaleTo = [&](float scale, double seconds) { return Tween::Scale(body, {scale, scale, 1}, seconds); };
    if (mPopping) mPopping->Kill();
    body->SetLocalScale({0, 0, 1});
    mPopping = Tween::Sequence();
    mPopping->Append(scaleTo(1.15f, 0.2))
        ->Append(scaleTo(1, 0.1))
        ->AppendInterval(1.5)
        ->Append(scaleTo(0, 0.2))
        ->EndWith(this);
}

void BattleReportBubbleNode::OnClick() {
    Ptr<MailSystem> mail = Systems().Mail();
    if (!mail) return;
    mail->ShowMailView();
    // Fights have a mail each; all hunts of a kind share one.
    if (mReportChannel == Mail::EnumMailChannelID::CHANNELID_FIGHT)
        mail->ShowMailListView(mReportChannel);
    else if (const Ref<Mail::MailMonsterReportInfoModel> report = MonsterReportOf(mReportChannel))
        mail->ShowMailMonsterReportView(report);
}
