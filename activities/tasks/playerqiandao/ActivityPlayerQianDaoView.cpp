/*
 * Shows the new player's gifts as a list of tasks, with the number of days claimed above it.
 * RefreshModel leads to ShowGifts, which redraws both from the activity's model, and a tap on a
 * row either claims or shows a toast.
 */
#include "activities/tasks/playerqiandao/ActivityPlayerQianDaoView.h"

#include "activities/framework/ActivitySkins.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/tasks/playerqiandao/PlayerQianDaoActivity.h"
#include "app/specs/GameHelpSpec.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

namespace PlayerQianDao {

ActivityPlayerQianDaoView::ActivityPlayerQianDaoView() : mActivity(GetActivity<PlayerQianDaoActivity>()) {}

void ActivityPlayerQianDaoView::OnBind(Binder& node) {
    node("CCNode/mHSPic", mPoster)("CCNode/m_titleLabel", mDaysClaimed);
    node("CCNode/m_tipBtn", [this] { GameHelpSpec::ShowHelpTips(mActivity->GetTipStr()); });
    node("m_infoList", mDays);
}

void ActivityPlayerQianDaoView::OnInitializeComponent() {
    if (mActivity->Info.Skin == SkinActivityInfoBase::HasSkin) ShowFestivalPoster(*mPoster, mActivity->Info);
    mDays->IsGrayBefore = true;
    mDays->SetUp(*mActivity, {this, &ActivityPlayerQianDaoView::OnClickRow});
    mActivity->RefreshModel.Subscribe({this, &ActivityPlayerQianDaoView::ShowGifts}).AddTo(Disposables());
    // The model may be filled before the page opens, and RefreshModel tells only of later changes.
    ShowGifts();
}

void ActivityPlayerQianDaoView::ShowGifts() {
    mDaysClaimed->SetText(Lang::GetString("new_player_sign_in_days", mActivity->Model.HasGotTotalDays));
    mDays->ShowTasks(ClaimableFirst(mActivity->Model.RewardInfoList, &ActivityPlayerQianDaoRewardInfoModel::Day));
}

// The claim carries no day, so it is sent only for the row whose gift is due now.
void ActivityPlayerQianDaoView::OnClickRow(const ActivityTaskList::Task& row) {
    if (row->AdapterStatusType() == EnumActivityRewardItemStatusType::GetType)
        return mActivity->SendNewPlayerRewardCommand();
    ToastOf("continuousrecharge_btn2");  // "Come back tomorrow for more."
}

}  // namespace PlayerQianDao
