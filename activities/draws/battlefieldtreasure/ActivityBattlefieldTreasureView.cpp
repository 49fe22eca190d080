/*
 * Shows the chest's page: a bar of stages, his treasures and one button, with a second tab for the
 * ranking. The event's data stays in the activity: a press sends a request, the reply changes the
 * activity's model, and ModelChanged brings RefreshView, which redraws the treasure page from that
 * model. The button's text and its action are worked out separately from the same two facts,
 * whether he has treasures and how many stages he can claim. On another server a hint replaces the
 * tabs and the content.
 */
#include "activities/draws/battlefieldtreasure/ActivityBattlefieldTreasureView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/ranks/ActivityRankRewardPlayerView.h"
#include "activities/common/rewards/RewardBar.h"
#include "activities/draws/battlefieldtreasure/ActivityBattlefieldTreasureSelectView.h"
#include "activities/draws/battlefieldtreasure/BattlefieldTreasureActivity.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/payments/recharges/RechargeOffer.h"
#include "login/session/SessionSystem.h"
#include "ui/ViewParts.h"
#include "ui/bars/UIActionProvider.h"
#include "ui/items/ItemCards.h"

namespace BattlefieldTreasure {

namespace {

// The goal beside what he has, such as 60/100: that of the next stage, or of the last one when all are reached. With
// exactly 100 it stays 100/100 until he has claimed.
int64_t TargetOf(const std::vector<RewardBarMark>& marks, int64_t done, bool canClaim) {
    // Begins with the highest goal, which is also the answer when nothing is left to reach;
    // without marks it stays 0.
    int64_t target = 0;
    for (const RewardBarMark& mark : marks) target = std::max(target, mark.Goal);
    // With goals 0, 100 and 500: 60 gives 100; 100 gives 100 while a stage can be claimed and 500
    // afterwards; 700 gives 500. A free stage is skipped, or the goal would read 0 at the start.
    for (const RewardBarMark& mark : marks)
        if (mark.Goal > 0 && (mark.Goal > done || (canClaim && mark.Goal == done)))
            target = std::min(target, mark.Goal);
    return target;
}

}  // namespace

ActivityBattlefieldTreasureView::ActivityBattlefieldTreasureView()
    : mActivity(GetActivity<BattlefieldTreasureActivity>()) {}

void ActivityBattlefieldTreasureView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("mTopTab", mTabs)("mLblCrossServer", mAwayHint);
    node("mLayerContent", mContent)("mLayerContent/mNodeRank", mRankView);
    node("mLayerContent/mNodeTreasure", mTreasurePage)("mLayerContent/mNodeTreasure/mNodeBar", mStages);
    node("mLayerContent/mNodeTreasure/Progress/mSprGold", mGoldIcon);
    node("mLayerContent/mNodeTreasure/Progress/mLblProgress1", mReached);
    node("mLayerContent/mNodeTreasure/Progress/mLblProgress2", mGoal);
    node("mLayerContent/mNodeTreasure/mLblTip", mTip);
    node("mLayerContent/mNodeTreasure/Box/mStackPanelItems", mTreasures);
    node("mLayerContent/mNodeTreasure/mHint", mEmptyHint);
    node("mLayerContent/mNodeTreasure/Bottom/mBtnOperation", mActionButton,
         &ActivityBattlefieldTreasureView::OnClickOperation);
    node("mLayerContent/mNodeTreasure/Bottom/mBtnOperation/mNodeTip", mRedDot);
    node("mLayerContent/mNodeTreasure/Bottom/mBtnOperation/mNodeTip/mLblTipNum", mClaimableCount);
}

void ActivityBattlefieldTreasureView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    const bool isAway = User().IsInAnyCrossServerState();
    ShowAwayHint(isAway);
    // Nothing has been subscribed or asked for by now, so the hint stays for as long as this page
    // does.
    if (isAway) return;  // the reply may also say later that he is away
    mTabs->InitTabs({Lang::GetString("New_accrual_recharg3"), Lang::GetString(Lang::Ranking)});  // "Treasure"
    mTabs->onTabChanged.AddListener({this, &ActivityBattlefieldTreasureView::ShowTab});
    mActivity->ModelChanged.Subscribe({this, &ActivityBattlefieldTreasureView::RefreshView}).AddTo(Disposables());
    ShowTab(TreasureTab);
    // Shows at once what the activity already holds. The reply to the request below comes back
    // through ModelChanged, so the subscription has to stand before it.
    RefreshView();
    mActivity->SendGetData();
}

