/*
 * Creates the world map's controllers from one macro list and passes the events of the system's
 * life on to them: initial data goes to the data controller, frame time to the tile controller.
 * The ways to open a place here all end in the longest EnterWorldWithCheck, which tests the
 * player's progress and his room before the navigate controller takes over. The shorter overloads
 * only fill in the current server or the position of his city. TargetLayer marks that the map is
 * shown: going to the back clears it, and OnAllSystemsInitialized reads it to enter the map again.
 */
#include "worldmap/core/WorldMapSystem.h"

#include "app/SystemDebugReport.h"
#include "engine/text/Format.h"
#include "engine/time/Timer.h"
#include "foundation/basic/logging/FileStreamLogger.h"
#include "login/session/SessionSystem.h"
#include "net/Command.h"
#include "net/NetSystem.h"
#include "scene/core/SceneSystem.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"
#include "worldmap/arena/WorldMapAllianceArenaController.h"
#include "worldmap/core/SmallControllers.h"
#include "worldmap/core/WorldMapDataController.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/core/tiles/TileModelManager.h"
#include "worldmap/core/tiles/TileModels.h"
#include "worldmap/core/tiles/WorldMapTileDetailInfoController.h"
#include "worldmap/core/tiles/WorldMapTileOperationController.h"
#include "worldmap/kingdom/WorldMapCrossArenaController.h"
#include "worldmap/kingdom/WorldMapCrossServerController.h"
#include "worldmap/kingdom/WorldMapServerListController.h"
#include "worldmap/kingdom/throne/WorldMapThroneController.h"
#include "worldmap/march_views/wars/WorldMapAllianceWarViewController.h"
#include "worldmap/march_views/watchtower/WorldMapEnemyController.h"
#include "worldmap/marches/control/WorldMapAirAttackController.h"
#include "worldmap/marches/control/WorldMapMarchController.h"
#include "worldmap/marches/control/WorldMapMarkLineController.h"
#include "worldmap/marches/control/WorldMapMassMarchController.h"
#include "worldmap/scene/BigMapLayer.h"
#include "worldmap/seasonal/PlaceNewYearControllers.h"
#include "worldmap/singlepvp/SinglePVPClouds.h"
#include "worldmap/territory/PlaceControllers.h"
#include "worldmap/territory/influence/WorldMapAllianceAreaInfluenceController.h"
#include "worldmap/territory/influence/WorldMapAllianceWeaponInfluenceController.h"
#include "worldmap/tiles/TileRenderManager.h"
#include "worldmap/tiles/WorldMapEntityRenderController.h"
#include "worldmap/tiles/WorldMapRenderCacheManager.h"
#include "worldmap/tiles/WorldMapTileController.h"
#include "worldmap/tiles/WorldMapTileOverrideController.h"
#include "worldmap/tools/WorldMapCrashController.h"
#include "worldmap/tools/WorldMapMoveCityController.h"
#include "worldmap/tools/WorldMapSummonsMonsterController.h"
#include "worldmap/tools/favorites/WorldMapFavoriteController.h"
#include "worldmap/tools/search/WorldMapFindTargetController.h"
#include "worldmap/tools/search/WorldMapSearchMonsterController.h"
#include "worldmap/weather/WorldMapWeatherController.h"

namespace {
constexpr double secondsBeforePlacing = 1;  // the camera arrives first: the preview appears in the middle of its view
}

// The list in the header also makes the fields and getters, so a new entry there is created here
// without another edit. A getter dereferences its field, so a controller mustn't be asked for
// before its own line has run.
WorldMapSystem::WorldMapSystem(KelSystemManager& manager) : KelBaseSystem(manager) {
#define ADD_CONTROLLER(Class, Getter) m##Getter = AddController<Class>(this);
    WORLD_MAP_CONTROLLERS(ADD_CONTROLLER)
#undef ADD_CONTROLLER
}

// The pointer isn't tested, so the tile controller must have its manager by the time of the call.
TileModelManager& WorldMapSystem::Tiles() {
    return *mTileController->TileModelManager;
}

// ---- its life ----

