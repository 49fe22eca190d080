#pragma once
// Angles, arcs and small curves of the game. Only tests use them.

#include "engine/math/Vector.h"

namespace GameMath {

float ClampAngle180(float value);     // the same angle from -180 to 180
float YawRadian(float fX, float fY);  // from +z towards +x; 0 for no direction
float SafeDivide(float a, float b);   // 0 for a divisor of 0
// Where a line meets the plane through a point; not finite when it never does.
Vector3 Intersection(const Vector3& point, const Vector3& forward, const Vector3& origin, const Vector3& normal);
float CalcParabolaControlPoint(float y1, float y2, float distance);  // how high an arc over a distance aims

}  // namespace GameMath

namespace Legacy {
// Zero, or the smallest number there is of either sign.
inline bool IsZero(float d) { return std::fabs(d) <= 1.401298464324817e-45f; }
}  // namespace Legacy

// A curve from the first value to the third, pulled towards the second.
class CurveBSpline1D {
public:
    CurveBSpline1D(float v1, float v2, float v3) : mStart(v1), mMiddle(v2), mEnd(v3) {}
    float CalcValueByRatio(float ratio) const;

private:
    float mStart, mMiddle, mEnd;
};

// Straight over the ground, in an arc through the air.
class CurveParabola3D {
public:
    CurveParabola3D(const Vector3& v1, const Vector3& v3);
    Vector3 CalcValueByRatio(float ratio) const;

private:
    Vector3 mStart, mGroundOffset;
    CurveBSpline1D mHeight;
};
