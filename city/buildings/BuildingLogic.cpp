/*
 * Ties a seat's object to the model of the building on it and keeps its state, huds and selection
 * up to date. AttachModel and DetachModel switch the model, and the tick then decides the state
 * and runs the hud and condition checkers. A tap goes from OnClick to the input manager, which
 * answers through CheckSelectable and ChangeInput; these open or close the menu and move the name.
 * Closing a menu also tells a running quest jump about it, one frame later. Much of this must work
 * without a model, as a seat may be empty.
 */
#include "city/buildings/BuildingLogic.h"

#include "app/KelSystemManager.h"
#include "app/audio/AudioSystem.h"
#include "app/localization/LocalizationService.h"
#include "battle/combat/SkillContainer.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/conditions/BuildUpgradeConditionGroupChecker.h"
#include "city/buildings/logic/BuildingSpec.h"
#include "engine/time/Timer.h"
#include "foundation/basic/logging/CriticalEvent.h"
#include "heroes/core/rules/HeroRankSpec.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "progression/tutorial/GuideProvider.h"
#include "scene/core/SceneSystem.h"
#include "scene/home/HomeLayer.h"
#include "ui/alerts/ToastOf.h"
#include "ui/main/HudBuildingItems.h"

namespace {

// In Chinese the names of all buildings are hidden while a menu is open, in other languages only that of its building.
Ptr<HomeLayer> HomeThatHidesAllNames() {
    // Null tells MoveNameToHead and MoveNameToFeet to deal with their own building only.
    return LocalizationService::Instance().IsChinese() ? Systems().Building()->LogicCtrl().Home() : nullptr;
}

}  // namespace

// The checker lives as long as this object and only its model changes. It doesn't tick by itself
// because TriggerTickJobTick drives it.
BuildingLogic::BuildingLogic()
    : mConditionChecker(Make<BuildUpgradeConditionGroupChecker>(nullptr, /*selfTick=*/false)) {}

// The model must not be null; DetachModel is for that. To be recognised as the player's own, it
// must be in the data provider before this call.
void BuildingLogic::AttachModel(const Ref<BuildingModel>& newModel) {
    const bool isAnother = mModel != newModel;
    mModel = newModel;
    HomeThingType = mModel->IsSpeBuilding() ? EnumHomeThingType::SpeBuilding : EnumHomeThingType::Building;
    // Attaching the same model again keeps the checkers that are already running.
    if (isAnother) mHudStateChecker.InitCheckers();
    if (IsOwn()) mConditionChecker->SetBuildModel(mModel);
}

void BuildingLogic::DetachModel() {
    mHudStateChecker.ResetDetector();
    mHudStateChecker.ClearCheckers();
    mConditionChecker->SetBuildModel(nullptr);
    // Deselecting comes before the model is dropped, so that whatever reacts to it can still read
    // the model.
    if (IsSelected()) Systems().Building()->InputMgr().OnUnSelect();
    HomeThingType = EnumHomeThingType::BuildingBase;
    mModel = nullptr;
    // Without a model the state has to be decided anew, now for an empty seat.
    StateMgr.Decide();
}

// Compares the models themselves, because a building in a visited city may have the same key as
// one of the player's own.
bool BuildingLogic::IsOwn() const {
    Ptr<BuildingSystem> buildings = Systems().Building();
    return mModel && buildings && buildings->DataProvider().TryGetModelWithBuildingKey(mModel->BuildingKey) == mModel;
}

// Waits until the city's data is there. TriggerTickJobTick doesn't check this, so whoever calls it
// directly must be sure of it.
void BuildingLogic::Tick() {
    if (Ptr<BuildingSystem> buildings = Systems().Building(); buildings != nullptr && buildings->IsInitialized())
        TriggerTickJobTick();
}

void BuildingLogic::TriggerTickJobTick() {
    StateMgr.Decide();
    // An empty seat has a state too, but nothing for the checkers to look at.
    if (!mModel) return;
    mHudStateChecker.OnTick();
    mConditionChecker->OnTick();
}

void BuildingLogic::OnCreateRender() { StateMgr.Decide(); }