void ActivityBattlefieldTreasureView::ShowAwayHint(bool isAway) {
    mTabs->SetActive(!isAway);
    mContent->SetActive(!isAway);
    mAwayHint->SetActive(isAway);
}

// The index follows the order of the texts given to InitTabs: 0 is TreasureTab, 1 is RankingTab.
// The ranks are requested anew on each switch to their tab.
void ActivityBattlefieldTreasureView::ShowTab(int32_t tab) {
    mTreasurePage->SetActive(tab == TreasureTab);
    mRankView->SetActive(tab == RankingTab);
    mActivity->SetSafeBound(tab == RankingTab ? EShowSafeBound::enUpSafeBound : EShowSafeBound::enDoubleSafeBound);
    if (tab == RankingTab) mRankView->AskRanks(mActivity->RankRequest());
}

void ActivityBattlefieldTreasureView::RefreshView() {
    ShowAwayHint(mActivity->Model.IsCrossServer);
    RefreshStages();
    RefreshTreasureItems();
    RefreshBtnStatus();
}

// The stage that the bar shows: one that he can claim, else the next one to reach; none once he has claimed all.
Ptr<BattlefieldTreasureStageModel> ActivityBattlefieldTreasureView::NextStage() const {
    // The order of the two is the priority: the whole list is searched for a Reached stage before
    // a Closed one counts. Claimed, Closed, Reached gives the third, not the second.
    for (const auto status : {BattlefieldTreasureStageModel::Reached, BattlefieldTreasureStageModel::Closed}) {
        const auto found = std::ranges::find(mActivity->Model.Stages, status, &BattlefieldTreasureStageModel::Status);
        if (found != mActivity->Model.Stages.end()) return found->Raw();
    }
    return nullptr;
}

std::string ActivityBattlefieldTreasureView::Money(const std::string& amount) const {
    return (mActivity->Model.IsCn ? "¥" : "") + amount;
}

// They stand at equal distances, and a free stage at the bar's start.
std::vector<RewardBarMark> ActivityBattlefieldTreasureView::MarksOfStages() {
    const BattlefieldTreasureInfoModel& model = mActivity->Model;
    const auto count = static_cast<double>(model.Stages.size());
    // Looks at the first stage alone, so a free stage has to come first in the list.
    const bool hasFree = !model.Stages.empty() && model.GetStageProgress(*model.Stages.front()) == 0;
    const Callback<> claim{this, &ActivityBattlefieldTreasureView::OnClickOperation};  // as the button below does
    std::vector<RewardBarMark> marks;
    for (const Ref<BattlefieldTreasureStageModel>& stage : model.Stages) {
        const int64_t goal = model.GetStageProgress(*stage);
        const auto place = static_cast<double>(marks.size());
        // Four stages stand at 1/4, 2/4, 3/4 and 1. If the first is free, they stand at 0, 1/3,
        // 2/3 and 1. The max keeps a lone free stage at 0/1 rather than 0/0. A box gets an action
        // only while its stage is Reached.
        marks.push_back({.Goal = goal,
                         .Icon = "battlefield_treasure_box",
                         .IsClaimed = stage->Status == BattlefieldTreasureStageModel::Claimed,
                         .OnClick = stage->Status == BattlefieldTreasureStageModel::Reached ? claim : nullptr,
                         .Text = Money(Format("{0:###,##0}", goal)),
                         .Amount = std::to_string(stage->Num),
                         .At = hasFree ? place / std::max(count - 1, 1.0) : (place + 1) / count});
    }
    return marks;
}

