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
#include "engine/draw/MaterialEdges.h"
#include "engine/draw/Renderer.h"
#include "engine/world/Camera.h"
#include "engine/world/Light.h"
#include "engine/world/MeshRenderer.h"
#include "engine/world/SpriteRenderer.h"
#include "engine/world/TextMesh.h"

namespace {

struct Once {
    Ref<Mesh> mesh;
    Matrix place;
    Ref<Material> material;
    int layer;
};

Slot<std::vector<WorldRenderer*>> renderers;
Slot<std::vector<Once>> drawnOnce;
Slot<Ref<Material>> sky;

struct Drawing {
    DrawMesh mesh;
    Ref<Texture> texture;
    BlendMode blend;
    bool grey;
};

// What one thing shows, ready to be drawn in its turn.
struct Shown {
    int32_t sortNumber;
    float height;  // only for flat things, which are sorted by it
    bool flat;
    float depth;  // of its foot
    std::vector<Drawing> drawings;
};

bool StandsBefore(const Shown& a, const Shown& b) {  // in the drawing order
    if (a.sortNumber != b.sortNumber) return a.sortNumber < b.sortNumber;
    if (a.flat != b.flat) return a.flat;
    if (a.flat && a.height != b.height) return a.height < b.height;
    return a.depth > b.depth;
}

Shown Place(const Camera& camera, int32_t sortNumber, const Bounds& bounds) {
    constexpr float flatUpTo = 0.02f;
    Vector3 foot{bounds.center.x, bounds.Min().y, bounds.center.z};
    return {sortNumber, foot.y, bounds.extents.y <= flatUpTo, camera.WorldToViewport(foot).z, {}};
}

bool IsSeen(const Camera& camera, const Bounds& bounds) {
    float radius = bounds.extents.Length();
    Vector3 center = camera.WorldToViewport(bounds.center);
    if (center.z + radius < camera.Near || center.z - radius > camera.Far) return false;
    if (center.z - radius <= camera.Near) return true;
    Vector3 side = camera.ViewportToWorld({0, 0.5f, center.z - radius}),
            other = camera.ViewportToWorld({1, 0.5f, center.z - radius});
    float reach = radius / std::max(Distance(side, other), 1e-6f), tall = reach * camera.Aspect();
    return center.x > -reach && center.x < 1 + reach && center.y > -tall && center.y < 1 + tall;
}

// How bright a side is: full towards the light, never dark.
struct Shine {
    Shine() {
        const Ptr<Light> light = Light::Current();
        if (!light) return;
        from = -light->GetNode()->Forward();
        intensity = light->Intensity;
    }
    float On(const Vector3& a, const Vector3& b, const Vector3& c) const {
        const Vector3 normal = Cross(b - a, c - a).Normalized();
        return std::min(0.55f + 0.45f * std::max(Dot(normal, from), 0.0f) * intensity, 1.0f);
    }
    Vector3 from{0.4f, 0.8f, -0.45f};
    float intensity = 1;
};

// ---- onto the screen ----

class Projector {
public:
    explicit Projector(const Camera& camera)
        : camera(camera), toCamera(camera.WorldToCamera()), size(camera.PixelSize()) {
        Vector3 corner = camera.ViewportToWorld({1, 1, 1});
        half = toCamera.Point(corner).XY();  // at a distance of 1, or anywhere
    }

