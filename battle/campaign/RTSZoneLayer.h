#pragma once
// The scene of the campaign's map, and what the server says of it. The player comes and goes; the data stay with the layer,
// and pushes change them in every scene. Other scenes ask by RTSZone.h.

#include "battle/flow/map/RTSZoneProvider.h"
#include "scene/core/SceneEntity.h"
#include "scene/core/StandaloneSceneLayer.h"

class ClimbTowerGetInfoParser;
class ClimbTowerMap;
class ParticleContainer;
// ---- ClimbTowerRooms.h, GameLevelContainers.h, RTSBoxContainers.h ----
class ClimbTowerRoomDataContainer;
class GameLevelDataContainer;
class RTSBossGameLevelsContainer;
class RTSRefreshContainer;
class RTSBoxContainer;
class RTSChestContainer;
class RTSHandlePushContainer;
class RTSResGameLevelsContainer;
class UIItem;
enum class EnumRTSClimbAttack_Type;
enum class EnumRTSGameType;
enum class EnumRTSJumperType;
// ---- battle/modes ----
class RTSActivityBossContainer;
class RTSEnemyBattleContainer;
class RTSGVEGameLevelsContainer;
class RTSHardStrikeBackContainer;
class RTSStrikeBackContainer;

class RTSZoneLayer : public StandaloneSceneLayer<BindingPropertyEntity>, public ISupersetInterface {
public:
    static constexpr float MAXCAMERAFOV = 60;  // with which the camera looks at a place of the map

    explicit RTSZoneLayer(SceneObjectContext& context);
    ~RTSZoneLayer() override;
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
    Ref<UIItem> SingleBubble;             // the one that may be open
    ReactiveProperty<Vector3> MapHandle;  // where the ground was touched last
    bool InitMapView = false;             // the map stands
    bool HasLocateZoneMap = false;        // the camera was brought to where he has come, in this visit
    EnumRTSJumperType JumperType{};       // where the next visit begins
    bool IsJumpeInActivity = false;       // he came by a quest's jump; read by nobody

    void SendClimbTowerGetInfo();  // after the login, for the city's bubbles
    void RefreshAllView();         // asks the server for everything, and closes the bubble
    void CloseBubble();
    // Asks for the defenders of one of its places; the answer leads to the troops, or to see them.
    void StartAttack(EnumRTSClimbAttack_Type mode, int32_t id, int32_t pos, EnumRTSGameType type,
                     Callback<> onAnswered = nullptr);
    void MoveZoneCamera();  // the camera stands: builds the map
    void Locate();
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

    Ref<ClimbTowerGetInfoParser> ClimbTowerGetInfo;
    BindSetProperty sCombineProperty;
};
