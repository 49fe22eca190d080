#pragma once
// What the events share whose two heroes or pieces take over each other's growth.

#include "devserver/DevHandlers.h"

// One of his tries and its price, as the event's terms have it: "t" of "a" are left, without limit where "a" is 0. A perfect
// one takes "c_n" of the item "c_id", or else "c_g_n" gold; any other "p_n", "p_id" and "p_g_n". Answers what he has left,
// for the reply's "ra".
DevValue PaySwitch(DevPlayer& player, DevValue& terms, bool isPerfect);
