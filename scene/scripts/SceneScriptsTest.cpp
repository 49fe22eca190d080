#include "engine/test/EngineTest.h"
#include "engine/world/Camera.h"
#include "scene/scripts/PathAnimation.h"
#include "scene/scripts/SceneScripts.h"

namespace {

class SceneScriptsTest : public EngineTest {
protected:
    static Ref<Node> At(float x, float z) {
        Ref<Node> node = Node::Create("point");
        node->SetPosition({x, 0, z});
        return node;
    }
};

TEST_F(SceneScriptsTest, AnObjectGoesFromWaypointToWaypointAgainAndAgain) {
    Ref<PathAnimation> path = Node::Create("car")->Add<PathAnimation>();
    path->MovePaths = {At(0, 0), At(10, 0), At(10, 10)};
    path->MoveDurations = {1, 2};
    path->PlayMoveSequence();
    struct {
        int frames;
        Vector3 place;
    } const stops[] = {{40, {10, 0, 0}}, {80, {10, 0, 10}}, {40, {10, 0, 0}}};
    for (const auto& stop : stops) {
        Frames(stop.frames);
        EXPECT_LT(Distance(path->GetNode()->Position(), stop.place), 0.8f) << path->GetNode()->Position().x;
    }
}

TEST_F(SceneScriptsTest, ACurveIsPulledByItsControlPoint) {
    auto points = GetBeizerPointList({0, 0, 0}, {4, 0, 0}, {4, 0, 4}, 2);
    ASSERT_EQ(points.size(), 3u);
    EXPECT_EQ(points[1], Vector3(3, 0, 1));
    EXPECT_TRUE(GetBeizerPointList({}, {}, {}, 0).empty());

    Ref<PathAnimationV2> path = Node::Create("plane")->Add<PathAnimationV2>();
    path->PathDatas.resize(2);  // the first has no ends, and is left out
    path->PathDatas[1].StartPoint = At(0, 0);
    path->PathDatas[1].EndPoint = At(4, 4);
    path->PathDatas[1].BezierControlPoint = At(4, 0);
    path->PathDatas[1].Duration = 2.2f;  // eleven points: ten pieces of 0.2 s
    path->LoopNum = 1;
    path->PlayMoveSequence();
    Frames(2 + 40 + 2);
    EXPECT_LT(Distance(path->GetNode()->Position(), {3, 0, 1}), 0.3f);
    Frames(60);
    EXPECT_EQ(path->GetNode()->Position(), Vector3(4, 0, 4));
}

TEST_F(SceneScriptsTest, ATriggerTellsEachEnteringAndLeavingOnce) {
    Ref<CaveEntrance> cave = Node::Create("cave")->Add<CaveEntrance>();
    cave->CaveLight = At(0, 0);
    cave->CaveLight->SetActive(false);
    int calls = 0;
    auto count = [&](SceneTriggerType) { ++calls; };
    cave->LeaveTrigger(count);
    EXPECT_EQ(calls, 0);
    cave->EnterTrigger(count);
    cave->EnterTrigger(count);
    EXPECT_EQ(calls, 1);
    EXPECT_TRUE(cave->CaveLight->IsActive());
    cave->LeaveTrigger(count);
    EXPECT_EQ(calls, 2);
    EXPECT_FALSE(cave->CaveLight->IsActive());
}

TEST_F(SceneScriptsTest, TheGroundFollowsTheFinger) {
    Ref<Camera> camera = Node::Create("camera")->Add<Camera>();
    camera->GetNode()->SetTag(Camera::MainTag);
    Ref<SceneObserver> observer = Node::Create("view")->Add<SceneObserver>();
    observer->InitCamera();
    Frames(1);
    PointerEvent finger{.Position = {100, 100}};
    observer->OnPointerDown(&finger);
    finger.Position = {200, 100};
    observer->OnDrag(&finger);
    Frames(1);
    // The camera looks along (-1, 1): right on the screen is (1, 1) on the ground.
    const float way = 15 / std::sqrt(2.0f);
    EXPECT_LT(Distance(camera->GetNode()->Position(), {220 - way, 300, -160 - way}), 0.1f);
    observer->OnPointerUp(&finger);
}

}  // namespace
