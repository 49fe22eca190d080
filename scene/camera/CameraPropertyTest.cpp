/*
 * Checks the border geometry, the moves and zooms against it, and the focus movements of a camera
 * entity, mostly with numbers that can be worked out by hand. The fixture's camera looks straight
 * down and sees 10 units to each side of its centre, so on the square its centre may go from 10 to
 * 90 on both axes. Tests put it at a chosen place without a border check, make one move or zoom
 * and compare where it ends. The focus test swaps the fixture's camera property for the entity's,
 * so that Place reads that one.
 */
#include "app/KelGame.h"
#include "engine/device/Screen.h"
#include "engine/test/EngineTest.h"
#include "scene/camera/CameraEntity.h"
#include "scene/core/SceneSystem.h"

namespace {

using Polygon = CameraProbeProperty::Polygon;

// Looks straight down on a square of 100 by 100 and shows 20 by 20 of it; up on the screen is up on the map.
class CameraPropertyTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        // An equal width and height make the view square: a size of 10 is half its height, hence
        // 20 by 20.
        Screen::SetSize(1000, 1000);
        eye = Node::Create("eye")->Add<Camera>();
        eye->Orthographic = true;
        eye->Size = 10;
        eye->GetNode()->SetRotation(Quaternion::Euler(90, 0, 0));
        eye->GetNode()->SetPosition({50, 30, 50});
        // Made after the node is placed, because the constructor reads the position and measures
        // the depth to the ground, here 30.
        camera = Make<CameraProperty>("map", eye, 0.0f);
        camera->SetFovRange(5, 20, 10, false);
        // Comes last, since setting a probe measures the view at once with the zoom of that
        // moment.
        camera->SetProbe(Make<CameraProbeProperty>("probe", square));
    }
    void TearDown() override {
        eye = nullptr, camera = nullptr;
        EngineTest::TearDown();
    }
    Vector2 Place() const { return {camera->Position().x, camera->Position().z}; }

    // The order of the corners gives the edges (0, 1), (1, 0), (0, -1) and (-1, 0), on which the
    // expected directions depend.
    const Polygon square{{0, 0}, {0, 100}, {100, 100}, {100, 0}};
    Ref<Camera> eye;
    Ref<CameraProperty> camera;
};

TEST_F(CameraPropertyTest, AProbeKnowsItsDirections) {
    auto probe = Make<CameraProbeProperty>("probe", square);
    EXPECT_EQ(probe->FindNearestDirection({1, 0}), Vector2(1, 0));
    EXPECT_EQ(probe->FindNearestDirection({-1, 0.1f}), Vector2(-1, 0));
    struct {
        // For (1, 1) both edges are 45 degrees off and keep their order. For (1, 0) the edge (0,
        // 1) is at 90 degrees, beyond the limit of 80, so the second stays zero. For (3, 1) the
        // nearer edge comes later in the ring and is swapped to the front.
        Vector2 way, first, second;
    } const cases[] = {{{1, 1}, {0, 1}, {1, 0}}, {{1, 0}, {1, 0}, {0, 0}}, {{3, 1}, {1, 0}, {0, 1}}};
    for (const auto& each : cases) {
        Vector2 first, second;
        probe->FindTwoSmallerDirection(each.way, first, second);
        EXPECT_EQ(first, each.first);
        EXPECT_EQ(second, each.second);
    }
    Vector2 meeting;
    // They meet at the end of one and the start of the other, at parts 1 and 0, which still count.
    EXPECT_TRUE(CameraProbeProperty::LineSegementsIntersect({0, 0}, {4, 4}, {4, 4}, {9, 0}, meeting));
    EXPECT_EQ(meeting, Vector2(4, 4));
    // These two overlap, but they are parallel.
    EXPECT_FALSE(CameraProbeProperty::LineSegementsIntersect({0, 0}, {4, 0}, {1, 0}, {9, 0}, meeting));
    EXPECT_FALSE(Make<CameraProbeProperty>("flat", Polygon{{0, 0}, {9, 0}, {9, 0}, {0, 0}})->HasRoom());
}

TEST_F(CameraPropertyTest, TheViewStaysOutOfHolesAndInsideWhatGrowsWithIt) {
    Ref<Node> quad = Node::Create("CameraProbe"), hole = Node::Create("CameraProbeHole"), range = Node::Create("scale");
    for (const Ref<Node>& each : {quad, hole}) {
        each->SetPosition({50, 0, 50});
        // Turns the upright quad flat, so that its local y runs along world z.
        each->SetRotation(Quaternion::Euler(90, 0, 0));
    }
    quad->SetLocalScale({100, 100, 1});
    range->SetLocalScale({1, 1.6f, 1});
    using Holes = std::vector<Ref<Node>>;
    auto open = Make<CameraProbeProperty>(quad, range, Holes());
    // Builds a new probe for each call, because the corners of a hole are read in the constructor
    // and a later change of its scale wouldn't be seen.
    auto isFree = [&] { return Make<CameraProbeProperty>(quad, nullptr, Holes{hole})->InBorders(*eye, 1, false); };
    EXPECT_TRUE(open->InBorders(*eye, 1, false));
    EXPECT_FALSE(isFree());  // a small one, inside the view
    hole->SetLocalScale({60, 60, 1});
    EXPECT_FALSE(isFree());  // the view inside it

    // It grows away from its far right corner, as far as its range allows.
    eye->GetNode()->SetPosition({-35, 30, 50});
    // The view reaches from x -45 to -25. The left border lies at 100 minus 100 times the scale:
    // -40 at 1.4 is too near, -50 at 1.5 is enough. A scale of 9 is cut to 1.6, which gives -60.
    for (const auto& [scale, fits] : {std::pair{0.5f, false}, {1.4f, false}, {1.5f, true}, {9.0f, true}})
        EXPECT_EQ(open->InBorders(*eye, scale, true), fits) << scale;
    // Now the view reaches to -65, past the furthest border of -60.
    eye->GetNode()->SetPosition({-55, 30, 50});
    EXPECT_FALSE(open->InBorders(*eye, 9, true));
}

