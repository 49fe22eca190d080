/*
 * Serves events that are scored over a whole run instead of by rounds: points, rankings, stage
 * rewards at the end, past runs and a store. PayAtItsEnd connects a ScoredRun to the server's
 * events, and its handlers pay the player and keep the final rankings with him. Past later shows
 * these, and invents rankings for the other finished runs of the rota. Points and purchases live
 * in the state of the activity, the kept rankings in "pastRuns".
 */
#include "devserver/features/activities/ScoredRuns.h"

namespace {

void KeepRun(DevPlayer& player, int32_t activityId, const DevValue& ranking) {
    if (ranking.Size() == 0) return;
    const DevValue& first = ranking.At(0);
    // The first row tells whether alliances or players are ranked, and the two histories are kept
    // apart by this key.
    const char* infoKey = first.Has("ainfo") ? "ainfo" : "user_info";
    if (!first.Has(infoKey)) return;  // nobody has taken part
    const DevValue* element = FindActivity(player, activityId);
    // If the element is already gone, the present stands in for the end. PastRuns therefore
    // compares days, not exact times.
    const int64_t end = element ? (*element)["endTime"].Long() : player.Now();
    player.Kept["pastRuns"][std::to_string(activityId)][infoKey].Add(
        PastRun(end, ranking, infoKey).With({{"best", first[infoKey]}}));
}

}  // namespace

DevValue PastRun(int64_t time, const DevValue& ranking, const char* infoKey) {
    // Rows without a holder are skipped and don't use up a rank, so the winners are numbered 1 to
    // 3 without gaps.
    constexpr int32_t best = 3;
    DevValue winners = DevValue::List();
    for (const DevValue& place : ranking)
        if (const DevValue& info = place[infoKey]; !info.IsNone() && winners.Size() < best)
            winners.Add(info.Only({"name", "abbr"}).With({{"rank", winners.Size() + 1}, {"damage", info["score"]}}));
    return {{"time", time}, {"rankList", winners}};
}

void KeepRuns(DevServer& server, int32_t activityId, const DevRankings::Ranked& ranked) {
    // Copies what it needs, as the handler outlives this call. The event comes for other
    // activities, too, hence the check of the id.
    server.On("activity.over", [=](DevPlayer& player, const DevValue& event) {
        if (event["id"].Int() == activityId) KeepRun(player, activityId, ranked(player));
    });
}

DevValue PastRuns(DevPlayer& player, int32_t activityId, const char* infoKey, const DevValue& invented) {
    // Read as const, so that merely looking at the history can't add empty entries to what is
    // kept.
    const DevValue& kept = std::as_const(player.Kept)["pastRuns"][std::to_string(activityId)][infoKey];
    std::vector<int64_t> ends;
    for (const ActivityRun& run : RotaOf(player, std::to_string(activityId)))
        if (run.end <= player.Now()) ends.push_back(run.end);
    // Latest first: the first invented run without a time gets the latest end, the next one the
    // end before it.
    std::ranges::sort(ends, std::greater());
    DevValue runs = DevValue::List();
    for (const DevValue& run : kept) runs.Add(run);
    auto nextEnd = ends.begin();
    for (DevValue run : invented) {
        if (!run.Has("time") && nextEnd != ends.end()) {
            run["time"] = *nextEnd;
            ++nextEnd;
        }
        const auto isOfSameDay = [&](const DevValue& other) {
            // Whole days since the epoch: an end and a moment some hours later on the same day
            // count as one run.
            return other["time"].Long() / DayMs == run["time"].Long() / DayMs;
        };
        // What was really kept wins over an invention for the same day. Invented runs for which no
        // end was left have no time and are dropped.
        if (run.Has("time") && std::ranges::none_of(kept, isOfSameDay)) runs.Add(run);
    }
    return runs;
}

// ---- points ----

int64_t ScoredRun::ScoreOf(DevPlayer& player) const {
    if (!player.IsNeighbour()) return ActivityRecord(player, ActivityId)["score"].Long();
    // A run's own formula comes first. Past uses StrengthPerPoint in either case.
    return OfNeighbour ? OfNeighbour(player) : NeighbourScore(player, ActivityId, StrengthPerPoint);
}

void ScoredRun::Earn(DevPlayer& player, int64_t points) const {
    // Points that come outside the run are dropped, so callers needn't check for it.
    if (IsActivityRunning(player, ActivityId)) ActivityState(player, ActivityId)["score"] += points;
}

DevValue ScoredRun::Players(DevPlayer& player) const {
    return DevRankings::WithRewards(RankingOf(player, [this](DevPlayer& each) { return ScoreOf(each); }),
                                    RulesOf(player)["ranks"]);
}

DevValue ScoredRun::Alliances(DevPlayer& player) const {
    return DevRankings::WithRewards(AllianceRankingOf(player, [this](DevPlayer& each) { return ScoreOf(each); }),
                                    RulesOf(player)["ranks"]);
}

