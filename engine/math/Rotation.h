#pragma once
// Rotations and 4 x 4 matrices. The world is left-handed: x right, y up, z forward. Euler degrees turn about z, then x,
// then y; 90 degrees about y turn (0, 0, 1) into (1, 0, 0).

#include "engine/math/Vector.h"

constexpr float Pi = 3.14159265358979f;
constexpr float DegreesToRadians = Pi / 180;
constexpr float RadiansToDegrees = 180 / Pi;

struct Quaternion {
    float x = 0, y = 0, z = 0, w = 1;

    static Quaternion Euler(const Vector3& degrees);
    static Quaternion Euler(float x, float y, float z) { return Euler({x, y, z}); }
    static Quaternion AngleAxis(float degrees, const Vector3& axis);
    static Quaternion LookRotation(const Vector3& forward, const Vector3& up = Vector3::Up);
    static Quaternion FromToRotation(const Vector3& from, const Vector3& to);
    static Quaternion Lerp(const Quaternion& a, const Quaternion& b, float t);   // normalised linear
    static Quaternion Slerp(const Quaternion& a, const Quaternion& b, float t);  // along the sphere
    static float Angle(const Quaternion& a, const Quaternion& b);                // degrees

    Vector3 EulerAngles() const;  // each from 0 to below 360
    Quaternion Inverse() const { return {-x, -y, -z, w}; }
    Quaternion Normalized() const;
    Quaternion operator*(const Quaternion& b) const;  // b turns first
    Vector3 operator*(const Vector3& v) const;
    bool operator==(const Quaternion&) const = default;
};

struct Matrix {  // m[row][column], columns are the axes
    float m[4][4] = {{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, 0}, {0, 0, 0, 1}};

    static Matrix Placed(const Vector3& position, const Quaternion& rotation, const Vector3& scale);
    static Matrix Perspective(float verticalDegrees, float aspect, float near, float far);
    static Matrix Orthographic(float halfHeight, float aspect, float near, float far);

    Matrix operator*(const Matrix& b) const;
    Vector3 Point(const Vector3& p) const;         // no divide
    Vector3 PointDivided(const Vector3& p) const;  // the full transform with its divide
    Vector3 Direction(const Vector3& d) const;
    Vector3 Column(int column) const { return {m[0][column], m[1][column], m[2][column]}; }
    Matrix Inverse() const;  // a direction of scale 0 gives 0
};

struct Ray {
    Vector3 origin;
    Vector3 direction;  // has length 1
    Vector3 At(float distance) const { return origin + direction * distance; }
    // Distance to the plane through a point; false when they are parallel. Hits behind the origin have a distance
    // below 0: a caller refuses or takes them.
    bool Plane(const Vector3& normal, const Vector3& point, float& distance) const;
    bool Box(const Bounds& box, float& distance) const;
};
