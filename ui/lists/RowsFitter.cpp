/*
 * Gives the LayoutElement two nodes above the content the height of the rows, capped at the
 * preferred height that it had at first.
 */
#include "ui/lists/RowsFitter.h"

#include <algorithm>

#include "engine/ui/layout/Layout.h"

void RowsFitter::OnRectChanged() {
    const Ptr<Node> content = GetNode();
    if (content->AnchorMin().y != content->AnchorMax().y) return;  // its list has yet to place the rows
    const Ref<LayoutElement> room = content->Parent()->Parent()->Get<LayoutElement>();
    if (!room) return;
    // Read once, before the lines below overwrite it.
    if (mMost <= 0) mMost = room->PreferredSize(1);
    const float rows = content->Size().y, height = rows > 0 ? std::min(rows, mMost) : mMost;
    room->SetMinSize(1, height);
    room->SetPreferredSize(1, height);
}
