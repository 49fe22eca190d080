#pragma once
// Geometry of points, lines, planes and turns. Normals and directions have length 1, angles are radians unless named
// degrees. What answers false leaves its results at zero, unless noted. Only tests use them.

#include "engine/math/Rotation.h"

class Node;

namespace Math3D {

// ---- vectors and turns ----
Vector3 AddVectorLength(const Vector3& vector, float size);  // the zero vector has no direction: not finite
Vector3 SetVectorLength(const Vector3& vector, float size);
Quaternion SubtractRotation(const Quaternion& B, const Quaternion& A);
Quaternion AddRotation(const Quaternion& A, const Quaternion& B);
Vector3 TransformDirectionMath(const Quaternion& rotation, const Vector3& vector);
Vector3 InverseTransformDirectionMath(const Quaternion& rotation, const Vector3& vector);
Vector3 RotateVectorFromTo(const Quaternion& from, const Quaternion& to, const Vector3& vector);
Vector3 GetForwardVector(const Quaternion& q);
Vector3 GetUpVector(const Quaternion& q);
Vector3 GetRightVector(const Quaternion& q);
Quaternion QuaternionFromMatrix(const Matrix& m);
Vector3 PositionFromMatrix(const Matrix& m);

// ---- intersections ----
// The line's direction has no particular length, and stays when the planes are parallel.
bool PlanePlaneIntersection(Vector3& linePoint, Vector3& lineVec, const Vector3& plane1Normal,
                            const Vector3& plane1Position, const Vector3& plane2Normal, const Vector3& plane2Position);
bool RayPlaneIntersection(Vector3& intersection, const Ray& ray, const Vector3& planeNormal, const Vector3& planePoint);
bool LinePlaneIntersection(Vector3& intersection, const Vector3& linePoint, const Vector3& lineVec,
                           const Vector3& planeNormal, const Vector3& planePoint);
// False for lines that pass each other.
bool LineLineIntersection(Vector3& intersection, const Vector3& linePoint1, const Vector3& lineVec1,
                          const Vector3& linePoint2, const Vector3& lineVec2);
bool ClosestPointsOnTwoLines(Vector3& closestPointLine1, Vector3& closestPointLine2, const Vector3& linePoint1,
                             const Vector3& lineVec1, const Vector3& linePoint2, const Vector3& lineVec2);

// ---- projections, distances, angles ----
Vector3 ProjectPointOnLine(const Vector3& linePoint, const Vector3& lineVec, const Vector3& point);
Vector3 ProjectPointOnLineSegment(const Vector3& linePoint1, const Vector3& linePoint2, const Vector3& point);
// 0 on the segment, 1 outside at its first point (and on that), 2 beyond its second.
int32_t PointOnWhichSideOfLineSegment(const Vector3& linePoint1, const Vector3& linePoint2, const Vector3& point);
float SignedDistancePlanePoint(const Vector3& planeNormal, const Vector3& planePoint, const Vector3& point);
Vector3 ProjectPointOnPlane(const Vector3& planeNormal, const Vector3& planePoint, const Vector3& point);
Vector3 ProjectVectorOnPlane(const Vector3& planeNormal, const Vector3& vector);
float SignedDotProduct(const Vector3& vectorA, const Vector3& vectorB, const Vector3& normal);
float SignedVectorAngle(const Vector3& referenceVector, const Vector3& otherVector, const Vector3& normal);  // degrees
float AngleVectorPlane(const Vector3& vector, const Vector3& normal);
float DotProductAngle(const Vector3& vec1, const Vector3& vec2);
// The point is the middle of the three; both results are zero when they stand in a line.
void PlaneFrom3Points(Vector3& planeNormal, Vector3& planePoint, const Vector3& pointA, const Vector3& pointB,
                      const Vector3& pointC);

// ---- objects ----
// Turns it so that its own pair of directions (customForward, customUp) looks along the other pair.
void LookRotationExtended(Node& node, const Vector3& alignWithVector, const Vector3& alignWithNormal,
                          const Vector3& customForward, const Vector3& customUp);
// The same, and moves its own point trianglePosition to alignWithPosition.
void PreciseAlign(Node& node, const Vector3& alignWithVector, const Vector3& alignWithNormal,
                  const Vector3& alignWithPosition, const Vector3& triangleForward, const Vector3& triangleNormal,
                  const Vector3& trianglePosition);
void VectorsToTransform(Node& node, const Vector3& positionVector, const Vector3& directionVector,
                        const Vector3& normalVector);

// ---- the screen, and flat shapes ----
// In pixels, as the main camera sees them; so is the radius.
float MouseDistanceToLine(const Vector3& linePoint1, const Vector3& linePoint2);
float MouseDistanceToCircle(const Vector3& point, float radius);
// rectA and rectC are opposite corners. The border belongs to it.
bool IsPointInRectangle(const Vector3& point, const Vector3& rectA, const Vector3& rectC, const Vector3& rectB,
                        const Vector3& rectD);
bool IsLineInRectangle(const Vector3& linePoint1, const Vector3& linePoint2, const Vector3& rectA, const Vector3& rectB,
                       const Vector3& rectC, const Vector3& rectD);
bool AreLineSegmentsCrossing(const Vector3& pointA1, const Vector3& pointA2, const Vector3& pointB1,
                             const Vector3& pointB2);
float LinearFunction2DBasic(float x, float Qx, float Qy);  // through (0, 0) and Q
float LinearFunction2DFull(float x, float Px, float Py, float Qx, float Qy);

}  // namespace Math3D
