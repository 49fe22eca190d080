#pragma once
// The points on the battlefield of the toy soldiers' headquarters. Many can stand on one, and attack each other there.

#include "devserver/features/worldmap/DevHunts.h"

namespace DevToyWar {

DevValue TellPoint(DevPlayer& viewer, const DevValue& point);
void TakePoint(DevPlayer& lord, const DevHunt::Team& team, const DevValue& point);  // or his troops turn back
void CheckReady(DevPlayer& lord, const DevValue& point);                            // refused until the fight begins
DevValue Marks(DevPlayer& viewer);                                                  // for the mini-map
void CheckWay(DevPlayer& lord, const DevValue& march, int64_t point);               // refused unless it is adjacent

}  // namespace DevToyWar
