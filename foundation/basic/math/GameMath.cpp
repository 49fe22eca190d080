/*
 * Stateless helpers for angles, planes and arcs, and two curves evaluated by a ratio. The arc in
 * space takes its height from the one-dimensional curve, whose middle value comes from
 * CalcParabolaControlPoint.
 */
#include "foundation/basic/math/GameMath.h"

// The remainder is taken from the nearest multiple of 360, and a tie goes to the even one: 190
// gives -170, 180 stays 180, but 540 gives -180.
float GameMath::ClampAngle180(float value) { return std::remainder(value, 360.0f); }

float GameMath::YawRadian(float fX, float fY) {
    if (fX == 0 && fY == 0) return 0;
    const Vector3 direction = Vector3(fX, 0, fY).Normalized();
    const float angle = std::acos(direction.z);
    return direction.x < 0 ? -angle : angle;
}

float GameMath::SafeDivide(float a, float b) { return b == 0 ? 0 : a / b; }

Vector3 GameMath::Intersection(const Vector3& point, const Vector3& forward, const Vector3& origin,
                               const Vector3& normal) {
    return point + forward * ((Dot(normal, origin) - Dot(normal, point)) / Dot(normal, forward));
}

float GameMath::CalcParabolaControlPoint(float y1, float y2, float distance) {
    return std::max(y1, y2) + std::pow(distance, 1.15f);  // above 1: longer arcs are steeper
}

float CurveBSpline1D::CalcValueByRatio(float ratio) const {
    const float rest = 1 - ratio;
    // The factors add up to 1. At 0.5 they are 1/4, 1/2 and 1/4, so the middle value attracts the
    // curve without being reached in general.
    return rest * rest * mStart + 2 * ratio * rest * mMiddle + ratio * ratio * mEnd;
}

CurveParabola3D::CurveParabola3D(const Vector3& v1, const Vector3& v3)
    : mStart(v1),
      mGroundOffset((v3 - v1).Flat()),
      mHeight(v1.y, GameMath::CalcParabolaControlPoint(v1.y, v3.y, mGroundOffset.Length()), v3.y) {}

Vector3 CurveParabola3D::CalcValueByRatio(float ratio) const {
    const Vector3 ground = mStart + mGroundOffset * ratio;
    return {ground.x, mHeight.CalcValueByRatio(ratio), ground.z};
}
