/*
 * Shows a red packet from the chat in two windows. The first asks the server to open it and, in
 * OnOpened, either moves on to the list of shares or replaces its button with the reason why there
 * was nothing to get. The second makes no request: it draws the message and the model it is
 * handed, so RedPackages can also open it directly for a packet that was opened before. One server
 * reply fills the model, including the rows of the list.
 */
#include "activities/kingdom/universalcelebration/RedPackageViews.h"

#include "activities/framework/ActivitySystem.h"
#include "app/localization/TimeTexts.h"
#include "city/rewards/RewardItemFactory.h"
#include "social/chat/ChatSystem.h"
#include "social/chat/messages/IMMsgItem.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"
#include "ui/richtext/AsTyped.h"

namespace UniversalCelebration {

void RedPackageRankModel::ParseFrom(const SFSObject& data) {
    data.Take("name", Name).Take("uid", Uid).Take("picVer", PicVer).Take("t", Time).Take("b", IsLucky);
    data.Take("pic", pic).Take("abbr", abbr);
    Rwd = RewardItemFactory::CreateRewardItems(data.GetSFSArray("rwd"));
}

void RedPackageModel::ParseFrom(const SFSObject& data) {
    data.Read("s", State).Read("u", Ranks).Read("r_m", ConfigRedPackageCount).Read("g_n", ReceivedRwdCount);
    data.Read("a_n", ConfigRwdCount).Read("time", SpendTime);
    Rwd = RewardItemFactory::CreateRewardItems(data.GetSFSArray("rwd"));
    Ref<ItemPresenterInfo> thing;  // without the key there is none, as 0 is wood
    // The item is created with a count of 1 just to ask for its name, which the summary of the
    // shares puts after the amount.
    if (data.ContainsKey("r_e_c_i")) thing = RewardItemFactory::CreateRewardItem(data.EnsureGetInt("r_e_c_i"), 1);
    RwdName = thing ? thing->Name() : "";
}

namespace {

void ShowSender(UIPlayerHead& head, const Chat::IMMsgItem& message) {
    head.SetPlayerInfo(message.Uid, message.HeadPicVer);
}

std::string SenderText(const char* key, const Chat::IMMsgItem& message) {
    return Lang::GetString(key, AsTyped(message.Name));
}

// A share is one thing.
void ShowShare(RewardCardRow& row, const ItemPresenterInfoList& rewards) {
    constexpr float cardSide = 80;
    row.SetRewards(rewards, cardSide, /*maxCount=*/1);
}

// One row of the list of receivers. Binding sets each widget, and switches the mark off as well as
// on, so a cell that is bound again keeps nothing of its former row.
class RedPackageRankCell : public UIItem {
public:
    void Binding(const RedPackageRankModel& data) {
        mPlayerHead->SetPlayerInfo(data.Uid, data.PicVer);
        mName->SetText(AsTyped(data.Name));
        // In the device's time zone, like the chat's messages.
        mTime->SetText(
            TimeHelper::GetGameSampleTimeString(TimeHelper::Timestamp2LocalDateTime(static_cast<double>(data.Time))));
        ShowShare(*mReward, data.Rwd);
        mLuckiestMark->SetActive(data.IsLucky);
    }

private:
    void OnBind(Binder& node) override {
        node("mPlayerHead", mPlayerHead)("Texts/mLblName", mName)("Texts/mLblTime", mTime);
        node("mLuky", mLuckiestMark)("mNodeItem", mReward);
    }

