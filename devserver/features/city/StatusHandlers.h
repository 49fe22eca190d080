#pragma once
// Statuses, for the features that begin one.

#include "config/general/PresentationTables.h"
#include "config/types/GameEffect.h"
#include "devserver/DevPlayer.h"

// Ends those of its group. Answers "effectState", "status" and "oldStatus", as the reply to an item tells them.
DevValue BeginStatus(DevPlayer& player, const StatusConfigLine& status);

double EffectOfStatuses(DevPlayer& player, GameEffect effect);  // of those that run
