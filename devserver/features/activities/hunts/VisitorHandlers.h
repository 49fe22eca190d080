#pragma once
// The visitors from afar, for DevHunts.cpp.

#include "devserver/features/worldmap/DevHunts.h"

namespace DevVisitors {

DevValue Tell(DevPlayer& viewer, const DevValue& city);
void Strike(DevPlayer& lord, const DevHunt::Team& team, const DevValue& city);
void Check(DevPlayer& lord, const DevValue& city);  // refused unless he may attack it once more

}  // namespace DevVisitors
