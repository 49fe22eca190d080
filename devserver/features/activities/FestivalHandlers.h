#pragma once
// What the festivals' events make of their tiles, for DevHunts.cpp.

#include "devserver/features/worldmap/DevHunts.h"

namespace DevFestivals {

using Team = DevHunt::Team;

// The holders of a ranking, each with what his rank brings; those behind the last that brings something have its rewards.
// Places that nobody holds yet are told, too.
DevValue WithRewards(const DevValue& ranking, const DevValue& rewards);
// The same by ranges, each {"min": 2, "max": 10, "reward": [...]}; those behind them get nothing.
DevValue WithRangeRewards(const DevValue& ranking, const DevValue& ranges);

// He gets by mail what his place in such a ranking, or his alliance's, brings.
void PayPlace(DevPlayer& player, const DevValue& ranked);
// When the event is over. So it reads what was kept of him with ActivityRecord.
using Ranked = std::function<DevValue(DevPlayer&)>;
void PayRanks(DevServer& server, int32_t activityId, Ranked ranked);
// Likewise, and the command tells it while the event runs.
void RankPlayers(DevServer& server, int32_t activityId, const char* command, Ranked ranked);
void RankAlliances(DevServer& server, int32_t activityId, const char* command, Ranked ranked);
// "rank" and "score" of an own place in it. 0: none.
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
DevValue HandOutRedPackage(DevPlayer& player);  // answers its "uuid"

}  // namespace DevFestivals
