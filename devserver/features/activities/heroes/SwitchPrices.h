#pragma once
// What the events share whose two heroes or pieces take over each other's growth.

#include "devserver/DevHandlers.h"

// One of his tries and its price, as the event's terms have it. Answers what he has left, for the reply's "ra".
DevValue PaySwitch(DevPlayer& player, DevValue& terms, bool isPerfect);
