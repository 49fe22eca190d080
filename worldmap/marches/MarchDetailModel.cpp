/*
 * Fills the models of a march's troops from the server's reply. Each ParseFrom takes its own keys,
 * and a missing key leaves its field as it was, so a fresh model shows the default there.
 */
#include "worldmap/marches/MarchDetailModel.h"

#include "airforce/core/planes/OfferedPlanes.h"

void HeroesModel::ParseFrom(const SFSObject& data) {
    // The hero's kind may come under either key; if under both, the second counts.
    data.Take("spec_id", SpecId).Take("specId", SpecId).Take("uuid", Uuid).Take("sid", Sid).Take("sType", SType);
    data.Take("level", Level).Take("star", Star).Take("rank", Rank).Take("rank_exp", RankExp);
}

void MembersModel::ParseFrom(const SFSObject& data) {
    data.Take("uid", Uid).Take("name", Name).Take("abbr", Abbr).Take("pic", Pic).Take("picVer", PicVer);
    data.Take("level", Level).Take("power", Power).Take("leader", Leader);
    data.Take("totalTroops", TotalTroops).Take("soldiers", Soldiers).Take("heroes", Heroes).Take("plane_id", PlaneId);
}

void MarchDetailModel::ParseFrom(const SFSObject& data) {
    data.Take("uuid", Uuid).Take("uid", Uid).Take("name", Name).Take("allianceId", AllianceId);
    data.Take("COMMAND_ID", COMMANDID).Take("marchState", MarchState).Take("marchType", MarchType);
    data.Take("targetType", TargetType).Take("targetPointIndex", TargetPointIndex);
    data.Take("startStamp", StartStamp).Take("endStamp", EndStamp).Take("db_timezone_offset", DbTimezoneOffset);
    data.Take("territoryStartTime", TerritoryStartTime).Take("territoryUpdateTime", TerritoryUpdateTime);
    data.Take("actionSpeed", ActionSpeed).Take("actionSpeedBasic", ActionSpeedBasic).Take("actionMax", ActionMax);
    // Two keys that look alike: "heroes" brings the heroes with their levels, "hero" just their
    // uuids.
    data.Take("totalTroops", TotalTroops).Take("soldiers", Soldiers).Take("heroes", Heroes).Take("hero", Heros);
    data.Take("members", Members);
    // The number may carry the mark of a plane on trial, so it is turned into the plane's kind.
    // MembersModel keeps its number as sent; the two aren't comparable as they stand.
    if (data.ContainsKey("plane_id"))
        PlaneId = AfLimitTimeExperienceCtrl::GetExperienceAirplaneSpecId(data.EnsureGetInt("plane_id"));
}
