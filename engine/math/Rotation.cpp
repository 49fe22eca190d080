#include "engine/math/Rotation.h"

#include <limits>
#include <utility>

// ---- rotations ----

namespace {

// The cosine of half the angle between them.
float Dot(const Quaternion& a, const Quaternion& b) { return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w; }

// Of the matrix whose columns are x, y and z. It divides by the largest part of the result.
Quaternion FromAxes(const Vector3& x, const Vector3& y, const Vector3& z) {
    const float trace = x.x + y.y + z.z;
    if (trace > 0) {
        const float s = std::sqrt(trace + 1) * 2;
        return {(y.z - z.y) / s, (z.x - x.z) / s, (x.y - y.x) / s, s / 4};
    }
    if (x.x > y.y && x.x > z.z) {
        const float s = std::sqrt(1 + x.x - y.y - z.z) * 2;
        return {s / 4, (y.x + x.y) / s, (z.x + x.z) / s, (y.z - z.y) / s};
    }
    if (y.y > z.z) {
        const float s = std::sqrt(1 + y.y - x.x - z.z) * 2;
        return {(y.x + x.y) / s, s / 4, (z.y + y.z) / s, (z.x - x.z) / s};
    }
    const float s = std::sqrt(1 + z.z - x.x - y.y) * 2;
    return {(z.x + x.z) / s, (z.y + y.z) / s, s / 4, (x.y - y.x) / s};
}

}  // namespace

Quaternion Quaternion::Euler(const Vector3& degrees) {
    Quaternion x = AngleAxis(degrees.x, Vector3::Right), y = AngleAxis(degrees.y, Vector3::Up),
               z = AngleAxis(degrees.z, Vector3::Forward);
    return y * x * z;
}

Quaternion Quaternion::AngleAxis(float degrees, const Vector3& axis) {
    Vector3 unit = axis.Normalized();
    float half = degrees * DegreesToRadians / 2, sine = std::sin(half);
    return {unit.x * sine, unit.y * sine, unit.z * sine, std::cos(half)};
}

Quaternion Quaternion::LookRotation(const Vector3& forward, const Vector3& up) {
    // Any direction but exactly none counts, however short: its square may be too small for a float.
    float largest = std::max({std::abs(forward.x), std::abs(forward.y), std::abs(forward.z)});
    if (largest == 0) return {};
    Vector3 z = forward / largest;
    z = z / z.Length();
    Vector3 x = Cross(up, z);
    if (x.SquaredLength() < 1e-12f) return FromToRotation(Vector3::Forward, z);  // it looks along `up`
    x = x / x.Length();
    return FromAxes(x, Cross(z, x), z).Normalized();
}

Quaternion Quaternion::FromToRotation(const Vector3& from, const Vector3& to) {
    Vector3 a = from.Normalized(), b = to.Normalized();
    float cosine = Dot(a, b);
    if (cosine < -0.999999f) {  // opposite: any axis across will do
        Vector3 axis = Cross(Vector3::Right, a);
        if (axis.SquaredLength() < 1e-6f) axis = Cross(Vector3::Up, a);
        return AngleAxis(180, axis);
    }
    Vector3 axis = Cross(a, b);
    return Quaternion{axis.x, axis.y, axis.z, 1 + cosine}.Normalized();
}

Quaternion Quaternion::Lerp(const Quaternion& a, const Quaternion& b, float t) {
    t = std::clamp(t, 0.0f, 1.0f);
    float sign = Dot(a, b) < 0 ? -1.0f : 1.0f;
    float s = 1 - t, u = t * sign;
    return Quaternion{a.x * s + b.x * u, a.y * s + b.y * u, a.z * s + b.z * u, a.w * s + b.w * u}.Normalized();
}

