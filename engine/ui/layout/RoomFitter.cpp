#include "engine/ui/layout/RoomFitter.h"

#include <algorithm>

namespace {

bool StandsInPage(const Node& node) {
    for (Ptr<Node> above = node.Parent(); above; above = above->Parent())
        if (above->Get<PageFitter>()) return true;
    return false;
}

}  // namespace

void PageFitter::PlaceChildren(int axis) {
    const Ptr<Node> node = GetNode(), parent = node->Parent();
    // The pass for the width sets both sides.
    if (axis == 1 || !parent || !parent->HasRect() || StandsInPage(*node)) return;
    const Vector2 room = parent->Size();
    const float scale = room.y > 0 && room.y < Height ? room.y / Height : 1;
    if (scale == 1 && !isSmaller) return;
    isSmaller = scale < 1;
    node->FillParent();
    node->SetSize(room / scale);
    node->SetLocalScale({scale, scale, 1});
}

void PageFitter::ListFields(Fields& f) { f("height", Height); }

// The layout above has just given the node its size along this axis. How far it can grow is known with the height, but
// its contents need their width before.
void WidthFitter::PlaceChildren(int axis) {
    const Ptr<Node> node = GetNode();
    const Vector2 size = node->Size();
    if (axis == 0) {
        room = size.x;
        if (room > Width) node->SetWidth(Width);
        return;
    }
    float scale = std::max(room / Width, 1.0f);
    if (Height > 0) scale = std::clamp(size.y / Height, 1.0f, scale);
    node->SetLocalScale({scale, scale, 1});
    if (scale > 1) node->SetHeight(size.y / scale);
}

void WidthFitter::ListFields(Fields& f) { f("width", Width)("height", Height); }

void RoomFitter::PlaceChildren(int axis) {
    if (axis == 0) return;
    const float room = GetNode()->Size().y, needed = Layout::MinSize(GetNode(), 1);
    const float scale = room > 0 && needed > room ? room / needed : 1;
    // Also those that are hidden now: they may come back while there is room.
    for (const Ref<Node>& child : std::exchange(shrunk, {})) child->SetLocalScale(Vector3::One);
    if (scale == 1) return;
    shrunk = Children();
    for (const Ref<Node>& child : shrunk) {  // the column has hung them from its top
        const Vector2 place = child->AnchoredPosition();
        child->SetLocalScale({scale, scale, 1});
        child->SetAnchoredPosition({place.x, place.y * scale});
    }
}
