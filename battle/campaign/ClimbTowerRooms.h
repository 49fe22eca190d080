#pragma once
// The campaign's three rooms: their areas and levels, and how many the player has opened.

#include <array>

#include "battle/campaign/RTSGameLevelData.h"
#include "battle/campaign/ZoneContainer.h"
#include "battle/flow/map/RTSZoneProvider.h"

namespace ClimbRoomDefines {
constexpr int32_t ROOM_COUNT = 3;
// How many levels the rooms have, how many areas (each with a chest), and how many resource levels.
constexpr int32_t SPRITE_COUNT_1 = 18, SPRITE_COUNT_2 = 19, SPRITE_COUNT_3 = 17,
                  SPRITE_TOTAL = SPRITE_COUNT_1 + SPRITE_COUNT_2 + SPRITE_COUNT_3;
constexpr int32_t UNLOCK_COUNT_1 = 12, UNLOCK_COUNT_2 = 20, UNLOCK_COUNT_3 = 18,
                  UNLOCK_TOTAL = UNLOCK_COUNT_1 + UNLOCK_COUNT_2 + UNLOCK_COUNT_3;
constexpr int32_t RES_LEVEL_ROOM_1 = 1, RES_LEVEL_ROOM_2 = 5, RES_LEVEL_ROOM_3 = 3,
                  RES_LEVELS_MAX = RES_LEVEL_ROOM_1 + RES_LEVEL_ROOM_2 + RES_LEVEL_ROOM_3;
constexpr int32_t RTS_BOSS_AREA = 12;
constexpr int32_t GVE_LEVELS_MAX = 3;  // bases that alliances attack

std::vector<int32_t> LevelsOfArea(int32_t areaId);  // as positions on the map
}  // namespace ClimbRoomDefines

struct ClimbCloudData {
    bool IsUnlock = false;
    int32_t Consume = 0;  // the food for which it opens
};

struct ClimbAreaModel : Counted {
    int32_t AreaId = 0;
    EnumClimbRoom Room = EnumClimbRoom::None;
    ClimbCloudData CloudData;
};

// A room's first and last level, as positions on the map, and its first and last area.
struct ClimbRoomModel {
    int32_t MinLevelId, MaxLevelId, MinCloudId, MaxCloudId;
};

class ClimbTowerRoomDataContainer : public ZoneContainer {
public:
    void InitRoomModel();  // the areas, once
    static const ClimbRoomModel& GetRoomModelByRoomId(EnumClimbRoom room);
    Ptr<ClimbAreaModel> GetAreaModelByCloudId(int32_t areaId) const;
    static EnumClimbRoom GetRoomFromCloudId(int32_t areaId);       // None if there is no such area
    static EnumClimbRoom GetRoomFromLevelId(int32_t levelIndex);   // the first room if there is no such level
    static EnumClimbRoom GetClimbRoomFromResLevelId(int32_t pos);  // room 2 has the lowest numbers, then rooms 3 and 1
    // A resource level of room 3. Its texts have keys of their own, which end in 2.
    static bool IsTrainingPost(int32_t pos) { return GetClimbRoomFromResLevelId(pos) == EnumClimbRoom::ClimbRoom_3; }
    bool IsPassByRoomId(EnumClimbRoom room) const;    // all its levels are won
    bool IsUnlockByRoomId(EnumClimbRoom room) const;  // all its areas are open
    bool HasCloudCanUnlock() const;
    int32_t GetUnlockCloudId() const;                        // the first that is locked; 0 for none
    static int32_t GetRcPlaneLvByUnLockMap(int32_t areaId);  // the War Room's level that it needs

    // Either may be none. Open areas stay open.
    void ParseCloudDatas(const SFSArray& unlocked, const SFSArray& lockedInfo);
    void ParseStageDataFromServer(const SFSArray& stages);
    Ptr<RTSStageData> GetRoomStageData(EnumClimbRoom room) const;

    void SendUnlockAreaCmd(int32_t areaId, int32_t gold);  // gold: for the food that he lacks, or 0
    void SendStageReward(EnumClimbRoom room, int32_t index, Callback<int32_t> onClaimed);
    void ClearOnLeave() override;

private:
    RefList<ClimbAreaModel> mAreas;  // from 1
    OrderedMap<EnumClimbRoom, Ref<RTSStageData>> mStages;
};