    void Put(const std::vector<WorldPiece>& pieces, const std::vector<Ref<Material>>& materials, Shown& shown) {
        for (const WorldPiece& piece : pieces) {
            if (materials.empty()) shown.drawings.push_back(Put(piece, nullptr));
            for (int i = 0; i < std::ssize(materials); ++i)
                if (piece.material < 0 || piece.material == i) shown.drawings.push_back(Put(piece, materials[i]));
        }
    }

private:
    Drawing Put(const WorldPiece& piece, Ptr<Material> material) {
        Ptr<Texture> texture =
            material && material->MainTexture() ? material->MainTexture() : Ptr<Texture>(piece.texture);
        Vector4 part = material ? material->GetVector("_MainTex_ST", {1, 1, 0, 0}) : Vector4{1, 1, 0, 0};
        tint = material ? material->GetColor("_Color") * material->GetColor("_TintColor") : Color();
        bool grey = material && material->GetFloat("_IsGray") > 0;
        places.clear();
        mesh.Clear();
        shade.light = -1;
        for (const WorldVertex& from : piece.vertices) {
            places.push_back(toCamera.Point(from.place));
            mesh.vertices.push_back({PixelOf(places.back()),
                                     {from.uv.x * part.x + part.z, 1 - (from.uv.y * part.y + part.w)},
                                     ShadeOf(from.color, 1)});
        }
        ChooseTriangles(piece);
        reachesFar = false;
        for (const Triangle& triangle : order)
            if (piece.oneSided && !texture)
                AddLitSide(piece.vertices, triangle.corners);
            else
                Add(triangle.corners, piece.oneSided);
        if (reachesFar) mesh.CutTo(ConvexArea({{0, 0}, {size.x, 0}, size, {0, size.y}}));
        if (texture) mesh.RepeatTexture();
        if (material) CutToEdges(mesh, *material, size.y);
        return {mesh, texture, material ? material->Blend() : BlendMode::Alpha, grey};
    }

    Color32 ShadeOf(Color32 color, float light) {
        if (shade.color != color || shade.light != light)
            shade = {color, light, Color(color) * tint * Color{light, light, light, 1}};
        return shade.shown;
    }

    struct Triangle {
        float depth;
        const int* corners;
    };

    Vector2 PixelOf(const Vector3& place) const {
        const Vector2 reach = camera.Orthographic ? half : half * place.z;
        const Vector2 pixel = Vector2{place.x / reach.x + 1, place.y / reach.y + 1} * size / 2;
        return {pixel.x, size.y - pixel.y};
    }

    bool IsBefore(int corner) const { return places[corner].z >= camera.Near; }
    bool ShowsItsBack(int a, int b, int c) const {
        const Vector2 from = mesh.vertices[a].position, first = mesh.vertices[b].position - from,
                      second = mesh.vertices[c].position - from;
        return first.x * second.y - first.y * second.x <= 0;
    }

    // From back to front, without those that can't be seen.
    void ChooseTriangles(const WorldPiece& piece) {
        order.clear();
        for (size_t i = 0; i + 2 < piece.triangles.size(); i += 3) {
            const int* at = &piece.triangles[i];
            const bool isWhole = IsBefore(at[0]) && IsBefore(at[1]) && IsBefore(at[2]);
            if (isWhole && piece.oneSided && ShowsItsBack(at[0], at[1], at[2])) continue;
            order.push_back({places[at[0]].z + places[at[1]].z + places[at[2]].z, at});
        }
        // Two-sided pieces keep their own order: pictures, texts, things that glow.
        if (piece.oneSided) SortBy(order, [](const Triangle& a, const Triangle& b) { return a.depth > b.depth; });
    }

    // With corners of its own, as each side has its own light.
    void AddLitSide(const std::vector<WorldVertex>& vertices, const int* corners) {
        const WorldVertex &a = vertices[corners[0]], &b = vertices[corners[1]], &c = vertices[corners[2]];
        const float light = shine.On(a.place, b.place, c.place);
        const int first = static_cast<int>(places.size());
        for (int i = 0; i < 3; ++i) {
            const int corner = corners[i];
            places.push_back(Vector3(places[corner]));
            mesh.vertices.push_back(
                {mesh.vertices[corner].position, mesh.vertices[corner].uv, ShadeOf(vertices[corner].color, light)});
        }
        const int own[] = {first, first + 1, first + 2};
        Add(own, /*oneSided=*/true);
    }

    void Add(const int* corners, bool oneSided) {
        int left[4] = {corners[0], corners[1], corners[2]}, count = 3;
        if (!IsBefore(corners[0]) || !IsBefore(corners[1]) || !IsBefore(corners[2])) {
            count = CutAtCamera(corners, left);
            if (count < 3 || (oneSided && ShowsItsBack(left[0], left[1], left[2]))) return;
        }
        for (int i = 0; i < count; ++i) {
            const Vector2 pixel = mesh.vertices[left[i]].position;
            reachesFar |= std::max(std::abs(pixel.x), std::abs(pixel.y)) > farOut;
        }
        for (int i = 2; i < count; ++i)
            for (int corner : {left[0], left[i - 1], left[i]}) mesh.indices.push_back(corner);
    }

