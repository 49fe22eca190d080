/*
 * Turns one row of the tutorial's step tables into a routine that carries the step out.
 * StepProcess picks the routine by the step's kind, and the routine reads its settings through
 * ParametersOf. Steps that need a target look for it repeatedly until it exists, then have
 * GuideView point the hand at it with a callback from ClickAndGoOn. That callback clicks the real
 * target and reports the step as done. The routine meanwhile idles in UntilTheStepEnds, since its
 * own end would also end the step.
 */
#include "progression/tutorial/processes/StepProcesses.h"

#include "battle/ForTheTutorial.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/control/BuildController.h"
#include "city/buildings/logic/BuildingLogicCtrl.h"
#include "engine/time/Clock.h"
#include "engine/time/Timer.h"
#include "engine/ui/Events.h"
#include "foundation/utils/extensions/TypeExtension.h"
#include "foundation/utils/ui/PointerEvents.h"
#include "progression/tutorial/GuideProvider.h"
#include "progression/tutorial/story/PlotViewCCB.h"
#include "progression/tutorial/views/GuideView.h"
#include "scene/camera/CameraLayer.h"
#include "scene/core/SceneSystem.h"
#include "scene/home/HomeLayer.h"
#include "ui/core/UIButton.h"
#include "ui/main/HudBuildingItems.h"
#include "worldmap/core/tiles/TileModelManager.h"
#include "worldmap/core/tiles/WorldMapTileOperationController.h"
#include "worldmap/tiles/TileRenderManager.h"
#include "worldmap/tiles/WorldMapTileController.h"

