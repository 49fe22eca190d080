/*
 * Shows the tasks of the PullPayActivity it is given. Setup fills in what the event's config row
 * provides, subscribes to RefreshModel and then requests the panel. Each reply comes back through
 * RefreshView, which redraws the tasks and the stage from Model.
 */
#include "activities/payments/pullpay/ActivityPullPayView.h"

#include "activities/payments/pullpay/PullPayActivity.h"
#include "app/specs/GameHelpSpec.h"
#include "config/general/EventTables.h"
#include "ui/ViewParts.h"

namespace PullPay {

ActivityPullPayView::ActivityPullPayView(Ptr<PullPayActivity> activity) : mActivity(activity) {}

void ActivityPullPayView::OnBind(Binder& node) {
    node("Time/m_lblTime", mTimeLeft)("Time/mBtnTip", [this] {
        if (const auto row = mActivity->Info.Config()) GameHelpSpec::ShowHelpTips(Lang::GetString(row->Desc_Info));
    });
    node("CCNode/m_hotBg", mPoster)("CCNode/Texts/m_lblTip", mTip);
    node("CCNode/Texts/m_lblStage", mStage)("CCNode/Texts/m_stageTips", mStageTips);
    node("m_tableNode", mTasks);
}

void ActivityPullPayView::OnInitializeComponent() {
    if (const auto row = mActivity->Info.Config()) {
        mTip->SetText(Lang::GetString(row->Desc));
        mPoster->SetHotImageId(std::string(row->Advertise_Pic));
    }
    // Hidden at first, because the number of stages is known only from the reply.
    for (const Ref<StyledText>& text : {mStage, mStageTips}) text->SetActive(false);
    mTimeLeft->Pattern = Lang::GetString("challenge_attack_time");
    mTimeLeft->Until(mActivity->Info.EndTime);
    mTasks->SetUp(*mActivity,
                  ClaimOrGo<ActivityPullPayRewardItemData>({mActivity, &PullPayActivity::GetPullPayActReward}));
    // Subscribed before the request, so that its reply finds a listener. Model can still be null
    // here, so only RefreshView reads it.
    mActivity->RefreshModel.Subscribe({this, &ActivityPullPayView::RefreshView}).AddTo(Disposables());
    mActivity->GetPullPayActPanelDataByActType();
}

void ActivityPullPayView::RefreshView() {
    const ActivityPullPayModel& model = *mActivity->Model;
    mTasks->ShowTasks(ClaimableFirst(model.PullPayRewardItem));
    // With MaxStage 0 both texts stay hidden; with CurStage 1 and MaxStage 3 the stage reads
    // "Phase 1/3".
    for (const Ref<StyledText>& text : {mStage, mStageTips}) text->SetActive(model.MaxStage >= 1);
    mStage->SetText(Lang::GetString(Lang::Phase, model.CurStage, model.MaxStage));
}

}  // namespace PullPay
