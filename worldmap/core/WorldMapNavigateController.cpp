/*
 * Moves the view within the shown battle field, or switches to another one behind a curtain of
 * clouds. A switch runs through a chain of callbacks: input is blocked and the old world left, the
 * clouds close, the new world is requested, and Arrive places the view and opens the clouds. If
 * the request times out, Return enters the old battle field again by the same way. mIsNavigating
 * is set from the start of a switch until Arrive, and turns away other moves meanwhile. A delayed
 * tap runs beside this as a routine, and a newer move stops it.
 */
#include "worldmap/core/WorldMapNavigateController.h"

#include <algorithm>

#include "activities/framework/ActivitySkins.h"
#include "app/KelSystemManager.h"
#include "config/general/KingdomTables.h"
#include "engine/text/Format.h"
#include "foundation/basic/logging/CriticalEvent.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"
#include "player/models/WorldInfoDataProvider.h"
#include "scene/camera/CameraLayer.h"
#include "scene/core/SceneSystem.h"
#include "scene/layers/UIViewLayer.h"
#include "ui/core/UIManager.h"
#include "worldmap/core/WorldMapCommands.h"
#include "worldmap/core/WorldMapDataController.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/core/tiles/WorldMapTileOperationController.h"
#include "worldmap/kingdom/WorldMapServerListController.h"
#include "worldmap/marches/control/WorldMapMarchController.h"
#include "worldmap/scene/BigMapLayer.h"

using CityState = CurPlayerWorldInfo::EnumPlayerWorldMapCityState;

namespace {

constexpr double secondsBeforeTap = 1;

// Which server's map begins where the view has left this one, as a step on the grid of servers; {0, 0}: it hasn't left.
// A step along one axis of the map leads along the other one of the grid.
RapidVector2Int StepToNextServer(int32_t logicX, int32_t logicY) {
    // The view may stray one tile over the edge without leaving: x = -1 stays, x = -2 leaves. At a
    // corner x is checked first, so the step is never diagonal.
    constexpr int32_t tilesBeyondEdge = 2;
    if (logicX <= -tilesBeyondEdge) return {0, 1};
    if (logicX >= WorldMapSpec::Tile_COUNT_X + tilesBeyondEdge) return {0, -1};
    if (logicY <= -tilesBeyondEdge) return {1, 0};
    if (logicY >= WorldMapSpec::Tile_COUNT_Y + tilesBeyondEdge) return {-1, 0};
    return {};
}

}  // namespace

// What the later callbacks of a switch need. They capture it by copy, as the original is a
// temporary that is gone before the clouds have closed. Arrive uses `to` and `callback`, while
// Return uses `fromField` and `from`.
struct WorldMapNavigateController::Journey {
    int32_t fromField;
    RapidVector2Int from, to;
    Callback<> callback;
};

void WorldMapNavigateController::NavigateToLogicPosition(int32_t battleFieldId, int32_t x, int32_t y, bool autoClick,
                                                         Callback<> callback) {
    LoadingEvent::Trace(Format("->Worldmap.{0}:{1}->{2}", mIsNavigating, CurrentLookAtBattleFieldId, battleFieldId));
    if (mIsNavigating) return;
    mParentSystem.MarchController().MarchLineManager.CancelFocusMarch();
    // After a refused change of scene, the id is set, but there is no map.
    if (battleFieldId == CurrentLookAtBattleFieldId && mParentSystem.TargetLayer)
        return NavigateToLogicPosition(x, y, autoClick, std::move(callback));
    // A tap that still waits was meant for the old battle field, and would otherwise hit the same
    // coordinates on the new one.
    mTapping.Stop();
    // The id names the new battle field from here on, before anything has been loaded:
    // EnterOtherBattleField requests the world by it. Return puts the old id back if that fails.
    const int32_t fromField = std::exchange(CurrentLookAtBattleFieldId, battleFieldId);
    if (Ref<BigMapLayer> map = mParentSystem.TargetLayer) {
        // If he returned to a position beyond the edge, he would leave again at once.
        const RapidVector2Int from = map->CurrentViewportCenterLogicPos, last = TileMapBridge::sWorldMax();
        // For example, a view that left at {-2, 500} would come back to {0, 500}.
        GoToOtherBattleField(
            {fromField, {std::clamp(from.x, 0, last.x), std::clamp(from.y, 0, last.y)}, {x, y}, std::move(callback)});
    } else {
        LoadingEvent::Trace("GoOtherBF.TrySwitchScene");
        Systems().Scene()->TrySwitchScene(SceneType::BigMap, std::move(callback));
    }
}

