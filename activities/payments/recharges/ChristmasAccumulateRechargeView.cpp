/*
 * Shows the points, a bar with one box per tier, and the ranking, and lets the player claim boxes.
 * Opening the page subscribes to ModelChanged and requests the data; each change redraws points,
 * bar and ranking from the activity, so the page keeps no numbers in its own fields. A claim takes
 * the same way: the click sends the command, and its reply comes back through ModelChanged.
 */
#include "activities/payments/recharges/ChristmasAccumulateRechargeView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/ranks/ActivityRankRewardPlayerView.h"
#include "activities/common/rewards/ActivityCommonRewardView.h"
#include "activities/common/rewards/RewardBar.h"
#include "activities/framework/ActivitySkins.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/payments/recharges/ChristmasAccumulateRecharge.h"
#include "app/specs/ResourceSpec.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/windows/RewardLists.h"

namespace AccumulateRecharge {

ChristmasAccumlateRecargeView::ChristmasAccumlateRecargeView()
    : mActivity(GetActivity<ChristmasAccumulateRecharge>()) {}

void ChristmasAccumlateRecargeView::OnBind(Binder& node) {
    node("mTimeNode", mTime)("Top/mPost", mPoster)("Top/mLblPoints", mPoints);
    node("exchange_pb", mBar)("mRankNode", mRankView);
    node("Bottom/m_btnBuy", [] {
        UIManager::BackToUIMain();
        Systems().Activity()->ShowActivityView(EnumActivityEventType::kEventTypePreRechargeNew);
    });
}

void ChristmasAccumlateRecargeView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    ShowFestivalPoster(*mPoster, mActivity->Info);
    // Subscribed before the request goes out, so that its reply finds a listener. Disposables()
    // ties the subscription to the page.
    mActivity->ModelChanged.Subscribe({this, &ChristmasAccumlateRecargeView::RefreshView}).AddTo(Disposables());
    mActivity->SendGetInfoCmd();
}

void ChristmasAccumlateRecargeView::RefreshView() {
    mPoints->SetText(Lang::GetString(165029, mActivity->CurPoint));  // "Points: {0:N0}"
    std::vector<RewardBarMark> marks;
    // The click handler copies the Ref, which keeps its tier alive even after a later reply has
    // refilled Rewards.
    for (const auto& tier : mActivity->Rewards)
        marks.push_back({.Goal = tier->Target,
                         .Icon = mActivity->Info.GetSkinSpriteName("ChristmasAccumlateRecargeBox"),
                         .IsClaimed = tier->Received,
                         .OnClick = {this, [this, tier] { OnClickBox(*tier); }},
                         .Text = ResourcePresentSpec::GetFormattedResourceString(tier->Target)});
    mBar->ShowMarks(mActivity->CurPoint, marks);
    mRankView->ShowView(mActivity->SelfModel, mActivity->FinalPlayerRewards);
}

// With CurPoint 300, a tier of 500 shows just a list of its rewards. At 500 or more the window
// opens, and since the first two checks have passed, CanClaim can then fail only for want of a
// PlayerScore: the hint takes the place of the button.
void ChristmasAccumlateRecargeView::OnClickBox(const ChristmasAccumulateRechargeModel& tier) {
    if (tier.Received) return ToastOf("continuousrecharge_desc4");  // "You have claimed this already."
    if (mActivity->CurPoint < tier.Target) {
        RewardListCommon::Open(Lang::GetString("activity_event_rewards_title"), tier.RwdList);
        return;
    }
    const auto window =
        ActivityCommonRewardView::Open(Lang::GetString("chris_toycoin_5"), /*subTitle=*/"",  // "Your Rewards"
                                       EnumActivityRewardViewSize::Small, tier.RwdList);
    // "Recharge once during the event to open this."
    if (!mActivity->CanClaim(tier))
        return window->ShowTipsLbl(Lang::GetString("chris_toycoin_4"), TextStyleEnum::KEL_Red_Large_);
    window->SetBottomBtnStyle(ButtonStyleEnum::LargeButtonNormalYellow);
    // The press comes later, when the tier reference may be gone, so the target is copied.
    const auto claim = [event = mActivity.Raw(), target = tier.Target] { event->SendGetRwdCmd(target); };
    window->ShowBottomBtn(Lang::GetString(Lang::Claim), {mActivity, claim});
}

}  // namespace AccumulateRecharge
