/*
 * Flattens the nodes below a canvas into a list of graphics from back to front, then places and
 * draws them. Refresh walks the tree and must come before Place, which works on its entries. Each
 * entry refers by index to the surroundings that its ancestors gave it, and neighbours share
 * these. Place first has CutClips bring the clips up to date, then places the graphics that need
 * it. AddFilledRows reads the placed meshes to find rows that one picture covers completely.
 */
#include "engine/ui/DrawOrder.h"

#include <algorithm>
#include <cmath>
#include <cstring>

#include "engine/draw/Font.h"
#include "engine/draw/Renderer.h"
#include "engine/ui/Projection.h"

namespace {

// A disabled canvas hides everything below it, also what sorts on its own.
bool IsSwitchedOff(const Node* node) {
    for (; node; node = node->Parent().Raw())
        if (const Canvas* canvas = PartOn<Canvas>(*node); canvas && !canvas->IsEnabled()) return true;
    return false;
}

// Alphas multiply, so a group of 0.5 inside another of 0.5 leaves 0.25. One group that refuses
// hits is enough to refuse them for all below it.
void ApplyGroup(Surroundings& around, const AlphaGroup& group) {
    around.alpha *= group.Alpha();
    around.takesHits = around.takesHits && group.TakesHits();
}

// What a node has of each kind; none: nothing that is on. Found in one walk, as there are many nodes.
struct NodeParts {
    Canvas* canvas = nullptr;  // also one that is off
    AlphaGroup* group = nullptr;
    Graphic* graphic = nullptr;
    Clip* clip = nullptr;

    explicit NodeParts(const Node& node) {
        for (const Ref<Component>& each : node.Components()) Take(*each.Raw());
    }

private:
    void Take(Component& component) {
        const auto kind = static_cast<UiPart>(component.GetUiPart());
        // Stored before the test for being on, because Walk must see a disabled canvas to leave
        // out everything below it.
        if (kind == UiPart::Canvas) canvas = static_cast<Canvas*>(&component);
        if (kind == UiPart::None || !component.IsOn()) return;
        if (kind == UiPart::AlphaGroup) group = static_cast<AlphaGroup*>(&component);
        // The first graphic that is on counts; of groups and clips it is the last.
        if (kind == UiPart::Graphic && !graphic) graphic = static_cast<Graphic*>(&component);
        if (kind == UiPart::Clip) clip = static_cast<Clip*>(&component);
    }
};

}  // namespace

DrawOrder::DrawOrder() : glyphLayout(Font::GlyphLayout()) {}

void DrawOrder::Refresh(Canvas& canvas) {
    if (!isStale) return;
    isStale = false;
    entries.clear();
    // Index 0 is what surrounds the canvas itself. It is there even if the canvas is off, when no
    // entries follow.
    surroundings.assign(1, {});
    if (!canvas.IsOn() || IsSwitchedOff(canvas.GetNode().Raw())) return;
    // Alpha groups reach through canvases that sort on their own; clips don't.
    for (const Node* node = canvas.GetNode()->Parent().Raw(); node; node = node->Parent().Raw())
        if (const AlphaGroup* group = PartOn<AlphaGroup>(*node)) ApplyGroup(surroundings[0], *group);
    // Walk stops at canvases that sort on their own. This one may be such a canvas and must still
    // be entered.
    topCanvas = &canvas;
    Walk(*canvas.GetNode(), 0);
}

uint32_t DrawOrder::AddSurroundings(const Surroundings& inside) {
    surroundings.push_back(inside);
    return static_cast<uint32_t>(surroundings.size() - 1);
}

void DrawOrder::Walk(Node& node, uint32_t aroundIndex) {
    if (!node.IsActive()) return;
    const NodeParts parts(node);
    if (parts.canvas && !parts.canvas->IsEnabled()) return;
    if (parts.canvas && parts.canvas != topCanvas && parts.canvas->SortsOnItsOwn()) return;
    if (parts.group) {
        // A copy, not a reference: AddSurroundings may move the whole vector while it grows.
        Surroundings faded = surroundings[aroundIndex];
        ApplyGroup(faded, *parts.group);
        aroundIndex = AddSurroundings(faded);
    }
    // Comes after the group but before the clip: a node's graphic fades with its own group, yet
    // isn't cut by its own clip. With a group, a graphic and a clip on the top node, the graphic
    // gets index 1 and the children get index 2, whose outerIndex is 1.
    if (parts.graphic) entries.push_back({parts.graphic, aroundIndex, parts.clip && !parts.clip->ShowsGraphic()});
    if (parts.clip) {
        Surroundings cut = surroundings[aroundIndex];
        cut.clip = parts.clip;
        cut.outerIndex = aroundIndex;
        aroundIndex = AddSurroundings(cut);
    }
    node.VisitChildren([&](Node& child) { Walk(child, aroundIndex); });
}

