/*
 * Flattens the triangles of casters onto a level plane, draws them into one picture from the main
 * camera's view, and lays that picture over the ground the shadows cover. The derived classes
 * choose the casters in their late update and hand them to Show, which keeps the finished piece
 * and its area for Paint and WorldBounds. The picture fits only the view it was made for.
 * Generators share one list of casters, whereas a container has a single object of its own.
 */
#include "foundation/toolkit/ProjectedShadows.h"

#include "engine/core/Slot.h"
#include "engine/device/Screen.h"
#include "engine/draw/Renderer.h"
#include "engine/object/Stage.h"
#include "engine/time/Clock.h"
#include "engine/world/Camera.h"
#include "engine/world/Light.h"
#include "engine/world/PlainShape.h"

namespace {

constexpr float maxWidth = 1280;          // of the picture, in pixels
constexpr float lightHeight = 30;         // for which ShadowDirectionScaleX and Z tell how far a shadow falls
constexpr float flattest = 0.75f;         // a light that points less far down counts as pointing this far
constexpr float containerGround = -0.1f;  // a little below the feet of the one who stands at 0

// One list for all generators, filled through static calls, so objects can register without
// knowing a generator.
Slot<RefList<Node>> shadowCasters;

std::vector<WorldPiece> ShapeOf(const WorldRenderer& renderer, const Camera& camera) {
    std::vector<WorldPiece> pieces;
    renderer.Paint(camera, pieces);
    if (Cast<const PlainShape>(&renderer) != nullptr) pieces.resize(1);  // not its name
    return pieces;
}

// Without what casts none.
RefList<WorldRenderer> RenderersOf(Node& body) {
    RefList<WorldRenderer> renderers = body.GetAllBelow<WorldRenderer>();
    // The layer's index is looked up once, when the lambda is made, and not for each renderer.
    std::erase_if(renderers, [layer = Layers::Index("NoShadow")](const Ref<WorldRenderer>& each) {
        return !each->IsOn() || each->GetNode()->Layer() == layer;
    });
    return renderers;
}

Ptr<Texture> TextureOf(const WorldRenderer& renderer, const WorldPiece& piece) {
    const auto& materials = renderer.SharedMaterials();
    // A negative material number counts as the first slot.
    const auto slot = static_cast<size_t>(std::max(piece.material, 0));
    // The material's picture goes before the piece's own, which serves when the slot is missing,
    // empty or without a picture.
    Ptr<Texture> ofMaterial = slot < materials.size() && materials[slot] ? materials[slot]->MainTexture() : nullptr;
    return ofMaterial ? ofMaterial : Ptr<Texture>(piece.texture);
}

// The first renderer decides for the whole body; without one, or without a material, the shadow is
// opaque.
float GetAlpha(const RefList<WorldRenderer>& renderers) {
    Ptr<Material> material = renderers.empty() ? nullptr : renderers[0]->SharedMaterial();
    return material ? material->GetFloat("_Opacity", 1) : 1;
}

// A material may throw its shadows farther, or less far; the last one that says so counts.
Vector2 GetDirectionScale(const RefList<WorldRenderer>& renderers) {
    // What a material doesn't set keeps the value found so far, separately for X and Z. If the
    // first sets X to 0.5 and the second Z to 2, the result is {0.5, 2}.
    Vector2 scale{1, 1};
    for (const Ref<WorldRenderer>& each : renderers)
        if (Ptr<Material> material = each->SharedMaterial())
            scale = {material->GetFloat("_DirectionScaleX", scale.x), material->GetFloat("_DirectionScaleZ", scale.y)};
    return scale;
}

}  // namespace

// ---- one picture for all ----

Vector2 GroundShadows::ImageSize(Vector2 screen, float share) {
    // A screen of 1920 by 1080 with share 1 gives 1280 by 720, which keeps its proportions. One of
    // 1600 by 900 with share 0.75 stays below the limit and gives 1200 by 675.
    if (screen.x * share > maxWidth) return {maxWidth, std::floor(screen.y * maxWidth / screen.x)};
    return {std::floor(screen.x * share), std::floor(screen.y * share)};
}

