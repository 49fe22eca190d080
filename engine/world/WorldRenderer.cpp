/*
 * Draws what one camera sees as a painter would, from back to front. Enabled renderers stand in
 * one list; World::Draw has those on the camera's layers painted, lets a WorldProjector turn their
 * pieces into screen meshes, adds the meshes of DrawOnce, sorts the whole and hands it to
 * Renderer::Draw. Paintings of plain meshes, sprites and texts are cached under a hash of what
 * they depend on. So a new field that alters their look must also go into their FingerprintOf, or
 * the old picture stays.
 */
#include "engine/world/WorldRenderer.h"

#include <deque>
#include <optional>
#include <typeinfo>
#include <unordered_map>

#include "engine/core/Fingerprint.h"
#include "engine/core/Log.h"
#include "engine/core/Slot.h"
#include "engine/core/Sort.h"
#include "engine/draw/Font.h"
#include "engine/draw/Renderer.h"
#include "engine/world/Light.h"
#include "engine/world/MeshRenderer.h"
#include "engine/world/SpriteRenderer.h"
#include "engine/world/TextMesh.h"
#include "engine/world/WorldProjector.h"

namespace {

struct OneTimeMesh {
    Ref<Mesh> mesh;
    Matrix place;
    Ref<Material> material;
    int layer;
};

Slot<std::vector<WorldRenderer*>> renderers;
Slot<std::vector<OneTimeMesh>> drawnOnce;
Slot<Ref<Material>> sky;

// What one thing shows, ready to be drawn in its turn.
struct PaintedThing {
    int32_t sortNumber;
    float height;  // only for flat things, which are sorted by it
    bool flat;
    float depth;  // of its foot
    std::vector<ScreenMesh> drawings;
};

// Flat things with the same sort number go by height and then by depth, standing ones by depth
// alone. Something flat at height 0 comes before something flat at 0.01, and both before a box; a
// box at depth 30 comes before one at 20.
bool IsDrawnBefore(const PaintedThing& a, const PaintedThing& b) {
    if (a.sortNumber != b.sortNumber) return a.sortNumber < b.sortNumber;
    if (a.flat != b.flat) return a.flat;
    if (a.flat && a.height != b.height) return a.height < b.height;
    return a.depth > b.depth;
}

// The foot is the middle of the bounds' lower side, so a tall thing is sorted by where it stands.
// An extents.y of 0.02 is still flat, 0.03 isn't.
PaintedThing SortKeysOf(const Camera& camera, int32_t sortNumber, const Bounds& bounds) {
    constexpr float flatUpTo = 0.02f;
    Vector3 foot{bounds.center.x, bounds.Min().y, bounds.center.z};
    return {sortNumber, foot.y, bounds.extents.y <= flatUpTo, camera.WorldToViewport(foot).z, {}};
}

bool IsSeen(const Camera& camera, const Bounds& bounds) {
    float radius = bounds.extents.Length();
    Vector3 center = camera.WorldToViewport(bounds.center);
    if (center.z + radius < camera.Near || center.z - radius > camera.Far) return false;
    // A sphere that reaches the near plane has no depth in front of it at which its size could be
    // measured, so it counts as seen.
    if (center.z - radius <= camera.Near) return true;
    // Its size on the screen at the nearest depth, where it looks largest.
    Vector3 left = camera.ViewportToWorld({0, 0.5f, center.z - radius}),
            right = camera.ViewportToWorld({1, 0.5f, center.z - radius});
    // Viewport places run from 0 to 1, so the radius becomes a share of the screen. With radius 1,
    // a view 4 wide and an aspect of 0.75 it is 0.25 widths and 0.1875 heights: center.x may lie
    // between -0.25 and 1.25.
    float radiusInWidths = radius / std::max(Distance(left, right), 1e-6f),
          radiusInHeights = radiusInWidths * camera.Aspect();
    return center.x > -radiusInWidths && center.x < 1 + radiusInWidths && center.y > -radiusInHeights &&
           center.y < 1 + radiusInHeights;
}

// ---- what stands still ----

// Most things do: their last result is shown again until something changes on which it depends.
struct CachedPainting {
    uint64_t fingerprint = 0;
    std::vector<Ref<Material>> materials;  // never read: while they are held, no new one gets their address
    std::optional<PaintedThing> painting;  // none: the camera doesn't see it
};
// One entry per renderer, not per camera: the camera is part of the fingerprint, so when two
// cameras show the same thing, each replaces the other's painting.
Slot<std::unordered_map<const WorldRenderer*, CachedPainting>> cache;

// The hash of a renderer starts from this number, so a turned camera or a brighter light makes the
// cached paintings stale.
uint64_t FingerprintOf(const Camera& camera) {
    Fingerprint all;
    all.Add(&camera).Add(camera.WorldToCamera()).Add(camera.Projection()).Add(camera.PixelSize());
    if (const Ptr<Light> light = Light::Current()) all.Add(light->GetNode()->Forward()).Add(light->Intensity);
    return all.Number();
}

uint64_t FingerprintOf(const Mesh& mesh) {
    return Fingerprint()
        .AddAll(mesh.Vertices)
        .AddAll(mesh.Uv)
        .AddAll(mesh.Colors)
        .AddAll(mesh.Triangles)
        .AddAll(mesh.SubMeshes)
        .Number();
}
using MeshFingerprints = std::unordered_map<const Mesh*, uint64_t>;  // of one frame: many things share a mesh

uint64_t FingerprintOf(const MeshRenderer& thing, MeshFingerprints& meshFingerprints) {
    const auto [mesh, isNew] = meshFingerprints.try_emplace(thing.GetMesh().Raw());
    if (isNew) mesh->second = FingerprintOf(*mesh->first);
    return Fingerprint(mesh->second).Add(thing.Glows).Number();
}

// A painted text holds the places of its glyphs in the font's picture, so the layout's number
// belongs to its hash.
uint64_t FingerprintOf(const TextMesh& text) {
    return Fingerprint(std::hash<std::string>()(text.Words))
        .Add(text.Letters.Raw())
        .Add(text.FontSize)
        .Add(text.CharacterSize)
        .Add(text.Anchor)
        .Add(text.Shade)
        .Add(text.Edge)
        .Add(Font::GlyphLayout())
        .Number();
}

// The texture's address is enough: what shows it also holds it.
uint64_t FingerprintOf(const SpriteRenderer& thing) {
    Fingerprint all;
    all.Add(thing.Shade).Add(thing.FlipX).Add(thing.FlipY);
    if (const Ptr<Sprite> sprite = thing.Picture)
        all.Add(sprite->GetTexture().Raw())
            .Add(sprite->OuterUv())
            .Add(sprite->Size())
            .Add(sprite->Pivot())
            .Add(sprite->PixelsPerUnit());
    return all.Number();
}

// A hash of everything that a thing's look depends on. None: it is painted each time, as only plain meshes, sprites and
// texts report all of it.
std::optional<uint64_t> FingerprintOf(const WorldRenderer& renderer, uint64_t camera,
                                      MeshFingerprints& meshFingerprints) {
    Fingerprint all(camera);
    // Compares exact types: a class derived from one of these could paint from fields that the
    // hash doesn't know.
    if (typeid(renderer) == typeid(MeshRenderer))
        all.Add(FingerprintOf(static_cast<const MeshRenderer&>(renderer), meshFingerprints));
    else if (typeid(renderer) == typeid(SpriteRenderer))
        all.Add(FingerprintOf(static_cast<const SpriteRenderer&>(renderer)));
    else if (typeid(renderer) == typeid(TextMesh))
        all.Add(FingerprintOf(static_cast<const TextMesh&>(renderer)));
    else
        return std::nullopt;
    all.Add(renderer.GetNode()->ToWorld()).Add(renderer.SortNumber);
    // An address alone would miss a change within the material, so its version goes in too.
    for (const Ref<Material>& material : renderer.SharedMaterials())
        all.Add(material.Raw()).Add(material ? material->Version() : 0);
    return all.Number();
}

}  // namespace

