/*
 * Shows the daily chest and the final reward with its multiplier. Setup wires the chest,
 * subscribes to ModelChanged and requests the panel; each reply then runs RefreshView, which hands
 * the model to one method for each part. CanGetFinalReward divides the event into two phases:
 * before it the page shows today's chest and leads to recharges, afterwards it offers the final
 * reward. Clicks can come before the first reply, so their handlers check PanelModel for null.
 */
#include "activities/payments/recharges/ActivityConstantRechargeView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/AskForNext.h"
#include "activities/common/rewards/ActivityCommonRewardView.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/payments/recharges/ActivityConstantRecharge.h"
#include "app/localization/LocalizationService.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "city/items/ItemSystem.h"
#include "progression/purchases/IAPSystem.h"
#include "ui/ViewParts.h"
#include "ui/controls/input/UIEventPointer.h"
#include "ui/items/ItemCards.h"

namespace ConstantRecharge {

namespace {

// Unlike GoToRecommendedPacks, this leaves the page open: a push tells of the purchase.
void OpenRecommendedPacks() { Systems().IAP()->ShowIAPShopViewOfRecommendGift(); }

// 23:59:59, 1d, 1d:00:00:01
std::string WriteFinalTime(int32_t seconds) {
    // Covers negative values, too, when the time has already passed.
    if (seconds < 1) return "00d:00:00:00";
    std::string text = TimeHelper::GetFullTimeStringBySeconds(seconds);
    // The days are set off by a space, so "1d 00:00:01" becomes "1d:00:00:01".
    std::ranges::replace(text, ' ', ':');
    return text;
}

}  // namespace

ActivityConstantRechargeView::ActivityConstantRechargeView() : mActivity(GetActivity<ActivityConstantRecharge>()) {}

void ActivityConstantRechargeView::OnBind(Binder& node) {
    node("mNodeTime", mTime);
    node("Content/Today", mTodayPart)("Content/Today/mBox/mBoxWelfare", mBox);
    node("Content/Today/mBox/mBoxState", mBoxState)("Content/Today/mBox/mBoxRedPoint", mBoxRedDot);
    node("Content/Today/mRechargeState", mRechargeState);
    node("Content/Final/mFold", mMultiplier)("Content/Final/mRewardGrid", mRewards);
    node("Content/Final/Desc", mFinalHint)("Content/Final/mFinalTime", mFinalTimeLeft);
    node("Content/Final/mFinalTime1", mFinalPhase);
    node("mRefresh", mRefreshTimeLeft);
    node("mBtn", mBottomButton, &ActivityConstantRechargeView::OnClickBottom);
}

void ActivityConstantRechargeView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    // The chest has two gestures on one control: a long press shows its contents as soon as it
    // begins, and the cancelled press is treated as the tap that claims or explains.
    const Ptr<UGUIEventLongPress> press = UGUIEvents::GetLongPress(mBox->GetNode());
    const auto onPress = [this](PointerEvent*, bool begins) {
        if (begins) ShowBoxReward();
    };
    press->onPress = {this, onPress};
    press->onPressCancel = {this, &ActivityConstantRechargeView::OnClickBox};
    mFinalTimeLeft->Write = &WriteFinalTime;
    mActivity->ModelChanged.Subscribe({this, &ActivityConstantRechargeView::RefreshView}).AddTo(Disposables());
    mActivity->CmdGetPanel();
}

namespace {

// What today's recharge means for the final reward.
std::string AboutToday(const ConstantRechargePanelModel& model) {
    // The order of the cases matters: the last phase has no "today", and a recharge already made
    // needs no appeal. With CurFold 3, DecreaseFold 2 and IncreaseFold 4, he reads x3 after a
    // recharge, and before it both x2 and x4.
    if (model.CanGetFinalReward) return "";
    // "You have recharged today: the final reward stands at x{0}"
    if (model.TotayRecharge) return Lang::GetString("Jitianlianchong_6", model.CurFold);
    // "Recharge today to raise the final reward to x{0}"
    const std::string rechargeToRaise = Lang::GetString("Jitianlianchong_5", model.IncreaseFold);
    // At 0 there is nothing to lose, so the warning is left out.
    if (model.CurFold < 1) return rechargeToRaise;
    // "Without a recharge today, the final reward..."
    return Lang::GetString("Jitianlianchong_4", model.DecreaseFold) + "\n" + rechargeToRaise;
}

}  // namespace

void ActivityConstantRechargeView::RefreshView() {
    // Runs only on ModelChanged, which OnData fires after it has made the model, so there is no
    // null check.
    const ConstantRechargePanelModel& model = *mActivity->PanelModel;
    mRechargeState->SetText(AboutToday(model));
    mFinalTimeLeft->UntilMs(model.FinalRewardTime);
    // The flags for today change only with a new panel, so CmdGetPanel is passed along as the
    // request for when NextRefreshTime is reached.
    AskForNextMs(*mRefreshTimeLeft, model.NextRefreshTime, *mActivity,
                 {mActivity, &ActivityConstantRecharge::CmdGetPanel});
    // The hint with its countdown and the text of the last phase exclude each other.
    mFinalHint->SetActive(!model.CanGetFinalReward);
    mFinalTimeLeft->SetActive(!model.CanGetFinalReward);
    mFinalPhase->SetActive(model.CanGetFinalReward);
    const bool isChinese = LocalizationService::Instance().IsSimpleChinese();
    // A multiplier of 3 reads "3X" in simplified Chinese and "x3" elsewhere.
    mMultiplier->SetText(isChinese ? Format("{0}X", model.CurFold) : Format("x{0}", model.CurFold));
    ShowFinalReward(model);
    ShowBox(model);
    ShowBottomButton(model);
}

