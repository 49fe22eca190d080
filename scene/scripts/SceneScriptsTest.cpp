/*
 * Runs the scene scripts on real nodes and lets engine time pass with Frames and Run, then
 * compares positions, angles, animator states and counters. The moments of checking are chosen
 * against the durations set in each test, so a changed duration or delay needs new waiting times
 * as well. Scripts that look for the main camera need a tagged one before they start. Pointer
 * events and trigger calls are made directly on the components, without an input system or a
 * collider between.
 */
#include "engine/anim/Animator.h"
#include "engine/anim/ParticleSystem.h"
#include "engine/test/EngineTest.h"
#include "engine/world/Camera.h"
#include "scene/effects/EffectPlayer.h"
#include "scene/scripts/PathAnimation.h"
#include "scene/scripts/SceneScripts.h"

namespace {

class SceneScriptsTest : public EngineTest {
protected:
    // A waypoint on the ground: the second number is z, and the height is 0.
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
    // The counts fit 40 frames a second: 40 for the part of 1 s, 80 for that of 2 s, and 40 more
    // for the first part of the next round. The object covers 0.25 units a frame in the first
    // part, so 0.8 forgives about three frames there.
    for (const auto& stop : stops) {
        Frames(stop.frames);
        EXPECT_LT(Distance(path->GetNode()->Position(), stop.place), 0.8f) << path->GetNode()->Position().x;
    }
}

// The path isn't started by a call here: AlwaysPlay is left at true. Its animator sits on a child
// node, that of the truck on the moving node itself, and both must be found.
TEST_F(SceneScriptsTest, EachPartOfAPathPlaysItsState) {
    Ref<PathAnimation> path = Node::Create("car")->Add<PathAnimation>();
    Ref<Animator> animator = Node::Create("model", path->GetNode())->Add<Animator>();
    path->MovePaths = {At(0, 0), At(10, 0), At(10, 10)};
    path->MovePaths[2]->SetRotation(Quaternion::Euler(0, 90, 0));
    path->MoveDurations = {1, 1};
    path->LerpRotations = {0, 1};
    path->AnimationClips = {"drive", "turn"};
    struct {
        const char* state;
        float yaw;
    } const parts[] = {{"drive", 0}, {"turn", 90}, {"drive", 0}, {"turn", 90}};
    // Shifts the checks to about 0.9, 1.9, 2.9 and 3.9 s, shortly before the end of each part of 1
    // s. By then the state has changed and a turn is nearly complete. The third check wants a yaw
    // of 0 again, so the turn of the first round must not carry over into the second.
    Run(0.1);
    for (const auto& part : parts) {
        Run(0.8);
        EXPECT_EQ(animator->StateName(), part.state);
        EXPECT_NEAR(path->GetNode()->Rotation().EulerAngles().y, part.yaw, 5) << part.state;
        Run(0.2);
    }

    Ref<PathAnimationV2> line = Node::Create("truck")->Add<PathAnimationV2>();
    Ref<Animator> truck = line->GetNode()->Add<Animator>();
    line->PathDatas.resize(1);
    line->PathDatas[0].StartPoint = At(0, 0);
    line->PathDatas[0].EndPoint = At(8, 0);
    line->PathDatas[0].EndPoint->SetRotation(Quaternion::Euler(0, 90, 0));
    line->PathDatas[0].Duration = 1;
    line->PathDatas[0].LerpRotation = true;
    line->PathDatas[0].PlayAnimationState = "haul";
    line->LoopNum = 1;
    // Long enough for the script to begin by itself, yet so short that the object still stands
    // exactly at its start while the state already plays.
    Run(0.075);
    EXPECT_EQ(truck->StateName(), "haul");
    EXPECT_EQ(line->GetNode()->Position(), Vector3());
    line->PathDatas[0].StartPoint->SetPosition({0, 0, 9});  // it goes as it began
    // Goes past the end of the part of 1 s. With a single loop the object rests there, so the
    // place can be compared exactly.
    Run(1.1);
    EXPECT_EQ(line->GetNode()->Position(), Vector3(8, 0, 0));
    EXPECT_NEAR(line->GetNode()->Rotation().EulerAngles().y, 90, 0.1f);
}

TEST_F(SceneScriptsTest, ACurveIsPulledByItsControlPoint) {
    auto points = GetBeizerPointList({0, 0, 0}, {4, 0, 0}, {4, 0, 4}, 2);
    ASSERT_EQ(points.size(), 3u);
    // Halfway the weights are 1/4, 1/2 and 1/4: x is 0 + 2 + 1 = 3, z is 0 + 0 + 1 = 1.
    EXPECT_EQ(points[1], Vector3(3, 0, 1));
    EXPECT_EQ(GetBeizerPointList({}, {}, {}, 0).size(), 1u);
    // A negative number of pieces gives no points at all, not even the start.
    EXPECT_TRUE(GetBeizerPointList({}, {}, {}, -1).empty());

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
    // Together 104 frames, about 2.6 s, which is more than the 2.2 s of the curve, so the object
    // must have stopped exactly at its end.
    Frames(60);
    EXPECT_EQ(path->GetNode()->Position(), Vector3(4, 0, 4));
}

TEST_F(SceneScriptsTest, AnEffectPlaysAfterItsDelayForItsTime) {
    Ref<EffectPlayer> effect = Node::Create("effect")->Add<EffectPlayer>();
    Ref<ParticleSystem> particles = Node::Create("smoke", effect->GetNode())->Add<ParticleSystem>();
    particles->Loop = true;
    particles->Stop();
    int ended = 0;
    effect->OnDurationEnd = [&] { ++ended; };
    effect->Delay = 1;
    effect->Duration = 2;
    effect->AutomaticMatchingOfSize = true;
    // Entry i holds the scale i, so the scale read back names the entry that was chosen: L takes
    // the last one, 5, and Max ends at the same.
    for (int size = 0; size < 6; ++size) effect->EffectScales.emplace_back(size, size, size);
    effect->Play(HomeBuildingSize::L);
    EXPECT_EQ(effect->GetNode()->LocalScale().x, 5);
    Run(0.8);
    effect->Play(HomeBuildingSize::Max);  // the delay begins anew
    EXPECT_EQ(effect->GetNode()->LocalScale().x, 5);
    // Now 1.6 s have passed since the first Play, but 0.8 s since the second. A delay still
    // counted from the first would have let the smoke begin at 1 s.
    Run(0.8);
    EXPECT_FALSE(particles->IsEmitting());
    Run(0.4);
    EXPECT_TRUE(particles->IsEmitting());
    // The smoke began at about 1.8 s and has to last 2 s, until 3.8 s. The checks at 3.5 and 4.0 s
    // lie on both sides of that end.
    Run(1.5);
    EXPECT_EQ(ended, 0);
    Run(0.5);
    EXPECT_FALSE(particles->IsEmitting());
    EXPECT_EQ(ended, 1);

    effect->Duration = -1;  // without end
    effect->Play(HomeBuildingSize::None);
    Run(10);
    EXPECT_TRUE(particles->IsEmitting());
    effect->Stop();
    EXPECT_FALSE(particles->IsEmitting());
    // Stop ends the smoke without a call of OnDurationEnd, so the count stays at the 1 of the
    // timed run.
    EXPECT_EQ(ended, 1);
}

TEST_F(SceneScriptsTest, ParticlesShowTheSideThatTheCameraSees) {
    Ref<Camera> camera = Node::Create("camera")->Add<Camera>();
    camera->GetNode()->SetTag(Camera::MainTag);
    camera->GetNode()->SetRotation(Quaternion::Euler(0, 300, 0));
    Ref<Node> ship = Node::Create("ship");
    ship->SetRotation(Quaternion::Euler(0, 30.5f, 0));
    Ref<Node> wake = Node::Create("wake", ship);
    Ref<ParticleSystem> particles = wake->Add<ParticleSystem>();
    particles->Sheet.TilesY = 4;
    // Adding the component already picks the row, so the camera, the ship's yaw and TilesY have to
    // be set before.
    wake->Add<DirectionalTextureParticleControllerComponent>();
    // 30.5 - 300 is -269.5, a full turn more is 90.5, and 90.5 / 360 * 4 is just above 1.
    EXPECT_EQ(particles->Sheet.Row, 1);
    ship->SetRotation(Quaternion::Euler(0, 290, 0));
    // Turning the ship doesn't change the row by itself; OnEnable computes it anew. 290 - 300
    // gives 350 degrees, and 3.89 is cut to 3.
    wake->SetActive(false);
    wake->SetActive(true);
    EXPECT_EQ(particles->Sheet.Row, 3);
}

TEST_F(SceneScriptsTest, ATriggerTellsEachEnteringAndLeavingOnce) {
    Ref<CaveEntrance> cave = Node::Create("cave")->Add<CaveEntrance>();
    cave->CaveLight = At(0, 0);
    cave->CaveLight->SetActive(false);
    cave->CaveRoof = At(0, 0);
    Ref<Animator> roof = cave->CaveRoof->Add<Animator>();
    cave->triggerType = SceneTriggerType::CaveEvent;
    int calls = 0;
    auto count = [&](SceneTriggerType) { ++calls; };
    // Nobody has entered yet, so this leaving must neither call back nor touch the light and the
    // roof.
    cave->LeaveTrigger(count);
    EXPECT_EQ(calls, 0);
    cave->EnterTrigger(count);
    cave->EnterTrigger(count);
    EXPECT_EQ(calls, 1);
    EXPECT_TRUE(cave->CaveLight->IsActive());
    EXPECT_EQ(roof->GetInteger("state"), 3);
    cave->LeaveTrigger(count);
    EXPECT_EQ(calls, 2);
    EXPECT_FALSE(cave->CaveLight->IsActive());
    EXPECT_EQ(roof->GetInteger("state"), 4);
}

TEST_F(SceneScriptsTest, ACameraShakesForAMoment) {
    Ref<CameraShaker> shaker = Node::Create("camera")->Add<CameraShaker>();
    shaker->ShakeCameraByLevel(ShakeLevel::L3);
    // In the middle of the shake, which lasts 0.13 s at this level with a strength of 0.15. The
    // second wait ends at 0.15 s, when the node must be back exactly where it was.
    Run(0.05);
    EXPECT_GT(shaker->GetNode()->Position().Length(), 0);
    EXPECT_LE(shaker->GetNode()->Position().Length(), 0.15f);
    Run(0.1);
    EXPECT_EQ(shaker->GetNode()->Position(), Vector3());
}

TEST_F(SceneScriptsTest, TheGroundFollowsTheFinger) {
    Ref<Camera> camera = Node::Create("camera")->Add<Camera>();
    camera->GetNode()->SetTag(Camera::MainTag);
    Ref<SceneObserver> observer = Node::Create("view")->Add<SceneObserver>();
    observer->InitCamera();
    // Lets the observer find its camera and put it at the default place. A press before that would
    // be ignored for want of a camera.
    Frames(1);
    PointerEvent finger{.Position = {100, 100}};
    observer->OnPointerDown(&finger);
    finger.Position = {200, 100};
    observer->OnDrag(&finger);
    Frames(1);
    // The camera looks along (-1, 1): right on the screen is (1, 1) on the ground.
    const float way = 15 / std::sqrt(2.0f);
    EXPECT_LT(Distance(camera->GetNode()->Position(), {220 - way, 300, -160 - way}), 0.1f);
    // A second finger that comes nearer by 40 pixels widens the view by 4 degrees.
    PointerEvent second{.Finger = 1, .Position = {300, 100}};
    observer->OnPointerDown(&second);
    second.Position = {260, 100};
    observer->OnDrag(&second);
    // The first finger rests at 200, so the distance shrinks from 100 to 60, and 16 + 40 * 0.1
    // gives 20, still below the upper limit of 22.
    Frames(1);
    EXPECT_NEAR(camera->FieldOfView, 20, 0.01f);
    // With two fingers down a release moves nothing. The next one finds a single finger, but at
    // the place already used, so the camera stays.
    observer->OnPointerUp(&second);
    observer->OnPointerUp(&finger);

    // Turned by somebody else, it stays so until the view is opened anew.
    camera->GetNode()->SetRotation(Quaternion::Euler(60, 0, 0));
    Frames(1);
    EXPECT_NEAR(camera->GetNode()->Rotation().EulerAngles().x, 60, 0.1f);
    observer->SetActive(false);
    observer->SetActive(true);
    Frames(1);
    EXPECT_NEAR(camera->GetNode()->Rotation().EulerAngles().x, 45, 0.1f);
}

}  // namespace
