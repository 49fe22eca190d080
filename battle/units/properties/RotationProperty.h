#pragma once
// The 360 directions in which units turn, in whole degrees: clockwise as seen from above, 0 is forward.

#include "engine/math/Vector.h"

namespace RotationProperty {
const Vector3& Forward(int32_t degree);  // for any angle, also outside 0 to 359
int32_t DegreeOf(const Vector3& direction);
}  // namespace RotationProperty
