#include "worldmap/core/WorldMapSystem.h"

#include "app/SystemDebugReport.h"
#include "app/localization/Lang.h"
#include "engine/text/Format.h"
#include "login/SessionSystem.h"
#include "ui/core/UIManager.h"
#include "worldmap/core/WorldMapDataController.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/kingdom/WorldMapCrossServerController.h"
#include "worldmap/kingdom/WorldMapThroneController.h"
#include "worldmap/marches/WorldMapEnemyController.h"
#include "worldmap/marches/WorldMapMarchController.h"
#include "worldmap/scene/BigMapLayer.h"
#include "worldmap/tools/WorldMapSearchMonsterController.h"

namespace {
constexpr int32_t firstLevelWithWorld = 4;
}

WorldMapSystem::WorldMapSystem(KelSystemManager& manager) : KelBaseSystem(manager) {
    dataRef = AddController<WorldMapDataRefController>(this);
    dataController = AddController<WorldMapDataController>(this);
    marchController = AddController<WorldMapMarchController>(this);
    navigateController = AddController<WorldMapNavigateController>(this);
    crossServerController = AddController<WorldMapCrossServerController>(this);
    enemyController = Make<WorldMapEnemyController>();
    searchMonsterController = Make<WorldMapSearchMonsterController>();
    throneController = AddController<WorldMapThroneController>(this);
}

bool WorldMapSystem::OnInitialize(const SFSObject* data) {
    return IsInitialized() || (data && dataController->ParsePushInit(*data));
}

void WorldMapSystem::UpadteCriticalData(const SFSObject* data) {
    if (data) dataController->ParsePushInit(*data);
}

void WorldMapSystem::OnSendToBack() { TargetLayer = nullptr; }

void WorldMapSystem::OnQueryDebugReport(SystemDebugReport& report) {
    report.Add("LookAt", std::to_string(navigateController->CurrentLookAtBattleFieldId));
    report.Add("LastEnterWorldRequestTime", Format("{0:f2}", dataController->LastEnterWorldRequestTime));
    report.Add("LastEnterWorldResponseTime", Format("{0:f2}", dataController->LastEnterWorldResponseTime));
}

void WorldMapSystem::EnterWorldWithCheck(int32_t battleFieldId, int32_t logicX, int32_t logicY, bool autoClick,
                                         Callback<> callback) {
    if (!dataRef->IsSelfPassGoToWorldMapLimit()) {
        UIManager::CreateToast(Format(Lang::GetString("qn_unlock_text9"), firstLevelWithWorld));
        return;
    }
    navigateController->EnterLogicPosition = {logicX, logicY};
    navigateController->NavigateToLogicPosition(battleFieldId, logicX, logicY, autoClick, std::move(callback));
}

void WorldMapSystem::EnterWorldWithCheck(int32_t logicX, int32_t logicY, bool autoClick, Callback<> callback) {
    EnterWorldWithCheck(dataRef->CurrentUserSession()->CurrentServerId, logicX, logicY, autoClick, std::move(callback));
}

void WorldMapSystem::EnterWorldWithCheck(bool autoClick, Callback<> callback) {
    const RapidVector2Int home = GetHomePosition();
    EnterWorldWithCheck(home.x, home.y, autoClick, std::move(callback));
}

RapidVector2Int WorldMapSystem::GetHomePosition() {
    return WorldMapSpec::LocationIdToLogicPosition(dataRef->SelfLocationId());
}

int32_t WorldMapSystem::GetHomeServerId() { return dataRef->CurrentUserSession()->SelfServerId; }
