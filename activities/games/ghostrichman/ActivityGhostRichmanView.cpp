#include "activities/games/ghostrichman/ActivityGhostRichmanView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/AskForNext.h"
#include "activities/common/rewards/TellWhenPlayed.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/games/ghostrichman/ActivityGhostRichman.h"
#include "activities/games/ghostrichman/ActivityGhostRichmanDialogs.h"
#include "engine/anim/Tween.h"
#include "engine/time/Timer.h"
#include "player/models/PlayerModel.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/items/ItemCards.h"
#include "ui/richtext/AsTyped.h"
#include "ui/windows/RewardLists.h"

namespace GhostRichman {

namespace {

constexpr int32_t cellCount = ActivityGhostRichmanGameModel::CellCount;

// Only members of an alliance make offers; everybody may accept them.
bool CheckAlliance() {
    if (Me().IsInAlliance()) return true;
    UIManager::CreateConfirmAlert(Lang::GetString("jika_20"));  // "Join an alliance to make offers of your own..."
    return false;
}

}  // namespace

// ---- the board ----

ActivityGhostRichmanGameView::ActivityGhostRichmanGameView() : mActivity(GetActivity<ActivityGhostRichman>()) {}

void ActivityGhostRichmanGameView::OnBind(Binder& node) {
    node("mCountNode/mCountDesc", mThrowsLeft)("mCountNode/mTaskBtn", &ActivityGhostRichmanTaskView::Open);
    node("mCountNode/mTaskBtn/mTaskTips", mTaskRedDot);
    mPositions.resize(cellCount);
    mItems.resize(cellCount);
    for (int32_t i = 0; i < cellCount; ++i) {
        node(Format("mGameNode/Cell{0}", i), mPositions[i]);
        node(Format("mGameNode/Cell{0}/Card", i), mItems[i]);
    }
    node("mGameNode/mPlayerNode", mPiece)("mGameNode/Middle/mGameTips", mGameTips);
    node("mGameNode/Middle/mStartBtn", &ActivityGhostRichmanGameView::OnClickStart);
    node("mGameNode/Middle/mStartBtn/mStartRedpoint", mStartRedDot);
    node("mGameNode/mStepTipsNode", mStepsPart)("mGameNode/mStepTipsNode/mStepTips", mSteps);
    node("mBottomNode/Materials/mRecordBtn", &ActivityGhostRichmanRecordView::Open);
    node("mBottomNode/Materials/mMaterialNode", mMaterials);
    node("mBottomNode/Materials/mExchangeBtn", &ActivityGhostRichmanGameView::OnClickExchange);
    node("mMask", mMask);
}

void ActivityGhostRichmanGameView::OnInitializeComponent() {
    const auto follow = [this](ReactiveProperty<bool>& tip, const Ref<Node>& dot) {
        tip.Subscribe({this, [dot](bool on) { dot->SetActive(on); }}).AddTo(Disposables());
    };
    follow(mActivity->TaskTip, mTaskRedDot);
    follow(mActivity->MoveTip, mStartRedDot);
    // "Throws left: {0}"
    mActivity->GameModel.MoveCount
        .Subscribe({this, [this](int32_t count) { mThrowsLeft->SetText(Lang::GetString("jika_4", count)); }})
        .AddTo(Disposables());
    ShowMaterials();
    mActivity->BoardChanged.Subscribe({this, &ActivityGhostRichmanGameView::RefreshView}).AddTo(Disposables());
    mActivity->Moved.Subscribe({this, &ActivityGhostRichmanGameView::OnMoved}).AddTo(Disposables());
}

void ActivityGhostRichmanGameView::OnShow() { mActivity->CmdGetPanel(); }

void ActivityGhostRichmanGameView::OnHide() {
    if (!mWalk) return;
    TellGains();
    EndWalk();
}

void ActivityGhostRichmanGameView::OnDestroy() {
    UIItem::OnDestroy();
    if (mWalk) TellGains();
}

// He leaves during a walk, and also gets the gains that his piece hasn't reached yet.
void ActivityGhostRichmanGameView::TellGains() {
    ItemPresenterInfoList gains;
    while (const Ref<ItemPresenterInfo> gain = mActivity->TakeGain()) gains.push_back(gain);
    TellWhenPlayed(*mActivity, 0, gains);
}

void ActivityGhostRichmanGameView::ShowMaterials() {
    constexpr float cardSide = 74;
    const auto bind = [this](ItemCardWithNumber& card, const Ref<ActivityGhostRichmanMaterial>& material) {
        card.SetContextScaleSize({cardSide, cardSide});
        card.SetContext(material);
        const auto show = [card = Ref(&card)](int64_t count) {
            card->SetCommonNumber(count);
            card->SetNumberVisible(true);
            card->SetGray(count == 0);
        };
        material->Count.Subscribe({this, show}).AddTo(Disposables());
    };
    ShowItems<ItemCardWithNumber>(mMaterials, mActivity->GameModel.MaterialList, bind);
}

void ActivityGhostRichmanGameView::RefreshView() {
    constexpr float cardSide = 56;
    const ActivityGhostRichmanGameModel& game = mActivity->GameModel;
    // "A throw takes you {0} to {1} steps."
    mGameTips->SetText(Lang::GetString("jika_24", game.MinStep, game.MaxStep));
    if (game.Items.size() == cellCount - 1)
        for (int32_t i = 1; i < cellCount; ++i) {
            mItems[i]->SetContextScaleSize({cardSide, cardSide});
            mItems[i]->SetContext(game.Items[i - 1], EnumPresenterStyle::NoBorderIconOnlyStyle);
        }
    EndWalk();
}

// Hides the cards that he has reached in this lap. He may have begun the lap on another device.
void ActivityGhostRichmanGameView::ShowCards() {
    const int32_t lapStart = mActivity->GameModel.TotalStep / cellCount * cellCount;
    for (int32_t i = 0; i < cellCount; ++i)
        mItems[i]->SetActive(i > 0 && std::ranges::count(mActivity->MoveRecord, lapStart + i) == 0);
}

void ActivityGhostRichmanGameView::OnClickStart() {
    if (mActivity->GameModel.MoveCount.Value() > 0) return mActivity->CmdJump();
    // "You have no throw left. Tasks bring more."
    UIManager::CreateConfirmAlert(Lang::GetString("jika_42"), &ActivityGhostRichmanTaskView::Open,
                                  Lang::GetString("rts_name_995237"));  // "Quests"
}

void ActivityGhostRichmanGameView::OnClickExchange() {
    if (CheckAlliance()) OpenAlert<ActivityGhostRichmanGroundingView>();
}

// ---- the walk: from stop to stop, which are the start cell and the last one ----

void ActivityGhostRichmanGameView::OnMoved(int32_t from, int32_t to) {
    constexpr double secondsOfTheTip = 2;
    if (!IsVisible() || from == to) return;
    mSteps->SetText(Lang::GetString("jika_6", to - from));  // "{0} {0:step|steps}!"
    mStepsPart->SetActive(true);
    mStepTimer = Timer::After(secondsOfTheTip, {this, [this] { mStepsPart->SetActive(false); }});
    Walk(from, to);
}

void ActivityGhostRichmanGameView::Walk(int32_t from, int32_t to) {
    constexpr double secondsOfAStep = 0.5;
    const int32_t stop = std::min(to, (from / cellCount + 1) * cellCount);
    mMask->SetActive(true);
    mWalk = Tween::Sequence();
    for (int32_t step = from + 1; step <= stop; ++step)
        mWalk->Append(Tween::MoveLocal(mPiece, mPositions[step % cellCount]->LocalPosition(), secondsOfAStep));
    mWalk->OnComplete({this, [this, stop, to] { OnStop(stop, to); }});
}

void ActivityGhostRichmanGameView::OnStop(int32_t reached, int32_t to) {
    if (reached % cellCount == 0) {
        for (int32_t i = 1; i < cellCount; ++i) mItems[i]->SetActive(true);
        ToastOf("jika_36");  // "A new lap! The board is full again."
    }
    const auto goOn = [this, reached, to, walk = mWalk] {
        if (mWalk != walk) return;  // a new board has come
        if (reached < to)
            Walk(reached, to);
        else
            EndWalk();
    };
    const Ref<ItemPresenterInfo> gain = mActivity->TakeGain();
    if (!gain) return goOn();
    UIManager::CreateGetRewardListAlert({gain})->OnDestroyListen = {this, goOn};
}

void ActivityGhostRichmanGameView::EndWalk() {
    if (const Ref<TweenSequence> walk = std::exchange(mWalk, nullptr)) walk->Kill();
    mPiece->SetLocalPosition(mPositions[mActivity->GameModel.TotalStep % cellCount]->LocalPosition());
    mMask->SetActive(false);
    ShowCards();
}

// ---- offers ----

namespace {

class ActivityGhostRichmanExchangeCell : public UIItem {
public:
    Callback<> ClickAction;

