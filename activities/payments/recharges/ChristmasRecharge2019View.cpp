/*
 * Draws the two tabs of the event and turns clicks into claims, or into a way to recharge. The
 * page subscribes to the activity, then requests the data; each ModelChanged redraws both tabs,
 * whichever is visible. Button texts and click actions follow from the state of the reward, which
 * stays in the activity. When the event ends, DisableAtEnd switches the buttons off, and it has to
 * run after a redraw, because a redraw sets their look anew.
 */
#include "activities/payments/recharges/ChristmasRecharge2019View.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/AskForNext.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/payments/recharges/ChristmasRecharge2019Activity.h"
#include "activities/payments/recharges/RechargeOffer.h"
#include "heroes/core/HeroCardInfo.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/ImageExtension.h"
#include "ui/items/ItemCards.h"

namespace ChristmasRecharge2019 {

using enum EnumChristmasRecharge2019RwdState;

namespace {

// A state that this version doesn't know leaves nothing to press, either.
bool IsClaimed(EnumChristmasRecharge2019RwdState state) { return state != CantReceive && state != CanReceive; }

}  // namespace

ChristmasRecharge2019View::ChristmasRecharge2019View() : mActivity(GetActivity<ChristmasRecharge2019Activity>()) {}

void ChristmasRecharge2019View::OnBind(Binder& node) {
    node("mNodeTime", mTime)("mNodeTabBtn", mTabs);
    node("Recharge", mDailyPart)("Recharge/mNodeRecharge", mOffer)("mNodeReward", mGrandPart);
    node("mNodeReward/mLblDailyRwdTip1", mGrandTip)("mNodeReward/mLblCurRwdNum", mProgress);
    node("mNodeReward/mRwdList", mRewards);
    node("mNodeReward/mBtnRwd", mClaimButton, &ChristmasRecharge2019View::OnClickReward);
    node("mLblCD", mRefreshTimeLeft);
}

void ChristmasRecharge2019View::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    // "Daily Reward", "Grand Reward"
    mTabs->InitTabs({Lang::GetString("Shengdanshouchong_2"), Lang::GetString("Shengdanshouchong_3")});
    mTabs->onTabChanged.AddListener({this, &ChristmasRecharge2019View::ShowTab});
    // The offer's button has one handler for both of its roles; ClaimOrRecharge looks at the state
    // when it is pressed.
    mOffer->SetUp({this, &ChristmasRecharge2019View::ClaimOrRecharge});
    mRefreshTimeLeft->Pattern = Lang::GetString("Shengdanshouchong_8");  // "New rewards in {0}"
    mActivity->ModelChanged.Subscribe({this, &ChristmasRecharge2019View::RefreshView}).AddTo(Disposables());
    // Runs with the changes of the seconds left, which catches the end while the page is open.
    mActivity->LeftSecondsTillNextState.Subscribe({this, &ChristmasRecharge2019View::DisableAtEnd})
        .AddTo(Disposables());
    mActivity->GetViewInfo();
}

void ChristmasRecharge2019View::DisableAtEnd() {
    if (mActivity->State() != EnumActivityState::End) return;
    mRefreshTimeLeft->SetText("");  // no new rewards come
    mOffer->DisableButton();
    ImageExtension::SetGrayForUI(mClaimButton->GetNode(), true);
    // No other method of the page sets this back.
    mClaimButton->SetInteractable(false);
}

void ChristmasRecharge2019View::RefreshView() {
    // Passes GetViewInfo along with the time of the next refresh, so that the new day's rewards
    // get requested while the page stays open.
    AskAfter(*mRefreshTimeLeft, mActivity->NextRefreshTime, *mActivity,
             {mActivity, &ChristmasRecharge2019Activity::GetViewInfo});
    ShowDailyReward();
    ShowGrandReward();
    // The selected tab stays the same; this call brings the red dots up to date with the new
    // states.
    ShowTab(mTabs->SelectedIndex());
    DisableAtEnd();  // the reply may come after it
}

