// Where a node stands in the world, and its rectangle on a canvas.

#include "engine/core/Log.h"
#include "engine/object/Node.h"

// ---- place ----

void Node::MarkMoved() {
    // The rule is that everything below a stale node is stale too, so a stale node has nothing
    // left to mark. Until ToWorld clears the flag, further moves end here and OnMoved isn't called
    // again.
    if (isToWorldStale) return;  // then all below are, too
    isToWorldStale = true;
    if (hooks & ComponentType::Moved)
        for (size_t i = 0; i < components.size(); ++i) {
            Component* component = components[i].Raw();
            if (component->type->hooks & ComponentType::Moved) Guard("a move", [&] { component->OnMoved(); });
        }
    for (const Ref<Node>& child : children) child->MarkMoved();
}

// For a rectangle, x and y are derived at each call from its anchored position and the parent's
// size, so they follow a resized parent. The x and y of `position` are ignored then.
Vector3 Node::LocalPosition() const {
    if (!rect) return position;
    Vector2 corner = rect->position + ParentAnchor();
    return {corner.x, corner.y, position.z};
}

void Node::SetLocalPosition(const Vector3& place) {
    if (rect) rect->position = place.XY() - ParentAnchor();
    position = place;  // of which a rectangle uses only z
    MarkMoved();
}

void Node::SetLocalRotation(const Quaternion& turn) {
    rotation = turn;
    MarkMoved();
}

void Node::SetLocalScale(const Vector3& newScale) {
    scale = newScale;
    MarkMoved();
}

// Computes the matrix when it is first asked for after a move. Asking the parent first also
// refreshes all ancestors, so a fresh node never stands below a stale one, which MarkMoved relies
// on.
const Matrix& Node::ToWorld() const {
    if (isToWorldStale) {
        toWorld = Matrix::Placed(LocalPosition(), rotation, scale);
        if (parent) toWorld = parent->ToWorld() * toWorld;
        isToWorldStale = false;
    }
    return toWorld;
}

Vector3 Node::Position() const { return ToWorld().Column(3); }
void Node::SetPosition(const Vector3& place) { SetLocalPosition(parent ? parent->LocalPoint(place) : place); }
// Multiplied up the tree instead of being read from the matrix, which has scale mixed in.
Quaternion Node::Rotation() const { return parent ? parent->Rotation() * rotation : rotation; }
void Node::SetRotation(const Quaternion& turn) {
    // The parent's inverse goes on the left, so that Rotation(), parent times own, gives `turn`
    // again.
    SetLocalRotation(parent ? parent->Rotation().Inverse() * turn : turn);
}
Vector3 Node::Scale() const { return parent ? parent->Scale() * scale : scale; }

void Node::SetWorldScale(const Vector3& worldScale) {
    const Vector3 above = parent ? parent->Scale() : Vector3::One;
    // A zero scale above can't be divided out, so that axis gets 0 instead of infinity. Otherwise
    // a wanted 6 below a 2 is stored as 3.
    auto quotient = [](float dividend, float divisor) { return divisor == 0 ? 0 : dividend / divisor; };
    SetLocalScale({quotient(worldScale.x, above.x), quotient(worldScale.y, above.y), quotient(worldScale.z, above.z)});
}

void Node::SetForward(const Vector3& direction) {
    if (direction == Vector3::Zero) return;
    SetRotation(Quaternion::LookRotation(direction));
}

void Node::LookAt(const Vector3& point) { SetForward(point - Position()); }

void Node::TurnAbout(const Vector3& ownAxis, float degrees) {
    // Multiplying on the right makes the axis one of the node's own. On the left it would be an
    // axis of the parent.
    SetLocalRotation(rotation * Quaternion::AngleAxis(degrees, ownAxis));
}

// ---- rectangle ----

void Node::MakeRect() {
    if (rect) return;
    rect = std::make_unique<RectData>();
    // Chosen so that LocalPosition gives the same place as before. `rect` has to exist by now,
    // because ParentAnchor reads it.
    rect->position = position.XY() - ParentAnchor();
    MarkMoved();
}

