/*
 * Checks that a camera's ways between world, screen and view fractions agree with each other, and
 * that rays meet colliders where these are seen. Each test builds its own nodes, then asks Camera,
 * ScreenToRectPoint or Raycast about them. The expected pixels take a screen of 720 by 1280.
 * Raycast looks at whatever colliders are enabled, so a test destroys a shape before it asks about
 * the next one in the same place.
 */
#include "engine/world/Camera.h"

#include "engine/device/Screen.h"
#include "engine/test/EngineTest.h"
#include "engine/world/Collider.h"

namespace {

void ExpectNear(const Vector3& a, const Vector3& b, float within) {
    EXPECT_TRUE(Distance(a, b) < within) << a.x << " " << a.y << " " << a.z << " instead of " << b.x << " " << b.y
                                         << " " << b.z;
}

class CameraTest : public EngineTest {
protected:
    static Ptr<Camera> Place(Vector3 position, Vector3 angles) {
        Ref<Node> node = Node::Create("Camera");
        node->SetTag(Camera::MainTag);
        node->SetPosition(position);
        node->SetRotation(Quaternion::Euler(angles));
        return node->Add<Camera>();
    }
};

// Both kinds of cameras, at every zoom: where a thing is seen, there a tap hits it.
TEST_F(CameraTest, ATapOnASeenObjectHitsItAtEveryZoom) {
    // The zoom runs from `from` to `to`: degrees for the perspective view, half the height in
    // world units for the orthographic one.
    struct View {
        Vector3 position, angles;
        bool orthographic;
        float from, to;
    };
    const View views[] = {{{501, 410, 422}, {30, -135, 0}, false, 8, 30}, {{68, 56, -20}, {30, -45, 0}, true, 4, 10}};
    for (const View& view : views) {
        Ptr<Camera> camera = Place(view.position, view.angles);
        camera->Orthographic = view.orthographic;
        Ray forward{view.position, camera->GetNode()->Forward()};
        float depth;
        // The middle of the view has to meet the ground, or no house could be placed there; how
        // far away it does is not used.
        ASSERT_TRUE(forward.Plane(Vector3::Up, {}, depth));
        for (float zoom = view.from; zoom <= view.to; zoom += 2) {
            camera->SetZoom(zoom);
            for (Vector2 seen : {Vector2{0.5f, 0.5f}, Vector2{0.1f, 0.9f}, Vector2{0.95f, 0.05f}}) {
                float distance;
                Ray ray = camera->ViewportRay(seen);
                ASSERT_TRUE(ray.Plane(Vector3::Up, {}, distance));
                Ref<Node> house = Node::Create("house");
                // The house stands where the ray meets the ground, so its unit box surrounds that
                // point and the ray enters it from outside.
                house->SetPosition(ray.At(distance));
                house->Add<BoxCollider>();
                Vector3 pixel = camera->WorldToScreen(house->Position());
                // The fraction (0.95, 0.05) should come out as pixel (684, 64), within half a
                // pixel.
                ExpectNear({pixel.x, pixel.y, 0}, {seen.x * 720, seen.y * 1280, 0}, 0.5f);
                // The z of `pixel` is still the distance along the view, which is what lets
                // ScreenToWorld find the full place again.
                ExpectNear(camera->ScreenToWorld(pixel), house->Position(), 0.01f);
                RayHit hit;
                ASSERT_TRUE(Raycast::Nearest(camera->ScreenRay(pixel.XY()), hit)) << zoom;
                EXPECT_EQ(hit.collider->GetNode(), house);
                // The matrix on the right works first: world to camera, then projection. After the
                // division the view runs from -1 to 1, hence the (clip + 1) / 2.
                Matrix whole = camera->Projection() * camera->WorldToCamera();
                Vector3 clip = whole.PointDivided(house->Position());
                ExpectNear({(clip.x + 1) / 2, (clip.y + 1) / 2, 0}, {seen.x, seen.y, 0}, 0.001f);
                // The middle of the view meets the ground at the same place at every zoom, so a
                // house left standing would be hit instead of the next one.
                Destroy(house);
            }
        }
    }
}

TEST_F(CameraTest, TheMainOneIsTheTaggedWithTheGreatestDepth) {
    EXPECT_FALSE(Camera::Main());
    Ref<Camera> first = Place({}, {}), second = Place({}, {});
    first->Depth = -10;
    // The second camera kept the default depth of 0, which is greater than -10.
    EXPECT_EQ(Camera::Main(), second);
    second->SetEnabled(false);
    EXPECT_EQ(Camera::Main(), first);
    second->SetEnabled(true);
    EXPECT_EQ(Camera::AllEnabled(), (std::vector{first, second}));
    second->GetNode()->SetTag("");
    EXPECT_EQ(Camera::Main(), first);
}

TEST_F(CameraTest, ScreenPointsFallOnRectanglesOfAnyScale) {
    Ptr<Camera> camera = Place({0, 0, -10}, {});
    Ref<Node> rect = Node::CreateRect("rect", nullptr, {100, 100});
    rect->SetLocalScale({0.01f, 0.01f, 0});  // flat ones are usual
    rect->SetRotation(Quaternion::Euler(0, 0, 90));
    // No expected result is (7, 7), so an output that was never written shows up.
    Vector2 local{7, 7};
    ASSERT_TRUE(ScreenToRectPoint(rect, camera->WorldToScreen({0, 0.5f, 0}).XY(), camera, local));
    // The turn by 90 degrees points the rectangle's own x up. Half a world unit at a scale of 0.01
    // is 50 of its units.
    ExpectNear(local, Vector2{50, 0}, 0.01f);
    // Without a camera the point is taken as a place in the world: 0.25 up gives 25.
    ASSERT_TRUE(ScreenToRectPoint(rect, {0, 0.25f}, nullptr, local));
    ExpectNear(local, Vector2{25, 0}, 0.01f);
    camera->GetNode()->SetRotation(Quaternion::Euler(0, 180, 0));  // the plane lies behind it
    EXPECT_FALSE(ScreenToRectPoint(rect, {360, 640}, camera, local));
    ExpectNear(local, Vector2{25, 0}, 0.01f);
}

TEST_F(CameraTest, RaysMeetTurnedAndScaledShapes) {
    Ref<Node> node = Node::Create("shape");
    node->SetPosition({0, 0, 10});
    node->SetLocalScale({2, 1, 1});
    node->SetRotation(Quaternion::Euler(0, 90, 0));  // its long side now points at the ray
    Ray ray{{}, Vector3::Forward};
    RayHit hit;
    auto meets = [&](Ptr<Collider> collider, float distance, Vector3 extents) {
        ASSERT_TRUE(Raycast::Nearest(ray, hit));
        EXPECT_NEAR(hit.distance, distance, 1e-4f);
        ExpectNear(hit.normal, -Vector3::Forward, 1e-3f);
        ExpectNear(collider->WorldBounds().extents, extents, 1e-3f);
        // The length ends 0.1 short of the shape.
        EXPECT_FALSE(Raycast::Nearest(ray, hit, distance - 0.1f));
        EXPECT_FALSE(Raycast::Nearest(ray, hit, Raycast::Unlimited, Layers::Mask(5)));
        EXPECT_FALSE(Raycast::Nearest({{0, 0, 10}, Vector3::Forward}, hit));  // from inside
        EXPECT_FALSE(Raycast::Nearest({{}, -Vector3::Forward}, hit));
        EXPECT_FALSE(Raycast::Nearest({{0, 2.5f, 0}, Vector3::Forward}, hit));
        collider->SetEnabled(false);
        EXPECT_FALSE(Raycast::Nearest(ray, hit));
        // The bounds must stay right while the collider is disabled.
        ExpectNear(collider->WorldBounds().extents, extents, 1e-3f);
        Destroy(collider);
    };
    // The doubled x now lies along z, so the box reaches 1 towards the ray: 10 - 1 = 9.
    meets(node->Add<BoxCollider>(), 9, {0.5f, 0.5f, 1});
    meets(node->Add<SphereCollider>(), 9, {1, 1, 1});
    Ptr<CapsuleCollider> capsule = node->Add<CapsuleCollider>();
    capsule->Height = 4;
    meets(capsule, 9, {1, 2, 1});
    capsule = node->Add<CapsuleCollider>();
    capsule->Axis = 0;
    // Height 2 doubled is 4 from tip to tip along the ray, so it is entered at 10 - 2 = 8.
    meets(capsule, 8, {0.5f, 0.5f, 2});

    // Through a capsule's round end.
    capsule = node->Add<CapsuleCollider>();
    capsule->Height = 4;
    // The upper end has its centre at y = 1 and radius 1. At y = 1.9 it is still about 0.44 wide
    // to each side, so x = 0 hits and x = 0.6 misses.
    EXPECT_TRUE(Raycast::Nearest({{0, 1.9f, 0}, Vector3::Forward}, hit));
    EXPECT_FALSE(Raycast::Nearest({{0.6f, 1.9f, 0}, Vector3::Forward}, hit));

    Ref<Node> nearer = Node::Create("nearer");
    nearer->SetPosition({0, 0, 5});
    nearer->Add<SphereCollider>()->IsTrigger = true;
    std::vector<RayHit> all = Raycast::All(ray);
    // The last capsule is still there and is the second hit.
    ASSERT_EQ(all.size(), 2u);
    EXPECT_EQ(all[0].collider->GetNode(), nearer);
    nearer->SetPosition({0, 0, 50});
    EXPECT_EQ(Raycast::All(ray)[1].collider->GetNode(), nearer);
}

}  // namespace
