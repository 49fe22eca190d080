#pragma once
// The world map: its controllers, and the functions that open it. To show a place there, call
//
//   Systems().WorldMap()->EnterWorldWithCheck(x, y, true);       true: also taps it, if the map shows that kingdom

#include "app/KelSystemManager.h"
#include "engine/core/Callback.h"
#include "engine/math/RapidVector2Int.h"

// They are loaded, brought to the front and sent to the back in this order.
//     class                                           getter
// clang-format off
#define WORLD_MAP_CONTROLLERS(CONTROLLER)                                               \
    CONTROLLER(WorldMapCityToggles, CityToggles)                                        \
    CONTROLLER(WorldMapDataRefController, DataRef)                                      \
    CONTROLLER(WorldMapTileController, TileController)                                  \
    CONTROLLER(WorldMapDataController, DataController)                                  \
    CONTROLLER(WorldMapTileOperationController, TileOperationController)                \
    CONTROLLER(WorldMapTileDetailInfoController, TileDetailInfoController)              \
    CONTROLLER(WorldMapPlayerController, PlayerController)                              \
    CONTROLLER(WorldMapMarchController, MarchController)                                \
    CONTROLLER(WorldMapFavoriteController, FavoriteController)                          \
    CONTROLLER(WorldMapServerListController, ServerListController)                      \
    CONTROLLER(WorldMapEnemyController, EnemyController)                                \
    CONTROLLER(WorldMapMoveCityController, MoveCityController)                          \
    CONTROLLER(WorldMapPlaceAllianceWeaponController, PlaceAllianceWeaponController)    \
    CONTROLLER(WorldMapPlaceAllianceAreaController, PlaceAllianceAreaController)        \
    CONTROLLER(WorldMapPlaceAllianceAreaResController, PlaceAllianceAreaResController)  \
    CONTROLLER(WorldMapPlaceAllianceBossController, PlaceAllianceBossController)        \
    CONTROLLER(WorldMapSummonsMonsterController, SummonsMonsterController)              \
    CONTROLLER(WorldMapNewYearWishController, NewYearWishController)                    \
    CONTROLLER(WorldMapNewYearActiveController, NewYearActiveController)                \
    CONTROLLER(WorldMapNewYearWishResController, NewYearWishResController)              \
    CONTROLLER(WorldMapMassMarchController, MassMarchController)                        \
    CONTROLLER(WorldMapRefOperator, RefOperator)                                        \
    CONTROLLER(WorldMapTileOverrideController, TileOverrideController)                  \
    CONTROLLER(WorldMapAllianceWeaponInfluenceController, AllianceWeaponInfluence)      \
    CONTROLLER(WorldMapAllianceAreaInfluenceController, AllianceAreaInfluence)          \
    CONTROLLER(WorldMapWeatherController, WeatherController)                            \
    CONTROLLER(WorldMapThroneController, ThroneController)                              \
    CONTROLLER(WorldMapAllianceWarViewController, AllianceWarViewController)            \
    CONTROLLER(WorldMapNavigateController, NavigateController)                          \
    CONTROLLER(WorldMapSearchMonsterController, SearchMonsterController)                \
    CONTROLLER(WorldMapFindTargetController, FindTargetController)                      \
    CONTROLLER(WorldMapCrossServerController, CrossServerController)                    \
    CONTROLLER(WorldMapAirAttackController, AirAttackController)                        \
    CONTROLLER(WorldMapCrashController, CrashController)                                \
    CONTROLLER(WorldMapMarkLineController, MarkLineController)                          \
    CONTROLLER(WorldMapGuideController, GuideController)                                \
    CONTROLLER(WorldMapEntityRenderController, EntityRenderController)                  \
    CONTROLLER(WorldMapAllianceArenaController, AllianceArenaController)                \
    CONTROLLER(WorldMapCrossArenaController, CrossArenaController)                      \
    CONTROLLER(WorldMapSinglePVPCloudController, SinglePVPCloudController)              \
    CONTROLLER(WorldMapRenderCacheManager, RenderCacheManager)
// clang-format on

