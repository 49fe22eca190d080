#pragma once
// The buildings that two alliances fight for: their details and who may enter them, for DevForts.cpp.

#include "devserver/features/worldmap/WorldHandlers.h"

namespace DevAllianceBattle {

DevValue TellFort(const DevWorld& world, const DevValue& fort);
bool MayEnterFort(DevPlayer& lord, const DevValue& fort);

}  // namespace DevAllianceBattle
