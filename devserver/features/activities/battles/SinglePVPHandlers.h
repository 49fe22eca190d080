#pragma once
// Explorers and rivals on the battlefield of single players.

#include "devserver/DevPlayer.h"

namespace DevSinglePVP {

void Explore(DevPlayer& lord, DevValue& march);  // he has arrived
DevValue Marks(DevPlayer& viewer);               // for the mini-map

}  // namespace DevSinglePVP
