#pragma once
// Rankings of an event's players, and the invented scores of neighbours, who don't play.

#include "devserver/DevPlayer.h"

struct ActivityRun {
    int64_t start, end;  // milliseconds
};

// ---- rankings. DevRankings.h adds the rewards ----

using ScoreOfPlayer = std::function<int64_t(DevPlayer& player)>;

// His kingdom's players, or others, who have a score, the best first: "i" and "user_info" of each.
DevValue RankingOf(DevPlayer& player, const ScoreOfPlayer& scoreOf);
DevValue RankingOf(const std::vector<DevPlayer*>& players, const ScoreOfPlayer& scoreOf);
// Ranks players by a time, the shortest first. A time of 0: he has none.
DevValue FastestOf(DevPlayer& player, const ScoreOfPlayer& timeOf);
// Their alliances, by the sums of their members' scores: "i" and "ainfo" of each.
DevValue AllianceRankingOf(DevPlayer& player, const ScoreOfPlayer& scoreOf);
// Sorts rows that have a "score" under that key, and adds the place of each as "i".
DevValue BestFirst(DevValue ranking, const char* infoKey);

// ---- neighbours ----

// How good a neighbour is at events: "strength" of his "kept" in the files, in the order of the neighbours' powers. It
// never changes, so that no score falls with his troops.
int64_t StrengthOf(DevPlayer& neighbour);
// A score. It grows until the event's end, by `step`: what a single deed brings.
int64_t NeighbourScore(DevPlayer& neighbour, int32_t activityId, int64_t strengthPerPoint, int64_t step = 1);
// The same for the player and his neighbours: his own is in the event's record, under `key`.
int64_t ScoreIn(DevPlayer& player, int32_t activityId, std::string_view key, int64_t strengthPerPoint,
                int64_t step = 1);
// The time of a game: the stronger he is, the faster he was. Some have none until later in the event.
int64_t NeighbourTime(DevPlayer& neighbour, int32_t activityId, int64_t fastest, int64_t slowest);
// Likewise the best result of a single game.
int64_t NeighbourBest(DevPlayer& neighbour, int32_t activityId, int64_t worst, int64_t best);
// A rating in an arena. He has it from the beginning, so that rivals of a similar score are as strong.
int64_t NeighbourRating(DevPlayer& neighbour, int64_t strengthPerPoint);
// How much of his usual score a neighbour reaches in that round or run: from 51 to 100 percent.
int64_t NeighbourForm(DevPlayer& neighbour, int64_t round);
// How much he has earned by now of the score that he will have at the end of a run or a round.
int64_t EarnedSoFar(DevPlayer& neighbour, const ActivityRun& run, int64_t score);
