// The throne's events: their pages, and the bonuses for the side of kingdoms that wins.

#include "activities/battles/throne/KingScoreModels.h"
#include "devserver/features/activities/ScoreRounds.h"
#include "devserver/features/city/StatusHandlers.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "devserver/features/worldmap/DevForts.h"
#include "devserver/features/worldmap/KingdomHandlers.h"
#include "engine/text/Parse.h"

namespace {
namespace ThroneScore {

using namespace DevScores;

// The throne's pages don't say which event's ranking they ask for. By the rota, only one of the three runs at a time.
// Before that it is the next one: its page still shows what came at the login.
const ScoreEvent& RunningThrone(DevPlayer& player) {
    for (const auto isMeant : {IsActivityRunning, IsActivityAhead})
        for (const ScoreEvent& event : throneEvents)
            if (isMeant(player, event.id)) return event;
    return throneEvents[0];
}

// Two sides of kingdoms compete for the bonuses. The client learns from here who is on which.
int32_t SideOf(int32_t kingdom) { return kingdom % 2; }

DevValue ServerScores(DevPlayer& player, const ScoreEvent& event) {
    const ScoreRound round = RoundOf(player, event);
    DevValue servers = DevValue::List();
    for (int32_t id : player.Server.KingdomIds()) {
        int64_t score = 0;
        for (DevPlayer* each : player.Server.Players(id)) score += ScoreOf(*each, event, round, "total");
        servers.Add(
            {{"id", id}, {"name", DevKingdom::NameOf(player.Server.Kingdom(id))}, {"s", score}, {"team", SideOf(id)}});
    }
    return servers;
}

DevValue ThroneSchedules(DevPlayer& player, const SFSObject&) {
    DevValue reply = {{"servers", ServerScores(player, RunningThrone(player))},
                      {"group_type", Throne::EnumThroneGroupType::GroupingMode},
                      {"buffs", player.Kingdom()["scoreEvents"]["buffs"]}};
    for (const ScoreEvent& event : throneEvents) reply[event.name] = ThroneSchedule(player, event);
    return reply;
}

DevValue ThroneScores(DevPlayer& player, const SFSObject&) {
    DevValue reply;
    for (const ScoreEvent& event : throneEvents)
        reply[event.name] = {{"score", OwnScores(player, event)["score"].Long()},
                             {"totalScore", OwnScores(player, event)["total"].Long()},
                             {"alscore", AlliancesByScore(player, event, "score").ownScore},
                             {"alTotalScore", AlliancesByScore(player, event, "total").ownScore}};
    return reply;
}

DevValue ThroneRanks(DevPlayer& player, const SFSObject&) {
    const ScoreEvent& event = RunningThrone(player);
    const ScoreRanking players = PlayersByScore(player, event, "total"),
                       alliances = AlliancesByScore(player, event, "total");
    const DevValue& rewards = player.Kingdom()["scoreEvents"]["ranks"];
    return {{"rank", players.ownRank},     {"rankReward", players.holders},     {"finalRankReward", rewards},
            {"alRank", alliances.ownRank}, {"alRankReward", alliances.holders}, {"finalAlReward", rewards}};
}

// All kingdoms, of both sides, are one group. It has no rival, so there is no reward for groups.
// "r" is a place and "s" a score; "mr", "ms" and "mg" are those of his own group, and its id.
DevValue ThroneGroups(DevPlayer& player, const SFSObject&) {
    DevValue servers = ServerScores(player, RunningThrone(player)), members = DevValue::List();
    servers.Sort([](const DevValue& a, const DevValue& b) { return a["s"].Long() > b["s"].Long(); });
    int64_t score = 0;
    for (const DevValue& server : servers) {
        members.Add({{"r", members.Size()}, {"s", server["s"]}, {"sid", server["id"]}});
        score += server["s"].Long();
    }
    const DevValue group = {{"r", 1}, {"s", score}, {"id", 0}, {"gr", members}};
    return {{"a", DevValue::List({group})}, {"mr", 1}, {"ms", score}, {"mg", 0}};
}

// The bonuses of the side with the most points.
void RewardKingdom(DevPlayer& player, const ScoreEvent& event) {
    int64_t lead = 0;
    for (const DevValue& server : ServerScores(player, event))
        lead += server["team"] == SideOf(DevCrossings::KingdomOf(player)) ? server["s"].Long() : -server["s"].Long();
    if (lead <= 0) return;
    for (const int32_t status : ParseNumbers(player.Kingdom()["scoreEvents"]["buffs"].Text(), ';'))
        player.Push("status.push", BeginStatus(player, *StatusConfig::GetDataById(status)));
}

DevValue DefendPoints(DevPlayer& player, const SFSObject&) {
    DevValue points = DevValue::List();
    for (int32_t id : player.Server.KingdomIds())
        if (const DevValue* bastion = player.Server.Kingdom(id)["forts"].Find("t", EnumTileType::CrossDefend))
            points.Add({{"id", id}, {"sid", id}, {"point", DevForts::PointOf(*bastion)}});
    return {{"a", points}};
}

}  // namespace ThroneScore
}  // namespace

void AddThroneScoreHandlers(DevServer& server) {
    using namespace ThroneScore;
    server.Handle("king.score.login.new", ThroneSchedules);
    server.Handle("king.score.info.new", ThroneScores);
    server.Handle("king.score.rank.new", ThroneRanks);
    server.Handle("king.score.all.group", ThroneGroups);
    server.Handle("king.score.top.history", [](DevPlayer& player, const SFSObject&) {
        return PastRounds(player, RunningThrone(player), /*withAlliances=*/true);
    });
    server.Handle("cross.defend.server.point", DefendPoints);
    server.On("activity.over", [](DevPlayer& player, const DevValue& over) {
        for (const ScoreEvent& event : throneEvents)
            if (over["id"].Int() == event.id) RewardKingdom(player, event);
    });
}
