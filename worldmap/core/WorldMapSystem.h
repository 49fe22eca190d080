#pragma once
// The world map: who comes to it, and where he looks. Everyone who wants to show a place there asks
//
//   Systems().WorldMap()->EnterWorldWithCheck(x, y, true);       the last one taps the tile, too

#include "activities/awaited/ForTheScenes.h"
#include "app/KelSystemManager.h"
#include "engine/core/Callback.h"
#include "engine/core/Unbuilt.h"
#include "engine/math/RapidVector2Int.h"
#include "worldmap/marches/MarchLineManager.h"
#include "worldmap/territory/WorldMapAllianceAreaInfluenceController.h"
#include "worldmap/tiles/WorldMapTileController.h"
#include "worldmap/weather/WorldMapWeatherController.h"

class BigMapLayer;
class WorldMapCrossServerController;
class WorldMapDataController;
class WorldMapDataRefController;
class WorldMapMarchController;
class WorldMapNavigateController;
class WorldMapEnemyController;
class WorldMapSearchMonsterController;
class WorldMapThroneController;

class WorldMapSystem : public KelBaseSystem {
public:
    explicit WorldMapSystem(KelSystemManager& manager);

    WorldMapDataRefController& DataRef() { return *dataRef; }
    WorldMapDataController& DataController() { return *dataController; }
    WorldMapMarchController& MarchController() { return *marchController; }
    WorldMapNavigateController& NavigateController() { return *navigateController; }
    WorldMapCrossServerController& CrossServerController() { return *crossServerController; }
    WorldMapEnemyController& EnemyController() { return *enemyController; }
    WorldMapSearchMonsterController& SearchMonsterController() { return *searchMonsterController; }
    WorldMapThroneController& ThroneController() { return *throneController; }

    WorldMapTileController TileController;
    WorldMapTileOperationController TileOperationController;
    WorldMapAllianceAreaInfluenceController AllianceAreaInfluence;
    WorldMapWeatherController WeatherController;
    WorldMapSinglePVPCloudController SinglePVPCloudController;
    ::MarchLineManager MarchLineManager;

    Ref<BigMapLayer> TargetLayer;   // the map's scene while it is shown
    bool IsAboutToDestroy = false;  // the scenes are taken down, rather than left for another one

    // A player whose city is too small is told so. The callback runs once the place is seen.
    void EnterWorldWithCheck(int32_t battleFieldId, int32_t logicX, int32_t logicY, bool autoClick = false,
                             Callback<> callback = nullptr);
    void EnterWorldWithCheck(int32_t logicX, int32_t logicY, bool autoClick = false, Callback<> callback = nullptr);
    void EnterWorldWithCheck(bool autoClick = false, Callback<> callback = nullptr);  // at his own city
    void ShowSearchView(Ptr<class UIActionBarBaseView> over) { Unbuilt(); }
    void ShowBigThroneStatusView() { Unbuilt(); }
    void ShowMarchArmyInfoView(const std::string& marchUuid) { Unbuilt(); }
    void ShowAllianceWarView() { Unbuilt(); }

    RapidVector2Int GetHomePosition();
    int32_t GetHomeServerId();

    bool OnInitialize(const SFSObject* data) override;
    void UpadteCriticalData(const SFSObject* data) override;
    void OnSendToBack() override;
    void OnQueryDebugReport(SystemDebugReport& report) override;

private:
    Ref<WorldMapDataRefController> dataRef;
    Ref<WorldMapDataController> dataController;
    Ref<WorldMapMarchController> marchController;
    Ref<WorldMapNavigateController> navigateController;
    Ref<WorldMapCrossServerController> crossServerController;
    Ref<WorldMapEnemyController> enemyController;
    Ref<WorldMapSearchMonsterController> searchMonsterController;
    Ref<WorldMapThroneController> throneController;
};
