/*
 * Shows the gift in two places that share one activity. The page requests the contents and redraws
 * on RewardChanged, while the window shows what the login data brought and closes when its claim
 * is over or the event ends.
 */
#include "activities/returning/backflowlogin/BackFlowLoginViews.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/returning/backflowlogin/ActivityBackFlowLogin.h"
#include "engine/time/Timer.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"

namespace BackFlowLogin {

// ---- the page ----

BackFlowLoginView::BackFlowLoginView() : mActivity(GetActivity<ActivityBackFlowLogin>()) {}

void BackFlowLoginView::OnBind(Binder& node) {
    node("mTimerNode", mTime)("Gift/Viewport/Content/mContent", mRewards);
    node("mRwdBtn", mClaimButton, [this] { mActivity->GetRwd(); });
}

void BackFlowLoginView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    // Not clickable until the reply has come and ShowGift knows whether he can claim.
    mClaimButton->SetInteractable(false);
    mActivity->RewardChanged.Subscribe({this, &BackFlowLoginView::ShowGift}).AddTo(Disposables());
    mActivity->GetInfo();
}

void BackFlowLoginView::ShowGift() {
    const bool canClaim = mActivity->Info.CanReceiveRwd;
    mClaimButton->SetInteractable(canClaim);
    mClaimButton->SetButtonText(canClaim ? Lang::GetString(Lang::Claim) : Lang::GetString("L00005"));  // "Claimed"
    mRewards->SetRewards(mActivity->Info.Rwd);
}

// ---- the window ----

BackFlowLoginDialog::BackFlowLoginDialog() : mActivity(GetActivity<ActivityBackFlowLogin>()) {}

// A click beside the window does nothing, so he leaves it through one of the buttons, and both of
// those claim.
void BackFlowLoginDialog::Open() { OpenAlert<BackFlowLoginDialog>()->Alert()->SetClickBGClose(false); }

void BackFlowLoginDialog::OnBind(Binder& node) {
    node("Title/btn_Close", &BackFlowLoginDialog::ClaimAndClose)("Content/mContent", mRewards);
    node("Bottom/mRwdBtn", &BackFlowLoginDialog::ClaimAndClose);
}

void BackFlowLoginDialog::OnInitializeComponent() {
    mRewards->SetRewards(mActivity->Info.Rwd);
    // Both times are in seconds: an end at 1000 seen at 940 closes the window after 60. The timer
    // belongs to Disposables, so it can't fire for a window that is already gone.
    const int64_t left = mActivity->Info.EndTime - TimeHelper::GetWorldTimestampInSec();
    Timer::After(static_cast<double>(left), {this, &BackFlowLoginDialog::CloseAlert}).AddTo(Disposables());
}

// CloseAlert runs after a failed request as well, so the window never holds him; he can still
// claim on the page.
void BackFlowLoginDialog::ClaimAndClose() { mActivity->GetRwd({this, &BackFlowLoginDialog::CloseAlert}); }

}  // namespace BackFlowLogin
