#pragma once
// Vectors, colours and rectangles in single precision. Each step is rounded on its own (-ffp-contract=off), so that all
// machines get the same results.

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <span>

struct Vector2 {
    float x = 0, y = 0;

    Vector2 operator+(Vector2 b) const { return {x + b.x, y + b.y}; }
    Vector2 operator-(Vector2 b) const { return {x - b.x, y - b.y}; }
    Vector2 operator-() const { return {-x, -y}; }
    Vector2 operator*(float f) const { return {x * f, y * f}; }
    Vector2 operator*(Vector2 b) const { return {x * b.x, y * b.y}; }
    Vector2 operator/(float f) const { return {x / f, y / f}; }
    Vector2& operator+=(Vector2 b) { return *this = *this + b; }
    Vector2& operator-=(Vector2 b) { return *this = *this - b; }
    Vector2& operator*=(float f) { return *this = *this * f; }
    float& operator[](int axis) { return axis ? y : x; }
    float operator[](int axis) const { return axis ? y : x; }
    // Exact; Near lets rounding pass.
    bool operator==(const Vector2&) const = default;

    float SquaredLength() const { return x * x + y * y; }
    float Length() const { return std::sqrt(SquaredLength()); }
    Vector2 Normalized() const;  // zero for a length up to 0.00001
};

struct Vector3 {
    float x = 0, y = 0, z = 0;

    Vector3() = default;
    Vector3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
    Vector3(Vector2 v, float z = 0) : x(v.x), y(v.y), z(z) {}

    Vector3 operator+(const Vector3& b) const { return {x + b.x, y + b.y, z + b.z}; }
    Vector3 operator-(const Vector3& b) const { return {x - b.x, y - b.y, z - b.z}; }
    Vector3 operator-() const { return {-x, -y, -z}; }
    Vector3 operator*(float f) const { return {x * f, y * f, z * f}; }
    Vector3 operator*(const Vector3& b) const { return {x * b.x, y * b.y, z * b.z}; }
    Vector3 operator/(float f) const { return {x / f, y / f, z / f}; }
    Vector3& operator+=(const Vector3& b) { return *this = *this + b; }
    Vector3& operator-=(const Vector3& b) { return *this = *this - b; }
    Vector3& operator*=(float f) { return *this = *this * f; }
    float& operator[](int axis) { return axis == 0 ? x : axis == 1 ? y : z; }
    float operator[](int axis) const { return axis == 0 ? x : axis == 1 ? y : z; }
    bool operator==(const Vector3&) const = default;
    Vector2 XY() const { return {x, y}; }
    Vector3 Flat() const { return {x, 0, z}; }  // along the ground

    float SquaredLength() const { return x * x + y * y + z * z; }
    float Length() const { return std::sqrt(SquaredLength()); }
    Vector3 Normalized() const;  // zero for a length up to 0.00001

    static const Vector3 Zero, One, Up, Right, Forward;
};

struct Vector4 {
    float x = 0, y = 0, z = 0, w = 0;
    bool operator==(const Vector4&) const = default;
};

