/*
 * Builds the city of another player from the data that the visit controller holds, and takes it
 * down again. On entering, each place and special building first becomes an entity, then the
 * ground, the parents and the decorations are made and the entities drawn. Leaving drops the
 * entities and the controller's data. When one visit follows another, the layer is not left: it
 * drops only what it has drawn and enters again with the new data.
 */
#include "scene/home/VisitLayer.h"

#include "activities/framework/ActivitySkins.h"
#include "app/KelSystemManager.h"
#include "city/buildings/BuildingUtils.h"
#include "city/buildings/VisitBuildingController.h"
#include "foundation/basic/logging/CriticalEvent.h"
#include "scene/core/SceneSystem.h"
#include "scene/ground/GroundLayer.h"
#include "scene/ground/HomeGroundSpec.h"
#include "scene/layers/UIViewLayer.h"
#include "ui/core/UIManager.h"
#include "ui/main/UIMainTD.h"

Routine VisitLayer::OnEntering(SceneType, SceneType) {
    LoadingEvent::Trace("VisitLayer.OnEntering.begin");
    // Marks the data as taken. OnReturning reads this flag to tell a further visit from the
    // closing of a floating scene.
    Systems().Building()->GetVisitBuildingController().IsNew = false;
    co_await CreateBuildings();
    co_await ShowBuildings();
    FocusDefaultBuilding();
    LoadingEvent::Trace("VisitLayer.OnEntering.end");
}

Routine VisitLayer::CreateBuildings() {
    LoadingEvent::Trace("VisitLayer.RenderBuildingLogic.begin");
    VisitBuildingController& visit = Systems().Building()->GetVisitBuildingController();
    auto create = [this](EnumHomeThingType kind, Ref<PosModel> seat) {
        Ref<BuildingLogic> logic = EntityMgr().CreateEntity();
        logic->HomeThingType = kind;
        logic->PModel = std::move(seat);
        return logic;
    };
    // An empty place gets an entity too, with its seat but without a model.
    ForEachPlace(visit.AllBuildingModel, visit.PosModelDict, [&](const auto& building, const auto& seat) {
        Ref<BuildingLogic> logic = create(EnumHomeThingType::BuildingBase, seat);
        if (!building) return;
        building->OperationType = EnumServerOpType::NORMAL;  // a guest doesn't see what is worked on
        logic->AttachModel(building);
    });
    // These have no seat in the city's plan, so they get an empty one. The plane's skin is set
    // before its model is attached.
    for (const auto& [type, model] : visit.SpeBuildings) {
        Ref<BuildingLogic> logic = create(EnumHomeThingType::SpeBuilding, Make<PosModel>());
        if (type == EnumBuildingType::AirPlane) logic->BuildingSkin = BuildingUtils::GetPlaneSkin(visit.ShowPlaneId);
        logic->AttachModel(model);
    }
    LoadingEvent::Trace("VisitLayer.RenderBuildingLogic.end");
    co_await Wait::Frame();
}

Routine VisitLayer::ShowBuildings() {
    VisitBuildingController& visit = Systems().Building()->GetVisitBuildingController();
    // The order matters: the skin is changed on the ground made here, and the parents are there
    // before the first building is drawn.
    CreateGround();
    // The ground comes with the default decoration.
    const AssetBundleLocator skin = HomeGroundSpec::GetAssetbundleLocatorById(visit.SkinHome);
    if (HomeGroundSpec::IsLegalSkin(visit.SkinHome) && skin != HomeGroundSpec::DefaultAssetBundleLocator())
        SceneContext.Layer<GroundLayer>()->CurrentGround()->TryChangeSkin(skin);
    CreateParents();
    // Each building has a Guard of its own, so that trouble with one is kept apart from the
    // others.
    EntityMgr().Foreach([this](BuildingLogic& logic) { Guard("showing a building", [&] { TryRenderLogic(logic); }); });
    CreateDecorations();
    if (visit.IsInBirthDay()) ShowBirthDayDecoration();
    LoadingEvent::Trace("VisitLayer.RenderBuilding.end");
    co_await Wait::Frame();
}

Routine VisitLayer::OnPostEnter(SceneType from, SceneType) {
    LoadingEvent::Trace("VisitLayer.OnPostEnter");
    return ArriveInCity(from);
}

// Clouds cover the change back to the world map.
Routine VisitLayer::OnPreExit(SceneType to) {
    // The call starts the clouds and returns how long to wait, so the exit goes on only after that
    // time. Other scenes follow without a wait.
    if (to == SceneType::BigMap)
        co_await Wait::Seconds{
            UIManager::ShowEnterTransactionCloudAnim(nullptr, ActivitySkinController::GetSceneCloudType())};
}

Routine VisitLayer::OnExiting(SceneType) {
    Forget();
    return {};
}

// Called when one visit follows another, or when a floating scene over this one has closed.
Routine VisitLayer::OnReturning(SceneType to) {
    if (!Systems().Building()->GetVisitBuildingController().IsNew) return CityLayer::OnReturning(to);
    // Like Forget, but leaves the controller alone: it already holds the data of the next city,
    // which OnEntering is about to read.
    DestoryBuildingRender();
    EntityMgr().Clear();
    return EnterNext(to);
}

// Scene and layer stay the same, so it stands for both the scene left and the one entered.
// OnPostEnter must wait until the buildings are there.
Routine VisitLayer::EnterNext(SceneType own) {
    co_await OnEntering(own, own);
    co_await OnPostEnter(own, own);
}

// The next visit begins with data of its own.
void VisitLayer::Forget() {
    DestoryBuildingRender();
    EntityMgr().Clear();
    // The building system can be gone by the time the layer is left. Then only the entities are
    // dropped.
    if (Ptr<BuildingSystem> buildings = SceneContext.SceneSystem.Manager().Building(); buildings != nullptr)
        buildings->GetVisitBuildingController().Clear();
}

// The view may be missing or of another type. The cast then gives null and the bar is left out.
void VisitLayer::OnNothingClick() {
    CityLayer::OnNothingClick();
    if (auto bar = Cast<CityActionBar>(SceneContext.Layer<UIViewLayer>()->VisitBuildingUIMain()))
        bar->OnNothingClickEffect();
}
