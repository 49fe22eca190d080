#pragma once
// Shared by the events in which points count up one ladder until the end, and rank players and alliances: the world
// boss, the visitors, the service centre. A constant of this class names the event's rules in its file:
//
//   "kingdom": {"worldBoss": {"stages": [{"score": "1000", "reward": [...]}], "ranks": [{"reward": [...]}],
//                             "store": [{"needs": 0, "goods": [{"id": "200203", "coin": 30, "limit": 5}]}]}}

#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevRankings.h"

// A past run with its best three, in the form that the history's window needs.
DevValue PastRun(int64_t time, const DevValue& ranking, const char* infoKey);
// Keeps what the ranking says at an event's end, for its history.
void KeepRuns(DevServer& server, int32_t activityId, const DevRankings::Ranked& ranked);
// The kept runs, each with its "best" holder, and those of `invented` that ended on other days. Without a "time" these
// are the last ones of the rota, the latest first.
DevValue PastRuns(DevPlayer& player, int32_t activityId, const char* infoKey, const DevValue& invented);

struct ScoredRun {
    int32_t ActivityId;
    const char* Rules;                    // their key
    const char* CompletePush;             // at the end, to players who are online: their result
    int64_t StrengthPerPoint;             // for neighbours, who don't play: their scores follow from their strength
    const char* ScoreKey = "user_score";  // in the push
    int64_t (*OfNeighbour)(DevPlayer& neighbour) = nullptr;  // his score, if there is more than his strength to it

    const DevValue& RulesOf(DevPlayer& player) const { return std::as_const(player.Kingdom())[Rules]; }
    int64_t ScoreOf(DevPlayer& player) const;            // also when it is over
    void Earn(DevPlayer& player, int64_t points) const;  // while it runs
    int64_t EndOf(DevPlayer& player) const { return RunningActivity(player, ActivityId)["endTime"].Long(); }

    // The best first, with the rewards of their places.
    DevValue Players(DevPlayer& player) const;
    DevValue Alliances(DevPlayer& player) const;
    DevValue Past(DevPlayer& player, const char* infoKey) const;  // its history: "user_info" or "ainfo"

    // The stages at once, the places by mail. The summary that he sees then asks for the stages if he hasn't opened the
    // page, so that the page's points must be told AsIfRunning.
    void PayAtItsEnd(DevServer& server, bool ranksAlliances = true) const;

    // ---- its store; each row opens at a certain progress of the event ----
    DevValue TellStore(DevPlayer& player, const char* neededKey) const;  // "storeInfo"
    DevValue Buy(DevPlayer& player, const SFSObject& body, EnumRewardType coin, int64_t progress) const;
};