void BuildingLogic::OnDestoryRender() {
    StateMgr.Clear();
    Huds.Clear(IsSelected());
    // Comes last, since ending the selection may just have scheduled this event through HideMenu.
    mJumperEvent.Dispose();
}

// ---- what is shown over it ----

void BuildingLogic::ReloadHud(bool assetBundleUpdate) {
    Huds.Clear(/*shouldClearInputState=*/assetBundleUpdate && IsSelected());
    // It has only just got the model: entering its next state reloads all this.
    if (mModel && StateMgr.CurState() == EnumBuildingStates::OpenedBlank) return;
    if (mModel) ShowHudsOfModel();
    mHudStateChecker.ResetDetector();
}

void BuildingLogic::ShowHudsOfModel() {
    Huds.ShowHud(HomeBuildingHudType::Foot_Name);
    // In a visited city the player's own level doesn't matter.
    const bool isOpen = Systems().Scene()->IsInVisitLayer() || mModel->IsUnlock();
    if (!isOpen) Huds.ShowHud(HomeBuildingHudType::Body_Unlock);
    if (mModel->Type == EnumBuildingType::AIRPORT_TERMINAL) UnlockedEffect(isOpen);
    if (HomeThingType == EnumHomeThingType::Building) SetBuildingLevel(mModel->Level);
    // A visited city's building must not change the player's own skill.
    if (mModel->Type == EnumBuildingType::RTS_CLIMB && IsOwn()) UpdateMoveSkill();
}

// The move skill has no hero. It grows like a hero's skill, with the building in place of his rank. Game servers add
// the 1, too.
void BuildingLogic::UpdateMoveSkill() {
    // With a rank stage of 3 and a first parameter of 2, the skill gets level 3 + 2 + 1 = 6.
    if (Ptr<SkillContainer> skills = SkillContainer::OfScene())
        skills->SetMoveSkillLevel(HeroRankSpec::RankLevel2RankStage(mModel->Level, mModel->Exp) +
                                  static_cast<int32_t>(mModel->Para(1)) + 1);
}

void BuildingLogic::RefreshHud() {
    Huds.Refresh();
    // The type also guards the model: AttachModel sets Building together with a model, and
    // DetachModel takes both away.
    if (HomeThingType == EnumHomeThingType::Building) SetBuildingLevel(mModel->Level);
}

// ---- selection ----

bool BuildingLogic::IsSelected() const {
    Ptr<BuildingSystem> buildings = Systems().Building();
    return buildings != nullptr && buildings->InputMgr().SelectedBuilding().Raw() == this;
}

void BuildingLogic::OnClick() {
    Ptr<BuildingSystem> buildings = Systems().Building();
    if (Systems().Scene()->IsInVisitLayer() || buildings == nullptr) return;
    if (mModel && mModel->Type == EnumBuildingType::RTS_CLIMB && GuideProvider::IsInNewer())
        return RTSJumper(EnumRTSJumperType::Newer).Goto();
    // The input manager decides what the tap means and may open the menu during this call. So the
    // menu can be asked for its guide hand only afterwards.
    buildings->InputMgr().OnPickupEvent(this);
    if (mModel)
        Systems().Audio()->PlayBuilding(Systems().Audio()->GetBuildingAudioName(static_cast<int32_t>(mModel->Type)));
    if (Ptr<HudBuildingMenu> menu = Huds.GetMenu()) menu->AddGuideHand();
}

void BuildingLogic::ChangeInput(EnumBuildingInputType type) {
    // Stored before the work starts, because ShowMenu may lead back here with another type. The
    // check after it notices that.
    mInputType = type;
    if (type == EnumBuildingInputType::Selected) {
        ShowMenu();
        if (mInputType != type) return;  // the tap has opened a view instead of a menu
        if (BuildingRenderer() != nullptr) BuildingRenderer()->PlayFlicker();
        OnSelected.Invoke(this);
    } else if (type == EnumBuildingInputType::UnSelected) {
        HideMenu();
        if (BuildingRenderer() != nullptr) BuildingRenderer()->StopFlicker();
        OnUnSelected.Invoke(this);
        // Listeners still see UnSelected. It is a passing type, and the building rests in Idle.
        mInputType = EnumBuildingInputType::Idle;
    }
}

