/*
 * Requests the data of the throne events and answers questions about the servers in it. ParseInto
 * writes each reply into its own model and then fires Changed, so the methods that look up a
 * server work on whatever has arrived by then. A server that isn't found is no error: it gives
 * false or the middle of the map.
 */
#include "activities/battles/throne/ActivityThroneController.h"

#include "net/Command.h"
#include "player/config/DataConfigModel.h"
#include "worldmap/core/WorldMapSpec.h"

void ActivityThroneController::SendActivityThroneLoginCmd() {
    Command("king.score.login.new").Send(ParseInto(ActivityThroneModel));
}

// Each command has a reply of its own, so listeners to Changed run once for each and may see new
// scores beside old ranks.
void ActivityThroneController::SendActivityThroneInfoCmd() {
    Command("king.score.info.new").Send(ParseInto(ActivityThroneInfoModel));
    Command("king.score.rank.new").Send(ParseInto(ActivityThroneRankModel));
    // With the switch off, the models for groups and points aren't requested and keep what they
    // hold.
    if (!CrossDefendSwitch()) return;
    Command("king.score.all.group")
        .PutBool("l", false)  // belongs to the protocol, and is never true
        .Send(ParseInto(*ActivityKingScoreAllGroupModel));
    Command("cross.defend.server.point").Send(ParseInto(CrossDefendServerModel));
}

bool ActivityThroneController::CrossDefendSwitch() { return Tuning().Switch.ItemSwitch.CrossDefendSwitch; }

bool ActivityThroneController::IsActivityThroneTargetKingdom(int32_t serverID) const {
    return ActivityThroneModel.FindServer(serverID) != nullptr;
}

// False outside grouping mode, even for the player's own server, and for a server that doesn't
// take part.
bool ActivityThroneController::IsSameTeamWithSelfInActivityThrone(int32_t targetServerID) const {
    const Throne::ServersModel* target = ActivityThroneModel.FindServer(targetServerID);
    return target && ActivityThroneModel.GroupType == Throne::EnumThroneGroupType::GroupingMode &&
           target->Team == ActivityThroneModel.SelfTeam();
}

// The first entry with this ID counts. Its point is a single location ID, which has to be turned
// into x and y.
RapidVector2Int ActivityThroneController::GetCrossDefendServerPointByServerID(int32_t serverID) const {
    for (const Throne::CrossDefendServerModel::AModel& each : CrossDefendServerModel.As)
        if (each.Sid == serverID) return WorldMapSpec::LocationIdToLogicPosition(each.Point);
    return {WorldMapSpec::RELIC_CENTER_X, WorldMapSpec::RELIC_CENTER_Y};
}
