/*
 * Plays finger gestures against an input filter, a camera and one house, and checks which clicks
 * come out and where the camera ends up. The helpers feed positions to the engine's input, and
 * Play runs a frame and then the filter, so a gesture takes effect only when frames are played.
 * The house and the listeners write into one shared list of calls, whose content and order are
 * compared; tests clear it between steps.
 */
#include "app/KelSystemManager.h"
#include "engine/core/Random.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/test/EngineTest.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Events.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/controls/Selectable.h"
#include "engine/world/Camera.h"
#include "engine/world/Collider.h"
#include "scene/camera/CameraEntity.h"
#include "scene/core/SceneSystem.h"
#include "scene/input/InputFilter.h"
#include "scene/properties/InputIgnorProperty.h"

namespace {

// A box of 8 units that can be touched and writes what happens to it into the list it was given.
// It holds only a reference, so the list must outlive it.
struct Building : Counted, ITouchable {
    std::string name;
    std::vector<std::string>& calls;
    Ref<BoxCollider> box;
    Building(std::string name, Vector3 place, std::vector<std::string>& calls) : name(std::move(name)), calls(calls) {
        Ref<Node> node = Node::Create(this->name);
        node->SetLocalPosition(place);
        box = node->Add<BoxCollider>();
        box->Size = {8, 8, 8};
    }
    std::vector<int32_t> GetColliderIds() const override { return {box->InstanceId()}; }
    void OnClick() override { calls.push_back("click " + name); }
    void OnLongClick() override { calls.push_back("long " + name); }
    void OnTouchCaptureReleased() override { calls.push_back("released " + name); }
};

// The home city's camera over its ground, and fingers that are fed to the engine.
class TouchTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        Screen::SetSize(720, 1280);
        Screen::SetDpi(160);
        manager = Make<KelSystemManager>(std::vector<SystemRegistration>());
        system = Make<SceneSystem>(*manager);
        Ref<Node> eye = Node::Create("camera");
        eye->SetPosition({501, 410, 422});
        eye->SetRotation(Quaternion::Euler(30, -135, 0));
        Ref<Camera> target = eye->Add<Camera>();
        target->Far = 3000;
        camera = Make<CameraProperty>("home", target, 0.0f);
        camera->SetFovRange(5, 9, 8, false);
        camera->SetZMoveScale(2);
        Ref<Node> quad = Node::Create("CameraProbe");
        quad->SetPosition({-42.73f, 0, -42.73f});
        quad->SetRotation(Quaternion::Euler(90, 45, 0));
        quad->SetLocalScale({470, 420, 1});
        camera->SetProbe(Make<CameraProbeProperty>(quad, nullptr, std::vector<Ref<Node>>()));
        filter = Make<InputFilterProperty>(system->SceneContext());
        filter->SetCamera(camera);
        // Without it a press at the edge would end as an ordinary click.
        filter->PressInputProperty->BorderEvent.SetSceneInfo(&system->SceneContext().BasicInfo);
        house = Make<Building>("house", place, calls);
        filter->PressInputProperty->RegisterTouchable(house);
        filter->PressInputProperty->OnNothingClick.AddListener([this] { calls.push_back("ground"); });
        Play(1);
    }
    void TearDown() override {
        // From user to used: the filter refers to the system's context, and the system was made
        // with the manager.
        filter = nullptr, camera = nullptr, house = nullptr, system = nullptr, manager = nullptr;
        EngineTest::TearDown();
    }
    void Play(int frames) {
        for (int i = 0; i < frames; ++i) {
            Frame();
            filter->InputTrigger();
        }
    }
    Vector2 On(const Vector3& world) { return camera->Target()->WorldToScreen(world).XY(); }
    Vector3 GroundAt(Vector2 point) {
        Ray ray = camera->Target()->ScreenRay(point);
        float distance = 0;
        // The ground is the plane y = 0, worked out without the camera's own RaycastOnGround, so
        // that the tests can check it.
        EXPECT_TRUE(ray.Plane(Vector3::Up, Vector3::Zero, distance));
        return ray.At(distance);
    }
    // The press gets 1 + hold frames, the way is cut into equal moves, and the release has a frame
    // of its own: {80, 120} in 4 frames moves {20, 30} each time. With an empty way it is a tap.
    void Drag(Vector2 from, Vector2 by, int frames, int hold = 0) {
        Input::FingerDown(from);
        Play(1 + hold);
        for (int i = 1; i <= frames; ++i) {
            Input::FingerMove(from + by * (static_cast<float>(i) / static_cast<float>(frames)));
            Play(1);
        }
        Input::FingerUp(from + by);
        Play(1);
    }
    void Pinch(float from, float to, int frames) {  // pixels between the fingers
        // Both fingers keep x = 360 and lie evenly about y = 640: 300 pixels apart puts finger 1
        // at 790 and finger 2 at 490.
        auto spread = [](float apart, int finger) { return Vector2(360, 640 + (finger == 1 ? apart : -apart) / 2); };
        for (int finger : {1, 2}) Input::FingerDown(spread(from, finger), finger);
        Play(1);
        for (int i = 1; i <= frames; ++i) {
            const float apart = from + (to - from) * static_cast<float>(i) / static_cast<float>(frames);
            for (int finger : {1, 2}) Input::FingerMove(spread(apart, finger), finger);
            Play(1);
        }
        for (int finger : {1, 2}) Input::FingerUp(spread(to, finger), finger);
        Play(2);
    }
    using Calls = std::vector<std::string>;
    const Vector3 place{-1, 0, -80};
    Calls calls;
    Ref<KelSystemManager> manager;
    Ref<SceneSystem> system;
    Ref<CameraProperty> camera;
    Ref<InputFilterProperty> filter;
    Ref<Building> house;
};

