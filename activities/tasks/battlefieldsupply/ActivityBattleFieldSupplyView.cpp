/*
 * Draws the supply crates as a list with a claim button for each day, and can point a hand at one
 * that is ready. The rows come from the activity's Info; a claim goes out through the activity,
 * and the list is redrawn when Info announces new data through RefreshModel.
 */
#include "activities/tasks/battlefieldsupply/ActivityBattleFieldSupplyView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/AskForNext.h"
#include "activities/framework/ActivitySkins.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/tasks/battlefieldsupply/BattleFieldSupplyActivity.h"
#include "ui/ViewParts.h"
#include "ui/cells/GuideHand.h"

namespace BattleFieldSupply {

using Crate = ActivityBattleFieldSupplyRewardInfoModel;

ActivityBattleFieldSupplyView::ActivityBattleFieldSupplyView() : mActivity(GetActivity<BattleFieldSupplyActivity>()) {}

void ActivityBattleFieldSupplyView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("Banner/mPoster", mPoster)("Banner/m_titleLabel", mDaysSoFar);
    // One node is bound twice: as the list of crates, and as the table beneath it, which
    // ShowGuideHand needs to reach a row.
    node("m_infoList", mCrates)("m_infoList", mTable);
}

void ActivityBattleFieldSupplyView::OnInitializeComponent() {
    const auto claim = [activity = mActivity.Raw()](const Ref<IActivityRewardItemDataAdapter>& row) {
        const Ref<Crate> crate = Cast<Crate>(row);
        // A press on a crate that isn't ready sends nothing.
        if (crate->CanReward) return activity->SendActivitySignInRewardCommand(crate->Day);
        TellToComeTomorrow(*activity);
    };
    mTime->SetGameActivity(mActivity);
    ShowFestivalPoster(*mPoster, mActivity->Info);
    mCrates->IsGrayBefore = true;
    mCrates->SetUp(*mActivity, {mActivity, claim});
    mActivity->Info.RefreshModel.Subscribe({this, &ActivityBattleFieldSupplyView::ShowCrates}).AddTo(Disposables());
    // RefreshModel serves later changes; this call draws the data that is already there.
    ShowCrates();
}

void ActivityBattleFieldSupplyView::ShowCrates() {
    // "Supply crates claimed: {0}"
    mDaysSoFar->SetText(Lang::GetString(106038, mActivity->Info.HasGotTotalDays));
    // Claimable crates come first, which ShowGuideHand relies on when it takes row 0.
    mCrates->ShowTasks(ClaimableFirst(mActivity->Info.RewardInfoList, &Crate::Day));
}

void ActivityBattleFieldSupplyView::ShowGuideHand() {
    if (!std::ranges::any_of(mActivity->Info.RewardInfoList, &Crate::CanReward)) return;
    // The rows have to be in place before the first one is looked up.
    mTable->Settle();
    if (const Ptr<ActivityRewardItem> first = RowAt<ActivityRewardItem>(mTable, 0))
        GuideHand::PointBriefly(*first, first->Root()->Find("Right/mBtnGet"));
}

void ShowGuideHand() {
    const Ptr<BattleFieldSupplyActivity> event = GetActivity<BattleFieldSupplyActivity>();
    if (const auto page = event ? Cast<ActivityBattleFieldSupplyView>(event->Page()) : nullptr) page->ShowGuideHand();
}

}  // namespace BattleFieldSupply
