/*
 * Fills the panel for raising a building or putting up a new one on a seat.
 * RefreshUpgradeUIByLogic and RefreshBuildingUIByLogic check their input and then call Fill, which
 * sets the model, the seat and the new type before the Show methods read them. ShowConditions has
 * to come before ShowButtons, because the prices and the buttons' state are taken from mChecker. A
 * change in a condition's result leads back to Refill and so through the whole chain again,
 * renewing the subscription each time.
 */
#include "city/operations/construction/BuildUpgradeView.h"

#include <ranges>

#include "app/specs/SmallSpecs.h"
#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/BuildingUtils.h"
#include "city/buildings/conditions/BuildUpgradeConditionGroupChecker.h"
#include "city/buildings/conditions/UpgradeConditionBuilding.h"
#include "city/buildings/effects/BuildEffectProvider.h"
#include "city/items/GoodsConditions.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/operations/construction/BuildUpgradeCells.h"
#include "city/queues/QueueConditions.h"
#include "city/resources/ResourceConditions.h"
#include "config/general/BuildingViewTables.h"
#include "config/types/GuideTarget.h"
#include "effects/BuffComputationSystem.h"
#include "engine/text/Parse.h"
#include "engine/ui/PressMemory.h"
#include "engine/ui/controls/Selectable.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/models/GoldConvertions.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

namespace {

// Used for the rows and for fitting the list around them, so that both agree.
constexpr float conditionHeight = 76;

struct UpgradeButtonLabels {
    int32_t AtOnce, WithBuilder;
};

UpgradeButtonLabels LabelsOfUpgrade(bool isNewBuilding, EnumBuildOrReBuildState state) {
    if (isNewBuilding) return {102128, 102277};  // "Build now", "Build"
    switch (state) {
        case EnumBuildOrReBuildState::Normal: return {102127, 102104};       // "Upgrade now", "Upgrade"
        case EnumBuildOrReBuildState::ReConstruct: return {163135, 163043};  // "Rebuild now", "Rebuild"
        case EnumBuildOrReBuildState::ReBuild: return {163136, 163045};      // the same
    }
    throw std::invalid_argument("A building's level leads to an unknown state.");
}

// The ids of what a level unlocks. An entry begins with the level, which is also the id of a flag.
std::vector<int32_t> UnlockedIds(const std::vector<std::string_view>& entry, bool isFlag) {
    constexpr size_t maxShown = 3;
    std::vector<int32_t> ids;
    // An entry of 5, 101, 102, 103, 104 yields 101, 102 and 103, and for a flag just 5. This check
    // also protects entry[0].
    if (entry.empty()) return ids;
    if (isFlag) return {NumberOrZero(entry[0])};
    for (std::string_view id : entry | std::views::drop(1) | std::views::take(maxShown))
        ids.push_back(NumberOrZero(id));
    return ids;
}

// Values of iron and stone are hidden until the city uses them.
bool IsKnownYet(const BuildUpgradeEffectParams& params) {
    const int32_t level = BaseLevel();
    switch (params.Config->Buildeffectparaminfo_Otherflag_Mask) {
        case Otherflag_Enum::Basek4: return level >= BuildingUtils::BaseValues().K4;
        case Otherflag_Enum::Basek3: return level >= BuildingUtils::BaseValues().K3;
        default: return true;
    }
}

std::vector<BuildLevelEffect> GrantedByNextLevel(const IBuildDisplayModel& building) {
    auto row = Building_Level_EffectConfig::GetDataById(static_cast<int32_t>(building.Type));
    if (!row) return {};
    // Level and Effect are parallel lists. With levels 5, 10, 15 and a building at 9, the search
    // for 10 gives index 1 and so Effect[1]. A level that isn't listed gives the list's size,
    // which the next test rejects, as it does an index beyond a shorter list.
    const size_t index = std::ranges::find(row->Level, building.Level + 1) - row->Level.begin();
    if (index >= std::min({row->Level.size(), row->Effect.size(), row->Effect_Value.size()})) return {};
    if (row->Effect[index] == 0) return {};
    return BuildEffectProvider::GetBuildLevelEffectTypes(static_cast<BuildLevelEffect>(row->Effect[index]));
}

// What a watchtower reveals at the next level.
std::string NextInsight(const IBuildDisplayModel& building) {
    if (building.Type != EnumBuildingType::WATCH_TOWER || !building.BuildParamsInfo.empty() || !building.Config)
        return "";
    const Information& table = building.Config->Information;
    if (table.CountLine() < building.Level) return "";
    // Line n is about level n + 1. At the last level that the table knows, its last line counts again.
    const std::vector<IntVec2> line = table.GetLineAt(std::min(building.Level, table.CountLine() - 1));
    return line.size() == 3 ? Lang::GetString(line[2].v1) : "";
}

// The casts are tried in turn, and a condition of none of these types gets null, which
// ShowConditions leaves out. Only a building's row receives the callback.
Ref<IUpgradeConditionItemAdapter> RowOfCondition(const Ref<IUpgradeCondition>& condition, BuildPosCallback go) {
    if (Ptr<UpgradeConditionRes> resource = Cast<UpgradeConditionRes>(condition))
        return Make<UpgradeConditionResItemAdapter>(resource);
    if (Ptr<UpgradeConditionQueue> queue = Cast<UpgradeConditionQueue>(condition))
        return Make<UpgradeConditionQueueAdapter>(queue);
    if (Ptr<UpgradeConditionGoodsItem> goods = Cast<UpgradeConditionGoodsItem>(condition))
        return Make<UpgradeConditionGoodsItemAdapter>(goods);
    Ptr<UpgradeConditionBuilding> building = Cast<UpgradeConditionBuilding>(condition);
    if (!building) return nullptr;
    auto row = Make<UpgradeConditionBuildingItemAdapter>(building, EnumBuildingUpgradeConditionSource::Building);
    row->ClickCallback = std::move(go);
    return row;
}

}  // namespace