namespace {

// The first row of the group with this Param_Index is the one used. A step without parameters
// gives null, so callers must test the result.
template <class Table>
Ptr<const typename Table::Line> ParametersOf(const GuideStepProperty& step) {
    const auto rows = Table::GetLineGroupData_Param_Index(step.StepData->Param_Index);
    return rows.empty() ? nullptr : rows.front();
}

// Hides the hand, clicks its target, and ends the step.
Callback<> ClickAndGoOn(GuideStepProperty& step, Callback<> click) {
    // Both callbacks are copied into the lambda, which keeps no reference to the step.
    // GoNext_Callback is asked for here, while the callback is being built, and not at the moment
    // of the click.
    return [click, goNext = step.GoNext_Callback()] {
        GuideProvider::CloseEmptyMask();
        Guard("a guided click", [&] { click(); });
        goNext();
    };
}

Routine LagStepProcess(GuideStepProperty& step) {
    const auto row = ParametersOf<Guide_Lag_Param>(step);
    // Without a row the pause is 0 and the loop ends at its first test. Otherwise the time is
    // checked between waits of 0.1 seconds, so the pause can overrun by about one wait.
    const double end = Clock::RealTime() + (row ? row->Lag : 0);
    GuideProvider::ShowEmptyMask();
    while (Clock::RealTime() < end) co_await Wait::Seconds{0.1};
    GuideProvider::CloseEmptyMask();
}

// Waits for the next scene: no step begins while one is being switched to. The tables have no such step yet.
Routine LayerStepProcess() { co_await Wait::Frame(); }

Routine PlotStepProcess(GuideStepProperty& step) {
    const auto row = ParametersOf<Guide_Plot_Param>(step);
    if (!row) co_return;
    GuideProvider::CloseEmptyMask();  // may be left from a step that was stopped
    PlotViewCCB::Open(row->Plot_Id, step.GoNext_Callback());
    co_await UntilTheStepEnds();
}

// ---- a control of a view ----

auto FinderOf(View_Result_Type_Enum kind) {
    if (kind == View_Result_Type_Enum::Longpress) return UIGuideContainer::GetLongPress;
    if (kind == View_Result_Type_Enum::Pointer) return UIGuideContainer::GetPointer;
    return UIGuideContainer::GetUIButton;
}

// A name picks one row of a list, whose spare rows are hidden.
bool IsRowNamed(const ButtonAndParents& control, std::string_view name) {
    return control.Root->IsActive() && (control.Root->Name() == name || control.EqualsName(name));
}

// Returns the first control that fits, or an empty result, which the caller recognises by its null
// Btn. With an empty name, the first control that has both a button and a root wins, whether it is
// active or not.
ButtonAndParents FindControl(const Guide_View_Param_Line& row) {
    using enum View_Result_Type_Enum;
    const View_Result_Type_Enum kind = row.Guide_View_Param_View_Result_Type_Mask;
    const bool isButton = kind != Longpress && kind != Pointer;
    // The bubble's name is asked for anew on each call and replaces Identify_Param, so a repeated
    // search follows the latest bubble.
    const bool isBubble =
        isButton && row.Guide_View_Param_Dynamic_Name_Mask == Dynamic_Name_Enum::Buildaarmytent_Bubble;
    const std::string_view name = isBubble ? HudBuildingBubble::LatestBubbleName() : row.Identify_Param;
    for (const ButtonAndParents& each : FinderOf(kind)(row.Guide_View_Param_Idientify_Index_Mask))
        if (each.Btn && each.Root && (name.empty() || IsRowNamed(each, name))) return each;
    return {};
}

// A long press has its own trigger and gets no ordinary click. Otherwise the click goes to the
// inner button's root, or to the control's root when the cast finds no button.
void ClickControl(const ButtonAndParents& control) {
    if (Ptr<UGUIEventLongPress> press = Cast<UGUIEventLongPress>(control.Btn)) return press->OnPressTriggerByGuide();
    Ptr<UIButton> button = Cast<UIButton>(control.Btn);  // a composed control contains its button
    GuideView::Click(button ? button->Root() : Ptr<Node>(control.Root));
}

Routine ViewStepProcess(GuideStepProperty& step) {
    const auto row = ParametersOf<Guide_View_Param>(step);
    if (!row) co_return Log::Info("Guide error:stepId:{0}, can not find params", step.StepData->Step_Id);
    if (row->Guide_View_Param_View_Result_Type_Mask == View_Result_Type_Enum::None) co_return;

    GuideController& controller = Systems().Guide()->Controller;
    controller.ShowInterruptView(row->Param_Index);
    GuideProvider::ShowEmptyMask();
    ButtonAndParents control = FindControl(*row);
    // There is no time limit: while the control is absent, the step stays here until it is stopped
    // from outside.
    while (!control.Btn) {
        co_await Wait::Frame();
        control = FindControl(*row);
    }
    controller.CloseInterruptView();

    const Callback<> click = ClickAndGoOn(step, [control] { ClickControl(control); });
    // Auto_Click presses the control at once, without the hand. Both ways use the same callback,
    // so the mask is closed and the next step asked for in either case.
    if (row->Auto_Click)
        click();
    else
        GuideView::Open()->ShowFinger(control.Root, EnumGuideType::UIVIEW, click);
    co_await UntilTheStepEnds();
}

// ---- something in the scene ----

RTSNamedEntity FindHomeBuiding(const Guide_Entity_Param_Line& row) {
    Ptr<BuildingLogic> found;
    if (!row.Entity_Name.empty()) {
        found = LayerFinderProperty<HomeLayer>::TryFindLayer()->EntityMgr().TryGetEntity(
            [&](BuildingLogic& each) { return each.Render()->Name() == row.Entity_Name; });
    } else {
        BuildingSystem& buildings = *Systems().Building();
        // At home Entity_Type holds a building type written as a number, so "12" would mean type
        // 12. It is read only when Entity_Name is empty.
        const auto seats = buildings.BuildController().GetOpenTiles(
            static_cast<EnumBuildingType>(TypeExtension::ToInt(row.Entity_Type)));
        if (!seats.empty()) found = buildings.LogicCtrl().GetBuildingLogicByPos(*seats.begin());
    }
    return found ? RTSNamedEntity{found->Render()->Target(), {found, &BuildingLogic::OnClick}} : RTSNamedEntity();
}

RTSNamedEntity FindInScene(SceneType scene, const Guide_Entity_Param_Line& row) {
    // Only the home search understands Entity_Type; the other two go by Entity_Name. Scenes not
    // named here are treated as battles, so the caller has to filter them first.
    if (scene == SceneType::Home) return FindHomeBuiding(row);
    if (scene == SceneType::RTSZone) return RTSZone::FindNodeEntity(row.Entity_Name);
    return CurrentBattle::FindEntity([&row](const std::string& name) { return name == row.Entity_Name; });
}

// Bubbles of neighbouring buildings would cover the hand's target. Some appear only now.
void HideOtherBubbles(Ptr<Node> target, GuideView& view) {
    const auto forEachBuilding = [](const auto& call) {
        if (Ptr<HomeLayer> home = LayerFinderProperty<HomeLayer>::TryFindLayer()) home->EntityMgr().Foreach(call);
    };
    // Captures by value, because the timer and the closing listener use these lambdas after this
    // function has returned.
    const auto hide = [=] {
        forEachBuilding([&](BuildingLogic& each) {
            if (each.Render()->Target() != target) each.Huds.HideHudBuyType(HomeBuildingHudType::Head_Clickable_Bubble);
        });
    };
    const auto showAgain = [=] {
        forEachBuilding(
            [](BuildingLogic& each) { each.Huds.ResumeShowHudByType(HomeBuildingHudType::Head_Clickable_Bubble); });
    };
    hide();
    Timer::EveryFrame({&view, hide}).AddTo(view.Disposables());
    view.OnViewClosed.AddListener(showAgain);
}

Routine PointIntoScene(GuideStepProperty& step, Ptr<const Guide_Entity_Param_Line> row, SceneType scene) {
    constexpr float cameraSpeed = 4;
    RTSNamedEntity entity = FindInScene(scene, *row);
    while (!entity.Object) {
        co_await Wait::Frame();
        entity = FindInScene(scene, *row);
    }
    const Ref<GuideView> view = GuideView::Open();
    if (scene == SceneType::Home) HideOtherBubbles(entity.Object, *view);
    co_await Wait::Frame();
    // The hand is shown from the camera's callback, not here. The target, row and click are
    // captured by value so that they don't depend on this routine's locals.
    const auto point = [view = view.Raw(), target = entity.Object, row, click = ClickAndGoOn(step, entity.OnClick)] {
        view->ShowFinger(target, EnumGuideType::Entity, click, {row->Ui_Offsetx, row->Ui_Offsety});
    };
    GuidedCamera()->FocusCameraGradiently(entity.Object->Position(), {0.5f, 0.5f}, {}, {view, point}, cameraSpeed);
    co_await UntilTheStepEnds();
}

// Takes the tile at the position of the latest search result. "res" and "monster" demand the
// matching tile type; with any other text, even an empty one, whatever tile is there will do.
Ptr<BaseTileModel> SearchedTile(std::string_view kind) {
    Ptr<WorldMapSystem> world = Systems().WorldMap();
    if (!world) return nullptr;
    Ptr<BaseTileModel> tile = world->TileController().TileModelManager->GetModelByLogicPosition(
        world->TileOperationController().CurrentMonsterSearchResult);
    if (!tile) return nullptr;
    if (kind == "res" && tile->TileType != EnumTileType::Resource) return nullptr;
    if (kind == "monster" && tile->TileType != EnumTileType::FieldMonster) return nullptr;
    return tile;
}

Routine PointAtSearchedTile(GuideStepProperty& step, Ptr<const Guide_Entity_Param_Line> row) {
    while (!SearchedTile(row->Entity_Type)) co_await Wait::Seconds{1};
    // SearchedTile has just returned a tile, so the world map exists, and nothing is awaited in
    // between.
    WorldMapSystem& world = *Systems().WorldMap();
    const auto render =
        world.TileController().TileRenderManager->GetRenderByModel(SearchedTile(row->Entity_Type)->LocationId);
    if (render) {
        // The position is read at the click, so a newer search result replaces the one pointed at.
        const auto click = [&tiles = world.TileOperationController()] {
            tiles.ProcessTileClick(tiles.CurrentMonsterSearchResult);
        };
        GuideView::Open()->ShowFinger(render->Root->Target(), EnumGuideType::Entity,
                                      ClickAndGoOn(step, {&world, click}), {row->Ui_Offsetx, row->Ui_Offsety});
    } else {  // the tile isn't in view any more
        co_await Wait::Seconds{1};
        Systems().Guide()->GuideExecutive.StopCurrentSection(/*closeInterruptView=*/true);
    }
    co_await UntilTheStepEnds();
}

Routine EntityStepProcess(GuideStepProperty& step) {
    const auto row = ParametersOf<Guide_Entity_Param>(step);
    if (!row) co_return;
    if (row->Entity_Name.empty() && row->Entity_Type.empty())
        co_return Log::Error("Guide Entity Name should not be null. ID:{0}", row->Id);

    SceneObjectContext& scenes = Scenes();
    while (scenes.CurrentSceneType() == SceneType::Login || scenes.LayerManager.InSwitching()) co_await Wait::Frame();
    GuideProvider::ShowEmptyMask();
    const SceneType scene = scenes.CurrentSceneType();
    // Both pointing routines finish in UntilTheStepEnds and don't return by themselves. The last
    // wait is therefore reached just in scenes that neither condition covers, where the step ends
    // after one frame.
    if (scene == SceneType::BigMap) co_await PointAtSearchedTile(step, row);
    if (scene == SceneType::Home || scene == SceneType::RTSZone || scene == SceneType::RTSBattle)
        co_await PointIntoScene(step, row, scene);
    co_await Wait::Frame();
}

}  // namespace

Routine StepProcess(Guide_Type_Enum kind, GuideStepProperty& step) {
    switch (kind) {
        case Guide_Type_Enum::Lag: return LagStepProcess(step);
        case Guide_Type_Enum::View: return ViewStepProcess(step);
        case Guide_Type_Enum::Entity: return EntityStepProcess(step);
        case Guide_Type_Enum::Layer: return LayerStepProcess();
        case Guide_Type_Enum::Plot: return PlotStepProcess(step);
        case Guide_Type_Enum::Custom_Event: return CustomEventStepProcess(step);
        default: return {};
    }
}

// Has no exit of its own: the routine is stopped at one of these waits. Returning from here would
// end the step while the hand is still waiting for its click.
Routine UntilTheStepEnds() {
    for (;;) co_await Wait::Seconds{1};
}

Ptr<CameraEntity> GuidedCamera() {
    Ptr<CameraLayer> cameras = LayerFinderProperty<CameraLayer>::TryFindLayer();
    return cameras ? cameras->CurrentCamera() : nullptr;
}