TEST_F(TouchTest, ATapHitsWhatIsSeenThere) {
    const Vector2 point = On(place);
    // 4.2 pixels, under the 15 that count without an EventSystem: a click.
    Drag(point, {3, 3}, 1);
    EXPECT_EQ(filter->ClickNum.Value(), 1);
    Drag(point + Vector2{0, 300}, {}, 1);
    Drag(point, {}, 1, 22);  // held for half a second
    // Its first step of 20 pixels makes it a drag, so four gestures leave three calls.
    Drag(point, {60, 0}, 3);
    EXPECT_EQ(calls, (Calls{"click house", "ground", "long house"}));

    calls.clear();
    Drag(On(place), {14, 0}, 1);  // not far enough for a drag
    Drag(On(place), {15, 0}, 1);
    EXPECT_EQ(calls, Calls{"click house"});

    calls.clear();
    Input::FingerDown(On(place));
    Play(1);
    // More than the half second of a long click passes, but a release only looks at whether the
    // press can still click, not at its length.
    Spend(1);  // the frame takes long
    Input::FingerUp(On(place));
    Play(1);
    EXPECT_EQ(calls, Calls{"click house"});

    calls.clear();
    const Vector3 before = camera->Position();
    Input::FingerDown(On(place));  // a whole drag within a frame
    Input::FingerUp(On(place) + Vector2{60, 0});
    Play(2);
    EXPECT_TRUE(calls.empty());
    EXPECT_GT(Distance(camera->Position(), before), 1);
}

TEST_F(TouchTest, APressAtTheEdgeIsAGestureOfItsOwn) {
    InputBorderEventProperty& edge = filter->PressInputProperty->BorderEvent;
    system->SceneContext().BasicInfo.SceneType = SceneType::Visit;
    edge.OnPressUpWhenPressDownNearBorder.AddListener([this](SceneType scene) { calls.push_back(EnumText(scene)); });
    // Both limits belong to the border: 36 / 720 = 0.05 and 684 / 720 = 0.95, while 38 and 683 lie
    // just inside and click the ground.
    for (const auto& [x, call] :
         {std::pair{36.0f, "Visit"}, {38.0f, "ground"}, {683.0f, "ground"}, {684.0f, "Visit"}}) {
        calls.clear();
        Drag({x, 640}, {}, 1);
        EXPECT_EQ(calls, Calls{call}) << x;
    }
    for (bool moves : {false, true}) {
        edge.SetMoveWhenPressedDownNearBorder(moves);
        const Vector3 before = camera->Position();
        Drag({20, 640}, {100, 0}, 3);
        EXPECT_EQ(camera->Position() != before, moves);
    }
}

TEST_F(TouchTest, AClickIsToldInOrder) {
    SingleTouchInputHandlerProperty& press = *filter->PressInputProperty;
    std::optional<Vector3> ground;
    press.OnAnyClick.AddListener([&](std::optional<Vector3> hit) { calls.push_back("any"), ground = hit; });
    press.OnAnyPreClick.AddListener([this] { calls.push_back("before"); });
    press.OnAnyPostClick.AddListener([this] { calls.push_back("after"); });
    press.OnPostClick.AddListener([this] { calls.push_back("end"); });
    Drag(On(place), {}, 1);
    EXPECT_EQ(calls, (Calls{"any", "before", "click house", "after", "end"}));
    calls.clear();
    // Away from the house, so the click finds nothing and the two calls around a hit are missing.
    const Vector2 low{300, 200};
    Drag(low, {}, 1);
    EXPECT_EQ(calls, (Calls{"any", "ground", "end"}));
    EXPECT_LT(Distance(*ground, GroundAt(low)), 0.05f);
    EXPECT_LT(Distance(camera->GetScreenPosition(), GroundAt(low)), 0.05f);
}

