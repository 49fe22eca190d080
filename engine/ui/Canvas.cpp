/*
 * Fits root canvases to their screen or camera, sorts canvases for drawing and finds what lies
 * under a screen point. Those that are on stand in one shared list. MarkStale only sets a flag on
 * draw orders; InOrder refreshes them and sorts the canvases from back to front, and both drawing
 * and hit tests start from it. PlaceAll then brings them to a camera's pixels to be drawn, while
 * the hit tests work out the pixels themselves, with the root's matrix.
 */
#include "engine/ui/Canvas.h"

#include <algorithm>

#include "engine/core/Slot.h"
#include "engine/core/Sort.h"
#include "engine/device/Screen.h"
#include "engine/object/Stage.h"
#include "engine/ui/DrawOrder.h"
#include "engine/ui/Projection.h"
#include "engine/ui/layout/Layout.h"
#include "engine/world/Camera.h"

namespace {

constexpr float planeDistance = 10;   // of a canvas from its camera, in world units
Slot<std::vector<Canvas*>> canvases;  // those that are on

// From a node up to its root.
std::vector<Node*> PathUpFrom(Ptr<Node> node) {
    std::vector<Node*> path;
    for (Node* each = node.Raw(); each; each = each->Parent().Raw()) path.push_back(each);
    return path;
}

// A parent stands before its children.
bool IsEarlierInTree(Ptr<Node> a, Ptr<Node> b) {
    const std::vector<Node*> pathA = PathUpFrom(a), pathB = PathUpFrom(b);
    // Read from the root down, the first pair that differs is where the two paths part.
    const auto [forkA, forkB] = std::mismatch(pathA.rbegin(), pathA.rend(), pathB.rbegin(), pathB.rend());
    // One node lies above the other, or both are the same; then the sizes are equal and the answer
    // is false, as std::sort needs.
    if (forkA == pathA.rend() || forkB == pathB.rend()) return pathA.size() < pathB.size();
    if (forkA != pathA.rbegin()) return (*forkA)->SiblingIndex() < (*forkB)->SiblingIndex();
    const std::vector<Ref<Node>> roots = Stage::Roots();
    return std::find(roots.begin(), roots.end(), *forkA) < std::find(roots.begin(), roots.end(), *forkB);
}

// A node that is there already, but for rounding, isn't moved: that would draw everything on it anew.
void MoveTo(Ptr<Node> node, const Vector3& position, const Quaternion& rotation, float scale) {
    // Floats get coarser away from the origin, so the allowance grows: at a length of 999 it is
    // 0.01.
    constexpr float precision = 1e-5f;
    if (Distance(node->Position(), position) > precision * (1 + position.Length())) node->SetPosition(position);
    Quaternion current = node->Rotation();
    float difference = std::abs(current.x - rotation.x) + std::abs(current.y - rotation.y) +
                       std::abs(current.z - rotation.z) + std::abs(current.w - rotation.w);
    if (difference > precision) node->SetRotation(rotation);
    if (node->LocalScale() != Vector3::One * scale) node->SetLocalScale(Vector3::One * scale);
}

// Sweeps the sorted ranges from row 0 and stops growing at a gap. With a height of 100, 0 to 40
// and 30 to 100 fill it; 0 to 40 and 50 to 100 stay at 40. The caller's list is left sorted.
bool AreAllRows(std::vector<DrawOrder::RowRange>& ranges, float height) {
    SortByKey(ranges, [](const DrawOrder::RowRange& rows) { return rows.from; });
    float filledTo = 0;
    for (const DrawOrder::RowRange& rows : ranges)
        if (rows.from <= filledTo) filledTo = std::max(filledTo, rows.to);
    return filledTo >= height;
}

// The last one that, with those above it, leaves nothing to be seen of those below.
std::optional<size_t> FullPageIn(const std::vector<const DrawOrder*>& orders, Vector2 size) {
    // Rows add up from the front canvas backwards. If the front one fills rows 0 to 300 of 1000
    // and the one behind it 300 to 1000, the index of the one behind comes back.
    std::vector<DrawOrder::RowRange> filled;
    for (size_t i = orders.size(); i-- > 0;) {
        const size_t before = filled.size();
        orders[i]->AddFilledRows(size.x, filled);
        if (filled.size() > before && AreAllRows(filled, size.y)) return i;
    }
    return {};
}

}  // namespace

