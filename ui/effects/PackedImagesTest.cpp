/*
 * Checks image components by what they draw, where they take taps, how one replaces another and
 * how a walk counts them. Each test hangs its nodes under the canvas that SetUp makes after
 * setting a 640 by 640 screen, so a node made without an offset is centred on (320, 320). The
 * screen positions in the tests rest on that size.
 */
#include "engine/device/Screen.h"
#include "engine/test/EngineTest.h"
#include "engine/ui/Canvas.h"
#include "ui/effects/PackedImages.h"
#include "ui/style/StyledButton.h"

namespace {

class PackedImagesTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        Screen::SetSize(640, 640);
        Node::Create("canvas")->Add<Canvas>();
    }
    static Ptr<Node> Root() { return Stage::Find("canvas"); }
    // The size of 40 by 20 and the pivot of (0.25, 1) are what the native size and pivot checks
    // expect later.
    static Ref<Sprite> NamedSprite(const char* name) {
        Ref<Sprite> sprite = Sprite::Create(Texture::Create(40, 20), Vector2{0.25f, 1});
        sprite->SetName(name);
        return sprite;
    }
};

TEST_F(PackedImagesTest, AMeshImageDrawsItsMeshAsItIs) {
    Ref<MeshImage> image = Node::CreateRect("image", Root(), {50, 50})->Add<MeshImage>();
    image->SetColor({1, 0, 0, 1});
    MeshBuilder plain, custom;
    image->OnPopulateMesh(plain);
    // Without a custom mesh the image's own colour goes into the vertices; the custom one below
    // keeps its default colour although the image is still red.
    EXPECT_EQ(plain.vertices[0].color, Color32(255, 0, 0));
    image->SetCustomMesh(Mesh::OfShape(PrimitiveShape::Quad));
    image->OnPopulateMesh(custom);
    EXPECT_EQ(custom.vertices.size(), 4u);
    EXPECT_EQ(custom.indices.size(), 6u);
    EXPECT_EQ(custom.vertices[0].color, Color32());
    EXPECT_EQ(custom.vertices[0].position, image->CustomMesh()->Vertices[0]);

    const Ref<Mesh> broken = Mesh::OfShape(PrimitiveShape::Quad)->Copy();
    broken->Triangles[0] = 1'000'000;  // a vertex that isn't there
    image->SetCustomMesh(broken);
    Canvas::UpdateAll();
    // The bad index must neither break the update nor take the image out of the hit test.
    EXPECT_EQ(Canvas::GraphicsAt({320, 320}).size(), 1u);
}

TEST_F(PackedImagesTest, ClicksCountInsideTheOutlineOnly) {
    Ref<Node> node = Node::CreateRect("image", Root(), {100, 100});
    // A triangle over the lower left half of the square. (300, 300) is (-20, -20) from the centre
    // and inside it; (350, 350) is (30, 30), still in the square but past the slanted edge.
    node->Add<PolygonCollider>()->Points = {{-50, -50}, {50, -50}, {-50, 50}};
    node->Add<UGUIImagePlus>();
    EXPECT_EQ(Canvas::GraphicsAt({300, 300}).size(), 1u);
    EXPECT_EQ(Canvas::GraphicsAt({350, 350}).size(), 0u);
}

TEST_F(PackedImagesTest, APlainImageBecomesAnAdvancedOne) {
    // Static, so the lambdas reach it without a capture; cleared because it keeps its text between
    // runs.
    static std::string used;
    used.clear();
    AdvancedImage::SpriteOnUseCallback() = [](const Ref<Sprite>& sprite) {
        used += sprite ? "+" + sprite->Name() : "";
    };
    AdvancedImage::SpriteOnUnUseCallback() = [](const Ref<Sprite>& sprite) {
        used += sprite ? "-" + sprite->Name() : "";
    };
    Ref<Node> node = Node::CreateRect("button", Root(), {100, 100});
    Ref<Image> image = node->Add<Image>();
    image->SetSprite(NamedSprite("gold"));
    image->SetColor({1, 0, 0, 1});
    Ref<StyledButton> button = node->Add<StyledButton>();
    ASSERT_TRUE(RefreshAdvancedImageTool::ReplaceImageToAdvancedImage(image));
    Ptr<AdvancedImage> advanced = node->Get<AdvancedImage>();
    // The button must follow to the new component, since the old image it pointed at has been
    // replaced.
    EXPECT_EQ(button->TargetGraphic(), advanced);
    EXPECT_EQ(button->BG(), advanced);
    EXPECT_EQ(advanced->GetColor(), (Color{1, 0, 0, 1}));
    EXPECT_EQ(advanced->GetSpriteName(), "gold");
    EXPECT_FALSE(RefreshAdvancedImageTool::ReplaceImageToAdvancedImage(advanced));

    advanced->SetKeepNativeSize(true);
    advanced->SetKeepPivot(true);
    EXPECT_EQ(node->Size(), (Vector2{40, 20}));
    EXPECT_EQ(node->Pivot(), (Vector2{0.25f, 1}));
    advanced->SetSprite(NamedSprite("iron"));
    advanced->SetSprite(advanced->GetSprite());
    Destroy(node);
    // The new sprite is taken into use before the old one is let go, setting the same sprite again
    // logs nothing, and destroying the node releases the last one.
    EXPECT_EQ(used, "+gold+iron-gold-iron");
}

TEST_F(PackedImagesTest, AWalkOverComponentsTakesTheExactClassAndEndsAtABreak) {
    Ref<Node> node = Node::CreateRect("row", Root());
    node->Add<Image>();
    Node::CreateRect("a", node)->Add<AdvancedImage>();
    Node::CreateRect("b", node)->Add<Image>();
    int count = 0;
    auto all = [&](const Ref<Image>&) { return ++count, EnumForeachReturn::Continue; };
    ComponentHelper::EveryComponent<Image>(node, all);
    // The row and "b" count, "a" doesn't, as its class is derived from Image. Passing false lets
    // it in, which makes three. The exchange also resets the count for the next walk.
    EXPECT_EQ(std::exchange(count, 0), 2);
    ComponentHelper::EveryComponent<Image>(node, false, all);
    EXPECT_EQ(std::exchange(count, 0), 3);
    ComponentHelper::EveryComponent<Image>(node, [&](const Ref<Image>&) { return ++count, EnumForeachReturn::Break; });
    EXPECT_EQ(count, 1);
}

}  // namespace
