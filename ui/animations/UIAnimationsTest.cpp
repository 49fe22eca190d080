/*
 * Runs the animations, the parts for templates and some mesh effects on a small canvas and looks
 * at the nodes, texts and meshes they leave. Time passes in whole frames through Seconds, so the
 * values are read at known points of a show. The shared nodes come from SetUp and are let go
 * before the engine is torn down.
 */
#include "ui/animations/UIAnimations.h"

#include <cmath>

#include "app/ContentTypes.h"
#include "engine/anim/Animator.h"
#include "engine/anim/ParticleSystem.h"
#include "engine/test/EngineTest.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/text/Text.h"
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
        mCanvas = Node::CreateRect("canvas");
        mCanvas->Add<Canvas>();
        mIcon = Part("icon");
    }
    void TearDown() override {
        mCanvas = mIcon = nullptr;
        EngineTest::TearDown();
    }
    Ref<Node> Part(const char* name) {
        Ref<Node> part = Node::CreateRect(name, mCanvas);
        part->SetSize({40, 40});
        part->Add<Image>();
        return part;
    }
    // 40 frames make a second, so 0.7 becomes 28; the 0.5 rounds a product that falls slightly
    // short.
    static void Seconds(double time) { Frames(static_cast<int>(time * 40 + 0.5)); }

    Ref<Node> mCanvas, mIcon;
};

TEST_F(UIAnimationsTest, OnlyWhatCameToItsEndIsTold) {
    int done = 0;
    // Pop until 0.5, wait until 1, flight until 1.5. At 0.6 the icon therefore stands at full
    // size; after the second Play, 1.3 seconds are still in flight and 1.7 are past the end. The
    // first Play, cut off, adds nothing to done.
    Ref<FlyRewardItemAnimat> fly = Make<FlyRewardItemAnimat>(mIcon, Vector2(0, 0), Vector2(100, 50), 1.0f, 0.5f);
    fly->OnComplete.AddListener([&] { ++done; });
    fly->Play();
    Seconds(0.6);
    EXPECT_EQ(mIcon->LocalScale(), Vector3::One);
    fly->Play();  // from the beginning
    Seconds(1.3);
    EXPECT_TRUE(fly->IsPlaying());
    EXPECT_EQ(done, 0);
    Seconds(0.4);
    EXPECT_EQ(done, 1);
    EXPECT_EQ(mIcon->AnchoredPosition(), Vector2(100, 50));
    EXPECT_EQ(mIcon->LocalScale(), Vector3());

    Ref<BagUseItemAnimation> use = Make<BagUseItemAnimation>(mIcon, mCanvas, BagUseItemAnimation::Times());
    use->Play();
    // By default the fade is over at 0.25 but the show lasts 0.3, so the animation is dropped
    // while it runs, and its destructor has to restore the alpha and the swollen scale.
    Seconds(0.25);
    EXPECT_LT(mIcon->Get<Image>()->GetColor().a, 1);
    use = nullptr;
    EXPECT_EQ(mIcon->Get<Image>()->GetColor().a, 1);
    EXPECT_EQ(mIcon->LocalScale(), Vector3::One);
}

TEST_F(UIAnimationsTest, NumbersCountUpSlowlyAtFirst) {
    Ref<Text> text = Node::CreateRect("number", mCanvas)->Add<Text>();
    Ref<NumTextAnimator> counter = text->GetNode()->Add<NumTextAnimator>();
    counter->SetTargetNumber(100);
    // Half of the 0.6 seconds gives 100 * 0.5^4 = 6.25, shown without decimals.
    Seconds(0.3);
    EXPECT_EQ(text->GetText(), "6");
    Seconds(0.4);
    EXPECT_EQ(text->GetText(), "100");
    counter->SetTargetNumber(0);  // where it began
    Frame();
    // Target and source are equal, so one frame finishes the count; the format's # shows no digit
    // for 0.
    EXPECT_EQ(text->GetText(), "");
}

