// Recharges bring points, which reach the tiers of rewards and rank him among his neighbours.
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevRankings.h"
#include "devserver/features/progression/DevNeighbours.h"

namespace {
namespace RechargePoints {

// Turns the dollars of each delivered pack into points, which open tiers of rewards and set his
// place in a ranking. CountPoints adds his own points and then lets neighbours recharge too; their
// deeds arrive at the "recharge.points" handler and end in the same EarnPoints. His points lie in
// the event's state, a neighbour's in Kept with the run they belong to, and PointsOf hides that
// difference from the ranking.
constexpr int32_t pointsId = 57146;

// Neighbours get no event data, so their points record the run in which they were earned.
DevValue RunOfPoints(DevServer& server) {
    const DevValue* element = FindActivity(server.Player(), pointsId);
    return element ? (*element)["startTime"] : DevValue();
}

int64_t PointsOf(DevPlayer& player) {
    if (!player.IsNeighbour()) return ActivityRecord(player, pointsId)["cp"].Long();
    const DevValue& earned = std::as_const(player.Kept)["recharged"];
    // A record from another run is worth 0 here, and EarnPoints builds on this: 500 old points and
    // 499 new ones make 499.
    return earned["run"] == RunOfPoints(player.Server) ? earned["points"].Long() : 0;
}

DevValue RankPoints(DevPlayer& player) {
    return DevRankings::WithRewards(RankingOf(player, PointsOf), ActivityRecord(player, pointsId)["rankRewards"]);
}

DevValue TellPoints(DevPlayer& player, const SFSObject&) {
    const DevValue& state = ActivityState(player, pointsId);
    // "cp" is for the tiers, "p" for his row in the ranking: here they are the same.
    return {{"cp", state["cp"]},
            {"p", PointsOf(player)},
            {"ta", state["ta"]},
            {"rank", {{"totalRankReward", RankPoints(player)}}}};
}

DevValue ClaimPoints(DevPlayer& player, const SFSObject& body) {
    DevValue& state = ActivityState(player, pointsId);
    DevValue& tier = state["ta"].Get("tp", body.EnsureGetInt("tp"));
    // The tier is named by the points it needs, so "tp" is key and threshold at once.
    if (tier["rewarded"].Bool() || state["cp"].Int() < tier["tp"].Int()) throw DevError(claimedAlready);
    tier["rewarded"] = true;
    return {{"ra", player.Give(FromRecords(tier["ra"]))}, {"ta", state["ta"]}};
}

DevRewards LeftPoints(DevPlayer& player) {
    const DevValue& state = ActivityState(player, pointsId);
    return RewardsOf(state["ta"], "ra", [&](const DevValue& tier) {
        // Has to match the test in ClaimPoints, or the badge would promise a reward that is then
        // refused.
        return !tier["rewarded"].Bool() && tier["tp"].Int() <= state["cp"].Int();
    });
}

void EarnPoints(DevPlayer& player, double dollars) {
    constexpr double pointsPerDollar = 100;
    // Rounding keeps 19.99 dollars at 1999 points, even if the product falls slightly short in
    // floating point.
    const int64_t points = std::lround(dollars * pointsPerDollar);
    if (!player.IsNeighbour())
        ActivityState(player, pointsId)["cp"] += points;
    else
        player.Kept["recharged"] = {{"run", RunOfPoints(player.Server)}, {"points", PointsOf(player) + points}};
}

DevValue CountPoints(DevPlayer& player, const DevValue& pack) {
    EarnPoints(player, pack["dollar"].Double());
    double after = 5;
    // Four deeds with growing delays of 5, 13, 21 and 29, worth 499, 1999, 999 and 4999 points.
    for (double dollars : {4.99, 19.99, 9.99, 49.99}) {
        DevNeighbours::Act(player, pointsId, "recharge.points", {.after = after}, {{"dollars", dollars}});
        after += 8;
    }
    if (!LeftPoints(player).empty()) player.Push("push.bulb", {{std::to_string(pointsId), true}});
    return {};
}

}  // namespace RechargePoints
}  // namespace

void AddRechargePointHandlers(DevServer& server) {
    using namespace RechargePoints;
    server.Handle("get.christmas.accumulate.recharge", TellPoints);
    server.Handle("get.christmas.accumulate.recharge.reward", ClaimPoints);
    MailWhatIsLeft(server, pointsId, LeftPoints);
    OnActivityLogin(server, pointsId, [](DevPlayer& player, DevValue& element, DevValue&) {
        element["bulb"] = !LeftPoints(player).empty();
    });
    server.OnPack(pointsId, {.Hear = CountPoints});
    server.On("recharge.points", [](DevPlayer& player, const DevValue& data) {
        // Credits the neighbour in "by" with the dollars that CountPoints sent along.
        EarnPoints(player.Server.Player(data["by"].Text()), data["dollars"].Double());
    });
    DevRankings::PayRanks(server, pointsId, RankPoints);
}
