/*
 * Tests the ground at several levels: the search for numbered nodes on a tree made by hand, the
 * replacing of a model on an entity without a layer, and skins, scene switches and the placement
 * indicator in a running game. Several tests hold a Ref to an old node or probe across a change,
 * to see whether it was destroyed or replaced.
 */
#include "battle/units/properties/RTSBuildingIndicatorProperty.h"
#include "devserver/ServerTest.h"
#include "scene/camera/CameraLayer.h"
#include "scene/ground/GroundLayer.h"
#include "scene/ground/HomeGroundSpec.h"
#include "scene/home/HomeLayer.h"

namespace {

AssetBundleLocator Bundle(const char* path) { return AssetBundleLocator::CreateWithFix(path); }

class GroundTest : public ServerTest {
protected:
    // Asks the layer each time, because a scene switch can change or remove the current ground.
    static Ref<GroundEntity> Ground() { return Scenes().Layer<GroundLayer>()->CurrentGround(); }
};

TEST_F(GroundTest, SeatsAreKnownByTheirNumbers) {
    Ref<Node> root = Node::Create("model"), seats = Node::Create("seats", root), inner = Node::Create("inner", seats);
    const char* names[] = {"seat1", "seat 12", "big_seat3", "seat12a", "seat", "toy1", "toy7"};
    for (const char* name : names) Node::Create(name, seats);
    // "inner" was created before the other children of "seats", so this node is met before the
    // "seat5" directly under "seats" and keeps the number.
    Ref<Node> first = Node::Create("seat5", inner);
    Node::Create("seat5", seats);
    Node::Create("seat99", root);  // outside
    auto ground = Make<GroundProperty>("model");
    ground->CreateTarget(root);
    ground->FindAllNode({"seat", "toy"}, "seats");
    // These are 1, 12, 3 and the inner 5. "seat12a" and "seat" yield no number, and the second
    // "seat5" comes too late.
    EXPECT_EQ(ground->GetPrefixIndexCount("seat"), 4);
    // Only "toy7" counts, since number 1 already belongs to a seat.
    EXPECT_EQ(ground->GetPrefixIndexCount("toy"), 1);
    EXPECT_EQ(ground->GetNode(1)->Name(), "seat1");  // not the toy
    EXPECT_EQ(ground->GetNode(3)->Name(), "big_seat3");
    EXPECT_EQ(ground->GetNode(12)->Name(), "seat 12");
    EXPECT_EQ(ground->GetNode(5), first);
    EXPECT_TRUE(ground->GetNode(99) == nullptr);
    ground->DestroyTarget();
}

TEST_F(GroundTest, ACityChangesWhatLiesAroundIt) {
    KelGame::Instance()->EnterGame();
    ComeHome();
    HomeLayer& home = *Scenes().Layer<HomeLayer>();
    Ref<Node> woods = Ground()->ScenceDecoration();
    EXPECT_FALSE(home.SwitchHomeSkin(1));
    EXPECT_FALSE(Ground()->TryChangeSkin(Bundle("nobody/drew/this")));
    EXPECT_EQ(Ground()->ScenceDecoration(), woods);  // a failure leaves what was there

    for (int32_t skin : {8002, 8003, 9000}) {
        EXPECT_TRUE(home.SwitchHomeSkin(skin));
        EXPECT_FALSE(home.SwitchHomeSkin(skin));  // it's shown already
        // The change destroyed the old decoration, so the Ref to it now tests false.
        EXPECT_FALSE(woods);
        woods = Ground()->ScenceDecoration();
        // A skin is put first among its siblings.
        EXPECT_EQ(woods->Parent()->Child(0), woods);
        Frame();
        Picture("skin_" + std::to_string(skin));
    }
    EXPECT_EQ(HomeGroundSpec::GetAssetbundleLocatorById(1), HomeGroundSpec::DefaultAssetBundleLocator());

    // A scene that is asked for again keeps its ground; another one gets its own.
    Ref<GroundEntity> ground = Ground();
    Systems().Scene()->TrySwitchScene(SceneType::Home);
    ComeHome();
    EXPECT_EQ(Ground(), ground);
    EXPECT_TRUE(ground->IsReady());
    Systems().Scene()->TrySwitchScene(SceneType::Empty);
    Frames(10);
    EXPECT_TRUE(Ground() == nullptr);
    // The test's own Ref outlives the layer's, which makes the cleared entity visible here.
    EXPECT_FALSE(ground->IsReady());
}

TEST_F(GroundTest, AnotherModelReplacesEverything) {
    auto ground = Make<GroundEntity>();
    EXPECT_FALSE(ground->LoadGround(Bundle("nobody/drew/this"), "Nothing"));
    EXPECT_FALSE(ground->IsReady() || ground->CameraProbe());
    // True although nothing was loaded: the result tells that a load was attempted, not that it
    // succeeded.
    EXPECT_TRUE(ground->TryLoadGround(Bundle("nobody/drew/this"), "Nothing")) << "it may have come meanwhile";
    EXPECT_TRUE(ground->TryLoadGround(Bundle("home/prefab/hometd"), "HomeTD"));
    EXPECT_FALSE(ground->TryLoadGround(Bundle("home/prefab/hometd"), "HomeTD"));
    Ref<CameraProbeProperty> probe = ground->CameraProbe();
    ASSERT_TRUE(probe);
    ground->RevertGround();
    // A different probe proves that the model was loaded again. The old one is still held, so the
    // new one can't have the same address.
    EXPECT_TRUE(ground->IsReady() && ground->CameraProbe() != probe);
    ground->Clear();
}

TEST_F(GroundTest, WhatIsPlacedLiesOnAFootprint) {
    KelGame::Instance()->EnterGame();
    ComeHome();
    Ref<Node> tent = Node::Create("tent");
    tent->SetPosition({-47, 0.3f, 9.6f});
    // Without an indicator this does nothing, which is why the tent has just one child after the
    // second call.
    Ground()->ShowBuildingIndicator(tent, 12);  // there is none yet
    Ground()->LoadBuildingIndicator(Bundle("RTSBattleMap_ShaFa/Res"), "building_indicator");
    Ground()->ShowBuildingIndicator(tent, 12);
    ASSERT_EQ(tent->ChildCount(), 1u);
    Ref<Node> marker = tent->Child(0), green = marker->Find("green"), red = marker->Find("red");
    EXPECT_EQ(marker->LocalScale(), Vector3(12, 1, 12));
    // The marker is scaled by 12, so its arrows get 2.5 / 12, about 0.208, to come out at 2.5
    // again instead of growing with the footprint.
    for (const char* arrow : {"green/arrow/up", "red/arrow_red/left"})
        EXPECT_LT(Distance(marker->Find(arrow)->LocalScale(), {2.5f / 12, 2.5f / 12, 1}), 0.0001f);
    Frame();
    Picture("indicator_green");
    Ground()->SwitchBuildingIndicator(false);
    EXPECT_TRUE(red->IsActive() && !green->IsActive());
    Frame();
    Picture("indicator_red");
    Ground()->HideBuildingIndicator();
    // Hiding takes the marker off the tent but keeps it; it is gone only after Clear.
    EXPECT_TRUE(tent->ChildCount() == 0 && !marker->IsActive());
    Ground()->Clear();
    EXPECT_FALSE(marker);
}

}  // namespace