void GroundShadows::Show(const std::vector<Caster>& casters, float groundHeight) {
    // Cleared before the early return, so a call without casters makes the previous shadows
    // disappear.
    mShown.clear();
    mArea.reset();
    Ptr<Camera> camera = Camera::Main();
    if (!camera || casters.empty()) return;
    const Vector2 size = ImageSize(Screen::Size(), mShareOfScreen);
    // The picture is kept from one call to the next and only made anew when its size changes.
    if (!mPicture || mPicture->Size() != size)
        mPicture = RenderTexture::Create(static_cast<int>(size.x), static_cast<int>(size.y));
    Renderer::SetTarget(mPicture);
    // Fully transparent, so ground that no shadow reaches keeps its look.
    Renderer::Clear({0, 0, 0, 0});
    for (const Caster& caster : casters) DrawShadow(*camera, caster, groundHeight);
    // Without this, later drawing would still go into the picture.
    Renderer::SetTarget(nullptr);
    // The area is only set once a vertex was projected; otherwise there is nothing to lay on the
    // ground.
    if (mArea) mShown.push_back(PictureOnGround(*camera));
}

void GroundShadows::DrawShadow(const Camera& camera, const Caster& caster, float groundHeight) {
    for (const Ref<WorldRenderer>& renderer : caster.renderers)
        for (const WorldPiece& piece : ShapeOf(*renderer, camera)) {
            const std::optional<DrawMesh> shadow = FlattenOntoGround(camera, caster, piece, groundHeight);
            // Ends this caster only: its remaining pieces are left out, those already drawn stay,
            // and the next caster is drawn as usual.
            if (!shadow) return;  // it reaches behind the view, where nothing has a place
            Renderer::Draw(*shadow, TextureOf(*renderer, piece));
        }
}

std::optional<DrawMesh> GroundShadows::FlattenOntoGround(const Camera& camera, const Caster& caster,
                                                         const WorldPiece& piece, float groundHeight) {
    DrawMesh mesh;
    mesh.indices = piece.triangles;
    for (const WorldVertex& vertex : piece.vertices) {
        // A vertex moves sideways in proportion to its height above the ground. At (0, 2, 0), with
        // the ground at 0.2 and a shift of (-0.5, -1), the height is 1.8 and the shadow falls on
        // (-0.9, 0.2, -1.8).
        const float height = vertex.place.y - groundHeight;
        const Vector3 shadowPoint(vertex.place.x + caster.shadowShift.x * height, groundHeight,
                                  vertex.place.z + caster.shadowShift.y * height);
        const Vector3 inView = camera.WorldToViewport(shadowPoint);
        if (inView.z < camera.Near) return std::nullopt;
        // Starts at the first point, as an area started at the origin would always include it.
        if (!mArea) mArea = Bounds{shadowPoint, {}};
        mArea->Encapsulate(shadowPoint);
        // Turns the share of the view into pixels, with y counted from the top: (0.25, 0.75) in a
        // picture of 1280 by 720 becomes (320, 180).
        mesh.vertices.push_back({Vector2{inView.x, 1 - inView.y} * mPicture->Size(),
                                 {vertex.uv.x, 1 - vertex.uv.y},
                                 shadowColor.WithAlpha(caster.alpha * vertex.color.a / 255.0f)});
    }
    return mesh;
}

// Each corner of the ground gets its place in the camera's picture.
WorldPiece GroundShadows::PictureOnGround(const Camera& camera) const {
    // Every point of the area has the ground's height, so low and high differ only in x and z.
    const Vector3 low = mArea->Min(), high = mArea->Max();
    WorldPiece piece;
    piece.texture = mPicture;
    piece.triangles = {0, 1, 2, 0, 2, 3};
    // The strength is applied here, once for the finished picture, and not to each shadow drawn
    // into it.
    for (const Vector3& corner : {low, Vector3(low.x, low.y, high.z), high, Vector3(high.x, low.y, low.z)})
        piece.vertices.push_back(
            {corner, camera.WorldToViewport(corner).XY(), Color{1, 1, 1, std::clamp(ShadowStrength, 0.0f, 1.0f)}});
    return piece;
}

void GroundShadows::Paint(const Camera& camera, std::vector<WorldPiece>& pieces) const {
    // Another camera gets nothing, as the picture holds the main camera's view.
    if (Camera::Main().Raw() == &camera) pieces = mShown;
}

void GroundShadows::OnDisable() {
    WorldRenderer::OnDisable();
    mShown.clear();
    mPicture = nullptr;
}

void GroundShadows::ListFields(Fields& f) {
    WorldRenderer::ListFields(f);
    f("shadowStrength", ShadowStrength)("shadowColor", shadowColor);
}

// ---- many ----

void ShadowGenerator::AddRenderObject(Ptr<Node> obj) {
    // A node listed twice would have its shadow drawn twice in each update.
    if (obj && std::find(shadowCasters->begin(), shadowCasters->end(), obj) == shadowCasters->end())
        shadowCasters->push_back(obj);
}