    void Binding(const Ref<ActivityGhostRichmanSingleExchangeModel>& offer) {
        const bool isKnown = !offer->PlayerUid.empty();  // an offer may come without its player
        mHead->SetPlayerInfo(isKnown ? offer->PlayerUid : "0", isKnown ? offer->PlayerPic : -1);
        mPlayerName->SetText(isKnown ? AsTyped(offer->PlayerName) : "");
        ShowMaterial(*mFrom, offer->FromMaterial);
        ShowMaterial(*mTo, offer->ToMaterial);
        mButton->SetStyle(offer->IsSelf ? ButtonStyleEnum::SmallTextButtonRed : ButtonStyleEnum::SmallTextButtonBlue);
        mButton->SetButtonText(Lang::GetString(offer->IsSelf ? "jika_43" : "jika_8"));  // "Take Back", "Swap"
    }

private:
    void OnBind(Binder& node) override {
        node("PlayerHead", mHead)("mPlayerName", mPlayerName)("From/mFromNode", mFrom)("To/mToNode", mTo);
        node("mBtn", mButton, [this] { ClickAction(); });
    }
    static void ShowMaterial(ItemCardWithNumber& card, const Ref<ActivityGhostRichmanMaterial>& material) {
        constexpr float cardSide = 68;
        card.SetContextScaleSize({cardSide, cardSide});
        card.SetContext(material);
    }