    // Up to four corners are left of a triangle that reaches behind the camera.
    int CutAtCamera(const int* corners, int (&left)[4]) {
        int count = 0;
        for (int i = 0; i < 3; ++i) {
            const int a = corners[i], b = corners[(i + 1) % 3];
            if (IsBefore(a)) left[count++] = a;
            if (IsBefore(a) == IsBefore(b)) continue;
            const float t = (camera.Near - places[a].z) / (places[b].z - places[a].z);
            const DrawVertex from = mesh.vertices[a], to = mesh.vertices[b];
            left[count++] = static_cast<int>(places.size());
            places.push_back(LerpUnclamped(places[a], places[b], t));
            mesh.vertices.push_back({PixelOf(places.back()), LerpUnclamped(from.uv, to.uv, t),
                                     LerpUnclamped(Color(from.color), Color(to.color), t)});
        }
        return count;
    }

    const Camera& camera;
    Matrix toCamera;
    Vector2 size, half;
    const Shine shine;
    Color tint;
    struct {
        Color32 color;
        float light;
        Color32 shown;
    } shade;                      // the last one: neighbours share it
    std::vector<Vector3> places;  // of the mesh's vertices, from the camera: right, up, away
    std::vector<Triangle> order;
    DrawMesh mesh;
    static constexpr float farOut = 8192;  // pixels; cards lose triangles that reach farther
    bool reachesFar = false;
};

// ---- what stands still ----

// Most things do: their last result is shown again until something changes on which it depends.
struct Kept {
    uint64_t number = 0;
    std::vector<Ref<Material>> materials;  // never read: while they are held, no new one gets their address
    std::optional<Shown> shown;            // none: the camera doesn't see it
};
Slot<std::unordered_map<const WorldRenderer*, Kept>> kept;

uint64_t NumberOf(const Camera& camera) {
    Fingerprint all;
    all.Add(&camera).Add(camera.WorldToCamera()).Add(camera.Projection()).Add(camera.PixelSize());
    if (const Ptr<Light> light = Light::Current()) all.Add(light->GetNode()->Forward()).Add(light->Intensity);
    return all.Number();
}

uint64_t NumberOf(const Mesh& mesh) {
    return Fingerprint()
        .AddAll(mesh.Vertices)
        .AddAll(mesh.Uv)
        .AddAll(mesh.Colors)
        .AddAll(mesh.Triangles)
        .AddAll(mesh.SubMeshes)
        .Number();
}
using MeshNumbers = std::unordered_map<const Mesh*, uint64_t>;  // of one frame: many things share a mesh

uint64_t NumberOf(const MeshRenderer& thing, MeshNumbers& meshes) {
    const auto [mesh, isNew] = meshes.try_emplace(thing.GetMesh().Raw());
    if (isNew) mesh->second = NumberOf(*mesh->first);
    return Fingerprint(mesh->second).Add(thing.Glows).Number();
}

uint64_t NumberOf(const TextMesh& text) {
    return Fingerprint(std::hash<std::string>()(text.Words))
        .Add(text.Letters.Raw())
        .Add(text.FontSize)
        .Add(text.CharacterSize)
        .Add(text.Anchor)
        .Add(text.Shade)
        .Add(Font::GlyphLayout())
        .Number();
}

// The texture's address is enough: what shows it also holds it.
uint64_t NumberOf(const SpriteRenderer& thing) {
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
std::optional<uint64_t> NumberOf(const WorldRenderer& renderer, uint64_t camera, MeshNumbers& meshes) {
    Fingerprint all(camera);
    if (typeid(renderer) == typeid(MeshRenderer))
        all.Add(NumberOf(static_cast<const MeshRenderer&>(renderer), meshes));
    else if (typeid(renderer) == typeid(SpriteRenderer))
        all.Add(NumberOf(static_cast<const SpriteRenderer&>(renderer)));
    else if (typeid(renderer) == typeid(TextMesh))
        all.Add(NumberOf(static_cast<const TextMesh&>(renderer)));
    else
        return std::nullopt;
    all.Add(renderer.GetNode()->ToWorld()).Add(renderer.SortNumber);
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

Ptr<Material> WorldRenderer::OwnMaterial() {
    if (materials.empty()) materials.resize(1);
    return OwnMaterials()[0];
}

const std::vector<Ref<Material>>& WorldRenderer::OwnMaterials() {
    std::erase_if(own, [&](const Ref<Material>& each) {
        return std::find(materials.begin(), materials.end(), each) == materials.end();
    });
    for (Ref<Material>& each : materials) {
        if (std::find(own.begin(), own.end(), each) != own.end()) continue;
        each = each ? each->Copy() : Make<Material>();
        own.push_back(each);
    }
    return materials;
}

void WorldRenderer::OnEnable() { renderers->push_back(this); }
void WorldRenderer::OnDisable() {
    std::erase(*renderers, this);
    if (kept.IsFilled()) kept->erase(this);
}

// ---- drawing ----

namespace {

std::optional<Shown> Paint(const WorldRenderer& renderer, const Camera& camera, Projector& projector) {
    const Bounds bounds = renderer.WorldBounds();
    if (!IsSeen(camera, bounds)) return std::nullopt;
    Shown shown = Place(camera, renderer.SortNumber, bounds);
    std::vector<WorldPiece> pieces;
    if (!Guard("painting", [&] { renderer.Paint(camera, pieces); })) return std::nullopt;
    projector.Put(pieces, renderer.SharedMaterials(), shown);
    return shown;
}

// What moves is painted into `moving`.
std::vector<const Shown*> PaintWhatIsSeen(const Camera& camera, Projector& projector, std::deque<Shown>& moving) {
    std::vector<const Shown*> all;
    moving.clear();
    const uint64_t view = NumberOf(camera);
    MeshNumbers meshes;
    for (const WorldRenderer* renderer : *renderers) {
        if (!camera.Shows(renderer->GetNode()->Layer())) continue;
        if (const std::optional<uint64_t> number = NumberOf(*renderer, view, meshes)) {
            Kept& before = (*kept)[renderer];
            if (before.number != *number)
                before = {*number, renderer->SharedMaterials(), Paint(*renderer, camera, projector)};
            if (before.shown) all.push_back(&*before.shown);
        } else if (std::optional<Shown> shown = Paint(*renderer, camera, projector)) {
            all.push_back(&moving.emplace_back(std::move(*shown)));
        }
    }
    return all;
}

}  // namespace

void World::Draw(const Camera& camera) {
    Projector projector(camera);
    std::deque<Shown> moving;
    const uint32_t glyphLayout = Font::GlyphLayout();
    std::vector<const Shown*> all = PaintWhatIsSeen(camera, projector, moving);
    if (glyphLayout != Font::GlyphLayout())  // the texts painted first still use the old places
        all = PaintWhatIsSeen(camera, projector, moving);
    for (const Once& once : *drawnOnce) {
        if (!camera.Shows(once.layer)) continue;
        const Bounds standing{once.place.Column(3), {1, 1, 1}};  // only its place counts, and that it isn't flat
        Shown& shown = moving.emplace_back(Place(camera, 0, standing));
        projector.Put({TrianglesAt(*once.mesh, once.place)}, {once.material}, shown);
        all.push_back(&shown);
    }
    SortBy(all, [](const Shown* a, const Shown* b) { return StandsBefore(*a, *b); });
    for (const Shown* shown : all)
        for (const Drawing& drawing : shown->drawings)
            Renderer::Draw(drawing.mesh, drawing.texture, drawing.blend, drawing.grey);
}

void World::DrawOnce(Ptr<Mesh> mesh, const Matrix& place, Ptr<Material> material, int layer) {
    if (mesh) drawnOnce->push_back({mesh, place, material, layer});
}

void World::ForgetDrawnOnce() { drawnOnce->clear(); }

Ptr<Material> World::Sky() { return *sky; }
void World::SetSky(Ptr<Material> material) { *sky = material; }
