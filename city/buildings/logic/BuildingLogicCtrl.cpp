/*
 * Keeps the scene's building objects in step with the city's data and tracks which of them is
 * selected. Lookups go through the entity manager of the home layer, so they find nothing while
 * there is no scene. A seat gets its PosModel and a normal building its model as soon as it is
 * created, but a special building gets its model only in DisplaySpeBuilding. Selection holds a
 * reference to a building, which is why removing one has to go through the selection first.
 */
#include "city/buildings/logic/BuildingLogicCtrl.h"

#include "airforce/core/AirforceSystem.h"
#include "app/KelSystemManager.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/BuildingUtils.h"
#include "city/buildings/control/BuildController.h"
#include "engine/reactive/MessageBroker.h"
#include "engine/ui/PressMemory.h"
#include "scene/core/SceneSystem.h"
#include "scene/home/HomeLayer.h"
#include "ui/core/UIManager.h"

Ptr<HomeLayer> BuildingLogicCtrl::Home() const {
    Ptr<SceneSystem> scene = mParentSystem.Manager().Scene();
    return scene != nullptr ? scene->SceneContext().Layer<HomeLayer>() : nullptr;
}

Ptr<BuildingLogic> BuildingLogicCtrl::Find(const std::function<bool(BuildingLogic&)>& matches) const {
    Ptr<HomeLayer> home = Home();
    return home != nullptr ? home->EntityMgr().TryGetEntity(matches) : nullptr;
}

Ptr<BuildingLogic> BuildingLogicCtrl::CreateNormalBuilding(const Ref<BuildingModel>& model) {
    Ptr<HomeLayer> home = Home();
    if (home == nullptr) return nullptr;
    // Makes repeated calls harmless, since a second one with the same id returns the first object.
    // A model with an empty id matches nothing and gets a new entity each time.
    if (Ptr<BuildingLogic> standing = GetBuildingLogicByUuid(model->UUID)) return standing;
    Ref<BuildingLogic> logic = home->EntityMgr().CreateEntity();
    logic->AttachModel(model);
    return logic;
}

Ptr<BuildingLogic> BuildingLogicCtrl::CreateBuildingBase(const Ref<PosModel>& seat) {
    Ptr<HomeLayer> home = Home();
    if (home == nullptr) return nullptr;
    Ref<BuildingLogic> logic = home->EntityMgr().CreateEntity();
    logic->HomeThingType = EnumHomeThingType::BuildingBase;
    logic->PModel = seat;
    return logic;
}

Ptr<BuildingLogic> BuildingLogicCtrl::CreateSpeBuilding(const Ref<BuildingModel>& model) {
    Ptr<HomeLayer> home = Home();
    // The home layer is tested before the insert, so that a call without a scene doesn't use up
    // the type's only chance.
    if (home == nullptr || !mCreatedSpecialBuildings.insert(model->Type).second) return nullptr;
    Ref<BuildingLogic> logic = home->EntityMgr().CreateEntity();
    logic->HomeThingType = EnumHomeThingType::SpeBuilding;
    logic->PModel = Make<PosModel>();  // it stands on no seat: this one's position is -1
    if (model->Type == EnumBuildingType::AirPlane)
        logic->BuildingSkin = BuildingUtils::GetPlaneSkin(Systems().Airforce()->AirplaneCtl().ShowPlaneId.Value());
    return logic;
}

Ptr<BuildingLogic> BuildingLogicCtrl::GetBuildingLogicByPos(int32_t pos) const {
    // Matches the building's own position or that of its seat, so an empty seat is found as well.
    // Special buildings share the position -1, so it can't tell them apart.
    return Find([&](BuildingLogic& logic) {
        return (logic.BModel() != nullptr && logic.BModel()->Pos == pos) ||
               (logic.PModel != nullptr && logic.PModel->Pos == pos);
    });
}

Ptr<BuildingLogic> BuildingLogicCtrl::GetBuildingLogicByBuildKey(int32_t buildingKey) const {
    return Find(
        [&](BuildingLogic& logic) { return logic.BModel() != nullptr && logic.BModel()->BuildingKey == buildingKey; });
}

Ptr<BuildingLogic> BuildingLogicCtrl::GetBuildingLogicByUuid(const std::string& uuid) const {
    // Otherwise an empty id would match a building whose model has no id either.
    if (uuid.empty()) return nullptr;
    return Find([&](BuildingLogic& logic) { return logic.BModel() != nullptr && logic.BModel()->UUID == uuid; });
}

Ptr<BuildingLogic> BuildingLogicCtrl::GetBuildingLogicByModel(const BuildingModel& model) const {
    // Compares the object itself, not its contents: a copy of the model finds nothing.
    return Find([&](BuildingLogic& logic) { return logic.BModel().Raw() == &model; });
}

Ptr<BuildingLogic> BuildingLogicCtrl::GetBuildingLogicByBuildingType(EnumBuildingType type) const {
    return Find([&](BuildingLogic& logic) { return logic.BModel() != nullptr && logic.BModel()->Type == type; });
}

