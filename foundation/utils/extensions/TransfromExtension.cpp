/*
 * Resets transforms and fits rectangles, either by changing their size or by scaling them. The
 * node must exist: these functions use it without a check.
 */
#include "foundation/utils/extensions/TransfromExtension.h"

#include "engine/ui/layout/Layout.h"

namespace TransfromExtension {

void Reset(Ptr<Node> node) {
    node->SetLocalPosition({});
    node->SetLocalRotation({});
    node->SetLocalScale(Vector3::One);
}

float PreferredWidth(Ptr<Node> node, float widthPadding) {
    // Axis 0 is the width, axis 1 the height.
    const float width = Layout::PreferredSize(node, 0) + widthPadding;
    node->SetWidth(width);
    return width;
}

float PreferredHeight(Ptr<Node> node, float heightPadding) {
    const float height = Layout::PreferredSize(node, 1) + heightPadding;
    node->SetHeight(height);
    return height;
}

void PreferredSize(Ptr<Node> node, float widthPadding, float heightPadding) {
    // Width first, so the height is asked for when the new width is already set.
    PreferredWidth(node, widthPadding);
    PreferredHeight(node, heightPadding);
}

void SetAnchorsAround(Ptr<Node> node) { node->FillParent(); }
void SetScale(Ptr<Node> node, float width, float height) { node->SetLocalScale({width, height, 0}); }
void SetScale(Ptr<Node> node, float value) { SetScale(node, value, value); }

void SetScaleByParent(Ptr<Node> node) {
    Ptr<Node> parent = node->Parent();
    if (!node->HasRect() || !parent || !parent->HasRect()) return;
    const Vector2 room = parent->Size(), size = node->Size();
    // The smaller ratio wins, so neither side sticks out: 50 by 50 in 200 by 100 gives 2.
    SetScale(node, std::min(room.x / size.x, room.y / size.y));
}

// Changes the size, not the scale: 50 by 100 at height 20 becomes 10 by 20.
void SetScaleByHeight(Ptr<Node> node, float height) { node->SetSize(node->Size() * (height / node->Size().y)); }
void SetScaleByWidth(Ptr<Node> node, float width) { node->SetSize(node->Size() * (width / node->Size().x)); }
void SetSize(Ptr<Node> node, Vector2 size) { node->SetSize(size); }

}  // namespace TransfromExtension
