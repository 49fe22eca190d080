#include "activities/draws/valentine/ValentineDayView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/rewards/TellWhenPlayed.h"
#include "activities/draws/valentine/ActivityValentineDay2020.h"
#include "activities/framework/ActivitySystem.h"
#include "city/items/ItemSystem.h"
#include "engine/anim/Tween.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/items/ItemCards.h"

namespace Valentine {

namespace {
constexpr int32_t slots = 8;
}

ValentineDayView::ValentineDayView() : mActivity(GetActivity<ActivityValentineDay2020>()) {}

void ValentineDayView::OnBind(Binder& node) {
    node("mNodeTime", mNodeTime)("mNodeTabBtn", mNodeTabBtn)("mContent1", mWheelTab);
    node("mContent1/Wheel/mNodeItem_{0}", mNodeItems, slots);
    node("mContent1/Wheel/mNodePoint", mNodePoint)("mContent1/Wheel/mNodePoint/lizi", mGlow);
    node("mContent1/Wheel/mBtnLottery", &ValentineDayView::OnClickLottery);
    node("mContent1/Wheel/mBtnLottery/mLblLotteryNum", mLblLotteryNum)("mTabView", mTabView);
}

void ValentineDayView::OnInitializeComponent() {
    mNodeTime->SetGameActivity(mActivity);
    mNodeTabBtn->InitTabs({Lang::GetString("Jierizhuanpan_1"), Lang::GetString("valentine_tasks")});  // "Wheel"
    mNodeTabBtn->PreToggleOnCheck = {this, [this](int32_t) { return !mAniPlaying; }};
    mNodeTabBtn->onTabChanged.AddListener({this, &ValentineDayView::ShowTab});
    mTabView->SetUp(*mActivity,
                    ClaimOrGo<ValentineDayTaskModel>({mActivity, &ActivityValentineDay2020::ReceiveLotteryTimes}));
    mActivity->DataChanged.Subscribe({this, &ValentineDayView::RefreshView}).AddTo(Disposables());
    mActivity->GetViewData();
}

// ---- what it shows ----

void ValentineDayView::RefreshView() {
    ShowTab(mNodeTabBtn->SelectedIndex());
    if (!mAniPlaying) ShowWheel();  // it would give the prize away
    mTabView->ShowTasks(mActivity->Model.TaskList);
}

void ValentineDayView::ShowTab(int32_t index) {
    mWheelTab->SetActive(index == WheelTab);
    mTabView->SetActive(index == TasksTab);
    mNodeTabBtn->SetRedPoint(WheelTab, index != WheelTab && mActivity->Model.LeftTime > 0);
    mNodeTabBtn->SetRedPoint(TasksTab, index != TasksTab && mActivity->Model.RedPointTask() > 0);
}

void ValentineDayView::ShowWheel() {
    const RefList<ValentineDayRwdModel>& prizes = mActivity->Model.RwdList;
    for (int32_t i = 0; i < std::min<int32_t>(slots, std::ssize(prizes)); ++i) {
        const Ref<ItemPresenterInfo>& prize = prizes[i]->Rwd;
        mNodeItems[i]->SetRewards(prize ? ItemPresenterInfoList{prize} : ItemPresenterInfoList());
        mNodeItems[i]->SetGot(prizes[i]->Got);
    }
    ShowDrawsLeft();
}

void ValentineDayView::ShowDrawsLeft() {
    mLblLotteryNum->SetText(Format("{0}\nx{1}", Lang::GetString("ID_161114"), mActivity->Model.LeftTime));  // "Draw"
}

// ---- a draw ----

void ValentineDayView::OnClickLottery() {
    if (mAniPlaying) return;
    const ValentineDayModel& model = mActivity->Model;
    // "You have used all draws of this event.", "Finish tasks to get more draws."
    if (model.LeftTime < 1) return ToastOf(model.AllTaskComplete() ? "Jierizhuanpan_10" : "Jierizhuanpan_11");
    mActivity->Lottery({this, &ValentineDayView::OnDrawn});
}

// The pointer turns clockwise to the middle of the prize's slot.
void ValentineDayView::OnDrawn(int32_t place, const ItemPresenterInfoList& rewards) {
    constexpr float slotAngle = 45, wholeTurn = 360;
    constexpr double secondsOfATurn = 0.4;
    constexpr double secondsOfTheShow = 5.1;  // of the glow before he gets the prize; nothing else depends on it
    ShowDrawsLeft();
    if (place < 0) return OnShown(rewards);
    mAniPlaying = true;

    const float angle = place * slotAngle + slotAngle / 2;
    const float turn = angle + (mRestAngle > 0 ? wholeTurn - mRestAngle : 0);
    mRestAngle = angle;
    const double turning = turn / wholeTurn * secondsOfATurn;
    Tween::TurnBy(mNodePoint, {0, 0, -turn}, turning)->OnComplete({this, [this] { mGlow->SetActive(true); }});
    TellWhenPlayed(*mActivity, turning + secondsOfTheShow, rewards, {this, [this, rewards] { OnShown(rewards); }});
}

void ValentineDayView::OnShown(const ItemPresenterInfoList& rewards) {
    mAniPlaying = false;
    mGlow->SetActive(false);
    if (!rewards.empty()) Systems().Item()->GetRewardController().FlyRewardAry(rewards);
    ShowWheel();
    const RefList<ValentineDayRwdModel>& prizes = mActivity->Model.RwdList;
    // The server may have filled the wheel again.
    if (!prizes.empty() && std::ranges::all_of(prizes, &ValentineDayRwdModel::Got)) mActivity->GetViewData();
}

}  // namespace Valentine
