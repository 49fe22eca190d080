#include "engine/ui/DrawOrder.h"

#include <algorithm>
#include <cmath>
#include <cstring>

#include "engine/draw/Font.h"
#include "engine/draw/Renderer.h"

namespace {

// A disabled canvas hides everything below it, also what sorts on its own.
bool IsSwitchedOff(const Node* node) {
    for (; node; node = node->Parent().Raw())
        if (const Canvas* canvas = PartOn<Canvas>(*node); canvas && !canvas->IsEnabled()) return true;
    return false;
}

void Join(Surroundings& around, const AlphaGroup& group) {
    around.alpha *= group.Alpha();
    around.takesHits = around.takesHits && group.TakesHits();
}

}  // namespace

DrawOrder::DrawOrder() : glyphLayout(Font::GlyphLayout()) {}

void DrawOrder::Refresh(Canvas& canvas) {
    if (!stale) return;
    stale = false;
    entries.clear();
    surroundings.assign(1, {});
    if (!canvas.IsOn() || IsSwitchedOff(canvas.GetNode().Raw())) return;
    // Alpha groups reach through canvases that sort on their own; clips don't.
    for (const Node* node = canvas.GetNode()->Parent().Raw(); node; node = node->Parent().Raw())
        if (const AlphaGroup* group = PartOn<AlphaGroup>(*node)) Join(surroundings[0], *group);
    top = &canvas;
    Walk(*canvas.GetNode(), 0);
}

void DrawOrder::Walk(Node& node, uint32_t around) {
    if (!node.IsActive()) return;
    Graphic* graphic = nullptr;
    Clip* clip = nullptr;
    for (const Ref<Component>& each : node.Components()) {
        Component* component = each.Raw();
        switch (static_cast<UiPart>(component->GetUiPart())) {
            case UiPart::None:
            case UiPart::Layout:
            case UiPart::MeshEffect: break;
            case UiPart::Canvas:
                if (!component->IsEnabled()) return;
                if (component != top && static_cast<Canvas*>(component)->SortsOnItsOwn()) return;
                break;
            case UiPart::Graphic:
                if (component->IsOn() && !graphic) graphic = static_cast<Graphic*>(component);
                break;
            case UiPart::Clip:
                if (component->IsOn()) clip = static_cast<Clip*>(component);
                break;
            case UiPart::AlphaGroup:
                if (!component->IsOn()) break;
                surroundings.push_back(surroundings[around]);
                around = static_cast<uint32_t>(surroundings.size() - 1);
                Join(surroundings[around], *static_cast<AlphaGroup*>(component));
                break;
        }
    }
    if (graphic) entries.push_back({graphic, around, clip && !clip->ShowsGraphic()});
    if (clip) {
        Surroundings inside = surroundings[around];
        inside.clip = clip;
        inside.outer = around;
        surroundings.push_back(inside);
        around = static_cast<uint32_t>(surroundings.size() - 1);
    }
    node.VisitChildren([&](Node& child) { Walk(child, around); });
}

void DrawOrder::CutClips(const Matrix& toPixels) {
    static uint32_t lastNumber = 0;
    const Clip* last = nullptr;
    for (const Surroundings& around : surroundings) {  // outer ones come first
        if (!around.clip || around.clip == last) continue;
        last = around.clip;
        Clip& clip = *around.clip;
        Matrix to = toPixels * clip.GetNode()->ToWorld();
        std::vector<Vector2> points = clip.Outline();
        for (Vector2& point : points) point = to.PointDivided(point).XY();
        ConvexArea cut(std::move(points));
        clip.bounds = BoundsOf(to, clip.GetNode()->LocalRect());
        if (const Clip* outer = surroundings[around.outer].clip) {
            cut = cut.Overlap(outer->cut);
            clip.bounds = clip.bounds.Intersection(outer->bounds);
        }
        if (cut == clip.cut && clip.cutNumber) continue;
        clip.cut = std::move(cut);
        clip.cutNumber = ++lastNumber;
    }
}

void DrawOrder::Place(const ScreenView& view) {
    // Letters are drawn as finely as the screen shows them, and their pictures may have moved.
    constexpr float coarser = 0.1f;
    bool isRescaled = placedScale > 0 && std::abs(view.pixelScale / placedScale - 1) > coarser;
    if (isRescaled || glyphLayout != Font::GlyphLayout()) {
        for (const Entry& entry : entries) entry.graphic->SetVerticesDirty();
        Graphic::RebuildDirty();
    }
    if (isRescaled || placedScale == 0) placedScale = view.pixelScale;
    glyphLayout = Font::GlyphLayout();

    bool all = std::memcmp(&placedBy, &view.toPixels, sizeof placedBy) != 0;
    placedBy = view.toPixels;
    CutClips(view.toPixels);
    for (const Entry& entry : entries) {
        const Surroundings& around = surroundings[entry.surroundings];
        if (all || entry.graphic->MustBePlaced(around)) entry.graphic->Place(view, around);
    }
}

