#pragma once
// What the festivals' events make of their tiles, for DevHunts.cpp.

#include "devserver/features/worldmap/DevHunts.h"

namespace DevFestivals {

using Team = DevHunt::Team;

// ---- the wishes of the new year (NewYearWishHandlers.cpp) ----
DevValue TellWishBox(DevPlayer& viewer, const DevValue& box);
void OpenWishBox(DevPlayer& lord, const Team& team, const DevValue& box);
DevValue TellWishBeast(DevPlayer& viewer, const DevValue& beast);
void CheckWishBeast(DevPlayer& lord, const DevValue& beast);
void StrikeWishBeast(DevPlayer& lord, const Team& team, const DevValue& beast);

// ---- the spring festival (SpringFestivalHandlers.cpp) ----
DevValue TellTent(DevPlayer& viewer, const DevValue& tent);
void CheckTent(DevPlayer& lord, const DevValue& tent);
void GuardTent(DevPlayer& lord, const Team& team, const DevValue& tent);

// ---- elf gifts (ElfGiftHandlers.cpp) ----
DevValue TellElfGift(DevPlayer& viewer, const DevValue& gift);
void StrikeElfGift(DevPlayer& lord, const Team& team, const DevValue& gift);

// ---- the Christmas boss (ChristmasBossHandlers.cpp) ----
DevValue TellChristmasBoss(DevPlayer& viewer, const DevValue& boss);
void CheckChristmasBoss(DevPlayer& lord, const DevValue& boss);

// ---- the celebration (UniversalCelebrationHandlers.cpp) ----
// Refused if he can't hand one out now. The function that does it returns its "uuid".
std::function<DevValue()> HandingOutOfRedPackage(DevPlayer& player);

}  // namespace DevFestivals