// A locked building refuses the tap. Otherwise a bubble may ignore the tap, react to it and let it
// through, or react and keep it.
bool BuildingLogic::CheckSelectable() {
    if (mModel && !mModel->IsUnlock()) {
        ToastOf("artsmonster_levels_open_desc5", mModel->UnlockLevel());  // "Opens at Command Centre level {0}"
        return false;
    }
    const Ref<HudBuildingBubble> bubble = Huds.GetBubble();
    if (!bubble || bubble->TriggerType == BubbleTriggerTypeWhenTargetClick::DoNothing) return true;
    // Read before the bubble is notified, as its reaction may change or remove it.
    const bool takesTap = bubble->TriggerType == BubbleTriggerTypeWhenTargetClick::InvokeClickSwallow;
    bubble->BuildingClickNotify();
    return !takesTap;
}

void BuildingLogic::ShowMenu() {
    if (!mModel || !BuildingRenderer()) return;
    CriticalEvent::Trace(CriticalEventType::UI, Format("ShowMenu {0} {1} {2}", mModel->Pos,
                                                       mModel->Config ? mModel->Config->Id : 0, mModel->Level));
    MoveNameToHead();
    const BuildingSpec& spec = BuildingSpecs::GetSpec(mModel->Type);
    if (const RefList<BuildingMenuEntry> entries = spec.GetMenuEntries(*this); !entries.empty()) {
        if (Ptr<HudBuildingMenu> menu = Huds.TryGetMenu()) menu->ShowMenus(*this, entries);
        return;
    }
    BuildingSystem& buildings = *Systems().Building();
    // The building is selected only for a moment, which makes it flicker.
    const auto deselect = [this, &input = buildings.InputMgr()] {
        if (IsSelected()) input.OnUnSelect();  // he may have tapped another one since
    };
    // The timer refers to the input manager, so it is tied to the building system and ends with
    // it.
    Timer::After(0.3, {this, deselect}).AddTo(buildings.Disposables());
    if (spec.EntryWithoutMenu) spec.EntryWithoutMenu();
}

void BuildingLogic::HideMenu() {
    Huds.RemoveHud(HomeBuildingHudType::Body_Menu);
    MoveNameToFeet();
    // Waits a frame, so that a tap or jump which closed this menu can first select another
    // building. SendJumperEvent then looks at what is selected.
    mJumperEvent = Timer::NextFrame({this, &BuildingLogic::SendJumperEvent});
}

void BuildingLogic::MoveNameToHead() {
    using enum HomeBuildingHudType;
    // This hides the building's own name at its feet as well. The one at its head is a separate
    // hud and stays visible.
    if (Ptr<HomeLayer> home = HomeThatHidesAllNames())
        home->EntityMgr().Foreach([](BuildingLogic& each) { each.Huds.HideHudBuyType(Foot_Name); });
    else
        Huds.RemoveHud(Foot_Name);
    Huds.ShowHud(Head_Name);
}

// Has to mirror MoveNameToHead: names that were hidden are resumed, and one that was removed is
// shown anew.
void BuildingLogic::MoveNameToFeet() {
    using enum HomeBuildingHudType;
    if (Ptr<HomeLayer> home = HomeThatHidesAllNames())
        home->EntityMgr().Foreach([](BuildingLogic& each) { each.Huds.ResumeShowHudByType(Foot_Name); });
    else
        Huds.ShowHud(Foot_Name);
    Huds.RemoveHud(Head_Name);
}

void BuildingLogic::SendJumperEvent() {
    Ptr<QuestJumperController> jumps = QuestJumperController::Current();
    // The model is checked again because the seat may have been emptied during the frame in
    // between.
    if (!jumps || !mModel || mModel->Type != jumps->BulidingType) return;
    // The jump itself has closed this menu if it has opened that of another building of the kind.
    const Ptr<BuildingLogic> selected = Systems().Building()->InputMgr().SelectedBuilding();
    if (!selected || !selected->BModel() || selected->BModel()->Type != mModel->Type)
        jumps->SendJumperEvent(QuestJumperPlayerEvent::MenuHideEvent);
}
