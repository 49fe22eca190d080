/*
 * Builds the player's city when the scene is entered and runs it while it is shown. The building
 * logic is made first, once until OnLeave asks for it anew, and ShowCity then puts ground,
 * parents, buildings and decorations on top of it in that order, moving the loading bar as it
 * goes. OnPostEnter deals with what depends on the scene the player came from. Leaving the scene
 * takes down the renders, while the logic stays for the next visit. Groups of marching soldiers
 * live in a list that is ticked each frame and loses those that have arrived.
 */
#include "scene/home/HomeLayer.h"

#include "activities/battles/militaryrank/MilitaryRanks.h"
#include "activities/framework/ActivitySkins.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "app/StartProgress.h"
#include "battle/flow/CurrentBattle.h"
#include "city/buildings/BuildingSystem.h"
#include "city/troops/ArmyModel.h"
#include "engine/time/Clock.h"
#include "engine/time/Timer.h"
#include "foundation/basic/logging/CriticalEvent.h"
#include "login/LoadingProgress.h"
#include "login/LoginSystem.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/decorations/PersonalDecoProvider.h"
#include "player/models/BirthDayModel.h"
#include "progression/tutorial/QuestJumperController.h"
#include "progression/tutorial/TowerLessons.h"
#include "scene/core/SceneSystem.h"
#include "scene/ground/GroundLayer.h"
#include "scene/ground/HomeGroundSpec.h"
#include "scene/input/SingleTouch.h"
#include "ui/core/UIManager.h"
#include "ui/loading/LoadingWindow.h"

namespace {
constexpr double workSecondsPerFrame = 0.35;  // so that the loading window keeps moving

// From the battle editor, by way of the city.
Disposable StartTestFight() {
    constexpr double glimpseOfCity = 0.1;  // seconds
    return Timer::After(glimpseOfCity, [] { Systems().Scene()->TrySwitchScene(SceneType::RTSBattle); });
}
}  // namespace

Routine HomeLayer::OnEntering(SceneType, SceneType) {
    LoadingEvent::Trace("HomeLayer.OnEntering.begin");
    // The flag is cleared before the wait, so coming back from a battle skips this step and goes
    // straight to ShowCity. OnLeave sets it again.
    if (std::exchange(lacksBuildings, false)) co_await CreateBuildings();
    co_await ShowCity();
    FocusDefaultBuilding();
    LoadingEvent::Trace("HomeLayer.OnEntering.end");
}

Routine HomeLayer::CreateBuildings() {
    LoadingEvent::Trace("HomeLayer.RenderBuildingLogic.begin");
    BuildingSystem& buildings = *Systems().Building();
    BuildingDataProvider& data = buildings.DataProvider();
    // An occupied place gets building logic with the seat as its PModel; a place without a
    // building gets a base made from the seat alone.
    ForEachPlace(data.AllBuildingModel, data.PosModelDict, [&](const auto& building, const auto& seat) {
        if (building)
            buildings.LogicCtrl().CreateNormalBuilding(building)->PModel = seat;
        else
            buildings.LogicCtrl().CreateBuildingBase(seat);
    });
    // CreateSpeBuilding may give no logic for a model; such an entry is passed over.
    for (const auto& [type, model] : data.SpeBuildings)
        if (Ptr<BuildingLogic> logic = buildings.LogicCtrl().CreateSpeBuilding(model)) logic->AttachModel(model);
    // The bar is set to the end of this segment even if few buildings were made, and the frame
    // waited for below gives the window a chance to draw it.
    LoadingWindow::PresentedProgress().SetValue(LoadingProgressHelper::End(EnumLoadingProgressSegment::BuildingLogic));
    LoadingEvent::Trace("HomeLayer.RenderBuildingLogic.end");
    co_await Wait::Frame();
}

Routine HomeLayer::ShowCity() {
    ShowGround();
    CreateParents();
    co_await ShowBuildings();
    CreateDecorations();
    // If ShowGround switched the skin, SwitchHomeSkin has already done this. The call here covers
    // a city that kept the ground it was created with.
    ShowCakeOnBirthday();
    LoadingWindow::PresentedProgress().SetValue(1);
    LoadingEvent::Trace("HomeLayer.RenderBuilding.end");
    co_await Wait::Frame();
}

