/*
 * Draws small pictures and compares their pixels with colours worked out by hand, or with the same
 * drawing made in another way. The drawing tests build meshes with Quad, and those that use
 * Renderer choose a target before they draw and then read it back. Quads and the mouse count y
 * from the top, but pixels of textures and touches count it from the bottom. Two tests use
 * Painting directly, to compare a partial or combined drawing with a plain one. CardTest sends the
 * same calls through SDL's driver, whose hints must be set before a window opens. Pushed SDL
 * events take effect with the next Frame().
 */
#include <SDL.h>

#include <set>

#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/draw/Font.h"
#include "engine/draw/Frame.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/RendererState.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/Window.h"
#include "engine/draw/devices/Painting.h"
#include "engine/test/EngineTest.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"

namespace {

using DrawTest = EngineTest;

// The corners go clockwise from the top left, as AddQuad's two triangles expect. The default
// colour leaves the texture's own colours as they are.
DrawMesh Quad(float x, float y, float width, float height, const Rect& uv = {0, 0, 1, 1}, Color32 color = {}) {
    DrawMesh mesh;
    mesh.AddQuad({{{x, y}, {uv.x, uv.y}, color},
                  {{x + width, y}, {uv.XMax(), uv.y}, color},
                  {{x + width, y + height}, {uv.XMax(), uv.YMax()}, color},
                  {{x, y + height}, {uv.x, uv.YMax()}, color}});
    return mesh;
}

const Color32 red{255, 0, 0}, green{0, 255, 0}, black{0, 0, 0};

TEST_F(DrawTest, PicturesAreReadWrittenAndRefused) {
    Ref<Texture> texture = Texture::Create(3, 2, red);
    texture->SetPixel(0, 0, green);  // bottom left
    Ref<Texture> read = Texture::FromPicture(texture->ToPng());
    EXPECT_EQ(read->Pixels(), texture->Pixels());
    // The bytes start with the bottom left pixel. The length 4 must be given, as the text begins
    // with a zero byte and would otherwise end there.
    EXPECT_EQ(read->Pixels().substr(0, 4), std::string("\0\xff\0\xff", 4));
    EXPECT_EQ(read->Pixel(0, 0), green);
    // At double size the centre of pixel 1 lies at 1.5 / 2 = 0.75 of the old pixels, still within
    // the green one. Blending with its neighbours would bring red into it.
    EXPECT_EQ(read->Scaled(6, 4)->Pixel(1, 1), green);
    // Only the size is compared, because JPEG doesn't keep colours exactly.
    EXPECT_EQ(Texture::FromPicture(texture->ToJpeg())->Width(), 3);

    std::string png = texture->ToPng(), huge = png;
    // In a PNG the width follows 8 bytes of signature, 4 of length and 4 of chunk name, highest
    // byte first. It becomes 127 * 2^24 + 3, over two thousand million pixels.
    huge[16] = 127;  // the width in its head
    for (const std::string& bad : {std::string(), std::string("text"), png.substr(0, 20), png.substr(0, 50), huge})
        EXPECT_THROW(Texture::FromPicture(bad), std::runtime_error);
    // A size that stands where only we would look for it.
    using namespace std::string_literals;
    // The comment's length of 15 counts its own 2 bytes and the 13 of the false frame head, which
    // claims 2 by 2 instead of 3 by 2. A reader that steps over comments doesn't meet it.
    const std::string jpeg = texture->ToJpeg(), start = jpeg.substr(0, 2), rest = jpeg.substr(2);
    const std::string frame = "\xff\xfe\0\x0f\xff\xc0\0\x11\x08\0\2\0\2\1\1\1\1"s;  // within a comment
    // The PNG has a text chunk first, with 2 and 2 where width and height are expected. The JPEGs
    // put two bytes that carry no length before the comment: whoever reads the next two as a
    // length of 6 skips them and four more, ff fe 00 0f, and lands on the false frame head.
    for (const std::string& liar : {png.substr(0, 8) + "\0\0\0\x08teXt\0\0\0\2\0\0\0\2sum!"s + png.substr(8),
                                    start + "\xff\1\0\6"s + frame + rest, start + "\xff\xd0\0\6"s + frame + rest,
                                    start + "\xff\0\0\6"s + frame + rest})
        EXPECT_THROW(Make<Texture>()->ReadPacked(liar), std::runtime_error);
    // Before a marker may stand any number of 0xff.
    EXPECT_EQ(Texture::FromPicture(start + "\xff\xff"s + frame + rest)->Size(), texture->Size());
    // Small ones that keep their reader busy: with many scans, or compressed texts.
    for (auto [bomb, part] : {std::pair(jpeg, "\xff\xda\0\x08"s), {png, "zTXt"}, {png, "iTXt"}}) {
        // The copies are added behind a complete picture, so it must be refused for them and not
        // for damage to itself.
        for (int count = 0; count < 60; ++count) bomb += part;
        EXPECT_THROW(Texture::FromPicture(bomb), std::runtime_error);
    }
    std::string slow = jpeg;
    // Relies on ToJpeg marking its frame with ff c0. Only the marker's second byte changes, so the
    // size and all else stay readable.
    slow[slow.find("\xff\xc0") + 1] = '\xc9';  // arithmetic coding
    EXPECT_THROW(Texture::FromPicture(slow), std::runtime_error);
    std::string withVideo = jpeg;  // as some phones store a photo
    // Here the bytes after a marker, 3f ff, would be a length of 16383, though only 180 bytes are
    // added. The scans above state a believable 8. Such chance finds mustn't count as scans.
    for (int count = 0; count < 60; ++count) withVideo += "\xff\xda?";
    EXPECT_EQ(Texture::FromPicture(withVideo)->Size(), texture->Size());
    EXPECT_THROW(Texture::Create(0, 5), std::invalid_argument);
    // The part would reach from 1 to 4 in a texture that is 3 wide.
    EXPECT_THROW(Sprite::Create(texture, Rect{1, 0, 3, 2}), std::invalid_argument);
}

TEST_F(DrawTest, WhatABundleHoldsIsDecodedWhenItIsNeeded) {
    const std::string png = Texture::Create(3, 2, red)->ToPng();
    // The pass without a window must come first, as the window stays open once it is there.
    for (const bool hasWindow : {false, true}) {
        if (hasWindow) Window::Open("test", 360, 640);  // from now on by workers
        RefList<Texture> textures;
        for (int i = 0; i < 20; ++i) {
            textures.push_back(Make<Texture>());
            textures.back()->ReadPacked(png);
            EXPECT_EQ(textures.back()->Size(), (Vector2{3, 2}));
        }
        // Drops the last five before anyone has asked for their pixels, which mustn't disturb the
        // others.
        textures.resize(15);  // some aren't wanted any more
        for (const Ref<Texture>& each : textures) {
            // Writing comes before any reading: the packed pixels must be in place first, or they
            // would later cover the green one. The red pixel shows that the rest arrived, too.
            each->SetPixel(0, 0, green);
            EXPECT_EQ(each->Pixel(0, 0), green);
            EXPECT_EQ(each->Pixel(2, 1), red);
        }
        // The first 50 bytes hold the whole head, which ends after 33, but not the picture's end.
        // So ReadPacked accepts what FromPicture refuses above, and the pixel reads as
        // transparent.
        Ref<Texture> damaged = Make<Texture>();
        damaged->ReadPacked(png.substr(0, 50));
        EXPECT_EQ(damaged->Pixel(2, 1), (Color32{0, 0, 0, 0}));
    }
}

TEST_F(DrawTest, WhatABundleHoldsIsTheSameAfterItWasDrawn) {
    const Ref<RenderTexture> target = RenderTexture::Create(8, 8);
    const Ref<Texture> picture = Make<Texture>();
    picture->ReadPacked(Texture::Create(4, 4, red)->ToPng());
    const auto draw = [&](TextureLook look) {
        Renderer::SetTarget(target);
        Renderer::Clear(black);
        Renderer::Draw(Quad(0, 0, 8, 8), picture, BlendMode::Alpha, look);
        return target->Pixel(4, 4);
    };
    // The halved look is drawn first, before the full one or a single pixel was asked for. Each
    // later use must still find the right pixels.
    EXPECT_EQ(draw({.halvings = 1}), red);
    EXPECT_EQ(draw({}), red);
    EXPECT_TRUE(Renderer::IsSolid(*picture));
    EXPECT_EQ(picture->Pixel(1, 1), red);
    const Color32 grey = draw({.isGrey = true});
    EXPECT_EQ(grey.r, grey.g);
    // Both looks have been drawn in red by now, so anything kept from those drawings would show
    // here.
    picture->SetPart({0, 0, 4, 4}, std::vector<Color32>(16, green));
    for (const TextureLook look : {TextureLook(), TextureLook{.halvings = 1}}) EXPECT_EQ(draw(look), green);
    // One transparent pixel is enough to end the solidity found above.
    picture->SetPixel(0, 0, {0, 0, 0, 0});
    EXPECT_FALSE(Renderer::IsSolid(*picture));
}

TEST_F(DrawTest, DrawsWithoutAWindowIntoTextures) {
    Ref<RenderTexture> target = RenderTexture::Create(8, 8);
    Ref<Texture> picture = Texture::Create(2, 1, red);
    picture->SetPixel(1, 0, green);
    Renderer::SetTarget(target);
    Renderer::Clear(black);
    Renderer::Draw(Quad(0, 0, 4, 4), picture);
    // The quad covers rows 0 to 3 from the top, which are 7 to 4 here. Only its outer columns are
    // compared, as the two between them may blend red and green.
    EXPECT_EQ(target->Pixel(0, 7), red);
    EXPECT_EQ(target->Pixel(3, 7), green);
    EXPECT_EQ(target->Pixel(4, 7), black);
    EXPECT_EQ(target->Pixel(0, 3), black);
    Renderer::Draw(Quad(4, 4, 4, 4), picture, BlendMode::Additive, {.isGrey = true});
    Color32 grey = target->Pixel(4, 0);
    EXPECT_EQ(grey.r, grey.g);
    EXPECT_GT(grey.r, 0);
}

TEST_F(DrawTest, WhatWasDrawnIsShownInGreyAsItIsNow) {
    Ref<RenderTexture> drawn = RenderTexture::Create(4, 4), target = RenderTexture::Create(4, 4);
    // The lights fit the usual weights: 0.299 * 255 is about 76 and 0.587 * 255 about 150. The
    // second round would show 76 again if a grey copy from the first were still used.
    for (const auto& [color, light] : {std::pair<Color32, uint8_t>{red, 76}, {green, 150}}) {
        Renderer::SetTarget(drawn);
        Renderer::Clear(color);
        Renderer::SetTarget(target);
        Renderer::Draw(Quad(0, 0, 4, 4), drawn, BlendMode::None, {.isGrey = true});
        EXPECT_EQ(target->Pixel(1, 1), (Color32{light, light, light, 255}));
    }
}

TEST_F(DrawTest, MeshesAreCutAndRepeatTheirTexture) {
    DrawMesh mesh = Quad(0, 0, 10, 10);
    // These corners run the way that gives a negative size, so ConvexArea turns them round. The
    // triangle below runs the other way.
    mesh.CutTo(ConvexArea({{5, -100}, {5, 100}, {100, 100}, {100, -100}}));
    // Starts at the quad's right edge, so a mesh that lost everything would give 10 and fail.
    float left = 10;
    for (const DrawVertex& vertex : mesh.vertices) left = std::min(left, vertex.position.x);
    EXPECT_EQ(left, 5);
    mesh.CutTo(ConvexArea({{20, 20}, {30, 20}, {30, 30}}));
    EXPECT_TRUE(mesh.IsEmpty());

    Ref<RenderTexture> target = RenderTexture::Create(8, 2);
    Ref<Texture> picture = Texture::Create(2, 1, red);
    picture->SetPixel(1, 0, green);
    // u runs from -1 to 3 over 8 pixels: four showings of 2 pixels, each one red and one green.
    DrawMesh repeated = Quad(0, 0, 8, 2, {-1, 0, 4, 1});
    // No index uses this vertex. If RepeatTexture measured it as well, the range would exceed its
    // limits and nothing would be repeated.
    repeated.vertices.push_back({{}, {1e9f, 0}, {}});  // belongs to no side
    repeated.RepeatTexture();
    Renderer::SetTarget(target);
    Renderer::Draw(repeated, picture);
    for (int x = 0; x < 8; ++x) EXPECT_EQ(target->Pixel(x, 0), x % 2 ? green : red) << x;
    // The range asks for about 2 * 10^9 cells, more than the 4096 allowed, so the mesh stays as it
    // is. Cutting could not end: at 1e9 neighbouring floats are 64 apart, and adding 1 changes
    // nothing.
    Quad(0, 0, 8, 2, {1e9f, 0, 1e9f, 1}).RepeatTexture();  // ends

    // On a ribbon in the world its showings meet without a gap, and don't overlap, wherever it has run to.
    target = RenderTexture::Create(640, 20);
    // Half transparent, so that an overlap shows as too bright and a gap as the black behind it.
    Ref<Texture> glass = Texture::Create(4, 4, {255, 255, 255, 128});
    Renderer::SetTarget(target);
    for (float run = 0; run < 1; run += 0.03f) {
        // Reaches beyond the target on every side, so that no outer edge of the ribbon is counted
        // as a difference.
        DrawMesh line = Quad(-80, -1.2f, 800, 22.4f, {-run, 0, 30, 1});
        // Not the order that IsQuad looks for, so the two triangles are cut separately and must
        // also meet along their diagonal.
        line.indices = {0, 1, 2, 0, 2, 3};
        line.RepeatTexture();
        Renderer::Clear({0, 0, 0, 1});
        Renderer::Draw(line, glass);
        int others = 0;
        for (int i = 0; i < 640 * 20; ++i) others += target->Pixel(i % 640, i / 640) != target->Pixel(0, 0);
        EXPECT_EQ(others, 0) << run;
    }
}

TEST_F(DrawTest, ThinStripsShowTheirTexture) {
    Ref<RenderTexture> target = RenderTexture::Create(8, 1);
    Ref<Texture> picture = Texture::Create(5, 5, red);
    picture->Smooth = false;
    for (int x = 0; x < 5; ++x) picture->SetPixel(x, 2, green);
    Renderer::SetTarget(target);
    // The green row spans 0.4 to 0.6 of the height. The single row of pixels shows the strip's
    // middle: 0.5 + 0.05 / 2 = 0.525 is green, and so is 0.59 - 0.1 / 2 = 0.54, upside down. At
    // exactly 1 the last row must still be found.
    for (const auto& [top, height, color] :
         {std::tuple{0.5f, 0.05f, green}, {0.59f, -0.1f, green}, {0.9f, 0.1f, red}, {1, 0, red}}) {
        Renderer::Draw(Quad(0, 0, 8, 1, {0, top, 1, height}), picture);
        EXPECT_EQ(target->Pixel(4, 0), color) << top;
    }
}

TEST_F(DrawTest, AHairBetweenTwoColorsShowsTheirMiddle) {
    Ref<RenderTexture> target = RenderTexture::Create(1, 1);
    // Reaches from 0.4961 to 0.5039, so the pixel's centre at 0.5 lies halfway between black and
    // red: 255 / 2, or about 127.
    DrawMesh hair = Quad(0.4961f, 0, 0.0078f, 1, {}, black);
    hair.vertices[1].color = hair.vertices[2].color = red;
    Renderer::SetTarget(target);
    Renderer::Draw(hair, nullptr);
    EXPECT_NEAR(target->Pixel(0, 0).r, 127, 2);
}

TEST_F(DrawTest, ALargeTriangleShowsALargeTexture) {
    constexpr int side = 1600, detail = 1024;
    Ref<RenderTexture> target = RenderTexture::Create(side, side);
    Ref<Texture> picture = Texture::Create(detail, detail, red);
    for (int i = 0; i < detail * detail / 2; ++i) picture->SetPixel(i % (detail / 2), i / (detail / 2), green);
    DrawMesh triangle = Quad(0, 0, side, side);
    // Only the upper left half remains, with the diagonal from the top right to the bottom left.
    triangle.indices = {0, 1, 3};
    Renderer::SetTarget(target);
    Renderer::Clear({0, 0, 0, 1});
    Renderer::Draw(triangle, picture);
    // The fifth row from the top, where the triangle is still about 1595 pixels wide, so the loop
    // stays inside it. The columns beside the middle are left out, as both colours may blend
    // there.
    constexpr int up = side - 5;
    for (int x = 0; x < side - 10; x += 7)
        if (std::abs(x - side / 2) > 4) EXPECT_EQ(target->Pixel(x, up), x < side / 2 ? green : red) << x;
    EXPECT_EQ(target->Pixel(side - 5, 5), black);
}

TEST_F(DrawTest, WithoutACardOnlyWhatHasChangedIsDrawnAgain) {
    const Bitmap glass(8, 8, true);
    const auto draw = [&](Painting& painting, float x) {
        painting.Clear(black);
        painting.Draw(Quad(0, 0, 200, 300), nullptr, BlendMode::Alpha);
        painting.Draw(Quad(x, 70.3F, 20, 20, {0, 0, 1, 1}, {9, 200, 90, 128}), nullptr, BlendMode::Alpha);
        painting.Draw(Quad(0, 0, 5, 5), &glass, BlendMode::Alpha);
        int pixels = 0;
        for (const Painting::Area& area : painting.Finish()) pixels += area.width * area.height;
        return pixels;
    };
    Painting painting(200, 300);
    // A new painting has nothing to compare with, so all of it counts as changed. The same
    // drawings again must then change nothing.
    EXPECT_EQ(draw(painting, 50), 200 * 300);
    EXPECT_EQ(draw(painting, 50), 0);
    // The quad moves by fractions, then far away, then out of the picture at 500, where only its
    // old place needs drawing. Each step must stay below a quarter, 15000 pixels, and still match
    // a painting that was never drawn before.
    for (const float x : {55.5F, 57.0F, 58.5F, 130.0F, 500.0F}) {
        const int pixels = draw(painting, x);
        EXPECT_TRUE(pixels > 0 && pixels < 200 * 300 / 4) << pixels;
        Painting whole(200, 300);
        draw(whole, x);
        EXPECT_TRUE(*painting.Shown().pixels == *whole.Shown().pixels) << x;
    }
}

TEST_F(DrawTest, WhatIsHiddenCanBeLeftOutUnseen) {
    constexpr int side = 40;
    Bitmap picture(side, side, true);
    // Only the left 8 columns vary in alpha, exactly one column of Bitmap's blocks. The others are
    // solid and can hide what lies below.
    for (int i = 0; i < side * side; ++i)
        picture.Changing()[i] = Color32(i * 37 % 256, i * 101 % 256, i % 256, i % side < 8 ? i * 7 % 256 : 255);
    // Must follow the last change of the pixels, as IsAll knows only what LookAt has examined.
    picture.LookAt({0, 0, side, side});
    DrawMesh slanting = Quad(3, 5, 90, 70, {0, 0, 1, 1});
    slanting.vertices[0].position.x += 11;
    slanting.vertices[1].position.y += 17;
    slanting.vertices[2].color = {90, 200, 30};
    const std::pair<DrawMesh, const Bitmap*> layers[] = {{slanting, &picture},
                                                         {Quad(-5, 20, 40, 60), &picture},
                                                         {Quad(50.5F, 9, 21, 30, {0.5F, 0, 0.5F, 1}), &picture},
                                                         {Quad(60, 30, 20, 9, {}, red), nullptr},
                                                         {Quad(10, 30, 70, 9, {}, {255, 0, 0, 90}), nullptr},
                                                         {Quad(20, 40, 0, 9, {}, red), nullptr}};
    // One painting gets all layers before it finishes and may leave out what later ones hide. The
    // other finishes after each layer, when nothing later is known.
    Painting atOnce(100, 100), oneByOne(100, 100);
    for (const auto& [mesh, from] : layers) {
        atOnce.Draw(mesh, from, BlendMode::Alpha);
        oneByOne.Draw(mesh, from, BlendMode::Alpha);
        oneByOne.Finish();
    }
    atOnce.Finish();
    EXPECT_TRUE(*atOnce.Shown().pixels == *oneByOne.Shown().pixels);
}

// The window is drawn as with a graphics card, by SDL's own driver, which needs none.
struct CardTest : EngineTest {
    CardTest() {
        SDL_SetHint(SDL_HINT_RENDER_DRIVER, "software");
        SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");  // as without a named driver
    }
    // SDL's hints hold for the whole process and would reach the tests that follow.
    ~CardTest() override {
        SDL_ResetHint(SDL_HINT_RENDER_DRIVER);
        SDL_ResetHint(SDL_HINT_RENDER_BATCHING);
    }
    static Ref<Node> FullPage(Ptr<Texture> picture) {
        const Ref<Node> page = Node::Create("page");
        page->Add<Canvas>();
        page->Add<Image>()->SetSprite(Sprite::Create(picture));
        return page;
    }
    // The window's first pixel after a frame, or 0 if nothing reached it.
    static uint32_t ShownByFrame() {
        SDL_Window* window = RendererState::Get().window;
        // Wipes the last frame's pixels; otherwise a frame that draws nothing would still show the
        // old colour.
        SDL_FillRect(SDL_GetWindowSurface(window), nullptr, 0);
        Frame();
        return *static_cast<const uint32_t*>(SDL_GetWindowSurface(window)->pixels) & 0xffffff;
    }
};

TEST_F(CardTest, ACardShowsWhatTheProcessorShows) {
    const auto draw = [] {
        const Ref<RenderTexture> part = RenderTexture::Create(8, 8), whole = RenderTexture::Create(32, 8);
        Ref<Texture> picture = Texture::Create(2, 2, red);
        picture->Smooth = false;
        Renderer::SetTarget(part);
        Renderer::Clear({0, 0, 1, 1});
        Renderer::Draw(Quad(0, 0, 4, 8, {}, {255, 255, 0, 128}), nullptr);
        Renderer::SetTarget(whole);
        Renderer::Clear({0.2F, 0.2F, 0.2F, 1});
        Renderer::Draw(Quad(0, 0, 8, 8), picture);
        picture->SetPixel(0, 0, green);  // what is drawn already shows it as it was
        Renderer::Draw(Quad(8, 0, 8, 8), picture, BlendMode::Additive);
        // The drawings above must keep what they need of the picture, as its owner lets go before
        // the result is read.
        picture = nullptr;
        Renderer::Draw(Quad(16, 0, 8, 8), part);
        Renderer::Draw(Quad(24, 0, 8, 8), part, BlendMode::Multiply, {.isGrey = true});
        return whole->Pixels();
    };
    const std::string byProcessor = draw();
    Window::Open("test", 360, 640);
    const std::string byCard = draw();
    constexpr int rounding = 4;
    // Compared as unsigned bytes: as signed ones, the neighbours 127 and 128 would be 255 apart.
    for (size_t i = 0; i < byCard.size(); ++i)
        ASSERT_NEAR(static_cast<uint8_t>(byCard[i]), static_cast<uint8_t>(byProcessor[i]), rounding) << i;
}

TEST_F(CardTest, ALostDeviceIsReplaced) {
    Window::Open("test", 360, 640);
    const Ref<Node> page = FullPage(Texture::Create(1, 1, red));
    Frame();
    const uint64_t lostDevice = RendererState::Get().deviceNumber;
    SDL_Event event{};
    event.type = SDL_RENDER_DEVICE_RESET;
    SDL_PushEvent(&event);
    EXPECT_EQ(ShownByFrame(), 0xff0000u);
    EXPECT_NE(RendererState::Get().deviceNumber, lostDevice);
    // A window without an SDL renderer would mean that drawing had fallen back to the processor,
    // which could show the same red.
    EXPECT_TRUE(SDL_GetRenderer(RendererState::Get().window)) << "the processor draws";
}

TEST_F(CardTest, AStillPageIsDrawnOnce) {
    Window::Open("test", 360, 640);
    const Ref<Node> below = Node::Create("below"), sign = Node::CreateRect("sign", below, {50, 50});
    below->Add<Canvas>();
    sign->Add<Image>();
    const Ref<Texture> picture = Texture::Create(1, 1, red);
    const Ref<Node> page = FullPage(picture);
    EXPECT_EQ(ShownByFrame(), 0xff0000u);
    // The sign lies wholly under the solid page, so its move changes nothing visible and the frame
    // draws nothing: the wiped 0 remains.
    sign->SetAnchoredPosition({10, 0});
    EXPECT_EQ(ShownByFrame(), 0u);
    picture->SetPixel(0, 0, green);
    EXPECT_EQ(ShownByFrame(), 0x00ff00u);
    SDL_Event event{};
    event.type = SDL_WINDOWEVENT;
    event.window.event = SDL_WINDOWEVENT_EXPOSED;
    SDL_PushEvent(&event);
    EXPECT_EQ(ShownByFrame(), 0x00ff00u) << "another window had covered it";
    // The small picture doesn't cover the first pixel. Green instead of 0 there tells that the
    // frame was drawn again.
    Node::CreateRect("new", page, {50, 50})->Add<Image>()->SetSprite(Sprite::Create(Texture::Create(1, 1, red)));
    EXPECT_EQ(ShownByFrame(), 0x00ff00u) << "a new picture lies on it";
}

TEST_F(DrawTest, EmojiAreDrawnWhole) {
    // All but the first consist of several code points that must join into one picture: a family,
    // a flag and a hand with a skin tone.
    for (const char* emoji : {"😀", "👨‍👩‍👧", "🇩🇪", "👍🏽"}) {
        Ref<Texture> picture = Font::DrawEmoji(emoji, 32, 32);
        ASSERT_TRUE(picture) << emoji;
        std::set<uint32_t> colors;
        for (int x = 0; x < 32; ++x) colors.insert(Color(picture->Pixel(x, 16)).ToHex());
        // An empty picture or a plain box in place of the emoji would have fewer colours along its
        // middle row.
        EXPECT_GT(colors.size(), 4u) << emoji;
    }
    EXPECT_FALSE(Font::DrawEmoji("a", 32, 32));
    EXPECT_FALSE(Font::DrawEmoji("", 32, 32));
}

TEST_F(DrawTest, TheWindowTellsFingersKeysAndItsSize) {
    Window::Open("test", 360, 640);
    EXPECT_EQ(Screen::Size(), (Vector2{360, 640}));
    SDL_Event event{};
    event.type = SDL_MOUSEBUTTONDOWN;
    event.button.button = SDL_BUTTON_LEFT;
    event.button.x = 90;
    event.button.y = 160;
    SDL_PushEvent(&event);
    event.button.button = SDL_BUTTON_RIGHT;  // no second finger
    SDL_PushEvent(&event);
    // SDL_Event is a union, so the button's values would otherwise remain in the key's fields.
    event = {};
    event.type = SDL_KEYDOWN;
    event.key.keysym.sym = SDLK_ESCAPE;
    SDL_PushEvent(&event);
    Frame();
    ASSERT_EQ(Input::Touches().size(), 1u);
    // 160 from the top of a window 640 high is 640 - 160 = 480 from the bottom.
    EXPECT_EQ(Input::Touches()[0].position, (Vector2{90, 480}));
    EXPECT_TRUE(Input::IsBackPressed());
    event.key.repeat = 1;
    SDL_PushEvent(&event);
    Frame();
    EXPECT_FALSE(Input::IsBackPressed()) << "a held key closes one window only";
    event = {};
    event.type = SDL_QUIT;
    SDL_PushEvent(&event);
    Frame();
    EXPECT_TRUE(Engine::IsQuitting());
    EXPECT_EQ(Frame::Capture()->Width(), 360);
}

}  // namespace
