#include "engine/device/Screen.h"
#include "engine/test/EngineTest.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Clip.h"
#include "engine/ui/Graphic.h"
#include "engine/world/Camera.h"

namespace {

struct UiTest : EngineTest {
    void SetUp() override {
        EngineTest::SetUp();
        Screen::SetSize(1280, 2560);
        root = Node::Create("window");
        canvas = root->Add<Canvas>();
    }
    void TearDown() override {
        root = nullptr;
        canvas = nullptr;
        EngineTest::TearDown();
    }

    Ref<Graphic> Block(std::string name, Ptr<Node> parent, Vector2 place = {}, Vector2 size = {100, 100}) {
        Ref<Node> node = Node::CreateRect(std::move(name), parent, size);
        node->SetAnchoredPosition(place);
        return node->Add<Graphic>();
    }
    // Names of what lies under a point of the canvas, seen from its middle; the front one first.
    std::string At(Vector2 point) {
        std::string names;
        for (const Ref<Graphic>& each : Canvas::GraphicsAt(point * 2 + Vector2{640, 1280})) names += each->Name() + " ";
        return names;
    }

    Ref<Node> root;
    Ref<Canvas> canvas;
};

TEST_F(UiTest, LaterOnesLieInFrontAndSortNumbersGoFirst) {
    Ref<Node> low = Node::CreateRect("low", root), high = Node::CreateRect("high", root);
    Ref<Graphic> a = Block("a", low), b = Block("b", a->GetNode()), c = Block("c", high), d = Block("d", root, {50, 0});
    EXPECT_EQ(At({0, 0}), "d c b a ");
    EXPECT_EQ(At({-1, 0}), "c b a ");
    low->SetAsLastSibling();
    EXPECT_EQ(At({-1, 0}), "b a c ");
    high->Add<Canvas>()->SetSortNumber(10);
    EXPECT_EQ(At({-1, 0}), "c b a ");
    low->Add<Canvas>()->SetSortNumber(10);
    EXPECT_EQ(At({-1, 0}), "b a c ");  // a tie: the later one is in front
    high->Get<Canvas>()->SetEnabled(false);
    EXPECT_EQ(At({-1, 0}), "b a ");
    canvas->SetEnabled(false);
    EXPECT_EQ(At({-1, 0}), "");
    canvas->SetEnabled(true);
    Destroy(a->GetNode());
    EXPECT_EQ(At({-1, 0}), "");
}

TEST_F(UiTest, HitsAreCutByClipsAlphaGroupsAndScale) {
    Ref<Node> window = Node::CreateRect("viewport", root, {100, 100});
    Ref<Graphic> a = Block("a", window, {50, 0});
    EXPECT_EQ(At({60, 0}), "a ");
    window->Add<RectClip>();
    EXPECT_EQ(At({60, 0}), "");
    EXPECT_EQ(At({40, 0}), "a ");
    window->SetWidth(200);
    EXPECT_EQ(At({60, 0}), "a ");
    a->GetNode()->SetLocalScale({1, 1, 0});  // a depth of none is usual
    EXPECT_EQ(At({60, 0}), "a ");
    a->GetNode()->SetLocalScale({0, 0, 0});
    EXPECT_EQ(At({50, 0}), "");
    a->GetNode()->SetLocalScale(Vector3::One);
    Ref<AlphaGroup> group = root->Add<AlphaGroup>();
    group->SetAlpha(0);
    EXPECT_EQ(At({60, 0}), "a ");
    group->SetTakesHits(false);
    EXPECT_EQ(At({60, 0}), "");
    group->SetTakesHits(true);
    a->SetHitTarget(false);
    EXPECT_EQ(At({60, 0}), "");
    group->SetInteractable(false);
    EXPECT_FALSE(AlphaGroup::IsInteractable(a->GetNode()));
}

TEST_F(UiTest, CanvasesFitTheirCameraAndTheScreen) {
    EXPECT_EQ(root->Size(), (Vector2{640, 1280}));
    EXPECT_EQ(canvas->PixelScale(), 2);
    Ref<Graphic> a = Block("a", root, {100, 200});
    EXPECT_EQ(At({100, 200}), "a ");
    root->SetPosition({-100, 0, 0});
    Ref<Camera> camera = Node::Create("camera", root)->Add<Camera>();
    canvas->SetCamera(camera);
    EXPECT_FLOAT_EQ(camera->Size, 6.4f);  // 100 units are one world unit
    EXPECT_TRUE(Near(root->Position(), Vector3(-100, 0, 0)));
    EXPECT_EQ(At({100, 200}), "a ");
    EXPECT_EQ(At({160, 200}), "");
    EXPECT_NEAR(canvas->PixelScale(), 2, 1e-4);

    Ref<Camera> stage = Node::Create("stage")->Add<Camera>();
    stage->GetNode()->SetPosition({5, 6, 7});
    stage->GetNode()->SetRotation(Quaternion::Euler(30, 40, 0));
    canvas->SetMode(CanvasMode::FollowsCamera);
    canvas->SetCamera(stage);
    EXPECT_EQ(At({100, 200}), "a ");
    EXPECT_EQ(At({49, 200}), "");
    Screen::SetSize(1280, 1280);
    canvas->FitAll();
    EXPECT_EQ(root->Size(), (Vector2{640, 640}));
    canvas->SetUnits({0, 640});
    EXPECT_EQ(root->Size(), (Vector2{640, 640}));
}

}  // namespace
