/*
 * Checks the UI from two sides: which graphics lie under a point, and which pixels a frame shows.
 * UiTest sets up one canvas and turns hits into a string of names, front one first, so that order
 * and absence are compared at once. DrawnUiTest adds a screen on which a unit is a pixel, so
 * places on the canvas can be read straight from a captured frame. Tests of drawing change nodes,
 * let a frame pass and then look at colours at chosen points, mostly just inside or outside an
 * edge.
 */
#include "engine/device/Screen.h"
#include "engine/draw/Frame.h"
#include "engine/test/EngineTest.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Clip.h"
#include "engine/ui/Image.h"
#include "engine/ui/MeshEffect.h"
#include "engine/ui/text/Text.h"
#include "engine/world/Camera.h"

namespace {

// The screen is twice as wide as the canvas's 640 units, so a unit is two pixels here. The root
// gets its size, 640 x 1280, from the canvas.
struct UiTest : EngineTest {
    void SetUp() override {
        EngineTest::SetUp();
        Screen::SetSize(1280, 2560);
        root = Node::Create("window");
        canvas = root->Add<Canvas>();
    }
    // The fixture's own references go before the base class tears down what they point to.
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
        // From canvas units to pixels: {50, 0} becomes {740, 1280}. Each name is followed by a
        // space, so expected strings end with one.
        for (const Ref<Graphic>& each : Canvas::GraphicsAt(point * 2 + Vector2{640, 1280})) names += each->Name() + " ";
        return names;
    }

    Ref<Node> root;
    Ref<Canvas> canvas;
};

TEST_F(UiTest, LaterOnesLieInFrontAndSortNumbersGoFirst) {
    Ref<Node> low = Node::CreateRect("low", root), high = Node::CreateRect("high", root);
    // The blocks a, b and c cover -50 to 50 on both axes, while d covers 0 to 100 across. So x = 0
    // still touches the edge of d, and x = -1 misses it.
    Ref<Graphic> a = Block("a", low), b = Block("b", a->GetNode()), c = Block("c", high), d = Block("d", root, {50, 0});
    EXPECT_EQ(At({0, 0}), "d c b a ");
    EXPECT_EQ(At({-1, 0}), "c b a ");
    low->SetAsLastSibling();
    // As the last sibling, the whole branch of low comes in front of c, and b stays in front of
    // its parent a.
    EXPECT_EQ(At({-1, 0}), "b a c ");
    high->Add<Canvas>()->SetSortNumber(10);
    // A canvas with a higher sort number lifts its branch over later siblings.
    EXPECT_EQ(At({-1, 0}), "c b a ");
    low->Add<Canvas>()->SetSortNumber(10);
    EXPECT_EQ(At({-1, 0}), "b a c ");  // a tie: the later one is in front
    high->Get<Canvas>()->SetEnabled(false);
    EXPECT_EQ(At({-1, 0}), "b a ");
    canvas->SetEnabled(false);
    EXPECT_EQ(At({-1, 0}), "");
    canvas->SetEnabled(true);
    // Destroying a takes its child b along, and c is still hidden by the disabled canvas on high,
    // so nothing is left.
    Destroy(a->GetNode());
    EXPECT_EQ(At({-1, 0}), "");
}

