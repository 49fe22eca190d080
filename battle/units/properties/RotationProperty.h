#pragma once
// The 360 directions over the ground in which units turn: by whole degrees, clockwise as seen from above, from forward.

#include "engine/math/Vector.h"

namespace RotationProperty {
const Vector3& Forward(int32_t degree);  // of any turn
int32_t DegreeOf(const Vector3& direction);
}  // namespace RotationProperty
