// The service centre: each gold that he spends is a point, and ten are a coin of its store.

#include "devserver/features/activities/DevRankings.h"
#include "devserver/features/activities/ScoredRuns.h"
#include "devserver/features/worldmap/DevCrossings.h"

namespace {
namespace Consumption {

constexpr ScoredRun run{57063, "serviceCenter", "consumption.score.complete", 5'000};
constexpr int64_t goldOfACoin = 10;

DevValue TellPoints(DevPlayer& player, const SFSObject&) {
    ActivityState(player, run.ActivityId);  // refuses before the start; the rest would still answer
    return {{"reward", run.RulesOf(player)["stages"]},
            {"event", run.RulesOf(player)["event"]},
            {"score", run.ScoreOf(player)},
            {"totalScore", run.ScoreOf(player)},  // the client shows only the "score"
            {"rank", DevRankings::PlaceIn(run.Players(player), player.GameUid)["rank"]}};
}

DevValue TellPlaces(DevPlayer& player, const SFSObject&) {
    return {{"server_reward", run.RulesOf(player)["ofServers"]},
            {"rankReward", run.Players(player)},
            {"beginTime", RunningActivity(player, run.ActivityId)["startTime"].Long()},
            {"endTime", run.EndOf(player)}};
}

// His kingdom's place counts as his own if he has spent something, too. The page shows only those that bring a reward.
DevValue PlaceOfKingdom(DevPlayer& player) {
    std::map<int32_t, int64_t> scores;
    for (DevPlayer* each : player.Server.Players()) scores[DevCrossings::KingdomOf(*each)] += run.ScoreOf(*each);
    const int64_t ownScore = scores[DevCrossings::KingdomOf(player)];
    int32_t rank = 1;
    for (const auto& [kingdom, score] : scores)
        if (score > ownScore) ++rank;
    DevValue rewards = run.RulesOf(player)["ofServers"];
    if (rank > rewards.Size()) return DevValue::List();
    const DevValue holder{{"uid", player.GameUid}, {"score", run.ScoreOf(player)}};
    return DevValue::List({rewards.At(rank - 1).With({{"rank", rank}, {"user_info", holder}})});
}

DevValue TellServiceStore(DevPlayer& player, const SFSObject&) {
    const int64_t score = run.ScoreOf(player);
    return {{"coCoin", player.Count(EnumRewardType::R_ServiceCenterCoin)},
            {"cur_score", score},
            {"endTime", static_cast<double>(run.EndOf(player))},  // a double in all stores
            {"storeInfo", run.TellStore(player, "score")}};
}

void OnSpent(DevPlayer& player, const DevValue& deed) {
    if (deed["kind"].Text() != "gold" || !IsActivityRunning(player, run.ActivityId)) return;
    const int64_t before = run.ScoreOf(player), after = before + deed["count"].Long();
    run.Earn(player, after - before);
    player.Give({{EnumRewardType::R_ServiceCenterCoin, after / goldOfACoin - before / goldOfACoin}});
}

}  // namespace Consumption
}  // namespace

void AddServiceCenterHandlers(DevServer& server) {
    using namespace Consumption;
    server.Handle("get.consumption.info", AsIfRunning(run.ActivityId, TellPoints));
    server.Handle("get.consumption.rank.reward", TellPlaces);
    server.Handle("get.consumption.store.info", TellServiceStore);
    server.Handle("purchase.in.consumption.store", [](DevPlayer& player, const SFSObject& body) {
        return run.Buy(player, body, EnumRewardType::R_ServiceCenterCoin, run.ScoreOf(player));
    });
    server.On("deed", OnSpent);
    run.PayAtItsEnd(server, /*ranksAlliances=*/false);
    DevRankings::PayRanks(server, run.ActivityId, PlaceOfKingdom, "event_rank_mail_kingdom");
}
