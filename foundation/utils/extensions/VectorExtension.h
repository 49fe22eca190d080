/*
 * Small vector helpers: rotation about an axis through the origin, flattening, and comparison with
 * tolerance.
 */
#pragma once

#include "engine/math/Rotation.h"

namespace VectorExtension {

// Only tests call the first two.
inline Vector3 V3RotateAround(const Vector3& source, const Vector3& axis, float angle) {
    return Quaternion::AngleAxis(angle, axis) * source;
}
// A negative z turns both signs round: (1, 2, -3) becomes (-1, -2).
inline Vector2 StripZ(const Vector3& source) { return source.z < 0 ? -source.XY() : source.XY(); }
inline bool Equal(Vector2 a, Vector2 b) { return Approximately(a.x, b.x) && Approximately(a.y, b.y); }
inline bool Equal(const Vector3& a, const Vector3& b) { return Equal(a.XY(), b.XY()) && Approximately(a.z, b.z); }

}  // namespace VectorExtension
