/*
 * Checks the math helpers, the Hermite curve and Math3D against shapes whose answers are known by
 * hand: a unit circle, a straight line, axis-aligned planes and a 4 by 2 rectangle. The curve
 * tests also show the order of calls, in which Build follows Smooth so that the new weights reach
 * the segments.
 */
#include <gtest/gtest.h>

#include "foundation/basic/math/GameMath.h"
#include "foundation/basic/math/Hermite.h"
#include "foundation/utils/math/Math3D.h"

namespace {

TEST(GameMath, AnglesArcsAndZero) {
    const float angles[][2] = {{180, 180}, {190, -170}, {-190, 170}, {550, -170}, {90, 90}};
    for (auto [angle, clamped] : angles) EXPECT_FLOAT_EQ(GameMath::ClampAngle180(angle), clamped) << angle;
    EXPECT_FLOAT_EQ(GameMath::YawRadian(-1, 0), -Pi / 2);
    // As floats, 1e-45 rounds to the smallest number above zero and 3e-45 to twice that; a
    // comparison with NAN is false.
    EXPECT_TRUE(Legacy::IsZero(1e-45f) && !Legacy::IsZero(3e-45f) && !Legacy::IsZero(NAN));
    CurveParabola3D arc({0, 2, 0}, {10, 4, 0});
    EXPECT_TRUE(Near(arc.CalcValueByRatio(1), {10, 4, 0}));
    // The control height is 4 + 10^1.15, about 18.1, so halfway the arc is at about 0.5 + 9.1 + 1
    // = 10.6.
    EXPECT_GT(arc.CalcValueByRatio(0.5f).y, 4);
}

// On a circle, the smoothed curve keeps its speed and has the circle's length.
TEST(Hermite, ASmoothClosedCurveFollowsACircle) {
    std::vector<Hermite::Item> items;
    for (int i = 0; i < 8; ++i) {
        const float angle = static_cast<float>(i) * Pi / 4, x = std::cos(angle), y = std::sin(angle);
        // The tangent is at right angles to the radius. Its length of 5 doesn't matter, as Create
        // normalizes it, and the weight of 0 is replaced by Smooth.
        items.push_back(Hermite::Item::Create({x, y, 0}, {-y * 5, x * 5, 0}, 0));
    }
    Hermite circle = Hermite::Create(items);
    EXPECT_EQ(circle.section(), 0);
    // Smooth reads whether the curve is closed, which Build sets, so one Build has to come before
    // it and another after it.
    circle.Build(true);
    EXPECT_TRUE(circle.Smooth() && circle.Build(true));
    EXPECT_EQ(circle.section(), 8);
    for (const Hermite::Item& item : circle.itemList()) EXPECT_NEAR(item.weight, circle.itemList()[0].weight, 1e-4f);
    for (const Vector3& point : circle.ToPath(4)) EXPECT_NEAR(point.Length(), 1, 2e-3f);
    EXPECT_NEAR(circle.GetLegth(0, 8), 2 * Pi, 0.01f);
    // An eighth of the unit circle is Pi / 4 long, so this distance moves the place by one whole
    // segment.
    EXPECT_NEAR(circle.GetTargetU(1.5f, Pi / 4, 1e-4f, 1e-4f), 2.5f, 0.01f);
    EXPECT_NEAR(circle.GetTargetU(1.5f, -Pi / 4, 1e-4f, 1e-4f), 0.5f, 0.01f);
    // Even on a closed curve, a distance beyond either end stops there instead of going round.
    EXPECT_EQ(circle.GetTargetU(7, 100, 1e-4f, 1e-4f), 8);
    EXPECT_EQ(circle.GetTargetU(1, -100, 1e-4f, 1e-4f), 0);
    EXPECT_TRUE(Near(circle.GetValue(8)->point, circle.GetValue(0)->point));
    EXPECT_FALSE(circle.GetValue(9));
}

TEST(Hermite, ASmoothStraightLineHasOneSpeed) {
    // The last three numbers don't make up an item, so the line has three, at x = 0, 2 and 4. For
    // the first weight, 2w + w = 3 * 2 gives 2.
    Hermite line = Hermite::Create({0, 0, 0, 1, 0, 0, 9, 2, 0, 0, 1, 0, 0, 9, 4, 0, 0, 1, 0, 0, 9, 6, 0, 0});
    EXPECT_TRUE(line.Smooth() && line.Build(false));
    for (const Hermite::Item& item : line.itemList()) EXPECT_FLOAT_EQ(item.weight, 2);
    EXPECT_EQ(line.GetPath(4).size(), 9u);
    line.Clear();
    line.AddItem(Hermite::Item::Create({}, {1, 0, 0}, 1));
    EXPECT_FALSE(line.Smooth() || line.Build(false));
}

TEST(Math3D, WhereThingsMeet) {
    using namespace Math3D;
    const Vector3 up = Vector3::Up, right = Vector3::Right;
    Vector3 a, b;
    EXPECT_TRUE(RayPlaneIntersection(a, {{3, 5, 0}, -up}, up, {0, 1, 0}));
    EXPECT_EQ(a, Vector3(3, 1, 0));
    EXPECT_FALSE(RayPlaneIntersection(a, {{3, 5, 0}, right}, up, {}));
    EXPECT_TRUE(PlanePlaneIntersection(a, b, up, {0, 2, 0}, right, {3, 0, 0}));
    EXPECT_EQ(a.XY(), Vector2(3, 2));
    EXPECT_TRUE(LineLineIntersection(a, {0, 1, 0}, right, {4, 0, 0}, up));
    EXPECT_EQ(a, Vector3(4, 1, 0));
    // One line runs at z = 1 and the other at z = 0, so they pass without meeting.
    EXPECT_FALSE(LineLineIntersection(a, {0, 1, 1}, right, {4, 0, 0}, up));
    PlaneFrom3Points(a, b, {}, {3, 0, 0}, {0, 3, 0});
    EXPECT_EQ(a, Vector3::Forward);
    EXPECT_TRUE(Near(b, {1, 1, 0}));
}

TEST(Math3D, SidesAnglesAndFlatShapes) {
    using namespace Math3D;
    const Vector3 A, B(4, 0, 0), C(4, 2, 0), D(0, 2, 0);
    // The three results are packed into the digits of one number: 1 at A, 0 at B and 2 beyond B.
    const int32_t sides[] = {PointOnWhichSideOfLineSegment(A, B, A), PointOnWhichSideOfLineSegment(A, B, B),
                             PointOnWhichSideOfLineSegment(A, B, {5, 0, 0})};
    EXPECT_EQ(sides[0] * 100 + sides[1] * 10 + sides[2], 102);
    EXPECT_EQ(ProjectPointOnLineSegment(A, B, {9, 7, 0}), B);
    EXPECT_FLOAT_EQ(SignedVectorAngle(Vector3::Right, Vector3::Up, -Vector3::Forward), -90);
    // Here the corners are passed as A, C, B, D, but to IsLineInRectangle as A, B, C, D.
    EXPECT_TRUE(IsPointInRectangle({4, 1, 0}, A, C, B, D));
    EXPECT_FALSE(IsPointInRectangle({1, 3, 0}, A, C, B, D));
    EXPECT_TRUE(IsLineInRectangle({-1, 1, 0}, {5, 1, 0}, A, B, C, D));
    EXPECT_FALSE(IsLineInRectangle({-1, 3, 0}, {5, 3, 0}, A, B, C, D));
    const Quaternion from = Quaternion::Euler(0, 30, 0), to = Quaternion::Euler(0, 120, 0);
    EXPECT_TRUE(Near(RotateVectorFromTo(from, to, Vector3::Forward), Vector3::Right));
}

}  // namespace
