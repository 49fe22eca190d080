/*
 * Turns whole degrees into directions through a table built on the first call, and directions back
 * into whole degrees.
 */
#include "battle/units/properties/RotationProperty.h"

#include <array>
#include <numbers>

const Vector3& RotationProperty::Forward(int32_t degree) {
    static const std::array<Vector3, 360> table = [] {
        std::array<Vector3, 360> directions;
        for (size_t i = 0; i < directions.size(); ++i) {
            const double angle = static_cast<double>(i) * std::numbers::pi / 180;
            directions[i] = {static_cast<float>(std::sin(angle)), 0, static_cast<float>(std::cos(angle))};
        }
        return directions;
    }();
    // Brings negative angles into the table: -90 stays -90 after the first remainder, then becomes
    // 270.
    return table[static_cast<size_t>((degree % 360 + 360) % 360)];
}

int32_t RotationProperty::DegreeOf(const Vector3& direction) {
    float degree = Angle(Vector3::Forward, direction);
    // The angle has no sign, so the left half is mirrored: 90 to the left becomes 270.
    if (direction.x < 0) degree = 360 - degree;
    // Just left of forward gives about 359.8, which ends as 359 and not as 360.
    return static_cast<int32_t>(std::clamp(degree, 0.0f, 359.0f));
}
