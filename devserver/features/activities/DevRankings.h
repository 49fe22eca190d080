#pragma once
// The rankings of events, with their rewards.

#include <functional>

#include "devserver/DevServer.h"

namespace DevRankings {

// The ranking, each holder with the rewards of his rank; holders below the last rewarded rank get its rewards. Ranks
// that nobody holds yet are included.
DevValue WithRewards(const DevValue& ranking, const DevValue& rewards);
// The same by ranges, each {"min": 2, "max": 10, "reward": [...]}; holders below them get nothing.
DevValue WithRangeRewards(const DevValue& ranking, const DevValue& ranges);

// Mails him the rewards of his rank, or of his alliance's, in such a ranking. `mail` is a text with the rank; that for
// alliances ends in "_alliance".
void PayPlace(DevPlayer& player, int32_t activityId, const DevValue& ranked,
              const std::string& mail = "event_rank_mail");
// The same at the event's end, so the function must read his data with ActivityRecord.
using Ranked = std::function<DevValue(DevPlayer&)>;
void PayRanks(DevServer& server, int32_t activityId, Ranked ranked, const std::string& mail = "event_rank_mail");
// As PayRanks, and the command also returns the ranking while the event runs. It must be whole: his own score is read
// from it.
void RankPlayers(DevServer& server, int32_t activityId, const char* command, Ranked ranked);
void RankAlliances(DevServer& server, int32_t activityId, const char* command, Ranked ranked);
// "rank" and "score" of a player or alliance in it. 0: not ranked.
DevValue PlaceIn(const DevValue& ranking, const std::string& uid);

}  // namespace DevRankings
