#pragma once
// What the player has of the coins of events' stores: 0 while the event, or its scene, isn't there.

#include <cstdint>

#include "engine/core/Unbuilt.h"

namespace StoreCoins {
inline int64_t OfWorldBoss() { return Unbuilt(); }              // WorldBossActivity's CoCoin
inline int64_t OfServiceCenter() { return Unbuilt(); }          // ServiceCenterActivity's CoCoin
inline int32_t MonsterCampBulletItemId() { return Unbuilt(); }  // what the item store sells for that event
}  // namespace StoreCoins
