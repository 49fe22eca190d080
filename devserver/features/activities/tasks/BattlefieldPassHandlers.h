#pragma once
// What items do for the pass.

#include "devserver/DevPlayer.h"

DevValue AddPassScore(DevPlayer& player, int64_t score);  // returns the data for the client
