#include "activities/tasks/battlefieldsupply/ActivityBattleFieldSupplyView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/AskForNext.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/tasks/battlefieldsupply/BattleFieldSupplyActivity.h"
#include "ui/ViewParts.h"
#include "ui/cells/GuideHand.h"

namespace BattleFieldSupply {

using Crate = ActivityBattleFieldSupplyRewardInfoModel;

ActivityBattleFieldSupplyView::ActivityBattleFieldSupplyView() : Activity(GetActivity<BattleFieldSupplyActivity>()) {}

void ActivityBattleFieldSupplyView::OnBind(Binder& node) {
    node("mNodeTime", mNodeTime)("Banner/mPoster", mPoster)("Banner/m_titleLabel", m_titleLabel);
    node("m_infoList", m_infoList)("m_infoList", mTable);
}

void ActivityBattleFieldSupplyView::OnInitializeComponent() {
    const auto claim = [activity = Activity.Raw()](const Ref<IActivityRewardItemDataAdapter>& row) {
        const Ref<Crate> crate = Cast<Crate>(row);
        if (crate->CanReward) return activity->SendActivitySignInRewardCommand(crate->Day);
        TellToComeTomorrow(*activity);
    };
    mNodeTime->SetGameActivity(Activity);
    if (!Activity->Info.DisplayPoster.empty()) mPoster->SetHotImageId(Activity->Info.DisplayPoster);
    m_infoList->SetUp(*Activity, {Activity, claim});
    Activity->Info.RefreshModel.Subscribe({this, &ActivityBattleFieldSupplyView::SetView}).AddTo(Disposables());
    SetView();
}

void ActivityBattleFieldSupplyView::SetView() {
    // "Supply crates claimed: {0}"
    m_titleLabel->SetText(Lang::GetString(106038, Activity->Info.HasGotTotalDays));
    m_infoList->ShowTasks(ClaimableFirst(Activity->Info.RewardInfoList, &Crate::Day));
}

void ActivityBattleFieldSupplyView::ShowGuideHand() {
    if (!std::ranges::any_of(Activity->Info.RewardInfoList, &Crate::CanReward)) return;
    mTable->Settle();
    if (const Ptr<ActivityRewardItem> first = RowAt<ActivityRewardItem>(mTable, 0))
        GuideHand::PointBriefly(*first, first->Root()->Find("Right/mBtnGet"));
}

void ShowGuideHand() {
    const Ptr<BattleFieldSupplyActivity> event = GetActivity<BattleFieldSupplyActivity>();
    if (const auto page = event ? Cast<ActivityBattleFieldSupplyView>(event->Page()) : nullptr) page->ShowGuideHand();
}

}  // namespace BattleFieldSupply