Quaternion Quaternion::Slerp(const Quaternion& a, const Quaternion& b, float t) {
    t = std::clamp(t, 0.0f, 1.0f);
    const float dot = Dot(a, b), cosine = std::abs(dot), sign = dot < 0 ? -1.0f : 1.0f;
    if (cosine > 0.9995f) return Lerp(a, b, t);  // so close that the sine below would be too small to divide by
    float angle = std::acos(cosine), sine = std::sin(angle);
    float s = std::sin((1 - t) * angle) / sine, u = std::sin(t * angle) / sine * sign;
    return {a.x * s + b.x * u, a.y * s + b.y * u, a.z * s + b.z * u, a.w * s + b.w * u};
}

float Quaternion::Angle(const Quaternion& a, const Quaternion& b) {
    float cosine = std::min(std::abs(Dot(a, b)), 1.0f);
    // Below a sixth of a degree, there is only the noise of single precision.
    return cosine > 0.999999f ? 0 : std::acos(cosine) * 2 * RadiansToDegrees;
}

Vector3 Quaternion::EulerAngles() const {
    Vector3 angles;
    float sine = 2 * (w * x - y * z);
    if (std::abs(sine) > 0.999999f) {  // looking straight up or down: all turning counts as y
        angles = {std::copysign(Pi / 2, sine), 2 * std::atan2(y, w), 0};
    } else {
        angles = {std::asin(sine), std::atan2(2 * (w * y + x * z), 1 - 2 * (x * x + y * y)),
                  std::atan2(2 * (w * z + x * y), 1 - 2 * (x * x + z * z))};
    }
    for (int axis = 0; axis < 3; ++axis) {
        float degrees = angles[axis] * RadiansToDegrees;
        if (degrees < 0) degrees += 360;
        if (degrees >= 360) degrees -= 360;  // what was hardly below 0 has been rounded up to it
        angles[axis] = degrees;
    }
    return angles;
}

Quaternion Quaternion::Normalized() const {
    float length = std::sqrt(x * x + y * y + z * z + w * w);
    return length > 0 ? Quaternion{x / length, y / length, z / length, w / length} : Quaternion();
}

Quaternion Quaternion::operator*(const Quaternion& b) const {
    return {w * b.x + x * b.w + y * b.z - z * b.y, w * b.y + y * b.w + z * b.x - x * b.z,
            w * b.z + z * b.w + x * b.y - y * b.x, w * b.w - x * b.x - y * b.y - z * b.z};
}

Vector3 Quaternion::operator*(const Vector3& v) const {
    Vector3 axis{x, y, z}, t = Cross(axis, v) * 2;
    return v + t * w + Cross(axis, t);
}

// ---- matrices ----

Matrix Matrix::Placed(const Vector3& position, const Quaternion& rotation, const Vector3& scale) {
    Vector3 x = rotation * Vector3(scale.x, 0, 0), y = rotation * Vector3(0, scale.y, 0),
            z = rotation * Vector3(0, 0, scale.z);
    return {{{x.x, y.x, z.x, position.x}, {x.y, y.y, z.y, position.y}, {x.z, y.z, z.z, position.z}, {0, 0, 0, 1}}};
}

// Both give a depth from 0 (near) to 1 (far).
Matrix Matrix::Perspective(float verticalDegrees, float aspect, float near, float far) {
    float f = 1 / std::tan(verticalDegrees * DegreesToRadians / 2);
    return {
        {{f / aspect, 0, 0, 0}, {0, f, 0, 0}, {0, 0, far / (far - near), -near * far / (far - near)}, {0, 0, 1, 0}}};
}

Matrix Matrix::Orthographic(float halfHeight, float aspect, float near, float far) {
    float span = far - near;
    return {{{1 / (halfHeight * aspect), 0, 0, 0},
             {0, 1 / halfHeight, 0, 0},
             {0, 0, 1 / span, -near / span},
             {0, 0, 0, 1}}};
}

Matrix Matrix::operator*(const Matrix& b) const {
    Matrix out;
    for (int r = 0; r < 4; ++r)
        for (int c = 0; c < 4; ++c)
            out.m[r][c] = m[r][0] * b.m[0][c] + m[r][1] * b.m[1][c] + m[r][2] * b.m[2][c] + m[r][3] * b.m[3][c];
    return out;
}

