/*
 * Builds the event page, the card dialog and the history dialog. Each fetches the activity when
 * constructed, binds its nodes in OnBind, and fills them in OnInitializeComponent from the
 * activity's model. The page redraws whenever the activity reports changed data, and requests the
 * rankings itself when their tab is opened. Cards are sent through the activity, and the history
 * opens the same card dialog with input turned off.
 */
#include "activities/games/newyearinteract/NewYearInteractViews.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/AskForNext.h"
#include "activities/common/ranks/ActivityRankRewardPlayerView.h"
#include "activities/common/ranks/RTSActivityBossRankData.h"
#include "activities/framework/ActivitySystem.h"
#include "app/platform/PublishHelper.h"
#include "ui/ViewParts.h"
#include "ui/richtext/AsTyped.h"

namespace NewYearInteract {

// ---- the page ----

NewYearInteractMainView::NewYearInteractMainView() : mActivity(GetActivity<NewYearInteractActivity>()) {}

// The rank data is a complete type here, through the includes above, as the vector's destructor
// requires.
NewYearInteractMainView::~NewYearInteractMainView() = default;

void NewYearInteractMainView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("TopTab", mTabs)("mNodeTask", mTaskPage)("mNodeTask/mTableView", mRows);
    node("mNodeTask/Widget/mLblReset", mTimeToReset);
    node("mNodeTask/Widget/mBtnHistory", [this] { mActivity->ShowHistory(); });
    node("mNodeRank", mRankPage)("mNodeRank/RankTab", mRankTabs)("mNodeRank/mNodeRankList", mRankParent);
}

void NewYearInteractMainView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    mRows->SetUp(*mActivity, ClaimOrGo<NewYearInteractTaskModel>({mActivity, &NewYearInteractActivity::GetTaskRwd}));
    mTimeToReset->Pattern = Lang::GetString("NewYearInteract_5");  // "New free greetings in {0}"
    mTabs->InitTabs({Lang::GetString("NewYearInteract_2"), Lang::GetString(Lang::Ranking)});  // "Tasks"
    mTabs->onTabChanged.AddListener({this, &NewYearInteractMainView::OnTabChanged});
    // "Snowballs", "Cards"
    mRankTabs->InitTabs({Lang::GetString("NewYearInteract_34"), Lang::GetString("new_year_goods_name3")});
    mRankTabs->onTabChanged.AddListener({this, &NewYearInteractMainView::ShowRanks});
    mPlayerRankView = AddSubitemToNode<ActivityRankRewardPlayerView>(mRankParent);
    // Subscribed before GetViewData is called, so that an answer that comes at once is not missed.
    // The subscription ends with the view's Disposables.
    mActivity->DataChanged.Subscribe({this, &NewYearInteractMainView::RefreshView}).AddTo(Disposables());
    mActivity->GetViewData();
}

// Runs on each DataChanged. It sets the countdown to the coming midnight anew and hands over
// GetViewData as the request to make then, so that the free greetings are renewed while the page
// is open.
void NewYearInteractMainView::RefreshView() {
    AskForNext(*mTimeToReset, TimeHelper::GetTomorrowTimeInSec(), *mActivity,
               {mActivity, &NewYearInteractActivity::GetViewData});
    mRows->ShowTasks(mActivity->Model.Tasks);
    // The dot calls the player to the tasks, so it stays off while that tab is the one shown.
    // OnTabChanged keeps the same rule.
    mTabs->SetRedPoint(TasksTab, mTabs->SelectedIndex() != TasksTab && mActivity->Info.Bulb.Value());
}

void NewYearInteractMainView::OnTabChanged(int32_t index) {
    mTaskPage->SetActive(index == TasksTab);
    mRankPage->SetActive(index == RankingTab);
    mTabs->SetRedPoint(TasksTab, index != TasksTab && mActivity->Info.Bulb.Value());
    if (index != RankingTab) return;
    // Forced because Snowballs may already be the selected tab, and ShowRanks has to run again for
    // it. On the first visit mRanks is still empty, so ShowRanks returns at once and the reply to
    // AskRanks draws the list.
    mRankTabs->Select(Snowballs, /*force=*/true);
    // Once a reply has brought card rewards, it is kept for the life of the page. Without them
    // each visit to the tab asks again. The empty test must come first, as it guards the index.
    if (mRanks.empty() || mRanks[Cards].FinalPlayerRewards.Items().empty()) AskRanks();
}