TEST_F(UiTest, HitsAreCutByClipsAlphaGroupsAndScale) {
    Ref<Node> window = Node::CreateRect("viewport", root, {100, 100});
    // Reaches from 0 to 100 across, while the viewport ends at 50. The point at 60 is thus on the
    // block but outside its parent, which matters only once there is a clip.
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
    // This is the block's own middle, so the miss comes from the scale of zero and not from a
    // shrunken edge.
    EXPECT_EQ(At({50, 0}), "");
    a->GetNode()->SetLocalScale(Vector3::One);
    Ref<AlphaGroup> group = root->Add<AlphaGroup>();
    // Invisible is not untouchable: a group with no alpha still lets its graphics be hit, until it
    // is told to take no hits.
    group->SetAlpha(0);
    EXPECT_EQ(At({60, 0}), "a ");
    group->SetTakesHits(false);
    EXPECT_EQ(At({60, 0}), "");
    // Switched back on first, so that the next miss can only come from the graphic's own setting.
    group->SetTakesHits(true);
    a->SetHitTarget(false);
    EXPECT_EQ(At({60, 0}), "");
    group->SetInteractable(false);
    // The group sits on the root, two levels above the block, so the answer has to come from the
    // ancestors.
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
    // The size is half the height: 1280 units are 12.8 world units, and half of that is 6.4.
    EXPECT_FLOAT_EQ(camera->Size, 6.4f);  // 100 units are one world unit
    EXPECT_TRUE(Near(root->Position(), Vector3(-100, 0, 0)));
    EXPECT_EQ(At({100, 200}), "a ");
    // The block is 100 wide around x = 100, so it ends at 150. The later check at 49 looks just
    // past its other edge.
    EXPECT_EQ(At({160, 200}), "");
    EXPECT_NEAR(canvas->PixelScale(), 2, 1e-4);

    Ref<Camera> stage = Node::Create("stage")->Add<Camera>();
    // A place and a turn far from the defaults show that hits go through the camera, and not
    // through world axes that happen to agree with the screen.
    stage->GetNode()->SetPosition({5000, 6, 7});
    stage->GetNode()->SetRotation(Quaternion::Euler(30, 40, 0));
    canvas->SetMode(CanvasMode::FollowsCamera);
    canvas->SetCamera(stage);
    EXPECT_EQ(At({100, 200}), "a ");
    EXPECT_EQ(At({49, 200}), "");
    struct Moved : Component {
        int times = 0;
        void OnMoved() override { ++times; }
    };
    Ref<Moved> moved = root->Add<Moved>();
    root->ToWorld();
    canvas->UpdateAll();
    // An update in which neither screen nor camera changed must not report the canvas as moved, as
    // this would reach its components every frame.
    EXPECT_EQ(moved->times, 0);
    Screen::SetSize(1280, 1280);
    canvas->UpdateAll();
    // The width still fixes the scale at two pixels a unit, so half the screen's height gives half
    // the units.
    EXPECT_EQ(root->Size(), (Vector2{640, 640}));
    // With a width of 0, the height decides: 1280 pixels for 640 units is again a scale of 2, and
    // so the same size.
    canvas->SetUnits({0, 640});
    EXPECT_EQ(root->Size(), (Vector2{640, 640}));
}

// ---- what is drawn ----

// A round picture of 32 x 32 pixels with a light border.
Ref<Texture> Disc() {
    Ref<Texture> disc = Texture::Create(32, 32);
    for (int y = 0; y < 32; ++y)
        for (int x = 0; x < 32; ++x) {
            // Measured from the middle of each pixel. The corner pixel is 21.9 away and keeps what
            // the texture was created with; the light ring lies between 12 and 16.
            float distance = (Vector2{x + 0.5f, y + 0.5f} - Vector2{16, 16}).Length();
            if (distance < 16) disc->SetPixel(x, y, distance < 12 ? Color32{40, 90, 200} : Color32{250, 220, 120});
        }
    return disc;
}

struct DrawnUiTest : UiTest {
    void SetUp() override {
        UiTest::SetUp();
        // As wide as the canvas has units, so that one unit is one pixel. The update gives the
        // root its new size before a test places anything.
        Screen::SetSize(640, 640);
        canvas->UpdateAll();
    }
    Ref<Image> Picture(Vector2 place, Vector2 size, Ptr<Sprite> sprite, Ptr<Node> parent = nullptr) {
        Ref<Node> node = Node::CreateRect("image", parent != nullptr ? parent : Ptr<Node>(root), size);
        node->SetAnchoredPosition(place);
        Ref<Image> image = node->Add<Image>();
        image->SetSprite(sprite);
        return image;
    }
    // Colours on the frame that is shown now; places count from the canvas's middle.
    Color32 Seen(Vector2 place) {
        // Every call captures anew. The middle of the 640 x 640 frame is at 320, and y counts
        // upwards as on the canvas.
        return Frame::Capture()->Pixel(static_cast<int>(320 + place.x), static_cast<int>(320 + place.y));
    }
};

