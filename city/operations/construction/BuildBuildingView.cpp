/*
 * Lists the buildings that can go on an empty seat and passes the chosen one on. ShowBuildingView
 * stores the two lists, then ShowTab fills the table from the one in use and lets FirstSelection
 * choose the starting entry. Taps and guide steps both end in Select, which moves the highlight
 * and the description. OnBuild acts on the described entry, so what is read and what is built are
 * the same even while no row is highlighted.
 */
#include "city/operations/construction/BuildBuildingView.h"

#include "city/buildings/BuildingLogic.h"
#include "city/operations/BuildOperationSystem.h"
#include "config/guide/GuideSteps.h"
#include "config/types/GuideTarget.h"
#include "progression/tutorial/GuideProvider.h"
#include "progression/tutorial/QuestJumperController.h"
#include "progression/tutorial/core/GuideStepProperty.h"
#include "ui/ViewParts.h"

namespace {

// The values are the tab positions, so their order has to match the captions that are given to
// InitTabs.
enum BuildListTab { NewBuildings, StoredBuildings };

Ptr<GuideSection> RunningSection() {
    Ptr<GuideSystem> guide = Systems().Guide();
    return guide ? guide->GuideExecutive.CurrentSection : nullptr;
}

// What the running jump has sent him to build.
std::optional<EnumBuildingType> SoughtBuilding() {
    Ptr<QuestJumperController> jumps = QuestJumperController::Current();
    if (!jumps || !jumps->RunningJumper ||
        jumps->RunningJumper->ListeningEvent != QuestJumperPlayerEvent::HomeBuilding_CreateBuild)
        return {};
    return jumps->RunningJumper->JumpData.BuildingType;
}

}  // namespace

void BuildBuildingView::OnBind(Binder& node) {
    BuildFocusView::OnBind(node);
    node("Sheet/build_tab", mTabs);
    node("Sheet/m_layerTable", mBuildings);
    node("Sheet/m_nodeLabel/m_desLabel", mDescription);
    node("Sheet/m_nodeLabel/m_lockLabel", mLockText);
    node("Sheet/m_nodeLabel/m_numLabel", mCountText);
    node("Sheet/m_btnNode1/m_upBtn", mBuildButton, &BuildBuildingView::OnBuild);
}

void BuildBuildingView::OnInitGuideObjIdentify() {
    using enum Idientify_Index_Enum;
    mGuide.AddIdentify(mBuildButton->GetNode(), {Buildbuildingview_30130300, Buildbuildingview_25110200});
}

void BuildBuildingView::ShowBuildingView(Ptr<BuildingLogic> seat, Entries newBuildings, Entries storedBuildings,
                                         EnumBuildingType selectedType) {
    mTargetLogic = seat;
    mNewBuildings = std::move(newBuildings);
    mStoredBuildings = std::move(storedBuildings);
    mInitSelectedType = selectedType;
    // Steps are followed only if a section is already running when the view opens. AddTo ends the
    // subscription together with the view's other disposables.
    if (Ptr<GuideSection> section = RunningSection())
        section->GuideStep->StepDataObservable.Subscribe({this, &BuildBuildingView::OnGuideStep}).AddTo(Disposables());

    const bool hasStored = !mStoredBuildings.empty();
    mTabs->SetActive(hasStored);
    if (hasStored) {
        // "New buildings", "In storage"
        mTabs->InitTabs({Lang::GetString("w10136"), Lang::GetString("w10135")}, StoredBuildings);
        mTabs->onTabChanged.AddListener({this, &BuildBuildingView::ShowTab});
    }
    ShowTab(hasStored ? StoredBuildings : NewBuildings);
    FocusOn(seat);
}

