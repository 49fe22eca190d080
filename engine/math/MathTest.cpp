/*
 * Checks rotations, matrices and rays against known results, within a tolerance because floats
 * round.
 */
#include <gtest/gtest.h>

#include "engine/math/Rotation.h"

namespace {

void ExpectNear(const Vector3& a, const Vector3& b, float within = 1e-3f) {
    // A component that is no number fails as well, since each comparison with it is false.
    EXPECT_TRUE(std::abs(a.x - b.x) < within && std::abs(a.y - b.y) < within && std::abs(a.z - b.z) < within)
        << a.x << " " << a.y << " " << a.z << " instead of " << b.x << " " << b.y << " " << b.z;
}

TEST(Rotation, TurnsLeftHandedAndReadsBack) {
    ExpectNear(Quaternion::Euler(0, 90, 0) * Vector3::Forward, Vector3::Right);
    ExpectNear(Quaternion::Euler(90, 0, 0) * Vector3::Forward, -Vector3::Up);
    // The angles are in degrees, from 0 to below 360. Those around x stay clear of 90 and 270,
    // where turns around y and z can't be told apart.
    for (Vector3 angles : {Vector3(30, 225, 0), Vector3(10, 20, 30), Vector3(330, 315, 200), Vector3(0, 0, 359)})
        ExpectNear(Quaternion::Euler(angles).EulerAngles(), angles, 0.02f);
    Vector3 d = Vector3(1, 2, -3).Normalized();
    ExpectNear(Quaternion::LookRotation(d) * Vector3::Forward, d);
    ExpectNear(Quaternion::LookRotation(Vector3::Up) * Vector3::Forward, Vector3::Up);
    // The square of 1e-30 is 0 as a float, so a plain length would be lost.
    ExpectNear(Quaternion::LookRotation({1e-30f, 0, 0}) * Vector3::Forward, Vector3::Right);  // however short
}

TEST(Matrix, InvertsPlacementsAndKeepsFlatOnesFinite) {
    Matrix placed = Matrix::Placed({1, 2, 3}, Quaternion::Euler(10, 20, 30), {2, 3, 4});
    ExpectNear(placed.Inverse().Point(placed.Point({5, 6, 7})), {5, 6, 7});
    // A scale of 0 has no true inverse; a point in the flat plane, with z 0, must still come back.
    Matrix flat = Matrix::Placed({1, 2, 3}, {}, {2, 2, 0});
    ExpectNear(flat.Inverse().Point(flat.Point({5, 6, 0})), {5, 6, 0});
}

// The cameras of home and world look at known places of the ground.
TEST(Ray, CamerasLookAtTheirGround) {
    auto ground = [](Vector3 place, Vector3 angles) {
        Ray ray{place, Quaternion::Euler(angles) * Vector3::Forward};
        float distance = 0;
        EXPECT_TRUE(ray.Plane(Vector3::Up, {}, distance));
        return ray.At(distance);
    };
    // 30 degrees down from a height of 410 makes a ray of 820 and about 710 along the ground. At
    // -135 degrees that is -502.1 in both x and z: 501 becomes -1.1 and 422 becomes -80.1.
    ExpectNear(ground({501, 410, 422}, {30, -135, 0}), {-1.1f, 0, -80.1f}, 0.1f);
    ExpectNear(ground({68, 56, -20}, {30, -45, 0}), {-0.6f, 0, 48.6f}, 0.1f);
}

}  // namespace