TEST_F(DrawnUiTest, ImagesAreDrawnByTheirType) {
    Ref<Sprite> disc = Sprite::Create(Disc());
    disc->SetBorder({12, 12, 12, 12});
    float x = -240;
    for (ImageType type : EnumValues<ImageType>()) {
        Ref<Image> image = Picture({x, 200}, {140, 100}, disc);
        image->SetType(type);
        image->SetFill(ImageFill::Radial);
        image->SetFillAmount(0.7f);
        x += 160;
    }
    Ref<Image> aspect = Picture({-240, 50}, {140, 100}, disc), native = Picture({-80, 50}, {140, 100}, disc),
               bar = Picture({80, 50}, {140, 20}, nullptr), shadowed = Picture({240, 50}, {60, 60}, disc);
    aspect->SetKeepsAspect(true);
    native->SetNativeSize();
    // One pixel of the sprite becomes one unit, so the 140 x 100 given above is replaced.
    EXPECT_EQ(native->GetNode()->Size(), (Vector2{32, 32}));
    bar->SetColor({1, 0.5f, 0, 1});
    shadowed->GetNode()->Add<Shadow>()->SetEffectDistance({20, -20});

    Ref<Image> mask = Picture({-240, -100}, {100, 100}, disc);
    Picture({20, 20}, {100, 100}, nullptr, mask->GetNode())->SetColor({0, 0.6f, 0.2f, 1});
    // The mask still cuts its child by the disc's shape, though the disc itself is not shown.
    mask->GetNode()->Add<Mask>()->SetShowsGraphic(false);
    Ref<Image> turned = Picture({-80, -100}, {100, 50}, nullptr);
    turned->GetNode()->SetLocalRotation(Quaternion::Euler(0, 0, 30));
    Ref<Material> grey = Make<Material>();
    grey->SetFloat("_IsGray", 1);
    Ref<Image> greyed = Picture({80, -100}, {80, 80}, disc);
    greyed->SetMaterial(grey);
    Ref<Node> faded = Node::CreateRect("faded", root, {10, 10});
    faded->Add<AlphaGroup>()->SetAlpha(0.5f);
    Picture({240, -100}, {80, 80}, nullptr, faded);
    Frame();
    // The base class has to be named, as the Picture of DrawnUiTest hides the one that takes a
    // name.
    EngineTest::Picture("images");

    // Half of 255 is rounded up to 128. The next check is at 65, above the bar, which spans 40 to
    // 60.
    EXPECT_EQ(Seen({80, 50}), Color32(255, 128, 0));
    EXPECT_EQ(Seen({80, 65}), Color32(0, 0, 0));
    EXPECT_EQ(Seen({-240, -100}), Color32(0, 153, 51));
    // This point lies inside the green child but 45 to the right of and above the middle of the
    // mask, which is 63.6 away from it and beyond its radius of 50.
    EXPECT_EQ(Seen({-195, -55}), Color32(0, 0, 0)) << "the mask is round";
    // The alpha of the group on the parent reaches the white picture, which covers black by half.
    EXPECT_EQ(Seen({240, -100}).r, 128);
    Color32 plain = Seen({80, -100});
    EXPECT_EQ(plain.r, plain.b);
    grey->SetFloat("_IsGray", 0);
    // No frame passes between the change and this look: a new value in a material shows without
    // building the picture again.
    EXPECT_EQ(Seen({80, -100}), Color32(40, 90, 200));
}

// In a low bar, the disc's corners shrink to half their size in both directions.
TEST_F(DrawnUiTest, CornersKeepTheirShapeWhereAFrameHasTooLittleRoom) {
    Ref<Sprite> disc = Sprite::Create(Disc());
    disc->SetBorder({12, 12, 12, 12});
    Ref<Image> bar = Picture({0, 0}, {140, 12}, disc);
    for (ImageType type : {ImageType::Sliced, ImageType::Simple}) {
        bar->SetType(type);
        Frame();
        // The point is about 5.5 from the left end and 4.5 from the bottom. With corners halved
        // both ways it shows the disc at {11, 9}, 8.6 from its middle and so blue. Halved in
        // height alone, it would show {5.5, 9}, which is 12.6 away and in the light ring.
        EXPECT_EQ(Seen({-65, -2}), Color32(40, 90, 200)) << EnumText(type);
    }
}

TEST_F(DrawnUiTest, AMuchSmallerPictureStillShowsItsThinLines) {
    Ref<Texture> lines = Texture::Create(64, 64, {0, 0, 0, 255});
    for (int x = 0; x < 64; x += 4)
        for (int y = 0; y < 64; ++y) lines->SetPixel(x, y, {255, 255, 255, 255});
    Picture({0, 0}, {16, 16}, Sprite::Create(lines));
    Frame();
    // One column in four is white, and 255 / 4 is about 64. Drawn at a quarter of its size, the
    // picture has to average its pixels; picking single ones would give 0 or 255.
    EXPECT_NEAR(Seen({2, 2}).r, 64, 2);
}

TEST_F(DrawnUiTest, WhatDoesNotChangeIsNotBuiltAgain) {
    // Static, because a local class cannot use the ordinary variables of the function around it.
    // It is set to 0 below, since it outlives a run of the test.
    static int built;
    struct Watched : Image {
        void OnPopulateMesh(MeshBuilder& mesh) override {
            ++built;
            Image::OnPopulateMesh(mesh);
        }
    };
    built = 0;
    Ref<Node> node = Node::CreateRect("image", root, {10, 10});
    Ref<Watched> image = node->Add<Watched>();
    Node::CreateRect("other", root, {10, 10})->Add<Watched>();
    Frame();
    // Reads the count and resets it in one step: one build for each of the two pictures.
    EXPECT_EQ(std::exchange(built, 0), 2);
    Frame();
    node->SetAnchoredPosition({100, 0});
    Frame();
    // Neither an idle frame nor a move builds a mesh.
    EXPECT_EQ(built, 0);
    EXPECT_EQ(Seen({100, 0}), Color32());
    image->SetColor({1, 0, 0, 1});
    image->SetColor({0, 1, 0, 1});
    Frame();
    // Two changes before a frame lead to one build, and the last colour wins.
    EXPECT_EQ(built, 1);
    EXPECT_EQ(Seen({100, 0}), Color32(0, 255, 0));
}

