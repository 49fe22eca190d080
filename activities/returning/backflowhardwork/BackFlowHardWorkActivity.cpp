/*
 * Runs the daily tasks of returning players on top of the shared daily welfare activity. The
 * activity supplies its own push and its two requests, while the base keeps the model and sends
 * them. The page subscribes to ModelChanged, asks for the data, and on each change redraws the
 * tasks, the phase and two countdowns.
 */
#include "activities/returning/backflowhardwork/BackFlowHardWorkActivity.h"

#include "activities/common/AskForNext.h"
#include "activities/framework/ActivitySystem.h"
#include "app/specs/GameHelpSpec.h"
#include "ui/ViewParts.h"

namespace BackFlowHardWork {

// The base takes a maker for the event's info; passing the default one means that this event adds
// no fields to it.
BackFlowHardWorkActivity::BackFlowHardWorkActivity(const ActivityContext& context)
    : EveryDayWelfareActivity(context, &MakeActivityInfo<DefaultActivityInfo>) {
    mRewardAlert = EnumRewardAlertType::ShowRewardList;
}

void BackFlowHardWorkActivity::OnAddPushCommandHandler() { AddNewsHandler("push.back.daily.welfare.have.reward"); }

Command BackFlowHardWorkActivity::InfoRequest() { return Request("back.daily.welfare.panel"); }

// Only builds the command; the base's SendReward, which the task list calls on a claim, works with
// what is returned.
Command BackFlowHardWorkActivity::RewardRequest(int32_t taskId) {
    return Request("back.daily.welfare.reward").PutInt("id", taskId).Waiting();
}

namespace {

class BackFlowHardWorkView : public UIItem {
public:
    BackFlowHardWorkView() : mActivity(GetActivity<BackFlowHardWorkActivity>()) {}

private:
    void OnBind(Binder& node) override {
        node("Time/m_lblTime", mTimeLeft);
        // "The tasks reset each day..."
        node("Time/mBtnTip", [] { GameHelpSpec::ShowHelpTips(Lang::GetString(163946)); });
        node("CCNode/Texts/m_lblStage", mStage)("CCNode/Texts/m_stageTips", mNextStageTimeLeft);
        node("m_tableNode", mTasks);
    }

    // The patterns and the list's handlers are set before the data is asked for, because
    // RefreshView relies on both.
    void OnInitializeComponent() override {
        using Task = DailyWelfare::ActivityEveryDayWelfareRewardItemData;
        mTimeLeft->Pattern = Lang::GetString("challenge_attack_time");
        mNextStageTimeLeft->Pattern = Lang::GetString("back_daily_next");
        mTasks->SetUp(*mActivity, ClaimOrGo<Task>({mActivity, &BackFlowHardWorkActivity::SendReward}));
        mActivity->ModelChanged.Subscribe({this, &BackFlowHardWorkView::RefreshView}).AddTo(Disposables());
        mActivity->SendGetData();
    }

    void RefreshView() {
        // Model is dereferenced unchecked, so this may run only once there is one. ModelChanged is
        // its sole caller.
        const DailyWelfare::ActivityEveryDayWelfareModel& model = *mActivity->Model;
        const int64_t midnight = EndOfToldDay();
        mTasks->ShowTasks(model.ShownTasks());
        // A model without phases has a MaxStage of 0 and hides the label, which would otherwise
        // read as phase 0 of 0.
        mStage->SetActive(model.MaxStage >= 1);
        mStage->SetText(Lang::GetString(Lang::Phase, model.CurStage, model.MaxStage));
        // The page stays open after the event's end, so the label has to be emptied when the time
        // runs out.
        mTimeLeft->Until(mActivity->GetInfo().EndTime, {this, [this] { mTimeLeft->SetText(""); }});
        // The result of AskForNext decides whether the countdown to the next tasks is shown at
        // all. SendGetData is the request it makes for them.
        mNextStageTimeLeft->SetActive(
            AskForNext(*mNextStageTimeLeft, midnight, *mActivity, {mActivity, &BackFlowHardWorkActivity::SendGetData}));
    }

    const Ref<BackFlowHardWorkActivity> mActivity;
    Ref<StyledText> mStage;
    Ref<CountdownLabel> mTimeLeft, mNextStageTimeLeft;
    Ref<ActivityTaskList> mTasks;
};

}  // namespace

// Stands below the view because it names that class.
ACTIVITY_MAKER(BackFlowHardWorkActivity, BackFlowHardWorkView)

}  // namespace BackFlowHardWork
