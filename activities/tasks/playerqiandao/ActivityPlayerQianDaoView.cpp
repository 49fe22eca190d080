#include "activities/tasks/playerqiandao/ActivityPlayerQianDaoView.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/tasks/playerqiandao/PlayerQianDaoActivity.h"
#include "app/specs/GameHelpSpec.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

namespace PlayerQianDao {

ActivityPlayerQianDaoView::ActivityPlayerQianDaoView() : mActivity(GetActivity<PlayerQianDaoActivity>()) {}

void ActivityPlayerQianDaoView::OnBind(Binder& node) {
    node("CCNode/mHSPic", mHSPic)("CCNode/m_titleLabel", mTitleLabel);
    node("CCNode/m_tipBtn", [this] { GameHelpSpec::ShowHelpTips(mActivity->GetTipStr()); });
    node("m_infoList", mInfoList);
}

void ActivityPlayerQianDaoView::OnInitializeComponent() {
    const auto onPressed = [activity = mActivity.Raw()](const Ref<IActivityRewardItemDataAdapter>& row) {
        if (row->AdapterStatusType() == EnumActivityRewardItemStatusType::GetType)
            return activity->SendNewPlayerRewardCommand();
        ToastOf("continuousrecharge_btn2");  // "Come back tomorrow for more."
    };
    if (mActivity->Info.Skin == SkinActivityInfoBase::HasSkin) mHSPic->SetHotImageId(mActivity->Info.DisplayPoster);
    mInfoList->SetUp(*mActivity, {mActivity, onPressed});
    mActivity->RefreshModel.Subscribe({this, &ActivityPlayerQianDaoView::SetView}).AddTo(Disposables());
    SetView();
}

void ActivityPlayerQianDaoView::SetView() {
    mTitleLabel->SetText(Lang::GetString("new_player_sign_in_days", mActivity->Model.HasGotTotalDays));
    mInfoList->ShowTasks(ClaimableFirst(mActivity->Model.RewardInfoList, &ActivityPlayerQianDaoRewardInfoModel::Day));
}

}  // namespace PlayerQianDao
