/*
 * Keeps the resource levels by their place on the map, with their owner, rewards and current
 * attack. Full lists, pushes and replies go through the same parsing step, which puts a new object
 * in the place of the old one. From the stored times it works out whether a reward is ready or an
 * attack is still running. Requests to refresh a level or take its reward store the returned
 * record before the map or the bubble is updated.
 */
#include "battle/campaign/RTSResGameLevelsContainer.h"

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "battle/campaign/ClimbTowerRooms.h"
#include "battle/campaign/RTSZoneLayer.h"
#include "battle/campaign/map/ClimbTowerMap.h"
#include "battle/flow/BattleCommands.h"
#include "battle/flow/map/ZoneData.h"
#include "city/items/ItemSystem.h"
#include "city/rewards/RewardController.h"
#include "city/rewards/RewardItemFactory.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/config/DataConfigModel.h"
#include "player/models/PlayerModel.h"
#include "ui/alerts/ToastOf.h"
#include "ui/richtext/AsTyped.h"

void RTSResGameLevelData::Parse(const SFSObject& data) {
    // Must run first: the choice of texts below needs its Pos, and it sets a Name of its own that
    // the owner's text then replaces.
    GameLevelData->Parse(data);
    data.Take("rlgt", RewardLastGetTime).Take("rgg", RewardGetGap).Take("rf", IsRefresh).Take("res_type", ResType);
    data.Take("att_uid", AttackingUid).Take("att_ts", AttackingEndTime);
    CurRewards = RewardItemFactory::CreateRewardItems(data.GetData("cra").Elements());
    const bool isPost = ClimbTowerRoomDataContainer::IsTrainingPost(GameLevelData->Pos);
    // Ownership is decided by comparing the record's uid with the player's, and anything else
    // counts as OTHER. The name is built along with it, so a later change of Status alone leaves
    // the old text until the next parse.
    if (data.EnsureGetUtfString("uid") == Me().Uid) {
        Status = EnumResLevelType::MINE;
        // "This great place is yours"
        GameLevelData->Name = Lang::GetString(isPost ? "reslevel_owner_mine2" : "reslevel_owner_mine");
    } else {
        Status = EnumResLevelType::OTHER;
        // "{0}'s training post"
        GameLevelData->Name = Lang::GetString(isPost ? "reslevel_owner_name2" : "reslevel_owner_name",
                                              AsTyped(data.EnsureGetUtfString("name")));
    }
}

void RTSResGameLevelsContainer::Parse(const SFSArray& levels) {
    // A full list replaces everything, so places that it doesn't mention disappear. ParseOne by
    // itself touches a single place.
    mLevels.Clear();
    for (const SFSObject& level : levels.Objects()) ParseOne(level);
}

Ptr<RTSResGameLevelData> RTSResGameLevelsContainer::ParseOne(const SFSObject& level) {
    if (!level) return nullptr;
    // A fresh object, so fields missing from the record get their defaults, not the previous
    // owner's values. A pointer taken earlier still shows the old data: look the level up again
    // after a parse.
    const Ref<RTSResGameLevelData> data = Make<RTSResGameLevelData>();
    data->Parse(level);
    mLevels.Set(data->GameLevelData->Pos, data);
    return data;
}

Ptr<RTSResGameLevelData> RTSResGameLevelsContainer::GetResLevelData(int32_t pos) const {
    const Ref<RTSResGameLevelData>* data = mLevels.Find(pos);
    // The map finds a pointer to its reference, so a missing place has to be turned into null
    // here.
    return data ? Ptr<RTSResGameLevelData>(*data) : nullptr;
}

void RTSResGameLevelsContainer::ParseAttackStatus(int32_t pos, const std::string& attackUid, int64_t attackTime) {
    Ptr<RTSResGameLevelData> data = GetResLevelData(pos);
    if (!data) return;
    data->AttackingUid = attackUid;
    // In milliseconds, as IsAttacking compares it with the clock in that unit.
    data->AttackingEndTime = attackTime;
}