TEST_F(CameraPropertyTest, AMoveSlidesAlongTheBorder) {
    // The move of 9.7 fails its trial, which goes to 90.2, and then arrives as a slide along (1,
    // 0) of the same length. In the corner both slides of about 7 would leave the square, so
    // nothing moves.
    struct {
        Vector2 from;
        Vector3 move;
        bool slides;
        float part;
        Vector2 to;
    } const cases[] = {
        {{50, 50}, {20, 0, 10}, true, 1, {70, 60}},
        {{80, 50}, {9.7f, 0, 0}, true, 1, {89.7f, 50}},        // along the way it goes, up to the border
        {{80, 50}, {20, 0, 0}, false, 1, {80, 50}},            // refused
        {{80, 50}, {12, 0, 16}, false, 1, {80, 50}},           //
        {{80, 50}, {12, 0, 16}, true, 1, {80, 70}},            // its whole length along the edge
        {{80, 50}, {12, 0, 16}, true, 0.5f, {80, 60}},         //
        {{89.8f, 89.8f}, {5, 0, 5}, true, 1, {89.8f, 89.8f}},  // a corner
    };
    for (const auto& each : cases) {
        camera->MoveCameraWithoutBorderCheck({each.from.x, 30, each.from.y});
        const bool moves = each.from != each.to;
        EXPECT_EQ(camera->MoveCamera(each.move, each.slides, each.part), moves);
        EXPECT_LT(Distance(Place(), each.to), 0.001f) << each.to.x << " " << each.to.y;
        // LastMove must tell the same as the return value, also for slides.
        EXPECT_EQ(camera->LastMove != Vector3::Zero, moves);
        if (!moves) EXPECT_EQ(Place(), each.from);  // to the last bit
    }
    camera->SetLock(true);
    // Both would succeed without the lock: the camera stands near the far corner, and these lead
    // inwards and closer.
    EXPECT_FALSE(camera->MoveCamera(Vector2{-1, 0}) || camera->ChangeFov(-1, true));
    camera->SetLock(false);

    camera->MoveCameraWithoutBorderCheck({50, 30, 50});
    // A zero move that stays inside counts as moved.
    EXPECT_TRUE(camera->MoveCamera(Vector3::Zero));
    Vector3 far{30, 0, 0};
    EXPECT_TRUE(camera->MoveCameraByTouch(far));
    EXPECT_EQ(far, Vector3(10, 0, 0));  // half of what is seen
}

TEST_F(CameraPropertyTest, AWiderViewMakesRoomForItself) {
    // The zoom stops at its maximum of 20, where the view is 40 by 40 and still fits around the
    // centre.
    EXPECT_TRUE(camera->ChangeFov(50, false));
    EXPECT_EQ(camera->FOV(), 20);
    EXPECT_EQ(camera->LastFovChange, 10);
    EXPECT_TRUE(camera->ChangeFov(-10, false));

    // The view ends at 99.9. One step wider it would end at 100.9, so the plain change is refused
    // and the zoom restored.
    camera->MoveCameraWithoutBorderCheck({50, 30, 89.9f});
    EXPECT_FALSE(camera->ChangeFov(1, false));
    EXPECT_EQ(camera->FOV(), 10);
    // The step is cut to 0.5 and the view pushed by 0.5 times 20, so z goes from 89.9 to 79.9.
    EXPECT_TRUE(camera->ChangeFov(1, true));
    EXPECT_EQ(camera->FOV(), 10.5f);
    EXPECT_LT(Distance(Place(), {50, 79.9f}), 0.01f);
    EXPECT_TRUE(camera->MoveCamera(Vector2{1, 0}));  // and isn't stuck
}

TEST_F(CameraPropertyTest, AWindowThatBecomesWiderDoesntHoldTheCamera) {
    camera->MoveCameraWithoutBorderCheck({89, 30, 50});
    // The view is now 30 wide and reaches from 74 to 104. The way back goes in steps of 1.95
    // towards the middle at 50, and the third, to 83.15, is the first that fits.
    Screen::SetSize(1500, 1000);
    EXPECT_TRUE(camera->MoveCamera(Vector2{1, 0}));
    EXPECT_NEAR(Place().x, 85, 2);
    EXPECT_TRUE(camera->MoveCamera(Vector2{-5, 3}));
    Screen::SetSize(9000, 1000);  // more than there is
    // A view 180 wide fits nowhere on 100, so all steps back fail.
    EXPECT_FALSE(camera->MoveCamera(Vector2{1, 0}));
}

