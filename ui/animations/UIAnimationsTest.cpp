#include "ui/animations/UIAnimations.h"

#include "app/ContentTypes.h"
#include "engine/anim/Animator.h"
#include "engine/anim/ParticleSystem.h"
#include "engine/test/EngineTest.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/animations/AnimatedParts.h"
#include "ui/animations/ResourceCollectionEffect.h"
#include "ui/effects/CanvasRenderers.h"
#include "ui/effects/MeshEffects.h"

namespace {

class UIAnimationsTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        AddContentTypes();
        canvas = Node::CreateRect("canvas");
        canvas->Add<Canvas>();
        icon = Part("icon");
    }
    void TearDown() override {
        canvas = icon = nullptr;
        EngineTest::TearDown();
    }
    Ref<Node> Part(const char* name) {
        Ref<Node> part = Node::CreateRect(name, canvas);
        part->SetSize({40, 40});
        part->Add<Image>();
        return part;
    }
    static void Seconds(double time) { Frames(static_cast<int>(time * 40 + 0.5)); }

    Ref<Node> canvas, icon;
};

TEST_F(UIAnimationsTest, OnlyWhatCameToItsEndIsTold) {
    int done = 0;
    Ref<FlyRewardItemAnimat> fly = Make<FlyRewardItemAnimat>(icon, Vector2(0, 0), Vector2(100, 50), 1.0f, 0.5f);
    fly->OnComplete.AddListener([&] { ++done; });
    fly->Play();
    Seconds(0.6);
    EXPECT_EQ(icon->LocalScale(), Vector3::One);
    fly->Play();  // from the beginning
    Seconds(1.3);
    EXPECT_TRUE(fly->IsPlaying());
    EXPECT_EQ(done, 0);
    Seconds(0.4);
    EXPECT_EQ(done, 1);
    EXPECT_EQ(icon->AnchoredPosition(), Vector2(100, 50));
    EXPECT_EQ(icon->LocalScale(), Vector3());

    Ref<BagUseItemAnimation> use = Make<BagUseItemAnimation>(icon, canvas, BagUseItemAnimation::Times());
    use->Play();
    Seconds(0.25);
    EXPECT_LT(icon->Get<Image>()->GetColor().a, 1);
    use = nullptr;
    EXPECT_EQ(icon->Get<Image>()->GetColor().a, 1);
    EXPECT_EQ(icon->LocalScale(), Vector3::One);
}

TEST_F(UIAnimationsTest, NumbersCountUpSlowlyAtFirst) {
    Ref<Text> text = Node::CreateRect("number", canvas)->Add<Text>();
    Ref<NumTextAnimator> counter = text->GetNode()->Add<NumTextAnimator>();
    counter->SetTargetNumber(100);
    Seconds(0.3);
    EXPECT_EQ(text->GetText(), "6");
    Seconds(0.4);
    EXPECT_EQ(text->GetText(), "100");
}

TEST_F(UIAnimationsTest, ResourcesAreCollectedOneAfterAnother) {
    Ref<ResourceCollectionEffect> effect = Node::CreateRect("effect", canvas)->Add<ResourceCollectionEffect>();
    effect->ResourceItem = icon;
    effect->TargetTransform = Part("target");
    std::string told;
    auto play = [&] {
        effect->Play(
            3, [&] { told += "b"; }, [&](int32_t before) { told += std::to_string(before); }, [&] { told += "!"; });
    };
    play();  // before it runs
    Seconds(0.7);
    EXPECT_EQ(told, "bbb");
    Picture("collection");
    play();  // anew: the first three are forgotten
    Seconds(1.8);
    EXPECT_EQ(told, "bbbbbb012!");
}

TEST_F(UIAnimationsTest, GraphicsAreChangedAsTheyAreDrawn) {
    MeshBuilder mesh;
    mesh.AddQuad(Rect{0, 0, 10, 10}, {0, 0, 1, 1}, {});
    mesh.AddQuad(Rect{10, 0, 10, 10}, {0, 0, 1, 1}, {});
    mesh.AddQuad(Rect{0, -12, 10, 10}, {0, 0, 1, 1}, {});
    Ref<TextSpacing> spacing = icon->Add<TextSpacing>();
    spacing->Spacing = 2;
    spacing->ModifyMesh(mesh);
    EXPECT_EQ(mesh.vertices[4].position.x, 12);
    EXPECT_EQ(mesh.vertices[8].position.x, 0);  // the next line
    icon->Add<HorizontalGradient>()->ModifyMesh(mesh);
    for (const UiVertex& vertex : mesh.vertices)
        if (vertex.position.x == 0) EXPECT_EQ(vertex.color.r, 255);

    Ref<Node> sparks = Node::CreateRect("sparks", canvas);
    Ref<ParticleSystem> particles = sparks->Add<ParticleSystem>();
    particles->Bursts = {{0, 40}};
    particles->Lifetime = {2};
    particles->Size = {0.2f};
    particles->Speed = {1};
    Ref<ShurikenCanvasRenderer> drawn = sparks->Add<ShurikenCanvasRenderer>();
    Seconds(0.5);
    mesh.Clear();
    drawn->OnPopulateMesh(mesh);
    EXPECT_EQ(mesh.VertexCount(), 4 * ShurikenCanvasRenderer::MAX_COUNT);
    Picture("particles");
}

}  // namespace