// Runs after a short loss of the line, too: no push has told what his marches and enemies did meanwhile.
bool WorldMapSystem::OnInitialize(const SFSObject* data) {
    // If the data is missing or can't be parsed, a system that is initialized already still
    // reports success, and one that isn't reports failure.
    return (data && mDataController->ParsePushInit(*data)) || IsInitialized();
}

// The same parsing as in OnInitialize, but its result is dropped, and null changes nothing.
void WorldMapSystem::UpadteCriticalData(const SFSObject* data) {
    if (data) mDataController->ParsePushInit(*data);
}

void WorldMapSystem::ParseSomeOtherInfo2(const SFSObject& data) { mSearchMonsterController->ParseSomeOtherInfo2(data); }

void WorldMapSystem::OnAddPushCommandHandler() {
    mDataController->AddPushCommandHandler();
    User()
        .Tomorrow.ObserveChange()
        .Subscribe({mSearchMonsterController, &WorldMapSearchMonsterController::BeginDay})
        .AddTo(Disposables());
}

void WorldMapSystem::OnAllSystemsInitialized() {
    mCrashController->CheckAndShowCrashView();
    Manager().Net()->GetPendingActionMgr().PendingActionInQueue(
        {mServerListController, &WorldMapServerListController::SendGetServerListCommand}, /*delayTimeAfterLogin=*/1);
    // The line has come back while he looks at the map. The server doesn't know that he does.
    if (TargetLayer && TargetLayer->IsEnterBigMap) mDataController->EnterAgain();
}

void WorldMapSystem::OnUpdate(float delta) { mTileController->Update(delta); }

// Continues with objects that he chose to place while the map wasn't shown.
void WorldMapSystem::OnBringToFront() {
    // Several of them may be placing at once; each then gets its own timer. Whether one is placing
    // is tested now, not when its second is over.
    const Ref<WorldMapPlacingController> placers[] = {mPlaceAllianceBossController, mPlaceAllianceWeaponController,
                                                      mPlaceAllianceAreaController, mPlaceAllianceAreaResController,
                                                      mSummonsMonsterController,    mNewYearWishController,
                                                      mNewYearActiveController,     mNewYearWishResController};
    for (const auto& placer : placers)
        if (placer->IsPlacing())
            Timer::After(secondsBeforePlacing, {placer, &WorldMapPlacingController::PlaceOnArrival})
                .AddTo(Disposables());
}

// Without this, a later reconnection would take the map for shown and enter it again.
void WorldMapSystem::OnSendToBack() { TargetLayer = nullptr; }

void WorldMapSystem::ClearMapDataForSwitching() {
    ISystemController* const ofOneField[] = {
        &TileController(),     &TileOverrideController(), &AllianceWeaponInfluence(),
        &ThroneController(),   &EntityRenderController(), &MarchController(),
        &MarkLineController(), &AllianceAreaInfluence(),  &WeatherController()};
    // Each controller goes through leaving and entering the map before the next one starts. The
    // order is that of the array, not of the header's list, so while one comes to the front, those
    // after it still hold the state of the old field.
    for (ISystemController* controller : ofOneField) {
        controller->SendToBack();
        controller->BringToFront();
    }
}

// WorldMapSpec::DataLogEnabled isn't tested here; that is up to the caller.
void WorldMapSystem::Log(std::string_view line) {
    FileStreamLogger::Instance().LogLine(LoggerCategory::WorldMapTileData, line);
}

void WorldMapSystem::OnQueryDebugReport(SystemDebugReport& report) {
    report.Add("LookAt", std::to_string(mNavigateController->CurrentLookAtBattleFieldId));
    report.Add("LastEnterWorldRequestTime", Format("{0:f2}", mDataController->LastEnterWorldRequestTime));
    report.Add("LastEnterWorldResponseTime", Format("{0:f2}", mDataController->LastEnterWorldResponseTime));
    report.Add("ModelCache", std::to_string(Tiles().Count()));
    // There may be no render manager, and then the report goes on without its lines.
    if (Ptr<TileRenderManager> renders = mTileController->TileRenderManager) renders->Report(report);
    // With 2 entries in MyRunningMarches and 15 in RunningMarches this reads 2/15(M/A).
    report.Add("MarchCount", Format("{0}/{1}(M/A)", mMarchController->MyRunningMarches.Count(),
                                    mMarchController->RunningMarches.Count()));
}

