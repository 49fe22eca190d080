#pragma once
// Collections of heroes, planes, looks of the Command Center and robots.

#include "devserver/DevPlayer.h"

bool OwnsCollected(DevPlayer& player, const DevValue& item);  // its kind is "t", which one is "ri"
