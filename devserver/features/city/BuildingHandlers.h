#pragma once
// What other features of the game server do with buildings.

#include "devserver/DevPlayer.h"

// It stands at this level at once, or at its highest one, and no job goes on. Answers it as replies tell it.
DevValue RaiseBuildingTo(DevPlayer& player, const DevValue& uuid, int32_t level);
DevValue& HighestBuilding(DevPlayer& player, int32_t itemId);  // of its kind, or the command is refused
