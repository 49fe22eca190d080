#pragma once
// What other features of the game server do with buildings.

#include "devserver/DevPlayer.h"

enum class EnumBuildingType : int32_t;

// Raises it to this level at once, or to its highest one, and ends its upgrade without a refund. Returns it in the form
// of replies.
DevValue RaiseBuildingTo(DevPlayer& player, const DevValue& uuid, int32_t level);
DevValue& HighestBuilding(DevPlayer& player, int32_t itemId);                // of its kind, or the command is refused
const DevValue* StandingBuilding(DevPlayer& player, EnumBuildingType type);  // null if he has none, or packed it
bool IsStored(const DevValue& building);                       // packed: it has no effects until it is placed again
bool IsSite(DevPlayer& player, const DevValue& building);      // its first level is still being built
bool GivesPower(DevPlayer& player, const DevValue& building);  // no site, and not in storage or on its way out of it
