#pragma once
// The small thrones of a kingdom.

#include "engine/core/Unbuilt.h"

namespace SmallThrones {
inline void GoToNearest() { Unbuilt(); }  // on the world map
}  // namespace SmallThrones
