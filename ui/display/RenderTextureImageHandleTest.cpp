/*
 * Tests the handle and the hero wrapper against real display cases and checks single pixels of
 * what they draw. Each test starts the game with its systems, since the cases come from one of
 * them, and packs a few tiny models. The tests follow a model into a case and out again, check
 * that the next borrower finds the case empty, and cover missing and remote bundles and the
 * wrapper's background.
 */
#include "ui/display/RenderTextureImageHandle.h"

#include <gmock/gmock.h>

#include "app/KelGame.h"
#include "assets/content/DownloadContentSystem.h"
#include "engine/draw/Frame.h"
#include "engine/test/EngineTest.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "tools/pack/PackedContent.h"
#include "ui/display/UIHero3DDLCWrapper.h"

namespace {

class RenderTextureImageHandleTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        PackedContent content({
            {"scene/displaycase/prefab/displaycase.template",
             *Files::Read(SourcePath("content/scene/displaycase/prefab/displaycase.template"))},
            {"scene/displaycase/prefab/names.txt",
             *Files::Read(SourcePath("content/scene/displaycase/prefab/names.txt"))},
            {"scene/plane/prefab/plane.template",
             "plane  {\"position\": [0, 1, 0]}\n    + MeshRenderer\n    wing\n        + MeshRenderer\n"},
            {"scene/far/prefab/far.template", "far\n"},
            {"scene/ada/res/director.template",
             "director  {\"position\": [0, 1, 0]}\n    body\n        + MeshRenderer\n"},
            {"ui/common_0/sprites/panel.png", *Files::Read(SourcePath("content/ui/common_0/sprites/panel.png"))},
            {"groups.txt", R"(far {"storage": "Scene", "bundles": ["far/*"]})"},
        });
        ASSERT_THAT(content.problems, testing::IsEmpty());
        KelGame::Start();
        // Installs the supported systems, among them the one that lends the display cases.
        for (int i = 0; i < Systems().GetSupportedSystemCount(); ++i) Systems().InstallSystemByIndex(i);
        mImage = Node::CreateRect("image")->Add<RawImage>();
        // Red at first, so that a test can tell when showing a picture has set the colour to
        // white.
        mImage->SetColor({1, 0, 0, 1});
        mHandle = Make<RenderTextureImageHandle>();
    }
    void TearDown() override {
        // Releasing the handle gives its case back, so this is done before the engine is torn
        // down.
        mHandle = nullptr;
        mImage = nullptr;
        mPlane = nullptr;
        EngineTest::TearDown();
    }
    int32_t Load(const char* bundle) {
        // For a local bundle the callback runs inside LoadRender, so mPlane is set when Load
        // returns 1.
        return mHandle->LoadRender(mImage->GetNode(), AssetBundleLocator::CreateWithFix(bundle), "",
                                   [this](const Ref<Node>& model) { mPlane = model; });
    }
    Ref<RawImage> mImage;
    Ref<Node> mPlane;
    Ref<RenderTextureImageHandle> mHandle;
};

TEST_F(RenderTextureImageHandleTest, AModelIsSeenLiveInAFlatImage) {
    EXPECT_EQ(Load("plane/prefab/plane"), 1);
    ASSERT_TRUE(mPlane);
    mHandle->SetRenderData(mImage, mPlane, EnumRTViewType::AIR_PLANE, 64, 64);
    mHandle->SetRenderTexture();
    Ref<Texture> live = mImage->GetTexture();
    ASSERT_TRUE(live);
    EXPECT_EQ(mImage->GetColor(), Color());
    // Checks the child, not the root, because the layer has to reach the whole tree for the camera
    // to see all of it.
    EXPECT_EQ(mPlane->Find("wing")->Layer(), 27);
    Frame::Capture();
    // The middle of the picture shows the plane, while the corner stays transparent.
    EXPECT_EQ(live->Pixel(32, 32).a, 255);
    EXPECT_EQ(live->Pixel(2, 2).a, 0);

    mHandle->Dispose();
    // Dispose destroys both the picture and the model that the handle loaded, so these Refs turn
    // false.
    EXPECT_FALSE(live);
    EXPECT_FALSE(mPlane);
    EXPECT_EQ(mHandle->GetRtCameraPos(), Vector3());
}

TEST_F(RenderTextureImageHandleTest, ACaseIsGivenBackEmpty) {
    Load("plane/prefab/plane");
    Ref<Node> first = mPlane;
    Ref<Sprite> head = mHandle->GetSprite(first, EnumRTViewType::AIR_PLANE, 92, 92);
    ASSERT_TRUE(head);
    EXPECT_EQ(head->Size(), (Vector2{92, 92}));
    EXPECT_EQ(head->GetTexture()->Pixel(46, 46).a, 255);
    // The root of the borrowed case, kept to recognize the same case later.
    Ref<Node> root = first->Parent();

    Ref<RenderTextureImageHandle> other = Make<RenderTextureImageHandle>();
    Ref<Node> box = Node::Create("box");
    // Without a graphic no new case is borrowed, so this call merely returns the old one: the
    // sprite is destroyed, and the model gets its layer back and leaves the case.
    mHandle->SetRenderData(nullptr, nullptr, EnumRTViewType::AIR_PLANE);
    EXPECT_FALSE(head);
    EXPECT_EQ(first->Layer(), 0);
    EXPECT_FALSE(first->IsUnder(root));
    other->SetRenderData(mImage, box, EnumRTViewType::AIR_PLANE);
    // The same root shows that the case was recycled and not made anew.
    EXPECT_EQ(box->Parent(), root);
}

TEST_F(RenderTextureImageHandleTest, WhatIsFarAwayOrNowhere) {
    EXPECT_EQ(Load("nowhere/prefab/nothing"), 0);
    // The groups file puts this bundle into a storage of its own, so it has to be downloaded and
    // the callback hasn't run yet.
    EXPECT_EQ(Load("far/prefab/far"), 2);
    EXPECT_TRUE(mPlane == nullptr);
    // Without a model no case is borrowed, so there is no snapshot to make a sprite from.
    EXPECT_TRUE(mHandle->GetSprite(nullptr, EnumRTViewType::UI_HERO) == nullptr);
    mHandle->Dispose();  // in the middle of the download
}

TEST_F(RenderTextureImageHandleTest, AHeroStandsBeforeAPicture) {
    Systems().DownloadContent()->Load();  // it knows where pictures are
    Ref<Node> canvas = Node::CreateRect("canvas");
    canvas->Add<Canvas>();
    mImage->GetNode()->SetParent(canvas);
    mImage->GetNode()->SetSize({400, 400});
    Ref<UIHero3DDLCWrapper> hero = Make<UIHero3DDLCWrapper>(mImage);
    int loaded = 0;
    hero->LoadImage(/*isBig=*/true, AssetBundleLocator::CreateWithFix("ada/res"), "panel", [&] { ++loaded; });
    hero->ViewSize = 2;
    hero->LoadImage(/*isBig=*/false, AssetBundleLocator::CreateWithFix("ada/res"), "panel", [&] { ++loaded; });
    Frames(3);
    // Both callbacks count, so the first one had run before the second LoadImage, which would have
    // dropped it.
    EXPECT_EQ(loaded, 2);
    ASSERT_TRUE(hero->ModelBody() != nullptr);
    ASSERT_TRUE(mImage->GetTexture() != nullptr);
    // The size of the small picture, as the second call asked for; it has replaced that of the big
    // one.
    EXPECT_EQ(mImage->GetTexture()->Size(), (Vector2{1280, 768}));
    Frame::Capture();
    Picture("hero3d");
    EXPECT_NE(mImage->GetTexture()->Pixel(400, 384).a, 0) << "the picture";
    // The empty locator ends LoadImage after the background is set. The old model is gone by then,
    // and the callback isn't called.
    hero->LoadImage(/*isBig=*/false, {}, "panel", [&] { ++loaded; });  // an unknown model
    Frames(3);
    EXPECT_EQ(loaded, 2);
    EXPECT_TRUE(hero->ModelGO() == nullptr);
    hero->Dispose();

    mHandle->SetRenderData(mImage, Node::Create("box"), EnumRTViewType::UI_HERO, 64, 64);
    mHandle->SetRenderTexture();
    Frame::Capture();
    // The box draws nothing, so an opaque pixel could come just from a background that Dispose had
    // left switched on.
    EXPECT_EQ(mImage->GetTexture()->Pixel(32, 32).a, 0) << "the picture isn't left behind for the next model";
}

}  // namespace
