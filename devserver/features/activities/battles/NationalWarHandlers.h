#pragma once
// The flags and outposts on the battlefield of the national war. Side 1 fights side 2.
// DevForts.cpp asks for the forts, and DevHunts.cpp for the boxes.

#include "devserver/features/worldmap/DevHunts.h"

namespace DevNationalWar {

DevValue TellFort(const DevWorld& world, const DevValue& fort);
bool MayEnterFort(DevPlayer& lord, const DevValue& fort);
DevValue TellBox(DevPlayer& viewer, const DevValue& box);
void OpenBox(DevPlayer& lord, const DevHunt::Team& team, const DevValue& box);  // the first to arrive gets it
int32_t BonusOf(DevPlayer& lord);  // by how many percent his side's flags strengthen him

}  // namespace DevNationalWar
