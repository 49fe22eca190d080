#include "activities/tasks/playerqiandao/ActivityPlayerQianDaoView.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/tasks/playerqiandao/PlayerQianDaoActivity.h"
#include "app/specs/GameHelpSpec.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

namespace PlayerQianDao {

ActivityPlayerQianDaoView::ActivityPlayerQianDaoView() : Activity(GetActivity<PlayerQianDaoActivity>()) {}

void ActivityPlayerQianDaoView::OnBind(Binder& node) {
    node("CCNode/mHSPic", mHSPic)("CCNode/m_titleLabel", m_titleLabel);
    node("CCNode/m_tipBtn", [this] { GameHelpSpec::ShowHelpTips(Activity->GetTipStr()); });
    node("m_infoList", m_infoList);
}

void ActivityPlayerQianDaoView::OnInitializeComponent() {
    using Day = ActivityPlayerQianDaoRewardInfoModel;
    const auto onRow = [activity = Activity.Raw()](const Ref<IActivityRewardItemDataAdapter>& row) {
        if (Cast<Day>(row)->AdapterStatusType() == EnumActivityRewardItemStatusType::GetType)
            return activity->SendNewPlayerRewardCommand();
        ToastOf("continuousrecharge_btn2");  // "Come back tomorrow for more."
    };
    if (Activity->Info.Skin == SkinActivityInfoBase::HasSkin) mHSPic->SetHotImageId(Activity->Info.DisplayPoster);
    m_infoList->SetUp(*Activity, {Activity, onRow});
    Activity->RefreshModel.Subscribe({this, &ActivityPlayerQianDaoView::SetView}).AddTo(Disposables());
    SetView();
}

void ActivityPlayerQianDaoView::SetView() {
    m_titleLabel->SetText(Lang::GetString("new_player_sign_in_days", Activity->Model.HasGotTotalDays));
    m_infoList->ShowTasks(ClaimableFirst(Activity->Model.RewardInfoList, &ActivityPlayerQianDaoRewardInfoModel::Day));
}

}  // namespace PlayerQianDao