#define DECLARE_CONTROLLER(Class, Getter) class Class;
WORLD_MAP_CONTROLLERS(DECLARE_CONTROLLER)
#undef DECLARE_CONTROLLER

class BaseTileModel;
class BigMapLayer;
class CityTileModel;
class Command;
class MarchQueueEntry;
class SFSArray;
class TileModelManager;
class UIActionBarBaseView;
enum class EnumMarchMethodType : int32_t;

class WorldMapSystem : public KelBaseSystem {
#define HOLD_CONTROLLER(Class, Getter) Ref<Class> m##Getter;
    WORLD_MAP_CONTROLLERS(HOLD_CONTROLLER)
#undef HOLD_CONTROLLER

public:
    explicit WorldMapSystem(KelSystemManager& manager);

#define GET_CONTROLLER(Class, Getter) \
    Class& Getter() { return *m##Getter; }
    WORLD_MAP_CONTROLLERS(GET_CONTROLLER)
#undef GET_CONTROLLER
    TileModelManager& Tiles();  // what stands on the map

    Ref<BigMapLayer> TargetLayer;               // the map's scene while it is shown
    bool IsAboutToDestroy = false;              // the scenes are being destroyed, not just left for another one
    Ref<CityTileModel> LastClickCityTileModel;  // only tests read it

    // Tells a player whose city is too small. The callback runs once the place is shown.
    void EnterWorldWithCheck(int32_t battleFieldId, int32_t logicX, int32_t logicY, bool autoClick = false,
                             Callback<> callback = nullptr);
    void EnterWorldWithCheck(int32_t logicX, int32_t logicY, bool autoClick = false, Callback<> callback = nullptr);
    void EnterWorldWithCheck(bool autoClick = false, Callback<> callback = nullptr);  // at his own city
    // For a request that moves his city: the answer shows him the new place. A late one does so only from the city or
    // the map, as he may be in a battle by then.
    Command& ShowsMovedCity(Command& request);
    RapidVector2Int GetHomePosition();  // where his city stands, also on another server
    int32_t GetHomeServerId();          // his own kingdom, even while his city is elsewhere
    void ClearMapDataForSwitching();    // before another battle field is shown
    void RecordUserClickOnCityTile(Ptr<CityTileModel> model);
    void Log(std::string_view line);  // into the map's own file

    // ---- views (WorldMapViews.cpp) ----
    void ShowHeroMarchView(const Ref<BaseTileModel>& dstTileModel, EnumMarchMethodType marchMethod);
    void ShowResourceMarchView(const Ref<BaseTileModel>& dstTileModel, int32_t leftResource);
    // Chooses troops that join a rally.
    void ShowHeroMarchUnionView(const Ref<BaseTileModel>& tileModel, const std::string& teamID, int32_t maxSoldiers);
    // Chooses troops that reinforce somebody.
    void ShowHeroYuanView(const Ref<BaseTileModel>& tileModel, int32_t maxSoldiers);
    void ShowEditFormationMarchView(int32_t formationIndex);
    void ShowLadderMarchView();
    void ShowPeakBattleMarchView();
    void ShowSinglePVPMarchView();
    void ShowMarchArmyInfoView(const Ref<MarchQueueEntry>& marchQueueEntry);
    void ShowAllianceWarView();
    void ShowMiniMapView();
    void ShowSearchView(Ptr<UIActionBarBaseView> over);
    void ShowBlockView(Callback<> action);  // nothing calls it
    void ShowServerListView();
    void ShowBigThroneStatusView();
    void ShowBigThroneAppointView(const std::string& uid, int64_t location, bool havePosition);
    void ShowCountryChoodsFlagView(const std::string& curFlag);  // nothing calls it

    bool OnInitialize(const SFSObject* data) override;
    void UpadteCriticalData(const SFSObject* data) override;
    void ParseSomeOtherInfo2(const SFSObject& data);  // from the login: the rewards for hunting
    void OnAddPushCommandHandler() override;
    void OnAllSystemsInitialized() override;
    void OnUpdate(float delta) override;
    void OnBringToFront() override;
    void OnSendToBack() override;
    void OnQueryDebugReport(SystemDebugReport& report) override;
};
