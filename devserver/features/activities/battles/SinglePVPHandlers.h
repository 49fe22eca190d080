#pragma once
// Explorers on the battlefield of single players.

#include "devserver/DevPlayer.h"

namespace DevSinglePVP {

void Explore(DevPlayer& lord, DevValue& march);  // he has arrived

}  // namespace DevSinglePVP
