#pragma once
// Collections of heroes, planes, looks of the Command Center and robots.

#include "devserver/DevPlayer.h"

bool OwnsCollected(DevPlayer& player, const DevValue& item);  // its kind is "t", which one is "ri"
// Those that he owns and hasn't activated; `active` lists their "i".
int32_t CountToActivate(DevPlayer& player, const DevValue& items, const DevValue& active);