void NewYearInteractMainView::AskRanks() {
    const auto onRanks = [this](const SFSObject& reply) {
        // Both entries are made before either is parsed, so a filled mRanks has a place for each
        // Ranking value and nothing of an older reply remains.
        mRanks = std::vector<RTSActivityBossRankData>(RankingCount);
        mRanks[Snowballs].ParseFrom(reply.GetSFSObject("s"));
        mRanks[Cards].ParseFrom(reply.GetSFSObject("c"));
        // The tab is read when the reply arrives, since the player may have moved to Cards while
        // waiting.
        ShowRanks(mRankTabs->SelectedIndex());
    };
    mActivity->Request("new.year.interaction.rank").Loading().Send({this, onRanks});
}

void NewYearInteractMainView::ShowRanks(int32_t index) {
    // Covers the time before the first reply too: the size is 0 then, so even index 0 is refused.
    if (index < 0 || index >= std::ssize(mRanks)) return;
    constexpr float pictureScale = 0.6f;
    // A reference to the view's own look. One view serves both rankings, so the icon is set again
    // for each tab before ShowView draws the rows.
    ActivityRankRowLook& look = mPlayerRankView->Look;
    look.ScorePicName = index == Snowballs ? "icon_newyearsnowball" : "icon_newyearcard";
    look.ScorePicScale = {pictureScale, pictureScale};
    look.CellScoreDesc = "{0}";
    look.CellScoreDesc_zero = Lang::GetString("NewYearInteract_none");
    mPlayerRankView->ShowView(mRanks[index].SelfModel, mRanks[index].FinalPlayerRewards,
                              /*titleName=*/" ");  // an empty one would keep the row's own
}

// ---- a card ----

NewYearInteractCardDialog::NewYearInteractCardDialog() : mActivity(GetActivity<NewYearInteractActivity>()) {}

void NewYearInteractCardDialog::Open(const SendNewYearInteractGiftParams& gift) {
    const Ref<NewYearInteractCardDialog> card = OpenAlert<NewYearInteractCardDialog>();
    card->SetParam(gift);
    card->Alert()->SetClickBGClose(true);
}

// Open returns nothing, so the new card is fetched as the top alert. Nothing may open another
// alert between the two calls.
void NewYearInteractCardDialog::OpenToRead(const std::string& title, const std::string& content) {
    Open({.TitleStr = title, .ContentStr = content});
    TopAlert<NewYearInteractCardDialog>()->ShowCardDetailOnly();
}

void NewYearInteractCardDialog::OnBind(Binder& node) {
    node("Card/mEffect", mEffect)("Other/mLight", mLight);
    node("Card/mTitle", mTitle)("Card/mContent", mContent)("Other", mSendPart)("Other/mLblEditTips", mEditHint);
    node("Other/mBtn", mSendButton, &NewYearInteractCardDialog::OnClickSend)("Other/mLblLimit", mFreeGiftsLeft);
    // Both buttons share one handler, which is not told which was pressed. Whether the greeting is
    // free or has to be paid for is left to SendGift.
    node("Other/mBtnBuy", mBuyButton, &NewYearInteractCardDialog::OnClickSend);
}

void NewYearInteractCardDialog::OnInitializeComponent() {
    const NewYearInteractModel& model = mActivity->Model;
    // Read once, when the card is set up. With 2 free greetings left the plain button and the line
    // with the 2 are shown; with 0 the gold button with the price takes their place.
    const bool isFree = model.LeftFreeTimes > 0;
    const bool mayWrite = !PublishHelper::IsKEL_CN_Channel();  // there, cards keep their preset texts
    const auto effects = AssetBundleLocator::CreateWithFix("Effects_remote/res.assetbundle");
    CreateRemoteEffect(effects, "E_NewYearInteractCard", mEffect);
    CreateRemoteEffect(effects, "E_NewYearInteractCard_light", mLight);
    mTitle->SetCharacterLimit(model.TitleMaxLength);
    mContent->SetCharacterLimit(model.ContentMaxLength);
    mSendButton->SetActive(isFree);
    mBuyButton->SetActive(!isFree);
    mBuyButton->SetButtonLabelString(Lang::GetString("NewYearInteract_send"));
    mBuyButton->SetSpriteName("ui_gold");
    mBuyButton->SetNumberText(std::to_string(model.Price));
    mFreeGiftsLeft->SetActive(isFree);
    mFreeGiftsLeft->SetText(Lang::GetString("NewYearInteract_17", model.LeftFreeTimes));  // "Free greetings left..."
    mEditHint->SetActive(mayWrite);
    for (const Ref<InputField>& field : {mTitle, mContent}) field->SetInteractable(mayWrite);
}