TEST_F(TouchTest, ADragGlidesOnAndSlowsDown) {
    const Vector2 from{360, 640};
    Drag(from, {80, 120}, 4);  // the glide's first step belongs to the frame of the release
    float last = camera->LastMove.Length();
    ASSERT_GT(last, 1);
    for (int i = 0; i < 5; ++i) {
        const Vector3 before = camera->Position();
        Play(1);
        // A glide keeps 1 - MoveFlippingSpeed = 0.895 of the move from frame to frame: a move of
        // 10 is followed by 8.95 and 8.01.
        EXPECT_NEAR(Distance(before, camera->Position()), last * 0.895f, 0.001f);
        last *= 0.895f;
    }
    // 100 frames would shrink a move to about 0.000015 of itself, far below MoveFlippingMin, where
    // the glide ends and LastMove becomes exactly zero.
    Play(100);
    EXPECT_EQ(camera->LastMove, Vector3::Zero);  // it stands

    // A press stops it. That is a click in the city, and none on the map.
    for (SceneType scene : {SceneType::Home, SceneType::BigMap}) {
        system->SceneContext().BasicInfo.SceneType = scene;
        Drag(from, {-80, -120}, 4);
        Play(3);
        calls.clear();
        Drag(from, {}, 1);
        EXPECT_EQ(calls.size(), scene == SceneType::Home ? 1u : 0u);
        const Vector3 stopped = camera->Position();
        Play(5);
        EXPECT_EQ(stopped, camera->Position());
        calls.clear();
        // Only the press that stops a glide is swallowed on the map; this one finds the camera at
        // rest and clicks in both scenes.
        Drag(from, {}, 1);  // nothing glides any more
        EXPECT_EQ(calls.size(), 1u);
    }

    camera->EnableFlipping(false);
    Drag(from, {80, 120}, 4);
    const Vector3 released = camera->Position();
    Play(5);
    EXPECT_EQ(released, camera->Position());

    camera->EnableMoving(false);
    Drag(from, {80, 120}, 4);
    EXPECT_EQ(released, camera->Position());
}

TEST_F(TouchTest, APinchZoomsAndSpringsBack) {
    // 4 is the zoom range from SetUp and 0.4 is ZoomFlippingSpeed; the product is 0.032.
    constexpr float spring = (9 - 5) * 0.4f * 0.02f;  // in a frame, for a quarter of a second
    camera->SetProbe(nullptr);
    for (const auto& [from, to, way] : {std::tuple{300.0f, 350.0f, 1.0f}, {350.0f, 300.0f, -1.0f}}) {
        const float before = camera->FOV();
        Pinch(from, to, 1);
        // 50 pixels change the FOV by 1, downwards when the fingers part. The last frame of Pinch
        // already holds one step back: 300 to 350 leaves before - 0.968.
        EXPECT_NEAR(camera->FOV(), before + way * (spring - 1), 0.001f);
        Play(20);
        // Ten steps of 0.032 make 0.32, so before - 0.68; the tolerance allows about one step more
        // or fewer, as the spring ends by time and not by frames.
        EXPECT_NEAR(camera->FOV(), before + way * (10 * spring - 1), spring * 1.01f);
    }
    // At a limit it springs away from it, though the fingers went on.
    for (const auto& [to, limit, way] : {std::tuple{100.0f, 9.0f, -1.0f}, {800.0f, 5.0f, 1.0f}}) {
        // At 50 pixels to 1, these 300 or 400 pixels would change the FOV by 6 or 8, more than the
        // whole range of 4, so the limit is reached from anywhere.
        Pinch(400, to, 5);
        EXPECT_NEAR(camera->FOV(), limit + way * spring, 0.001f);
        Play(20);
        EXPECT_NEAR(camera->FOV(), limit + way * 10 * spring, spring * 1.01f);
    }
    const float before = camera->FOV();
    Input::Wheel({0, -1});
    Play(1);
    EXPECT_NEAR(camera->FOV(), before + 0.8f, 0.001f);
}

