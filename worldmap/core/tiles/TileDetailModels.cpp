#include "worldmap/core/tiles/TileDetailModels.h"

#include <algorithm>

#include "engine/math/Round.h"
#include "foundation/utils/time/TimeHelper.h"

int32_t TileHolderDetailModel::RegisteredHours() const {
    constexpr int64_t hour = 3600000;
    return static_cast<int32_t>((TimeHelper::GetWorldTimestampInMilliSec() - RegisterTime) / hour);
}

void TileHolderDetailModel::ParseFrom(const SFSObject& data) {
    data.Take("uid", Uid).Take("pic", Pic).Take("picVer", PicVer).Take("afn", Afn);
    data.Take("power", Power).Take("killArmy", KillArmy).Take("profession", Profession);
    data.Take("registerTime", RegisterTime);
}

void PlayerTileDetailModel::ParseFrom(const SFSObject& data) {
    TileHolderDetailModel::ParseFrom(data);
    data.Take("targetTooStrong", TargetTooStrong).Take("lightScience", LightScience);
}

void ResourceTileDetailModel::ParseFrom(const SFSObject& data) {
    TileHolderDetailModel::ParseFrom(data);
    data.Take("tq", Tq).Take("name", Name).Take("q", TroopMax).Take("sdt", StartTime);
    data.Take("spd", DigSpeed).Take("spdBasic", SpdBasic).Take("collected", Collected);
    data.Take("changeCollectSpdTime", ChangeCollectSpdTime);
    mToldAt = TimeHelper::GetWorldTimestampInMilliSec();
}

int32_t ResourceTileDetailModel::LeftNow() const {
    const auto seconds = static_cast<double>(TimeHelper::GetWorldTimestampInMilliSec() - mToldAt) / 1000;
    return std::max(Truncate32(Tq - DigSpeed * seconds), 0);
}

void Zodiac::ParseFrom(const SFSObject& data) {
    data.Take("e", EffectId).Take("icon", Icon).Take("n", Name).Take("des", Des);
}

void FieldMonsterDetailModel::ParseFrom(const SFSObject& data) {
    data.Take("rewardInfo", RewardInfo).Read("zodiac_field_monster", zodiac);
}
