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
        hud = LayerFinderProperty<UIViewLayer>::TryFindLayer()->HudView();
        camera = hud->GameCamera->GetCamera();
        main = Systems().Building()->LogicCtrl().GetBuildingLogicByBuildingType(EnumBuildingType::MAIN);
    }
    void TearDown() override {
        hud = nullptr;
        camera = nullptr;
        main = nullptr;
        ServerTest::TearDown();
    }
    Ref<HudView> hud;
    Ref<CameraProperty> camera;
    Ref<BuildingLogic> main;
};

TEST_F(HudViewTest, ItemsFollowTheirTargets) {
    Ptr<Node> head = main->BuildingRenderer()->Head;
    ASSERT_TRUE(head);
    Ref<Plate> plate = hud->CreateHud<Plate>(head);
    Frames(2);
    Picture("hud");
    const auto place = [&] { return Agent::GetUICamera()->WorldToScreen(plate->Root()->Position()).XY(); };
    const auto target = [&] { return camera->Target()->WorldToScreen(head->Position()).XY(); };
    EXPECT_LT(Distance(place(), target()), 1);
    camera->MoveCamera(Vector2(10, 5));
    Frames(2);
    EXPECT_LT(Distance(place(), target()), 1);

    Ref<HudHolder> holder = hud->TryGetHud(plate);
    holder->Offset = {0, 1000, 0};
    Frames(2);
    EXPECT_FALSE(holder->Visible());
    holder->Offset = {};
    Frames(2);
    EXPECT_TRUE(holder->Visible());

    plate->Destroy();  // by somebody else
    Frames(2);
    EXPECT_TRUE(hud->TryGetHud(plate) == nullptr);
}

TEST_F(HudViewTest, AReleasedItemServesTheNext) {
    Ptr<Node> head = main->BuildingRenderer()->Head;
    Ref<Plate> plate = hud->CreateHud<Plate>(head);
    plate->Hide();
    hud->DestroyHud(plate, true);
    EXPECT_TRUE(hud->TryGetHud(plate) == nullptr);
    EXPECT_EQ(hud->CreateHud<Plate>(head, {}, EnumHudLayerOrder::Top), plate);
    EXPECT_TRUE(plate->Root()->IsActive()) << "it was hidden by the one before";
    hud->DestroyHud(plate, false);
    EXPECT_FALSE(plate);
    EXPECT_TRUE(hud->CreateHud<Plate>(nullptr) == nullptr);

    plate = hud->CreateHud<Plate>(head);
    hud->DestroyHud(plate, true);
    Systems().Scene()->TrySwitchScene(SceneType::Visit);
    Run(1);
    EXPECT_FALSE(plate || hud) << "another scene has a view of its own";
}

TEST_F(HudViewTest, FarItemsAreSmallerAndLieBehind) {
    HudSpec::SetDistanceThreshold(500, 1000);
    HudSpec::SetCameraDistanceScaleRange(0.4f, 1);
    HudSpec::SetFovScaleRange(1, 1);
    struct {
        float distance, scale;
    } const cases[] = {{750, 0.7f}, {1200, 0.4f}, {100, 1}};
    const Vector3 eye = camera->Target()->GetNode()->Position(), forward = camera->Forward();
    std::vector<Ref<Plate>> plates;
    for (const auto& each : cases) {
        Ref<Node> target = Node::Create("target");
        target->SetPosition(eye + forward * each.distance);
        plates.push_back(hud->CreateHud<Plate>(target));
    }
    Frames(2);
    for (size_t i = 0; i < plates.size(); ++i)
        EXPECT_NEAR(plates[i]->Root()->Parent()->LocalScale().x, cases[i].scale, 0.001) << cases[i].distance;
    const auto index = [&](size_t i) { return plates[i]->Root()->Parent()->SiblingIndex(); };
    EXPECT_EQ(std::tuple(index(1), index(0), index(2)), std::tuple(0u, 1u, 2u));
}

}  // namespace
