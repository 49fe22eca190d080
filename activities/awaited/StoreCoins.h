#pragma once
// What the item store sells for events.

#include <cstdint>

#include "engine/core/Unbuilt.h"

namespace StoreCoins {
inline int32_t MonsterCampBulletItemId() { return Unbuilt(); }
}  // namespace StoreCoins