// The callback runs before this returns, and also if there is no map to move. It doesn't wait for
// the tap.
void WorldMapNavigateController::NavigateToLogicPosition(int32_t x, int32_t y, bool autoClick, Callback<> callback) {
    if (mIsNavigating) return;
    mTapping.Stop();  // a place that he has left again isn't tapped any more
    // The handle is kept so that the next move can stop the routine, which leaves at most one tap
    // pending.
    if (autoClick) mTapping = TapAfterAWhile({x, y}).Start(this);
    if (mParentSystem.TargetLayer) mParentSystem.TargetLayer->NavigateToLogicPosition(x, y);
    callback();
}

// A tap is lost if the map must open or change first: so he taps once he is there.
void WorldMapNavigateController::EnterAndTap(int32_t battleFieldId, RapidVector2Int place) {
    const auto tap = [this, place] { NavigateToLogicPosition(place.x, place.y, /*autoClick=*/true, nullptr); };
    // The tap is held back for the callback, and entering itself gets autoClick = false. By the
    // time the callback runs, the map is meant to show that battle field, so the short overload is
    // enough.
    mParentSystem.EnterWorldWithCheck(battleFieldId, place.x, place.y, /*autoClick=*/false, {this, tap});
}

// Each wait lets frames pass in which the map may close or the view may move. So the layer is
// looked up again after every wait, and the tap is dropped without notice if its place can't be
// seen any more.
Routine WorldMapNavigateController::TapAfterAWhile(RapidVector2Int logic) {
    // Before the server has let him in, the ground is empty.
    while (mParentSystem.TargetLayer && !mParentSystem.TargetLayer->IsEnterBigMap) co_await Wait::Frame{};
    co_await Wait::Seconds{secondsBeforeTap};
    while (WorldMapNavigatorBusyIndicatorVisible.Value()) co_await Wait::Frame{};  // a far place has to be told first
    if (!mParentSystem.TargetLayer || BigMapLayer::IsCovered()) co_return;
    if (!mParentSystem.TargetLayer->IsLogicPositionInViewport(logic)) co_return;  // he has moved on meanwhile
    // The tile operation handles the tap first, and the listeners of TileClicked hear of it
    // afterwards.
    mParentSystem.TileOperationController().ProcessTileClick(logic);
    mParentSystem.TargetLayer->TileClicked.Invoke(logic);
}

// Leaves the view where it is during a switch, in a room, within the edges, and where the grid of
// servers has no valid neighbour.
void WorldMapNavigateController::DetectBattleFieldJump(int32_t logicX, int32_t logicY) {
    if (mIsNavigating || mParentSystem.DataRef().CurrentUserSession()->IsInRoom()) return;
    const RapidVector2Int step = StepToNextServer(logicX, logicY);
    if (step == RapidVector2Int()) return;
    Ptr<const ServerposConfigLine> here = ServerposConfig::GetDataById(CurrentLookAtBattleFieldId);
    if (!here) return;
    Ptr<const ServerposConfigLine> there =
        ServerposConfig::GetServerConfigByLocation(here->X + step.x, here->Y + step.y);
    // The position is carried over to the opposite edge. Leaving at x = -2 gives the step {0, 1},
    // so the new x is Tile_COUNT_X - 2 and y stays. Leaving at x = Tile_COUNT_X + 2 gives {0, -1},
    // and the new x is 2.
    if (there && mParentSystem.ServerListController().CheckServerIdValid(there->Id))
        NavigateToLogicPosition(there->Id, logicX + step.y * WorldMapSpec::Tile_COUNT_X,
                                logicY + step.x * WorldMapSpec::Tile_COUNT_Y, /*autoClick=*/false, nullptr);
}

// ---- to another battle field ----

void WorldMapNavigateController::GoToOtherBattleField(const Journey& journey) {
    LoadingEvent::Trace("GoOtherBF.begin");
    // Blocking comes first, so that neither a finger nor another call can move the view while the
    // clouds close.
    BlockNavigating();
    Make<WorldLeaveCommand>()->Send();
    LoadingEvent::Trace("send(world.leave.new)");
    // The new world is requested only when the clouds have closed, so that he doesn't see the old
    // map being cleared.
    UIManager::ShowEnterTransactionCloudAnim({this, [this, journey] { EnterOtherBattleField(journey); }},
                                             ActivitySkinController::GetSceneCloudType());
}