void HomeLayer::ShowGround() {
    CreateGround();
    const Ptr<PlayerSystem> player = Systems().Player();
    if (!player) return;
    // The result of the switch is ignored: with an illegal id or a failed change the city goes on
    // with the ground it has.
    if (auto skin = player->OwnPersonalDecoProvider.GetActivedPersonalDeco(EnumPersonalCategory::Home))
        SwitchHomeSkin(skin->Id);
}

// Waits for a frame now and then while the loading window shows the progress.
Routine HomeLayer::ShowBuildings() {
    using Segment = EnumLoadingProgressSegment;
    Ptr<LoginSystem> login = Systems().Login();
    double workedSince = Clock::RealTime();
    int32_t shownCount = 0, lastId = 0;
    // No iterator is held across the wait below; each step searches again for an id above the last
    // one shown. After id 7, id 9 can be found even if 7 has gone meanwhile. An entity whose id
    // isn't above lastId is not shown by this loop.
    auto nextBuilding = [&] {  // also those that come while a frame is waited for
        return EntityMgr().TryGetEntity([&](BuildingLogic& logic) { return logic.EntityID() > lastId; });
    };
    for (Ref<BuildingLogic> logic = nextBuilding(); logic; logic = nextBuilding(), ++shownCount) {
        lastId = logic->EntityID();
        Guard("showing a building", [&] { TryRenderLogic(*logic); });
        // Without progress to report, the loop doesn't pause at all. Otherwise it pauses after
        // more than 0.35 seconds of work, and the clock restarts before the pause, so the waited
        // frame counts towards the next stretch.
        if (!login->NeedReportProgress() || Clock::RealTime() - workedSince <= workSecondsPerFrame) continue;
        workedSince = Clock::RealTime();
        // The count rises after the loop body, so the building just shown isn't in it yet: at the
        // 21st of 40 entities the share is 20 / 40 = 0.5, the middle of the segment. The division
        // is safe from zero as long as the entity being shown is still counted.
        const float share = static_cast<float>(shownCount) / static_cast<float>(EntityMgr().Count());
        LoadingWindow::PresentedProgress().SetValue(LoadingProgressHelper::Start(Segment::BuildingRender) +
                                                    LoadingProgressHelper::Duration(Segment::BuildingRender) * share);
        co_await Wait::Frame();
    }
}

Routine HomeLayer::OnPostEnter(SceneType from, SceneType) {
    LoadingEvent::Trace("HomeLayer.OnPostEnter");
    // The lesson is tried only after a tower battle, because the scene is compared first.
    if (from == SceneType::TDBattle && StartTowerLesson())
        Train->Render()->SetActive(false);  // out of its way during this stay
    if (from == SceneType::RTSBattle && CurrentBattle::GameType() == EnumRTSGameType::RTS_ACTIVITY_NEWYEAR)
        Systems().Activity()->ShowActivityView(EnumActivityEventType::kEventTypeNewYearRts);
    co_await ArriveInCity(from);
    // Started after the arrival has been waited for, so the 0.1 seconds of city count from then.
    // The handle goes into a member because this routine ends before the timer fires.
    if (CurrentBattle::GameType() == EnumRTSGameType::RTS_PreBattle) battleTimer = StartTestFight();
    MilitaryRank::RefreshRewardTips();
    if (Ptr<PlayerSystem> player = Systems().Player()) player->DataConfig.Switch.BigBookModel.TryStartGuide();
    StartProgress::Reach("home");
}

// The campaign and its battles have curtains of their own.
Routine HomeLayer::OnPreExit(SceneType to) {
    // The call returns the length of the animation in seconds, and the exit is held up for that
    // long. Other destinations don't wait here.
    if (to == SceneType::TDBattle || to == SceneType::BigMap)
        co_await Wait::Seconds{
            UIManager::ShowEnterTransactionCloudAnim(nullptr, ActivitySkinController::GetSceneCloudType())};
}

