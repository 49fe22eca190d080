#include "scene/properties/ColliderProperty.h"

void ColliderProperty::SetCollider(Ptr<Node> newObject, std::optional<Vector3> extents, bool enable, bool isTrigger) {
    object = newObject;
    if (!object) return;
    Ptr<Collider> found = object->Get<BoxCollider>();
    if (!found) found = object->Get<CapsuleCollider>();
    if (found) collider = found;
    if (!collider) return;
    const Vector3 own = found ? found->WorldBounds().extents : Vector3();
    Bound.SetOriginalBound(found ? found->Center : Vector3(), extents.value_or(own));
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
