#pragma once
// The shaders of the tower defence, by name.

#include "engine/core/Unbuilt.h"

namespace TD::ShaderManager {
inline void CacheShader() { Unbuilt(); }
inline void Destory() { Unbuilt(); }
}  // namespace TD::ShaderManager