TEST_F(DrawnUiTest, AGraphicThatFailsHidesNoOther) {
    struct Failing : Graphic {
        void OnPopulateMesh(MeshBuilder&) override { throw std::runtime_error("x"); }
    };
    // It comes before the green picture in the same canvas, so its exception is thrown while the
    // other is still to be shown.
    Node::CreateRect("failing", root, {10, 10})->Add<Failing>();
    Picture({100, 0}, {10, 10}, nullptr)->SetColor({0, 1, 0, 1});
    Frame();
    EXPECT_EQ(Seen({100, 0}), Color32(0, 255, 0));
}

// An effect as the game has one: it makes each letter's place larger and says where the letter lies.
struct WideLetters : MeshEffect {
    void ModifyMesh(MeshBuilder& mesh) override {
        // Four vertices make a letter: top left, top right, bottom right, bottom left. The
        // condition leaves out an incomplete group at the end.
        for (size_t i = 0; i + 4 <= mesh.vertices.size(); i += 4) {
            UiVertex* quad = &mesh.vertices[i];
            // Top right minus bottom left gives the full extent, both in units and in the texture.
            Vector2 size = quad[1].position.XY() - quad[3].position.XY(), uv = quad[1].uv[0] - quad[3].uv[0];
            // A letter without width has nothing to outline, and its width is a divisor below.
            if (size.x <= 0) continue;
            // Taken before the loop moves the corners, as it must hold the letter's original box
            // in the texture: left, bottom, right, top.
            Vector4 letter{quad[3].uv[0].x, quad[3].uv[0].y, quad[1].uv[0].x, quad[1].uv[0].y};
            // How far 2 units reach in the texture. A letter 20 units wide that takes 0.1 of it
            // gives 0.01.
            Vector2 wide = {uv.x / size.x * 2, uv.y / size.y * 2};
            for (int corner = 0; corner < 4; ++corner) {
                Vector2 out{corner == 1 || corner == 2 ? 1.0f : -1.0f, corner < 2 ? 1.0f : -1.0f};
                quad[corner].position += Vector3(out * 2);
                // Position and texture place grow by the same 2 units, so the letter keeps its
                // size and only gains a margin.
                quad[corner].uv[0] += out * wide;
                quad[corner].uv[1] = wide;
                quad[corner].tangent = letter;
            }
        }
    }
};

TEST_F(DrawnUiTest, LettersAreOutlinedAndMaterialsCut) {
    Ref<Node> node = Node::CreateRect("back", root, {400, 200});
    node->Add<Image>()->SetColor({0.2f, 0.4f, 0.6f, 1});
    Ref<Text> text = Node::CreateRect("text", node, {380, 100})->Add<Text>();
    text->SetText("Iil Outline");
    text->SetFontSize(60);
    text->GetNode()->Add<WideLetters>();
    Ref<Material> cut = Make<Material>();
    // The limits are pixels of the screen. The picture spans 120 to 520 across and 220 to 420
    // upwards, so only its part below 320 is cut: the point at 90 stays and the one at -90 is
    // black.
    cut->SetFloat("_MinX", 120);
    cut->SetFloat("_MaxX", 520);
    cut->SetFloat("_MinY", 320);
    cut->SetFloat("_MaxY", 640);
    node->Get<Image>()->SetMaterial(cut);
    Frame();
    EngineTest::Picture("outline");
    EXPECT_EQ(Seen({0, 90}), Color32(51, 102, 153));
    EXPECT_EQ(Seen({0, -90}), Color32(0, 0, 0));
    // Captured once for the whole row, while Seen would capture for each pixel.
    Ref<Texture> frame = Frame::Capture();
    std::string row;  // along the middle of the capital I
    for (int x = 130; x < 160; ++x) {
        Color32 pixel = frame->Pixel(x, 345);
        char kind = pixel == Color32(51, 102, 153) ? ' ' : pixel.r > 200 ? 'x' : '.';
        // A run of one kind is written once, so the row reads as a sequence whatever the thickness
        // of the strokes.
        if (row.empty() || row.back() != kind) row += kind;
    }
    // Background, outline, letter, outline, background. What follows belongs to the next letters.
    EXPECT_TRUE(row.starts_with(" .x. ")) << row;
}

}  // namespace