// From the parent's pivot to the point between the anchors that the own pivot picks. In a 200 by
// 100 parent with its pivot at (0.5, 0.5), both anchors at (1, 1) give (100, 50). Call it only on
// a node with a rectangle.
Vector2 Node::ParentAnchor() const {
    if (!parent || !parent->rect) return {};
    Vector2 anchor = rect->anchorMin + (rect->anchorMax - rect->anchorMin) * rect->pivot;
    return (anchor - parent->rect->pivot) * parent->Size();
}

Vector2 Node::Size() const {
    if (!rect) return {};
    if (!parent || !parent->rect || rect->anchorMin == rect->anchorMax) return rect->sizeDelta;
    // The stretched share of the parent plus a fixed difference: anchors 0 to 1 in a width of 200
    // with a delta of -20 give 180.
    return (rect->anchorMax - rect->anchorMin) * parent->Size() + rect->sizeDelta;
}

void Node::SetSize(Vector2 size) {
    if (!rect) return;
    // Only the difference goes into the delta, so the anchors stay: at a parent width of 300,
    // going from 280 to 50 turns a delta of -20 into -250.
    SetSizeDelta(rect->sizeDelta + (size - Size()));
}

Rect Node::LocalRect() const {
    Vector2 size = Size(), pivot = Pivot();
    return {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y};
}

Vector2 Node::AnchorMin() const { return rect ? rect->anchorMin : Vector2(); }
Vector2 Node::AnchorMax() const { return rect ? rect->anchorMax : Vector2(); }
Vector2 Node::Pivot() const { return rect ? rect->pivot : Vector2(); }
Vector2 Node::AnchoredPosition() const { return rect ? rect->position : position.XY(); }
Vector2 Node::SizeDelta() const { return rect ? rect->sizeDelta : Vector2(); }
// These two undo SetOffsets: position 0, delta -20 and pivot 0.5 give 10 and -10.
Vector2 Node::OffsetMin() const { return AnchoredPosition() - SizeDelta() * Pivot(); }
Vector2 Node::OffsetMax() const { return AnchoredPosition() + SizeDelta() * (Vector2{1, 1} - Pivot()); }

void Node::SetAnchors(Vector2 min, Vector2 max) {
    MakeRect();
    rect->anchorMin = min;
    rect->anchorMax = max;
    MarkMoved();
    TellRect();
}

void Node::SetPivot(Vector2 pivot) {
    MakeRect();
    if (rect->pivot == pivot) return;
    rect->pivot = pivot;
    rect->told = {-1, -1};  // the same size, counted from elsewhere
    MarkMoved();
    TellRect();
}

void Node::SetAnchoredPosition(Vector2 place) {
    if (!rect) return SetLocalPosition({place.x, place.y, position.z});
    rect->position = place;
    MarkMoved();
}

void Node::SetSizeDelta(Vector2 delta) {
    MakeRect();
    if (rect->sizeDelta == delta) return;
    rect->sizeDelta = delta;
    MarkMoved();
    TellRect();
}

void Node::SetOffsets(Vector2 min, Vector2 max) {
    MakeRect();
    // Set before SetSizeDelta, whose OnRectChanged hooks would otherwise see the old position.
    rect->position = min + (max - min) * rect->pivot;
    SetSizeDelta(max - min);
    MarkMoved();  // also if the size is the same
}

void Node::FillParent() {
    SetAnchors({0, 0}, {1, 1});
    SetOffsets({}, {});
}

// Tells the new size downwards and stops where it is unchanged, since the sizes below depend on it
// and on their own fields only.
void Node::TellRect() {
    if (!rect) return;
    Vector2 size = Size();
    if (size == rect->told) return;
    // Noted before the hooks run, so a hook that resizes this node again is compared with the size
    // now being told.
    rect->told = size;
    for (size_t i = 0; i < components.size(); ++i) {
        Ref<Component> component = components[i];
        if (component->type->hooks & ComponentType::RectChanged)
            Guard("a change of size", [&] { component->OnRectChanged(); });
    }
    for (size_t i = 0; i < children.size(); ++i) Ref<Node>(children[i])->TellRect();
}

void Node::ListFields(Fields& fields) {
    fields("position", position)("rotation", rotation)("scale", scale);
    // "size" holds the delta, not what Size() returns.
    if (rect)
        fields("anchorMin", rect->anchorMin)("anchorMax", rect->anchorMax)("pivot", rect->pivot)(
            "anchoredPosition", rect->position)("size", rect->sizeDelta);
}