// Defined here, like the destructor, because the header only declares DrawOrder, and unique_ptr
// needs the whole type to delete it.
Canvas::Canvas() : order(std::make_unique<DrawOrder>()) {}
Canvas::~Canvas() = default;

// ---- settings ----

Ptr<Canvas> Canvas::Of(Ptr<Node> node) {
    for (; node != nullptr; node = node->Parent())
        if (Canvas* canvas = PartOn<Canvas>(*node)) return canvas;
    return nullptr;
}

Ptr<Canvas> Canvas::Root() {
    Canvas* root = this;
    for (Ptr<Node> node = GetNode(); node != nullptr; node = node->Parent())
        if (Canvas* canvas = PartOn<Canvas>(*node)) root = canvas;
    return root;
}

Ptr<Camera> Canvas::GetCamera() { return Root()->camera; }

void Canvas::SetCamera(Ptr<Camera> newCamera) {
    camera = newCamera;
    Fit();
}

void Canvas::SetMode(CanvasMode newMode) {
    mode = newMode;
    Fit();
}

void Canvas::SetUnits(Vector2 newUnits) {
    units = newUnits;
    Fit();
}

// A canvas that doesn't sort on its own gives the number of the nearest one above that does, or of
// the root: under a root with 5 it gives 5, whatever its own number.
int Canvas::SortNumber() {
    for (Ptr<Node> node = GetNode(); node != nullptr; node = node->Parent())
        if (Canvas* canvas = PartOn<Canvas>(*node); canvas && (canvas->ownSort || canvas->Root().Raw() == canvas))
            return canvas->sortNumber;
    return sortNumber;
}

void Canvas::SetSortNumber(int number) {
    sortNumber = number;
    // If it sorts on its own already, this marks nothing; the new number still counts, as InOrder
    // reads it on each call.
    SetSortsOnItsOwn(true);
}

void Canvas::SetSortsOnItsOwn(bool own) {
    if (ownSort == own) return;
    ownSort = own;
    MarkStale(GetNode());
}

void Canvas::ListFields(Fields& f) {
    f("camera", camera)("mode", mode)("units", units)("sortNumber", sortNumber)("sortsOnItsOwn", ownSort);
    f("pixelPerfect", pixelPerfect);
}

// ---- life ----

void Canvas::OnWake() { GetNode()->MakeRect(); }

void Canvas::OnEnable() {
    // Entered first, as MarkStale reaches only canvases in this list.
    canvases->push_back(this);
    MarkStale(GetNode());
    Fit();
}

void Canvas::OnDisable() {
    if (!canvases.IsFilled()) return;  // the engine stops
    std::erase(*canvases, this);
    MarkStale(GetNode());
}

void Canvas::OnBelowChanged() { order->isStale = true; }
void Canvas::OnAnimated() { MarkStale(GetNode()); }

void Canvas::MarkStale(Ptr<Node> node) {
    if (!node) return;
    // Canvases above may hold the node's graphics, and those below it lie under its alpha groups
    // and masks, so both directions count.
    for (Canvas* canvas : *canvases)
        if (canvas->GetNode()->IsUnder(node) || node->IsUnder(canvas->GetNode())) canvas->order->isStale = true;
}

// ---- place ----

void Canvas::UpdateAll() {
    // Goes through a copy, so the list may change while nodes are moved and resized. Layout needs
    // the fitted sizes, and the graphics come last, on the sizes that layout leaves.
    for (Canvas* canvas : std::vector(*canvases)) canvas->Fit();
    Layout::RebuildDirty();
    Graphic::RebuildDirty();
}

