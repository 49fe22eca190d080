/*
 * Shows the wheel and its tasks on two tabs, and plays the draw. DataChanged refreshes both tabs,
 * except for the prizes while the pointer turns. A tap on the draw button goes through the
 * activity's Lottery to OnDrawn, which turns the pointer, and from there to OnShown, which flies
 * the rewards and frees the wheel. mIsTurning holds back further draws, tab changes and new prize
 * marks in between.
 */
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
// The layout's cards and the angles both go by this number: each slot takes 360 / 8 = 45 degrees.
constexpr int32_t slots = 8;
}

ValentineDayView::ValentineDayView() : mActivity(GetActivity<ActivityValentineDay2020>()) {}

void ValentineDayView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("mNodeTabBtn", mTabs)("mContent1", mWheelPage);
    node("mContent1/Wheel/mNodeItem_{0}", mPrizes, slots);
    node("mContent1/Wheel/mNodePoint", mPointer)("mContent1/Wheel/mNodePoint/lizi", mGlow);
    node("mContent1/Wheel/mBtnLottery", &ValentineDayView::OnClickLottery);
    node("mContent1/Wheel/mBtnLottery/mLblLotteryNum", mDrawsLeft)("mContent2", mTaskPage);
    node("mContent2/mTabView", mTasks);
}

void ValentineDayView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    mTabs->InitTabs({Lang::GetString("Jierizhuanpan_1"), Lang::GetString("valentine_tasks")});  // "Wheel"
    // While the pointer turns the check answers false, and the tab stays as it is.
    mTabs->PreToggleOnCheck = {this, [this](int32_t) { return !mIsTurning; }};
    mTabs->onTabChanged.AddListener({this, &ValentineDayView::ShowTab});
    mTasks->SetUp(*mActivity,
                  ClaimOrGo<ValentineDayTaskModel>({mActivity, &ActivityValentineDay2020::ReceiveLotteryTimes}));
    // Subscribed before the request goes out, so that its reply finds a listener.
    mActivity->DataChanged.Subscribe({this, &ValentineDayView::RefreshView}).AddTo(Disposables());
    mActivity->GetViewData();
}

// ---- what it shows ----

void ValentineDayView::RefreshView() {
    ShowTab(mTabs->SelectedIndex());
    if (!mIsTurning) ShowWheel();  // it would give the prize away
    mTasks->ShowTasks(mActivity->Model.TaskList);
}

void ValentineDayView::ShowTab(int32_t index) {
    mWheelPage->SetActive(index == WheelTab);
    mTaskPage->SetActive(index == TasksTab);
    // A tab gets its dot only while it isn't the open one, since the open tab shows its news
    // anyway.
    mTabs->SetRedPoint(WheelTab, index != WheelTab && mActivity->Model.LeftTime > 0);
    mTabs->SetRedPoint(TasksTab, index != TasksTab && mActivity->Model.RedPointTask() > 0);
}

void ValentineDayView::ShowWheel() {
    const RefList<ValentineDayRwdModel>& prizes = mActivity->Model.RwdList;
    // The smaller count ends the loop, so neither the cards nor the prizes are read past their
    // end.
    for (int32_t i = 0; i < std::min<int32_t>(slots, std::ssize(prizes)); ++i) {
        const Ref<ItemPresenterInfo>& prize = prizes[i]->Rwd;
        mPrizes[i]->SetRewards(prize ? ItemPresenterInfoList{prize} : ItemPresenterInfoList());
        mPrizes[i]->SetGot(prizes[i]->Got);
    }
    ShowDrawsLeft();
}

void ValentineDayView::ShowDrawsLeft() {
    mDrawsLeft->SetText(Format("{0}\nx{1}", Lang::GetString("ID_161114"), mActivity->Model.LeftTime));  // "Draw"
}

// ---- a draw ----

void ValentineDayView::OnClickLottery() {
    if (mIsTurning) return;
    const ValentineDayModel& model = mActivity->Model;
    // "You have used all draws of this event.", "Finish tasks to get more draws."
    if (model.LeftTime < 1) return ToastOf(model.AllTaskComplete() ? "Jierizhuanpan_10" : "Jierizhuanpan_11");
    mActivity->Lottery({this, &ValentineDayView::OnDrawn});
}

// The pointer turns clockwise to the middle of the prize's slot.
void ValentineDayView::OnDrawn(int32_t place, const ItemPresenterInfoList& rewards) {
    constexpr float wholeTurn = 360, slotAngle = wholeTurn / slots;
    constexpr double secondsOfATurn = 0.4;
    constexpr double secondsOfTheShow = 5.1;  // of the glow before he gets the prize; nothing else depends on it
    // BookDraw has already lowered the count, so it can show at once; the prize's mark waits for
    // OnShown, or it would give the prize away.
    ShowDrawsLeft();
    // After an error or an unknown id there is no slot to point at, so rewards that came all the
    // same are given without a turn.
    if (place < 0) return OnShown(rewards);
    mIsTurning = true;

    const float angle = place * slotAngle + slotAngle / 2;
    // The pointer first completes the turn it rests in, and then goes on to the slot. From rest at
    // 0, place 2 lies at 2 * 45 + 22.5 = 112.5 degrees. If place 0 follows, it turns 22.5 + (360 -
    // 112.5) = 270 degrees, which takes 270 / 360 * 0.4 = 0.3 seconds.
    const float turnAngle = angle + (mRestAngle > 0 ? wholeTurn - mRestAngle : 0);
    mRestAngle = angle;
    const double turnSeconds = turnAngle / wholeTurn * secondsOfATurn;
    // The angle is negative because a positive one about z turns counterclockwise.
    Tween::TurnBy(mPointer, {0, 0, -turnAngle}, turnSeconds)->OnComplete({this, [this] { mGlow->SetActive(true); }});
    TellWhenPlayed(*mActivity, turnSeconds + secondsOfTheShow, rewards, {this, [this, rewards] { OnShown(rewards); }});
}

void ValentineDayView::OnShown(const ItemPresenterInfoList& rewards) {
    // Cleared before the request below, whose reply may redraw the prizes only when nothing turns.
    mIsTurning = false;
    mGlow->SetActive(false);
    if (!rewards.empty()) Systems().Item()->GetRewardController().FlyRewardAry(rewards);
    ShowWheel();
    // An empty list is ruled out below, because all_of would take it for a wheel that is won and
    // ask the server again.
    const RefList<ValentineDayRwdModel>& prizes = mActivity->Model.RwdList;
    // The server may have filled the wheel again.
    if (!prizes.empty() && std::ranges::all_of(prizes, &ValentineDayRwdModel::Got)) mActivity->GetViewData();
}

}  // namespace Valentine
