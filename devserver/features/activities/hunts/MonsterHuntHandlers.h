#pragma once
// While "Hidden Treasures" runs, monsters and some fields hold the event's item. Both are none otherwise.

#include "devserver/DevPlayer.h"

namespace DevMonsterHunt {
DevRewards DropsOf(DevPlayer& player, int32_t monsters);
DevRewards FindsIn(DevPlayer& player, int64_t field);
}  // namespace DevMonsterHunt
