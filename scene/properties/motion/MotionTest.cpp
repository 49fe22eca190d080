/*
 * Checks the path finder and both kinds of flight with numbers small enough to work out by hand.
 * The finder's map is a function that the test swaps between searches, and a route is drained to
 * its end before it is compared. The flights are driven with chosen frame times.
 */
#include <gmock/gmock.h>

#include <functional>

#include "scene/properties/motion/MotionProperty.h"
#include "scene/properties/motion/PathFindingProperty.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct Ground : IPathFindingMapInterface {
    std::function<bool(float, float)> open = [](float, float) { return true; };
    bool IsNodeAvailable(float x, float z) const override { return open(x, z); }
};
std::vector<Vector3> Way(PathFindingProperty& finder, Vector3 from, Vector3 to) {
    finder.FindPath(from, to);
    std::vector<Vector3> way;
    while (std::optional<Vector3> next = finder.ReturnFirst()) way.push_back(*next);
    return way;
}

TEST(MotionTest, UnitsWalkRoundWhatBarsTheirWay) {
    Ground ground;
    PathFindingProperty finder;
    finder.SetMap(&ground);
    EXPECT_THAT(Way(finder, {}, {1.9f, 0, -1.5f}), ElementsAre(Vector3(1.9f, 0, -1.5f)));
    const std::vector<Vector3> straight = Way(finder, {}, {10, 0, 0});
    // Steps of 1.2 stop at 8.4, within 1.8 of the end. The end replaces that step and the start is
    // left out: 1.2 to 7.2 makes six places, and 10 the seventh.
    ASSERT_EQ(straight.size(), 7u);
    EXPECT_TRUE(Near(straight[0], {1.2f, 0, 0}));
    EXPECT_EQ(straight[6], Vector3(10, 0, 0));
    EXPECT_TRUE(finder.bFinish());

    ground.open = [](float x, float z) { return x < 6 || x > 8 || z > 7 || z < -9; };
    const std::vector<Vector3> round = Way(finder, {}, {15, 0, 0});
    ASSERT_GT(round.size(), 12u);
    for (const Vector3& place : round) EXPECT_TRUE(ground.open(place.x, place.z)) << place.x << " " << place.z;
    // The end replaces the last step, so the final gap may exceed 1.2: it is 2.8 in the straight
    // route above.
    for (size_t i = 1; i < round.size(); ++i) EXPECT_LT(Distance(round[i - 1], round[i]), 3);
    EXPECT_EQ(Way(finder, {}, {15, 0, 0}), round);

    ground.open = [](float, float) { return false; };
    EXPECT_THAT(Way(finder, {}, {15, 0, 0}), IsEmpty());
}

TEST(MotionTest, ABulletArrivesOnce) {
    int arrivals = 0;
    MoveProperty bullet({}, {10, 0, 0}, 2, Callback<Vector3>([&](Vector3 end) { arrivals += end.x == 10; }));
    Vector3 place;
    EXPECT_TRUE(bullet.OnMove(1, place));
    EXPECT_EQ(place, Vector3(2, 0, 0));
    // 1 + 4 seconds at speed 2 is just the ten units: the arriving call still returns true, the
    // one after it false.
    EXPECT_TRUE(bullet.OnMove(4, place));
    EXPECT_FALSE(bullet.OnMove(1, place));
    EXPECT_EQ(place, Vector3(10, 0, 0));
    EXPECT_EQ(arrivals, 1);
    EXPECT_TRUE(MoveProperty({1, 0, 0}, {1, 0, 0}, 0).OnMove(0, place));
}

TEST(MotionTest, AShellFliesInAnArcToItsEnd) {
    ParabolicMotionProperty shell;
    shell.SetTarget({0, 0, 0}, {20, 2, 0}, 20, 5);
    EXPECT_FLOAT_EQ(shell.FlyPosition().y, 2.1f);
    float top = 0;
    int frames = 0;
    // A landed shell has exactly the height of its end; the frame limit stops the loop if it never
    // lands.
    for (; shell.FlyPosition().y != 2 && frames < 100; ++frames) {
        shell.Calculate(0.025f);
        top = std::max(top, shell.FlyPosition().y);
    }
    EXPECT_EQ(shell.FlyPosition(), Vector3(20, 2, 0));
    EXPECT_GT(top, 3);
    EXPECT_NEAR(frames, 41, 2) << "twenty units at twenty a second";
    shell.Calculate(1);
    EXPECT_EQ(shell.FlyPosition(), Vector3(20, 2, 0));
}

}  // namespace
