#include "activities/returning/backflowhardwork/BackFlowHardWorkActivity.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/returning/backflowhardwork/BackFlowHardWorkView.h"
#include "app/specs/GameHelpSpec.h"
#include "ui/ViewParts.h"

namespace BackFlowHardWork {

ACTIVITY_MAKER(BackFlowHardWorkActivity)

BackFlowHardWorkActivity::BackFlowHardWorkActivity(const ActivityContext& context)
    : EveryDayWelfareActivity(context, &MakeActivityInfo<DefaultActivityInfo>) {
    mRewardAlert = EnumRewardAlertType::ShowRewardList;
}

Ref<UIItem> BackFlowHardWorkActivity::ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) {
    return container.AddSubitemToNode<BackFlowHardWorkView>(parent);
}

void BackFlowHardWorkActivity::OnAddPushCommandHandler() {
    AddPushHandler("push.back.daily.welfare.have.reward",
                   {this, [this](const SFSObject&) { BoolNotify().SetValue(true); }});
}

Command BackFlowHardWorkActivity::InfoRequest() { return Request("back.daily.welfare.panel"); }

Command BackFlowHardWorkActivity::RewardRequest(int32_t taskId) {
    return Request("back.daily.welfare.reward").PutInt("id", taskId).Waiting();
}

// ---- its page ----

BackFlowHardWorkView::BackFlowHardWorkView() : mActivity(GetActivity<BackFlowHardWorkActivity>()) {
    SetAsset("activity");
}
BackFlowHardWorkView::~BackFlowHardWorkView() = default;

void BackFlowHardWorkView::OnBind(Binder& node) {
    node("Time/m_lblTime", m_lblTime);
    node("Time/mBtnTip", [] { GameHelpSpec::ShowHelpTips(Lang::GetString(163943)); });  // "Finish a task and claim..."
    node("CCNode/Texts/m_lblStage", m_lblStage)("CCNode/Texts/m_stageTips", m_stageTips);
    node("m_tableNode", m_tableNode);
}

void BackFlowHardWorkView::OnInitializeComponent() {
    using Task = DailyWelfare::ActivityEveryDayWelfareRewardItemData;
    m_lblTime->Pattern = Lang::GetString("challenge_attack_time");
    m_stageTips->Pattern = Lang::GetString("back_daily_next");
    m_tableNode->SetUp(*mActivity, ClaimOrGo<Task>({mActivity, &BackFlowHardWorkActivity::SendReward}));
    mActivity->ModelChanged.Subscribe({this, &BackFlowHardWorkView::RefreshView}).AddTo(Disposables());
    mActivity->SendInfo();
}

void BackFlowHardWorkView::RefreshView() {
    const DailyWelfare::ActivityEveryDayWelfareModel& model = *mActivity->Model;
    const int64_t end = mActivity->GetInfo().EndTime, midnight = TimeHelper::GetTomorrowTimeInSec();
    m_tableNode->ShowTasks(model.ShownTasks());
    m_lblStage->GetNode()->SetActive(model.MaxStage >= 1);
    m_lblStage->SetText(Format(Lang::GetString(Lang::Phase), model.CurStage, model.MaxStage));
    m_lblTime->Until(end, {this, [this] { m_lblTime->SetText(""); }});
    m_stageTips->SetActive(midnight < end);
    if (midnight < end) m_stageTips->AskAt(midnight, {mActivity, &BackFlowHardWorkActivity::SendInfo});
}

}  // namespace BackFlowHardWork
