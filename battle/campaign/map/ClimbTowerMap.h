#pragma once
// The campaign's map: what stands at its places, the lines between its levels, and where the camera looks. It is built when
// the scene's camera stands and taken down when the scene is left; between, messages refresh it part by part.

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

    bool TryCreateRender();  // false: it stands already, or can't be had
    void DestroyRender();
    bool IsLoaded() const { return bool(mZoneNode); }
    void RefreshNodes(int32_t viewTypes);  // EnumRTSZoneViewType. Nothing while it doesn't stand
    void RefreshResEntity(int32_t pos);
    EnumClimbRoom GetCurrentRoomByCamera() const;

    // Moves the map to a level. With `click` the level opens as well, as after a tap.
    void Locate(EnumRTSJumperType type, bool click);
    void LocateFirstLevel();
    void OpenResReportBubble(const RTSBattleRecordModel& record);

    Ref<Node> GveLockPoint;

    // ---- while the areas and levels are walked, in their order ----
    int32_t PromptUnlockAreaIndex = 0, UnlockAreaProgressIndex = 0, MainlineProgressIndex = 0;

private:
    template <class ENTITY>
    void CreateEntities(const char* places, int32_t count, RefList<ENTITY>& entities);
    template <class ENTITY>
    Ref<ENTITY> CreateEntity(const char* place);
    Ptr<Node> FindPlace(const std::string& name) const;

    void OpenFog();
    bool IsAreaOpen(int32_t areaId) const;
    int32_t RoomUnlockId();
    void RefreshAreas();
    void RefreshLevels();
    void RefreshLines();
    void PlayUnlockSound(int32_t times);
    void LocateNormalLevel(bool click);
    Ptr<GameLevelEntity> NormalLevel() const;

    RTSZoneLayer& mZoneLayer;
    Ref<AssetBundleRenderProperty> mLoader;
    Ref<Node> mZoneNode;  // the places
    DisposableGroup mUpdateDisposable;
    SerialDisposable mBirths, mSounds;

    RefList<Node> mLines, mDefogs;  // from the first level to the second ...
    RefList<UnLockTouchViewEntity> mUnLockTouchViewEntitys;
    RefList<GameLevelEntity> mGameLevelEntitys;
    RefList<ResGameLevelEntity> mResGameLevelEntitys;
    RefList<ChestEntity> mChestEntitys;
    RefList<GVEGameLevelEntity> mGVEGameLevelEntitys;
    Ref<BossGameLevelEntity> BossEntity;
    RefList<RTSZoneNodeEntity> mActivities, mOthers;  // of events, and the first try
    std::vector<bool> mIsLevelOpen;                   // by its index: it lies in an open area
};