Vector3 Matrix::Point(const Vector3& p) const {
    return {m[0][0] * p.x + m[0][1] * p.y + m[0][2] * p.z + m[0][3],
            m[1][0] * p.x + m[1][1] * p.y + m[1][2] * p.z + m[1][3],
            m[2][0] * p.x + m[2][1] * p.y + m[2][2] * p.z + m[2][3]};
}

Vector3 Matrix::PointDivided(const Vector3& p) const {
    float w = m[3][0] * p.x + m[3][1] * p.y + m[3][2] * p.z + m[3][3];
    return w == 0 ? Vector3() : Point(p) / w;
}

Vector3 Matrix::Direction(const Vector3& d) const {
    return {m[0][0] * d.x + m[0][1] * d.y + m[0][2] * d.z, m[1][0] * d.x + m[1][1] * d.y + m[1][2] * d.z,
            m[2][0] * d.x + m[2][1] * d.y + m[2][2] * d.z};
}

namespace {

// A matrix, and beside it what becomes its inverse.
using InversionRows = double[4][8];

// Below the rows that are done: that with the largest number in the column.
int PivotOf(const InversionRows& rows, int column) {
    int pivot = column;
    for (int row = column + 1; row < 4; ++row)
        if (std::abs(rows[row][column]) > std::abs(rows[pivot][column])) pivot = row;
    return pivot;
}

// Subtracts as much of the pivot's row, which has a 1 in the column, as leaves a 0 there.
void ClearColumn(double (&row)[8], int column, const double (&pivotRow)[8]) {
    const double factor = row[column];
    if (factor == 0) return;
    for (int i = 0; i < 8; ++i) row[i] -= factor * pivotRow[i];
}

// Leaves a 1 in the column's own row, and 0 in the others. A column that has only 0 clears its row.
void SolveColumn(InversionRows& rows, int column) {
    const int pivot = PivotOf(rows, column);
    if (std::abs(rows[pivot][column]) < 1e-30) {
        for (double& each : rows[column]) each = 0;
        return;
    }
    std::swap(rows[column], rows[pivot]);
    const double scale = 1 / rows[column][column];
    for (double& each : rows[column]) each *= scale;
    for (int row = 0; row < 4; ++row)
        if (row != column) ClearColumn(rows[row], column, rows[column]);
}

}  // namespace

// By Gauss and Jordan, with the largest pivot.
Matrix Matrix::Inverse() const {
    InversionRows rows;
    for (int row = 0; row < 4; ++row)
        for (int column = 0; column < 4; ++column) {
            rows[row][column] = m[row][column];
            rows[row][column + 4] = row == column;
        }
    for (int column = 0; column < 4; ++column) SolveColumn(rows, column);
    Matrix inverse;
    for (int row = 0; row < 4; ++row)
        for (int column = 0; column < 4; ++column) inverse.m[row][column] = static_cast<float>(rows[row][column + 4]);
    return inverse;
}

// ---- rays ----

bool Ray::Plane(const Vector3& normal, const Vector3& point, float& distance) const {
    float along = Dot(direction, normal);
    if (along == 0) return false;
    distance = Dot(point - origin, normal) / along;
    return true;
}

bool Ray::Box(const Bounds& box, float& distance) const {
    float enter = 0, leave = std::numeric_limits<float>::infinity();
    Vector3 min = box.Min(), max = box.Max();
    for (int axis = 0; axis < 3; ++axis) {
        if (direction[axis] == 0) {
            if (origin[axis] < min[axis] || origin[axis] > max[axis]) return false;
            continue;
        }
        float near = (min[axis] - origin[axis]) / direction[axis], far = (max[axis] - origin[axis]) / direction[axis];
        if (near > far) std::swap(near, far);
        enter = std::max(enter, near);
        leave = std::min(leave, far);
        if (enter > leave) return false;
    }
    distance = enter;
    return true;
}
