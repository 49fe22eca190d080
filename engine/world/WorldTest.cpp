/*
 * Tests what a camera shows by drawing into a texture and reading colours back. The fixture sets
 * up an orthographic camera with a black background; a test places things, mostly near `center`,
 * calls Render() and looks at pixels with Seen() and IsMostly(). Several tests change one thing
 * between two renderings, since a painting kept from before mustn't be shown again then. Another
 * captures whole frames, to learn whether the world behind opaque images is painted at all.
 */
#include "engine/anim/ParticleSystem.h"
#include "engine/draw/Frame.h"
#include "engine/draw/Renderer.h"
#include "engine/test/EngineTest.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/world/Camera.h"
#include "engine/world/Collider.h"
#include "engine/world/MeshRenderer.h"
#include "engine/world/ParticleRenderer.h"
#include "engine/world/PlainShape.h"
#include "engine/world/SpriteRenderer.h"
#include "engine/world/TextMesh.h"
#include "engine/world/TileGrid.h"

namespace {

class WorldTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        Ref<Node> node = Node::Create("Camera");
        node->SetPosition({68, 56, -20});
        node->SetRotation(Quaternion::Euler(30, -45, 0));
        camera = node->Add<Camera>();
        camera->Orthographic = true;
        camera->Background = {0, 0, 0, 1};
        camera->Target = RenderTexture::Create(240, 320);
    }
    void TearDown() override {
        camera = nullptr;
        EngineTest::TearDown();
    }
    static Ptr<MeshRenderer> Box(Vector3 place, Color color, PrimitiveShape shape = PrimitiveShape::Cube) {
        Ref<Node> node = Node::Create("box");
        node->SetPosition(place);
        Ptr<MeshRenderer> renderer = node->Add<MeshRenderer>();
        renderer->SetShape(shape);
        renderer->OwnMaterial()->SetColor("_Color", color);
        return renderer;
    }
    // Reads the last rendering, so Render() must come first, and the place must lie on the screen.
    // Fractions are cut off: 120.7 is pixel 120.
    Color Seen(const Vector3& place) {
        Vector3 point = camera->WorldToScreen(place);
        return camera->Target->Pixel(static_cast<int>(point.x), static_cast<int>(point.y));
    }
    Ref<Camera> camera;
};

// Where the middle of the fixture's view meets the ground. The camera looks along (-0.612, -0.5,
// 0.612); from a height of 56 that takes 112 units, which lead from x 68 to about -0.6 and from z
// -20 to about 48.6.
const Vector3 center{-0.6f, 0, 48.6f};  // of what the camera sees
const Color red{1, 0, 0}, blue{0, 0, 1};

// Meant for pure colours, where the dot product picks one channel: it must hold over nine tenths
// of the light, so shaded sides count too. (0.5, 0.02, 0.02) is red, since 0.5 is more than 0.486;
// (0.4, 0.1, 0) isn't. The last condition keeps black from matching.
bool IsMostly(const Color& seen, const Color& color) {
    return Dot(Vector3(seen.r, seen.g, seen.b), Vector3(color.r, color.g, color.b)) >
               0.9f * (seen.r + seen.g + seen.b) &&
           seen.r + seen.g + seen.b > 0.3f;
}

// The camera looks at the origin, and the two places lie on either side of it. Triangles with a
// corner behind the camera mustn't be dropped whole.
TEST_F(WorldTest, AGroundThatReachesBehindTheCameraIsSeenWhole) {
    camera->Orthographic = false;
    camera->GetNode()->SetPosition({0, 12, -12});
    camera->GetNode()->SetRotation(Quaternion::Euler(45, 0, 0));
    Box({0, 0, 0}, red, PrimitiveShape::Plane)->GetNode()->SetLocalScale({10, 1, 10});
    camera->Render();
    for (const Vector3& place : {Vector3(-4, 0, 4), Vector3(4, 0, -4)}) EXPECT_TRUE(IsMostly(Seen(place), red));
}