bool RTSResGameLevelsContainer::HasRewardForGetOne(int32_t pos) const {
    Ptr<RTSResGameLevelData> data = GetResLevelData(pos);
    // A place that is unknown or held by somebody else has nothing to collect.
    if (!data || data->Status != EnumResLevelType::MINE) return false;
    // With this switch, the map doesn't show the first room's level. The types are numbered like the places.
    if (Tuning().Switch.ItemSwitch.NoShowClimbRoomRes1 &&
        ClimbTowerRoomDataContainer::GetClimbRoomFromResLevelId(data->ResType) == EnumClimbRoom::ClimbRoom_1)
        return false;
    // The last time is brought to seconds before the subtraction, as the clock and the gap are in
    // seconds. The gap must be exceeded: taken at 1000 with a gap of 300, the reward is not ready
    // at 1300 but is at 1301.
    return TimeHelper::GetWorldTimestampInSec() - data->RewardLastGetTime / DateTime::Second > data->RewardGetGap;
}

bool RTSResGameLevelsContainer::HasRewardForGetAll() const {
    // Goes through the check for one place, so ownership and the switch count here too. It stops
    // at the first reward found; without levels the result is false.
    for (const auto& [pos, data] : mLevels)
        if (HasRewardForGetOne(pos)) return true;
    return false;
}

void RTSResGameLevelsContainer::TellOutOfReach(int32_t pos) {
    ToastOf(ClimbTowerRoomDataContainer::IsTrainingPost(pos)
                ? "reslevel_cross_server_toast2"  // "You can't reach your training posts from..."
                : "reslevel_cross_server_toast");
}

bool RTSResGameLevelsContainer::IsAttacking(Ptr<const RTSResGameLevelData> level) {
    // No level means no attack. At the very moment of the end time the attack is already over.
    return level && TimeHelper::GetWorldTimestampInMilliSec() < level->AttackingEndTime;
}

void RTSResGameLevelsContainer::SendResLevelRefresh(int32_t pos, int32_t resType) {
    const auto onReply = [this](const SFSObject& reply) {
        const SFSValue level = reply.GetData("res_obj");
        // Stores the level even if the zone layer is gone; the check below then skips just the map
        // and the toast.
        Ptr<RTSResGameLevelData> data = level ? ParseOne(level.As<SFSObject>()) : nullptr;
        if (!data || !mZoneLayer) return;
        mZoneLayer->Map->RefreshNodes(ALL);
        // Goes by the place in the reply, not by the one that was sent.
        ToastOf(ClimbTowerRoomDataContainer::IsTrainingPost(data->GameLevelData->Pos)
                    ? "reslevel_refresh_success2"  // "Somebody else holds the..."
                    : "reslevel_refresh_success");
    };
    RTSResLevelRefreshCmd(pos, resType).Waiting().Send({this, onReply});
}

// If the request is refused, the place shows its reward again.
void RTSResGameLevelsContainer::SendResRewardGet(int32_t pos, int32_t resType) {
    const auto onReply = [this](const SFSObject& reply) {
        Systems().Item()->GetRewardController().HandleMyRewardSFSAry(reply.GetData("ra").Elements(),
                                                                     EnumRewardAlertType::FlyAnimation);
        // The new record brings the time of this claim, from which HasRewardForGetOne counts the
        // next gap. Without one, the stored level stays as it is.
        if (const SFSValue level = reply.GetData("res_obj")) ParseOne(level.As<SFSObject>());
        if (mZoneLayer) mZoneLayer->CloseBubble();
    };
    // The command sends only resType; pos is kept to redraw the right place once the request has
    // ended, whatever its outcome.
    const auto showPlace = [this, pos] {
        if (mZoneLayer) mZoneLayer->Map->RefreshResEntity(pos);
    };
    RTSResRewardGetCmd(resType).Waiting().Finally({this, showPlace}).Send({this, onReply});
}

void RTSResGameLevelsContainer::ClearOnLeave() {
    ZoneContainer::ClearOnLeave();
    // Until the next parse lookups give null, so no place reports a reward.
    mLevels.Clear();
}
