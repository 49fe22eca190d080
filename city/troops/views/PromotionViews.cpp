/*
 * Promotes soldiers to the next kind in their line. The screen lists his troops by class and
 * follows a running promotion; a tap on a kind goes through Open, which refuses it or brings up
 * the dialog. The dialog compares the kind with the next one and, if that is unlocked, lets him
 * choose a count. Each new count runs ShowPrice, which stores it and fills the cost block, and
 * both ways to promote read their count and gold from there.
 */
#include "city/troops/views/PromotionViews.h"

#include "city/items/ItemSystem.h"
#include "city/items/usetool/UseToolViews.h"
#include "city/operations/PanelSources.h"
#include "city/queues/QueueHandler.h"
#include "city/queues/QueueSystem.h"
#include "city/resources/ResourceModel.h"
#include "city/troops/TroopClass.h"
#include "city/troops/views/SoldierCell.h"
#include "city/troops/views/TroopOrderParts.h"
#include "config/general/BuildingTables.h"
#include "engine/math/Round.h"
#include "ui/ViewParts.h"
#include "ui/alerts/GoldCheck.h"
#include "ui/alerts/ToastOf.h"
#include "ui/cells/SlideBars.h"
#include "ui/effects/ImageExtension.h"

namespace {

Ptr<QueueInfo> RunningPromotion() {
    // Promotions are looked up in one place only, index 1, so a single running one blocks the next
    // for all kinds. A queue that isn't running counts as none.
    const Ptr<QueueInfo> queue = Queues().GetQueueByTypeAndIndex(EnumQueueType::SOLDIER_UPGRADE, 1);
    return queue && queue->IsRunning() ? queue : nullptr;
}

std::array<std::pair<EnumWorldResourceType, int64_t>, 4> PromotionCosts(const SoldierpromotionConfigLine& row) {
    using enum EnumWorldResourceType;
    // The costs of one soldier, widened to 64 bits so that multiplying by a count is done in 64
    // bits. Resources that cost nothing stay in the list as 0.
    return {{{Wood, row.Wood}, {Food, row.Food}, {Stone, row.Stone}, {Iron, row.Iron}}};
}

}  // namespace

// ---- the screen ----

void SoldierPromotionView::OnBind(Binder& node) {
    node("mTopNode", [] {
        Systems().Item()->ShowUseToolViewIconText(EnumResItemType::ResItem_PromotionRell,
                                                  Make<UseItemTopTextData>(E_UseToolTopIconTextType::Scroll));
    });
    node("mTopNode/m_MateriaNum", mScrollCount);
    node("m_listNode/Viewport/Content/armysNode", mTroopColumn);
    node("m_myTroopLabel", mEmptyHint);
    node("m_tipsInfolbl", mHint);
    node("m_cdBarNode", mQueueBar);
}

void SoldierPromotionView::OnInitializeComponent() {
    auto showScrolls = [this](int64_t count) { mScrollCount->SetText(NumberText(count, "N0")); };
    mQueueBar->OnSpeedUp = {this, &SoldierPromotionView::OnSpeedUp};
    // Leaves the bar and the hint as ShowView does when nothing runs.
    mQueueBar->OnOver = {this, [this] {
                             mQueueBar->Hide();
                             mHint->SetActive(true);
                         }};
    Resources().Scroll.Subscribe({this, showScrolls}).AddTo(Disposables());
    OwnTroops().SoldierPromoteDataObservable.Subscribe({this, &SoldierPromotionView::ShowView}).AddTo(Disposables());
}

void SoldierPromotionView::ShowView() {
    const auto rows = TroopLevelNode::ByClass(OwnTroops().GetArmyDataClassified());
    TroopLevelNode::ShowRowsOf(*this, mTroopColumn, rows, EnumTroopNodeDisplayType::Promote,
                               [](const Ref<ArmyModel>& model) { SoldierPromotionSoldierView::Open(model); });
    mEmptyHint->SetActive(rows.empty());
    // The hint and the bar ask the same question, so the hint shows only while there is no
    // promotion to follow.
    mHint->SetActive(!RunningPromotion());
    mQueueBar->Follow(RunningPromotion());
}

