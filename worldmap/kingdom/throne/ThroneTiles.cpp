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

void BigThroneTileModel::Parse(const IDataReader& reader) {
    HaveOwnerTileModel::Parse(reader);
    TakeTimes(reader);
    TakeAsMs(reader, "o_t_s", SecondStageBeginTime);
    reader.Take("oid", Uid).Take("last_time", LastSetTime);
    if (reader.Contains("set_time")) IsSetTime = reader.EnsureGetBoolean("set_time");
}

void TrebuchetTileModel::Parse(const IDataReader& reader) {
    HaveOwnerTileModel::Parse(reader);
    TakeTimes(reader);
}

std::string SmallThroneTileModel::ThroneName() const {
    return Lang::GetString(Format("small_throne_name_{0}", static_cast<int32_t>(SmallThroneInfoType)));
}

void SmallThroneTileModel::Parse(const IDataReader& reader) {
    HaveOwnerTileModel::Parse(reader);
    SmallThroneInfoType = EnumSmallThroneInfoType{reader.EnsureGetInt("index")};
    SmallThroneInfoStatus = EnumSmallThroneInfoStatus{reader.EnsureGetInt("status")};
    Range = reader.EnsureGetInt("range");
    StatusEndTime = reader.EnsureGetLong("end_time") * 1000;
    ParentSystem.TileOverrideController().OverrideTile({.LocationID = LocationId, .Range = Range});
}
