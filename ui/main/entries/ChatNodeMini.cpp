/*
 * Shows the latest messages of one chat channel on the main screen, together with the number of
 * unread messages and of requests from friends. UpdateChatContext picks the channel and subscribes
 * to it; new messages then lead, at the end of the frame, to ShowMessageForMiniNode, which fills
 * the lines from the tail of the list. A change of alliance, a new width of the lines and a chat
 * system that has just been initialized lead back to UpdateChatContext. Subscriptions and waiting
 * timers are held in serial members, so a new one replaces the former instead of running beside
 * it.
 */
#include "ui/main/entries/ChatNodeMini.h"

#include "alliance/core/AllianceModel.h"
#include "app/specs/ChannelAlertSpec.h"
#include "engine/time/Timer.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/friends/FriendController.h"
#include "player/friends/mentors/MasterApprenticeCtrl.h"
#include "player/models/PlayerModel.h"
#include "social/chat/ChatContext.h"
#include "social/chat/ChatSystem.h"
#include "ui/ViewParts.h"
#include "ui/richtext/AsTyped.h"
#include "ui/richtext/CutText.h"
#include "worldmap/core/WorldMapSpec.h"

namespace {

// OnBind looks for this many MsgNode children, so the template must have as many.
constexpr size_t sChatDisplayCount = 2;       // lines
// Also the limit of attempts in ShowCut: a longer text is cut here even where there is room for
// more.
constexpr size_t sMessageDisplayLength = 40;  // UTF-16 units
constexpr float vipGap = 6;                   // between a writer's VIP level and his words

// Reports when the width of the lines changes. It is 0 until the chat is first shown.
class ChatLinesRoom : public Component {
public:
    Callback<> OnChanged;
    void OnRectChanged() override { OnChanged(); }
};

// Shows as much of the text as fits, in any language.
void ShowCut(UIRichText& label, const std::string& text, float room) {
    // No room means that the lines have no width yet, or that the VIP level takes it all. The loop
    // below would then leave a single unit standing.
    if (room <= 0) return label.SetText("");
    // Letters differ in width, so the label itself is measured, from the longest cut down to the
    // first that fits. If even one unit is too wide, it stays.
    for (size_t units = sMessageDisplayLength; units > 0; --units) {
        label.SetText(AsTyped(CutAfter(text, units)));
        if (label.PreferredWidth() <= room) return;
    }
}

// Lines that the player wrote as a member show his current alliance.
std::string GetPlayerName(const Chat::IMMsgItem& msg) {
    const CurrentPlayerModel& player = Me();
    std::string tag = msg.Asn;
    // The message carries the tag of the time of writing. An empty one stays empty, so what he
    // wrote without an alliance doesn't get a tag later.
    if (!tag.empty() && msg.Uid == player.Uid)
        tag = player.IsInAlliance() && player.Alliance ? player.Alliance->Abbr : "";
    return WorldMapSpec::GetFormattedPlayerNameFlat(tag, msg.Name);
}

void OpenChatTab(Chat::EnumChatTab tab) {
    if (Systems().Chat() && !ChannelAlertSpec::IsKEL_CN_LEGAL_GUEST_CANTDO()) Systems().Chat()->ShowChatView(tab);
}

}  // namespace

ChatNodeMini::ChatNodeMini() : IMainUIProperty(HomeAndMap()) {}

bool ChatNodeMini::VisibleCondition() const { return bool(Systems().Chat()); }

void ChatNodeMini::OnBind(Binder& node) {
    node("mChatNode/CCNode/m_countryIcon", mCountryIcon);
    node("mChatNode/CCNode/m_allianceIcon", mAllianceIcon);
    node("mChatNode/MsgNode", mLines);
    node("mChatNode/MsgNode/MsgNode{0}/m_chatName", mVipLabels, sChatDisplayCount);
    node("mChatNode/MsgNode/MsgNode{0}/MessageRichText", mMessages, sChatDisplayCount);
    // The tab is read at the tap, not at binding, so the tap follows what UpdateChatContext chose
    // last.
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
    // Several changes within a frame end in one update, as each new timer takes the place of the
    // one waiting in mNextUpdate.
    const auto updateSoon = [this, update] { mNextUpdate = Timer::NextFrame(update); };
    // ShowCut measures against this width, so the texts must be cut again when it changes; at
    // width 0 they are empty.
    mLines->Add<ChatLinesRoom>()->OnChanged = {this, updateSoon};
    // Soon, not now: the chat opens or closes the alliance's channel at the same change.
    player.PlayerInfo.AllianceId.Subscribe({this, updateSoon}).AddTo(Disposables());
    // The main screen outlives a move to another server; the chat doesn't.
    const auto onStatus = [this](SystemStatus status) {
        if (status == SystemStatus::OnInitialized) UpdateChatContext();
    };
    Systems().ObserveSystemStatus<ChatSystem>().AddListener({this, onStatus});
    // Clears the template's texts first, since UpdateChatContext returns early while there is no
    // chat or no channel.
    ShowMessageForMiniNode({});
    UpdateChatContext();
}

void ChatNodeMini::UpdateFriendCount() {
    PlayerSystem& player = *Systems().Player();
    const bool hasMentorNews =
        player.DataConfig.Switch.ItemSwitch.MasterApprenticeSwitch && player.MasterApprenticeCtrl.RedPoint.Value();
    // News from mentors adds one, whatever lies behind it: 3 requests and news make 4.
    mFriendCount->SetDigital(player.FriendCtrl.mProvider.mFriendRequestCount.Value() + (hasMentorNews ? 1 : 0));
}

void ChatNodeMini::UpdateChatContext() {
    Ptr<ChatSystem> chat = Systems().Chat();
    if (!chat) return;
    mUnreadSubscription = chat->Channel.TotalUnreadCount.Subscribe({mUnreadCount, &UIRedPointDigital::SetDigital});
    // Any tab but the alliance's shows the world's lines here, while mChannelTab keeps the tab for
    // the tap.
    mChannelTab = chat->LastSelectedTab;
    const Ref<Chat::ChatContext> alliance = chat->Channel.GetAllianceChannelContext();
    // He may have left the alliance since.
    if (mChannelTab == Chat::EnumChatTab::Alliance && !alliance) mChannelTab = Chat::EnumChatTab::World;
    const bool isAlliance = mChannelTab == Chat::EnumChatTab::Alliance;
    const Ref<Chat::ChatContext> context = isAlliance ? alliance : chat->Channel.GetWorldChannelContext();
    if (!context) return;
    mAllianceIcon->SetActive(isAlliance);
    mCountryIcon->SetActive(!isAlliance);
    // Kept as a member because show runs later: it reads the channel that is current by then.
    mChatContext = context;
    const Callback<> show(this, [this] { ShowMessageForMiniNode(mChatContext->MsgList()); });
    // Once a frame is enough, however many messages come.
    mMessageSubscription = context->RegisterMsgHandler({this, [this, show] { mNextShow = Timer::EndOfFrame(show); }});
    // Draws what the channel already holds, without waiting for the next message.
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
        // The VIP label must have its text before it is measured. In 300 units, a label of 40
        // leaves 300 - 46 = 254.
        const float room = mLines->Size().x - (isVip ? vipLabel.PreferredWidth() + vipGap : 0);
        ShowCut(*mMessages[line], msg ? GetPlayerName(*msg) + ": " + msg->RealUsePureMsg() : "", room);
    }
}
