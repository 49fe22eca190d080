#include "engine/ui/Graphic.h"

#include "engine/core/Slot.h"
#include "engine/draw/Font.h"
#include "engine/draw/MaterialEdges.h"
#include "engine/draw/Renderer.h"
#include "engine/ui/DrawOrder.h"
#include "engine/ui/MeshEffect.h"
#include "engine/ui/layout/Layout.h"

namespace {
Slot<std::vector<Ref<Graphic>>> dirty;
Slot<Ref<Material>> plain;
}  // namespace

// ---- settings ----

void Graphic::SetColor(const Color& newColor) {
    if (color == newColor) return;
    color = newColor;
    SetVerticesDirty();
}

Ptr<Material> Graphic::GetMaterial() const {
    if (material) return material;
    if (!plain.Get()) plain.Get() = Make<Material>();
    return plain.Get();
}

void Graphic::SetMaterial(Ptr<Material> newMaterial) {
    if (material == newMaterial) return;
    material = newMaterial == plain.Get() ? nullptr : newMaterial;
    SetMaterialDirty();
}

Ptr<Texture> Graphic::MainTexture() const { return GetMaterial()->MainTexture(); }
Ptr<Canvas> Graphic::GetCanvas() const { return Canvas::Of(GetNode()); }

std::vector<Vector2> Graphic::Outline() const {
    Rect rect = GetNode()->LocalRect();
    return {rect.Min(), {rect.x, rect.YMax()}, rect.Max(), {rect.XMax(), rect.y}};
}

Vector2 Graphic::AdjustedToPixels(Vector2 point) const {
    Ptr<Canvas> canvas = GetCanvas();
    if (!canvas || !canvas->IsPixelPerfect()) return point;
    float scale = canvas->PixelScale();
    return {std::round(point.x * scale) / scale, std::round(point.y * scale) / scale};
}

Rect Graphic::AdjustedRect() const {
    Rect rect = GetNode()->LocalRect();
    Vector2 min = AdjustedToPixels(rect.Min()), max = AdjustedToPixels(rect.Max());
    return {min.x, min.y, max.x - min.x, max.y - min.y};
}

void Graphic::ListFields(Fields& f) { f("color", color)("material", material)("hitTarget", hitTarget); }

// ---- what has changed ----

void Graphic::SetAllDirty() {
    SetLayoutDirty();
    SetMaterialDirty();
    SetVerticesDirty();
}

void Graphic::SetLayoutDirty() { Layout::MarkDirty(GetNode()); }

void Graphic::SetVerticesDirty() {
    OnVerticesDirty.Invoke();
    Queue();
}

void Graphic::SetMaterialDirty() {
    OnMaterialDirty.Invoke();
    Queue();
}

void Graphic::Queue() {
    if (isQueued || !IsOn()) return;
    isQueued = true;
    dirty->push_back(this);
}

void Graphic::OnEnable() { SetAllDirty(); }

void Graphic::OnDisable() {
    vertices = {};
    indices = {};
    drawn = {};
    SetLayoutDirty();
}

void Graphic::OnRectChanged() {
    SetVerticesDirty();
    SetLayoutDirty();
}

void Graphic::OnMoved() { isPlaced = false; }
void Graphic::OnAnimated() { SetAllDirty(); }

// ---- mesh ----

void Graphic::OnPopulateMesh(MeshBuilder& mesh) { mesh.AddQuad(AdjustedRect(), {0, 0, 1, 1}, color); }

void Graphic::RebuildDirty() {
    // What gets dirty on the way waits for the next frame: a graphic that marks itself doesn't hold this one.
    const std::vector<Ref<Graphic>> all = std::exchange(dirty.Get(), {});
    // New letters may move those of earlier texts in the glyph texture. The second round finds them all there, or the
    // third if the texture was full and began anew.
    constexpr int maxRounds = 3;
    for (int round = 0; round < maxRounds; ++round) {
        const uint32_t glyphLayout = Font::GlyphLayout();
        for (const Ref<Graphic>& graphic : all) Guard("drawing a graphic", [&] { graphic->Rebuild(); });
        if (glyphLayout == Font::GlyphLayout()) return;
    }
}