Routine HomeLayer::OnExiting(SceneType) {
    DestoryBuildingRender();
    return {};
}

void HomeLayer::OnUpdate() {
    CityLayer::OnUpdate();
    Train->Tick();
    UpdateMarchingSoldiers();
}

void HomeLayer::OnPending() {
    // Buildings get their Pending call once per scaled period, not on each call of this method.
    if (!PeriodIsOver(Duration * PendingScale)) return;
    EntityMgr().Foreach([](BuildingLogic& logic) { logic.Pending(); });
}

void HomeLayer::OnLeave() {
    DestoryBuildingRender();
    lacksBuildings = true;
}

void HomeLayer::ListenToTouch(SingleTouchInputHandlerProperty& press) {
    CityLayer::ListenToTouch(press);
    // Last: what the tap opens still sees the jump that led to it.
    press.OnPostClick.AddListener(
        [] { QuestJumperController::Report(QuestJumperPlayerEvent::HomeBuilding_CreateBuild); });
}

void HomeLayer::OnNothingClick() {
    CityLayer::OnNothingClick();
    OnNothingClickAction.Invoke();
}

// ---- troops ----

void HomeLayer::CreateDecorations() {
    CityLayer::CreateDecorations();
    Guard("the troops", [&] { troopGroup->CreateRender(EntityParent); });
}

void HomeLayer::ClearDecorations() {
    CityLayer::ClearDecorations();
    // The list is emptied before the groups are cleared, so nothing called from Clear can find a
    // half-cleared group in it.
    for (const Ref<SoldierGroupEntity>& soldiers : std::exchange(marchingSoldiers, {})) soldiers->Clear();
    troopGroup->Clear();
}

void HomeLayer::OnHomeTroopDisplayChanged() { troopGroup->UpdateShowTroopRender(); }

void HomeLayer::GenerateSoldierIntoArmy(EnumBuildingType buildType, int32_t unitId, Ptr<Node> building) {
    // The context must be set before CreateRender, which uses it to find the parent for the
    // soldiers. The group is in the list by then too, since a unit without a model arrives during
    // that very call; the next update then removes it.
    Ref<SoldierGroupEntity> soldiers = Make<SoldierGroupEntity>();
    soldiers->SetSceneContext(SceneContext);
    marchingSoldiers.push_back(soldiers);
    soldiers->CreateRender(buildType, unitId, building->Position(),
                           troopGroup->GetArmyTypeNextGroupWorldPosi(ArmySpec::ArmyTypeByBuildingType(buildType)),
                           {this, &HomeLayer::OnHomeTroopDisplayChanged});
}

void HomeLayer::UpdateMarchingSoldiers() {
    // Walks over a copy, because the erase below changes the member. The copy also keeps a
    // finished group alive until the loop ends.
    for (const Ref<SoldierGroupEntity>& soldiers : RefList<SoldierGroupEntity>(marchingSoldiers)) {
        soldiers->Tick();
        if (!soldiers->IsShowComplete()) continue;
        soldiers->Clear();
        std::erase(marchingSoldiers, soldiers);
    }
}

bool HomeLayer::SwitchHomeSkin(int32_t skinId) {
    if (!HomeGroundSpec::IsLegalSkin(skinId)) return false;
    // The ground belongs to another layer and may not be there yet; the switch then fails and
    // nothing changes.
    Ptr<GroundEntity> ground = SceneContext.Layer<GroundLayer>()->EntityMgr().TryGetEntity(
        [](GroundEntity& each) { return each.BelongSceneType == SceneType::Home; });
    if (!ground || !ground->TryChangeSkin(HomeGroundSpec::GetAssetbundleLocatorById(skinId))) return false;
    ShowCakeOnBirthday();  // each skin has a hidden one of its own
    return true;
}

void HomeLayer::ShowCakeOnBirthday() {
    if (Ptr<PlayerSystem> player = Systems().Player(); player != nullptr && player->BirthDayModel.IsInBirthDay())
        ShowBirthDayDecoration();
}