void DrawOrder::Draw() const {
    for (const Entry& entry : entries)
        if (!entry.isHidden) entry.graphic->Draw();
}

namespace {

// The rectangle that a mesh fills without gaps; an empty one if it has gaps.
Rect FilledBy(const DrawMesh& mesh) {
    Vector2 low = mesh.vertices[0].position, high = low;
    for (const DrawVertex& vertex : mesh.vertices) {
        low = LowCorner(low, vertex.position);
        high = HighCorner(high, vertex.position);
    }
    float filled = 0;
    for (size_t i = 0; i + 2 < mesh.indices.size(); i += 3) {
        const Vector2 from = mesh.vertices[mesh.indices[i]].position,
                      a = mesh.vertices[mesh.indices[i + 1]].position - from,
                      b = mesh.vertices[mesh.indices[i + 2]].position - from;
        filled += std::abs(a.x * b.y - a.y * b.x) / 2;
    }
    constexpr float rounding = 1e-4f;
    const Vector2 size = high - low;
    return filled >= size.x * size.y * (1 - rounding) ? Rect{low.x, low.y, size.x, size.y} : Rect{};
}

}  // namespace

bool DrawOrder::IsSolid(const Graphic& graphic) {
    const BlendMode blend = graphic.look->Blend();
    const bool hidesAll = blend == BlendMode::None || blend == BlendMode::Alpha,
               textureIsGone = graphic.texture != nullptr && !graphic.texture;
    return hidesAll && !textureIsGone &&
           std::ranges::all_of(graphic.drawn.vertices, [](const DrawVertex& each) { return each.color.a == 255; }) &&
           (graphic.texture == nullptr || Renderer::IsSolid(*graphic.texture));
}

void DrawOrder::AddFilledRows(float width, std::vector<Rows>& filled) const {
    constexpr size_t mostCorners = 36;  // of a picture with a border; what has more is no background
    const auto firstPixel = [](float edge) { return std::ceil(edge - 0.5f); };  // by its middle
    for (const Entry& entry : entries) {
        const DrawMesh& mesh = entry.graphic->drawn;
        if (entry.isHidden || mesh.IsEmpty() || mesh.vertices.size() > mostCorners) continue;
        const Rect area = FilledBy(mesh);
        if (firstPixel(area.x) <= 0 && firstPixel(area.XMax()) >= width && IsSolid(*entry.graphic))
            filled.push_back({firstPixel(area.y), firstPixel(area.YMax())});
    }
}

bool PointOnPlane(const Matrix& to, Vector2 pixel, Vector2& point) {
    // Two lines of the plane meet in the point: its x seen as the pixel's x, its y as the pixel's y.
    const auto& m = to.m;
    double a = m[0][0] - pixel.x * m[3][0], b = m[0][1] - pixel.x * m[3][1], c = pixel.x * m[3][3] - m[0][3];
    double d = m[1][0] - pixel.y * m[3][0], e = m[1][1] - pixel.y * m[3][1], f = pixel.y * m[3][3] - m[1][3];
    double size = a * e - b * d;
    if (std::abs(size) < 1e-12) return false;
    point = {static_cast<float>((c * e - b * f) / size), static_cast<float>((a * f - c * d) / size)};
    return m[3][0] * point.x + m[3][1] * point.y + m[3][3] > 0;
}

Rect BoundsOf(const Matrix& to, const Rect& rect) {
    const auto& m = to.m;
    Vector2 least{INFINITY, INFINITY}, most{-INFINITY, -INFINITY};
    for (const float x : {rect.x, rect.XMax()})
        for (const float y : {rect.y, rect.YMax()}) {
            const float depth = m[3][0] * x + m[3][1] * y + m[3][3];
            if (depth <= 0) return {};  // behind the camera
            const float right = (m[0][0] * x + m[0][1] * y + m[0][3]) / depth,
                        down = (m[1][0] * x + m[1][1] * y + m[1][3]) / depth;
            least = LowCorner(least, {right, down});
            most = HighCorner(most, {right, down});
        }
    return {least.x, least.y, most.x - least.x, most.y - least.y};
}
