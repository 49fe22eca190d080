#pragma once
// Also used by the game server.

#include <cmath>
#include <cstdint>

namespace EquipSwitch {

// `rate` per cent of the other piece's level, rounded up.
inline int32_t LevelTakenOver(int32_t level, double rate) {
    return static_cast<int32_t>(std::ceil(level * rate / 100));
}

}  // namespace EquipSwitch
