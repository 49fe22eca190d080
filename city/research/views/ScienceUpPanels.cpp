/*
 * Drives the upgrade panels of a single research, common or precision. ShowUpView picks the
 * research and hands ShowResearch to ScienceViews::Follow; ShowResearch reads the data afresh,
 * fills the shared texts and ends in ShowState, where each panel sets its own buttons and
 * conditions. The common panel moves between an offer, a running queue and the highest level. Its
 * instant, free and research buttons look for the queue again at the press, since it may have
 * started or ended after the last drawing.
 */
#include "city/research/views/ScienceUpPanels.h"

#include "app/specs/ResourceSpec.h"
#include "city/queues/QueueHandler.h"
#include "city/queues/QueueSystem.h"
#include "city/research/PrecisionScienceDataProvider.h"
#include "city/research/views/ScienceTipViews.h"
#include "city/research/views/ScienceViewParts.h"
#include "ui/alerts/ConfirmDialog.h"
#include "ui/alerts/GoldCheck.h"

void ScienceLevelPanel::ShowUpView(int32_t scienceID) {
    const auto data = ScienceViews::Tree().GetScienceListCellDataByID(scienceID);
    // An unknown id leaves the panel as it was, with its former research and subscriptions.
    if (!data) return;
    // Set before Follow, because ShowResearch finds its data by the id in mScience.
    mScience = *data;
    ClearDisposable();  // a condition's button shows another research in the same panel
    ScienceViews::Follow({this, &ScienceLevelPanel::ShowResearch}, Disposables());
}

void ScienceLevelPanel::ShowResearch() {
    // If the lookup finds nothing, the last known data stays, so the panel doesn't go blank.
    mScience = ScienceViews::Tree().GetScienceListCellDataByID(mScience.ID).value_or(mScience);
    mTitleText->SetText(mScience.Name);
    mIcon->SetHotImageId(mScience.IconRes);
    mIconTipsText->SetText(mScience.LevelText());
    mDescriptionText->SetText(mScience.Desc);
    mCurrentDescriptionText->SetText(mScience.CurrentLevelDesc);
    mCurrentValueText->SetText(mScience.CurrentLevelValue);
    mNextDescriptionText->SetText(mScience.NextLevelDesc);
    mNextValueText->SetText(mScience.NextLevelValue);
    ShowState();
}

void ScienceLevelPanel::OnClickMoreInfoBtn() {
    ScienceViews::Science().Controller().OpenScienceMoreInfoView(mScience.ID);
}

// ---- common research ----

void CommonScienceUpView::Open(const ScienceListCellData& data) {
    // Only the id is passed on. The panel looks up the rest itself, so it doesn't depend on the
    // age of the caller's copy.
    OpenAlert<CommonScienceUpView>()->ShowUpView(data.ID);
}

// A queue that exists but isn't running gives null as well, so callers have a single case to test.
Ptr<QueueInfo> CommonScienceUpView::RunningQueue() const {
    Ptr<QueueInfo> queue = CommonScienceDataProvider::GetQueueInfoByScienceID(mScience.ID);
    return queue && queue->IsRunning() ? queue : nullptr;
}

int32_t CommonScienceUpView::InstantPrice() const {
    // The time passed here is the one that ShowTimes treats as the old time, before effects.
    return ScienceViews::Tree().GetScienceInstantResearchGold(mScience.ID, mScience.TimeResearch);
}

void CommonScienceUpView::ShowState() {
    // ShowState runs again with each refresh. Clearing first keeps ShowProgress from staying
    // attached to the queue that was shown before.
    mWatching.Clear();
    SetIconNumBtnIcon(IconSpriteName(IconType::Gold));
    if (mScience.IsMaxLevel()) return UpdateShowType(EnumShowType::ScienceMaxLv);
    const Ptr<QueueInfo> queue = RunningQueue();
    if (!queue) return ShowOffer();
    UpdateShowType(EnumShowType::Researching);
    SetWidgetActive(EnumWidget::SpeedcardBtn, ScienceController::CheckHasSpeedcard());
    SetBtnLabelText(EnumButton::InstantBtn, Lang::GetString(Lang::SpeedUp));
    SetBtnStyle(EnumButton::InstantBtn, ButtonStyleEnum::LargeButtonNormalBlue);
    ScienceViews::FollowQueue(*queue, {this, &CommonScienceUpView::ShowProgress}, mWatching);
}