// What is seen at a pixel is what a ray through it hits.
TEST_F(WorldTest, TheNearerThingHidesTheFartherAndTakesTheTap) {
    Vector3 away = camera->GetNode()->Forward();
    away.y = 0;
    Ptr<MeshRenderer> ground = Box(center, {0, 1, 0}, PrimitiveShape::Plane);
    Ptr<MeshRenderer> far = Box(center + away + Vector3(0, 0.5f, 0), red),
                      near = Box(center - away + Vector3(0, 0.5f, 0), blue);
    for (Ptr<MeshRenderer> each : {far, near}) each->GetNode()->Add<BoxCollider>();
    for (float zoom = 2; zoom < 10; zoom += 1.5f) {
        camera->Size = zoom;
        camera->Render();
        auto hitAt = [&](float x, float y) {
            RayHit hit;
            return Raycast::Nearest(camera->ScreenRay({x, y}), hit) ? hit.collider->GetNode() : Ptr<Node>();
        };
        int hits = 0;
        for (int y = 0; y < 320; y += 7)
            for (int x = 0; x < 240; x += 7) {
                Ptr<Node> hit = hitAt(x + 0.5f, y + 0.5f);
                bool onEdge = false;
                // Where something else is hit a pixel away, the pixel lies on an edge and rounding
                // may give it to either; it isn't compared.
                for (Vector2 beside : {Vector2{-1, -1}, Vector2{-1, 1}, Vector2{1, -1}, Vector2{1, 1}})
                    onEdge |= hit != hitAt(x + 0.5f + beside.x, y + 0.5f + beside.y);
                if (onEdge) continue;
                hits += hit != nullptr;
                Color seen = camera->Target->Pixel(x, y);
                EXPECT_EQ(hit == near->GetNode(), IsMostly(seen, blue)) << x << " " << y;
                EXPECT_EQ(hit == far->GetNode(), IsMostly(seen, red)) << x << " " << y;
            }
        // Without this, rays that all miss would let the comparisons pass on an empty picture.
        EXPECT_GT(hits, 4) << zoom;
    }
    EXPECT_TRUE(IsMostly(Seen(center + Vector3(3, 0, 3)), {0, 1, 0}));

    // A higher sort number wins over depth, so the farther box now covers the top of the nearer.
    far->SortNumber = 1;
    camera->Render();
    EXPECT_TRUE(IsMostly(Seen(center - away + Vector3(0, 1, 0)), red));
    near->GetNode()->SetLayer(8);
    ground->SetEnabled(false);
    camera->Layers = Layers::Mask(8);
    camera->Render();
    EXPECT_TRUE(IsMostly(Seen(center - away + Vector3(0, 1, 0)), blue));
    EXPECT_EQ(camera->Target->Pixel(0, 0), Color32(0, 0, 0));
}

// A TextMesh is painted again only when its fingerprint changes, so the steps alter one property
// at a time and expect the next picture to follow.
TEST_F(WorldTest, ATextShowsItsNewestWordsAndColour) {
    Ref<Node> node = Node::Create("text");
    node->SetPosition(center);
    node->SetRotation(camera->GetNode()->Rotation());
    Ptr<TextMesh> text = node->Add<TextMesh>();
    text->CharacterSize = 10;
    text->Shade = red;
    const auto countOf = [&](const Color& color) {
        camera->Render();
        int count = 0;
        for (int y = 0; y < 320; ++y)
            for (int x = 0; x < 240; ++x) count += IsMostly(camera->Target->Pixel(x, y), color);
        return count;
    };
    EXPECT_EQ(countOf(red), 0);
    text->Words = "I";
    const int one = countOf(red);
    EXPECT_GT(one, 0);
    EXPECT_EQ(countOf(red), one);
    text->Words = "II";
    EXPECT_GT(countOf(red), one);
    text->Shade = blue;
    EXPECT_EQ(countOf(red), 0);
    EXPECT_GT(countOf(blue), one);
    text->Edge = red;
    EXPECT_GT(countOf(red), one);
    text->Edge = {0, 0, 0, 0};
    node->SetPosition(center + Vector3(1000, 0, 0));
    EXPECT_EQ(countOf(blue), 0);
}

TEST_F(WorldTest, ASpriteShowsItsNewestPictureAndColour) {
    const Ref<Texture> halves = Texture::Create(100, 100, red);
    for (int x = 50; x < 100; ++x)
        for (int y = 0; y < 100; ++y) halves->SetPixel(x, y, blue);
    const Ref<Node> node = Node::Create("sprite");
    node->SetPosition(center);
    node->SetRotation(camera->GetNode()->Rotation());
    const Ptr<SpriteRenderer> sprite = node->Add<SpriteRenderer>();
    sprite->Picture = Sprite::Create(halves);
    const auto left = [&] {
        camera->Render();
        return Seen(center - node->Right() * 0.2f);
    };
    EXPECT_TRUE(IsMostly(left(), red));
    sprite->FlipX = true;
    EXPECT_TRUE(IsMostly(left(), blue));
    // Of the red half alone; FlipX is still set, but mirroring changes nothing in one colour.
    sprite->Picture = Sprite::Create(halves, {0, 0, 50, 100});
    EXPECT_TRUE(IsMostly(left(), red));
    sprite->Picture = Sprite::Create(Texture::Create(100, 100, {255, 255, 255}));
    sprite->Shade = blue;
    EXPECT_TRUE(IsMostly(left(), blue));
    sprite->Shade = red;
    EXPECT_TRUE(IsMostly(left(), red));
}