void BuildBuildingView::ShowTab(int32_t tab) {
    mShowsStored = tab == StoredBuildings;
    mBuildButton->SetButtonText(Lang::GetString(mShowsStored ? "w10124" : "102277"));  // "Place", "Build"
    // The cells compare with mHighlightedIndex when they are drawn, so Select only has to refresh
    // the table to move the highlight.
    ShowRows<BuildBuildingItem>(mBuildings, Shown(),
                                [this](BuildBuildingItem& cell, const BuildBuildingItemData& entry, int index) {
                                    cell.ShowBuilding(entry.Icon, entry.BuildLevel, entry.BuildCount(), entry.Locked,
                                                      index == mHighlightedIndex);
                                    cell.OnSelect = {this, [this, index] { Select(index); }};
                                });
    mBuildings->ResetScroll();

    // Select leaves this index alone if its own is past the end, so an old value could point
    // outside the new list: entry 4 of five stored ones doesn't exist among two new ones.
    mDescribedIndex = 0;
    Select(FirstSelection());
}

int BuildBuildingView::FirstSelection() const {
    // Index 0 stands in for a sought building that isn't listed. An unlisted mInitSelectedType
    // isn't replaced: it gives the size of the list, so no row is highlighted and entry 0 is
    // described.
    if (const auto sought = SoughtBuilding(); sought && !mShowsStored)
        return IndexOf(*sought) < std::ssize(Shown()) ? IndexOf(*sought) : 0;
    return mInitSelectedType == EnumBuildingType::_None ? 0 : IndexOf(mInitSelectedType);
}

int BuildBuildingView::IndexOf(EnumBuildingType type) const {
    return static_cast<int>(std::ranges::find(Shown(), type, &BuildBuildingItemData::BuildID) - Shown().begin());
}

void BuildBuildingView::Select(int index) {
    mHighlightedIndex = index;
    if (index < std::ssize(Shown())) mDescribedIndex = index;
    mBuildings->RefreshDisplay();
    ShowDescription();
}

void BuildBuildingView::ShowDescription() {
    const BuildBuildingItemData none{.Name = Lang::GetString("w10136"),  // "New buildings"
                                     .Description = Lang::GetString("build_list_empty"),
                                     .IsFull = true};
    // For an empty list, IsFull in the substitute entry is what disables the button. The reference
    // binds to it without a copy, so it has to live as long as this method runs.
    const BuildBuildingItemData& entry = Shown().empty() ? none : Shown()[mDescribedIndex];
    mName->SetText(entry.Name);
    mDescription->SetText(entry.Description);
    mCountText->SetText(entry.UnLockedContent);
    mCountText->SetColorOverride(WarnIf(entry.IsFull));
    mCountText->SetActive(!entry.Locked);
    mLockText->SetText(entry.LockedContent);
    mLockText->SetActive(entry.Locked);
    mBuildButton->SetInteractable(!entry.IsFull);
}

// Selects the building that a lesson asks for. These lessons are switched off today.
void BuildBuildingView::OnGuideStep(Ptr<const Guide_Step_Line> step) {
    Ptr<GuideSection> section = RunningSection();
    // The places and types selected below refer to the new buildings, so steps are ignored while
    // storage is shown. The section is fetched again because it may have ended since the
    // subscription.
    if (mShowsStored || !section || !step) return;
    if (section->SectionType == Section_Index_Enum::Section_Newer_Maincity_2)
        return Select(1);  // its building, by the place in the list
    if (step->Custom_Param_Index < 1) return;

    const auto& events = Guide_Custom_Event::GetLineGroupData_Param_Index(step->Custom_Param_Index);
    if (!events.empty() &&
        events[0]->Guide_Custom_Event_Guide_Event_Index_Mask == Guide_Event_Index_Enum::Buildbuildingview_List_410000)
        Select(IndexOf(EnumBuildingType::BARRACK));
}

void BuildBuildingView::OnBuild() {
    if (Shown().empty()) return;
    // A copy, like the seat below: the lambda then needs no member of a view that is closing.
    const BuildBuildingItemData entry = Shown()[mDescribedIndex];
    Ptr<BuildOperationSystem> panels = Systems().BuildOperation();
    // A stored entry must have at least one model for front() to be valid.
    if (mShowsStored) return panels->BuildingHandler.ConfirmUnpackBuilding(entry.ModelList.front());

    const Ref<BuildingLogic> seat = mTargetLogic;
    CloseAndOpen([&] { panels->UpgradeHandler.ShowBuildingDetail(seat, entry.BuildID); });
}