// ---- coming to a place ----

void WorldMapSystem::EnterWorldWithCheck(int32_t battleFieldId, int32_t logicX, int32_t logicY, bool autoClick,
                                         Callback<> callback) {
    // A refusal, here or below, ends the call without running the callback, so a caller can't rely
    // on it for cleaning up.
    if (!mDataRef->IsSelfPassGoToWorldMapLimit()) {
        // "The world map opens at Command Centre level {0}."
        ToastOf("qn_unlock_text9", WorldMapDataRefController::FirstLevelWithWorld);
        return;
    }
    // From an event's battlefield he sees nothing but its own map, which may be small. His city is always on it, even
    // if the size is still that of the map that was shown last.
    const UserSession& user = *mDataRef->CurrentUserSession();
    const RapidVector2Int place{logicX, logicY};
    const bool isBeyond = !WorldMapSpec::IsTileInMap(place) && place != GetHomePosition();
    // Outside a room neither condition counts, and even a place beyond the map goes on to the
    // navigate controller. In a room whose CurrentServerId is 12, a request for 13 is refused, and
    // so is one for 12 at a place beyond the map that isn't his city.
    if (user.IsInRoom() && (battleFieldId != user.CurrentServerId || isBeyond))
        return ToastOf("E17003");  // "This works only in your own kingdom."
    // Set first, so that it already holds the new place while the navigation runs.
    mNavigateController->EnterLogicPosition = {logicX, logicY};
    mNavigateController->NavigateToLogicPosition(battleFieldId, logicX, logicY, autoClick, std::move(callback));
}

// The third argument has to be a bool. An int there, as in (5, 7, 1), matches the overload above
// better and means battle field 5, place 7:1. The server filled in is the one where he is now,
// which needn't be that of GetHomeServerId.
void WorldMapSystem::EnterWorldWithCheck(int32_t logicX, int32_t logicY, bool autoClick, Callback<> callback) {
    EnterWorldWithCheck(mDataRef->CurrentUserSession()->CurrentServerId, logicX, logicY, autoClick,
                        std::move(callback));
}

void WorldMapSystem::EnterWorldWithCheck(bool autoClick, Callback<> callback) {
    const RapidVector2Int home = GetHomePosition();
    EnterWorldWithCheck(home.x, home.y, autoClick, std::move(callback));
}

Command& WorldMapSystem::ShowsMovedCity(Command& request) {
    // The old place is captured when this function is called, so call it before the answer can
    // arrive; afterwards both places would be equal and nothing would be shown. The return to the
    // main UI follows even if EnterWorldWithCheck refuses.
    const auto show = [this, from = mDataRef->SelfLocationId()] {
        if (mDataRef->SelfLocationId() == from) return;  // the reply names no new place
        EnterWorldWithCheck();
        UIManager::BackToUIMain();
    };
    // Holds its own copy of `show`, as both outlive this function. The scene is read when the
    // answer arrives, not when the request is made.
    const auto showIfNear = [show] {
        const SceneType scene = Scenes().CurrentSceneType();
        if (scene == SceneType::Home || scene == SceneType::BigMap) show();
    };
    return request.LeadsTo({this, show}, {this, showIfNear});
}

// The low 12 bits are x and the next 12 are y: 2458200 is 600 * 4096 + 600 and gives 600:600.
// Higher bits are dropped, so the result doesn't tell which room or server it belongs to.
RapidVector2Int WorldMapSystem::GetHomePosition() {
    return WorldMapSpec::LocationIdToLogicPosition(mDataRef->SelfLocationId());
}

int32_t WorldMapSystem::GetHomeServerId() { return mDataRef->CurrentUserSession()->SelfServerId; }

void WorldMapSystem::RecordUserClickOnCityTile(Ptr<CityTileModel> model) { LastClickCityTileModel = model; }
