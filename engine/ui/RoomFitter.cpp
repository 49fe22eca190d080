/*
 * Shrinks the children evenly when they need more height than the node has.
 */
#include "engine/ui/RoomFitter.h"

void RoomFitter::PlaceChildren(int axis) {
    if (axis == 0) return;
    const float room = GetNode()->Size().y, needed = Layout::MinSize(GetNode(), 1);
    const float scale = room > 0 && needed > room ? room / needed : 1;
    // Needing 800 in a room of 600 gives 0.75. Once they fit again, one more pass sets the scale
    // back to 1.
    if (scale == 1 && !isSmaller) return;
    isSmaller = scale < 1;
    for (const Ref<Node>& child : Children()) {  // the column has hung them from its top
        const Vector2 place = child->AnchoredPosition();
        child->SetLocalScale({scale, scale, 1});
        child->SetAnchoredPosition({place.x, place.y * scale});
    }
}
