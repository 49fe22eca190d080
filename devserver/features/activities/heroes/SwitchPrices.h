#pragma once
// Shared by the events in which two heroes, planes or pieces of equipment exchange their growth.

#include "devserver/DevHandlers.h"

// Pays for one try by the event's terms: "t" of "a" tries are left, without limit if "a" is 0. A perfect one costs
// "c_n" of the item "c_id", or else "c_g_n" gold; any other costs "p_n", "p_id" and "p_g_n". Returns what he has left,
// for "ra" of the reply.
DevValue PaySwitch(DevPlayer& player, DevValue& terms, bool isPerfect);
