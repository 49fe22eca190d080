#pragma once
// The mines on an alliance's ground.

#include <string>

#include "engine/core/Unbuilt.h"

namespace AreaMineSpec {
inline std::string GetSuperMineNameByType(int32_t type) { return Unbuilt(); }
}  // namespace AreaMineSpec