void ChristmasRecharge2019View::ShowDailyReward() {
    const Ref<HeroCardInfo> hero = mActivity->Hero();
    const auto state = mActivity->DailyRwdState;
    mOffer->ShowHero(*hero);
    // An empty ProductId means that there is no price to name, so the text without one is chosen.
    const std::string name = hero->Config.GetName(), product = mActivity->ProductId;
    // "Recharge {0} each day, and {1} has something...", "Recharge today to get", "Today's rewards"
    mOffer->ShowTexts(product.empty()
                          ? Lang::GetString("christmas_first_recharge_any", name)
                          : Lang::GetString("Shengdanshouchong_6", IAPDataProvider::GetDisplayPrice(product), name),
                      Lang::GetString(state == CantReceive ? "Shengdanshouchong_4" : "Shengdanshouchong_5"));
    mOffer->ShowRewards(mActivity->DailyRwdList);
    mOffer->ShowButton(/*canClaim=*/state == CanReceive, /*isClaimed=*/IsClaimed(state));
}

void ChristmasRecharge2019View::ShowGrandReward() {
    constexpr float cardSide = 100;
    constexpr size_t maxCards = 6;
    const int32_t recharges = mActivity->CurRechargeTime, needed = mActivity->NeedRechargeTime;
    const auto state = mActivity->TotalRwdState;
    // Colours the goal in the tip and the count in the progress alike: red at 3 of 5 days, green
    // at 5 of 5.
    const auto colored = [color = recharges < needed ? "<color=#FF0000>" : "<color=#56FF5F>"](int32_t number) {
        return color + std::to_string(number) + "</color>";
    };
    // "Recharge on {0} {0:day|days} to win the grand reward"
    mGrandTip->SetText(Lang::GetString("Shengdanshouchong_7", colored(needed)));
    mProgress->SetText(Lang::GetString("newsolidermanual_page", colored(recharges), needed));
    mRewards->SetRewards(mActivity->TotalRwdList, cardSide, maxCards);
    mClaimButton->SetStyle(state == CanReceive ? ButtonStyleEnum::LargeButtonNormalYellow
                                               : ButtonStyleEnum::LargeButtonNormalBlue);
    mClaimButton->SetButtonText(Lang::GetString(state == CanReceive ? Lang::Get : Lang::Go));
    // Replaces the "Go" set just above, which a claimed state would otherwise keep.
    if (IsClaimed(state)) mClaimButton->SetButtonText(Lang::GetString("L00005"));  // "Claimed"
    // Also takes the grey away again when the reward isn't claimed, which is why DisableAtEnd must
    // come after this.
    ImageExtension::SetGrayForUI(mClaimButton->GetNode(), IsClaimed(state));
}

// A tab's red dot is shown only while he is on the other tab.
void ChristmasRecharge2019View::ShowTab(int32_t idx) {
    mDailyPart->SetActive(idx == DailyTab);
    mGrandPart->SetActive(idx == GrandTab);
    mTabs->SetRedPoint(DailyTab, idx == GrandTab && mActivity->DailyRwdState == CanReceive);
    mTabs->SetRedPoint(GrandTab, idx == DailyTab && mActivity->TotalRwdState == CanReceive);
}

void ChristmasRecharge2019View::ClaimOrRecharge() {
    if (mActivity->DailyRwdState == CanReceive) return mActivity->GetRechargeRwd();
    // What remains after the two checks is CantReceive, the one state that leads to the shop. An
    // unknown number, say 7, counts as claimed and ends at the toast.
    if (IsClaimed(mActivity->DailyRwdState)) return ToastOf("continuousrecharge_desc4");  // "You have claimed this..."
    UIManager::BackToUIMain();
    Systems().IAP()->ShowIAPShopViewOfGoldRecharge();
}

void ChristmasRecharge2019View::OnClickReward() {
    if (mActivity->TotalRwdState == CanReceive) return mActivity->GetTotalRwd();
    if (IsClaimed(mActivity->TotalRwdState)) return ToastOf("continuousrecharge_desc4");  // "You have claimed this..."
    // The grand reward grows out of the daily recharges, so its "Go" leads to the daily tab, whose
    // button opens the shop.
    mTabs->Select(DailyTab);
}

}  // namespace ChristmasRecharge2019
