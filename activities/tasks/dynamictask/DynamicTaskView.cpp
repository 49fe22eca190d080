/*
 * Draws the current task from the activity's info: progress, time left in the phase, rewards and
 * the bonus for being early. RefreshView runs after each reply and redraws everything, while the
 * countdown's ticks move only the phase bar and the multiplier between replies. When a phase ends
 * and the event goes on, the page asks for the next task. The info is shared with the activity and
 * changes in place, so the page keeps no copy of its values.
 */
#include "activities/tasks/dynamictask/DynamicTaskView.h"

#include "activities/common/AskForNext.h"
#include "activities/common/rewards/ActivityCommonRewardView.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/tasks/dynamictask/DynamicTaskActivity.h"
#include "app/specs/GameHelpSpec.h"
#include "city/buildings/BuildingSystem.h"
#include "config/general/EventTables.h"
#include "config/general/PresentationTables.h"
#include "ui/ViewParts.h"
#include "ui/controls/BarFill.h"
#include "ui/items/ItemCards.h"

namespace DynamicTask {

// mInfo refers into the activity that mActivity holds, so mActivity has to be initialised first
// and kept as long as the page lives.
DynamicTaskView::DynamicTaskView() : mActivity(GetActivity<DynamicTaskActivity>()), mInfo(mActivity->Info) {}

void DynamicTaskView::OnBind(Binder& node) {
    const auto showRules = [] { GameHelpSpec::ShowHelpTips(Lang::GetString("dynamic_task_reward_description")); };
    node("mCountDownNode", mEventTimePart)("mCountDownNode/mCountDownLbl", mEventTimeLeft);
    node("mLblTaskDesc", mPhaseText)("mLblTargetTip2", mTask);
    node("Bars/mLblTime", mPhaseTimeLeft)("Bars/mSprProgress1", mPhaseBar);
    node("Bars/mSprProgress2", mProgressBar)("Bars/mSprProgress2/mLblTarget2", mProgress);
    node("Bars/Target/mLblTarget1", mTarget);
    node("RewardTip", mRewardTip)("RewardTip/mBtnRules2", showRules);
    node("Rewards/mNodeRewards", mRewards)("Rewards/mSprRewardTip1", mMultiplier);
    node("mBtnCheckRewards", &DynamicTaskView::OnClickReward)("mNodeNo1Rewards", mBestRewards);
}

void DynamicTaskView::OnInitializeComponent() {
    // Both parts stay hidden until ShowClosingTime knows from the data whether they apply.
    mEventTimePart->SetActive(false);
    mBestRewards->SetActive(false);
    mPhaseTimeLeft->Pattern = Lang::GetString("countdown_text") + " {0}";
    mPhaseTimeLeft->OnTick = {this, [this](int32_t) { ShowPhaseTime(); }};
    mEventTimeLeft->Pattern = "{0}\n" + Lang::GetString(163015);  // "until the event ends"
    mActivity->DataChanged.Subscribe({this, &DynamicTaskView::RefreshView}).AddTo(Disposables());
    auto& level = City().BaseLevel;
    // Progress of a headquarters task is read from the player's own base level, which can rise
    // without a reply from this event.
    level.ObserveChange().Subscribe({this, &DynamicTaskView::ShowProgress}).AddTo(Disposables());
    mActivity->SendGetData();
}

void DynamicTaskView::RefreshView() {
    constexpr size_t maxShown = 4;
    const auto row = Dynamic_TaskConfig::GetDataById(mInfo.DTId);
    // With an id that has no row in the table the task's name stays empty, but the rest of the
    // page is still drawn.
    const std::string task = row ? Lang::GetString(row->Name, mInfo.DTTargetNum) : "";
    mPhaseText->SetText(Lang::GetString(Format("dynamic_task_phase{0}", std::clamp(mInfo.DTTimePhase, 0, 3))));
    mTask->SetText(Lang::GetString(107503, task));  // "{0}": a language may add words
    // The row has room for the first four rewards, or fewer if there are fewer; the rewards button
    // opens the full list.
    mRewards->SetRewards({mInfo.Reward().begin(), mInfo.Reward().begin() + std::min(mInfo.Reward().size(), maxShown)});
    ShowProgress();
    ShowClosingTime();
    ShowPhaseTime();
    // The closing time tells whether another phase can follow. If AskForNext declines, the label
    // simply counts to the end of this phase.
    if (!AskForNext(*mPhaseTimeLeft, mInfo.DTEndTime, mInfo.ClosingTime(),
                    {mActivity, &DynamicTaskActivity::SendGetData}))
        mPhaseTimeLeft->Until(mInfo.DTEndTime);  // no other task follows the event's last phase
}

// For a task to raise the headquarters, the server sends the level at which it began.
void DynamicTaskView::ShowProgress() {
    constexpr int32_t headquartersLevel = 1;  // the type of such a task
    const auto row = Dynamic_TaskConfig::GetDataById(mInfo.DTId);
    const bool isLevel = row && row->Type == headquartersLevel;
    // A level task starts from the level at which it began. From 7 to 9 with the base now at 8,
    // the bar gets 1 of 2, not 8 of 9. Other tasks start from 0, so 40 of 100 is passed on as it
    // is.
    const int32_t target = mInfo.DTTargetNum, first = isLevel ? mInfo.DTCurNum : 0;
    const int32_t now = isLevel ? BaseLevel() : mInfo.DTCurNum;
    const double fill = BarFill::Share(now - first, target - first);
    mTarget->SetText(Format("{0:N0}", target));
    mProgress->SetText(Format("{0:N0}", now));
    mProgressBar->SetValue(fill);
    PlaceProgressAt(fill);
}

// The number is at the end of the filled part, or at the beginning of the bar if that part is too short.
void DynamicTaskView::PlaceProgressAt(double fill) {
    const Ref<Node> label = mProgress->GetNode();
    // On a bar 400 wide with a label of 60, a fill of 0.5 gives 200 and the label fits; a fill of
    // 0.1 gives 40 and it doesn't.
    const bool hasRoom = mProgressBar->GetNode()->LocalRect().width * fill >= label->LocalRect().width;
    const auto end = hasRoom ? static_cast<float>(fill) : 0;
    label->SetAnchors({end, 0.5f}, {end, 0.5f});
    // With room, the label's right edge sits on the end of the filled part; otherwise its left
    // edge sits at the start of the bar.
    label->SetPivot({hasRoom ? 1.0f : 0.0f, 0.5f});
}

void DynamicTaskView::ShowPhaseTime() {
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    // The bar must be set before ShowMultiplier, which reads its value to learn how much of the
    // phase is over.
    mPhaseBar->SetValue(BarFill::Share(now - mInfo.DTStartTime, mInfo.DTEndTime - mInfo.DTStartTime));
    ShowMultiplier();
}

void DynamicTaskView::ShowClosingTime() {
    // A closing time of 0 means unknown: the event isn't taken as over, but its countdown is
    // hidden.
    const bool isOver = mInfo.ClosingTime() != 0 && mInfo.ClosingTime() <= TimeHelper::GetWorldTimestampInSec();
    mEventTimePart->SetActive(mInfo.ClosingTime() != 0);
    // Calls this method again when the time is up, which then hides the reward hints.
    mEventTimeLeft->Until(mInfo.ClosingTime(), {this, &DynamicTaskView::ShowClosingTime});
    mRewardTip->SetActive(!isOver);
    mBestRewards->SetActive(!isOver && mInfo.HasRewardsForTheFirst());
}

void DynamicTaskView::ShowMultiplier() {
    constexpr double tripled = 0.1, doubled = 0.5;  // the rewards are multiplied in these parts of the first phase
    const double over = mPhaseBar->Value();
    // The multiplier needs phase 0 and a phase with a real length. In one of 24 hours the rewards
    // are tripled for the first 2.4 hours and doubled until hour 12; after that the picture
    // disappears.
    const bool isShown = mInfo.DTTimePhase == 0 && mInfo.DTEndTime > mInfo.DTStartTime && over <= doubled;
    mMultiplier->SetActive(isShown);
    if (isShown)
        mMultiplier->SetHotImageId(
            std::string(Icon_CnConfig::GetSpriteName(over <= tripled ? "icon_reward_x3" : "icon_reward_x2")));
}

void DynamicTaskView::OnClickReward() {
    ActivityCommonRewardView::Open(Lang::GetString(Lang::Rewards), "", EnumActivityRewardViewSize::Small,
                                   mInfo.Reward());
}

}  // namespace DynamicTask
