/*
 * Draws the page of a treasure event from the activity's Model. One tab shows the ladder of
 * stages, the items he chose and a single button; the other asks for the ranking each time it is
 * opened. The page changes nothing in the Model itself: a tap on the button sends a request or
 * opens another window, and the redraw follows from ModelChanged. What the button looks like and
 * what it does are worked out apart, both from ListMyItems and Claimable(), so the two must keep
 * the same order of cases. In a cross-server state a label takes the place of all this.
 */
#include "activities/battlefieldtreasure/ActivityBattlefieldTreasureView.h"

#include "activities/battlefieldtreasure/ActivityBattlefieldTreasureSelectView.h"
#include "activities/battlefieldtreasure/BattlefieldTreasureActivity.h"
#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/ActivityRankRewardPlayerView.h"
#include "activities/common/RewardBar.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/recharges/RechargeOffer.h"
#include "login/session/SessionSystem.h"
#include "ui/ViewParts.h"
#include "ui/bars/UIActionProvider.h"
#include "ui/items/ItemCards.h"

namespace BattlefieldTreasure {

namespace {

// The values are the indexes that the tab bar reports, so they must follow the order of the labels
// given to InitTabs.
enum Tab { Treasure, Ranking };

// Groups by thousands: 12345 becomes "¥12,345" as money and "12,345" otherwise. The last 0 of the
// pattern keeps an amount of zero visible.
std::string AmountText(bool isMoney, int64_t amount) {
    return Format(isMoney ? "¥{0:###,##0}" : "{0:###,##0}", amount);
}

}  // namespace

ActivityBattlefieldTreasureView::ActivityBattlefieldTreasureView()
    : mActivity(GetActivity<BattlefieldTreasureActivity>()) {
    SetAsset("activity");
}
ActivityBattlefieldTreasureView::~ActivityBattlefieldTreasureView() = default;

void ActivityBattlefieldTreasureView::OnBind(Binder& node) {
    node("mNodeTime", mNodeTime)("mTopTab", mTopTab)("mLblCrossServer", mLblCrossServer);
    node("mLayerContent", mLayerContent)("mLayerContent/mNodeRank", mNodeRank);
    node("mLayerContent/mNodeTreasure", mNodeTreasure)("mLayerContent/mNodeTreasure/mNodeBar", mNodeBar);
    node("mLayerContent/mNodeTreasure/Progress/mSprGold", mSprGold);
    node("mLayerContent/mNodeTreasure/Progress/mLblProgress", mLblProgress);
    node("mLayerContent/mNodeTreasure/mLblTip", mLblTip);
    node("mLayerContent/mNodeTreasure/Box/mStackPanelItems", mStackPanelItems);
    node("mLayerContent/mNodeTreasure/Bottom/mBtnOperation", mBtnOperation,
         &ActivityBattlefieldTreasureView::BtnOperationClicked);
    node("mLayerContent/mNodeTreasure/Bottom/mBtnOperation/mNodeTip", mNodeTip);
    node("mLayerContent/mNodeTreasure/Bottom/mBtnOperation/mNodeTip/mLblTipNum", mLblTipNum);
}

void ActivityBattlefieldTreasureView::OnInitializeComponent() {
    mNodeTime->SetGameActivity(mActivity);
    mLblCrossServer->SetActive(false);
    // Leaves before anything is subscribed or requested, so in this state the page stays a bare
    // label and no later model redraws it.
    if (Systems().Session()->User().IsInAnyCrossServerState()) return ShowEmptyView();
    mTopTab->InitTabs({Lang::GetString("New_accrual_recharg3"), Lang::GetString(108100)});
    mTopTab->onTabChanged.AddListener({this, &ActivityBattlefieldTreasureView::StyledTabChanged});
    // Subscribed before SendInfoGet, so that the reply finds its listener. Until then RefreshView
    // draws what the Model already holds.
    mActivity->ModelChanged.Subscribe({this, &ActivityBattlefieldTreasureView::RefreshView}).AddTo(Disposables());
    // The listener was added after InitTabs, so the first tab is opened by hand.
    StyledTabChanged(Treasure);
    RefreshView();
    mActivity->SendInfoGet();
}

// This goes one way: no method here turns the tabs and the content on again.
void ActivityBattlefieldTreasureView::ShowEmptyView() {
    mTopTab->GetNode()->SetActive(false);
    mLayerContent->SetActive(false);
    mLblCrossServer->SetActive(true);
}

void ActivityBattlefieldTreasureView::StyledTabChanged(int32_t tab) {
    mNodeTreasure->SetActive(tab == Treasure);
    mNodeRank->SetActive(tab == Ranking);
    // The bound is kept by the activity and not by a page of this view, so each switch has to set
    // it anew.
    mActivity->SetSafeBound(tab == Ranking ? EShowSafeBound::enUpSafeBound : EShowSafeBound::enDoubleSafeBound);
    if (tab == Ranking) mNodeRank->AskRanks(mActivity->RankRequest());
}

void ActivityBattlefieldTreasureView::RefreshView() {
    // The Model brings its own word on this, which may differ from the session's at the start, so
    // it is asked at each redraw.
    if (mActivity->Model.IsCrossServer) return ShowEmptyView();
    RefreshStages();
    RefreshTreasureItems();
    RefreshBtnStatus();
}

// What he can claim, else what he hasn't reached. None: he has claimed all.
Ptr<BattlefieldTreasureStageModel> ActivityBattlefieldTreasureView::NextStage() const {
    // The outer loop goes by status, so a reached stage wins over a closed one wherever they stand
    // in the list. Among equals the first in the list wins: with Claimed, Closed, Reached it is
    // the third, with Claimed, Closed, Closed the second.
    for (const int32_t status : {BattlefieldTreasureStageModel::Reached, BattlefieldTreasureStageModel::Closed}) {
        const auto found = std::ranges::find(mActivity->Model.Stages, status, &BattlefieldTreasureStageModel::Status);
        if (found != mActivity->Model.Stages.end()) return found->Raw();
    }
    return nullptr;
}

void ActivityBattlefieldTreasureView::RefreshStages() {
    const BattlefieldTreasureInfoModel& model = mActivity->Model;
    const int64_t done = model.GetCurProgress();
    const auto count = static_cast<double>(model.Stages.size());
    // A first stage with a goal of 0 stands at the very start of the bar. The check for an empty
    // list must come before front().
    const bool hasFree = !model.Stages.empty() && model.GetStageProgress(*model.Stages.front()) == 0;
    std::vector<RewardBarMark> marks;
    for (const Ref<BattlefieldTreasureStageModel>& stage : model.Stages) {
        const int64_t goal = model.GetStageProgress(*stage);
        const auto place = static_cast<double>(marks.size());
        // Marks are spread evenly by their place in the list, not by their goals. Five stages
        // stand at 0.2, 0.4 and so on to 1; if the first is free, they stand at 0, 0.25, 0.5, 0.75
        // and 1. The max keeps a lone free stage from dividing 0 by 0.
        marks.push_back({.Goal = goal,
                         .Icon = "battlefield_treasure_box",
                         .IsClaimed = stage->Status == BattlefieldTreasureStageModel::Claimed,
                         .Text = AmountText(model.IsCn, goal),
                         .Amount = std::to_string(stage->Num),
                         .At = hasFree ? place / std::max(count - 1, 1.0) : (place + 1) / count});
    }
    mNodeBar->ShowMarks(done, marks);

    const Ptr<BattlefieldTreasureStageModel> next = NextStage();
    // With every stage claimed the goal becomes his own progress, so both sides of the slash are
    // equal and the warning colour stays off.
    const int64_t goal = next ? model.GetStageProgress(*next) : done;
    mSprGold->SetActive(!model.IsCn);
    mLblProgress->SetText(AmountText(model.IsCn, done) + " / " + AmountText(model.IsCn, goal));
    mLblProgress->SetColorOverride(done < goal ? EnumTextStyleColorOverride::Warning
                                               : EnumTextStyleColorOverride::None);
    mLblTip->SetText(next ? Format(Lang::GetString("New_accrual_recharg14"), next->Num)
                          : Lang::GetString("New_accrual_recharg25"));
}

void ActivityBattlefieldTreasureView::RefreshTreasureItems() {
    constexpr size_t places = 15;
    constexpr float cardSide = 100;
    RefList<TreasureItemModel> treasures = mActivity->Model.ListMyItems;
    // Before he has chosen, 15 null entries stand for empty places, and the card's code below must
    // therefore accept null. They belong in this local list only, since an empty ListMyItems is
    // what tells the button that nothing is chosen.
    if (treasures.empty()) treasures.resize(places);
    ShowItems<ItemCardWithNumber>(
        mStackPanelItems, treasures, [](ItemCardWithNumber& card, const Ref<TreasureItemModel>& treasure) {
            card.SetContextScaleSize({cardSide, cardSide});
            card.SetContext(treasure ? treasure->ItemPresenterInfo : nullptr,
                            treasure ? EnumPresenterStyle::NormalStyle : EnumPresenterStyle::EmptyStyle);
            card.SetNumberVisible(bool(treasure));
            card.ItemPresenter()->SetGot(treasure && treasure->Picked);
        });
}

void ActivityBattlefieldTreasureView::RefreshBtnStatus() {
    // There are three cases in this order: nothing chosen, something to claim, nothing to claim.
    // BtnOperationClicked tests them in the same order, so a change here needs the same change
    // there.
    const int32_t claimable = mActivity->Model.Claimable();
    const bool hasChosen = !mActivity->Model.ListMyItems.empty();
    mBtnOperation->SetStyle(!hasChosen      ? ButtonStyleEnum::LargeButtonNormalBlue
                            : claimable > 0 ? ButtonStyleEnum::LargeButtonNormalYellow
                                            : ButtonStyleEnum::LargeButtonNormalGreen);
    mBtnOperation->SetButtonText(Lang::GetString(!hasChosen      ? "New_accrual_recharg6"
                                                 : claimable > 0 ? "battlefield_treasure_open"
                                                                 : "108525"));
    // A reached stage earns no badge while he still has to choose his items, for the tap then
    // opens the choice and claims nothing.
    mNodeTip->SetActive(hasChosen && claimable > 0);
    // The number appears from two on: 1 leaves a plain badge, 3 writes "3".
    mLblTipNum->SetText(claimable > 1 ? std::to_string(claimable) : "");
}

void ActivityBattlefieldTreasureView::BtnOperationClicked() {
    // Choosing goes before claiming, even if stages are already reached. The Model is read at the
    // tap, not remembered from the last drawing.
    if (mActivity->Model.ListMyItems.empty())
        ActivityBattlefieldTreasureSelectView::Open();
    else if (mActivity->Model.Claimable() > 0)
        mActivity->SendRewardGet();
    else
        GoToRecommendedPacks();
}

}  // namespace BattlefieldTreasure