void CommonScienceUpView::ShowOffer() {
    // A price below 1 counts as free, but the free look also needs a research that can start. With
    // a price of 0 and unmet conditions the type is CantResearch, while the button still reads as
    // free.
    const int32_t price = InstantPrice();
    if (mScience.IsCanResearch)
        UpdateShowType(price < 1 ? EnumShowType::Free : EnumShowType::Other);
    else
        UpdateShowType(EnumShowType::CantResearch);
    SetBtnLabelText(EnumButton::InstantBtn, Lang::GetString(Lang::Instant));
    SetBtnStyle(EnumButton::InstantBtn, ButtonStyleEnum::LargeButtonNormalYellow);
    SetIconNumBtnNumText(price < 1 ? Lang::GetString(Lang::Free) : std::to_string(price));
    ShowTimes();
    // A required research is opened before this panel closes, whereas a resource condition merely
    // closes it.
    const auto goTo = [this](int32_t scienceId) {
        ScienceViews::Science().Controller().GoToTargetScience(scienceId);
        CloseAlert();
    };
    ShowConditions(ScienceConditions::GetAdapterListByCondition(
        ScienceViews::Tree().GetCommonScienceUpCondition(mScience.ID),
        {.OnScience = {this, goTo}, .OnResource = {this, &CommonScienceUpView::CloseAlert}}));
}

void CommonScienceUpView::ShowTimes() {
    using enum EnumTextStyleColorOverride;
    const int32_t before = mScience.TimeResearch, after = CommonScienceDataProvider::TimeAfterEffects(before);
    mOldTimeValueText->SetText(TimeHelper::GetFullTimeStringBySeconds(before));
    mNewTimeValueText->SetText(TimeHelper::GetFullTimeStringBySeconds(after));
    // Green marks a real gain: 3600 seconds cut to 3000 are green, while an unchanged 3600 keeps
    // the normal colour.
    mNewTimeValueText->SetColorOverride(after < before ? Green : None);
}

void CommonScienceUpView::ShowProgress() {
    Ptr<QueueInfo> queue = RunningQueue();
    // The research may have ended between two updates. The full refresh then reads the new data,
    // clears mWatching and shows the offer or the highest level.
    if (!queue) return ShowResearch();
    ScienceViews::ShowTimeLeft(*queue, *mTimeBar, *mTimeText);
    // Either the free button or the instant one is visible. While finishing is free the speed-up
    // card is hidden too, so that nothing is spent needlessly.
    SetWidgetActive(EnumWidget::Free, queue->CanFreeSpeedup());
    SetWidgetActive(EnumWidget::InstantBtn, !queue->CanFreeSpeedup());
    SetIconNumBtnNumText(std::to_string(GoldToFinish(*queue, /*isInstant=*/false)));
    SetWidgetActive(EnumWidget::SpeedcardBtn, !queue->CanFreeSpeedup() && ScienceController::CheckHasSpeedcard());
    ScienceViews::ShowSpeedUpButton(*queue, *mSpeedUpButton, "science_use_speedups");
}

// Three outcomes, tested in this order: without a running queue an instant research is offered, a
// free speed-up is used without asking, and a paid one is confirmed first.
void CommonScienceUpView::OnClickInstantBtn() {
    const Ref<QueueInfo> queue = RunningQueue();
    if (!queue) return OfferInstantResearch();
    if (queue->CanFreeSpeedup()) return Queues().SpeedUpFree(queue->Uuid);
    OfferToFinish(queue);
}

void CommonScienceUpView::OfferInstantResearch() {
    const int32_t gold = InstantPrice();
    // The id and the price are copied and the panel isn't captured, so the answer doesn't depend
    // on the panel, and the price sent is the one that was shown.
    const auto research = [id = mScience.ID, gold] {
        if (HasGoldOrOffersShop(gold)) ScienceViews::Science().DataParser().RequestScienceDirectlyCmd(id, gold);
    };
    // "Spend gold to finish this research..."
    UIManager::CreateCurrencyConfirmAlert(Lang::GetString(102370), Lang::GetString(Lang::Instant), gold, research);
}

void CommonScienceUpView::OfferToFinish(const Ref<QueueInfo>& queue) {
    const auto pay = [this, queue] {
        // Worked out at the confirmation and not when the dialog opens, so that the price fits the
        // queue as it is by then.
        const int32_t price = GoldToFinish(*queue, /*isInstant=*/false);
        // Without enough gold nothing is sent and this panel stays open.
        if (!HasGoldOrOffersShop(price)) return;
        Queues().SpeedUp(queue->Uuid, price);
        CloseAlert();
    };
    UIManager::CreateCurrencyCTConfirmAlert(Lang::GetString(Lang::FinishForGold), Lang::GetString(Lang::SpeedUp), queue,
                                            {this, pay});
}

