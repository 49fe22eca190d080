#pragma once
// The scored events, in which a player's actions earn points: the super lord, the hell rounds, the alliances' contest
// and the three around the throne. Here are their rounds, what was earned in each, and the rankings by it.

#include "devserver/features/activities/ActivityHandlers.h"

namespace DevScores {

struct ScoreEvent {
    const char* name;  // in the files, and in the throne's replies
    int32_t id;
    int64_t roundMs;
    const char* completePush;            // sent at a round's end; that of a throne event also has his alliance's result
    const char* throneSuffix = nullptr;  // of the throne's pushes; null for other events
};
inline constexpr ScoreEvent lordEvent{"lord", 57101, DayMs, "score.activity.complete"},
    hellEvent{"hell", 57016, HourMs, "hell.activity.complete"},
    allianceEvent{"alliance", 57014, DayMs, "score.al.activity.complete"};
inline constexpr const char* thronePush = "kingScore.activity.complete";
inline constexpr ScoreEvent throneEvents[] = {{"normal", 57015, DayMs, thronePush, ""},
                                              {"kill", 57040, DayMs, thronePush, ".one.kill"},
                                              {"crosskill", 57041, DayMs, thronePush, ".cross.kill"}};

DevValue& RulesOf(DevPlayer& player, const ScoreEvent& event);  // in its file

// ---- rounds ----

// None if he hasn't been sent the event.
DevValue* ScoreElement(DevPlayer& player, const ScoreEvent& event);

struct ScoreRound {
    int64_t first = 0, last = 0;  // the event's times
    int64_t begin = 0, end = 0;
    int32_t index = 0, lastIndex = 0;
};

ScoreRound RoundOf(DevPlayer& player, const ScoreEvent& event);  // the present one
// The latest round that had begun at an earlier moment. The present one if there was none.
ScoreRound PastRound(DevPlayer& player, const ScoreEvent& event, int64_t moment);
DevValue PhaseOf(DevPlayer& player, const ScoreEvent& event);         // the present round for the client
DevValue ThroneSchedule(DevPlayer& player, const ScoreEvent& event);  // throne events show all rounds as one period

// ---- scores. `sum` is "score" for the round alone, "total" for all up to it ----

// His "score" and "total", and "past": the same at the ends of earlier rounds, by their beginnings.
DevValue& OwnScores(DevPlayer& player, const ScoreEvent& event);
int64_t ScoreOf(DevPlayer& player, const ScoreEvent& event, const ScoreRound& round, const std::string& sum);

struct ScoreRanking {
    DevValue holders;  // the best first
    int32_t ownRank;   // of the player or his alliance; 0: not ranked
    int64_t ownScore;

    // Each rank's rewards with its holder. Unlike in DevRankings, lower ranks get nothing.
    DevValue WithRewards(DevPlayer& player) const;
};

// In the present round, unless another one is given.
ScoreRanking PlayersByScore(DevPlayer& player, const ScoreEvent& event, const char* sum);
ScoreRanking PlayersByScore(DevPlayer& player, const ScoreEvent& event, const char* sum, const ScoreRound& round);
ScoreRanking AlliancesByScore(DevPlayer& player, const ScoreEvent& event, const char* sum);
ScoreRanking AlliancesByScore(DevPlayer& player, const ScoreEvent& event, const char* sum, const ScoreRound& round);

// The rankings at the end of each round. Players and alliances by the same sum: an alliance's is that of its members.
DevValue PastRounds(DevPlayer& player, const ScoreEvent& event, bool withAlliances);

}  // namespace DevScores
