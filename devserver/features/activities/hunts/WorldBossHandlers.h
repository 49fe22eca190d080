#pragma once
// While the event of the world boss runs, each blow against it brings debris for the event's store.

#include "devserver/DevPlayer.h"

namespace DevWorldBoss {
DevRewards DebrisOf(DevPlayer& player, const DevValue& monster, int64_t damage);  // none of other monsters
}