void SoldierPromotionView::OnSpeedUp() {
    // Asked again at the click, since the promotion may have ended after the bar was last drawn.
    const Ptr<QueueInfo> queue = RunningPromotion();
    if (!queue) return;
    const int32_t price = GoldToFinish(*queue, /*isInstant=*/true);  // as on the button, so nothing asks him again
    if (!HasGoldOrOffersShop(price)) return;
    Queues().SpeedUp(queue->Uuid, price);
    Close();
}

// ---- the dialog ----

void SoldierPromotionSoldierView::Open(const Ref<ArmyModel>& model) {
    // Both refusals come before the alert is opened, so no dialog flashes up. A kind below the
    // highest level can still lack a promotion; ShowView deals with that.
    if (RunningPromotion()) return ToastOf(104985);                            // "Another promotion is under way."
    if (model->Level == ArmyController::ArmyMaxLevel) return ToastOf(104987);  // "These troops are at their highest..."
    OpenAlert<SoldierPromotionSoldierView>()->ShowView(model);
}

void SoldierPromotionSoldierView::OnBind(Binder& node) {
    using View = SoldierPromotionSoldierView;
    // Index 0 is the kind he has, index 1 the one it becomes.
    node("mContent/Kinds/Kind{0}/m_iconNode", mIcons, 2);
    node("mContent/Kinds/Kind{0}/m_levelLabel", mLevels, 2);
    node("mContent/lockText", mLockText);
    node("mContent/Costs", mCosts);
    node("mContent/Costs/Btns/m_immediateBtn", [this] {
        UIManager::CreateCurrencyConfirmAlert(Lang::GetString("soldierpromotion_Immediate_useGold"),
                                              Lang::GetString("soldierpromotion_btn"), mCosts->InstantGold(),
                                              {this, &View::PromoteAtOnce});
    });
    node("mContent/Costs/Btns/m_trainBtn", [this] {
        mCosts->BuyLackThen({this, &View::Promote}, Lang::GetString("soldierpromotion_lack_resource"),
                            Lang::GetString("soldierpromotion_btn"));
    });
}

void SoldierPromotionSoldierView::ShowView(const Ref<ArmyModel>& model) {
    ArmyController& army = OwnTroops();
    mKind = model;
    mNextKind = army.GetPromotionArmyModel(*model);
    mPromotionLine = SoldierpromotionConfig::GetDataById(model->ArmsConfig->Id);
    // Event troops have no promotion: what comes next in their line is another kind.
    const bool isLast = !mNextKind || !mPromotionLine;
    const bool isOpen = !isLast && !army.IsArmyLock(mNextKind);
    // Without a next kind the same one is shown on both sides, so the loop below never meets a
    // null.
    const Ref<ArmyModel> kinds[] = {model, isLast ? model : mNextKind};
    for (size_t i = 0; i < mIcons.size(); ++i) {
        mIcons[i]->SetHotImageId(kinds[i]->getIcon());
        mLevels[i]->SetText(army.GetArmyLevelRomanString(kinds[i]->Level));
    }
    ImageExtension::SetGrayForUI(mIcons[1]->GetNode(), !isOpen);
    mCosts->SetActive(isOpen);
    // If the promotion isn't open, the method ends below, before the slider and the troops at home
    // are connected. That is needed because the prices read mPromotionLine, which may be null
    // until then.
    mLockText->SetActive(!isOpen);
    // "These troops are at their highest level."
    if (!isOpen)
        return mLockText->SetText(isLast ? Lang::GetString(104987) : army.GetArmyModelUnlockTip(*mNextKind).tip);

    mCosts->InstantButton->SetButtonLabelString(Lang::GetString("soldierpromotion_now"));
    mCosts->TimedButton->SetButtonLabelString(Lang::GetString("soldierpromotion_btn"));
    mCosts->SliderControl->SetValueChangeListener({this, &SoldierPromotionSoldierView::ShowPrice});
    model->Free.Subscribe({this, &SoldierPromotionSoldierView::ShowFree}).AddTo(Disposables());
    mCosts->SliderControl->SetValue(RecommendedCount());
    // Called by hand, so that the first price doesn't depend on whether the slider reports a
    // change when its value is set.
    ShowPrice(mCosts->SliderControl->Value());
}

