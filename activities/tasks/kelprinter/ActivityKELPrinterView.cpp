/*
 * Shows a printer that fills up with the player's score, the final reward and the tasks that bring
 * score. The activity holds the data and fires PanelChanged, upon which RefreshView redraws both
 * tabs. The bar moves on its own: it starts at the progress last shown, runs to the current one,
 * and the activity is told when it arrives. Opening the printer tab and each refresh both lead to
 * UpdatePrinterAnimation.
 */
#include "activities/tasks/kelprinter/ActivityKELPrinterView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/AskForNext.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/tasks/kelprinter/ActivityKelPrinter.h"
#include "engine/anim/Tween.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"

namespace KelPrinter {

ActivityKELPrinterView::ActivityKELPrinterView() : mActivity(GetActivity<ActivityKelPrinter>()) {}

void ActivityKELPrinterView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("mTopTab", mTopTab)("mPrinterNode", mPrinterPart);
    node("mPrinterNode/mFinalRewardNode", mFinalRewards)("mPrinterNode/mPrinterSlider", mPrinterSlider);
    node("mPrinterNode/Printer/mSliderHandleNode", mSliderHandle)("mPrinterNode/mPrinterScoreIb", mPrinterScore);
    node("mPrinterNode/mPrinterDesc", mDescription);
    node("mPrinterNode/mFinalRewardBtn", mClaimButton, [this] { mActivity->GetKelPrinterFinalRewardCmd(); });
    // The same node is bound twice, once to show or hide the tab and once as the task list.
    node("mTaskTVNode", mTaskPart)("mTaskTVNode", mTasks);
}

void ActivityKELPrinterView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    // "Printer", "Tasks"
    mTopTab->InitTabs({Lang::GetString("toy_printer_tab1"), Lang::GetString("toy_printer_tab2")});
    mTopTab->onTabChanged.AddListener({this, &ActivityKELPrinterView::ShowTab});
    mTasks->SetUp(*mActivity,
                  ClaimOrGo<KelPrinterTaskRewardModel>({mActivity, &ActivityKelPrinter::GetKelPrinterRewardCmd}));
    // Subscribed before the request at the end, so that the answer redraws the page.
    mActivity->PanelChanged.Subscribe({this, &ActivityKELPrinterView::RefreshView}).AddTo(Disposables());
    AskEachDay(*mActivity, {mActivity, &ActivityKelPrinter::GetKelPrinterPanelData}).AddTo(Disposables());
    ShowTab(Printer);
    mActivity->GetKelPrinterPanelData();
}

void ActivityKELPrinterView::ShowTab(int32_t index) {
    mPrinterPart->SetActive(index == Printer);
    mTaskPart->SetActive(index == Tasks);
    // Must follow SetActive, because the animation doesn't start while the printer part is hidden.
    if (index == Printer) UpdatePrinterAnimation();
}

void ActivityKELPrinterView::RefreshView() {
    constexpr float cardSide = 85;
    constexpr size_t maxCards = 4;
    const ActivityKelPrinter& printer = *mActivity;
    const bool canClaim = printer.CanClaimFinalReward();
    mDescription->SetText(Lang::GetString("toy_printer_6", printer.TotalScore));  // "With {0:N0} resin the..."
    mPrinterScore->SetText(Format("{0:N0}/{1:N0}", printer.CurScore, printer.TotalScore));
    mFinalRewards->SetRewards(printer.FinalRewardInfoList, cardSide, maxCards);
    mFinalRewards->SetGot(printer.HadFinalReward);
    // Goes through the cards that SetRewards has just filled, so it can't come earlier. They stay
    // gray until the reward can be claimed.
    for (const Ref<ItemCardWithNumber>& card : mFinalRewards->Cards()) {
        card->SetGray(!canClaim);
        if (canClaim) card->Presenter()->PlayFlashEffect();
    }
    mClaimButton->SetInteractable(canClaim);
    mTopTab->SetRedPoint(Printer, canClaim);
    mTopTab->SetRedPoint(Tasks, printer.GetRewardRedPoint());
    mTasks->ShowTasks(ClaimableFirst(printer.PrinterTaskRewardModels));
    UpdatePrinterAnimation();
}

// ---- the printer prints a step a second ----

void ActivityKELPrinterView::UpdatePrinterAnimation() {
    constexpr double secondsBefore = 1;
    const double from = mActivity->LastProgress(), to = mActivity->GetProgress(mActivity->CurScore);
    // A refresh with the same target lets the running animation go on. A new target starts it over
    // from LastProgress.
    if (mPrinting && mPrinting->IsActive() && mPrintsTo == to) return;  // only the tasks have changed
    // The old animation has to end before the bar is set, or it would go on moving the bar as
    // well.
    Tween::KillAll(this);
    ShowBar(from);
    // The bar then rests at the old progress. ShowTab calls this again when the printer comes into
    // view.
    if (!mPrinterPart->IsActive() || !mActivity->CanPlayPrinterAnimation()) return;
    const auto show = [this](float progress) { ShowBar(progress); };
    mPrintsTo = to;
    // The duration grows with the distance, so the speed stays the same. If printerScale were 10,
    // going from 0.2 to 0.5 would take 3 seconds.
    mPrinting = Tween::Value<float>(this, static_cast<float>(from), static_cast<float>(to),
                                    (to - from) * ActivityKelPrinter::printerScale, {this, show});
    // The last score is brought up to date on completion and not at the start, so an animation
    // that was cut short can be played again from the same place.
    mPrinting->SetDelay(secondsBefore)->OnComplete({mActivity, &ActivityKelPrinter::UpdateLastScore});
}

void ActivityKELPrinterView::ShowBar(double progress) {
    // The handle's own width is taken off its way. In a parent 500 wide, a handle of 40 travels
    // 460 and stands at 230 when the progress is 0.5.
    const float width = mSliderHandle->Parent()->Size().x - mSliderHandle->Size().x;
    mPrinterSlider->SetValue(static_cast<float>(progress));
    mSliderHandle->SetAnchoredPosition({static_cast<float>(progress) * width, 0});
}

}  // namespace KelPrinter
