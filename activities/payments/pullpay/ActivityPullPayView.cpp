#include "activities/payments/pullpay/ActivityPullPayView.h"

#include "activities/payments/pullpay/PullPayActivity.h"
#include "app/specs/GameHelpSpec.h"
#include "config/general/EventTables.h"
#include "ui/ViewParts.h"

namespace PullPay {

ActivityPullPayView::ActivityPullPayView(Ptr<PullPayActivity> activity) : mActivity(activity) {}

void ActivityPullPayView::OnBind(Binder& node) {
    node("Time/m_lblTime", m_lblTime)("Time/mBtnTip", [this] {
        if (const auto row = mActivity->Info.Config()) GameHelpSpec::ShowHelpTips(Lang::GetString(row->Desc_Info));
    });
    node("CCNode/m_hotBg", m_hotBg)("CCNode/Texts/m_lblTip", m_lblTip);
    node("CCNode/Texts/m_lblStage", m_lblStage)("CCNode/Texts/m_stageTips", m_stageTips);
    node("m_tableNode", m_tableNode);
}

void ActivityPullPayView::OnInitializeComponent() {
    if (const auto row = mActivity->Info.Config()) {
        m_lblTip->SetText(Lang::GetString(row->Desc));
        m_hotBg->SetHotImageId(std::string(row->Advertise_Pic));
    }
    for (const Ref<StyledText>& text : {m_lblStage, m_stageTips}) text->SetActive(false);
    m_lblTime->Pattern = Lang::GetString("challenge_attack_time");
    m_lblTime->Until(mActivity->Info.EndTime);
    m_tableNode->SetUp(*mActivity,
                       ClaimOrGo<ActivityPullPayRewardItemData>({mActivity, &PullPayActivity::GetPullPayActReward}));
    mActivity->RefreshModel.Subscribe({this, &ActivityPullPayView::RefreshView}).AddTo(Disposables());
    mActivity->GetPullPayActPanelDataByActType();
}

void ActivityPullPayView::RefreshView() {
    const ActivityPullPayModel& model = *mActivity->Model;
    m_tableNode->ShowTasks(ClaimableFirst(model.PullPayRewardItem));
    for (const Ref<StyledText>& text : {m_lblStage, m_stageTips}) text->SetActive(model.MaxStage >= 1);
    m_lblStage->SetText(Lang::GetString(Lang::Phase, model.CurStage, model.MaxStage));
}

}  // namespace PullPay