// Paints nothing and remembers that it was asked. It's none of the types that are cached, so Paint
// is called at each drawing that has it in sight; its bounds lie where the fixture's camera looks.
struct Watched : WorldRenderer {
    Bounds WorldBounds() const override { return {center, {1, 1, 1}}; }
    void Paint(const Camera&, std::vector<WorldPiece>&) const override { isPainted = true; }
    mutable bool isPainted = false;
};

// The world needn't be painted when opaque images together cover the screen. `page` takes 70
// percent of the height and `bar` the rest, so neither is enough alone; afterwards the cover is
// broken in several ways.
TEST_F(WorldTest, WhatPagesHideIsNotPainted) {
    camera->Target = nullptr;
    const Ptr<Watched> thing = Node::Create("thing")->Add<Watched>();
    const Ptr<Camera> eye = Node::Create("eye")->Add<Camera>();
    eye->Depth = 1;
    eye->Clear = CameraClear::Nothing;
    const Ref<Node> window = Node::Create("window");
    window->Add<Canvas>()->SetCamera(eye);
    const auto part = [&](float from, float to) {
        const Ref<Node> node = Node::CreateRect("part", window);
        node->SetAnchors({0, from}, {1, to});
        node->SetSize({window->Size().x, window->Size().y * (to - from)});
        return node->Add<Image>();
    };
    const auto isPainted = [&] {
        thing->isPainted = false;
        Frame::Capture();
        return thing->isPainted;
    };
    EXPECT_TRUE(isPainted());
    const Ptr<Image> page = part(0, 0.7f);
    EXPECT_TRUE(isPainted());
    const Ptr<Image> bar = part(0.7f, 1);
    EXPECT_FALSE(isPainted());

    page->SetColor({1, 1, 1, 0.9f});
    EXPECT_TRUE(isPainted());
    page->SetColor({1, 1, 1, 1});
    EXPECT_FALSE(isPainted());
    const Ref<Texture> picture = Texture::Create(4, 4, red);
    bar->SetSprite(Sprite::Create(picture));
    EXPECT_FALSE(isPainted());
    picture->SetPixel(2, 2, {0, 0, 0, 0});
    EXPECT_TRUE(isPainted());
    // Mended first, so that the strip beside the moved page is the only reason left.
    picture->SetPixel(2, 2, red);
    page->GetNode()->SetAnchoredPosition({3, 0});
    EXPECT_TRUE(isPainted());
}

TEST_F(WorldTest, ATriangleWhoseCornersAMeshLacksIsLeftOut) {
    const Ref<Mesh> mesh = Mesh::OfShape(PrimitiveShape::Cube)->Copy();
    // Two triangles with corners past the end and below 0 come first, and the cube's own must
    // still be drawn after them.
    mesh->Triangles.insert(mesh->Triangles.begin(), {0, 1, 1'000'000, 0, -9, 2});
    Box(center, red)->SetMesh(mesh);
    camera->Render();
    EXPECT_TRUE(IsMostly(Seen(center), red));
}

TEST_F(WorldTest, GroundTilesLieInTheirCells) {
    Ref<Node> node = Node::Create("Grid");
    node->SetPosition({0.25f, 0, 0.5f});
    Ptr<TileGrid> grid = node->Add<TileGrid>();
    Ptr<TileLayerRenderer> tiles = Node::Create("ground", node)->Add<TileLayerRenderer>();
    // The grid's origin is taken off, then the rest is rounded down: -0.6 - 0.25 = -0.85 gives -1
    // and 48.6 - 0.5 = 48.1 gives 48. Cutting off the fraction would give 0 for x. Back again, the
    // cell's corner is -1 + 0.25 = -0.75 and 48 + 0.5 = 48.5.
    RapidVector2Int cell = grid->WorldToCell(center);
    EXPECT_EQ(cell, (RapidVector2Int{-1, 48}));
    EXPECT_EQ(grid->CellToWorld(cell), Vector3(-0.75f, 0, 48.5f));
    Ref<Texture> picture = Texture::Create(100, 100, red);
    for (int x = 0; x < 100; ++x)
        for (int y = 50; y < 100; ++y) picture->SetPixel(x, y, blue);  // its upper half lies farther along z
    tiles->SetTile(cell, Sprite::Create(picture));
    camera->Render();
    Vector3 corner = grid->CellToWorld(cell);
    EXPECT_TRUE(IsMostly(Seen(corner + Vector3(0.5f, 0, 0.2f)), red));
    EXPECT_TRUE(IsMostly(Seen(corner + Vector3(0.5f, 0, 0.8f)), blue));
    EXPECT_EQ(Seen(corner + Vector3(0.5f, 0, 1.2f)), Color(0, 0, 0));
    tiles->SetTile(cell, nullptr);
    EXPECT_EQ(tiles->TileCount(), 0u);
}