void Canvas::Fit() {
    // Inner canvases, and those in the world with a camera, keep their size; without a camera,
    // InWorld is fitted to the screen like the other modes.
    if (!IsOn() || Root().Raw() != this || (camera && mode == CanvasMode::InWorld)) return;
    Ptr<Node> node = GetNode();
    float aspect = camera ? camera->Aspect() : Screen::Aspect();
    // With 640 by 0 units and an aspect of 0.5, the height is 640 / 0.5 = 1280.
    Vector2 size{units.x > 0 ? units.x : units.y * aspect, units.y > 0 ? units.y : units.x / aspect};
    node->SetSize(size);
    if (!camera)
        MoveTo(node, {Screen::Width() / 2.0f, Screen::Height() / 2.0f}, {}, Screen::Height() / size.y);
    else if (mode == CanvasMode::FollowsCamera)
        FollowCamera(size.y);
    else
        LeadCamera(size.y);
}

void Canvas::FollowCamera(float height) {
    Ptr<Node> node = GetNode(), eye = camera->GetNode();
    const Vector3 bottom = camera->ViewportToWorld({0.5f, 0, planeDistance}),
                  top = camera->ViewportToWorld({0.5f, 1, planeDistance});
    // Measured in the camera's own view, so it suits perspective and orthographic cameras: 12.8
    // world units for a height of 1280 give 0.01.
    const float scale = Distance(bottom, top) / height;
    MoveTo(node, eye->Position() + eye->Forward() * planeDistance, eye->Rotation(), scale);
}

void Canvas::LeadCamera(float height) {
    Ptr<Node> node = GetNode(), eye = camera->GetNode();
    // Only the scale can change here; the camera comes to the canvas. For a height of 1280 its
    // Size is 1280 / 2 / 100 = 6.4, half the height in world units.
    MoveTo(node, node->Position(), node->Rotation(), 1 / UnitsInWorldUnit);
    camera->Orthographic = true;
    camera->Size = height / 2 / UnitsInWorldUnit;
    MoveTo(eye, node->Position() - node->Forward() * planeDistance, node->Rotation(), eye->LocalScale().x);
}

float Canvas::PixelScale() {
    Ptr<Canvas> root = Root();
    Ptr<Node> node = root->GetNode();
    float height = node->Size().y;
    // Without a camera, Fit has set the scale to pixels for a unit. With one, the projected height
    // is divided by the units: 2560 pixels over 1280 units give 2.
    if (!root->camera) return node->LocalScale().y;
    Vector3 bottom = root->camera->WorldToScreen(node->WorldPoint({0, 0, 0}));
    Vector3 top = root->camera->WorldToScreen(node->WorldPoint({0, height, 0}));
    return height > 0 ? Distance(bottom.XY(), top.XY()) / height : 1;
}

Matrix Canvas::WorldToPixels() {
    // Reads this canvas's own camera, so callers ask the root, here and in FromTop.
    Ptr<Camera> seenBy = ViewCamera();
    Vector2 size = seenBy ? seenBy->PixelSize() : Screen::Size();
    // World units are pixels here, and only y is turned round: on a screen 2560 high, 100 from the
    // bottom becomes 2460 from the top.
    if (!seenBy) return {{{1, 0, 0, 0}, {0, -1, 0, size.y}, {0, 0, 1, 0}, {0, 0, 0, 1}}};
    Vector2 half = size / 2;
    // Brings -1 to 1 onto 0 to the full size, with y = 1 at row 0. The offsets stand in the w
    // column, so they hold after the perspective division, too.
    Matrix toPixels{{{half.x, 0, 0, half.x}, {0, -half.y, 0, half.y}, {0, 0, 1, 0}, {0, 0, 0, 1}}};
    return toPixels * seenBy->Projection() * seenBy->WorldToCamera();
}

Vector2 Canvas::FromTop(Vector2 screenPoint) {
    Ptr<Camera> seenBy = ViewCamera();
    return {screenPoint.x, (seenBy ? seenBy->PixelSize().y : Screen::Size().y) - screenPoint.y};
}

// None once it is destroyed, too.
Ptr<Camera> Canvas::ViewCamera() { return camera ? Ptr<Camera>(camera) : nullptr; }