void BuildingLogicCtrl::ChangeShowPlane(int32_t planeType) {
    if (planeType < 0) return;  // he has none
    Ref<BuildingLogic> plane = GetBuildingLogicByBuildingType(EnumBuildingType::AirPlane);
    if (!plane) {  // his first plane
        Ref<SpeBuildingModel> model = BuildingModelFactory::CreateSpeBuildingModel(EnumBuildingType::AirPlane);
        City().SpeBuildings.Set(EnumBuildingType::AirPlane, model);
        // The command centre serves as the sign that the city's buildings have been created. The
        // model is already stored in SpeBuildings at this point, so creating the city later can
        // pick it up.
        const bool isCityMade = GetBuildingLogicByBuildingType(EnumBuildingType::MAIN) != nullptr;
        if (isCityMade) DisplaySpeBuilding(model);  // otherwise it comes with the city
        return;
    }
    // GetRenderParam builds the name of the plane's model from this skin, so it is set before the
    // display is switched.
    plane->BuildingSkin = BuildingUtils::GetPlaneSkin(planeType);
    plane->SwitchDisplayState(EnumBuildingDisplayState::Normal);
}

void BuildingLogicCtrl::ChangeCrazyRobotDisplay() {
    Ref<BuildingLogic> robot = GetBuildingLogicByBuildingType(EnumBuildingType::CrazyRobot);
    if (robot) robot->SwitchDisplayState(EnumBuildingDisplayState::Normal);
}

void BuildingLogicCtrl::DisplaySpeBuilding(const Ref<BuildingModel>& model, bool show) {
    // Null for a type that was made before, so a second call for it neither attaches nor draws
    // anything.
    Ref<BuildingLogic> logic = CreateSpeBuilding(model);
    if (!logic) return;
    logic->AttachModel(model);
    // Without an entity parent there is nothing to draw under yet, and the building is only
    // created and attached.
    if (show && Home()->EntityParent) Home()->TryRenderLogic(*logic);
}

void BuildingLogicCtrl::ClearPlaceOf(const BuildingModel& model) {
    Ptr<BuildingLogic> logic = GetBuildingLogicByModel(model);
    if (logic && logic->PModel) return logic->DetachModel();
    DestroyLogic(model);
}

void BuildingLogicCtrl::DestroyLogic(const BuildingModel& model) {
    Ref<BuildingLogic> logic = GetBuildingLogicByModel(model);
    if (!logic) return;
    // Deselects while the building is still in the scene, so that it gets its UnSelected input and
    // mSelected lets go of it. The local Ref keeps it alive after RemoveEntity, as its render is
    // destroyed last.
    if (mParentSystem.InputMgr().SelectedBuilding() == logic) mParentSystem.InputMgr().OnUnSelect();
    Home()->EntityMgr().RemoveEntity(logic);
    logic->DestoryRender();
}

void BuildingLogicCtrl::ResetLogicDetector() {
    if (Ptr<HomeLayer> home = Home(); home != nullptr)
        home->EntityMgr().Foreach([](BuildingLogic& logic) { logic.HudStateChecker().ResetDetector(); });
}

void BuildingLogicCtrl::TriggerDetectorDecideImmediately(const std::string& uuid) {
    if (Ptr<BuildingLogic> logic = GetBuildingLogicByUuid(uuid)) logic->TriggerTickJobTick();
}

void BuildingLogicCtrl::TriggerDetectorDecideImmediately(EnumBuildingType type) {
    // Ticks each building of the type, such as all farms, where GetBuildingLogicByBuildingType
    // would give just one.
    if (Ptr<HomeLayer> home = Home(); home != nullptr)
        home->EntityMgr().Foreach([&](BuildingLogic& logic) {
            if (logic.BModel() != nullptr && logic.BModel()->Type == type) logic.TriggerTickJobTick();
        });
}

// ---- selection ----

void BuildingInputMgr::OnLoaded() {
    const auto unselectBehindView = [this](const UIMgrMsg& message) {
        if (message.Msg == UIMgrMsg::MSG_ActionBarViewCreated) OnUnSelect();
    };
    MessageBroker::Receive<UIMgrMsg>({this, unselectBehindView}).AddTo(Disposables());
}

void BuildingInputMgr::OnPickupEvent(const Ref<BuildingLogic>& building) {
    // An empty seat is not selectable: its state decides what opens, and an earlier selection
    // ends. Every state other than Opened and UnBuy leads to the unlocking.
    if (building->HomeThingType == EnumHomeThingType::BuildingBase) {
        BuildController& build = mParentSystem.BuildController();
        switch (building->PModel->State()) {
            case EnumPosState::Opened: build.OpenBuild(building); break;
            case EnumPosState::UnBuy: build.OpenBuyItemUnLock(building); break;
            default: build.OpenUnLock(building);
        }
        return OnUnSelect();
    }
    // A second tap on the selected building changes nothing, so its inputs aren't sent twice.
    if (building == mSelected) return;
    // Nothing acts on these two: they only tell InputType() that the tap is being decided, and stay if it is refused.
    if (mSelected) mSelected->ChangeInput(EnumBuildingInputType::PreUnSelected);
    building->ChangeInput(EnumBuildingInputType::PreSelected);
    if (!building->CheckSelectable()) return;  // then the earlier one stays selected
    // The old building is told before mSelected changes and the new one after it, so whoever
    // handles Selected already finds the new building in SelectedBuilding().
    if (mSelected) mSelected->ChangeInput(EnumBuildingInputType::UnSelected);
    mSelected = building;
    building->ChangeInput(EnumBuildingInputType::Selected);
}

void BuildingInputMgr::OnUnSelect() {
    // The member is emptied before the building is told, so a nested OnUnSelect during ChangeInput
    // finds nothing to do and ends.
    if (Ref<BuildingLogic> old = std::exchange(mSelected, nullptr)) old->ChangeInput(EnumBuildingInputType::UnSelected);
}
