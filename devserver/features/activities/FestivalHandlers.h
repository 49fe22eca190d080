#pragma once
// Rankings with their rewards, for all events; and what the festivals' events make of their tiles, for DevHunts.cpp.

#include "devserver/features/worldmap/DevHunts.h"

namespace DevFestivals {

using Team = DevHunt::Team;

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
// The same, and the command returns the ranking while the event runs.
void RankPlayers(DevServer& server, int32_t activityId, const char* command, Ranked ranked);
void RankAlliances(DevServer& server, int32_t activityId, const char* command, Ranked ranked);
// "rank" and "score" of a player or alliance in it. 0: not ranked.
DevValue PlaceIn(const DevValue& ranking, const std::string& uid);

// ---- the wishes of the new year (NewYearWishHandlers.cpp) ----
DevValue TellWishBox(DevPlayer& viewer, const DevValue& box);
void OpenWishBox(DevPlayer& lord, const Team& team, const DevValue& box);
DevValue TellWishBeast(DevPlayer& viewer, const DevValue& beast);
void StrikeWishBeast(DevPlayer& lord, const Team& team, const DevValue& beast);

// ---- the spring festival (SpringFestivalHandlers.cpp) ----
DevValue TellTent(DevPlayer& viewer, const DevValue& tent);
void GuardTent(DevPlayer& lord, const Team& team, const DevValue& tent);

// ---- elf gifts (ElfGiftHandlers.cpp) ----
DevValue TellElfGift(DevPlayer& viewer, const DevValue& gift);
void StrikeElfGift(DevPlayer& lord, const Team& team, const DevValue& gift);

// ---- the Christmas boss (ChristmasBossHandlers.cpp) ----
DevValue TellChristmasBoss(DevPlayer& viewer, const DevValue& boss);
void CheckChristmasBoss(DevPlayer& lord, const DevValue& boss);

// ---- the celebration (UniversalCelebrationHandlers.cpp) ----
DevValue HandOutRedPackage(DevPlayer& player);  // returns its "uuid"

}  // namespace DevFestivals