void DrawOrder::CutClips(const Matrix& toPixels) {
    static uint32_t lastNumber = 0;
    const Clip* previousClip = nullptr;
    for (const Surroundings& around : surroundings) {  // outer ones come first
        // A group below a clip copies the clip into its own surroundings, so the same one can come
        // up repeatedly.
        if (!around.clip || around.clip == previousClip) continue;
        previousClip = around.clip;
        Clip& clip = *around.clip;
        Matrix clipToPixels = toPixels * clip.GetNode()->ToWorld();
        std::vector<Vector2> points = clip.Outline();
        for (Vector2& point : points) point = clipToPixels.PointDivided(point).XY();
        ConvexArea cut(std::move(points));
        clip.bounds = BoundsOf(clipToPixels, clip.GetNode()->LocalRect());
        if (const Clip* outer = surroundings[around.outerIndex].clip) {
            // The outer cut already holds those of all clips above it, so one overlap is enough.
            cut = cut.Overlap(outer->cut);
            clip.bounds = clip.bounds.Intersection(outer->bounds);
        }
        // An unchanged cut keeps its number, so CutNumber() tells whether a clip has changed. The
        // first cut gets a number even if it equals the initial one.
        if (cut == clip.cut && clip.cutNumber) continue;
        clip.cut = std::move(cut);
        clip.cutNumber = ++lastNumber;
    }
}

void DrawOrder::Place(const ScreenView& view) {
    // Letters are drawn as finely as the screen shows them, and their pictures may have moved.
    constexpr float visibleChange = 0.1f;
    // Going from 2 to 2.3 pixels for a unit is a change of 0.15 and redraws the letters; going to
    // 2.1 is 0.05 and doesn't.
    bool isRescaled = placedScale > 0 && std::abs(view.pixelScale / placedScale - 1) > visibleChange;
    if (isRescaled || glyphLayout != Font::GlyphLayout()) {
        for (const Entry& entry : entries) entry.graphic->SetVerticesDirty();
        Graphic::RebuildDirty();
    }
    // Small changes leave the old scale in place, so they add up until they pass the limit
    // together.
    if (isRescaled || placedScale == 0) placedScale = view.pixelScale;
    glyphLayout = Font::GlyphLayout();

    // Compares bytes, so 0 and -0 differ, which merely places everything once more.
    bool hasMoved = std::memcmp(&placedBy, &view.toPixels, sizeof placedBy) != 0;
    placedBy = view.toPixels;
    CutClips(view.toPixels);
    for (const Entry& entry : entries) {
        const Surroundings& around = surroundings[entry.surroundingsIndex];
        if (hasMoved || entry.graphic->MustBePlaced(around)) entry.graphic->Place(view, around);
    }
}

void DrawOrder::Draw() const {
    for (const Entry& entry : entries)
        if (!entry.onlyCuts) entry.graphic->Draw();
}

namespace {

// The rectangle that a mesh fills without gaps; an empty one if it has gaps.
Rect FilledBy(const DrawMesh& mesh) {
    // Needs at least one vertex; AddFilledRows skips empty meshes before.
    Vector2 low = mesh.vertices[0].position, high = low;
    for (const DrawVertex& vertex : mesh.vertices) {
        low = LowCorner(low, vertex.position);
        high = HighCorner(high, vertex.position);
    }
    float filled = 0;
    for (size_t i = 0; i + 2 < mesh.indices.size(); i += 3) {
        const Vector2 origin = mesh.vertices[mesh.indices[i]].position,
                      a = mesh.vertices[mesh.indices[i + 1]].position - origin,
                      b = mesh.vertices[mesh.indices[i + 2]].position - origin;
        // Half the cross product is a triangle's area, whichever way round it runs. Two triangles
        // of 2500 fill a box of 100 by 50; a frame with a hole, or a turned rectangle, stays below
        // its box.
        filled += std::abs(a.x * b.y - a.y * b.x) / 2;
    }
    constexpr float rounding = 1e-4f;
    const Vector2 size = high - low;
    return filled >= size.x * size.y * (1 - rounding) ? Rect{low.x, low.y, size.x, size.y} : Rect{};
}

}  // namespace

bool DrawOrder::IsSolid(const Graphic& graphic) {
    const BlendMode blend = graphic.drawnMaterial->Blend();
    // Alpha blending also hides what lies behind once the vertices and the texture are fully
    // opaque, which is tested next.
    const bool hidesAll = blend == BlendMode::None || blend == BlendMode::Alpha;
    return hidesAll && !graphic.IsTextureGone() &&
           std::ranges::all_of(graphic.drawn.vertices, [](const DrawVertex& each) { return each.color.a == 255; }) &&
           (graphic.texture == nullptr || Renderer::IsSolid(*graphic.texture));
}

void DrawOrder::AddFilledRows(float width, std::vector<RowRange>& filled) const {
    constexpr size_t maxCorners = 36;  // of a picture with a border; what has more is no background
    // A pixel belongs to an area that covers its middle: an edge at 10.5 gives 10, one at 10.6
    // gives 11. Rows from 10.6 to 20.4 thus become 11 to 20, with 19 the last one filled.
    const auto firstPixel = [](float edge) { return std::ceil(edge - 0.5f); };  // by its middle
    for (const Entry& entry : entries) {
        const DrawMesh& mesh = entry.graphic->drawn;
        if (entry.onlyCuts || mesh.IsEmpty() || mesh.vertices.size() > maxCorners) continue;
        const Rect area = FilledBy(mesh);
        if (firstPixel(area.x) <= 0 && firstPixel(area.XMax()) >= width && IsSolid(*entry.graphic))
            filled.push_back({firstPixel(area.y), firstPixel(area.YMax())});
    }
}
