#pragma once
// What the events share whose points climb one ladder until they end, and rank him and his alliance: the world boss, the
// visitors, the service centre. A row of these in the event's file names it to all functions here:
//
//   "kingdom": {"worldBoss": {"stages": [{"score": "1000", "reward": [...]}], "ranks": [{"reward": [...]}],
//                             "store": [{"needs": 0, "goods": [{"id": "200203", "coin": 30, "limit": 5}]}]}}

#include "devserver/features/activities/ActivityHandlers.h"

// A past run, as the history's window is told its best three.
DevValue PastRun(int64_t time, const DevValue& ranking, const char* infoKey);
// Those of all past runs. Nothing is kept of them: his neighbours did in each what they do now, and he wasn't there.
DevValue PastRuns(const DevValue& ranking, const char* infoKey, const std::vector<int64_t>& ends);

struct ScoredRun {
    int32_t ActivityId;
    const char* Rules;         // their key
    const char* CompletePush;  // at the end, to who has seen it run: what he has reached
    int64_t PowerPerPoint;     // of his neighbours, who don't play: the stronger one is, the more he has scored
    const char* ScoreKey = "user_score";  // in the push

    const DevValue& RulesOf(DevPlayer& player) const { return std::as_const(player.Kingdom())[Rules]; }
    int64_t ScoreOf(DevPlayer& player) const;            // also when it is over
    void Earn(DevPlayer& player, int64_t points) const;  // while it runs
    int64_t EndOf(DevPlayer& player) const { return RunningActivity(player, ActivityId)["endTime"].Long(); }

    // The best first, with the rewards of their places.
    DevValue Players(DevPlayer& player) const;
    DevValue Alliances(DevPlayer& player) const;
    DevValue PastPlayers(DevPlayer& player) const;  // as the history's window is told them
    DevValue PastAlliances(DevPlayer& player) const;

    void PayAtItsEnd(DevServer& server) const;  // the stages at once, the places by mail

    // ---- its store: each row opens once the event has come so far ----
    DevValue TellStore(DevPlayer& player, const char* neededKey) const;  // "storeInfo"
    DevValue Buy(DevPlayer& player, const SFSObject& body, EnumRewardType coin, int64_t progress) const;
};
