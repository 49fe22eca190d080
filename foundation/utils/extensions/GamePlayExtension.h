#pragma once
// The ground under a point: what a ray from above meets first among the colliders of a layer. Only tests use it.

#include <string>

#include "engine/math/Vector.h"

namespace GamePlayExtension {
float GetHeight(const std::string& layer, float x, float z);    // 0 over nothing
Vector3 GetNormal(const std::string& layer, float x, float z);  // up over nothing
Vector3 GetTerrainPosition(const std::string& layer, float x, float z);
}  // namespace GamePlayExtension
