/*
 * Computes with points, directions, planes and rotations in free functions that keep no state of
 * their own. The larger ones build on the smaller: rectangle tests use line projections and
 * segment crossings, and those use the closest points of two lines. Functions with several results
 * clear them before they read their inputs, so a result must not be the same variable as an input.
 * The object functions change the node they are given, and the mouse functions read the main
 * camera and the pointer at the moment of the call.
 */
#include "foundation/utils/math/Math3D.h"

#include "engine/device/Input.h"
#include "engine/world/Camera.h"

namespace Math3D {

// ---- vectors and turns ----

Vector3 AddVectorLength(const Vector3& vector, float size) {
    const float length = vector.Length();
    // Scaling keeps the direction: (3, 4, 0) has length 5, so a size of 5 gives the factor 2 and
    // (6, 8, 0). A negative size larger than the length turns the vector round.
    return vector * ((length + size) / length);
}
Vector3 SetVectorLength(const Vector3& vector, float size) { return vector.Normalized() * size; }
// The turn that leads from A to B, in A's own frame: AddRotation(A, SubtractRotation(B, A)) gives
// B again. Rotations don't commute, so the order of the factors matters.
Quaternion SubtractRotation(const Quaternion& B, const Quaternion& A) { return A.Inverse() * B; }
Quaternion AddRotation(const Quaternion& A, const Quaternion& B) { return A * B; }
Vector3 TransformDirectionMath(const Quaternion& rotation, const Vector3& vector) { return rotation * vector; }
Vector3 InverseTransformDirectionMath(const Quaternion& rotation, const Vector3& vector) {
    return rotation.Inverse() * vector;
}
// Takes the vector into the local frame of the first rotation and out again through the second, so
// it keeps its place relative to the turning object.
Vector3 RotateVectorFromTo(const Quaternion& from, const Quaternion& to, const Vector3& vector) {
    return to * InverseTransformDirectionMath(from, vector);
}
Vector3 GetForwardVector(const Quaternion& q) { return q * Vector3::Forward; }
Vector3 GetUpVector(const Quaternion& q) { return q * Vector3::Up; }
Vector3 GetRightVector(const Quaternion& q) { return q * Vector3::Right; }
// Column 2 is the forward axis, column 1 the up axis and column 3 the position. Column 0 isn't
// read, so a mirrored matrix loses its mirroring.
Quaternion QuaternionFromMatrix(const Matrix& m) { return Quaternion::LookRotation(m.Column(2), m.Column(1)); }
Vector3 PositionFromMatrix(const Matrix& m) { return m.Column(3); }

// ---- intersections ----

bool PlanePlaneIntersection(Vector3& linePoint, Vector3& lineVec, const Vector3& plane1Normal,
                            const Vector3& plane1Position, const Vector3& plane2Normal, const Vector3& plane2Position) {
    linePoint = {};
    lineVec = Cross(plane1Normal, plane2Normal);
    // Lies in plane 2 at right angles to the common line, which makes it the shortest way from
    // plane2Position to that line.
    const Vector3 across = Cross(plane2Normal, lineVec);
    // For normals of length 1 this is the squared sine of the angle between the planes.
    const float denominator = Dot(plane1Normal, across);
    if (std::fabs(denominator) <= 0.006f) return false;  // less than 4.5 degrees apart: as good as parallel
    // With plane 1 at height 2 facing up, and plane 2 at x = 3 facing along x, across is (0, 1, 0)
    // and the factor 2, so (3, 0, 0) moves to (3, 2, 0).
    linePoint = plane2Position + across * (Dot(plane1Normal, plane1Position - plane2Position) / denominator);
    return true;
}

bool RayPlaneIntersection(Vector3& intersection, const Ray& ray, const Vector3& planeNormal,
                          const Vector3& planePoint) {
    return LinePlaneIntersection(intersection, ray.origin, ray.direction, planeNormal, planePoint);
}

bool LinePlaneIntersection(Vector3& intersection, const Vector3& linePoint, const Vector3& lineVec,
                           const Vector3& planeNormal, const Vector3& planePoint) {
    intersection = {};
    const float denominator = Dot(lineVec, planeNormal);
    if (denominator == 0) return false;
    // The quotient is a distance along the line only if lineVec has length 1. It may be negative,
    // so a plane behind linePoint is met as well.
    intersection = linePoint + SetVectorLength(lineVec, Dot(planePoint - linePoint, planeNormal) / denominator);
    return true;
}

bool LineLineIntersection(Vector3& intersection, const Vector3& linePoint1, const Vector3& lineVec1,
                          const Vector3& linePoint2, const Vector3& lineVec2) {
    intersection = {};
    const Vector3 offset = linePoint2 - linePoint1, normal = Cross(lineVec1, lineVec2);
    // The offset between the lines has no part along their common normal when both lie in one
    // plane.
    const bool inOnePlane = std::fabs(Dot(offset, normal)) < 0.0001f;
    // The squared length is the squared sine for directions of length 1, so lines less than about
    // 0.6 degrees apart count as parallel, even when they coincide.
    if (!inOnePlane || normal.SquaredLength() <= 0.0001f) return false;
    intersection = linePoint1 + lineVec1 * (Dot(Cross(offset, lineVec2), normal) / normal.SquaredLength());
    return true;
}

// Solves two linear equations which say that the connection of the two points is perpendicular to
// both lines. The directions may have any length, since a and e carry it.
bool ClosestPointsOnTwoLines(Vector3& closestPointLine1, Vector3& closestPointLine2, const Vector3& linePoint1,
                             const Vector3& lineVec1, const Vector3& linePoint2, const Vector3& lineVec2) {
    closestPointLine1 = closestPointLine2 = {};
    const float a = Dot(lineVec1, lineVec1), b = Dot(lineVec1, lineVec2), e = Dot(lineVec2, lineVec2);
    const float d = a * e - b * b;
    // d is the squared length of the cross product of the directions, so it is zero for parallel
    // lines, which have no single closest pair.
    if (d == 0) return false;
    const Vector3 r = linePoint1 - linePoint2;
    const float c = Dot(lineVec1, r), f = Dot(lineVec2, r);
    // For a line along x through the origin and one along y through (3, -2, 5), c is -3, f is 2
    // and d is 1. The factors are 3 and 2, and the points (3, 0, 0) and (3, 0, 5).
    closestPointLine1 = linePoint1 + lineVec1 * ((b * f - c * e) / d);
    closestPointLine2 = linePoint2 + lineVec2 * ((a * f - c * b) / d);
    return true;
}

// ---- projections, distances, angles ----

Vector3 ProjectPointOnLine(const Vector3& linePoint, const Vector3& lineVec, const Vector3& point) {
    // The dot product is the distance along the line only while lineVec has length 1.
    return linePoint + lineVec * Dot(point - linePoint, lineVec);
}

// Projects onto the endless line first, then falls back to the nearer end when the result lies
// outside the segment.
Vector3 ProjectPointOnLineSegment(const Vector3& linePoint1, const Vector3& linePoint2, const Vector3& point) {
    const Vector3 projected = ProjectPointOnLine(linePoint1, (linePoint2 - linePoint1).Normalized(), point);
    const int32_t side = PointOnWhichSideOfLineSegment(linePoint1, linePoint2, projected);
    if (side == 0) return projected;
    return side == 1 ? linePoint1 : linePoint2;
}

int32_t PointOnWhichSideOfLineSegment(const Vector3& linePoint1, const Vector3& linePoint2, const Vector3& point) {
    const Vector3 line = linePoint2 - linePoint1, toPoint = point - linePoint1;
    if (Dot(toPoint, line) <= 0) return 1;
    // Compares distances from the first point, so it expects a point on the line itself. On a
    // segment of length 4, a point at 3 gives 0 and one at 5 gives 2.
    return toPoint.Length() <= line.Length() ? 0 : 2;
}

float SignedDistancePlanePoint(const Vector3& planeNormal, const Vector3& planePoint, const Vector3& point) {
    // Positive on the side the normal points to, negative behind the plane.
    return Dot(planeNormal, point - planePoint);
}
Vector3 ProjectPointOnPlane(const Vector3& planeNormal, const Vector3& planePoint, const Vector3& point) {
    return point + SetVectorLength(planeNormal, -SignedDistancePlanePoint(planeNormal, planePoint, point));
}
Vector3 ProjectVectorOnPlane(const Vector3& planeNormal, const Vector3& vector) {
    return vector - planeNormal * Dot(vector, planeNormal);
}
float SignedDotProduct(const Vector3& vectorA, const Vector3& vectorB, const Vector3& normal) {
    return Dot(Cross(normal, vectorA), vectorB);
}
float SignedVectorAngle(const Vector3& referenceVector, const Vector3& otherVector, const Vector3& normal) {
    const float angle = Angle(referenceVector, otherVector);
    // The cross product turns the reference a quarter about the normal, and its sign tells which
    // side the other vector is on. From (0, 0, 1) to (1, 0, 0) about (0, 1, 0) it is +90. Opposite
    // vectors give +180.
    return SignedDotProduct(referenceVector, otherVector, normal) < 0 ? -angle : angle;
}
float AngleVectorPlane(const Vector3& vector, const Vector3& normal) {
    // A quarter turn less the angle to the normal: 0 within the plane, negative behind it.
    // Rounding can push the dot product just past 1, where acos would give NaN, hence the clamp.
    return 1.5707964f - std::acos(std::clamp(Dot(vector, normal), -1.0f, 1.0f));
}
float DotProductAngle(const Vector3& vec1, const Vector3& vec2) {
    return static_cast<float>(std::acos(std::clamp<double>(Dot(vec1, vec2), -1, 1)));
}

void PlaneFrom3Points(Vector3& planeNormal, Vector3& planePoint, const Vector3& pointA, const Vector3& pointB,
                      const Vector3& pointC) {
    const Vector3 AB = pointB - pointA, AC = pointC - pointA;
    // The order of the points decides which way the normal faces: exchanging B and C reverses it.
    planeNormal = Cross(AB, AC).Normalized();
    const Vector3 middleAB = pointA + AB / 2, middleAC = pointA + AC / 2;
    Vector3 same;
    // The lines from the middle of a side to the opposite corner meet in the centre of the
    // triangle. For (0, 0, 0), (6, 0, 0) and (0, 6, 0) that is (2, 2, 0).
    ClosestPointsOnTwoLines(planePoint, same, middleAB, pointC - middleAB, middleAC, pointB - middleAC);
}

// ---- objects ----

void LookRotationExtended(Node& node, const Vector3& alignWithVector, const Vector3& alignWithNormal,
                          const Vector3& customForward, const Vector3& customUp) {
    // The inverse on the right first brings the node's own pair onto the standard axes, then the
    // left rotation carries it to the wanted pair.
    node.SetRotation(Quaternion::LookRotation(alignWithVector, alignWithNormal) *
                     Quaternion::LookRotation(customForward, customUp).Inverse());
}

void PreciseAlign(Node& node, const Vector3& alignWithVector, const Vector3& alignWithNormal,
                  const Vector3& alignWithPosition, const Vector3& triangleForward, const Vector3& triangleNormal,
                  const Vector3& trianglePosition) {
    LookRotationExtended(node, alignWithVector, alignWithNormal, triangleForward, triangleNormal);
    // The rotation has to be set before this, because WorldPoint must see where the turned node
    // puts its own point.
    node.SetPosition(node.Position() + alignWithPosition - node.WorldPoint(trianglePosition));
}

void VectorsToTransform(Node& node, const Vector3& positionVector, const Vector3& directionVector,
                        const Vector3& normalVector) {
    node.SetPosition(positionVector);
    node.SetRotation(Quaternion::LookRotation(directionVector, normalVector));
}

// ---- the screen, and flat shapes ----

float MouseDistanceToLine(const Vector3& linePoint1, const Vector3& linePoint2) {
    const Ptr<Camera> camera = Camera::Main();
    const Vector3 pointer = Input::PointerPosition();
    const Vector3 nearest =
        ProjectPointOnLineSegment(camera->WorldToScreen(linePoint1), camera->WorldToScreen(linePoint2), pointer);
    return Distance(nearest.XY(), pointer.XY());
}

float MouseDistanceToCircle(const Vector3& point, float radius) {
    // Negative while the pointer is inside the circle.
    return Distance(Camera::Main()->WorldToScreen(point).XY(), Input::PointerPosition()) - radius;
}

// Mind the order of the corners: C comes before B here, while IsLineInRectangle takes them in
// turn.
bool IsPointInRectangle(const Vector3& point, const Vector3& rectA, const Vector3& rectC, const Vector3& rectB,
                        const Vector3& rectD) {
    const Vector3 centre = rectA + (rectC - rectA) / 2, wide = rectB - rectA, high = rectD - rectA;
    auto distance = [&](const Vector3& side) {
        return Distance(point, ProjectPointOnLine(centre, side.Normalized(), point));
    };
    // The distance from the centre line along one side is compared with half the other side. In a
    // 4 by 2 rectangle, a point 1.5 above the centre fails, as half the height is 1.
    return distance(high) <= wide.Length() / 2 && distance(wide) <= high.Length() / 2;
}

bool IsLineInRectangle(const Vector3& linePoint1, const Vector3& linePoint2, const Vector3& rectA, const Vector3& rectB,
                       const Vector3& rectC, const Vector3& rectD) {
    auto crosses = [&](const Vector3& a, const Vector3& b) {
        return AreLineSegmentsCrossing(linePoint1, linePoint2, a, b);
    };
    // A segment with both ends outside can reach the rectangle only across an edge, so the edges
    // are tried after the ends.
    return IsPointInRectangle(linePoint1, rectA, rectC, rectB, rectD) ||
           IsPointInRectangle(linePoint2, rectA, rectC, rectB, rectD) || crosses(rectA, rectB) ||
           crosses(rectB, rectC) || crosses(rectC, rectD) || crosses(rectD, rectA);
}

// Both segments are taken to lie in one plane. Parallel ones don't count as crossing, nor does a
// meeting at the first point of either, which gives side 1.
bool AreLineSegmentsCrossing(const Vector3& pointA1, const Vector3& pointA2, const Vector3& pointB1,
                             const Vector3& pointB2) {
    Vector3 onA, onB;
    return ClosestPointsOnTwoLines(onA, onB, pointA1, (pointA2 - pointA1).Normalized(), pointB1,
                                   (pointB2 - pointB1).Normalized()) &&
           PointOnWhichSideOfLineSegment(pointA1, pointA2, onA) == 0 &&
           PointOnWhichSideOfLineSegment(pointB1, pointB2, onB) == 0;
}

float LinearFunction2DBasic(float x, float Qx, float Qy) { return Qy / Qx * x; }
float LinearFunction2DFull(float x, float Px, float Py, float Qx, float Qy) {
    // Px and Qx must differ. Through (1, 2) and (3, 6), x = 2 gives 1 * 2 + 2 = 4.
    return (x - Px) * ((Qy - Py) / (Qx - Px)) + Py;
}

}  // namespace Math3D