void ShadowGenerator::RemoveRenderObject(Ptr<Node> obj) {
    std::erase_if(*shadowCasters, [&](const Ref<Node>& each) { return each == obj; });
}

void ShadowGenerator::OnEnable() {
    GroundShadows::OnEnable();
    for (const Ref<Node>& obj : DefaultRenderObj) AddRenderObject(obj);
}

void ShadowGenerator::OnDisable() {
    GroundShadows::OnDisable();
    for (const Ref<Node>& obj : DefaultRenderObj) RemoveRenderObject(obj);
}

// Both ranges are a lowest and a highest offset, ends included; "vertical" is along z, and height
// plays no part. With a horizontal range of -2 to 2, an object 2.5 to the side is left out.
bool ShadowGenerator::IsVisibleDis(const Vector3& place, const Vector3& center) const {
    const Vector3 offset = place - center;
    return maxRenderVerticalRange.x <= offset.z && offset.z <= maxRenderVerticalRange.y &&
           maxRenderHorizontalRange.x <= offset.x && offset.x <= maxRenderHorizontalRange.y;
}

RefList<Node> ShadowGenerator::VisibleBodies(const Camera& camera) const {
    // The middle of the view is where its central ray meets the plane through the origin. A camera
    // at (0, 12, -12) that looks down by 45 degrees has it at (0, 0, 0). If the ray misses the
    // plane, no body counts as visible.
    const Ray view = camera.ViewportRay({0.5f, 0.5f});
    float distance = 0;
    RefList<Node> bodies;
    if (!view.Plane(Vector3::Up, {}, distance)) return bodies;
    // Entries are dereferenced unchecked, so the caller has to remove the empty ones first. The
    // node's own place is compared, not that of its body.
    for (const Ref<Node>& obj : *shadowCasters)
        if (Ptr<Node> body = obj->Find("body"); body && IsVisibleDis(obj->Position(), view.At(distance)))
            bodies.push_back(body);
    return bodies;
}

void ShadowGenerator::OnLateUpdate() {
    Ptr<Camera> camera = Camera::Main();
    // Until the time is up, the last picture stays on show. With a delta of 0 each frame makes a
    // new one.
    if (!camera || Clock::RealTime() - mLastRender < delta) return;
    mLastRender = Clock::RealTime();
    std::erase_if(*shadowCasters, [](const Ref<Node>& each) { return !each; });

    const float direction = camera->GetNode()->Forward().z < 0 ? 1.0f : -1.0f;  // shadows fall towards the viewer
    // The result is a shift for one unit of height: 15 / 30 = 0.5 in x and 30 / 30 = 1 in z, with
    // the sign of the direction.
    const Vector2 shadowShift = Vector2{ShadowDirectionScaleX, ShadowDirectionScaleZ} * (direction / lightHeight);
    std::vector<Caster> casters;
    for (const Ref<Node>& body : VisibleBodies(*camera)) {
        const RefList<WorldRenderer> renderers = RenderersOf(*body);
        // The scale of the body's materials acts on each axis: 0.25 for both turns a shift of
        // (-0.5, -1) into (-0.125, -0.25).
        casters.push_back({renderers, shadowShift * GetDirectionScale(renderers), GetAlpha(renderers)});
    }
    Show(casters, shadowheight);
}

void ShadowGenerator::ListFields(Fields& f) {
    GroundShadows::ListFields(f);
    f("defaultRenderObj", DefaultRenderObj)("maxRenderVerticalRange", maxRenderVerticalRange);
    f("maxRenderHorizontalRange", maxRenderHorizontalRange)("shadowDirectionScaleX", ShadowDirectionScaleX);
    f("shadowDirectionScaleZ", ShadowDirectionScaleZ)("shadowheight", shadowheight)("delta", delta);
}

// ---- one ----

void ShadowContainer::OnLateUpdate() {
    Ptr<Light> light = Light::Current();
    // Showing an empty list removes the shadow of the frame before.
    if (!mIsSwitchedOn || !mLookAt || !light) return Show({}, 0);
    const Vector3 direction = light->GetNode()->Forward();
    // The limit keeps shadows short under a low light. A forward of about (0.995, -0.1, 0) is
    // divided by 0.75, which gives a shift of 1.33 for each unit of height instead of about 10.
    const float steepness = std::max(std::abs(direction.y), flattest);
    Show({{RenderersOf(*mLookAt), Vector2{direction.x, direction.z} * (1 / steepness)}}, containerGround);
}

void ShadowContainer::ListFields(Fields& f) {
    GroundShadows::ListFields(f);
    f("lookAt", mLookAt)("openShadow", mIsSwitchedOn);
}