TEST_F(WorldTest, AParticleHasTheFormOfItsPictureUpToTheScreensEdge) {
    const Ref<Node> node = Node::Create("rain");
    node->SetPosition(center);
    const Ptr<ParticleSystem> rain = node->Add<ParticleSystem>();
    rain->Bursts = {{}};
    rain->Size = 8;
    rain->Sheet.Enabled = true;
    // The picture is eight times as tall as wide: 3 up from the middle there is still colour, 3 to
    // the side there isn't. A square of size 8 would reach 4 in both directions.
    rain->Sheet.Sprites = {Sprite::Create(Texture::Create(8, 64, {255, 0, 0}))};
    node->Add<ParticleRenderer>();
    Frame();
    camera->Render();
    const Quaternion view = camera->GetNode()->Rotation();
    EXPECT_TRUE(IsMostly(Seen(center + view * Vector3(0, 3, 0)), red));
    EXPECT_FALSE(IsMostly(Seen(center + view * Vector3(3, 0, 0)), red));

    // The top of the screen at the particle's depth. With its middle 3 above that, a particle that
    // reaches 4 down still covers the place 0.5 below the edge, so its size must count when sight
    // is tested.
    const Vector3 top = camera->ViewportToWorld({0.5F, 1, camera->WorldToViewport(center).z});
    node->SetPosition(top + view * Vector3(0, 3, 0));  // its centre is out of sight
    camera->Render();
    EXPECT_TRUE(IsMostly(Seen(top - view * Vector3(0, 0.5F, 0)), red));
}

