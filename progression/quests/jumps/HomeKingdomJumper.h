#pragma once
// Leads to a place of an event or of his alliance in his own kingdom, also while his city stands in another one.

#include "progression/quests/jumps/QuestJumpers.h"

QuestJumper HomeKingdomJumper(int64_t locationId);
