/*
 * Holds the fixed layout of the campaign, which levels and areas belong to which room, together
 * with the player's open areas and stage rewards. InitRoomModel must run before ParseCloudDatas,
 * because areas that don't exist yet are skipped. The send methods change this state when the
 * reply comes and then publish a message, so that views read the new values. War Room levels come
 * from the city, and the level an area needs from the config table.
 */
#include "battle/campaign/ClimbTowerRooms.h"

#include "app/KelSystemManager.h"
#include "app/audio/AudioSystem.h"
#include "battle/campaign/GameLevelContainers.h"
#include "battle/campaign/RTSZoneLayer.h"
#include "battle/campaign/ZoneMessages.h"
#include "battle/flow/BattleCommands.h"
#include "city/buildings/BuildingDataProvider.h"
#include "city/items/ItemSystem.h"
#include "city/resources/ResourceModel.h"
#include "city/rewards/RewardController.h"
#include "config/combat/BattleTables.h"
#include "engine/reactive/MessageBroker.h"
#include "player/models/PlayerModel.h"
#include "progression/tutorial/story/PlotViewCCB.h"

using namespace ClimbRoomDefines;

namespace {

constexpr EnumClimbRoom allRooms[] = {EnumClimbRoom::ClimbRoom_1, EnumClimbRoom::ClimbRoom_2,
                                      EnumClimbRoom::ClimbRoom_3};
// First and last level, then first and last area. The ranges must join without gaps and agree with
// levelsOfAreas: the first 12 areas there add up to 18 levels, the last of room 1.
// GetRoomModelByRoomId takes the room's number minus 1 as the index, so the order matters.
constexpr ClimbRoomModel rooms[] = {
    {1, SPRITE_COUNT_1, 1, UNLOCK_COUNT_1},
    {SPRITE_COUNT_1 + 1, SPRITE_COUNT_1 + SPRITE_COUNT_2, UNLOCK_COUNT_1 + 1, UNLOCK_COUNT_1 + UNLOCK_COUNT_2},
    {SPRITE_COUNT_1 + SPRITE_COUNT_2 + 1, SPRITE_TOTAL, UNLOCK_COUNT_1 + UNLOCK_COUNT_2 + 1, UNLOCK_TOTAL},
};

// The number of levels in each area, as they lie on the map (zone.views). They are numbered across the areas.
// An area without levels still has its chest, and the one that ends room 1 has the boss.
constexpr int8_t levelsOfAreas[UNLOCK_TOTAL] = {2, 2, 2, 2, 2, 1, 1, 1, 2, 2, 1, 0,                          // room 1
                                                2, 1, 1, 1, 1, 1, 1, 0, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 0, 1,  // room 2
                                                2, 1, 1, 0, 1, 1, 1, 0, 1, 1, 2, 0, 1, 1, 1, 1, 1, 1};       // room 3

int32_t WarRoomLevel() { return City().GetMaxLvOfBuildByType(EnumBuildingType::RTS_CLIMB); }

}  // namespace

// Adds up the areas before this one to find its first level: for area 3 that is 1 + 2 + 2 = 5, so
// it has levels 5 and 6. Area 12 has none and gives an empty list, as does a number out of range.
std::vector<int32_t> ClimbRoomDefines::LevelsOfArea(int32_t areaId) {
    std::vector<int32_t> levels;
    if (areaId < 1 || areaId > UNLOCK_TOTAL) return levels;
    int32_t firstLevel = 1;
    for (int32_t area = 1; area < areaId; ++area) firstLevel += levelsOfAreas[area - 1];
    for (int32_t i = 0; i < levelsOfAreas[areaId - 1]; ++i) levels.push_back(firstLevel + i);
    return levels;
}

// ---- rooms and areas ----

void ClimbTowerRoomDataContainer::InitRoomModel() {
    // A second call must not add the areas again or lose what is unlocked.
    if (!mAreas.empty()) return;
    for (int32_t id = 1; id <= UNLOCK_TOTAL; ++id) {
        // The reference holds until the next emplace_back, which may move the elements. Area id
        // goes to index id - 1, as GetAreaModelByCloudId expects.
        const Ref<ClimbAreaModel>& area = mAreas.emplace_back(Make<ClimbAreaModel>());
        area->AreaId = id;
        area->Room = GetRoomFromCloudId(id);
    }
}

