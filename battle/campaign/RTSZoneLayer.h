#pragma once
// The scene of the campaign's map, and its data from the server. The layer keeps the data when the player leaves, and
// pushes change them in every scene. Other scenes use RTSZone.h.

#include "battle/flow/map/RTSZoneProvider.h"
#include "scene/core/SceneEntity.h"
#include "scene/core/StandaloneSceneLayer.h"

class ClimbTowerGetInfoParser;
class ClimbTowerMap;
class ParticleContainer;
class RTSHandlePushContainer;
class RTSResGameLevelsContainer;
class UIItem;
enum class EnumRTSClimbAttack_Type;
enum class EnumRTSGameType;
enum class EnumRTSJumperType;
// ---- ClimbTowerRooms.h, GameLevelContainers.h, RTSBoxContainers.h ----
class ClimbTowerRoomDataContainer;
class GameLevelDataContainer;
class RTSBossGameLevelsContainer;
class RTSRefreshContainer;
class RTSBoxContainer;
class RTSChestContainer;
// ---- battle/modes ----
class RTSActivityBossContainer;
class RTSEnemyBattleContainer;
class RTSGVEGameLevelsContainer;
class RTSHardStrikeBackContainer;
class RTSStrikeBackContainer;

class RTSZoneLayer : public StandaloneSceneLayer<BindingPropertyEntity>, public ISupersetInterface {
public:
    static constexpr float MAXCAMERAFOV = 60;  // the camera's field of view when it shows a place of the map

    explicit RTSZoneLayer(SceneObjectContext& context);
    void OnMade() override;

    static Ptr<RTSZoneLayer> Find();  // none before the login

    // ---- what it keeps ----
    Ref<ClimbTowerRoomDataContainer> RoomContainer;
    Ref<GameLevelDataContainer> GameLevelsContainer;
    Ref<RTSBoxContainer> BoxContainer;
    Ref<RTSChestContainer> ChestContainer;
    Ref<RTSRefreshContainer> RefreshGameLevelsContainer;
    Ref<RTSResGameLevelsContainer> ResGameLevelsContainer;
    Ref<RTSGVEGameLevelsContainer> GVEGameLevelsContainer;
    Ref<RTSBossGameLevelsContainer> BossGameLevelsContainer;
    Ref<RTSStrikeBackContainer> StrikeBackContainer;
    Ref<RTSHardStrikeBackContainer> HardStrikeBackContainer;
    Ref<RTSEnemyBattleContainer> EnemyBattleContainer;
    Ref<RTSActivityBossContainer> ActivityBossContainer;
    Ref<RTSZoneProvider> Provider;
    Ref<RTSHandlePushContainer> HandlePush;

    // ---- the map ----
    Ref<ParticleContainer> Particles;
    Ref<ClimbTowerMap> Map;
    Ref<UIItem> SingleBubble;             // the open bubble, if any
    ReactiveProperty<Vector3> MapHandle;  // where the ground was touched last
    bool InitMapView = false;             // the map is built
    bool HasLocateZoneMap = false;        // the camera has moved to its start position in this visit
    EnumRTSJumperType JumperType{};       // where the camera goes at the next visit
    bool IsJumpeInActivity = false;       // he used a quest's jump; unused

    void SendClimbTowerGetInfo();  // after the login, for the city's bubbles
    void RefreshAllView();         // requests all data again, and closes the bubble
    void CloseBubble();
    // Requests the defenders of a place; the reply opens the selection of troops, or shows the defenders.
    void StartAttack(EnumRTSClimbAttack_Type mode, int32_t id, int32_t pos, EnumRTSGameType type,
                     Callback<> onAnswered = nullptr);
    void MoveZoneCamera();              // called when the camera is ready: builds the map
    void Locate();                      // once in each visit: moves the camera to where he goes on
    std::string GetHistoryLog() const;  // for developers

    void AfterLogin(SceneType type) override;
    void ListenToTouch(SingleTouchInputHandlerProperty& press) override;
    Routine OnPreEnter(SceneType from, SceneType to) override;
    Routine OnEntering(SceneType from, SceneType to) override;
    Routine OnPostEnter(SceneType from, SceneType to) override;
    Routine OnExiting(SceneType to) override;
    void OnLeave() override;

private:
    void OnTouched(const std::optional<Vector3>& ground);
    void HandleEnterRTSView();
    void ClearContainer();

    Ref<ClimbTowerGetInfoParser> mInfoRequest;
    BindSetProperty mContainers;
};