// ---- order ----

std::vector<Canvas*> Canvas::InOrder() {
    struct Entry {
        Canvas* canvas;
        float depth;
        int sortNumber;
    };
    std::vector<Entry> entries;
    for (Canvas* canvas : *canvases) {
        Ptr<Canvas> root = canvas->Root();
        if (root.Raw() != canvas && !canvas->ownSort) continue;
        // Infinity puts canvases without a camera last, over those that cameras show.
        float depth = root->camera ? root->camera->Depth : std::numeric_limits<float>::infinity();
        entries.push_back({canvas, depth, canvas->sortNumber});
    }
    std::sort(entries.begin(), entries.end(), [](const Entry& a, const Entry& b) {
        if (a.depth != b.depth) return a.depth < b.depth;
        if (a.sortNumber != b.sortNumber) return a.sortNumber < b.sortNumber;
        return IsEarlierInTree(a.canvas->GetNode(), b.canvas->GetNode());
    });
    std::vector<Canvas*> sorted;
    for (const Entry& entry : entries) {
        // Callers read the entries and surroundings directly, so each order is refreshed before it
        // is handed out.
        entry.canvas->order->Refresh(*entry.canvas);
        sorted.push_back(entry.canvas);
    }
    return sorted;
}

// ---- what a finger hits ----

bool Canvas::LocalPoint(Ptr<Node> node, Vector2 screenPoint, Vector2& point) {
    Ptr<Canvas> canvas = node != nullptr ? Of(node) : nullptr;
    if (canvas == nullptr) return false;
    Ptr<Canvas> root = canvas->Root();
    return PointOnPlane(root->WorldToPixels() * node->ToWorld(), root->FromTop(screenPoint), point);
}

std::vector<Canvas*> Canvas::InReach() {
    std::vector<Canvas*> sorted = InOrder();
    std::erase_if(sorted, [](Canvas* canvas) {
        Ptr<Camera> seenBy = canvas->Root()->ViewCamera();
        return seenBy && (!seenBy->IsOn() || seenBy->Target || !seenBy->Shows(canvas->GetNode()->Layer()));
    });
    return sorted;
}

std::vector<Canvas::HitPlace> Canvas::HitPlaces() {
    std::vector<HitPlace> places;
    for (Canvas* canvas : InReach()) canvas->AddHitPlaces(places);
    return places;
}

void Canvas::AddHitPlaces(std::vector<HitPlace>& places) {
    const Rect screen{0, 0, Screen::Size().x, Screen::Size().y};
    Ptr<Canvas> root = Root();
    const Matrix toPixels = root->WorldToPixels();
    const float top = root->FromTop({}).y;
    // Goes first: the clips' bounds below are read in these pixels.
    order->CutClips(toPixels);
    for (const DrawOrder::Entry& entry : order->entries) {
        const Surroundings& around = order->surroundings[entry.surroundingsIndex];
        if (!entry.graphic->IsHitTarget() || !around.takesHits) continue;
        Node* node = entry.graphic->GetNode().Raw();
        Rect area = BoundsOf(toPixels * node->ToWorld(), node->LocalRect());
        if (around.clip) area = area.Intersection(around.clip->bounds);
        // Back to counting from the bottom: with a height of 2560, rows 100 to 300 from the top
        // start at 2260.
        area.y = top - area.YMax();
        // What a clip hides counts, too: a row that was scrolled away is still there.
        if (around.clip || (area.width > 0 && area.Overlaps(screen))) places.push_back({node, area});
    }
}

std::vector<Ref<Graphic>> Canvas::GraphicsAt(Vector2 screenPoint) {
    std::vector<Ref<Graphic>> hits;
    const std::vector<Canvas*> sorted = InReach();
    for (auto canvas = sorted.rbegin(); canvas != sorted.rend(); ++canvas) (*canvas)->AddGraphicsAt(screenPoint, hits);
    return hits;
}

