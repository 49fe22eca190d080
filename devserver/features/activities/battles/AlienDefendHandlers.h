#pragma once
// The bases of the alien defence, for DevHunts.cpp and for the item that allows more attacks.

#include "devserver/features/worldmap/DevHunts.h"

namespace DevAliens {
DevValue Tell(DevPlayer& viewer, const DevValue& part);
void CheckAttacks(DevPlayer& lord, const DevValue& wall);  // refused once he has used up his attacks on walls
void StrikeWall(DevPlayer& lord, const DevHunt::Team& team, const DevValue& part);
void StrikeCenter(DevPlayer& lord, const DevHunt::Team& team, const DevValue& center);
std::function<DevValue()> AllowanceOfAttacks(DevPlayer& player);  // refused while no aliens are there
}  // namespace DevAliens
