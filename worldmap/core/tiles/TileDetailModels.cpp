/*
 * Copies the server's details of an opened tile into the models field by field, with the models
 * for players and resources first letting their base class take the holder's fields from the same
 * object.
 */
#include "worldmap/core/tiles/TileDetailModels.h"

#include "foundation/utils/time/TimeHelper.h"

int32_t TileHolderDetailModel::RegisteredHours() const {
    constexpr int64_t hour = 3600000;
    // Both times are in milliseconds, and the division drops the hour that isn't full yet: 7199999
    // milliseconds after registration this gives 1, and one millisecond later 2.
    return static_cast<int32_t>((TimeHelper::GetWorldTimestampInMilliSec() - RegisterTime) / hour);
}

void TileHolderDetailModel::ParseFrom(const SFSObject& data) {
    data.Take("uid", Uid).Take("pic", Pic).Take("picVer", PicVer).Take("afn", Afn).Take("rank", Rank).Take("vl", Vl);
    data.Take("power", Power).Take("killArmy", KillArmy).Take("profession", Profession).Take("point", Point);
    data.Take("registerTime", RegisterTime).Take("db_timezone_offset", DbTimezoneOffset).Take("COMMAND_ID", COMMANDID);
}

void PlayerTileDetailModel::ParseFrom(const SFSObject& data) {
    TileHolderDetailModel::ParseFrom(data);
    data.Take("targetTooStrong", TargetTooStrong).Take("sa_coin", SaCoin).Take("lightScience", LightScience);
}

void ResourceTileDetailModel::ParseFrom(const SFSObject& data) {
    TileHolderDetailModel::ParseFrom(data);
    data.Take("tq", Tq).Take("pt_resource", PtResource).Take("name", Name).Take("q", TroopMax).Take("sdt", StartTime);
    data.Take("spd", DigSpeed).Take("spdBasic", SpdBasic).Take("collected", Collected);
    data.Take("changeCollectSpdTime", ChangeCollectSpdTime);
}

void Zodiac::ParseFrom(const SFSObject& data) {
    data.Take("e", EffectId).Take("icon", Icon).Take("n", Name).Take("des", Des);
}

void FieldMonsterDetailModel::ParseFrom(const SFSObject& data) {
    // The sign is an object with a ParseFrom of its own, so it is fetched with Read and not with
    // Take like the plain values.
    data.Take("rewardInfo", RewardInfo).Take("arm", Arm).Take("point", Point).Read("zodiac_field_monster", zodiac);
}