TEST_F(TouchTest, NoDragOrPinchLeavesTheGround) {
    Random::Seed(7);
    const auto& outline = camera->Probe()->CameraProbeVertexList();
    int followed = 0;
    Vector3 wanted;
    // The move that was asked for; LastMove is the one that was made. They differ when the outline
    // holds the camera back.
    filter->PressInputProperty->OnMoveHandle.AddListener([&](std::optional<Vector3> move) { wanted = *move; });
    for (int i = 0; i < 3000; ++i) {
        if (i % 4 == 0) {
            Pinch(Random::Range(100.0f, 1100.0f), Random::Range(100.0f, 1100.0f), 2);
        } else {
            Vector2 finger(Random::Range(60.0f, 660.0f), Random::Range(60.0f, 1220.0f));
            const Vector2 step(Random::Range(-80.0f, 80.0f), Random::Range(-80.0f, 80.0f));
            Input::FingerDown(finger);
            Play(1);
            const Vector3 grabbed = GroundAt(finger);
            for (int frame = 0; frame < 6; ++frame) {
                finger += step;
                Input::FingerMove(finger);
                Play(1);
                if (camera->LastMove != wanted) break;  // the border held it back
                ++followed;
                ASSERT_LT(Distance(On(grabbed), finger), 1) << i;
            }
            Input::FingerUp(finger);
            // 1 to 5 frames, so the next gesture starts at different points of the glide.
            Play(1 + i % 5);
        }
        for (Vector2 corner : {Vector2(0, 0), Vector2(0, 1280), Vector2(720, 0), Vector2(720, 1280)}) {
            const Vector3 ground = GroundAt(corner);
            ASSERT_TRUE(PolygonHolds(outline, {ground.x, ground.z})) << i << ": " << ground.x << " " << ground.z;
        }
    }
    // Without this the test would pass even if the outline stopped each drag at once. 2250 drags
    // of 6 moves give 13500 chances.
    EXPECT_GT(followed, 3000);
}

TEST_F(TouchTest, ASecondFingerEndsACaptureAndBlockedInputIsIgnored) {
    filter->PressInputProperty->Capture(house);
    Input::FingerDown({360, 640}, 1);
    Play(1);
    Input::FingerDown({400, 900}, 2);
    Play(1);
    // The second finger makes the filter release the press, and that takes the capture away.
    EXPECT_EQ(calls, Calls{"released house"});
    Input::CancelFingers();
    Play(2);
    calls.clear();
    Ref<Node> blocker = Node::Create("blocker");
    InputIgnorProperty::RegisterObj(blocker);
    Drag(On(place), {}, 1);
    EXPECT_TRUE(calls.empty());
    Destroy(blocker);  // a dead one blocks nothing
    Drag(On(place), {}, 1);
    EXPECT_EQ(calls, Calls{"click house"});
}

TEST_F(TouchTest, AButtonKeepsThePressForItself) {
    // Made in this test only: from here on the click threshold is EventSystem::ClickSlack.
    Node::Create("EventSystem")->Add<EventSystem>();
    Ref<Node> button = Node::CreateRect("button", Node::CreateRect("Canvas")->Add<Canvas>()->GetNode(), {200, 100});
    button->Add<Graphic>();
    button->Add<Button>();
    Play(2);
    const Vector2 middle{360, 640}, aside{360, 900};
    const Vector3 before = camera->Position();
    Drag(middle, {0, 30}, 2);
    EXPECT_TRUE(calls.empty());
    EXPECT_EQ(camera->Position(), before);
    Drag(aside, middle - aside, 4);  // one that began beside it isn't taken away
    EXPECT_GT(Distance(camera->Position(), before), 10);

    filter->SwallowUiTouchEventEnabled = false;
    // Lets the glide of the last drag run out, so that the tap isn't the press that stops it.
    Play(100);
    Drag(middle, {}, 1);
    EXPECT_EQ(calls, Calls{"ground"});
    filter->SwallowUiTouchEventEnabled = true;

    // The tutorial's hand, which points at something in the scene.
    filter->AddUIIgnorObject(button);
    Drag(middle, {}, 1);
    EXPECT_EQ(calls.size(), 2u);
    filter->RemoveUIIgnorObject(button);
    Drag(middle, {}, 1);
    EXPECT_EQ(calls.size(), 2u);

    // The finger is lifted just after something else has ended its drag.
    Input::FingerDown(aside);
    Play(1);
    Input::FingerMove(aside + Vector2{60, 0});
    Play(1);
    filter->ClearInputState();
    Input::FingerUp(aside + Vector2{60, 0});
    Play(2);
    Drag(middle, {}, 1);
    // Still 2: neither the drag that was broken off nor the tap on the button may reach the
    // ground.
    EXPECT_EQ(calls.size(), 2u);
}

}  // namespace