void ActivityConstantRechargeView::ShowFinalReward(const ConstantRechargePanelModel& model) {
    constexpr float cardSide = 90;
    constexpr size_t maxCards = 6;
    // These entries belong to the model and can outlive a reply, as ParseFrom keeps the old list
    // if none is sent. Multiple is therefore written on each refresh, also back to 0: CurFold 3
    // gives 3, while 1 and 0 both give 0.
    for (const Ref<ItemPresenterInfo>& reward : model.FinalRewards)
        reward->Multiple = model.CurFold > 1 ? model.CurFold : 0;
    mRewards->SetRewards(model.FinalRewards, cardSide, maxCards);
    // Follows SetRewards, so that it reaches the cards of the current rewards. They are grey only
    // at multiplier 0, when there is nothing to win yet.
    for (const Ref<ItemCardWithNumber>& card : mRewards->Cards()) card->SetGray(model.CurFold == 0);
}

void ActivityConstantRechargeView::ShowBox(const ConstantRechargePanelModel& model) {
    // The same condition as in HasReward before the last phase, so the chest's dot agrees with the
    // event's.
    const bool canClaim = model.TotayRecharge && !model.BoxReward;
    mTodayPart->SetActive(!model.CanGetFinalReward);
    mBoxRedDot->SetActive(canClaim);
    // "Claimed today", "Today's chest"
    mBoxState->SetText(Lang::GetString(model.BoxReward ? "163615" : "Jitianlianchong_7"));
    // This choice counts only while the chest is unclaimed; a claimed one gets its own picture
    // below.
    const char* closedBox = canClaim ? "lianchong_canGet" : "lianchong_get";
    mBox->SetSprite(SpriteCollectionManager::GetSprite(model.BoxReward ? "lianchong_hasGet" : closedBox));
}

// The button leads to recharges, and in the last phase it claims the final reward.
void ActivityConstantRechargeView::ShowBottomButton(const ConstantRechargePanelModel& model) {
    if (model.CanGetFinalReward) return ShowClaimButton(model);
    // Once he has recharged today, the button has nothing to offer and disappears until a later
    // panel clears the flag.
    mBottomButton->SetActive(!model.TotayRecharge);
    // Set each time, because ShowClaimButton changes the same button and may have left it disabled
    // or yellow.
    mBottomButton->SetInteractable(true);
    mBottomButton->SetStyle(ButtonStyleEnum::LargeButtonNormalGreen);
    mBottomButton->SetButtonText(Lang::GetString("iap_title"));
}

void ActivityConstantRechargeView::ShowClaimButton(const ConstantRechargePanelModel& model) {
    // At multiplier 0 there is no final reward to claim, so the button is hidden.
    mBottomButton->SetActive(model.CurFold != 0);
    mBottomButton->SetInteractable(!model.FinalReward);
    // Returns before the style is set: a claimed reward only changes the text of the button, which
    // was disabled above.
    if (model.FinalReward) return mBottomButton->SetButtonText(Lang::GetString("L00005"));  // "Claimed"
    mBottomButton->SetStyle(ButtonStyleEnum::LargeButtonNormalYellow);
    mBottomButton->SetButtonText(Lang::GetString(163189));  // "Claim"
}

// A claimed chest only shows its contents again, and an unclaimed one is claimed if he has
// recharged today. Otherwise an alert offers the way to the packs.
void ActivityConstantRechargeView::OnClickBox() {
    const Ptr<ConstantRechargePanelModel> model = mActivity->PanelModel;
    if (!model) return;
    if (model->BoxReward) return ShowBoxReward();
    if (model->TotayRecharge) return mActivity->CmdGetBox();
    // "Recharge today to open this chest."
    UIManager::CreateCustomConfirmAlert(Lang::GetString("Jitianlianchong_9"), &OpenRecommendedPacks);
}

void ActivityConstantRechargeView::ShowBoxReward() {
    if (mActivity->PanelModel)
        Systems().Item()->ShowActivityCommonRewardView(Lang::GetString(Lang::Rewards), /*subTitle=*/"",
                                                       EnumActivityRewardViewSize::Small,
                                                       mActivity->PanelModel->BoxRewards);
}

// Follows the same flag as ShowBottomButton, so the action fits the label. In the last phase a
// claimed reward sends no second request.
void ActivityConstantRechargeView::OnClickBottom() {
    const Ptr<ConstantRechargePanelModel> model = mActivity->PanelModel;
    if (!model) return;
    if (!model->CanGetFinalReward)
        OpenRecommendedPacks();
    else if (!model->FinalReward)
        mActivity->CmdGetFinal();
}

}  // namespace ConstantRecharge