// ---- materials ----

void WorldRenderer::ListFields(Fields& f) { f("materials", materials)("sortNumber", SortNumber); }

void WorldRenderer::SetSharedMaterial(Ptr<Material> material) {
    if (materials.empty()) materials.resize(1);
    materials[0] = material;
}

void WorldRenderer::SetSharedMaterials(std::vector<Ref<Material>> newMaterials) { materials = std::move(newMaterials); }

// With no materials yet, the empty slot made here is filled by OwnMaterials, so the result isn't
// null.
Ptr<Material> WorldRenderer::OwnMaterial() {
    if (materials.empty()) materials.resize(1);
    return OwnMaterials()[0];
}

// Puts a copy in place of each material that isn't this renderer's own yet; later calls find it in
// `ownMaterials` and leave it. If one shared material fills two slots, each slot gets a separate
// copy.
const std::vector<Ref<Material>>& WorldRenderer::OwnMaterials() {
    // A material that was replaced stops being its own: if it's set again later, others may show
    // it too, so it is copied.
    std::erase_if(ownMaterials, [&](const Ref<Material>& each) {
        return std::find(materials.begin(), materials.end(), each) == materials.end();
    });
    for (Ref<Material>& each : materials) {
        if (std::find(ownMaterials.begin(), ownMaterials.end(), each) != ownMaterials.end()) continue;
        each = each ? each->Copy() : Make<Material>();
        ownMaterials.push_back(each);
    }
    return materials;
}