void BuildUpgradeView::OnBind(Binder& node) {
    BuildFocusView::OnBind(node);
    node("Sheet/nameNode/mSprExpand", mExpansionMark);
    node("Sheet/nameNode/mLblExpandLv", mExpansionLevel);
    // One node serves twice: as a part to hide and as a bar to fill.
    node("Sheet/mNodeExpand", mExpansionPart)("Sheet/mNodeExpand", mExpansionBar);
    node("Sheet/mNodeExpand/mLblExpand", mExpansionText);
    node("Sheet/subtitle/m_nextLabel", mNextLevel);
    node("Sheet/unlockNode", mUnlocks);
    node("Sheet/effects", mEffects);
    node("Sheet/effects/Rows", mEffectRows);
    node("Sheet/effects/m_unlockLable", mInsight);
    node("Sheet/m_infoList", mConditions);
    node("Sheet/mTimeCompareNode", mTimeComparison);
    node("Sheet/mTimeCompareNode/mTimeOldValue", mFormerTime);
    node("Sheet/m_btnNode", mButtons);
    node("Sheet/m_btnNode/buildUpgradBtn", mUpgradeButton, &BuildUpgradeView::OnUpgrade);
    node("Sheet/m_btnNode/m_instantBtn", mInstantButton, [this] { FinishAtOnce(/*isFree=*/false); });
    node("Sheet/m_btnNode/mBtnFreeInstant", mFreeButton, [this] { FinishAtOnce(/*isFree=*/true); });
    node("Sheet/m_btnNode/mBtnItemInstant", mItemButton, &BuildUpgradeView::FinishWithItem);
    node("Sheet/m_btnNode/buildUpgradBtnBusy", mBusy);
}

