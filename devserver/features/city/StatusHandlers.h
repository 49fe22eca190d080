#pragma once
// Statuses, for the features that begin one.

#include "config/general/PresentationTables.h"
#include "config/types/GameEffect.h"
#include "devserver/DevPlayer.h"

// Ends the others of its group. Returns "effectState", "status" and "oldStatus", as in the reply to an item.
DevValue BeginStatus(DevPlayer& player, const StatusConfigLine& status);

double EffectOfStatuses(DevPlayer& player, GameEffect effect);  // of those that run