void NewYearInteractCardDialog::SetParam(const SendNewYearInteractGiftParams& gift) {
    mGift = gift;
    mTitle->SetText(gift.TitleStr);
    mContent->SetText(gift.ContentStr);
}

// Has to come after OnInitializeComponent, which would otherwise turn input on again wherever
// writing is allowed.
void NewYearInteractCardDialog::ShowCardDetailOnly() {
    mSendPart->SetActive(false);
    for (const Ref<InputField>& field : {mTitle, mContent}) field->SetInteractable(false);
}

void NewYearInteractCardDialog::OnClickSend() {
    // Just the two texts are taken from the fields. The rest of mGift stays as SetParam stored it.
    mGift.TitleStr = mTitle->GetText();
    mGift.ContentStr = mContent->GetText();
    // The card closes when SendGift calls back, so what was typed stays on screen until then.
    mActivity->SendGift(mGift, {this, [this] { CloseAlert(); }});
}

// ---- the history ----

namespace {

// One row of the history: a line of text for a snowball, or one with a "Details" link for a card,
// which a tap opens to read.
class NewYearInteractHistoryCell : public UIItem {
public:
    void Binding(const NewYearInteractHistoryModel& data, int32_t dataIndex) {
        // Copied so that the tap handler, bound once in OnBind, finds the gift that the cell shows
        // now, also after the cell was given another row.
        mModel = data;
        mBackground->SetActive(dataIndex % 2 == 0);
        mText->SetText(TextOf(data));
    }

private:
    void OnBind(Binder& node) override {
        node("mBg", mBackground)("mLbl", mText);
        node("", [this] {
            if (mModel.ItemType != EnumNewYearInteractItemType::SnowBall)
                NewYearInteractCardDialog::OpenToRead(mModel.Title, mModel.Content);
        });
    }

    // Empty for a kind of gift that only a newer server knows.
    static std::string TextOf(const NewYearInteractHistoryModel& gift) {
        const bool isReceived = gift.InteractType == EnumNewYearInteractType::Receive;
        // Picks the first key for a received gift and the second for a sent one: a received card
        // reads NewYearInteract_23, a sent one NewYearInteract_26. The user name passes through
        // AsTyped because it joins a text in which color tags are used.
        const auto text = [&](const char* received, const char* sent) {
            return Lang::GetString(isReceived ? received : sent, gift.TimeStr, AsTyped(gift.UserName));
        };
        // There is no default case, so that a compiler can warn when the enum gains a kind that
        // has no text here.
        switch (gift.ItemType) {
            case EnumNewYearInteractItemType::SnowBall: return text("NewYearInteract_24", "NewYearInteract_25");
            case EnumNewYearInteractItemType::Card:
                return text("NewYearInteract_23", "NewYearInteract_26") +
                       Format("\n<color=#73FFF3FF>{0}</color>", Lang::GetString(115331));  // "Details"
        }
        return "";
    }

    NewYearInteractHistoryModel mModel;
    Ref<Node> mBackground;
    Ref<StyledText> mText;
};

}  // namespace

NewYearInteractHistoryDialog::NewYearInteractHistoryDialog() : mActivity(GetActivity<NewYearInteractActivity>()) {}

void NewYearInteractHistoryDialog::Open() { OpenAlert<NewYearInteractHistoryDialog>(); }

void NewYearInteractHistoryDialog::OnBind(Binder& node) {
    node("TopTab", mTabs)("mTableView", mRows)("mLblTip", mEmptyHint);
}

void NewYearInteractHistoryDialog::OnInitializeComponent() {
    // "Received", "Sent"
    mTabs->InitTabs({Lang::GetString("NewYearInteract_21"), Lang::GetString("NewYearInteract_22")});
    mTabs->onTabChanged.AddListener({this, &NewYearInteractHistoryDialog::ShowTab});
    // Called directly to fill the first list without waiting for a tab change.
    ShowTab(ReceivedTab);
}

// Shows what the model already holds and asks the server for nothing. An index other than
// ReceivedTab shows the sent gifts.
void NewYearInteractHistoryDialog::ShowTab(int32_t index) {
    const NewYearInteractModel& model = mActivity->Model;
    const std::vector<NewYearInteractHistoryModel>& gifts =
        index == ReceivedTab ? model.ReceiveHistorys : model.GiveHistorys;
    mEmptyHint->SetActive(gifts.empty());
    ShowRows<NewYearInteractHistoryCell>(mRows, gifts);
}

}  // namespace NewYearInteract
