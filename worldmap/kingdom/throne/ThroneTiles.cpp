#include "worldmap/kingdom/throne/ThroneTiles.h"

#include "app/localization/Lang.h"
#include "engine/text/Format.h"
#include "worldmap/tiles/WorldMapTileOverrideController.h"

namespace {

// The tile has it in seconds.
void TakeAsMs(const IDataReader& reader, const char* key, int64_t& time) {
    if (reader.Contains(key)) time = reader.EnsureGetLong(key) * 1000;
}

}  // namespace

void ThroneWarTileModel::Parse(const IDataReader& reader) {
    HaveOwnerTileModel::Parse(reader);
    TakeTimes(reader);
    reader.Take("oid", Uid).Take("throne_pic", Pic);
}

ContestState ThroneWarTileModel::State() const {
    const EnumBigThroneState state = BigThroneState();
    return {Lang::GetString(state == EnumBigThroneState::WarTime     ? "110085"  // "War"
                            : state == EnumBigThroneState::ReadyTime ? "throne_ready"
                                                                     : "territory_protect_label"),
            state == EnumBigThroneState::PeaceTime ? TextStyleEnum::KEL_Green_Small_ : TextStyleEnum::KEL_Red_Small_,
            StateEndTimeStamp()};
}

void BigThroneTileModel::Parse(const IDataReader& reader) {
    ThroneWarTileModel::Parse(reader);
    TakeAsMs(reader, "o_t_s", SecondStageBeginTime);
    reader.Take("last_time", LastSetTime);
    if (reader.Contains("set_time")) IsSetTime = reader.EnsureGetBoolean("set_time");
}

std::string SmallThroneTileModel::ThroneName() const {
    return Lang::GetString(Format("small_throne_name_{0}", static_cast<int32_t>(SmallThroneInfoType)));
}

ContestState SmallThroneTileModel::State() const {
    const bool isTold = IsShielded() || SmallThroneInfoStatus == EnumSmallThroneInfoStatus::Battle;
    if (!isTold) return {ThroneName()};
    return ContestState::Of(SmallThroneInfoStatus, StatusEndTime);
}

void SmallThroneTileModel::Parse(const IDataReader& reader) {
    HaveOwnerTileModel::Parse(reader);
    SmallThroneInfoType = EnumSmallThroneInfoType{reader.EnsureGetInt("index")};
    SmallThroneInfoStatus = EnumSmallThroneInfoStatus{reader.EnsureGetInt("status")};
    Range = reader.EnsureGetInt("range");
    StatusEndTime = reader.EnsureGetLong("end_time") * 1000;
    ParentSystem.TileOverrideController().OverrideTile({.LocationID = LocationId, .Range = Range});
}
