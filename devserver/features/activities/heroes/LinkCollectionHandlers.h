#pragma once
// Collections of heroes, planes, looks of the Command Centre and robots.

#include "devserver/DevPlayer.h"

bool OwnsCollected(DevPlayer& player, const DevValue& item);  // its kind is "t", which one is "ri"
// Keeps in the state's "waits" how many he owns and hasn't activated: "active" lists their "i". Returns whether
// that number grew.
bool CountWaiting(DevPlayer& player, const DevValue& items, DevValue& state);