TEST_F(UIAnimationsTest, ResourcesAreCollectedOneAfterAnother) {
    Ref<ResourceCollectionEffect> effect = Node::CreateRect("effect", mCanvas)->Add<ResourceCollectionEffect>();
    effect->ResourceItem = mIcon;
    effect->TargetTransform = Part("target");
    std::string told;
    auto play = [&] {
        effect->Play(
            3, [&] { told += "b"; }, [&](int32_t before) { told += std::to_string(before); }, [&] { told += "!"; });
    };
    play();  // before it runs
    // The starts fall at 0, 0.05 and 0.1 seconds and the first arrival at 1.5, so three begins are
    // told by now. After the second play the last icon arrives at 1.6, within the 1.8.
    Seconds(0.7);
    EXPECT_EQ(told, "bbb");
    Picture("collection");
    play();  // anew: the first three are forgotten
    Seconds(1.8);
    EXPECT_EQ(told, "bbbbbb012!");
    effect->Play(0, nullptr, nullptr, [&] { told += "none"; });
    EXPECT_EQ(told, "bbbbbb012!none");
}

TEST_F(UIAnimationsTest, GraphicsAreChangedAsTheyAreDrawn) {
    Ref<Text> text = Node::CreateRect("text", mCanvas, {300, 100})->Add<Text>();
    text->SetText("a <color=#ff0000>b</color>\ncd");
    MeshBuilder plain, spaced;
    text->OnPopulateMesh(plain);
    text->OnPopulateMesh(spaced);
    Ref<TextSpacing> spacing = text->GetNode()->Add<TextSpacing>();
    spacing->Spacing = 2;
    spacing->ModifyMesh(spaced);
    std::string moved;
    for (char letter : {'a', 'b', 'c', 'd'}) {
        // Characters, those of tags included, take four vertices apiece, so a letter's index times
        // 4 finds its first one. With a spacing of 2, b moves by 4 as the third letter of its
        // line, after a and the space, and d by 2 as the second.
        const size_t vertex = (letter == 'c' ? text->GetText().size() - 2 : text->GetText().rfind(letter)) * 4;
        moved += std::to_string(std::lround(spaced.vertices[vertex].position.x - plain.vertices[vertex].position.x));
    }
    EXPECT_EQ(moved, "0402") << "tags are no letters, and each line begins anew";

    MeshBuilder mesh;
    mesh.AddQuad(Rect{0, 0, 10, 20}, {0.5f, 0.5f, 0.6f, 0.7f}, {});
    mIcon->Add<UITextOutline>()->ModifyMesh(mesh);
    // The outline widens the quad by 1.5 on each side. Across, 10 units cover 0.1 of the texture,
    // so 1.5 units are the 0.015 below.
    EXPECT_EQ(mesh.vertices[0].position, Vector3(-1.5f, 21.5f, 0));
    EXPECT_EQ(mesh.vertices[2].position, Vector3(11.5f, -1.5f, 0));
    EXPECT_NEAR(mesh.vertices[0].uv[1].x, 0.015f, 1e-5f);
    EXPECT_EQ(mesh.vertices[0].tangent, Vector4(0.5f, 0.5f, 0.6f, 0.7f));
    mesh.Clear();
    mesh.AddQuad(Rect{0, 0, 10, 10}, {0, 0, 1, 1}, {});
    mIcon->Add<HorizontalGradient>()->ModifyMesh(mesh);
    for (const UiVertex& vertex : mesh.vertices)
        if (vertex.position.x == 0) EXPECT_EQ(vertex.color.r, 255);

    Ref<Node> sparks = Node::CreateRect("sparks", mCanvas);
    Ref<ParticleSystem> particles = sparks->Add<ParticleSystem>();
    // These sparks live 2 seconds, so they are still there when the mesh is built after 0.5.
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
