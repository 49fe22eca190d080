#include "worldmap/tools/minimap/MiniMapModel.h"

#include <algorithm>

namespace {

// Each element contains a location, or is one.
MiniMapModel::Points PlacesIn(const SFSObject& data, std::string_view key) {
    MiniMapModel::Points points;
    for (const SFSValue& each : data.GetData(key).Elements())
        points.push_back(each.Type() == SFSType::Object ? each.As<SFSObject>().EnsureGetLong("pointId")
                                                        : each.ToLong());
    return points;
}

}  // namespace

MiniMapModel::MiniMapModel(const SFSObject& reply) {
    const struct {
        const char* key;
        Points& points;
    } lists[] = {{"memberPointId", MemberPointIds},
                 {"friend_memberPointId", AllianceFriends},
                 {"e_p_id", EnemyIds},
                 {"territoryPointId", TerritoryPointIds},
                 {"cksPointId", CksPointIds},
                 {"sids", Sids},
                 {"weaponPointId", WeaponIds},
                 {"cd_ids", CrossDefends},
                 {"ad_ids", AllianceCrossDefends},
                 {"alliance_arena_base", AllianceArenaBase},
                 {"alliance_arena_center", AllianceArenaCenter},
                 {"battle_league_bunker", BattleLeagues},
                 {"main_points", NationWarMainFlags},
                 {"xxx", NationWarWinners}};  // the key that the server uses
    for (const auto& list : lists) list.points = PlacesIn(reply, list.key);
    std::ranges::sort(BattleLeagues);  // so that those that overlap look the same each time
    reply.Take("pointId", PointId);
    for (const SFSObject& building : reply.GetSFSArray("toy_soldier_hq_building").Objects()) {
        const int32_t type = building.EnsureGetInt("type");
        // An element has all places of its type. Should another one follow, the first counts.
        if (std::ranges::find(ToySoldierHq, type, &std::pair<int32_t, Points>::first) == ToySoldierHq.end())
            ToySoldierHq.emplace_back(type, PlacesIn(building, "point"));
    }
}
