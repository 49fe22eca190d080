/*
 * Shows the gifts with one shared content item, which both the page and the window hold; each adds
 * its own poster, and the page also the time. The description and the rewards are set once, when
 * the content is initialized. After that only the button follows the activity, through its red
 * dot, so a claim made in either place updates it.
 */
#include "activities/tasks/landinggifts/LandingGiftsViews.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/tasks/landinggifts/LandingGiftsActivity.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"

namespace LandingGifts {

// ---- the gifts, on the page and in the window ----

LandingGiftsContent::LandingGiftsContent() : mActivity(GetActivity<LandingGiftsActivity>()) {}

void LandingGiftsContent::OnBind(Binder& node) {
    node("Des", mDescription)("RewardContent", mRewards);
    // OnClaimed is read at the press, not here at the binding. The window can therefore set it
    // later, in its own OnInitializeComponent.
    node("RewardBtn", mClaimButton, [this] { mActivity->SendLandingGiftsRewardCmd(OnClaimed); });
}

void LandingGiftsContent::OnInitializeComponent() {
    constexpr float cardSide = 78;
    constexpr size_t maxCards = 12;
    // "A transport plane has dropped supplies over..."
    mDescription->SetText(mActivity->Info.GetLangString("log_in_reward_2"));
    mRewards->SetRewards(mActivity->Info.RewardInfo, cardSide, maxCards);
    // The subscription goes into Disposables, which ties it to this item: the activity outlives
    // the page and must not call a closed one.
    mActivity->BoolNotify().Subscribe({this, &LandingGiftsContent::ShowButton}).AddTo(Disposables());
}

// One flag decides both: while the gifts can be claimed the button can be pressed, and otherwise
// it is disabled and says that they have been received.
void LandingGiftsContent::ShowButton(bool canClaim) {
    mClaimButton->SetInteractable(canClaim);
    mClaimButton->SetButtonText(Lang::GetString(canClaim ? "137403" : "got_reward"));  // "Claim"
}

// ---- the page ----

void LandingGiftsActivityView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("Banner/BG", mPoster)("mContent", mContent);
}

void LandingGiftsActivityView::OnInitializeComponent() {
    const Ptr<LandingGiftsActivity> activity = GetActivity<LandingGiftsActivity>();
    mTime->SetGameActivity(activity);
    mPoster->SetHotImageId(activity->Info.GetString("LandingGiftsActivityBg"));
}

// ---- the window ----

void LandingGiftsToastView::OnBind(Binder& node) { node("Banner/HotImage", mPoster)("mContent", mContent); }

void LandingGiftsToastView::OnInitializeComponent() {
    mPoster->SetHotImageId(GetActivity<LandingGiftsActivity>()->Info.GetString("LandingGiftsToastBg"));
    // Only the window closes after a claim. The page leaves OnClaimed unset and stays open with
    // its disabled button.
    mContent->OnClaimed = {this, &LandingGiftsToastView::CloseAlert};
}

}  // namespace LandingGifts