void BuildUpgradeView::OnInitGuideObjIdentify() {
    using enum Idientify_Index_Enum;
    mGuide.AddIdentify(mUpgradeButton->GetNode(),
                       {Buildupgradeview_4131300, Buildupgradeview_30130400, Buildupgradeview_25110300});
    mGuide.AddIdentify(mFreeButton->GetNode(), {Buildupgradeview_30133400});
}

void BuildUpgradeView::OnResume() {
    BuildFocusView::OnResume();
    // Before the first Fill there is no seat to refill from.
    if (mLogic) Refill();
}

void BuildUpgradeView::OnUnloaded() {
    BuildFocusView::OnUnloaded();
    DropChecker();
}

// Also called with another building than the one shown, when a condition's row leads there. A
// missing model or the highest level closes the view, so callers can't count on it being open
// afterwards.
void BuildUpgradeView::RefreshUpgradeUIByLogic(Ptr<BuildingLogic> logic) {
    if (!logic || !logic->BModel()) return Close();
    if (logic->BModel()->Level < logic->BModel()->MaxLevel) return Fill(logic, EnumBuildingType::_None);
    ToastOf(Lang::HighestLevelReached);
    Close();
}

void BuildUpgradeView::RefreshBuildingUIByLogic(Ptr<BuildingLogic> logic, EnumBuildingType newType) {
    if (!logic) return Close();
    Fill(logic, newType);
}

// Keeps the seat and the type and reads everything else anew. It may close the view, which
// OfferMissing tests for before it goes on.
void BuildUpgradeView::Refill() {
    if (IsNewBuilding())
        RefreshBuildingUIByLogic(mLogic, mNewType);
    else
        RefreshUpgradeUIByLogic(mLogic);
}

void BuildUpgradeView::Fill(Ptr<BuildingLogic> logic, EnumBuildingType newType) {
    mModel = BuildingUtils::GetBuildDisplayModel(*logic, newType);
    mLogic = logic;
    mNewType = newType;
    ShowUnlocks();
    ShowEffects();
    ShowConditions();
    ShowButtons();
    ShowExpansion();
    ShowLabels();
    FocusOn(logic);
}

void BuildUpgradeView::ShowUnlocks() {
    const std::vector<std::string_view> entry = mModel->Unlocks();
    const std::vector<int32_t> ids = UnlockedIds(entry, mModel->Type == EnumBuildingType::BATTLE_FLAG);
    mUnlocks->SetActive(!ids.empty());
    ShowItems<BuildUnlockCellItem>(mUnlocks, ids, [&](BuildUnlockCellItem& cell, int32_t id) {
        // entry[0] exists here, since an empty entry yields no ids and so no cells.
        cell.setType(*mModel, /*configLevel=*/NumberOrZero(entry[0]), id);
    });
}

std::vector<BuildUpgradeEffect> BuildUpgradeView::NextEffects() const {
    const IBuildDisplayModel& building = *mModel;
    std::vector<BuildUpgradeEffect> effects;
    for (const BuildUpgradeEffectParams& params : building.BuildParamsInfo) {
        if (!IsKnownYet(params) || params.LanguageKey.empty()) continue;  // without a name: it has no such effect
        effects.push_back(BuildUpgradeEffect::Of(params));
        // A value that stays the same shows no gain, except for TRAIN_FIELD, which keeps its zero.
        if (building.Type != EnumBuildingType::TRAIN_FIELD && params.CurrentLevelValue == params.NextLevelValue)
            effects.back().EffectAddValue.clear();
    }
    // What levels grant is looked up at Level + 1 and is left out for a building that isn't built
    // yet.
    if (!IsNewBuilding())
        for (BuildLevelEffect type : GrantedByNextLevel(building))
            effects.push_back(BuildUpgradeEffect::Of(building, type));
    return effects;
}

