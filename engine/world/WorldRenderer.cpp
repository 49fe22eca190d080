#include "engine/world/WorldRenderer.h"

#include "engine/core/Log.h"
#include "engine/core/Slot.h"
#include "engine/core/Sort.h"
#include "engine/draw/Font.h"
#include "engine/draw/Renderer.h"
#include "engine/world/Camera.h"
#include "engine/world/MeshRenderer.h"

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

// What one thing shows, ready to be drawn in its turn.
struct Shown {
    int32_t sortNumber;
    float height;  // of what lies flat: those go by height
    bool flat;
    float depth;  // of its foot
    std::vector<WorldPiece> pieces;
    std::vector<Ref<Material>> materials;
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
    return {sortNumber, foot.y, bounds.extents.y <= flatUpTo, camera.WorldToViewport(foot).z, {}, {}};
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

// ---- onto the screen ----

struct Seen {
    Vector3 place;  // from the camera: right, up, away
    Vector2 uv;
    Color color;
};

class Projector {
public:
    explicit Projector(const Camera& camera)
        : camera(camera), toCamera(camera.WorldToCamera()), size(camera.PixelSize()) {
        Vector3 corner = camera.ViewportToWorld({1, 1, 1});
        half = toCamera.Point(corner).XY();  // at a distance of 1, or anywhere
    }

    void Draw(const WorldPiece& piece, Ptr<Material> material) {
        Ptr<Texture> texture =
            material && material->MainTexture() ? material->MainTexture() : Ptr<Texture>(piece.texture);
        Vector4 part = material ? material->GetVector("_MainTex_ST", {1, 1, 0, 0}) : Vector4{1, 1, 0, 0};
        Color tint = material ? material->GetColor("_Color") * material->GetColor("_TintColor") : Color();
        bool grey = material && material->GetFloat("_IsGray") > 0;
        seen.clear();
        for (const WorldVertex& from : piece.vertices) {
            float light = texture ? 1 : from.light;
            seen.push_back({toCamera.Point(from.place),
                            {from.uv.x * part.x + part.z, from.uv.y * part.y + part.w},
                            Color(from.color) * tint * Color{light, light, light, 1}});
        }
        mesh.Clear();
        order.clear();
        reachesFar = false;
        for (size_t i = 0; i + 2 < piece.triangles.size(); i += 3) {
            const int* corners = &piece.triangles[i];
            order.push_back({seen[corners[0]].place.z + seen[corners[1]].place.z + seen[corners[2]].place.z, corners});
        }
        if (piece.oneSided) SortBy(order, [](const Far& a, const Far& b) { return a.depth > b.depth; });
        for (const Far& triangle : order) Add(triangle.corners, piece.oneSided);
        if (reachesFar) mesh.CutTo(ConvexArea({{0, 0}, {size.x, 0}, size, {0, size.y}}));
        if (texture) mesh.RepeatTexture();
        Renderer::Draw(mesh, texture, material ? material->Blend() : BlendMode::Alpha, grey);
    }

private:
    struct Far {
        float depth;
        const int* corners;
    };

    void Add(const int* corners, bool oneSided) {
        // Up to four corners are left of a triangle that reaches behind the camera.
        Seen left[4];
        int count = 0;
        for (int i = 0; i < 3; ++i) {
            const Seen &a = seen[corners[i]], &b = seen[corners[(i + 1) % 3]];
            if (a.place.z >= camera.Near) left[count++] = a;
            if ((a.place.z >= camera.Near) == (b.place.z >= camera.Near)) continue;
            float t = (camera.Near - a.place.z) / (b.place.z - a.place.z);
            left[count++] = {LerpUnclamped(a.place, b.place, t), LerpUnclamped(a.uv, b.uv, t),
                             LerpUnclamped(a.color, b.color, t)};
        }
        if (count < 3) return;
        int first = static_cast<int>(mesh.vertices.size());
        for (int i = 0; i < count; ++i) {
            Vector2 reach = camera.Orthographic ? half : half * left[i].place.z;
            const Vector3& place = left[i].place;
            Vector2 pixel = Vector2{place.x / reach.x + 1, place.y / reach.y + 1} * size / 2;
            mesh.vertices.push_back({{pixel.x, size.y - pixel.y}, {left[i].uv.x, 1 - left[i].uv.y}, left[i].color});
            reachesFar |= std::max(std::abs(pixel.x), std::abs(pixel.y)) > farOut;
        }
        if (oneSided) {
            Vector2 a = mesh.vertices[first].position, b = mesh.vertices[first + 1].position - a,
                    c = mesh.vertices[first + 2].position - a;
            if (b.x * c.y - b.y * c.x <= 0) {  // its back
                mesh.vertices.resize(first);
                return;
            }
        }
        for (int i = 2; i < count; ++i) mesh.indices.insert(mesh.indices.end(), {first, first + i - 1, first + i});
    }

    const Camera& camera;
    Matrix toCamera;
    Vector2 size, half;
    std::vector<Seen> seen;
    std::vector<Far> order;
    DrawMesh mesh;
    static constexpr float farOut = 8192;  // pixels; drawing in software loses triangles that reach farther
    bool reachesFar = false;
};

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
void WorldRenderer::OnDisable() { std::erase(*renderers, this); }

// ---- drawing ----

static std::vector<Shown> PaintWhatIsSeen(const Camera& camera) {
    std::vector<Shown> all;
    for (WorldRenderer* renderer : *renderers) {
        if (!camera.Shows(renderer->GetNode()->Layer())) continue;
        Bounds bounds = renderer->WorldBounds();
        if (!IsSeen(camera, bounds)) continue;
        Shown shown = Place(camera, renderer->SortNumber, bounds);
        shown.materials = renderer->SharedMaterials();
        if (Guard("painting", [&] { renderer->Paint(camera, shown.pieces); })) all.push_back(std::move(shown));
    }
    return all;
}

void World::Draw(const Camera& camera) {
    const uint32_t glyphLayout = Font::GlyphLayout();
    std::vector<Shown> all = PaintWhatIsSeen(camera);
    if (glyphLayout != Font::GlyphLayout()) all = PaintWhatIsSeen(camera);  // the first texts lead to the old places
    for (const Once& once : *drawnOnce) {
        if (!camera.Shows(once.layer)) continue;
        Shown shown = Place(camera, 0, {once.place.Column(3), {1, 1, 1}});
        shown.materials = {once.material};
        shown.pieces.push_back(MeshPiece(*once.mesh, once.place));
        all.push_back(std::move(shown));
    }
    SortBy(all, StandsBefore);

    Projector projector(camera);
    for (const Shown& shown : all)
        for (const WorldPiece& piece : shown.pieces) {
            if (shown.materials.empty()) projector.Draw(piece, nullptr);
            for (int i = 0; i < std::ssize(shown.materials); ++i)
                if (piece.material < 0 || piece.material == i) projector.Draw(piece, shown.materials[i]);
        }
}

void World::DrawOnce(Ptr<Mesh> mesh, const Matrix& place, Ptr<Material> material, int layer) {
    if (mesh) drawnOnce->push_back({mesh, place, material, layer});
}

void World::ForgetDrawnOnce() { drawnOnce->clear(); }

Ptr<Material> World::Sky() { return *sky; }
void World::SetSky(Ptr<Material> material) { *sky = material; }