void Canvas::AddGraphicsAt(Vector2 screenPoint, std::vector<Ref<Graphic>>& hits) {
    Ptr<Canvas> root = Root();
    Ptr<Camera> seenBy = root->ViewCamera();
    const Matrix toPixels = root->WorldToPixels();
    const Vector2 pixel = root->FromTop(screenPoint);
    order->CutClips(toPixels);
    // Entries run from back to front, so this goes backwards to put the front hit first.
    for (size_t i = order->entries.size(); i-- > 0;) {
        Graphic* graphic = order->entries[i].graphic;
        const Surroundings& around = order->surroundings[order->entries[i].surroundingsIndex];
        if (!graphic->IsHitTarget() || !around.takesHits) continue;
        Ptr<Node> node = graphic->GetNode();
        Vector2 point;
        // Three measures meet here: the rectangle is tested in the node's own points, the clip in
        // pixels from the top, and IsHitAt takes the screen point as it came.
        if (!PointOnPlane(toPixels * node->ToWorld(), pixel, point) || !node->LocalRect().Contains(point)) continue;
        if (around.clip && !around.clip->cut.Contains(pixel)) continue;
        if (graphic->IsHitAt(screenPoint, seenBy)) hits.push_back(graphic);
    }
}

// ---- drawing ----

std::vector<Canvas*> Canvas::PlaceAll(Ptr<Camera> seenBy) {
    std::vector<Canvas*> visible;
    for (Canvas* canvas : InOrder()) {
        Ptr<Canvas> root = canvas->Root();
        // Without seenBy, only canvases without a camera match. The camera is the root's, but the
        // layer is the canvas's own.
        if (root->ViewCamera() != seenBy || (seenBy && !seenBy->Shows(canvas->GetNode()->Layer()))) continue;
        canvas->order->Place({root->WorldToPixels(), root->FromTop({}).y, root->PixelScale()});
        visible.push_back(canvas);
    }
    return visible;
}

void Canvas::Draw(Ptr<Camera> seenBy) {
    std::vector<const DrawOrder*> orders;
    for (const Canvas* canvas : PlaceAll(seenBy))
        if (!canvas->IsBackdrop()) orders.push_back(canvas->order.get());
    // Nobody sees those that lie below a full page.
    const size_t first = FullPageIn(orders, seenBy ? seenBy->PixelSize() : Screen::Size()).value_or(0);
    for (size_t i = first; i < orders.size(); ++i) orders[i]->Draw();
}

void Canvas::DrawBackdrops(Ptr<Camera> seenBy) {
    if (std::none_of(canvases->begin(), canvases->end(), [](const Canvas* each) { return each->IsBackdrop(); })) return;
    for (Canvas* canvas : PlaceAll(seenBy))
        if (canvas->IsBackdrop()) canvas->order->Draw();
}

bool Canvas::FillsScreen(Ptr<Camera> seenBy) {
    std::vector<const DrawOrder*> orders;
    // Backdrops count here, unlike in Draw. The canvases are also left placed for this camera.
    for (const Canvas* canvas : PlaceAll(seenBy)) orders.push_back(canvas->order.get());
    return FullPageIn(orders, Screen::Size()).has_value();
}

// ---- alpha groups ----

void AlphaGroup::SetAlpha(float newAlpha) {
    if (alpha == newAlpha) return;
    alpha = newAlpha;
    Canvas::MarkStale(GetNode());
}

void AlphaGroup::SetTakesHits(bool takes) {
    if (takesHits == takes) return;
    takesHits = takes;
    Canvas::MarkStale(GetNode());
}

void AlphaGroup::OnAnimated() { Canvas::MarkStale(GetNode()); }

bool AlphaGroup::IsInteractable(Ptr<Node> node) {
    // One group that isn't interactable, on the node or above it, is enough; a null node gives
    // true.
    for (; node != nullptr; node = node->Parent())
        if (AlphaGroup* group = PartOn<AlphaGroup>(*node); group && !group->interactable) return false;
    return true;
}

void AlphaGroup::ListFields(Fields& f) { f("alpha", alpha)("interactable", interactable)("takesHits", takesHits); }
