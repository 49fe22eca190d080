/*
 * Shows the privilege's page: poster, texts, possible rewards, and a button to buy or to claim. It
 * draws at once from what the activity's Info holds, then asks for the panel. The reply raises
 * ModelChanged, and RefreshView draws the changing parts again. A claim or a purchase reaches the
 * page by the same way, so the click handlers don't redraw anything themselves.
 */
#include "activities/payments/christmas2020privilege/Christmas2020PrivilegeView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/AskForNext.h"
#include "activities/common/stores/PackButton.h"
#include "activities/framework/ActivitySkins.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/payments/christmas2020privilege/Christmas2020PrivilegeActivity.h"
#include "app/specs/SmallSpecs.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"

namespace Christmas2020Privilege {

Christmas2020PrivilegeView::Christmas2020PrivilegeView() : mActivity(GetActivity<Christmas2020PrivilegeActivity>()) {}

void Christmas2020PrivilegeView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("Top/Poster", mPoster)("Top/Texts/mTip", mTip)("Top/Texts/mEndTime", mEndTime);
    node("ScrollView/Viewport/Content/mDes", mDescription)("Reward", mRewards);
    node("Bottom/mBtnBuy", mBuyButton)("mTime", mNextRewardTimeLeft);
    node("Bottom/mBtnGet", mClaimButton, [this] { mActivity->SendGetReward(); });
}

void Christmas2020PrivilegeView::OnInitializeComponent() {
    const Christmas2020PrivilegeModel& info = mActivity->Info;
    mTime->SetGameActivity(mActivity);
    ShowFestivalPoster(*mPoster, info);
    mEndTime->SetText(Lang::GetString("month_card_next_reward1") +  // "until "
                      TimeHelper::GetGameSampleTimeHHMMSSString(static_cast<double>(info.EndTime)));
    // The label's pattern and writer are set before RefreshView, which may already start the
    // countdown.
    mNextRewardTimeLeft->Pattern = Lang::GetString(163187);  // "Next reward in {0}"
    mNextRewardTimeLeft->Write = &TimeSpec::SecondsToTimeString;
    mBuyButton->SetUp(*mActivity, {this, &Christmas2020PrivilegeView::OnClickBuy});
    // The subscription has to stand before SendGetData, since the reply comes back through it.
    mActivity->ModelChanged.Subscribe({this, &Christmas2020PrivilegeView::RefreshView}).AddTo(Disposables());
    RefreshView();
    mActivity->SendGetData();
}

void Christmas2020PrivilegeView::RefreshView() {
    constexpr float cardSide = 90;
    constexpr size_t maxCards = 4;
    const Christmas2020PrivilegeModel& info = mActivity->Info;
    // "{0} is active."
    mTip->SetText(
        Lang::GetString(info.Buy ? "christmas2020_privilege_tip1" : "christmas2020_privilege_tip", info.DisplayName()));
    mDescription->SetText(Description());
    mRewards->SetRewards(info.Rewards, cardSide, maxCards);
    ShowButtons();
}

// Numbers the lines from 1 in the order of DesDic, with a blank line after each. Without lines the
// text is empty.
std::string Christmas2020PrivilegeView::Description() const {
    std::string text;
    int32_t number = 1;
    for (const auto& [key, value] : mActivity->Info.DesDic) {
        text += Format("{0}. ", number) + Lang::GetString(key, value) + "\n\n";
        ++number;
    }
    return text;
}

// There are three states. Before the purchase only the buy button shows; with a reward due,
// "Claim" can be pressed; in between, "Claimed" is greyed out and the countdown runs.
void Christmas2020PrivilegeView::ShowButtons() {
    const Christmas2020PrivilegeModel& info = mActivity->Info;
    const bool canClaim = info.CanClaim();
    mBuyButton->SetActive(!info.Buy);
    mClaimButton->SetActive(info.Buy);
    mClaimButton->SetInteractable(canClaim);
    mClaimButton->SetButtonText(Lang::GetString(canClaim ? "163189" : "L00005"));  // "Claim", "Claimed"
    mBuyButton->Show({.PackId = info.ExchangeId});
    // 0 stands for no wait, both before the purchase and while a due reward lies ready for him.
    const int64_t waitsUntil = info.Buy && !canClaim ? info.NextRewardTime : 0;
    mNextRewardTimeLeft->SetActive(AskAfter(*mNextRewardTimeLeft, waitsUntil, *mActivity,
                                            {mActivity, &Christmas2020PrivilegeActivity::SendGetData}));
}

// Late in the event, a question tells him first how few days are left.
void Christmas2020PrivilegeView::OnClickBuy(const PackOffer& offer) {
    constexpr int64_t day = TimeHelper::ONE_DAY, enoughDays = 14;
    // Rounds up, so a day that has begun counts as whole: 14 days and one second make 15 and bring
    // no question, exactly 14 days make 14 and do. With no time left this gives 0, which the
    // question shows as 1.
    const int64_t daysLeft = (mActivity->LeftSecondsTillNextState.Value() + day - 1) / day;
    // The question below captures its own copy of the offer, because he answers after this call
    // has returned and the reference may be gone.
    if (daysLeft > enoughDays) return offer.Buy();
    // "Only {0} {0:day is|days are} left until this event ends. Buy it..."
    UIManager::CreateConfirmAlert(Lang::GetString("christmas2020_privilege_tip2", std::max<int64_t>(daysLeft, 1)),
                                  {this, [offer] { offer.Buy(); }});
}

}  // namespace Christmas2020Privilege