// The button may still be there when the research has just ended. It mustn't buy the next level then.
void CommonScienceUpView::OnClickFreeBtn() {
    // A running research takes the usual speed-up path and an ending one does nothing. Only a
    // research that is neither is requested, for 0 gold.
    if (RunningQueue())
        OnClickInstantBtn();
    else if (!mScience.IsEnding)
        ScienceViews::Science().DataParser().RequestScienceDirectlyCmd(mScience.ID, 0);
}

void CommonScienceUpView::OnClickResearchBtn() {
    // While it runs the button is hidden, but a press may come just as it begins.
    if (Ptr<QueueInfo> queue = RunningQueue(); queue && queue->CanFreeSpeedup()) {
        Queues().SpeedUpFree(queue->Uuid);
        return CloseAlert();
    }
    // One idle queue is enough to go on. An empty list counts as busy too, since all_of is true
    // for it.
    if (std::ranges::all_of(CommonScienceDataProvider::GetScienceResearchQueueList(), &QueueInfo::IsRunning))
        return UIManager::CreateToast(Lang::GetString(102504), "icon_time");  // "The institute is busy with other..."
    const ResourceAmounts lacking = ScienceViews::Tree().LackingResources(mScience.ID);
    // With nothing lacking the research starts for 0 gold. Otherwise StartResearch becomes the
    // callback of the purchase, and the gold it receives goes into the request.
    if (lacking.empty()) return StartResearch(0);
    // "You lack these resources. Buy them with gold...", "Research"
    Systems().Resource()->Controller().BuyResourceAndDoAction(
        lacking, Lang::GetString(102314), {this, &CommonScienceUpView::StartResearch}, Lang::GetString(121994));
}

void CommonScienceUpView::StartResearch(int32_t gold) {
    ScienceViews::Science().DataParser().RequestScienceResearchCmd(mScience.ID, gold);
    CloseAlert();
}

void CommonScienceUpView::OnClickSpeedcardBtn() {
    // Copied before the panel closes, as mScience belongs to it.
    const int32_t id = mScience.ID;
    CloseAlert();
    ScienceController::DoScienceResearchSpeedUp(id);
}

// ---- precision research ----

void PrecisionScienceUpView::Open(int32_t scienceID) {
    // Tested before the alert opens, because ShowUpView returns early for an unknown id and would
    // leave an unfilled panel on the screen.
    if (ScienceViews::Tree().GetScienceListCellDataByID(scienceID))
        OpenAlert<PrecisionScienceUpView>()->ShowUpView(scienceID);
}

void PrecisionScienceUpView::ShowState() {
    if (mScience.IsMaxLevel()) return UpdateShowType(EnumShowType::ScienceMaxLv);
    UpdateShowType(mScience.IsCanResearch ? EnumShowType::PrecisionResearch : EnumShowType::PrecisionCantResearch);
    SetBtnLabelText(EnumButton::InstantBtn, Lang::GetString(Lang::Instant));
    SetBtnStyle(EnumButton::InstantBtn, ButtonStyleEnum::LargeButtonNormalBlue);
    SetIconNumBtnIcon(ResourceSpec::GetResourceIconByType(mScience.PointType()));
    SetIconNumBtnNumText(std::to_string(mScience.Points()));
    // Having exactly the price is enough: for a price of 50, 49 points give the warning colour and
    // 50 don't.
    const auto showLack = [this](int64_t points) { SetBtnNumberLabelColor(WarnIf(points < mScience.Points())); };
    // Subscribed rather than read once, so that the colour follows the points while the panel is
    // open.
    mOwnedPoints = Resources().GetResPropertyByType(mScience.PointType()).Subscribe({this, showLack});

    // A press on a required research loads it into this same panel through ShowUpView, unlike the
    // common panel, which closes.
    RefList<IUpgradeConditionItemAdapter> rows = ScienceConditions::GetAdapterListByCondition(
        ScienceViews::Science().PrecisionDataProvider().GetPrecisionScienceUpCondition(mScience.ID),
        {.OnScience = {this, &PrecisionScienceUpView::ShowUpView}, .IsPrecision = true});
    // The condition on earlier classes is built here from the research's own data and put before
    // the others.
    if (!mScience.Pre_Class_Id.empty())
        rows.insert(rows.begin(), Make<PreClassConditionAdapter>(mScience.Pre_Class_Id, mScience.Pre_Class_P));
    ShowConditions(rows);
}

// Nothing is spent here. The tip asks first, and offers more points if there are too few.
void PrecisionScienceUpView::OnClickInstantBtn() { SciencePointResearchTipsView::Open(mScience); }
