#pragma once
// What the big smash makes of its battlefield, for DevForts.cpp and DevHunts.cpp.

#include "devserver/features/worldmap/DevHunts.h"

namespace DevBigSmash {

DevValue TellBunker(const DevWorld& world, const DevValue& fort);
bool MayEnterBunker(DevPlayer& lord, const DevValue& fort);
DevValue TellCentre(DevPlayer& viewer, const DevValue& centre);
void StrikeCentre(DevPlayer& lord, const DevHunt::Team& team, const DevValue& centre);

}  // namespace DevBigSmash
