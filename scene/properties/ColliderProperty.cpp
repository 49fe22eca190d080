#include "scene/properties/ColliderProperty.h"

void ColliderProperty::SetCollider(Ptr<Node> newObject, std::optional<Vector3> newExtents, bool enable,
                                   bool isTrigger) {
    object = newObject;
    if (!object) return;
    center = extents = {};
    Ptr<Collider> found = object->Get<BoxCollider>();
    if (!found) found = object->Get<CapsuleCollider>();
    if (found) {
        collider = found;
        center = found->Center;
        extents = found->WorldBounds().extents;
    }
    if (!collider) return;
    if (newExtents) extents = *newExtents;
    collider->IsTrigger = isTrigger;
    collider->SetEnabled(enable);
}

void ColliderProperty::SetCollider(Ptr<BoxCollider> box) {
    collider = box;
    center = box->Center;
    extents = box->WorldBounds().extents;
    RefreshBound();
}

void ColliderProperty::Clear() {
    object = nullptr;
    collider = nullptr;
}

void ColliderProperty::EnableCollider(bool on) {
    if (collider) collider->SetEnabled(on);
}

std::optional<Vector3> ColliderProperty::GetPosition() const {
    if (!object) return {};
    return object->Position();
}

void ColliderProperty::RefreshBound() {
    if (collider) bound = {collider->GetNode()->Position() + center, extents};
}
