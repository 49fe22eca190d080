#pragma once
// The bunkers of the battle league: their details and who may enter them, for DevForts.cpp.

#include "devserver/features/worldmap/WorldHandlers.h"

namespace DevBattleLeague {

DevValue TellFort(const DevWorld& world, const DevValue& fort);
bool MayEnterFort(DevPlayer& lord, const DevValue& fort);

}  // namespace DevBattleLeague
