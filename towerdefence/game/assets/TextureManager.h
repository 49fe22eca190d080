#pragma once
// The sprites that the windows of the tower defence show.

#include "engine/core/Unbuilt.h"

namespace TD::TextureManager {
inline void Destory() { Unbuilt(); }
}  // namespace TD::TextureManager
