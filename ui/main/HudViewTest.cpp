/*
 * Checks that plates made through HudView stay on their targets, are reused or destroyed as asked,
 * and shrink and fall behind with distance. The fixture enters the game and comes home first,
 * because the view, its camera and the main building are looked up in the running scene. Positions
 * and settings are then changed between frames, and the result is read after the view has had time
 * to update. Only the first placement is checked without a frame in between.
 */
#include "ui/main/HudView.h"

#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingSystem.h"
#include "devserver/ServerTest.h"
#include "engine/ui/Image.h"
#include "engine/ui/text/Text.h"
#include "engine/world/Camera.h"
#include "foundation/basic/Agent.h"
#include "scene/camera/CameraLayer.h"
#include "scene/layers/UIViewLayer.h"
#include "ui/main/HudSpec.h"

namespace {

struct Plate : UIItem {
    Plate() {
        Ref<Node> root = Node::CreateRect("plate", nullptr, {180, 40});
        root->Add<Image>()->SetColor({0.07f, 0.1f, 0.15f, 0.8f});
        Ptr<Text> text = Node::CreateRect("text", root, {180, 40})->Add<Text>();
        text->SetText("Headquarters");
        text->SetFontSize(22);
        text->SetAnchor(TextAnchor::MiddleCenter);
        SetRoot(root);
    }
};

class HudViewTest : public ServerTest {
protected:
    void SetUp() override {
        ServerTest::SetUp();
        KelGame::Instance()->EnterGame();
        ComeHome();
        mHud = LayerFinderProperty<UIViewLayer>::TryFindLayer()->HudView();
        mCamera = mHud->GameCamera->GetCamera();
        mMain = Systems().Building()->LogicCtrl().GetBuildingLogicByBuildingType(EnumBuildingType::MAIN);
    }
    // The fixture lets go of its references before the game that they belong to is taken down.
    void TearDown() override {
        mHud = nullptr;
        mCamera = nullptr;
        mMain = nullptr;
        ServerTest::TearDown();
    }
    Ref<HudView> mHud;
    Ref<CameraProperty> mCamera;
    Ref<BuildingLogic> mMain;
};

TEST_F(HudViewTest, ItemsFollowTheirTargets) {
    Ptr<Node> head = mMain->BuildingRenderer()->Head;
    ASSERT_TRUE(head);
    Ref<Plate> plate = mHud->CreateHud<Plate>(head);
    // The plate is seen by the UI camera and the head by the scene's camera, so the two can be
    // compared only as points on the screen. Less than one pixel apart counts as in place.
    const auto place = [&] { return Agent::GetUICamera()->WorldToScreen(plate->Root()->Position()).XY(); };
    const auto target = [&] { return mCamera->Target()->WorldToScreen(head->Position()).XY(); };
    EXPECT_LT(Distance(place(), target()), 1) << "at once: a tap may come before the next frame";
    Frames(2);
    Picture("hud");
    EXPECT_LT(Distance(place(), target()), 1);
    mCamera->MoveCamera(Vector2(10, 5));
    Frames(2);
    EXPECT_LT(Distance(place(), target()), 1);

    Ref<HudHolder> holder = mHud->TryGetHud(plate);
    // So far above the head the item is off the screen, and the view has to hide it by itself. The
    // holder stays registered meanwhile, so taking the offset back is enough to show it again.
    holder->Offset = {0, 1000, 0};
    Frames(2);
    EXPECT_FALSE(holder->Visible());
    holder->Offset = {};
    Frames(2);
    EXPECT_TRUE(holder->Visible());

    // This goes round DestroyHud, so the view has to notice the dead item in its own update and
    // drop the holder.
    plate->Destroy();  // by somebody else
    Frames(2);
    EXPECT_TRUE(mHud->TryGetHud(plate) == nullptr);
}

TEST_F(HudViewTest, AReleasedItemServesTheNext) {
    Ptr<Node> head = mMain->BuildingRenderer()->Head;
    Ref<Plate> plate = mHud->CreateHud<Plate>(head);
    plate->Hide();
    mHud->DestroyHud(plate, true);
    EXPECT_TRUE(mHud->TryGetHud(plate) == nullptr);
    // The released plate was made with the order Normal. Asking for Top still has to return that
    // same object, as the class alone decides what is reused.
    EXPECT_EQ(mHud->CreateHud<Plate>(head, {}, EnumHudLayerOrder::Top), plate);
    EXPECT_TRUE(plate->Root()->IsActive()) << "it was hidden by the one before";
    mHud->DestroyHud(plate, false);
    EXPECT_FALSE(plate);
    EXPECT_TRUE(mHud->CreateHud<Plate>(nullptr) == nullptr);

    plate = mHud->CreateHud<Plate>(head);
    mHud->DestroyHud(plate, true);
    // The plate now waits among the unused ones. It has to go with its view when the scene
    // changes, which both references show by turning false.
    Systems().Scene()->TrySwitchScene(SceneType::Visit);
    Run(1);
    EXPECT_FALSE(plate || mHud) << "another scene has a view of its own";
}

TEST_F(HudViewTest, FarItemsAreSmallerAndLieBehind) {
    HudSpec::SetDistanceThreshold(500, 1000);
    HudSpec::SetCameraDistanceScaleRange(0.4f, 1);
    // A range from 1 to 1 takes the field of view out of the result, which leaves the distance
    // alone to set the scale.
    HudSpec::SetFovScaleRange(1, 1);
    struct {
        // 750 is halfway between 500 and 1000, so the scale is halfway between 1 and 0.4, which is
        // 0.7. 1200 and 100 lie outside and are held at 0.4 and 1.
        float distance, scale;
    } const cases[] = {{750, 0.7f}, {1200, 0.4f}, {100, 1}};
    const Vector3 eye = mCamera->Target()->GetNode()->Position(), forward = mCamera->Forward();
    std::vector<Ref<Plate>> plates;
    for (const auto& each : cases) {
        Ref<Node> target = Node::Create("target");
        target->SetPosition(eye + forward * each.distance);
        plates.push_back(mHud->CreateHud<Plate>(target));
    }
    Frames(2);
    for (size_t i = 0; i < plates.size(); ++i)
        EXPECT_NEAR(plates[i]->Root()->Parent()->LocalScale().x, cases[i].scale, 0.001) << cases[i].distance;
    const auto index = [&](size_t i) { return plates[i]->Root()->Parent()->SiblingIndex(); };
    // The farthest plate (1200) comes first among the siblings and the nearest (100) last, so
    // nearer ones are drawn over it.
    EXPECT_EQ(std::tuple(index(1), index(0), index(2)), std::tuple(0u, 1u, 2u));
}

}  // namespace
