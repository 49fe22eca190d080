#include "activities/returning/backflowhardwork/BackFlowHardWorkActivity.h"

#include "activities/common/AskForNext.h"
#include "activities/framework/ActivitySystem.h"
#include "app/specs/GameHelpSpec.h"
#include "ui/ViewParts.h"

namespace BackFlowHardWork {

BackFlowHardWorkActivity::BackFlowHardWorkActivity(const ActivityContext& context)
    : EveryDayWelfareActivity(context, &MakeActivityInfo<DefaultActivityInfo>) {
    mRewardAlert = EnumRewardAlertType::ShowRewardList;
}

void BackFlowHardWorkActivity::OnAddPushCommandHandler() { AddNewsHandler("push.back.daily.welfare.have.reward"); }

Command BackFlowHardWorkActivity::InfoRequest() { return Request("back.daily.welfare.panel"); }

Command BackFlowHardWorkActivity::RewardRequest(int32_t taskId) {
    return Request("back.daily.welfare.reward").PutInt("id", taskId).Waiting();
}

namespace {

class BackFlowHardWorkView : public UIItem {
public:
    BackFlowHardWorkView() : mActivity(GetActivity<BackFlowHardWorkActivity>()) {}

private:
    void OnBind(Binder& node) override {
        node("Time/m_lblTime", m_lblTime);
        // "The tasks begin anew each day..."
        node("Time/mBtnTip", [] { GameHelpSpec::ShowHelpTips(Lang::GetString(163946)); });
        node("CCNode/Texts/m_lblStage", m_lblStage)("CCNode/Texts/m_stageTips", m_stageTips);
        node("m_tableNode", m_tableNode);
    }

    void OnInitializeComponent() override {
        using Task = DailyWelfare::ActivityEveryDayWelfareRewardItemData;
        m_lblTime->Pattern = Lang::GetString("challenge_attack_time");
        m_stageTips->Pattern = Lang::GetString("back_daily_next");
        m_tableNode->SetUp(*mActivity, ClaimOrGo<Task>({mActivity, &BackFlowHardWorkActivity::SendReward}));
        mActivity->ModelChanged.Subscribe({this, &BackFlowHardWorkView::RefreshView}).AddTo(Disposables());
        mActivity->SendInfo();
    }

    void RefreshView() {
        const DailyWelfare::ActivityEveryDayWelfareModel& model = *mActivity->Model;
        const int64_t midnight = TimeHelper::GetTomorrowTimeInSec();
        m_tableNode->ShowTasks(model.ShownTasks());
        m_lblStage->SetActive(model.MaxStage >= 1);
        m_lblStage->SetText(Lang::GetString(Lang::Phase, model.CurStage, model.MaxStage));
        m_lblTime->Until(mActivity->GetInfo().EndTime, {this, [this] { m_lblTime->SetText(""); }});
        m_stageTips->SetActive(
            AskForNext(*m_stageTips, midnight, *mActivity, {mActivity, &BackFlowHardWorkActivity::SendInfo}));
    }

    const Ref<BackFlowHardWorkActivity> mActivity;
    Ref<StyledText> m_lblStage;
    Ref<CountdownLabel> m_lblTime, m_stageTips;
    Ref<ActivityTaskList> m_tableNode;
};

}  // namespace

ACTIVITY_MAKER(BackFlowHardWorkActivity, BackFlowHardWorkView)

}  // namespace BackFlowHardWork