void BuildUpgradeView::ShowEffects() {
    const std::vector<BuildUpgradeEffect> effects = NextEffects();
    const std::string insight = NextInsight(*mModel);
    // A watchtower may have only the insight, so the part stays visible if either is there.
    mEffects->SetActive(!effects.empty() || !insight.empty());
    mInsight->SetActive(!insight.empty());
    mInsight->SetText(insight);
    ShowItems<BuildUpgradeEffectCellItem>(mEffectRows, effects);
}

void BuildUpgradeView::DropChecker() {
    // The subscription goes in each case and goes first, so that clearing the checker can't
    // trigger Refill.
    mConditionWatch.Dispose();
    // IsSelfTick tells the view's own checker from the building's. The latter belongs to mLogic
    // and has to outlast the view, so only the subscription to it ends.
    if (!mChecker || !mChecker->IsSelfTick) return;
    mChecker->Dispose();
    mChecker->ClearCheckers();
}

// A building has a checker. For one that isn't built yet, the view creates its own.
void BuildUpgradeView::ShowConditions() {
    DropChecker();
    if (IsNewBuilding())
        mChecker = Make<BuildUpgradeConditionGroupChecker>(mModel, /*selfTick=*/true);
    else
        mChecker = &mLogic->UpgradeConditionChecker();
    // Refresh comes before the subscription: results that it changes would otherwise call Refill,
    // which leads back here.
    mChecker->Refresh();
    // This callback ends in DropChecker, which disposes the very subscription that is calling.
    mConditionWatch = mChecker->EveryConditionOkState.ObserveChange().Subscribe({this, &BuildUpgradeView::Refill});

    RowList rows;
    for (const Ref<IUpgradeCondition>& condition : mChecker->Conditions())
        if (condition->ShouldShowInUIItem())
            if (auto row = RowOfCondition(condition, {this, &BuildUpgradeView::OnOperation}))
                rows.Add<CommonUpgradeCellItem>(row).Height(conditionHeight);
    // Count has to be read before the rows are moved away below. It leaves out hidden conditions
    // and those without a row.
    FitList(mConditions, rows.Count(), conditionHeight);
    ShowRows(mConditions, std::move(rows));
}

// `paidTime`: the building time in seconds without the part that is free.
void BuildUpgradeView::UpdatePrices(int32_t paidTime) {
    // Starts from 0 since each Fill adds up anew. If two conditions need 30 and 20 gold and the
    // time costs 100, mGoldForMissing is 50 and mInstantPrice 150.
    mGoldForMissing = 0;
    for (const Ref<IUpgradeCondition>& condition : mChecker->Conditions()) mGoldForMissing += condition->NeedGold;
    mInstantPrice =
        Systems().Player()->TimeToGoldConvertion.getGoldByTime(paidTime, /*isInstant=*/true) + mGoldForMissing;
}

// One button uses a builder. The other finishes at once, either for free, for the item, or for gold.
void BuildUpgradeView::ShowButtons() {
    const int32_t baseTime = mModel->Time;
    const int32_t time = Systems().BuffComputation()->GetAttributeValue(AttributeType::BuildSpeed, baseTime);
    // Zero or negative if the free time covers it all: 240 seconds against 300 free ones give -60.
    // The finish is then free, provided that no gold is needed for missing things.
    const int32_t paidTime = time - City().GetBuildFreeTime();
    // Comes before the next call, which depends on both sums.
    UpdatePrices(paidTime);
    ShowButtonThatFinishes(/*isFree=*/paidTime <= 0 && mGoldForMissing == 0);
    // Not the item's button: the server judges that.
    for (const Ref<IconNumberButton>& button : {mUpgradeButton, mInstantButton, mFreeButton})
        button->SetInteractable(mChecker->CanUp());
    // The time after the bonus, with the free part still in it. The comparison below shows the
    // time before the bonus if the two differ.
    mUpgradeButton->SetNumberText(TimeSpec::SecondsToTimeString(time));
    mUpgradeButton->SetNumberTextColorOverride(EnumTextStyleColorOverride::Green);
    mTimeComparison->SetActive(time != baseTime);
    mFormerTime->SetText(TimeSpec::SecondsToTimeString(baseTime));
}