TEST_F(WorldTest, ParticlesAreLimitedWhateverATemplateSays) {
    const Ref<Node> node = Node::Create("rain");
    node->SetPosition(center);
    // Inactive while the values are set, so that the system starts with them in place.
    node->SetActive(false);
    const Ptr<ParticleSystem> rain = node->Add<ParticleSystem>();
    node->Add<ParticleRenderer>();
    rain->MaxParticles = 2'000'000'000;
    rain->Rate = 1e30F;
    rain->Bursts = {{0, 2'000'000'000}};
    rain->Sheet.Enabled = true;
    rain->Sheet.TilesX = rain->Sheet.TilesY = 65536;
    rain->Sheet.Cycles = INFINITY;
    node->SetActive(true);
    Frame();
    camera->Render();
    EXPECT_EQ(rain->Particles().size(), 100'000u);
}

TEST_F(WorldTest, AMaterialIsSharedUntilSomeoneAsksForHisOwn) {
    Ref<Material> shared = Make<Material>();
    Ptr<MeshRenderer> first = Box(center, red), second = Box(center, red);
    first->SetSharedMaterial(shared);
    second->SetSharedMaterial(shared);
    EXPECT_EQ(first->SharedMaterial(), shared);
    Ref<Material> own = first->OwnMaterial();
    EXPECT_FALSE(own == shared);
    EXPECT_EQ(first->OwnMaterial(), own);
    EXPECT_EQ(second->SharedMaterial(), shared);
    // The clone shows `own` but doesn't count it as its own, as ListFields names `materials` and
    // not `ownMaterials`; asking makes another copy.
    Ref<Node> copy = first->GetNode()->Clone();
    EXPECT_FALSE(copy->Get<MeshRenderer>()->OwnMaterial() == own);
}

TEST_F(WorldTest, LightFallsOnAPictureIfItsMaterialSaysSo) {
    const Vector3 top = center + Vector3(0, 0.5f, 0), side = center + Vector3(0.5f, 0, 0);
    const Ptr<Material> material = Box(center, {1, 1, 1})->OwnMaterial();
    material->SetMainTexture(Texture::Create(4, 4, {200, 200, 200}));
    camera->Render();
    EXPECT_EQ(Seen(top).g, Seen(side).g);
    // The test adds no Light, and the projector's default direction has 0.8 upwards and 0.4 along
    // x, so the top gets more than the side.
    material->SetFloat("_IsLit", 1);
    camera->Render();
    EXPECT_GT(Seen(top).g, Seen(side).g);
}

TEST_F(WorldTest, SoftEdgesFadeWithinAPixelAndLeaveNoSeams) {
    const Ptr<Material> material = Box(center, red, PrimitiveShape::Sphere)->OwnMaterial();
    // Without light the sphere is pure red, so that 255 means full cover and anything between 0
    // and 255 is an edge.
    material->SetFloat("_IsLit", 0);
    material->SetFloat("_SoftEdges", 1);
    camera->Size = 1;
    camera->Render();
    int softRows = 0;
    for (int y = 0; y < 320; ++y) {
        std::string row;
        for (int x = 0; x < 240; ++x) {
            const uint8_t seen = camera->Target->Pixel(x, y).r;
            row += seen == 255 ? '#' : seen > 0 ? '/' : ' ';
        }
        if (row.find('#') == std::string::npos) continue;
        // Soft pixels may stand at either end of the red, never within it: one there would be a
        // seam between triangles.
        EXPECT_THAT(row, testing::MatchesRegex(" +/*#+/* +"));
        softRows += row.find('/') != std::string::npos;
    }
    EXPECT_GT(softRows, 100);
}

TEST_F(WorldTest, TheEdgesOfAMaterialCutWhatItShows) {
    Ptr<Material> material = Box(center, red)->OwnMaterial();
    const Vector3 middle = camera->WorldToScreen(center);
    // In pixels of the screen: what stays of the box is its part to the left of and above its
    // middle.
    material->SetFloat("_MaxX", middle.x);
    material->SetFloat("_MinY", middle.y);
    material->SetFloat("_MaxY", camera->PixelSize().y);
    camera->Render();
    auto seen = [&](int right, int up) {
        return camera->Target->Pixel(static_cast<int>(middle.x) + right, static_cast<int>(middle.y) + up);
    };
    EXPECT_TRUE(IsMostly(seen(-5, 5), red));
    EXPECT_EQ(seen(5, 5), Color32(0, 0, 0));
    EXPECT_EQ(seen(-5, -5), Color32(0, 0, 0));
}

// A camera in perspective, close to a ground that reaches behind it.
TEST_F(WorldTest, WhatReachesBehindTheCameraIsCutThere) {
    camera->Orthographic = false;
    camera->GetNode()->SetPosition({0, 1, 0});
    camera->GetNode()->SetRotation(Quaternion::Euler(10, 0, 0));
    Box({}, red, PrimitiveShape::Plane);
    camera->Render();
    // From a height of 1 this place lies 26.6 degrees below the horizontal, 16.6 below the view's
    // middle. The last pixel, near the top, lies above the horizon.
    EXPECT_TRUE(IsMostly(Seen({0, 0, 2}), red));
    EXPECT_TRUE(IsMostly(camera->Target->Pixel(120, 2), red));
    EXPECT_EQ(camera->Target->Pixel(120, 310), Color32(0, 0, 0));
}

TEST_F(WorldTest, AnUndrawnThingFillsItsColliderAndSaysItsName) {
    Ref<Node> model = Node::Create("Truck02");
    Ptr<BoxCollider> box = Node::Create("Body", model)->Add<BoxCollider>();
    box->Center = {0, 1, 0};
    box->Size = {2, 2, 2};
    box->GetNode()->Add<PlainShape>();
    Ref<Node> truck = model->Clone();
    Destroy(model);
    truck->SetPosition(center);
    camera->Render();
    // The collider reaches from -1 to 1 in x and z, so 0.9 lies inside and 1.6 outside.
    EXPECT_NE(Color32(Seen(center + Vector3(0.9f, 0.5f, -0.9f))), Color32(0, 0, 0));
    EXPECT_EQ(Seen(center + Vector3(1.6f, 0.5f, -1.6f)), Color(0, 0, 0));

    std::vector<WorldPiece> pieces;
    truck->GetBelow<PlainShape>()->Paint(*camera, pieces);
    // Stops here if the count is wrong, as pieces[2] is read next. A quad per letter gives 7 * 4 =
    // 28 corners for "Truck02"; the name is the root's, as "Body" would give 16.
    ASSERT_EQ(pieces.size(), 3u);  // the shape, its name's shadow and its name
    EXPECT_EQ(pieces[2].vertices.size(), std::string("Truck02").size() * 4);
}

}  // namespace