void WorldRenderer::OnEnable() { renderers->push_back(this); }
void WorldRenderer::OnDisable() {
    std::erase(*renderers, this);
    // The key is an address that a later renderer may get, and the entry holds materials.
    if (cache.IsFilled()) cache->erase(this);
}

// ---- drawing ----

namespace {

// None if it's out of sight or its Paint fails. For a cached renderer that result is kept as well,
// so Paint isn't called again until the fingerprint changes.
std::optional<PaintedThing> Paint(const WorldRenderer& renderer, const Camera& camera, WorldProjector& projector) {
    const Bounds bounds = renderer.WorldBounds();
    if (!IsSeen(camera, bounds)) return std::nullopt;
    PaintedThing painted = SortKeysOf(camera, renderer.SortNumber, bounds);
    std::vector<WorldPiece> pieces;
    if (!Guard("painting", [&] { renderer.Paint(camera, pieces); })) return std::nullopt;
    painted.drawings = projector.Project(pieces, renderer.SharedMaterials());
    return painted;
}

// What can't be cached is painted into `uncached`.
std::vector<const PaintedThing*> PaintWhatIsSeen(const Camera& camera, WorldProjector& projector,
                                                 std::deque<PaintedThing>& uncached) {
    std::vector<const PaintedThing*> all;
    uncached.clear();
    const uint64_t view = FingerprintOf(camera);
    MeshFingerprints meshFingerprints;
    for (const WorldRenderer* renderer : *renderers) {
        if (!camera.Shows(renderer->GetNode()->Layer())) continue;
        if (const std::optional<uint64_t> fingerprint = FingerprintOf(*renderer, view, meshFingerprints)) {
            CachedPainting& cached = (*cache)[renderer];
            if (cached.fingerprint != *fingerprint)
                cached = {*fingerprint, renderer->SharedMaterials(), Paint(*renderer, camera, projector)};
            // The pointer stays good while more entries come in: an unordered_map doesn't move its
            // elements when it grows, nor does a deque at emplace_back.
            if (cached.painting) all.push_back(&*cached.painting);
        } else if (std::optional<PaintedThing> painted = Paint(*renderer, camera, projector)) {
            all.push_back(&uncached.emplace_back(std::move(*painted)));
        }
    }
    return all;
}

}  // namespace

void World::Draw(const Camera& camera) {
    WorldProjector projector(camera);
    std::deque<PaintedThing> uncached;
    // Painting a text may lay out the font's glyphs anew. The second pass then finds new
    // fingerprints for the texts and paints them again, while unchanged meshes and sprites come
    // from the cache.
    const uint32_t glyphLayout = Font::GlyphLayout();
    std::vector<const PaintedThing*> all = PaintWhatIsSeen(camera, projector, uncached);
    if (glyphLayout != Font::GlyphLayout())  // the texts painted first still use the old places
        all = PaintWhatIsSeen(camera, projector, uncached);
    for (const OneTimeMesh& once : *drawnOnce) {
        if (!camera.Shows(once.layer)) continue;
        const Bounds standing{once.place.Column(3), {1, 1, 1}};  // only its place counts, and that it isn't flat
        PaintedThing& painted = uncached.emplace_back(SortKeysOf(camera, 0, standing));
        painted.drawings = projector.Project({TrianglesAt(*once.mesh, once.place)}, {once.material});
        all.push_back(&painted);
    }
    SortBy(all, [](const PaintedThing* a, const PaintedThing* b) { return IsDrawnBefore(*a, *b); });
    for (const PaintedThing* painted : all)
        for (const ScreenMesh& drawing : painted->drawings)
            Renderer::Draw(drawing.mesh, drawing.texture, drawing.blend, {.isGrey = drawing.grey});
}

void World::DrawOnce(Ptr<Mesh> mesh, const Matrix& place, Ptr<Material> material, int layer) {
    if (mesh) drawnOnce->push_back({mesh, place, material, layer});
}

void World::ForgetDrawnOnce() { drawnOnce->clear(); }

Ptr<Material> World::Sky() { return *sky; }
void World::SetSky(Ptr<Material> material) { *sky = material; }
