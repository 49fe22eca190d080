/*
 * Shows the recharge event's price tiers as tabs with a task list below. The activity holds the
 * data: the page subscribes to its change signal, then asks for it, and a signal rebuilds the tabs
 * and shows the remembered tier again. A tap on a row claims, puts the player off until tomorrow
 * or leads to the shop, depending on the task.
 */
#include "activities/payments/recharges/ContinueRechargeView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/AskForNext.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/payments/recharges/ContinueRechargeActivity.h"
#include "activities/payments/recharges/RechargeOffer.h"
#include "progression/purchases/IAPDataProvider.h"
#include "ui/ViewParts.h"

namespace ContinueRecharge {

ContinueRechargeView::ContinueRechargeView() : mActivity(GetActivity<ContinueRechargeActivity>()) {}

void ContinueRechargeView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("mNodeTabBtn", mTabs)("mTableView", mTasks);
    node("Bottom/m_btnBuy", GoToRecommendedPacks);
}

void ContinueRechargeView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    mTabs->onTabChanged.AddListener({this, &ContinueRechargeView::ShowTier});
    mTasks->SetUp(*mActivity, {this, &ContinueRechargeView::OnClickRow});
    mActivity->ModelChanged.Subscribe({this, &ContinueRechargeView::RefreshView}).AddTo(Disposables());
    AskEachDay(*mActivity, {mActivity, &ContinueRechargeActivity::GetViewInfo}).AddTo(Disposables());
    mActivity->GetViewInfo();
}

void ContinueRechargeView::RefreshView() {
    std::vector<std::string> titles;
    for (const auto& tier : mActivity->Tiers) titles.push_back(IAPDataProvider::GetDisplayPrice(tier->PriceStr));
    // Keeps the chosen tab across refreshes, but within the new list: 2 becomes 1 if only two
    // tiers are left. The inner max stops the upper bound from being -1 for an empty list, as
    // std::clamp needs low <= high.
    mTier = std::clamp(mTier, 0, std::max<int32_t>(0, std::ssize(titles) - 1));
    mTabs->InitTabs(titles, mTier);
    ShowTier(mTier);
}

void ContinueRechargeView::ShowTier(int32_t index) {
    const auto& tiers = mActivity->Tiers;
    // Without tiers there is no tab to show.
    if (index < 0 || index >= std::ssize(tiers)) return mTasks->ShowTasks(RefList<ContinueRechargeModel>());
    mTier = index;
    mTasks->ShowTasks(tiers[index]->Tasks);
    // The open tab gets no dot, since its rewards are in view. All dots are set on each switch,
    // because the tab just left may need its own back.
    for (int32_t i = 0; i < std::ssize(tiers); ++i) mTabs->SetRedPoint(i, i != index && tiers[i]->HasReward());
}

void ContinueRechargeView::OnClickRow(const ActivityTaskList::Task& row) {
    const Ref<ContinueRechargeModel> task = Cast<ContinueRechargeModel>(row);
    // Claiming is tested first, so that a paid task with a reward waiting is claimed and not put
    // off until tomorrow.
    if (task->State == EnumContinueRechargeState::CanReceive) return mActivity->GetRwd(*task);
    if (task->IsPaid) return TellToComeTomorrow(*mActivity);
    GoToRecommendedPacks();
}

void ContinueRechargeView::OnDestroy() {
    UIItem::OnDestroy();
    mActivity->CheckRedPoint();  // a push may have switched the dot since the page's data came
}

}  // namespace ContinueRecharge
