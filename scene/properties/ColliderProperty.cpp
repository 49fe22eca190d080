/*
 * Picks an object's collider and keeps a box of its size, which follows the collider's node only
 * when `RefreshBound` is called.
 */
#include "scene/properties/ColliderProperty.h"

namespace {

// A box is preferred to a capsule if the node has both.
Ptr<Collider> ColliderOf(const Node& node) {
    if (const Ptr<BoxCollider> box = node.Get<BoxCollider>()) return box;
    return node.Get<CapsuleCollider>();
}

}  // namespace

// This sets the box's centre and half sizes but doesn't move `Bound`, so the caller needs
// `RefreshBound` afterwards. The overload for a `BoxCollider` calls it itself.
void ColliderProperty::SetCollider(Ptr<Node> newObject, std::optional<Vector3> extents, bool enable, bool isTrigger) {
    object = newObject;
    if (!object) return;
    if (const Ptr<Collider> own = ColliderOf(*object)) {
        collider = own;
        Bound.SetOriginalBound(own->Center, extents.value_or(own->WorldBounds().extents));
    } else if (collider) {
        Bound.SetOriginalBound({}, extents.value_or(Vector3()));
    }
    SetColliderTrigger(isTrigger);
    EnableCollider(enable);
}

void ColliderProperty::SetCollider(Ptr<BoxCollider> box) {
    collider = box;
    Bound.SetOriginalBound(box->Center, box->WorldBounds().extents);
    RefreshBound();
}

void ColliderProperty::Clear() {
    object = nullptr;
    collider = nullptr;
}

void ColliderProperty::RefreshBound() {
    if (collider) Bound.UpdateBoundByPosition(collider->GetNode()->Position());
}

void ColliderProperty::EnableCollider(bool on) {
    if (collider) collider->SetEnabled(on);
}

void ColliderProperty::SetColliderTrigger(bool on) {
    if (collider) collider->IsTrigger = on;
}
