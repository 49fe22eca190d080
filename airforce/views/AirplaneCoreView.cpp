/*
 * Shows the cores of one plane and lets him activate or feed the selected one. Everything shown is
 * derived from mPlane, mCoreIndex and the slider: RefreshView redraws it all after a new selection
 * or a command, while a move of the slider only redraws the preview. ChosenExp and ChosenRise turn
 * the slider's number into experience and levels, for the preview of the effects as well as for
 * the bar. SetData must run before anything else reads a core, as it sets the plane.
 */
#include "airforce/views/AirplaneCoreView.h"

#include "airforce/core/views/PlaneRowData.h"
#include "airforce/views/PlaneViewParts.h"
#include "app/specs/GameHelpSpec.h"
#include "effects/GameEffectGeneralProvider.h"
#include "heroes/views/promotion/PromotionParts.h"
#include "ui/cells/SlideBars.h"

namespace {

// Returns 0 if the whole is 0 or less, so there is no division by zero. The cast comes before the
// division, which would otherwise drop the fraction: 30 of 120 gives 0.25, not 0.
float ShareOf(int64_t part, int64_t whole) { return whole > 0 ? static_cast<float>(part) / whole : 0; }

}  // namespace

void AirplaneCoreView::Open(const Ref<AirplaneInfo>& plane) {
    UIManager::CreateActionBarView<AirplaneCoreView>()->SetData(plane);
}

void AirplaneCoreView::OnCreateProvider() { SetActionBar(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX); }
void AirplaneCoreView::OnCLickedHelpItem() { GameHelpSpec::ShowSingleFAQByHelpLinkId(45249); }

// Each path with {0} binds one node per core, and the lists that result are indexed by core, like
// CoreInfos.
void AirplaneCoreView::OnBind(Binder& node) {
    constexpr size_t cores = AirplaneInfo::CoreNum;
    node("NodeTop", mStage);
    node("Balls/NodeBall_{0}", mBalls, cores, &AirplaneCoreView::SelectCoreBall);
    node("Balls/NodeBall_{0}/Lock", mBallLocks, cores)("Balls/NodeBall_{0}/Glow", mBallGlows, cores);
    node("Balls/NodeBall_{0}/Level", mBallLevels, cores);
    node("Level/LblLevelValue", mLevel)("Level/AddLevel", mLevelGain);
    node("Level/CurExpLabel", mExp)("Level/AddExpLabel", mExpGain)("NodeExp/Bar", mExpBar);
    node("NodeCenter", mEffects)("PartList", mParts)("Feed", mFeedPart);
    node("Feed/Card/Item", mManual)("Feed/Card/UpgradeItemCount", mManualCount);
    node("Feed/SliderControl", mSlider);
    node("BtnActiveAndLevelUp", mUpgradeButton, &AirplaneCoreView::ActivateOrFeed);
}

void AirplaneCoreView::SetData(const Ref<AirplaneInfo>& plane) {
    // Set before the listeners are added, as they read the selected core through it.
    mPlane = plane;
    ActionProvider->SetTitle(plane->Name());
    mStage->SetData(plane);
    ItemInfo& manuals = PlaneViews::Item(AIR_PLANE_UPGRADE_CORE_ITEM);
    mManual->SetSize({64, 64});
    mManual->SetContext(&manuals, EnumPresenterStyle::BorderIconOnlyStyle);
    mSlider->SetValueChangeListener({this, &AirplaneCoreView::ShowPreview});
    // If the number of manuals changes while the view is open, the slider's range follows without
    // a full redraw.
    manuals.Count.Subscribe({this, &AirplaneCoreView::UpdateSliderRange}).AddTo(Disposables());
    RefreshView();
}

void AirplaneCoreView::SelectCoreBall(int index) {
    if (!IsOpen(index)) return PlaneViews::Tell("airplane_core_unlcok_tips2");  // "Raise the core before it to its..."
    // A second tap on the selected core changes nothing; a redraw would put the slider back to 0.
    if (index == mCoreIndex) return;
    mCoreIndex = index;
    RefreshView();
}

// Also the callback of both commands. The locks are worked out again each time, so a core that has
// just reached its highest level opens the next one here.
void AirplaneCoreView::RefreshView() {
    for (int i = 0; i < AirplaneInfo::CoreNum; ++i) {
        mBallLocks[i]->SetActive(!IsOpen(i));
        mBallGlows[i]->SetActive(i == mCoreIndex);
        mBallLevels[i]->SetText(IsOpen(i) ? Format("Lv.{0}", mPlane->CoreInfos[i].CoreLv) : "");
    }
    const AirplaneCoreInfo& core = Core();
    const auto activations = Air_Core_ActiveConfig::AllBy<&Air_Core_ActiveConfigLine::Plane_Id>(mPlane->Config.ID);
    const auto activation = std::ranges::find(activations, core.CoreId, &Air_Core_ActiveConfigLine::Core_Id);
    mParts->SetActive(!core.IsActive);
    // The cost is empty if the core is already active or the table has no line for it. In the
    // first case the list is hidden anyway.
    mParts->SetCost(core.IsActive || activation == activations.end() ? "" : (*activation)->Need_Item);
    mFeedPart->SetActive(core.IsActive);
    mUpgradeButton->SetButtonText(Lang::GetString(core.IsActive ? "102104" : "airplane_active"));  // "Upgrade"
    // Must come before UpdateSliderRange, which keeps the value it finds. Otherwise the number
    // chosen for one core would carry over to the next.
    mSlider->SetValue(0);
    UpdateSliderRange();
    // Called directly, so that the preview doesn't depend on the slider reporting a change.
    ShowPreview();
}

