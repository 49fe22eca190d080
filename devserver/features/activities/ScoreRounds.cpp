/*
 * Cuts the scored events into rounds, keeps a player's points by round, and ranks players and
 * alliances by them. RoundOf and PastRound find the run that a moment belongs to, and RoundIn cuts
 * it. No timer closes a round here: the first call of OwnScores in a new round files the old sums
 * under "past", so scores have to be reached through it. The rankings hand one round to ScoreOf
 * for the players they compare, and PastRounds repeats them backwards in time.
 */
#include "devserver/features/activities/ScoreRounds.h"

#include "devserver/features/activities/DevRankings.h"
#include "devserver/features/activities/ScoredRuns.h"

namespace DevScores {

DevValue& RulesOf(DevPlayer& player, const ScoreEvent& event) { return player.Kingdom()["scoreEvents"][event.name]; }

// ---- rounds ----

// Each hell round lasts one hour of the clock.
DevValue* ScoreElement(DevPlayer& player, const ScoreEvent& event) {
    DevValue* element = FindActivity(player, event.id);
    // Rounded down to the full hour: 10:25 gives 10:00 to 11:00. The times go into the element
    // itself, so RoundOf then sees a run with a single round.
    const int64_t hour = player.Now() / HourMs * HourMs;
    if (element && event.id == hellEvent.id)
        element->Merge({{"rt", hour}, {"startTime", hour}, {"endTime", hour + HourMs}});
    return element;
}

namespace {

ScoreRound RoundIn(const ActivityRun& run, const ScoreEvent& event, int64_t moment) {
    ScoreRound round{run.start, run.end};
    // Without the 1 taken off, a run of exactly three days would get an empty fourth daily round.
    // Three and a half days do have the indices 0 to 3, and the last round ends early, with the
    // run.
    round.lastIndex = std::max<int64_t>(round.last - round.first - 1, 0) / event.roundMs;
    // Moments outside the run fall into its first or last round, which PastRound relies on.
    round.index = std::clamp<int64_t>((moment - round.first) / event.roundMs, 0, round.lastIndex);
    round.begin = round.first + round.index * event.roundMs;
    round.end = std::min(round.begin + event.roundMs, round.last);
    return round;
}

}  // namespace

ScoreRound RoundOf(DevPlayer& player, const ScoreEvent& event) {
    const DevValue* element = ScoreElement(player, event);
    // All zeros without the event, so that its end is never later than the present.
    if (!element) return {};
    return RoundIn({(*element)["startTime"].Long(), (*element)["endTime"].Long()}, event, player.Now());
}

ScoreRound PastRound(DevPlayer& player, const ScoreEvent& event, int64_t moment) {
    const ScoreRound present = RoundOf(player, event);
    // Apart from the hell, this remains the present run if the rota has no earlier one. RoundIn
    // then gives its first round, which begins after the moment asked for. A moment in the pause
    // after an earlier run gives that run's last round.
    ActivityRun run{present.first, present.last};
    // The element knows the present hour alone, so a past one is computed from the moment.
    if (event.id == hellEvent.id)
        run = {moment / HourMs * HourMs, (moment / HourMs + 1) * HourMs};
    else if (moment < present.first)
        for (const ActivityRun& earlier : RotaOf(player, std::to_string(event.id)))
            if (earlier.start <= moment && earlier.end <= present.first) run = earlier;
    return RoundIn(run, event, moment);
}

DevValue PhaseOf(DevPlayer& player, const ScoreEvent& event) {
    const ScoreRound round = RoundOf(player, event);
    // Phases count from 0: three daily rounds have a "maxPhase" of 2.
    return {{"readyTime", round.begin},
            {"beginTime", round.begin},
            {"endTime", round.end},
            {"curPhase", round.index},
            {"maxPhase", round.lastIndex}};
}

DevValue ThroneSchedule(DevPlayer& player, const ScoreEvent& event) {
    const ScoreRound round = RoundOf(player, event);
    // The order matters: the event's times replace the "beginTime" and "endTime" of the round,
    // while "readyTime" and "curPhase" remain those of the round.
    return RulesOf(player, event)
        .With(PhaseOf(player, event))
        .With({{"id", event.id}, {"beginTime", round.first}, {"endTime", round.last}});
}

// ---- scores ----

namespace {

// What he had earned before he came here, beside his "score" of this round, he has earned evenly in the earlier ones.
void SpreadOverRounds(DevValue& scores, const ScoreEvent& event, const ScoreRound& round) {
    // With a total of 100 and a score of 10, 90 are left for earlier rounds: 30 for each of three.
    // In the first round there is none to take them, and the total becomes the score.
    const int64_t earlier = round.index > 0 ? scores["total"].Long() - scores["score"].Long() : 0;
    for (int64_t index = 0; index < round.index; ++index) {
        // Differences of running sums lose nothing to rounding: 100 over three rounds gives 33, 33
        // and 34.
        const int64_t before = earlier * index / round.index, after = earlier * (index + 1) / round.index;
        scores["past"][std::to_string(round.first + index * event.roundMs)] = {{"score", after - before},
                                                                               {"total", after}};
    }
    scores["total"] = earlier + scores["score"].Long();
}

}  // namespace

DevValue& OwnScores(DevPlayer& player, const ScoreEvent& event) {
    DevValue& scores = player.Kept["scores"][event.name];
    const ScoreRound round = RoundOf(player, event);
    // "round" is set below, so this happens only on the first call for an event.
    if (!scores.Has("round")) SpreadOverRounds(scores, event, round);
    if (scores.Has("round") && scores["round"].Long() != round.begin) {
        // Has to come before the resets, and before "round" is overwritten, as that is the key of
        // the finished round.
        scores["past"][scores["round"].Text()] = scores.Only({"score", "total"});
        // The kept round is older than this run, so the total starts anew. Each hell hour is a run
        // of its own.
        if (scores["round"].Long() < round.first) scores["total"] = 0;
        scores["score"] = 0;
    }
    scores["round"] = round.begin;
    return scores;
}

namespace {

// Neighbours don't play. Their invented scores grow with their strength and the time, and vary from round to round.
int64_t InventedScore(DevPlayer& neighbour, const ScoreEvent& event, int64_t begin) {
    constexpr int64_t step = 10;  // deeds bring multiples of it, but for an odd number of trained troops
    // The rating is for a day: 2400 gives 100 for an hourly round, and a form of 90 makes that 90
    // at its end.
    const int64_t usual = NeighbourRating(neighbour, /*strengthPerPoint=*/400) * event.roundMs / DayMs,
                  atEnd = usual * NeighbourForm(neighbour, begin / event.roundMs) / 100;
    return EarnedSoFar(neighbour, {begin, begin + event.roundMs}, atEnd) / step * step;
}

// His own at that round's end. If he wasn't there, the total is that of an earlier round.
int64_t OwnScore(DevPlayer& player, const ScoreEvent& event, const ScoreRound& round, const std::string& sum) {
    const DevValue& scores = OwnScores(player, event);
    // The present round isn't in "past" yet; its sums are still the live ones.
    if (scores["round"].Long() == round.begin) return scores[sum].Long();
    // If he played on days 1 and 4 only, his total for day 3 is found at day 1. His score for day
    // 3 is 0, as that search looks at a single round.
    for (int64_t begin = round.begin; begin >= (sum == "total" ? round.first : round.begin); begin -= event.roundMs)
        if (const DevValue& past = scores["past"][std::to_string(begin)]; !past.IsNone()) return past[sum].Long();
    return 0;
}

}  // namespace

int64_t ScoreOf(DevPlayer& player, const ScoreEvent& event, const ScoreRound& round, const std::string& sum) {
    if (!player.IsNeighbour()) return OwnScore(player, event, round, sum);
    int64_t score = 0;
    // Nothing is stored for neighbours. The total in the third round is the sum of three invented
    // scores, computed again at each call.
    for (int64_t begin = sum == "total" ? round.first : round.begin; begin <= round.begin; begin += event.roundMs)
        score += InventedScore(player, event, begin);
    return score;
}

// ---- rankings ----

namespace {

ScoreRanking RankingWith(const std::string& ownUid, const DevValue& ranking) {
    const DevValue place = DevRankings::PlaceIn(ranking, ownUid);
    return {ranking, place["rank"].Int(), place["score"].Long()};
}

}  // namespace

DevValue ScoreRanking::WithRewards(DevPlayer& player) const {
    // The table of ranks sets the length: with ten ranks and four holders, the last six rows show
    // rewards alone, and an eleventh holder would be left out.
    DevValue rows = player.Kingdom()["scoreEvents"]["ranks"];
    auto holder = holders.begin();
    for (DevValue& row : rows) {
        if (holder == holders.end()) break;
        row.Merge(*holder);
        ++holder;
    }
    return rows;
}

ScoreRanking PlayersByScore(DevPlayer& player, const ScoreEvent& event, const char* sum, const ScoreRound& round) {
    // The round is that of the player who asks, so everybody is compared over the same span.
    const auto scoreOf = [&](DevPlayer& each) { return ScoreOf(each, event, round, sum); };
    return RankingWith(player.GameUid, RankingOf(player, scoreOf));
}

ScoreRanking PlayersByScore(DevPlayer& player, const ScoreEvent& event, const char* sum) {
    return PlayersByScore(player, event, sum, RoundOf(player, event));
}

ScoreRanking AlliancesByScore(DevPlayer& player, const ScoreEvent& event, const char* sum, const ScoreRound& round) {
    const auto scoreOf = [&](DevPlayer& each) { return ScoreOf(each, event, round, sum); };
    return RankingWith(player["user"]["allianceId"].Text(), AllianceRankingOf(player, scoreOf));
}

ScoreRanking AlliancesByScore(DevPlayer& player, const ScoreEvent& event, const char* sum) {
    return AlliancesByScore(player, event, sum, RoundOf(player, event));
}

DevValue PastRounds(DevPlayer& player, const ScoreEvent& event, bool withAlliances) {
    constexpr int32_t maxRounds = 3;
    const char* sum = event.throneSuffix ? "total" : "score";
    DevValue players = DevValue::List(), alliances = DevValue::List();
    const ScoreRound presentRound = RoundOf(player, event);
    // While the event runs, the present round is left out as unfinished. Once it is over, its last
    // round counts, too.
    int64_t end = player.Now() < presentRound.last ? presentRound.begin : presentRound.end;
    while (players.Size() < maxRounds) {
        // One millisecond before the end lies in the round before. On day 3 this finds day 2, then
        // day 1, then the last round of an earlier run.
        const ScoreRound round = PastRound(player, event, end - 1);
        // PastRound falls back to the present run when nothing is earlier, and that round doesn't
        // begin before `end`. Without this check the loop would add it again and again.
        if (round.begin >= end) break;  // it was the first one
        end = round.begin;
        players.Add(PastRun(end, PlayersByScore(player, event, sum, round).holders, "user_info"));
        if (withAlliances) alliances.Add(PastRun(end, AlliancesByScore(player, event, sum, round).holders, "ainfo"));
    }
    DevValue reply = {{"list", players}};
    if (withAlliances) reply["alList"] = alliances;
    return reply;
}

}  // namespace DevScores