TEST_F(CameraPropertyTest, AShakeAndACloneGoWithTheCamera) {
    camera->SetShakeRange(1);
    std::vector<Vector3> offsets;
    for (int i = 0; i < 9; ++i) {
        // Two placements per move take two of the eight offsets, so the fifth round is back at the
        // first one's offset.
        camera->MoveCamera(Vector3::Zero);
        offsets.push_back(eye->GetNode()->Position() - camera->Position());
    }
    EXPECT_EQ(offsets[0], Vector3(0.5f, -1, 0));  // a move is a trial and the move itself
    EXPECT_EQ(offsets[0], offsets[4]);
    EXPECT_NE(offsets[0], offsets[1]);
    camera->CreateClone(5);
    Ptr<Camera> clone = eye->GetNode()->Child(0)->Get<Camera>();
    EXPECT_EQ(clone->Layers, 1u << 5);
    EXPECT_EQ(clone->Size, 10);
    EXPECT_EQ(clone->Depth, eye->Depth + 10);
    camera->ChangeFov(5, false);
    camera->Clear();
    EXPECT_EQ(eye->GetNode()->ChildCount(), 0u);
    EXPECT_EQ(camera->FOV(), 10);
    // Clear ends the shake but leaves the node where it was; this move puts it back on the
    // position.
    camera->MoveCamera(Vector3::Zero);
    EXPECT_EQ(eye->GetNode()->Position(), camera->Position());
}

TEST_F(CameraPropertyTest, AFocusBringsAPlaceToAPartOfTheScreen) {
    KelGame::Start();  // counts the frames
    auto manager = Make<KelSystemManager>(std::vector<SystemRegistration>());
    auto system = Make<SceneSystem>(*manager);
    auto entity = Make<CameraEntity>();
    entity->SetSceneContext(system->SceneContext());
    entity->SetCamera("map", eye, 0);
    camera = entity->GetCamera();
    // The entity has made a property of its own, so zoom range and probe are set again.
    camera->SetFovRange(5, 20, 10, false);
    camera->SetProbe(Make<CameraProbeProperty>("probe", square));
    auto seenAt = [&](const Vector3& place) { return camera->WorldToScreenPoint(place); };

    const Vector2 left{0.25f, 0.5f};
    // A quarter of the screen is 5 units left of the centre, so the camera ends at x 35.
    entity->FocusCameraImediatly({30, 0, 60}, left);
    EXPECT_LT(Distance(seenAt({30, 0, 60}), left), 0.001f);
    entity->FocusCameraImediatly({200, 0, 40}, {0.5f, 0.5f});  // only as far as the ground goes
    // x stays at 35 from the focus before, while z still reaches 40.
    EXPECT_LT(Distance(Place(), {35, 40}), 0.001f);

    int arrived = 0;
    auto focus = [&](const Vector3& place, Vector2 point, std::optional<float> zoom) {
        entity->FocusCameraGradiently(place, point, zoom, [&] { ++arrived; }, 2);
    };
    Run(2);  // until the frame rate is known: 40
    focus({70, 0, 70}, {0.5f, 0.5f}, {});
    Run(0.25);
    EXPECT_TRUE(camera->LockFlipping());
    // About halfway from 35 to 70.
    EXPECT_NEAR(Place().x, 35 + 35 * 0.5f, 2);
    focus({60, 0, 30}, left, 8);  // instead of the first
    Run(0.6);
    // One arrival, not two: the focus that was replaced never reports.
    EXPECT_EQ(arrived, 1);
    // At zoom 8 the view is 16 wide, so a quarter is 4 units left of the centre.
    EXPECT_LT(Distance(seenAt({60, 0, 30}), left), 0.001f);
    EXPECT_EQ(camera->FOV(), 8);
    EXPECT_FALSE(camera->LockFlipping());

    entity->RevertCameraGradiently({50, 30, 50}, 10);
    Run(0.3);
    EXPECT_LT(Distance(Place(), {50, 50}), 0.001f);
    EXPECT_FLOAT_EQ(camera->FOV(), 10);

    focus({20, 0, 20}, {0.5f, 0.5f}, {});
    Run(0.1);
    entity->CancelCameraFocus();
    const Vector2 stopped = Place();
    // Long enough for the focus to have ended if it were still going: the place must not change,
    // and the callback must not come.
    Run(1);
    EXPECT_EQ(Place(), stopped);
    EXPECT_EQ(arrived, 1);
    // With the node gone, the calls below have no result to compare; they pass by returning.
    Destroy(eye->GetNode());
    entity->FocusCameraImediatly({20, 0, 20}, left);  // nothing to move any more
    entity->SetCameraPosition({20, 0, 20});
    entity->Clear();
}

}  // namespace