inline Vector2 operator*(float f, Vector2 v) { return v * f; }
inline Vector3 operator*(float f, const Vector3& v) { return v * f; }
inline float Dot(Vector2 a, Vector2 b) { return a.x * b.x + a.y * b.y; }
inline float Dot(const Vector3& a, const Vector3& b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
inline Vector3 Cross(const Vector3& a, const Vector3& b) {
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
// Two corners of the rectangle that two points span: that with the lesser x and y, and that with the greater ones.
inline Vector2 LowCorner(Vector2 a, Vector2 b) { return {std::min(a.x, b.x), std::min(a.y, b.y)}; }
inline Vector2 HighCorner(Vector2 a, Vector2 b) { return {std::max(a.x, b.x), std::max(a.y, b.y)}; }

inline float Distance(Vector2 a, Vector2 b) { return (a - b).Length(); }
inline float Distance(const Vector3& a, const Vector3& b) { return (a - b).Length(); }
// Between two directions, from 0 to 180 degrees; 0 when one of them has no length.
float Angle(Vector2 a, Vector2 b);
float Angle(const Vector3& a, const Vector3& b);
// Whether a closed outline holds a point, by the even-odd rule.
bool PolygonHolds(std::span<const Vector2> outline, Vector2 point);
// Whether both are the same place, but for rounding: less than 0.00001 apart.
bool Near(Vector2 a, Vector2 b);
bool Near(const Vector3& a, const Vector3& b);
// Equal but for the noise of single precision.
bool Approximately(float a, float b);
// Between a and b; t is held to 0..1 by Lerp only.
template <class T>
T LerpUnclamped(const T& a, const T& b, float t) {
    return a + (b - a) * t;
}
template <class T>
T Lerp(const T& a, const T& b, float t) {
    return LerpUnclamped(a, b, std::clamp(t, 0.0f, 1.0f));
}

struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    Color operator+(const Color& c) const { return {r + c.r, g + c.g, b + c.b, a + c.a}; }
    Color operator-(const Color& c) const { return {r - c.r, g - c.g, b - c.b, a - c.a}; }
    Color operator*(float f) const { return {r * f, g * f, b * f, a * f}; }
    Color operator*(const Color& c) const { return {r * c.r, g * c.g, b * c.b, a * c.a}; }
    bool operator==(const Color&) const = default;
    Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    // 0xRRGGBBAA
    static Color FromHex(uint32_t rgba);
    uint32_t ToHex() const;
};

// The same in a byte for each part, as vertices and pixels hold it.
struct Color32 {
    uint8_t r = 255, g = 255, b = 255, a = 255;

    Color32() = default;
    Color32(uint8_t r, uint8_t g, uint8_t b, uint8_t a = 255) : r(r), g(g), b(b), a(a) {}
    Color32(const Color& color) {
        uint32_t hex = color.ToHex();
        r = static_cast<uint8_t>(hex >> 24);
        g = static_cast<uint8_t>(hex >> 16);
        b = static_cast<uint8_t>(hex >> 8);
        a = static_cast<uint8_t>(hex);
    }
    operator Color() const { return {r / 255.0f, g / 255.0f, b / 255.0f, a / 255.0f}; }
    // As bright as the eye sees the colour: green looks brighter than red, and red brighter than blue.
    Color32 Grey() const {
        const auto light = static_cast<uint8_t>((r * 77 + g * 151 + b * 28) / 256);
        return {light, light, light, a};
    }
    bool operator==(const Color32&) const = default;
};

// Left and bottom edge belong to it, right and top don't.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    float XMax() const { return x + width; }
    float YMax() const { return y + height; }
    Vector2 Min() const { return {x, y}; }
    Vector2 Max() const { return {XMax(), YMax()}; }
    Vector2 Size() const { return {width, height}; }
    Vector2 Center() const { return {x + width / 2, y + height / 2}; }
    bool Contains(Vector2 p) const { return p.x >= x && p.x < XMax() && p.y >= y && p.y < YMax(); }
    bool Overlaps(const Rect& b) const { return b.XMax() > x && b.x < XMax() && b.YMax() > y && b.y < YMax(); }
    Rect Intersection(const Rect& b) const;
    bool operator==(const Rect&) const = default;
};

// A box along the axes.
struct Bounds {
    Vector3 center;
    Vector3 extents;  // half the size

    Vector3 Min() const { return center - extents; }
    Vector3 Max() const { return center + extents; }
    Vector3 Size() const { return extents * 2; }
    void Encapsulate(const Vector3& point);
    void Encapsulate(const Bounds& other);
    bool Contains(const Vector3& point) const;
    bool Intersects(const Bounds& other) const;
    Vector3 ClosestPoint(const Vector3& point) const;
    static Bounds FromMinMax(const Vector3& min, const Vector3& max) { return {(min + max) / 2, (max - min) / 2}; }
};
