/*
 * Builds small scenes from nodes, runs frames and checks what comes out: the corners of a trail's
 * mesh, the values of a material, or single pixels of the captured frame. Pixel checks for shadows
 * and light maps compare with the brightness of an unaffected spot or moment in the same scene, so
 * they don't depend on how bright the scene is. One fixture makes cameras and shapes and reads
 * pixels; a second one adds a blade with a trail, which the tests move frame by frame.
 */
#include "app/ContentTypes.h"
#include "engine/anim/Animator.h"
#include "engine/draw/Frame.h"
#include "engine/test/EngineTest.h"
#include "engine/world/Camera.h"
#include "engine/world/Light.h"
#include "foundation/toolkit/LightmapDataController.h"
#include "foundation/toolkit/MaterialController.h"
#include "foundation/toolkit/ProjectedShadows.h"
#include "foundation/toolkit/WeaponTrail.h"

namespace {

class SceneLooksTest : public EngineTest {
protected:
    Ref<Camera> MainCamera(const Vector3& place, const Vector3& angles) {
        Ref<Camera> camera = Node::Create("camera")->Add<Camera>();
        // The shadows ask for the main camera and draw nothing without one.
        camera->GetNode()->SetTag(Camera::MainTag);
        camera->GetNode()->SetPosition(place);
        camera->GetNode()->SetRotation(Quaternion::Euler(angles));
        return camera;
    }
    static Ref<Node> Shape(const char* name, Ptr<Node> parent, PrimitiveShape shape, const Vector3& place,
                           const Vector3& scale) {
        Ref<Node> node = Node::Create(name, parent);
        // A place in the world, whatever the parent's place is; the scale is relative to the
        // parent.
        node->SetPosition(place);
        node->SetLocalScale(scale);
        node->Add<MeshRenderer>()->SetShape(shape);
        return node;
    }
    // Captures a new frame on each call and reads the pixel at which the point would appear.
    // Whatever stands in front of the point is read instead.
    static Color32 Seen(const Camera& camera, const Vector3& place) {
        const Vector3 at = camera.WorldToScreen(place);
        return Frame::Capture()->Pixel(static_cast<int>(at.x), static_cast<int>(at.y));
    }
};

// ---- trails ----

class WeaponTrailTest : public SceneLooksTest {
protected:
    void SetUp() override {
        SceneLooksTest::SetUp();
        mFigure = Node::Create("figure");
        mBlade = Node::Create("blade", mFigure);
        // The trail is a sibling of the blade, not its child, so swinging the blade doesn't move
        // the node the mesh hangs on.
        mTrail = Node::Create("trail", mFigure)->Add<WeaponTrail>();
        mTrail->m_BeginTransform = Node::Create("hilt", mBlade);
        mTrail->m_EndTransform = Node::Create("tip", mBlade);
        // The ribbon is two units wide, from the hilt at the blade's origin up to the tip.
        mTrail->m_EndTransform->SetLocalPosition({0, 2, 0});
    }
    void TearDown() override {
        // These references are dropped while the engine of the base fixture is still up.
        mFigure = mBlade = nullptr;
        mTrail = nullptr;
        SceneLooksTest::TearDown();
    }
    // Moves first and then runs the frame, so each frame sees one new place. A step of 0 lets a
    // frame pass with the blade at rest.
    void Swing(int frames, float step) {
        for (int i = 0; i < frames; ++i) {
            mBlade->SetPosition(mBlade->Position() + Vector3(step, 0, 0));
            Frame();
        }
    }
    size_t Corners() const { return mTrail->GetMesh()->Vertices.size(); }