    Ref<UIPlayerHead> mPlayerHead;
    Ref<StyledText> mName, mTime;
    Ref<RewardCardRow> mReward;
    Ref<Node> mLuckiestMark;
};

}  // namespace

// ---- the window that opens it ----

void RedPackageView::Open(const Ref<Chat::IMMsgItem>& message) { OpenAlert<RedPackageView>()->SetInitData(message); }

void RedPackageView::OnBind(Binder& node) {
    node("mPlayerHead", mPlayerHead)("mPlayerName", mPlayerName)("mNodeReceive", mReceivePart);
    node("mNodeReceive/mBtnGet", &RedPackageView::OnClickGet)("mNodeMiss", mMissedPart)("mNodeMiss/mTip", mTip);
    // One node serves two ends: OnOpened hides or shows it through mWhoGotWhat, and a press on it
    // leads to the list.
    node("mNodeMiss/mTip2", mWhoGotWhat, &RedPackageView::GoToRankView);
}

// Has to run right after the window is created: OnClickGet and GoToRankView read mMessage, which
// is null until then.
void RedPackageView::SetInitData(const Ref<Chat::IMMsgItem>& message) {
    mMessage = message;
    ShowSender(*mPlayerHead, *message);
    mPlayerName->SetText(SenderText("welfare_event_18", *message));  // "{0}'s red packet"
}

// The chat's message shows the packet as opened, even if this window has closed.
void RedPackageView::OnClickGet() {
    // The callback holds the window weakly, so a pending request doesn't keep a closed window
    // alive. The message is held strongly, as the chat is told in either case.
    const Weak<RedPackageView> window(this);
    const Ref<ActivityUniversalCelebration> event = GetActivity<ActivityUniversalCelebration>();
    const auto onPacketOpened = [window, message = mMessage](const SFSObject& reply) {
        // RedPackages has recorded the packet before it calls back, so a chat message redrawn now
        // finds it as received. Without "rwd" nothing was recorded and there is nothing to redraw.
        // The channel is looked up on arrival of the reply and may be gone by then.
        const Ref<Chat::ChatContext> channel = Systems().Chat()->Channel.GetChannelContext(message->ChannelId);
        if (channel && reply.ContainsKey("rwd")) channel->NotifyHandler();
        if (const auto open = window.Lock()) open->OnOpened(reply);
    };
    event->Packages->GetRedPackageRwd(mMessage->AttachmentId, {event, onPacketOpened});
}

// Received (2) and Seen (3) go on to the list. Expired (0) and Empty (1) stay here and swap the
// button's part for the missed part with its text. Another number leaves the window as it was.
void RedPackageView::OnOpened(const SFSObject& reply) {
    mModel.ParseFrom(reply);
    if (mModel.State == RedPackageModel::Received || mModel.State == RedPackageModel::Seen) return GoToRankView();
    if (mModel.State != RedPackageModel::Expired && mModel.State != RedPackageModel::Empty) return;  // unknown
    mReceivePart->SetActive(false);
    mMissedPart->SetActive(true);
    mWhoGotWhat->SetActive(mModel.ConfigRedPackageCount > 0);  // the server may have forgotten the shares of an old one
    // "You are too late: nothing is left.", "This red packet is too old to be opened."
    mTip->SetText(Lang::GetString(mModel.State == RedPackageModel::Empty ? "welfare_event_22" : "welfare_event_20"));
}

// Hands over the model that OnOpened has parsed, so the list needs no second request.
void RedPackageView::GoToRankView() {
    CloseAlert();
    RedPackageRankView::Open(mMessage, mModel);
}

// ---- who got what ----

void RedPackageRankView::Open(const Ref<Chat::IMMsgItem>& message, const RedPackageModel& package) {
    OpenAlert<RedPackageRankView>()->SetDisplayModel(*message, package);
}

void RedPackageRankView::OnBind(Binder& node) {
    node("Title/txt_Title", mTitle)("mPlayerHead", mPlayerHead)("mTip", mTip)("mNodeItem", mReward);
    node("mLblScan", mSummary)("mTableView", mReceivers)("mLblNoPlayer", mEmptyHint);
}

// The window has two faces. If he has just got his share, it shows that share; otherwise it shows
// the summary of the whole packet. A reply with state Received but no reward counts as the latter,
// so no empty card appears.
void RedPackageRankView::SetDisplayModel(const Chat::IMMsgItem& message, const RedPackageModel& package) {
    const bool isFirst = package.IsFirstReceive();
    // "Red Packet"
    mTitle->SetText(GetActivity<ActivityUniversalCelebration>()->Info.GetLangString("welfare_event_30"));
    ShowSender(*mPlayerHead, message);
    // "Your share of {0}'s red packet:", "{0}'s red packet"
    mTip->SetText(SenderText(isFirst ? "welfare_event_46" : "welfare_event_18", message));
    mReward->SetActive(isFirst);
    ShowShare(*mReward, package.Rwd);
    // SpendTime chooses the sentence. At 0, with 7 receivers, 10 shares and 35 of 50 items taken,
    // it reads "7 of 10 shares taken: 35 of 50 x Gold". Above 0 it gives the 10 shares, the 50
    // items and the time they lasted.
    mSummary->SetActive(!isFirst);
    // "{0} {0:share|shares}, {1} x {3}: all gone in {2}", "{0} of {1} shares taken: {2} of {3} x {4}"
    mSummary->SetText(package.SpendTime > 0
                          ? Lang::GetString("welfare_event_24", package.ConfigRedPackageCount, package.ConfigRwdCount,
                                            TimeHelper::GetTimeDescriptionBySeconds(package.SpendTime), package.RwdName)
                          : Lang::GetString("welfare_event_23", package.Ranks.size(), package.ConfigRedPackageCount,
                                            package.ReceivedRwdCount, package.ConfigRwdCount, package.RwdName));
    mEmptyHint->SetActive(package.Ranks.empty());
    ShowRows<RedPackageRankCell>(mReceivers, package.Ranks);
}

}  // namespace UniversalCelebration