// The maximum includes the manual that reaches the highest level, even if that needs only a part of it.
void AirplaneCoreView::UpdateSliderRange() {
    // The chosen number is read before the range changes and put back afterwards.
    const int32_t owned = Bag().GetItemCount(AIR_PLANE_UPGRADE_CORE_ITEM), chosen = mSlider->Value();
    // Rounds up: if 250 experience is missing, (250 + 99) / 100 gives 3 manuals, and for exactly
    // 200 it gives 2. If he owns only 2 of those 3, the range ends at 2.
    const int64_t useful = (Core().GetUpgradeExpFromLv(Core().MaxLv) + ITEM_EXP - 1) / ITEM_EXP;
    mManualCount->SetText(std::to_string(owned));
    mSlider->SetSliderRange(0, static_cast<int32_t>(std::min<int64_t>(owned, useful)));
    mSlider->SetValue(chosen);
}

// Compares its effects with those of the level that the chosen manuals reach, or else of the next one.
void AirplaneCoreView::ShowPreview() {
    constexpr const char* icons[] = {"hv_air_red", "hv_air_yellow", "lv_air_blue"};  // the last icon is called so
    const AirplaneCoreInfo& core = Core();
    // At least one level ahead, but never above the maximum. At level 4 of 10, no rise previews
    // level 5 and a rise of 3 previews level 7. At level 10 the preview is level 10 itself, so
    // both values in a row are the same.
    const int32_t level = std::min(core.CoreLv + std::max(ChosenRise().Levels, 1), core.MaxLv);
    const AirplaneCoreInfo preview = AirplaneControl::CreateCoreInfo(core.CoreId, level);
    ShowExperience();
    RefList<InfoDetailsInfo> rows;
    // The icon belongs to the slot, so an empty slot that is skipped doesn't shift the icons of
    // those after it. There must be an icon for each of the BuffNum slots.
    for (int i = 0; i < AirplaneCoreInfo::BuffNum; ++i) {
        if (core.GameEffects[i] == GameEffect{}) continue;
        rows.push_back(Make<AirplaneUpgradeCoreCellData>(icons[i], GameEffects().GetGameEffectName(core.GameEffects[i]),
                                                         core.GameValues[i], preview.GameValues[i]));
    }
    ShowRows<InfoDetailCell>(mEffects, rows);
}

// 0 for a core that isn't active, whatever the slider says. For an active one, 3 manuals give 300.
int64_t AirplaneCoreView::ChosenExp() const { return Core().IsActive ? mSlider->Value() * ITEM_EXP : 0; }

AirplaneCoreInfo::Rise AirplaneCoreView::ChosenRise() const {
    return Core().IsActive ? Core().GetUpgradeLevelWithAddExp(ChosenExp()) : AirplaneCoreInfo::Rise();
}

void AirplaneCoreView::ShowExperience() {
    const AirplaneCoreInfo& core = Core();
    const int64_t added = ChosenExp();
    const AirplaneCoreInfo::Rise rise = ChosenRise();
    const bool isMax = core.IsActive && core.CoreLv + rise.Levels >= core.MaxLv;
    const int32_t needed = core.GetNeedExpFromLv(std::max(core.CoreLv, 1));  // before it is activated, its level is 0
    mLevel->SetText(Format("Lv.{0}", core.CoreLv));
    const std::string gain = rise.Levels > 0 ? Format("+{0}", rise.Levels) : "";
    // If a rise of 2 reaches the maximum, this shows "+2 max"; a core that is already there shows
    // just "max". Below the maximum it is "+2", or nothing without a rise.
    mLevelGain->SetText(isMax ? gain + (gain.empty() ? "max" : " max") : gain);
    mExp->SetText(core.IsActive && core.IsMax() ? "" : Format("Exp: {0:N0}/{1:N0}", core.Exp, needed));
    mExpGain->SetText(added > 0 ? Format("+{0:N0}", added) : "");

    if (isMax)
        mExpBar->SetValue(1, 0);
    else if (rise.Levels > 0)
        mExpBar->SetFillProgress(ShareOf(core.Exp + added - rise.MinNeedExp, rise.MaxNeedExp - rise.MinNeedExp));
    else
        mExpBar->SetValue(ShareOf(core.Exp, needed), added > 0 ? ShareOf(core.Exp + added, needed) : 0);
}

void AirplaneCoreView::ActivateOrFeed() {
    AirforceCommandControl& commands = PlaneViews::Air().CommandControl;
    const std::string coreId = std::to_string(Core().CoreId);
    const Callback<> refresh(this, &AirplaneCoreView::RefreshView);
    if (!Core().IsActive) {
        // If parts are missing, nothing is sent and he is offered a pack instead.
        if (!mParts->IsFull()) return PlaneViews::OfferReformPack(*mPlane);
        return commands.SendActiveCore(mPlane, coreId, mParts->ItemIds(), refresh);
    }
    // Checked before the bag, so that he isn't offered manuals for a core that can't use them.
    if (Core().IsMax()) return PlaneViews::Tell("herolevel_max");
    if (!Bag().IsEnoughItemCount(AIR_PLANE_UPGRADE_CORE_ITEM, 1)) return PlaneViews::OfferManuals();
    // Also sent if no manuals are chosen: the server decides what happens. Ours refuses and says why.
    commands.SendUpgradeCore(mPlane, coreId, AIR_PLANE_UPGRADE_CORE_ITEM, mSlider->Value(), refresh);
}