void Graphic::Rebuild() {
    isQueued = false;
    if (!IsOn()) return;
    static MeshBuilder memory;  // used again; one inside another gets its own
    MeshBuilder mesh;
    std::swap(mesh, memory);
    mesh.Clear();
    OnPopulateMesh(mesh);
    for (const Ref<Component>& each : GetNode()->Components())
        if (each->GetUiPart() == static_cast<uint8_t>(UiPart::MeshEffect) && each->IsOn())
            static_cast<MeshEffect*>(each.Raw())->ModifyMesh(mesh);
    CacheMesh(mesh);
    std::swap(mesh, memory);
    texture = MainTexture();
    drawnMaterial = GetMaterial();
    isPlaced = false;
}

namespace {

// By the mesh's vertices: where the cached ones stand, -1 for those that aren't cached yet. The memory is used again.
std::vector<int> cachedIndices;

// A quad's two triangles follow each other, and share its first and third corner.
bool IsHalfOfQuad(const MeshBuilder& mesh, size_t triangle) {
    if (triangle + 5 >= mesh.indices.size()) return false;
    const int* corners = &mesh.indices[triangle];
    return mesh.vertices[corners[3]].position == mesh.vertices[corners[2]].position &&
           mesh.vertices[corners[5]].position == mesh.vertices[corners[0]].position;
}

}  // namespace

void Graphic::CacheMesh(const MeshBuilder& mesh) {
    // Some of the triangles come from files.
    for (int index : mesh.indices)
        if (static_cast<size_t>(index) >= mesh.vertices.size())
            throw std::out_of_range(Format("a triangle of {0} names a vertex that isn't there", GetNode()->Name()));
    cachedIndices.assign(mesh.vertices.size(), -1);
    vertices.clear();
    indices.clear();
    for (size_t i = 0; i + 2 < mesh.indices.size(); i += 3) {
        const int* corners = &mesh.indices[i];
        const UiVertex &a = mesh.vertices[corners[0]], &b = mesh.vertices[corners[1]], &c = mesh.vertices[corners[2]];
        if (a.position == b.position || b.position == c.position || c.position == a.position)
            continue;  // texts have many empty ones
        const bool isOutlined = a.uv[1] != Vector2();
        if (!isOutlined) {
            for (int corner = 0; corner < 3; ++corner) indices.push_back(CachedIndex(corners[corner], mesh));
        } else if (IsHalfOfQuad(mesh, i)) {
            CacheOutlined({&a, &b, &c, &mesh.vertices[corners[4]]});
            i += 3;
        } else {
            CacheOutlined({&a, &b, &c});
        }
    }
}

int Graphic::CachedIndex(int meshIndex, const MeshBuilder& mesh) {
    int& cached = cachedIndices[meshIndex];
    if (cached >= 0) return cached;
    const UiVertex& vertex = mesh.vertices[meshIndex];
    cached = static_cast<int>(vertices.size());
    vertices.push_back({vertex.position, vertex.uv[0], vertex.color});
    return cached;
}

// A letter with room around it: its tangent is the letter's place in the texture, its second texture coordinate the
// width of the line around it, in the texture's measure. The line is the letter itself, shifted to all sides.
void Graphic::CacheOutlined(const std::vector<const UiVertex*>& corners) {
    constexpr Vector2 sides[] = {{-1, -1}, {0, -1}, {1, -1}, {-1, 0}, {1, 0}, {-1, 1}, {0, 1}, {1, 1}, {0, 0}};
    const Vector4& letter = corners[0]->tangent;
    Color line = GetMaterial()->GetColor("_OutlineColor", {0, 0, 0, 1});
    for (Vector2 side : sides) {
        DrawMesh piece;
        for (const UiVertex* corner : corners) {
            Color color = side == Vector2() ? Color(corner->color) : line.WithAlpha(line.a * Color(corner->color).a);
            piece.vertices.push_back({corner->position.XY(), corner->uv[0] + corner->uv[1] * side, color});
        }
        piece.indices = {0, 1, 2};
        if (corners.size() == 4) piece.indices.insert(piece.indices.end(), {2, 3, 0});
        piece.CutToTexture(letter);
        int first = static_cast<int>(vertices.size());
        for (const DrawVertex& vertex : piece.vertices) vertices.push_back({vertex.position, vertex.uv, vertex.color});
        for (int index : piece.indices) indices.push_back(first + index);
    }
}

