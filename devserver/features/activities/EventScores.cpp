/*
 * Builds rankings out of score functions, and derives the scores of neighbours from their kept
 * strength and the clock. Rows with a positive score are collected first, then sorted and numbered
 * in one common step. Nothing is stored when a neighbour earns: his strength, the event's times
 * and the present moment give his score anew at each call.
 */
#include "devserver/features/activities/EventScores.h"

#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/worldmap/DevCrossings.h"

namespace {

// Without the activity in his list, the whole score counts. If both keys are there, "et" wins, as
// it is read last.
int64_t EarnedInActivity(DevPlayer& neighbour, int32_t activityId, int64_t score) {
    const DevValue* element = FindActivity(neighbour.Server.Player(), activityId);
    if (!element) return score;
    ActivityRun run = RunOf(*element);
    for (const char* end : {"rwdTime", "et"})  // some end with a phase in which nobody earns any more
        if (element->Has(end)) run.end = (*element)[end].Long();
    return EarnedSoFar(neighbour, run, score);
}

}  // namespace

DevValue RankingOf(DevPlayer& player, const ScoreOfPlayer& scoreOf) {
    return RankingOf(player.Server.Players(DevCrossings::KingdomOf(player)), scoreOf);
}

DevValue RankingOf(const std::vector<DevPlayer*>& players, const ScoreOfPlayer& scoreOf) {
    DevValue ranking = DevValue::List();
    for (DevPlayer* each : players) {
        const int64_t score = scoreOf(*each);
        if (score <= 0) continue;
        const DevValue user = (*each)["user"].Only({"name", "pic", "picVer", "abbr"});
        ranking.Add({{"user_info",
                      user.With({{"uid", each->GameUid}, {"sid", DevCrossings::KingdomOf(*each)}, {"score", score}})}});
    }
    return BestFirst(ranking, "user_info");
}

// Turns the times round so that a ranking by the highest score can sort them: 50 becomes 2^40 -
// 50, which beats 2^40 - 70, and the loop turns each back. Times must stay below 2^40, or
// RankingOf drops the row as one without a score.
DevValue FastestOf(DevPlayer& player, const ScoreOfPlayer& timeOf) {
    constexpr int64_t slowest = int64_t{1} << 40;
    DevValue ranking = RankingOf(player, [&](DevPlayer& each) {
        const int64_t time = timeOf(each);
        return time > 0 ? slowest - time : 0;
    });
    for (DevValue& row : ranking) row["user_info"]["score"] = slowest - row["user_info"]["score"].Long();
    return ranking;
}

DevValue AllianceRankingOf(DevPlayer& player, const ScoreOfPlayer& scoreOf) {
    DevValue ranking = DevValue::List();
    for (const DevValue& alliance : player.Kingdom()["alliances"]) {
        int64_t score = 0;
        for (DevPlayer* member : DevAlliances::Players(player.Server, alliance)) score += scoreOf(*member);
        if (score <= 0) continue;
        ranking.Add(
            {{"ainfo",
              alliance.Only({"uid", "icon", "abbr"}).With({{"name", alliance["alliancename"]}, {"score", score}})}});
    }
    return BestFirst(ranking, "ainfo");
}

DevValue BestFirst(DevValue ranking, const char* infoKey) {
    ranking.Sort(
        [=](const DevValue& a, const DevValue& b) { return a[infoKey]["score"].Long() > b[infoKey]["score"].Long(); });
    // Places count from 0, and equal scores still get different ones.
    int32_t place = 0;
    for (DevValue& row : ranking) {
        row["i"] = place;
        ++place;
    }
    return ranking;
}

int64_t StrengthOf(DevPlayer& neighbour) { return std::as_const(neighbour.Kept)["strength"].Long(); }

// Strength 1,200,000 in round 3: (33 + 20,400) % 50 = 33, so 67 percent.
int64_t NeighbourForm(DevPlayer& neighbour, int64_t round) {
    return 100 - (round * 11 + StrengthOf(neighbour) / 1000 * 17) % 50;
}

int64_t NeighbourTime(DevPlayer& neighbour, int32_t activityId, int64_t fastest, int64_t slowest) {
    constexpr int64_t averageStrength = 1'500'000, percent = 100;
    const int64_t strength = StrengthOf(neighbour);
    const int64_t playsAt = strength / 10'000 * 7 % 20;  // percent of the event; another one for each neighbour
    // At strength 1,500,000 playsAt is 150 * 7 % 20 = 10, so he has no time until more than 10
    // percent of the event is over. Between 20 and 100 he then gets 20 + 80 / 2 = 60.
    if (EarnedInActivity(neighbour, activityId, percent) <= playsAt) return 0;
    return fastest + (slowest - fastest) * averageStrength / (averageStrength + strength);
}

int64_t NeighbourBest(DevPlayer& neighbour, int32_t activityId, int64_t worst, int64_t best) {
    return NeighbourTime(neighbour, activityId, /*fastest=*/best, /*slowest=*/worst);
}

// Rounded down to whole steps: 1500 points are 750 halfway through the event, and 700 with a step
// of 100.
int64_t NeighbourScore(DevPlayer& neighbour, int32_t activityId, int64_t strengthPerPoint, int64_t step) {
    return EarnedInActivity(neighbour, activityId, NeighbourRating(neighbour, strengthPerPoint)) / step * step;
}

int64_t ScoreIn(DevPlayer& player, int32_t activityId, std::string_view key, int64_t strengthPerPoint, int64_t step) {
    if (!player.IsNeighbour()) return ActivityRecord(player, activityId)[key].Long();
    return NeighbourScore(player, activityId, strengthPerPoint, step);
}

int64_t NeighbourRating(DevPlayer& neighbour, int64_t strengthPerPoint) {
    return StrengthOf(neighbour) / strengthPerPoint;
}

int64_t EarnedSoFar(DevPlayer& neighbour, const ActivityRun& run, int64_t score) {
    const int64_t now = neighbour.Now();
    // Checked first, so that the division below is reached only with start < now < end and never
    // divides by zero.
    if (now >= run.end) return score;
    return now <= run.start ? 0 : score * (now - run.start) / (run.end - run.start);
}
