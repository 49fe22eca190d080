/*
 * Reads throne tiles from the server's data and turns their state into a text, a style and an end
 * time. The big throne and the turrets take their state from the shared calendar, a small throne
 * from its own status.
 */
#include "worldmap/kingdom/throne/ThroneTiles.h"

#include "app/localization/Lang.h"
#include "engine/text/Format.h"
#include "worldmap/tiles/WorldMapTileOverrideController.h"

void ThroneWarTileModel::Parse(const IDataReader& reader) {
    HaveOwnerTileModel::Parse(reader);
    TakeTimes(reader);
    reader.Take("oid", Uid).Take("throne_pic", Pic);
}

ContestState ThroneWarTileModel::State() const {
    using enum TextStyleEnum;
    switch (BigThroneState()) {
        case EnumBigThroneState::WarTime:
            return {Lang::GetString("110085"), KEL_Red_Small_, StateEndTimeStamp()};  // "War"
        case EnumBigThroneState::ReadyTime:
            return {Lang::GetString("throne_ready"), KEL_Red_Small_, StateEndTimeStamp()};
        case EnumBigThroneState::PeaceTime:
            return {Lang::GetString("territory_protect_label"), KEL_Green_Small_, StateEndTimeStamp()};
        // Any other state has the words of peace, but in red.
        default: return {Lang::GetString("territory_protect_label"), KEL_Red_Small_, StateEndTimeStamp()};
    }
}

void BigThroneTileModel::Parse(const IDataReader& reader) {
    ThroneWarTileModel::Parse(reader);
    TakeSecondsAsMs(reader, "o_t_s", SecondStageBeginTime);
    reader.Take("last_time", LastSetTime);
    // Without the key the flag keeps its value, which is true in a new model.
    if (reader.Contains("set_time")) IsSetTime = reader.EnsureGetBoolean("set_time");
}

std::string SmallThroneTileModel::ThroneName() const {
    // Type 2, for example, has the key "small_throne_name_2".
    return Lang::GetString(Format("small_throne_name_{0}", static_cast<int32_t>(SmallThroneInfoType)));
}

ContestState SmallThroneTileModel::State() const {
    const bool isTold = IsShielded() || SmallThroneInfoStatus == EnumSmallThroneInfoStatus::Battle;
    // Outside battle and protection there is just the name, without an end time.
    if (!isTold) return {ThroneName()};
    return ContestState::Of(SmallThroneInfoStatus, StatusEndTime);
}

void SmallThroneTileModel::Parse(const IDataReader& reader) {
    HaveOwnerTileModel::Parse(reader);
    SmallThroneInfoType = EnumSmallThroneInfoType{reader.EnsureGetInt("index")};
    SmallThroneInfoStatus = EnumSmallThroneInfoStatus{reader.EnsureGetInt("status")};
    Range = reader.EnsureGetInt("range");
    // Seconds become milliseconds: 1'700'000'000 is kept as 1'700'000'000'000.
    StatusEndTime = reader.EnsureGetLong("end_time") * 1000;
    // Comes last because it needs the Range that was just read.
    ParentSystem.TileOverrideController().OverrideTile({.LocationID = LocationId, .Range = Range});
}
