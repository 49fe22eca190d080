/*
 * Normalises and compares vectors, measures angles, tests points against outlines and boxes, and
 * packs colours, with no state but constants. The flat Angle goes through the spatial one,
 * Bounds::Contains rests on ClosestPoint, and growing a box by another grows it by two corners. A
 * vector too short to have a direction gives zero rather than a division by zero.
 */
#include "engine/math/Vector.h"

#include <limits>

namespace {
constexpr float minLength = 0.00001f;
constexpr float nearSquared = 1e-5f * 1e-5f;
}  // namespace

const Vector3 Vector3::Zero{0, 0, 0}, Vector3::One{1, 1, 1}, Vector3::Up{0, 1, 0}, Vector3::Right{1, 0, 0},
    Vector3::Forward{0, 0, 1};

Vector2 Vector2::Normalized() const {
    float length = Length();
    return length > minLength ? *this / length : Vector2();
}

Vector3 Vector3::Normalized() const {
    float length = Length();
    return length > minLength ? *this / length : Vector3();
}

// The share decides, so next to 0 hardly anything is equal. The other bound lets 0 equal itself.
bool Approximately(float a, float b) {
    // At 1000 the bound is 0.001, so 1000.0005 passes; 0 and 1e-9 differ, as their bound is 1e-15.
    return std::abs(a - b) <
           std::max(0.000001f * std::max(std::abs(a), std::abs(b)), 8 * std::numeric_limits<float>::denorm_min());
}

float Angle(Vector2 a, Vector2 b) { return Angle(Vector3(a), Vector3(b)); }

float Angle(const Vector3& a, const Vector3& b) {
    // The float above RadiansToDegrees. Battles compare these angles with their limits: another factor moves the
    // borders.
    constexpr float radiansToDegrees = 57.29578f;
    float lengths = a.Length() * b.Length();
    // Rounding can push the cosine just past 1, where acos would give NaN, hence the clamp.
    return lengths > 0 ? std::acos(std::clamp(Dot(a, b) / lengths, -1.0f, 1.0f)) * radiansToDegrees : 0;
}

bool PolygonHolds(std::span<const Vector2> outline, Vector2 p) {
    bool inside = false;
    for (size_t i = 0; i < outline.size(); ++i) {
        Vector2 a = outline[i], b = outline[i == 0 ? outline.size() - 1 : i - 1];
        // Each edge that a ray to the right crosses flips the answer. A corner level with p counts
        // as above for both its edges, so it isn't crossed twice by mistake, and a level edge is
        // skipped before it could divide by 0.
        if ((p.y < a.y) != (p.y < b.y) && p.x - a.x < (b.x - a.x) * (p.y - a.y) / (b.y - a.y)) inside = !inside;
    }
    return inside;
}

bool Near(Vector2 a, Vector2 b) { return (a - b).SquaredLength() < nearSquared; }
bool Near(const Vector3& a, const Vector3& b) { return (a - b).SquaredLength() < nearSquared; }

Color Color::FromHex(uint32_t rgba) {
    return {(rgba >> 24) / 255.0f, (rgba >> 16 & 255) / 255.0f, (rgba >> 8 & 255) / 255.0f, (rgba & 255) / 255.0f};
}

uint32_t Color::ToHex() const {
    // A part that is no number counts as 0.
    auto byte = [](float part) { return static_cast<uint32_t>((part > 0 ? std::min(part, 1.0f) : 0) * 255 + 0.5); };
    // Adding 0.5 rounds to nearest: 0.5 becomes 128, or 0x80. The upper limit keeps a part from
    // spilling into its neighbour's bits.
    return byte(r) << 24 | byte(g) << 16 | byte(b) << 8 | byte(a);
}

Rect Rect::Intersection(const Rect& b) const {
    float left = std::max(x, b.x), bottom = std::max(y, b.y);
    // Rectangles apart get size 0, not a negative one: 0..2 and 5..6 give width 0 at x 5.
    return {left, bottom, std::max(0.0f, std::min(XMax(), b.XMax()) - left),
            std::max(0.0f, std::min(YMax(), b.YMax()) - bottom)};
}

// A default box is the point 0, which stays inside; start from the first point instead.
void Bounds::Encapsulate(const Vector3& p) {
    Vector3 min = Min(), max = Max();
    *this = FromMinMax({std::min(min.x, p.x), std::min(min.y, p.y), std::min(min.z, p.z)},
                       {std::max(max.x, p.x), std::max(max.y, p.y), std::max(max.z, p.z)});
}

void Bounds::Encapsulate(const Bounds& other) {
    Encapsulate(other.Min());
    Encapsulate(other.Max());
}

// Clamping leaves a point inside unmoved. All faces belong to the box, unlike those of Rect.
bool Bounds::Contains(const Vector3& p) const { return ClosestPoint(p) == p; }

bool Bounds::Intersects(const Bounds& other) const {
    for (int axis = 0; axis < 3; ++axis)
        if (std::abs(center[axis] - other.center[axis]) > extents[axis] + other.extents[axis]) return false;
    return true;
}

// The extents must not be below 0, as clamp needs min <= max.
Vector3 Bounds::ClosestPoint(const Vector3& p) const {
    Vector3 min = Min(), max = Max();
    return {std::clamp(p.x, min.x, max.x), std::clamp(p.y, min.y, max.y), std::clamp(p.z, min.z, max.z)};
}