    Ref<UIPlayerHead> mHead;
    Ref<StyledText> mPlayerName;
    Ref<ItemCardWithNumber> mFrom, mTo;
    Ref<StyledButton> mButton;
};

}  // namespace

ActivityGhostRichmanExchangeView::ActivityGhostRichmanExchangeView() : mActivity(GetActivity<ActivityGhostRichman>()) {}

void ActivityGhostRichmanExchangeView::OnBind(Binder& node) {
    node("mTabView", mOffers)("mTabView/mNoTips", mNoOffers);
}

void ActivityGhostRichmanExchangeView::OnInitializeComponent() {
    const auto loadMore = [this] {
        if (mOffers->IsContentBottom(0)) mActivity->CmdGetExchangePanel(/*isNew=*/false);
    };
    mOffers->onTableViewEndDrag.AddListener({this, loadMore});
    mActivity->Offers.Changed.Subscribe({this, &ActivityGhostRichmanExchangeView::RefreshView}).AddTo(Disposables());
}

void ActivityGhostRichmanExchangeView::OnShow() {
    mOffers->ResetScroll();
    mActivity->CmdGetExchangePanel(/*isNew=*/true);
}

void ActivityGhostRichmanExchangeView::RefreshView() {
    mNoOffers->SetActive(mActivity->Offers.Models.empty());
    const auto bind = [this](ActivityGhostRichmanExchangeCell& cell, const auto& offer) {
        cell.ClickAction = {this, [this, offer] { OnClickCell(offer); }};
        cell.Binding(offer);
    };
    ShowRows<ActivityGhostRichmanExchangeCell>(mOffers, mActivity->Offers.Models, bind);
}

void ActivityGhostRichmanExchangeView::OnClickCell(const Ref<ActivityGhostRichmanSingleExchangeModel>& offer) {
    const ActivityGhostRichmanGameModel& game = mActivity->GameModel;
    const Callback<> accept{this, [this, offer] { Accept(offer); }};
    // "Do you want to take back your offer?"
    if (offer->IsSelf) return void(UIManager::CreateConfirmAlert(Lang::GetString("jika_44"), accept));
    const auto ownMaterial = game.Material(offer->ToMaterial->Id);
    if (!ownMaterial || ownMaterial->Count.Value() < offer->ToMaterial->Count.Value())
        return void(UIManager::CreateConfirmAlert(Lang::GetString("jika_21")));  // "You don't have that material."
    // "Do you want to give {0} for {1}? You can accept {2} more..."
    UIManager::CreateConfirmAlert(
        Lang::GetString("jika_22", offer->ToMaterial->Name(), offer->FromMaterial->Name(), game.BuyRange.Left()),
        accept);
}

void ActivityGhostRichmanExchangeView::Accept(const Ref<ActivityGhostRichmanSingleExchangeModel>& offer) {
    const Quota& accepted = mActivity->GameModel.BuyRange;
    // The same request takes back an offer of his own, which needs no room in the limit.
    if (accepted.Left() > 0 || offer->IsSelf) return mActivity->CmdBuyMaterial(offer);
    UIManager::CreateConfirmAlert(Lang::GetString("jika_29", accepted.Most));  // "You have accepted {0}..."
}

// ---- rewards ----

ActivityGhostRichmanRewardView::ActivityGhostRichmanRewardView() : mActivity(GetActivity<ActivityGhostRichman>()) {}

void ActivityGhostRichmanRewardView::OnBind(Binder& node) { node("mTabView", mOffers); }

void ActivityGhostRichmanRewardView::OnInitializeComponent() {
    mActivity->RewardsChanged.Subscribe({this, &ActivityGhostRichmanRewardView::RefreshView}).AddTo(Disposables());
}

void ActivityGhostRichmanRewardView::OnShow() { mActivity->CmdGetRewardPanel(); }

void ActivityGhostRichmanRewardView::RefreshView() {
    ShowRows<ExchangeRow>(mOffers, mActivity->Rewards, [this](ExchangeRow& row, const auto& reward) {
        const auto exchange = [event = mActivity.Raw(), id = reward->Id] { event->CmdGetReward(id); };
        const auto ask = [event = mActivity, exchange, reward] {
            // "Do you want to exchange {0} for {1}?"
            UIManager::CreateConfirmAlert(ExchangeQuestion("jika_39", {{reward, 1}}), {event, exchange});
        };
        const auto onChecked = [event = mActivity.Raw(), reward] {
            reward->SaveNeedTips();
            event->RefreshRedPoint();
        };
        row.Binding(reward, {this, ask}, {mActivity, onChecked});
    });
}

// ---- the page ----

ActivityGhostRichmanView::ActivityGhostRichmanView() : mActivity(GetActivity<ActivityGhostRichman>()) {}

void ActivityGhostRichmanView::OnBind(Binder& node) {
    node("mTimeNode", mTime)("mTabNode", mTabs)("mContent/mGame", mGameView);
    node("mContent/mExchange", mExchangeView)("mContent/mReward", mRewardView);
}

void ActivityGhostRichmanView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    // "Board", "Offers", "Rewards"
    mTabs->InitTabs({Lang::GetString("jika_1"), Lang::GetString("jika_2"), Lang::GetString("jika_3")});
    mTabs->onTabChanged.AddListener({this, &ActivityGhostRichmanView::OnTabChanged});
    mActivity->TabWanted.Subscribe({this, [this](int32_t index) { mTabs->Select(index); }}).AddTo(Disposables());
    mActivity->OneTabTip.Subscribe({this, [this](bool on) { mTabs->SetRedPoint(BoardTab, on); }}).AddTo(Disposables());
    mActivity->ThreeTabTip.Subscribe({this, [this](bool on) { mTabs->SetRedPoint(RewardsTab, on); }})
        .AddTo(Disposables());
    AskEachDay(*mActivity, {mActivity, &ActivityGhostRichman::RefreshSoon}).AddTo(Disposables());
    mActivity->CmdGetTaskPanel();
    mActivity->CmdGetRewardPanel();
}

void ActivityGhostRichmanView::OnTabChanged(int32_t index) {
    if (index == OffersTab) CheckAlliance();
    mGameView->SetActive(index == BoardTab);
    mExchangeView->SetActive(index == OffersTab);
    mRewardView->SetActive(index == RewardsTab);
}

}  // namespace GhostRichman