void WorldMapNavigateController::EnterOtherBattleField(const Journey& journey) {
    LoadingEvent::Trace("OnComplete.CloudAnim");
    // He may have left the map while the clouds closed. OnSendToBack has then reset the id that
    // would be requested below.
    if (!mParentSystem.TargetLayer) return;
    EnterLogicPosition = journey.to;
    WorldMapNavigatorBusyIndicatorVisible.SetValue(false);
    LoadingEvent::Trace("RequestEnterWorld");
    // The three callbacks clear the old map's data, arrive at the goal, or go back after a
    // timeout.
    mParentSystem.DataController().RequestEnterWorld(CurrentLookAtBattleFieldId, journey.to,
                                                     {&mParentSystem, &WorldMapSystem::ClearMapDataForSwitching},
                                                     {this, [this, journey] { Arrive(journey.to, journey.callback); }},
                                                     {this, [this, journey] { Return(journey); }});
}

// The server there didn't answer. What was to be done there isn't done here.
void WorldMapNavigateController::Return(const Journey& journey) {
    if (Ptr<CurPlayerWorldInfo> info = mParentSystem.DataRef().CurrentPlayerWorldInfo())
        info->WorldMapCityState = CityState::None;  // he enters by "world.assign", which tells where his city is
    CurrentLookAtBattleFieldId = journey.fromField;
    EnterLogicPosition = journey.from;
    // Serves both as the answer and as the timeout. So even if the old server is silent too, the
    // clouds open and the controls come back, and there is no third attempt. The callback of the
    // journey is left out.
    const Callback<> arrive{this, [this, journey] { Arrive(journey.from, nullptr); }};
    mParentSystem.DataController().RequestEnterWorld(
        journey.fromField, journey.from, {&mParentSystem, &WorldMapSystem::ClearMapDataForSwitching}, arrive, arrive);
}

void WorldMapNavigateController::Arrive(RapidVector2Int position, const Callback<>& callback) {
    Ref<BigMapLayer> map = mParentSystem.TargetLayer;
    if (!map) return;
    mIsNavigating = false;  // while the clouds clear, the view may be sent elsewhere already
    map->NavigateToLogicPosition(position.x, position.y);
    map->UpdateState();
    // The camera stays disabled until the clouds have gone, although calls to navigate are
    // accepted again already. The caller's callback runs last, with the controls free.
    const auto whenShown = [this, callback] {
        UnblockNavigating();
        callback();
    };
    UIManager::PlayExitTransactionAnimWithAutoClose({this, whenShown});
    // Also ends the state None that Return sets for its request.
    if (Ptr<CurPlayerWorldInfo> info = mParentSystem.DataRef().CurrentPlayerWorldInfo())
        info->WorldMapCityState = CityState::Normal;
    WorldMapNavigatorBusyIndicatorVisible.SetValue(false);
}

// ---- the player's finger ----

void WorldMapNavigateController::BlockNavigating() {
    // Drops the gesture under way, which would otherwise go on after the camera has been disabled.
    Scenes().Layer<UIViewLayer>()->Inputfilter().ClearInputState();
    EnableCamera(false);
    mIsNavigating = true;
}

void WorldMapNavigateController::UnblockNavigating() {
    EnableCamera(true);
    mIsNavigating = false;
}

// Does nothing while there is no camera.
void WorldMapNavigateController::EnableCamera(bool enable) {
    Ptr<CameraEntity> camera = Scenes().Layer<CameraLayer>()->CurrentCamera();
    if (!camera || !camera->GetCamera()) return;
    camera->GetCamera()->EnableMoving(enable);
    camera->GetCamera()->EnableFlipping(enable);
}

void WorldMapNavigateController::OnSendToBack() {
    // When the whole system is being destroyed, no leave command is sent.
    if (!mParentSystem.IsAboutToDestroy) Make<WorldLeaveCommand>()->Send();
    mTapping.Stop();
    mIsNavigating = false;
    // As -1 is no server's id, the next call that names a battle field takes the way through the
    // change of scene.
    CurrentLookAtBattleFieldId = -1;
}

bool WorldMapNavigateController::IsLookAtCurrentBattleField() const {
    return CurrentLookAtBattleFieldId == User().CurrentServerId;
}

// The check for > 0 keeps a closed map, with its -1, from counting as another kingdom.
bool WorldMapNavigateController::IsLookingElsewhere() const {
    return CurrentLookAtBattleFieldId > 0 && !IsLookAtCurrentBattleField();
}

bool WorldMapNavigateController::IsLookAtHomeBattleField() const {
    return CurrentLookAtBattleFieldId == mParentSystem.GetHomeServerId();
}

// His own server is accepted without asking the list of servers.
bool WorldMapNavigateController::CheckPosValid(int32_t serverId) const {
    return serverId == Me().ServerId || mParentSystem.ServerListController().CheckServerIdValid(serverId);
}