    Ref<Node> mFigure, mBlade;
    Ref<WeaponTrail> mTrail;
};

TEST_F(WeaponTrailTest, ARibbonFollowsTheBladeAndFades) {
    mTrail->m_IsEmit = true;
    Swing(1, 0);
    EXPECT_EQ(Corners(), 0u);
    Swing(1, 0.09f);  // too little
    EXPECT_EQ(Corners(), 0u);
    Swing(3, 0.2f);
    // Four sections with two corners each, at x = 0, 0.29, 0.49 and 0.69. The step of 0.09 made no
    // section of its own.
    ASSERT_EQ(Corners(), 8u);
    const Mesh& mesh = *mTrail->GetMesh();
    // Three gaps between four sections, each with two triangles of three indices.
    EXPECT_EQ(mesh.Triangles.size(), 18u);
    // The oldest section comes first and has faded; the newest is last and has the full start
    // colour.
    EXPECT_LT(mesh.Colors.front().a, mesh.Colors.back().a);
    EXPECT_EQ(mesh.Colors.back(), mTrail->m_StartColor);
    // The tip after 0.09 + 3 * 0.2 = 0.69, at the blade's height of 2.
    EXPECT_LT(Distance(mesh.Vertices.back(), {0.69f, 2, 0}), 0.001f);

    mTrail->GetNode()->SetPosition({5, 0, 0});  // the ribbon stays in the world
    mTrail->m_IsEmit = false;
    Frame();
    // The corners are relative to the trail's node, so they have to be turned back into world
    // places after the node has moved.
    EXPECT_LT(Distance(mTrail->GetNode()->WorldPoint(mesh.Vertices.back()), {0.69f, 2, 0}), 0.001f);
    Run(0.3);
    EXPECT_EQ(Corners(), 0u);
}

TEST_F(WeaponTrailTest, ACurveGoesThroughTheSections) {
    mTrail->m_IsEmit = mTrail->m_MeshSubdivision = true;
    // Long enough that no section expires while the five places are visited.
    mTrail->m_LifeTime = 10;
    const Vector3 places[] = {{0, 0, 0}, {2, 0, 0}, {2, 0, 2}, {0, 0, 2}, {0, 0, 4}};
    for (const Vector3& place : places) {
        mBlade->SetPosition(place);
        Frame();
    }
    // Five places have four gaps of five steps, so there are 4 * 5 + 1 = 21 sections with two
    // corners each.
    ASSERT_EQ(Corners(), 2 * 21u);  // four more between each two
    const std::vector<Vector3>& corners = mTrail->GetMesh()->Vertices;
    // Each place is five sections, or ten corners, after the one before; even indices are on the
    // hilt's side.
    for (size_t i = 0; i < std::size(places); ++i) EXPECT_LT(Distance(corners[i * 10], places[i]), 0.001f) << i;
    // The index is 16, the hilt's corner of section 8, three fifths of the way from the second
    // place to the third. Both have x = 2, so a straight ribbon would give exactly 2.
    EXPECT_GT(corners[15 * 2 - 5 * 2 - 4].x, 2);  // it swings out at the corner
}

TEST_F(WeaponTrailTest, ClipsSayWhenItGrows) {
    Ref<AnimationClip> slash = Make<AnimationClip>();
    slash->SetName("slash");
    slash->Length = 1;
    slash->FrameRate = 30;
    Ref<AnimatorController> controller = Make<AnimatorController>();
    controller->Layers.resize(1);
    controller->Layers[0].States = {{"attack", slash}};
    mFigure->Add<Animator>()->SetController(controller);
    mTrail->m_IsBindAnimationClip = true;
    // Only the second entry names the clip that the animator plays; the first must have no effect.
    mTrail->m_EmitClipL = {{"stab", 0, 0, 30}, {"slash", 0, 6, 15}};
    Swing(7, 0.2f);
    // The test never sets the flag itself: it has to be off after 7 frames, on after 10 and off
    // again after 22.
    EXPECT_FALSE(mTrail->m_IsEmit);
    Swing(3, 0.2f);
    EXPECT_TRUE(mTrail->m_IsEmit);
    EXPECT_GT(Corners(), 0u);
    Swing(12, 0.2f);
    EXPECT_FALSE(mTrail->m_IsEmit);
}

TEST_F(WeaponTrailTest, ItIsSeenFromBothSides) {
    mTrail->m_IsEmit = true;
    Ref<Camera> camera = MainCamera({0, 1, -5}, {0, 0, 0});
    // On black, brightness at the tested point can only come from the trail.
    camera->Background = {0, 0, 0, 1};
    mBlade->SetPosition({-1, 0, 0});
    // Eight steps of 0.25 bring the blade from -1 to 1, past the tested x of 0.6. The tested
    // height of 1 is halfway between hilt and tip.
    Swing(8, 0.25f);
    Picture("WeaponTrail");
    const Vector3 place(0.6f, 1, 0);
    EXPECT_GT(Seen(*camera, place).r, 150);
    camera->GetNode()->SetPosition({0, 1, 5});
    // Turned by 180 degrees, the camera looks back at the same point from the other side.
    camera->GetNode()->SetRotation(Quaternion::Euler(0, 180, 0));
    EXPECT_GT(Seen(*camera, place).r, 150);
}

// ---- shadows ----

TEST_F(SceneLooksTest, UnitsNearTheMiddleOfTheViewCastShadows) {
    AddContentTypes();
    Ref<Camera> camera = MainCamera({0, 12, -12}, {45, 0, 0});
    Shape("ground", nullptr, PrimitiveShape::Plane, {0, 0, 0}, {10, 1, 10});
    Ref<ShadowGenerator> shadows = Node::Create("shadows")->Add<ShadowGenerator>();
    shadows->ShadowStrength = 0.5f;
    // Narrow enough to shut out the second unit, which stands at 2.5.
    shadows->maxRenderHorizontalRange = {-2, 2};
    auto unit = [&](float x) {
        Ref<Node> node = Node::Create("unit");
        node->SetPosition({x, 0, 0});
        // The generator looks for a child of exactly this name and skips nodes without one.
        Ref<Node> body = Node::Create("body", node);
        Shape("trunk", body, PrimitiveShape::Cube, {x, 1, 0}, {1, 2, 1});
        ShadowGenerator::AddRenderObject(node);
        return node;
    };
    Ref<Node> near = unit(0), far = unit(2.5f);
    Frame();
    Picture("ProjectedShadows");
    // A point at a height of 2 throws its shadow one to the left and two towards the camera.
    const Vector3 shadow(-0.9f, 0.2f, -1.6f), far1 = shadow + Vector3(2.5f, 0, 0), lit(-2, 0, -1.6f);
    const int bright = Seen(*camera, lit).r;
    // Black at a strength of 0.5 leaves about half of the ground's brightness; the tolerance
    // allows for rounding.
    EXPECT_NEAR(Seen(*camera, shadow).r, bright / 2, 6);
    // The same spot beside the far unit stays lit, as that unit is out of range.
    EXPECT_EQ(Seen(*camera, far1).r, bright);

    near->Find("body/trunk")->SetLayer(Layers::Index("NoShadow"));
    Frame();
    // The body is still registered and visible, but its only renderer is now left out.
    EXPECT_EQ(Seen(*camera, shadow).r, bright);
    near->Find("body/trunk")->SetLayer(0);

    Ref<Material> low = Make<Material>();  // its shadows are a quarter as long
    low->SetFloat("_DirectionScaleX", 0.25f);
    low->SetFloat("_DirectionScaleZ", 0.25f);
    near->Find("body/trunk")->Get<WorldRenderer>()->SetSharedMaterial(low);
    Frame();
    // The top front edge, 1.8 above the shadow's ground, now moves by 0.45 instead of 1.8. It ends
    // at z = -0.95, short of the tested -1.6.
    EXPECT_EQ(Seen(*camera, shadow).r, bright);
    // Without materials, scale and opacity fall back to 1, so the long shadow returns.
    near->Find("body/trunk")->Get<WorldRenderer>()->SetSharedMaterials({});
    Frame();
    EXPECT_LT(Seen(*camera, shadow).r, bright);

    ShadowGenerator::RemoveRenderObject(near);
    Frame();
    EXPECT_EQ(Seen(*camera, shadow).r, bright);
}

TEST_F(SceneLooksTest, OneObjectsShadowFallsAlongTheLight) {
    Ref<Camera> camera = MainCamera({0, 12, -12}, {45, 0, 0});
    // Lies below the container's ground of -0.1, so the shadow picture isn't hidden by it.
    Ref<Node> ground = Shape("ground", nullptr, PrimitiveShape::Plane, {0, -0.2f, 0}, {10, 1, 10});
    Node::Create("light")->Add<Light>()->GetNode()->SetForward({1, -0.1f, 0});  // raised: a low one throws endless ones
    Ref<ShadowContainer> shadow = Node::Create("shadow")->Add<ShadowContainer>();
    // Nothing is looked at yet, so this frame gives the brightness without a shadow.
    Frame();
    const Vector3 place(2, -0.1f, 0);
    const int bright = Seen(*camera, place).r;
    shadow->SetLookAt(Shape("hero", nullptr, PrimitiveShape::Cube, {0, 1, 0}, {1, 2, 1}));
    Frame();
    EXPECT_EQ(Seen(*camera, place).r, 0);
    // The cube's top is 2.1 above the shadow's ground, which moves its edge from 0.5 by about 2.8
    // to x = 3.3. The dark place at 2 is inside that, this one beyond it.
    EXPECT_EQ(Seen(*camera, {4, -0.1f, 0}).r, bright);
    shadow->SwitchShadow(false);
    Frame();
    EXPECT_EQ(Seen(*camera, place).r, bright);
}

// ---- materials ----

TEST_F(SceneLooksTest, PaintedLightDarkensWhatStandsInIt) {
    Ref<Camera> camera = MainCamera({0, 0, -5}, {0, 0, 0});
    Ref<Node> house = Node::Create("house");
    Ref<LightmapDataController> light = house->Add<LightmapDataController>();
    Ref<Texture> half = Texture::Create(16, 16, {255, 255, 255, 255});  // its left half is in the shade
    // Multiplying by black gives 0, by white changes nothing, so each half has a clear result.
    half->SetPart({0, 0, 8, 16}, std::vector<Color32>(8 * 16, {0, 0, 0, 255}));
    light->m_LightmapTextureList = {half};
    light->m_LightmapSettingDataList = {{0, {1, 1, 0, 0}}};
    for (float x : {-1.0f, 1.0f}) Shape("wall", house, PrimitiveShape::Quad, {x, 0, 0}, {1, 1, 1});
    // The left wall reaches from -1.5 to -0.5, so these points are at a quarter and at three
    // quarters of its width, one in each half of the picture.
    const Vector3 left(-1.25f, 0, 0), right(-0.75f, 0, 0);
    // The counts differ, so nothing is put on, and the brightness read next is that of bare walls.
    light->Load();  // two walls, one setting
    const int bright = Seen(*camera, left).r;
    EXPECT_GT(bright, 100);
    light->m_LightmapSettingDataList.push_back({7, {}});  // no such picture
    light->Load();
    // Returns at once, since the load before it succeeded.
    light->Load();
    Picture("Lightmap");
    EXPECT_EQ(Seen(*camera, left).r, 0);
    EXPECT_EQ(Seen(*camera, right).r, bright);
    // The second wall's setting has an index without a picture, so it keeps its brightness.
    EXPECT_EQ(Seen(*camera, {0.75f, 0, 0}).r, bright);
    EXPECT_EQ(LightmapManager::CurrentController(), light);
    LightmapManager::Clear();
    EXPECT_EQ(Seen(*camera, left).r, bright);
}

TEST_F(SceneLooksTest, RenderersWearAnotherLookForAWhile) {
    Ref<Material> plain = Make<Material>(), frozen = Make<Material>();
    plain->SetShader("plain");
    frozen->SetShader("frozen");
    frozen->SetColor("_TintColor", {0, 0, 1, 1});
    Ref<MaterialController> controller = Node::Create("controller")->Add<MaterialController>();
    controller->OriginalMat = plain;
    controller->ReplaceMat = frozen;
    // Past the end on purpose, as the renderer has only two materials.
    controller->ReplacePos = 5;
    Ref<Node> node = Shape("unit", nullptr, PrimitiveShape::Cube, {}, {1, 1, 1});
    Ref<WorldRenderer> renderer = node->Get<WorldRenderer>();
    renderer->SetSharedMaterials({plain, plain});
    controller->AddReplaceTransform(node);
    controller->AddReplaceTransform(nullptr);
    // Registering changes nothing yet; the next frame lowers the position to 1.
    EXPECT_EQ(controller->ReplacePos, 5);
    Frame();
    EXPECT_EQ(controller->ReplacePos, 1);
    EXPECT_EQ(renderer->SharedMaterials()[0]->Shader(), "plain");
    EXPECT_EQ(renderer->SharedMaterials()[1]->Shader(), "frozen");
    EXPECT_EQ(renderer->SharedMaterials()[1]->GetColor("_TintColor"), Color(0, 0, 1, 1));
    // The look goes onto the renderer's own material, while the shared one keeps its shader.
    EXPECT_EQ(plain->Shader(), "plain");  // others show it, too
    controller->AddRevertTransform(node);
    // The first frame reverts; the second would put the look back if the renderer were still
    // listed.
    Frames(2);
    EXPECT_EQ(renderer->SharedMaterials()[1]->Shader(), "plain");
    // The plain material has no tint, so the default colour replaces the blue one.
    EXPECT_EQ(renderer->SharedMaterials()[1]->GetColor("_TintColor"), Color());
}

}  // namespace
