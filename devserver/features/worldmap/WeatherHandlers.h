#pragma once
// What the weather leaves on the map, for DevHunts.cpp.

#include "devserver/features/worldmap/DevHunts.h"

namespace DevWeather {

void ShowTargets(DevPlayer& player);  // around his city. Tests meet none before he searches for one
DevValue Tell(DevPlayer& viewer, const DevValue& target);
void StrikeRaindrop(DevPlayer& lord, const DevHunt::Team& team, const DevValue& raindrop);  // a blow for each lord
void StrikeStone(DevPlayer& lord, const DevHunt::Team& team, const DevValue& stone);

}  // namespace DevWeather