void BuildUpgradeView::ShowButtonThatFinishes(bool isFree) {
    const int32_t items = Bag().GetItemCount(BuildController::UpgradeBuildingItemId);
    // Exactly one of the three buttons is shown: the free one wins over the item, and the item
    // over gold. With 2 items at a level below ExpandBaseLv, the item's button reads 2/1.
    const bool takesItem =
        !isFree && !IsNewBuilding() && items > 0 && mModel->Level < BuildingConstDefines::ExpandBaseLv;
    mFreeButton->SetActive(isFree);
    mFreeButton->SetIconSprite(nullptr);
    mFreeButton->SetNumberText(Lang::GetString(Lang::Free));
    mItemButton->SetActive(takesItem);
    mItemButton->SetIconItemId(BuildController::UpgradeBuildingItemId);
    mItemButton->SetNumberText(Format("{0}/1", items));
    mInstantButton->SetActive(!isFree && !takesItem);
    mInstantButton->SetSpriteName(IconSpriteName(IconType::Gold));
    mInstantButton->SetNumberText(std::to_string(mInstantPrice));
}

void BuildUpgradeView::ShowExpansion() {
    const int32_t level = mModel->Level;
    const int32_t rounds = BuildingUtils::GetExpandReBuildLv(level);
    const int32_t step = BuildingUtils::GetExpandReConstructLv(level);
    // The mark needs a count above 0, whereas the bar below appears as soon as ExpandBaseLv is
    // reached.
    mExpansionMark->SetActive(rounds > 0);
    mExpansionLevel->SetActive(rounds > 0);
    mExpansionLevel->SetText(std::to_string(rounds));
    mExpansionPart->SetActive(level >= BuildingConstDefines::ExpandBaseLv);
    mExpansionBar->SetValue(BuildingUtils::GetExpandReConstructLvRatio(step));
    mExpansionText->SetText(BuildingUtils::GetExpandReConstructLvTip(step));
}

void BuildUpgradeView::ShowLabels() {
    const int32_t level = mModel->Level;
    const EnumBuildOrReBuildState state = BuildingUtils::GetBuildOrReBuildState(level);
    const bool isExpanding = state != EnumBuildOrReBuildState::Normal;
    const UpgradeButtonLabels labels = LabelsOfUpgrade(IsNewBuilding(), state);
    for (const Ref<IconNumberButton>& button : {mInstantButton, mFreeButton, mItemButton})
        button->SetButtonLabelString(Lang::GetString(labels.AtOnce));
    mUpgradeButton->SetButtonLabelString(Lang::GetString(labels.WithBuilder));
    // The view can pass from a building in rebuilding to an ordinary one, so the name is also set
    // when no icon is wanted.
    mUpgradeButton->SetSpriteName(isExpanding ? IconSpriteName(IconType::Rebuild) : "");

    const std::string shownLevel = Lang::GetString(Lang::Level, std::min(level, BuildingConstDefines::ExpandBaseLv));
    // A new building has no level yet, and an expanded one has its rounds shown by ShowExpansion
    // instead.
    const bool hasLevel = !IsNewBuilding() && !BuildingUtils::IsBuildingHasExpand(level);
    mName->SetText((hasLevel ? shownLevel + " " : "") + mModel->DisplayName());
    // "The next step of rebuilding", "To Lv.{0}"
    mNextLevel->SetText(isExpanding ? Lang::GetString(163044)
                                    : Lang::GetString(102176, IsNewBuilding() ? 1 : level + 1));
}

void BuildUpgradeView::ShowSending(bool isSending) {
    // OnUpgrade, FinishAtOnce and FinishWithItem return at once while this is set, so each request
    // has to end with a call that clears it.
    mIsSending = isSending;
    mBusy->SetActive(isSending);
}