const ClimbRoomModel& ClimbTowerRoomDataContainer::GetRoomModelByRoomId(EnumClimbRoom room) {
    const int32_t index = static_cast<int32_t>(room) - 1;
    // A value outside 1 to ROOM_COUNT gets room 1, so the index stays within the table for any
    // input.
    return rooms[index < 0 || index >= ROOM_COUNT ? 0 : index];
}

// Null for an unknown number, and for any number while mAreas is empty.
Ptr<ClimbAreaModel> ClimbTowerRoomDataContainer::GetAreaModelByCloudId(int32_t areaId) const {
    return areaId < 1 || areaId > static_cast<int32_t>(mAreas.size()) ? nullptr
                                                                      : Ptr<ClimbAreaModel>(mAreas[areaId - 1]);
}

EnumClimbRoom ClimbTowerRoomDataContainer::GetRoomFromCloudId(int32_t areaId) {
    for (EnumClimbRoom room : allRooms)
        if (const ClimbRoomModel& model = GetRoomModelByRoomId(room);
            areaId >= model.MinCloudId && areaId <= model.MaxCloudId)
            return room;
    // An area out of range has no room, whereas GetRoomFromLevelId falls back to room 1.
    return EnumClimbRoom::None;
}

EnumClimbRoom ClimbTowerRoomDataContainer::GetRoomFromLevelId(int32_t levelIndex) {
    for (EnumClimbRoom room : allRooms)
        if (const ClimbRoomModel& model = GetRoomModelByRoomId(room);
            levelIndex >= model.MinLevelId && levelIndex <= model.MaxLevelId)
            return room;
    return EnumClimbRoom::ClimbRoom_1;
}

// Mines are numbered through room 2 and then room 3. Anything beyond both counts as room 1.
EnumClimbRoom ClimbTowerRoomDataContainer::GetClimbRoomFromResLevelId(int32_t pos) {
    if (pos <= RES_LEVEL_ROOM_2) return EnumClimbRoom::ClimbRoom_2;
    return pos <= RES_LEVEL_ROOM_2 + RES_LEVEL_ROOM_3 ? EnumClimbRoom::ClimbRoom_3 : EnumClimbRoom::ClimbRoom_1;
}

bool ClimbTowerRoomDataContainer::IsPassByRoomId(EnumClimbRoom room) const {
    const ClimbRoomModel& model = GetRoomModelByRoomId(room);
    for (int32_t level = model.MinLevelId; level <= model.MaxLevelId; ++level)
        if (!mZoneLayer || !mZoneLayer->GameLevelsContainer->IsPassByGameLevelId(level)) return false;
    return true;
}

bool ClimbTowerRoomDataContainer::IsUnlockByRoomId(EnumClimbRoom room) const {
    for (const Ref<ClimbAreaModel>& area : mAreas)
        if (area->Room == room && !area->CloudData.IsUnlock) return false;
    // With no areas the loop finds none locked, which must not pass for an open room.
    return !mAreas.empty();
}

int32_t ClimbTowerRoomDataContainer::GetRcPlaneLvByUnLockMap(int32_t areaId) {
    Ptr<const Rts_Climb_Unlock_V2ConfigLine> row = Rts_Climb_Unlock_V2Config::GetDataById(areaId);
    // An area without a row counts as level 0, which ParseCloudDatas opens for everybody.
    return row ? row->Rcplanelv : 0;
}

// True if the War Room's level suffices for some closed area, not necessarily the next one.
// GetUnlockCloudId in contrast names the first closed area, whatever level it needs.
bool ClimbTowerRoomDataContainer::HasCloudCanUnlock() const {
    const int32_t level = WarRoomLevel();
    if (level < 1) return false;
    for (const Ref<ClimbAreaModel>& area : mAreas)
        if (!area->CloudData.IsUnlock && level >= GetRcPlaneLvByUnLockMap(area->AreaId)) return true;
    return false;
}

int32_t ClimbTowerRoomDataContainer::GetUnlockCloudId() const {
    if (WarRoomLevel() < 1) return 0;
    for (const Ref<ClimbAreaModel>& area : mAreas)
        if (!area->CloudData.IsUnlock) return area->AreaId;
    return 0;
}

