#include "engine/math/Rotation.h"

#include <limits>
#include <utility>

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
    Vector3 z = forward / largest, x;
    z = z / z.Length();
    x = Cross(up, z);
    if (x.SquaredLength() < 1e-12f) return FromToRotation(Vector3::Forward, z);
    x = x / x.Length();
    Vector3 y = Cross(z, x);
    // From the matrix whose columns are x, y, z.
    float trace = x.x + y.y + z.z;
    Quaternion q;
    if (trace > 0) {
        float s = std::sqrt(trace + 1) * 2;
        q = {(y.z - z.y) / s, (z.x - x.z) / s, (x.y - y.x) / s, s / 4};
    } else if (x.x > y.y && x.x > z.z) {
        float s = std::sqrt(1 + x.x - y.y - z.z) * 2;
        q = {s / 4, (y.x + x.y) / s, (z.x + x.z) / s, (y.z - z.y) / s};
    } else if (y.y > z.z) {
        float s = std::sqrt(1 + y.y - x.x - z.z) * 2;
        q = {(y.x + x.y) / s, s / 4, (z.y + y.z) / s, (z.x - x.z) / s};
    } else {
        float s = std::sqrt(1 + z.z - x.x - y.y) * 2;
        q = {(z.x + x.z) / s, (z.y + y.z) / s, s / 4, (x.y - y.x) / s};
    }
    return q.Normalized();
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
    float sign = a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w < 0 ? -1.0f : 1.0f;
    float s = 1 - t, u = t * sign;
    return Quaternion{a.x * s + b.x * u, a.y * s + b.y * u, a.z * s + b.z * u, a.w * s + b.w * u}.Normalized();
}

Quaternion Quaternion::Slerp(const Quaternion& a, const Quaternion& b, float t) {
    t = std::clamp(t, 0.0f, 1.0f);
    float cosine = a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w, sign = 1;
    if (cosine < 0) cosine = -cosine, sign = -1;
    if (cosine > 0.9995f) return Lerp(a, b, t);
    float angle = std::acos(cosine), sine = std::sin(angle);
    float s = std::sin((1 - t) * angle) / sine, u = std::sin(t * angle) / sine * sign;
    return {a.x * s + b.x * u, a.y * s + b.y * u, a.z * s + b.z * u, a.w * s + b.w * u};
}

float Quaternion::Angle(const Quaternion& a, const Quaternion& b) {
    float cosine = std::min(std::abs(a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w), 1.0f);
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

Matrix Matrix::Inverse() const {
    // Gauss-Jordan with the largest pivot; a column without one stays zero.
    double a[4][8];
    for (int r = 0; r < 4; ++r)
        for (int c = 0; c < 4; ++c) a[r][c] = m[r][c], a[r][c + 4] = r == c;
    Matrix out;
    for (int c = 0; c < 4; ++c) {
        int pivot = c;
        for (int r = c + 1; r < 4; ++r)
            if (std::abs(a[r][c]) > std::abs(a[pivot][c])) pivot = r;
        if (std::abs(a[pivot][c]) < 1e-30) {
            for (int k = 0; k < 8; ++k) a[c][k] = 0;
            continue;
        }
        std::swap(a[c], a[pivot]);
        double scale = 1 / a[c][c];
        for (double& each : a[c]) each *= scale;
        for (int r = 0; r < 4; ++r) {
            double factor = a[r][c];
            if (r != c && factor != 0)
                for (int k = 0; k < 8; ++k) a[r][k] -= factor * a[c][k];
        }
    }
    for (int r = 0; r < 4; ++r)
        for (int c = 0; c < 4; ++c) out.m[r][c] = static_cast<float>(a[r][c + 4]);
    return out;
}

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
        float a = (min[axis] - origin[axis]) / direction[axis], b = (max[axis] - origin[axis]) / direction[axis];
        if (a > b) std::swap(a, b);
        enter = std::max(enter, a), leave = std::min(leave, b);
        if (enter > leave) return false;
    }
    distance = enter;
    return true;
}