void ActivityBattlefieldTreasureView::RefreshStages() {
    const BattlefieldTreasureInfoModel& model = mActivity->Model;
    const std::vector<RewardBarMark> marks = MarksOfStages();
    const int64_t done = model.GetCurProgress();
    const bool canClaim = model.Claimable() > 0;
    const int64_t target = TargetOf(marks, done, canClaim);
    mStages->ShowMarks(done, marks);
    mGoldIcon->SetActive(!model.IsCn);
    mReached->SetText(Money(std::to_string(done)));
    // Warns at 60/100, but not while a stage waits to be claimed, nor once the last goal is
    // reached.
    mReached->SetColorOverride(WarnIf(!canClaim && done < target));
    mGoal->SetText("/ " + Money(std::to_string(target)));
    ShowNextStage();
}

// No next stage can also mean that the list of stages is empty. The text then stays empty too, as
// nothing has been opened.
void ActivityBattlefieldTreasureView::ShowNextStage() {
    if (const Ptr<BattlefieldTreasureStageModel> next = NextStage())
        mTip->SetText(Lang::GetString("New_accrual_recharg13") + " " +       // "Treasures of the next stage:"
                      Lang::GetString("New_accrual_recharg14", next->Num));  // "{0}"
    else
        // "All stages are open."
        mTip->SetText(mActivity->Model.Stages.empty() ? "" : Lang::GetString("New_accrual_recharg25"));
}

void ActivityBattlefieldTreasureView::RefreshTreasureItems() {
    constexpr size_t places = 15;  // empty ones, until he has chosen
    constexpr float cardSide = 100;
    RefList<TreasureItemModel> treasures = mActivity->Model.ListMyItems;
    mEmptyHint->SetActive(treasures.empty());
    // Pads the local list with nulls, which the binding below draws as empty places. ListMyItems
    // itself must stay empty, since the button takes that as the sign that he hasn't chosen.
    if (treasures.empty()) treasures.resize(places);
    const auto bind = [](ItemCardWithNumber& card, const Ref<TreasureItemModel>& treasure) {
        card.SetContextScaleSize({cardSide, cardSide});
        card.SetContext(treasure ? treasure->ItemPresenterInfo : nullptr,
                        treasure ? EnumPresenterStyle::NormalStyle : EnumPresenterStyle::EmptyStyle);
        card.SetNumberVisible(bool(treasure));
        card.ItemPresenter()->SetGot(treasure && treasure->Picked);
    };
    ShowItems<ItemCardWithNumber>(mTreasures, treasures, bind);
}

// Tests the same cases in the same order as OnClickOperation. A change to one needs the same
// change to the other, or the text would promise something else than the press does.
void ActivityBattlefieldTreasureView::RefreshBtnStatus() {
    const int32_t claimable = mActivity->Model.Claimable();
    const bool hasChosen = !mActivity->Model.ListMyItems.empty();
    const auto showButton = [this](const char* text, ButtonStyleEnum style) {
        mActionButton->SetStyle(style);
        mActionButton->SetButtonText(Lang::GetString(text));
    };
    if (!hasChosen)
        showButton("New_accrual_recharg6", ButtonStyleEnum::LargeButtonNormalBlue);  // "Choose Treasures"
    else if (claimable > 0)
        showButton("battlefield_treasure_open", ButtonStyleEnum::LargeButtonNormalYellow);
    else
        showButton("108525", ButtonStyleEnum::LargeButtonNormalGreen);  // "Go"
    // Before he has chosen, reached stages don't light the dot, as a press then leads to the
    // choice and claims nothing.
    mRedDot->SetActive(hasChosen && claimable > 0);
    // One waiting stage shows the bare dot; from two on, their number is written as well.
    mClaimableCount->SetText(claimable > 1 ? std::to_string(claimable) : "");
}

// Also runs for a press on a Reached box of the bar. The choice comes first: while he has no
// treasures, even such a press leads to the selection.
void ActivityBattlefieldTreasureView::OnClickOperation() {
    if (mActivity->Model.ListMyItems.empty())
        ActivityBattlefieldTreasureSelectView::Open();
    else if (mActivity->Model.Claimable() > 0)
        mActivity->SendGetReward();
    else
        GoToRecommendedPacks();
}

}  // namespace BattlefieldTreasure
