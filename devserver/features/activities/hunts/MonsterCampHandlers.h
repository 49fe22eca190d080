#pragma once
// The monsters' camp, for other features.

#include "devserver/DevPlayer.h"

constexpr int32_t monsterCampId = 57017;

DevValue TellMonsterCamp(DevPlayer& player);            // refused while the event doesn't run
DevValue AddBullets(DevPlayer& player, int64_t count);  // returns the effect of the item that held them
// The assistant hits like this: he opens a fallen camp's box before the next hit.
DevValue HitMonsterCamp(DevPlayer& player, int32_t times);