// Areas are opened here and never closed, so a repeated call adds to what is open. Numbers without
// an area are ignored.
void ClimbTowerRoomDataContainer::ParseCloudDatas(const SFSArray& unlocked, const SFSArray& lockedInfo) {
    for (const SFSValue& id : unlocked)
        if (Ptr<ClimbAreaModel> area = GetAreaModelByCloudId(id.ToInt())) area->CloudData.IsUnlock = true;
    for (const SFSObject& info : lockedInfo.Objects())
        if (Ptr<ClimbAreaModel> area = GetAreaModelByCloudId(info.EnsureGetInt("id")))
            info.Read("power", area->CloudData.Consume);
    // Areas that need no War Room are open to everybody, whether the server names them or not.
    for (const Ref<ClimbAreaModel>& area : mAreas)
        if (GetRcPlaneLvByUnLockMap(area->AreaId) == 0) area->CloudData.IsUnlock = true;
}

// The reply is processed even if he has left the map.
void ClimbTowerRoomDataContainer::SendUnlockAreaCmd(int32_t areaId, int32_t gold) {
    constexpr int32_t bossPlot = 4221001;
    const auto onReply = [this, areaId](const SFSObject& reply) {
        Resources().SyncResourceFromSfsObject(reply);
        reply.Take("gold", Me().Gold);
        Systems().Audio()->PlayUIAudio("rts_cloud_open");
        // Set before the message, so that listeners which redraw the map find the area open.
        if (Ptr<ClimbAreaModel> area = GetAreaModelByCloudId(areaId)) area->CloudData.IsUnlock = true;
        MessageBroker::Publish(RTSRefreshMapMessage());  // at once; what else is new there comes with the next reply
        if (mZoneLayer) mZoneLayer->RefreshAllView();
        if (areaId == RTS_BOSS_AREA) PlotViewCCB::Open(bossPlot, nullptr);
    };
    ClimbTowerUnlock(areaId, gold).Waiting().Send({this, onReply});
}

// ---- what a room earns ----

void ClimbTowerRoomDataContainer::ParseStageDataFromServer(const SFSArray& stages) {
    mStages.Clear();
    for (const SFSObject& record : stages.Objects()) {
        // Such a room gets no entry, and GetRoomStageData returns null for it.
        if (!record.ContainsKey("rewards")) continue;
        const Ref<RTSStageData> stage = Make<RTSStageData>();
        record.Read("room", stage->Room).Read("cur_p", stage->CurProgress).Read("max_p", stage->MaxProgress);
        for (const SFSObject& step : record.GetData("rewards").Elements().Objects()) {
            RTSStageData::RewardData reward;
            step.Read("index", reward.Index).Read("p", reward.MaxProgress).Read("state", reward.State);
            reward.Rewards = step.GetData("ra").Elements();
            stage->Data.Set(reward.Index, reward);
        }
        mStages.Set(stage->Room, stage);
    }
}

Ptr<RTSStageData> ClimbTowerRoomDataContainer::GetRoomStageData(EnumClimbRoom room) const {
    const Ref<RTSStageData>* stage = mStages.Find(room);
    return stage ? Ptr<RTSStageData>(*stage) : nullptr;
}

void ClimbTowerRoomDataContainer::SendStageReward(EnumClimbRoom room, int32_t index, Callback<int32_t> onClaimed) {
    const auto onReply = [=, this](const SFSObject& reply) {
        constexpr int32_t claimed = 1, tiers = 3;
        // The server's index decides, not the one that was asked for. Outside 1 to 3 nothing is
        // booked and onClaimed isn't called.
        const int32_t tier = reply.EnsureGetInt("index");
        if (tier < 1 || tier > tiers) return;
        if (Ptr<RTSStageData> stage = GetRoomStageData(room)) stage->setStageState(tier, claimed);
        Systems().Item()->GetRewardController().HandleMyRewardSFSAry(reply.GetData("ra").Elements(),
                                                                     EnumRewardAlertType::FlyAnimation);
        // Comes after the state and the rewards, so that views which refresh now show the tier as
        // claimed.
        MessageBroker::Publish(RTSStageRefreshMessage());
        onClaimed(tier);
    };
    RTSStageRewardCmd(static_cast<int32_t>(room), index).Waiting().Send({this, onReply});
}

// From here on no area is found until InitRoomModel fills the list again.
void ClimbTowerRoomDataContainer::ClearOnLeave() {
    ZoneContainer::ClearOnLeave();
    mAreas.clear();
}
