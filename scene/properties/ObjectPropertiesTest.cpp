/*
 * Checks small holders of scene objects directly against the engine: a node that dies with its
 * parent, a box measured from a collider, soldiers' places that carry other nodes, copies of one
 * figure drawn at such places, and a sprite cut from a texture. Each test makes its own objects,
 * and the steps within one build on each other. The drawing test compares whole captured pictures,
 * so nothing else in view may change between two captures.
 */
#include <gmock/gmock.h>

#include "engine/draw/Frame.h"
#include "engine/test/EngineTest.h"
#include "engine/world/Camera.h"
#include "engine/world/MeshRenderer.h"
#include "scene/properties/ColliderProperty.h"
#include "scene/properties/GameObjectProperty.h"
#include "scene/properties/TransformRootProperty.h"
#include "scene/properties/looks/SpriteProperty.h"

using testing::ElementsAre;

namespace {

using ObjectPropertiesTest = EngineTest;

TEST_F(ObjectPropertiesTest, AnEntitysObjectCanDieWithItsParent) {
    auto parent = Make<GameObjectProperty>("parent"), tank = Make<GameObjectProperty>();
    tank->SetParent(*parent, /*keepWorldPlace=*/false);
    tank->CreateTarget("tank");
    tank->CreateTarget("another");
    EXPECT_EQ(tank->Name(), "tank") << "it had an object already";
    tank->SetParent(*parent, /*keepWorldPlace=*/false);
    EXPECT_FALSE(tank->Target()->Parent()) << "there is no parent yet";
    parent->CreateTarget();
    tank->SetParent(*parent, /*keepWorldPlace=*/false);
    tank->SetName("gun");
    EXPECT_EQ(parent->GetChildByPath("gun"), tank->Target());
    parent->SetActive(false);
    EXPECT_TRUE(tank->Active()) << "its own flag counts";
    tank->SetForward({0, 0, 0});
    EXPECT_TRUE(Near(tank->Target()->Forward(), Vector3::Forward));
    // Tiny but not zero: zero is compared exactly, so this still turns the object.
    tank->SetForward({1e-6f, 0, 0});
    EXPECT_TRUE(Near(tank->Target()->Forward(), {1, 0, 0}));

    parent->Dispose();
    EXPECT_FALSE(tank->Target());
    EXPECT_FALSE(tank->Active());
    tank->SetPosition({1, 1, 1});
    EXPECT_FALSE(tank->GetChildByPath("gun"));
    // The name survived the object, and with it the change to "gun".
    tank->CreateTarget();
    EXPECT_EQ(tank->Target()->Name(), "gun");
}

TEST_F(ObjectPropertiesTest, ABoxFollowsItsColliderWhenItIsTold) {
    Ref<Node> tank = Node::Create("tank"), bare = Node::Create("bare");
    ColliderProperty collider;
    collider.SetCollider(bare);
    EXPECT_FALSE(collider.GetCollider());
    Ref<BoxCollider> box = tank->Add<BoxCollider>();
    box->Size = {4, 18, 8};
    box->Center = {0, 1, 0};
    collider.SetCollider(tank);
    EXPECT_TRUE(box->IsTrigger);
    EXPECT_FALSE(box->IsEnabled());
    // Matches the mean of half the width and half the depth, (2 + 4) / 2 = 3; half the height, 9,
    // plays no part.
    EXPECT_EQ(collider.Bound.Radius(), 3);
    EXPECT_EQ(collider.Bound.Bound().extents, Vector3::Zero) << "the box itself isn't placed yet";
    tank->SetPosition({10, 0, 0});
    collider.RefreshBound();
    EXPECT_EQ(collider.Bound.Bound().center, Vector3(10, 1, 0));
    // Half the size of 4, 18 and 8 round the same centre, so faces that touch count as inside.
    // Moved to x = 11 the box spans 9 to 13 against 8 to 12: not contained, but overlapping.
    EXPECT_TRUE(collider.Bound.Contains({{10, 1, 0}, {2, 9, 4}}));
    EXPECT_FALSE(collider.Bound.Contains({{11, 1, 0}, {2, 9, 4}})) << "one corner looks out";
    EXPECT_TRUE(collider.Bound.Intersects({{11, 1, 0}, {2, 9, 4}}));

    // This node has no box, so the extents given here measure the bound, while the flags still go
    // to the box of before.
    collider.SetCollider(bare, Vector3(1, 1, 1), /*enable=*/true, /*isTrigger=*/false);
    EXPECT_EQ(collider.GetCollider(), box) << "the collider of before stays";
    EXPECT_TRUE(box->IsEnabled());
    EXPECT_EQ(collider.Bound.Radius(), 1);
    Vector3 place;
    EXPECT_TRUE(collider.TryGetPosition(place));
    // The position comes from the node set last, not from the box: it ends with that node though
    // the box lives on.
    Destroy(bare);
    EXPECT_FALSE(collider.TryGetPosition(place));
}

// A squad is seen where its soldiers stand, though it has one figure only.
TEST_F(ObjectPropertiesTest, SoldiersFollowTheirPlaces) {
    Ref<Node> banner = Node::Create("banner");
    banner->SetPosition({1, 0, 0});
    auto soldier = Make<TransformRootProperty>(3);
    EXPECT_EQ(soldier->GetMatrix().m[3][3], 0) << "nowhere yet";
    soldier->Children.Add(banner);
    soldier->Position.SetValue({5, 0, 0});
    EXPECT_EQ(banner->Position(), Vector3(6, 0, 0));
    // Setting the same place again adds nothing; the banner doesn't go on to 11.
    soldier->Position.SetValue({5, 0, 0});
    EXPECT_EQ(banner->Position(), Vector3(6, 0, 0));
    soldier->Scale.SetValue({2, 2, 2});
    soldier->Rotation.SetValue(Quaternion::Euler(0, 90, 0));
    EXPECT_EQ(soldier->Bound.Value().center, Vector3(5, 0, 0));
    EXPECT_EQ(soldier->Bound.Value().Size(), Vector3(2, 2, 2));
    EXPECT_EQ(banner->LocalScale(), Vector3(2, 2, 2));
    // Scaled by 2 the point is (0, 0, 2), the quarter turn makes it (2, 0, 0), and the place adds
    // 5 to x.
    EXPECT_TRUE(Near(soldier->GetMatrix().Point({0, 0, 1}), {7, 0, 0}));

    auto second = Make<TransformRootProperty>(1, Vector3(0, 0, 3));
    second->Copy(*soldier);
    EXPECT_EQ(second->GetMatrix().m[0][3], 5);
    second->CLear();
    second->Position.SetValue({9, 0, 0});
    EXPECT_EQ(second->GetMatrix().m[0][3], 5) << "it no longer follows";
}

TEST_F(ObjectPropertiesTest, OneFigureIsDrawnForEachSoldier) {
    Ref<Node> eye = Node::Create("eye");
    eye->SetPosition({0, 6, -8});
    eye->LookAt({0, 0, 0});
    eye->Add<Camera>();
    Ref<Node> figure = Node::Create("figure");
    figure->Add<MeshRenderer>()->SetShape(PrimitiveShape::Capsule);
    // Far below the point the camera looks at, so that the copies are what changes the picture.
    figure->SetPosition({0, -100, 0});
    MultipleRenderObjectProperty squad;
    squad.SetHostObj(figure);
    EXPECT_TRUE(squad.HostMesh);
    for (int i = 0; i < 5; ++i)
        squad.AddMirroredObj(i, Make<TransformRootProperty>(i, Vector3(static_cast<float>(i) * 1.5f - 3, 0, 0)));
    // Number 0 is taken, so this one is turned away and the first, with GUID 0, stays.
    squad.AddMirroredObj(0, Make<TransformRootProperty>(9));
    EXPECT_EQ(squad.MirroredObjs.TryGetValue(0)->GUID, 0);
    auto picture = [] { return Frame::Capture()->Pixels(); };
    const std::string empty = picture();
    squad.DrawMirroredObjs();
    EXPECT_EQ(picture(), empty) << "there is no material";
    squad.HostMaterial = Make<Material>();
    squad.UpdateMirroredObj(4, *Make<TransformRootProperty>(7, Vector3(3, 0, 3)));
    squad.DrawMirroredObjs();
    EXPECT_NE(picture(), empty);
    Picture("squad");
    Frame();
    EXPECT_EQ(picture(), empty) << "they are drawn for one frame";
    squad.Clear();
    EXPECT_EQ(squad.MirroredObjs.Count(), 0u);
}

TEST_F(ObjectPropertiesTest, APictureIsCutFromTheTopLeft) {
    Ref<Texture> texture = Texture::Create(128, 256);
    Ref<SpriteProperty> photo = Make<SpriteProperty>("hero");
    EXPECT_FALSE(photo->CreateTarget(nullptr));
    ASSERT_TRUE(photo->CreateTarget(texture, 10, 20, 30, 40));
    // The part's y counts from the bottom of the texture: 256 - 20 - 40 = 196.
    EXPECT_EQ(photo->Target()->Part().y, 196);
    EXPECT_EQ(photo->Target()->Size(), (Vector2{30, 40}));
    EXPECT_EQ(photo->Target()->Name(), "hero");
    Ref<Sprite> shown = photo->Target();
    // 100 + 50 is 150, beyond the width of 128.
    ASSERT_TRUE(photo->CreateTarget(texture, 100, 0, 50, 40)) << "outside, so all of it is shown";
    EXPECT_FALSE(shown) << "the one before is gone";
    EXPECT_EQ(photo->Target()->Size(), texture->Size());
    photo->Dispose();
    EXPECT_TRUE(texture);
}

}  // namespace
