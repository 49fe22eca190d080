#pragma once
// What items do for the pass.

#include "devserver/DevPlayer.h"

void CheckPassTakesScore(DevPlayer& player);              // refused after its end, and at the highest level
DevValue AddPassScore(DevPlayer& player, int64_t score);  // returns the data for the client
