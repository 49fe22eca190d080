#include "app/KelSystemManager.h"
#include "engine/core/Random.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/test/EngineTest.h"
#include "engine/world/Camera.h"
#include "engine/world/Collider.h"
#include "scene/camera/CameraEntity.h"
#include "scene/core/SceneSystem.h"
#include "scene/input/InputFilter.h"
#include "scene/properties/InputIgnorProperty.h"

namespace {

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

// The home city's camera over a square of ground, and fingers that are fed to the engine.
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
        target->Orthographic = true;
        target->Far = 3000;
        camera = Make<CameraProperty>("home", target, 0.0f);
        camera->SetFovRange(20, 60, 40, false);
        camera->SetZMoveScale(1.3856f);  // fits the angle at which it looks down
        camera->SetProbe(Make<CameraProbeProperty>(
            "probe", CameraProbeProperty::Polygon{{-200, 120}, {200, 120}, {200, -280}, {-200, -280}}));
        filter = Make<InputFilterProperty>(system->Context());
        filter->SetCamera(camera);
        filter->PressInputProperty->BorderEvent.SetSceneInfo(&system->Context().BasicInfo);
        house = Make<Building>("house", Vector3{-1, 0, -80}, calls);
        filter->PressInputProperty->RegisterTouchable(house);
        filter->PressInputProperty->OnNothingClick.AddListener([this] { calls.push_back("ground"); });
        Play(1);
    }
    void TearDown() override {
        filter = nullptr, camera = nullptr, house = nullptr, system = nullptr, manager = nullptr;
        EngineTest::TearDown();
    }
    void Play(int frames) {
        for (int i = 0; i < frames; ++i) {
            Frame();
            filter->InputTrigger();
        }
    }
    Vector2 On(const Vector3& place) { return camera->Target()->WorldToScreen(place).XY(); }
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
    using Calls = std::vector<std::string>;
    Calls calls;
    Ref<KelSystemManager> manager;
    Ref<SceneSystem> system;
    Ref<CameraProperty> camera;
    Ref<InputFilterProperty> filter;
    Ref<Building> house;
};

TEST_F(TouchTest, ATapHitsWhatIsSeenThere) {
    Vector2 place = On({-1, 0, -80});
    Drag(place, {3, 3}, 1);
    Drag(place + Vector2{0, 300}, {}, 1);
    Drag(place, {}, 1, 22);  // held for half a second
    Drag(place, {60, 0}, 3);
    EXPECT_EQ(calls, (Calls{"click house", "ground", "long house"}));
    calls.clear();
    Drag({20, 640}, {}, 1);  // a gesture of the edge
    EXPECT_TRUE(calls.empty());
}

TEST_F(TouchTest, TheGrabbedGroundStaysUnderTheFingerAndGlidesOn) {
    Vector2 from{360, 640};
    Vector3 grabbed = camera->GetLookatPosition();
    Input::FingerDown(from);
    Play(1);
    Input::FingerMove(from + Vector2{40, 60});
    Play(1);
    EXPECT_LT(Distance(On(grabbed), from + Vector2{40, 60}), 1.5f);
    Input::FingerMove(from + Vector2{80, 120});
    Input::FingerUp(from + Vector2{80, 120});
    Play(1);
    Vector3 released = camera->Position();
    Play(5);
    EXPECT_GT(Distance(released, camera->Position()), 1);
    Input::FingerDown(from);  // stops it
    Play(1);
    Vector3 stopped = camera->Position();
    Play(5);
    EXPECT_EQ(stopped, camera->Position());
}

TEST_F(TouchTest, NoDragOrPinchLeavesTheGround) {
    Random::Seed(7);
    auto corner = [](Vector2 part) { return Vector2{part.x * 720, part.y * 1280}; };
    for (int i = 0; i < 300; ++i) {
        if (i % 3 == 0) {
            Input::FingerDown({200, 400}, 1);
            Input::FingerDown({500, 900}, 2);
            Play(1);
            Input::FingerMove({200, Random::Range(100.0f, 800.0f)}, 1);
            Play(2);
            Input::FingerUp({200, 400}, 1);
            Input::FingerUp({500, 900}, 2);
            Play(2);
        } else {
            Drag({360, 640}, {Random::Range(-300.0f, 300.0f), Random::Range(-600.0f, 600.0f)}, 3);
        }
        for (Vector2 part : {Vector2{0, 0}, Vector2{0, 1}, Vector2{1, 0}, Vector2{1, 1}}) {
            Ray ray = camera->Target()->ScreenRay(corner(part));
            float distance = 0;
            ASSERT_TRUE(ray.Plane(Vector3::Up, Vector3::Zero, distance));
            Vector3 ground = ray.At(distance);
            ASSERT_TRUE(std::abs(ground.x) < 200.1f && ground.z < 120.1f && ground.z > -280.1f)
                << "step " << i << ": " << ground.x << " " << ground.z;
        }
    }
}

TEST_F(TouchTest, ASecondFingerEndsACaptureAndBlockedInputIsIgnored) {
    filter->PressInputProperty->Capture(house);
    Input::FingerDown({360, 640}, 1);
    Play(1);
    Input::FingerDown({400, 900}, 2);
    Play(1);
    EXPECT_EQ(calls, Calls{"released house"});
    Input::CancelFingers();
    Play(2);
    calls.clear();
    Ref<Node> blocker = Node::Create("blocker");
    InputIgnorProperty::RegisterObj(blocker);
    Drag(On({-1, 0, -80}), {}, 1);
    EXPECT_TRUE(calls.empty());
    Destroy(blocker);  // a dead one blocks nothing
    Drag(On({-1, 0, -80}), {}, 1);
    EXPECT_EQ(calls, Calls{"click house"});
}

}  // namespace