// Troops may come home or leave while he chooses: what he has chosen stays, as far as they are there.
void SoldierPromotionSoldierView::ShowFree(int32_t free) {
    // With no troops left the range is 1 to 1 and not upside down.
    mCosts->SliderControl->SetSliderRange(1, std::max(free, 1));
    // Set again to fit it into the new range: if he chose 80 and 50 are left, it becomes 50.
    mCosts->SliderControl->SetValue(mCosts->SliderControl->Value());
}

// As many as he can pay.
int32_t SoldierPromotionSoldierView::RecommendedCount() const {
    // Starts with the troops at home and is lowered by whatever runs out first. With 500 at home,
    // wood 9000 at 30 each allows 300, and 120 scrolls at 1 each allow 120, so 120 is suggested.
    int64_t count = mKind->Free.Value();
    for (const auto& [resource, each] : PromotionCosts(*mPromotionLine))
        if (each > 0) count = std::min(count, Panels::Stock(resource) / each);
    // As with the resources, a cost of 0 sets no limit and must not be divided by.
    if (mPromotionLine->Scroll > 0) count = std::min(count, Resources().Scroll.Value() / mPromotionLine->Scroll);
    // Even if he can't pay for one, 1 is suggested, the lowest value of the slider.
    return static_cast<int32_t>(std::max<int64_t>(count, 1));
}

// What makes a single resource cheaper counts only in training, so these effects aren't asked for here.
void SoldierPromotionSoldierView::ShowPrice(int32_t count) {
    // This is the count that both ways to promote send, so it must follow the slider.
    mChosenCount = count;
    mCosts->Begin();
    for (const auto& [resource, each] : PromotionCosts(*mPromotionLine)) {
        const AttributeType cost = ArmySpec::GetTrainResourceEffectKey(mKind->ArmyType, resource);
        // The effects are applied to the cost of the whole order, so a fraction is lost at most
        // once and not for every soldier. The cost without effects goes along as the last
        // argument.
        mCosts->ShowResource(resource, Panels::Effects().GetAttributeValue(cost, each * count), each * count);
    }
    mCosts->ShowScrolls(int64_t{mPromotionLine->Scroll} * count);
    const int32_t seconds = SecondsForAll(count, mPromotionLine->Time);
    // No skill in our data does this, so our server doesn't count it.
    const float speed = 1 + std::max(AttackGuardEffect(SkillAddType::Type_PromoteSpeedUpOnMilitary), 0.0f);
    // A skill of 0.5 would turn 1200 seconds into 800. Negative values count as 0, so the divisor
    // is at least 1 and the time can't grow.
    mCosts->ShowTime(Truncate32(float(OwnTroops().GetTrainTime(seconds, *mKind)) / speed), seconds);
}

void SoldierPromotionSoldierView::PromoteAtOnce() {
    // If the gold is lacking, the dialog stays open with his count.
    if (!HasGoldOrOffersShop(mCosts->InstantGold())) return;
    OwnTroops().SendImmediatePromote(*mKind, *mNextKind, mChosenCount, mCosts->InstantGold());
    CloseAlert();
}

void SoldierPromotionSoldierView::Promote() {
    // Closing the alert and going back to the main screen may drop the last other reference to
    // this dialog, but its fields are still read for the order below.
    const Ref<SoldierPromotionSoldierView> held = this;
    CloseAlert();
    UIManager::BackToUIMain();  // first, because it ends all waiting screens
    OwnTroops().SendPromote(mKind->Id, mChosenCount, mCosts->GoldForMissing());
}