// For runs in which he took no part, the neighbours' scores are invented, and vary from run to run.
DevValue ScoredRun::Past(DevPlayer& player, const char* infoKey) const {
    DevValue invented = DevValue::List();
    for (const ActivityRun& run : RotaOf(player, std::to_string(ActivityId))) {
        // The rota also has runs that are under way or still to come; only finished ones have a
        // result.
        if (run.end > player.Now()) continue;
        const auto scoreOf = [&](DevPlayer& each) -> int64_t {
            // The player himself gets 0 here; runs whose result was kept for him replace these in
            // PastRuns.
            if (!each.IsNeighbour()) return 0;
            // The form is a percentage: a rating of 500 with a form of 80 gives 400.
            return NeighbourRating(each, StrengthPerPoint) * NeighbourForm(each, run.end / DayMs) / 100;
        };
        // Compares the text. Comparing the bare pointers would compare addresses.
        const bool areAlliances = std::string_view(infoKey) == "ainfo";
        const DevValue ranking = areAlliances ? AllianceRankingOf(player, scoreOf) : RankingOf(player, scoreOf);
        invented.Add(PastRun(run.end, ranking, infoKey));
    }
    return PastRuns(player, ActivityId, infoKey, invented);
}

// ---- the end ----

void ScoredRun::PayAtItsEnd(DevServer& server, bool ranksAlliances) const {
    // The name is built from the run's rules, so that several runs on one server don't answer each
    // other's timers.
    const std::string ended = std::string(Rules) + ".ended";
    OnActivityLogin(
        server, ActivityId,
        [ended](DevPlayer& player, DevValue& element, DevValue& state) {
            // This runs at each login. Without the mark, every login would set another timer, and
            // the stages would be paid once for each.
            if (state["waits"].Bool()) return;
            state["waits"] = true;
            player.LaterAt(element["endTime"].Long(), ended);
        },
        /*alsoBefore=*/true);
    // The run is captured by value, since the handler is called long after this method has
    // returned.
    server.On(ended, [run = *this](DevPlayer& player, const DevValue&) {
        const int64_t score = run.ScoreOf(player);
        // The score is read only now, at the end, so it has all points earned since the timer was
        // set. Without a reached stage there is no message.
        const DevValue reached = PayLadder(player, run.ActivityId, run.RulesOf(player)["stages"], score);
        if (reached.Size() > 0) player.Push(run.CompletePush, {{run.ScoreKey, score}, {"phase", reached}});
    });
    for (const auto ranked : {&ScoredRun::Players, &ScoredRun::Alliances}) {
        if (ranked == &ScoredRun::Alliances && !ranksAlliances) continue;
        // The same ranking is paid and kept, so the history shows the places by which rewards were
        // given.
        const auto ranking = [run = *this, ranked](DevPlayer& player) { return (run.*ranked)(player); };
        DevRankings::PayRanks(server, ActivityId, ranking);
        KeepRuns(server, ActivityId, ranking);
    }
}

// ---- the store. What he has bought of each of the goods is kept while the event runs ----

DevValue ScoredRun::TellStore(DevPlayer& player, const char* neededKey) const {
    const DevValue& bought = std::as_const(ActivityState(player, ActivityId))["bought"];
    DevValue rows = DevValue::List();
    for (const DevValue& row : RulesOf(player)["store"]) {
        DevValue goods = row["goods"];
        for (DevValue& each : goods)
            if (each.Has("limit")) each["limit"] -= bought[each["id"].Text()].Long();
        rows.Add({{neededKey, row["needs"].Int()}, {"reward", goods}});
    }
    return rows;
}

DevValue ScoredRun::Buy(DevPlayer& player, const SFSObject& body, EnumRewardType coin, int64_t progress) const {
    const std::string id = body.GetUtfString("itemId");
    const int32_t count = body.GetInt("num");
    DevValue& bought = ActivityState(player, ActivityId)["bought"][id];
    // A count below 1 would make the price zero or negative.
    if (count < 1) throw DevError("item_use_error");
    for (const DevValue& row : RulesOf(player)["store"]) {
        const DevValue* goods = row["goods"].Find("id", id);
        if (!goods) continue;
        if (row["needs"].Long() > progress) throw DevError("event_store_locked");
        // With a limit of 5 and 3 bought, 2 are left: a count of 2 passes, a count of 3 is refused
        // as a whole.
        if (goods->Has("limit") && (*goods)["limit"].Long() - bought.Long() < count) throw DevError("server_sold_out");
        // The checks come before this, and the payment before the count and the goods, so a
        // refusal up to here leaves both unchanged.
        player.Take({{coin, (*goods)["coin"].Long() * count}});
        bought = bought.Long() + count;
        return {{"reward", player.Give({DevReward::Goods(DevValue(id).Int(), count)})}};
    }
    // Reached only if no row of the store has the goods.
    throw DevError("item_not_fond");
}