// ---- place on the screen ----

bool Graphic::MustBePlaced(const Surroundings& around) const {
    return !isPlaced || placedAlpha != around.alpha * drawnAlpha || placedCutNumber != around.CutNumber() ||
           placedMaterialVersion != drawnMaterial->Version();
}

void Graphic::Place(const ScreenView& view, const Surroundings& around) {
    if (drawnMaterial == nullptr) return;  // its mesh has never been filled: that failed, or comes in the next frame
    isPlaced = true;
    placedAlpha = around.alpha * drawnAlpha;
    placedCutNumber = around.CutNumber();
    placedMaterialVersion = drawnMaterial->Version();
    drawn.Clear();
    if (vertices.empty() || placedAlpha <= 0) return;

    const Matrix toPixels = view.toPixels * GetNode()->ToWorld();
    const Vector4 textureScaleOffset = drawnMaterial->GetVector("_MainTex_ST", {1, 1, 0, 0});
    Color tint = drawnMaterial->GetColor("_TintColor");
    const bool isGrey = IsGrey();
    if (isGrey) tint = tint * drawnMaterial->GetColor("_GrayMulColor");
    tint.a *= placedAlpha;
    const bool isTinted = tint != Color();
    const bool isUpright = toPixels.m[0][1] == 0 && toPixels.m[1][0] == 0;
    const bool snaps = SnapsToPixels() && isUpright;
    drawn.vertices.resize(vertices.size());
    for (size_t i = 0; i < vertices.size(); ++i) {
        const Vertex& from = vertices[i];
        DrawVertex& vertex = drawn.vertices[i];
        vertex.position = toPixels.PointDivided(from.position).XY();
        if (snaps) vertex.position = {std::round(vertex.position.x), std::round(vertex.position.y)};
        vertex.uv = {from.uv.x * textureScaleOffset.x + textureScaleOffset.z,
                     1 - (from.uv.y * textureScaleOffset.y + textureScaleOffset.w)};
        const Color32 own = isGrey ? from.color.Grey() : from.color;
        vertex.color = isTinted ? Color32(Color(own) * tint) : own;
    }
    drawn.indices = indices;
    if (texture) drawn.RepeatTexture();
    if (around.clip) drawn.CutTo(around.clip->cut);
    CutToEdges(drawn, *drawnMaterial, view.height);
}

namespace {

// As often as a triangle still has two pixels of the texture, or more, for each pixel of the screen. Letters lie too
// close together in theirs.
int HalvingsFor(const DrawMesh& mesh, const Ptr<Texture>& texture) {
    if (!texture || mesh.IsEmpty() || texture == Font::GlyphTexture()) return 0;
    const DrawVertex &a = mesh.vertices[mesh.indices[0]], &b = mesh.vertices[mesh.indices[1]],
                     &c = mesh.vertices[mesh.indices[2]];
    const auto area = [](Vector2 one, Vector2 other) { return std::abs(one.x * other.y - one.y * other.x); };
    const float place = area(b.position - a.position, c.position - a.position);
    const float shown = area((b.uv - a.uv) * texture->Size(), (c.uv - a.uv) * texture->Size());
    constexpr float rounding = 1.01f;
    constexpr int most = 2;  // windows that grow from nothing need no more
    int halvings = 0;
    for (float each = place * 4 * rounding; halvings < most && each < shown; each *= 4) ++halvings;
    return halvings;
}

}  // namespace

void Graphic::Draw() const {
    if (drawnMaterial == nullptr || IsTextureGone()) return;
    Renderer::Draw(drawn, texture, drawnMaterial->Blend(), {IsGrey(), HalvingsFor(drawn, texture)});
}

bool Graphic::IsGrey() const { return drawnMaterial->GetFloat("_IsGray") > 0; }
