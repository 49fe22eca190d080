#pragma once
// The campaign's map: the objects at its places, the lines between its levels, and the camera's position. It is built
// when the scene's camera is ready and destroyed when the scene is left; meanwhile messages refresh parts of it.

#include "battle/campaign/map/RTSZoneNodeEntity.h"

class BossGameLevelEntity;
class ChestEntity;
class GVEGameLevelEntity;
class GameLevelEntity;
class RTSBattleRecordModel;
class ResGameLevelEntity;
class UnLockTouchViewEntity;

class ClimbTowerMap : public Counted {
public:
    explicit ClimbTowerMap(RTSZoneLayer& zone) : mZoneLayer(zone) {}

    bool TryCreateRender();  // false: it exists already, or its assets are missing
    void DestroyRender();
    bool IsLoaded() const { return bool(mPlaces); }
    void RefreshNodes(int32_t viewTypes);  // EnumRTSZoneViewType. Does nothing while the map isn't built
    void RefreshResEntity(int32_t pos);
    EnumClimbRoom GetCurrentRoomByCamera() const;

    // Moves the camera to a place. `click` also taps it, if that is the next level to fight.
    void Locate(EnumRTSJumperType type, bool click);
    void LocateFirstLevel();
    void OpenResReportBubble(const RTSBattleRecordModel& record);

    Ref<Node> GveLockPoint;

    // ---- while the areas and levels are refreshed, in their order; 0: none so far ----
    int32_t PromptUnlockAreaIndex = 0;    // the closed area that offers to be opened, beside the boss's
    int32_t UnlockAreaProgressIndex = 0;  // the last open area
    int32_t MainlineProgressIndex = 0;    // the last level that he has won: the next one can be fought

private:
    bool LoadPlaces();
    void CreateObjects();
    template <class ENTITY>
    void CreateEntities(const char* places, int32_t count, RefList<ENTITY>& entities);
    template <class ENTITY>
    Ref<ENTITY> CreateEntity(const char* place);
    Ptr<Node> FindPlace(const std::string& name) const;

    void OpenFog();
    bool IsAreaOpen(int32_t areaId) const;
    int32_t LightRooms();
    bool TakePrompt(int32_t areaId);  // whether the area has the sign that offers to open it
    void RefreshAreas();
    void RefreshLevels();
    void RefreshLines();
    void PlayUnlockSound(int32_t times);
    void LocateNormalLevel(bool click);
    Ptr<GameLevelEntity> NormalLevel() const;

    RTSZoneLayer& mZoneLayer;
    Ref<AssetBundleRenderProperty> mLoader;
    Ref<Node> mPlaces;  // the loaded map: a node for each place where something can stand
    DisposableGroup mUpdateDisposable;
    SerialDisposable mBirths, mSounds;

    RefList<Node> mLines;       // from the first level to the second ...
    RefList<Node> mRoomLights;  // the lights of open rooms
    RefList<UnLockTouchViewEntity> mAreas;
    RefList<GameLevelEntity> mLevels;
    RefList<ResGameLevelEntity> mResourceLevels;
    RefList<ChestEntity> mChests;
    RefList<GVEGameLevelEntity> mAllianceBases;
    Ref<BossGameLevelEntity> mBoss;
    RefList<RTSZoneNodeEntity> mActivities, mOthers;  // of events; the first try and the door to the short campaign
    std::vector<bool> mIsLevelOpen;                   // by the level's index: its area is open
};
