#pragma once
// The collider of a model, and the box round it that moves with the model when its owner says so.

#include <optional>

#include "engine/world/Collider.h"

class ColliderProperty {
public:
    // The box or capsule of an object; one that has none leaves the collider of before.
    void SetCollider(Ptr<Node> object, std::optional<Vector3> extents = {}, bool enable = false, bool isTrigger = true);
    void SetCollider(Ptr<BoxCollider> box);
    void Clear();

    Ptr<Node> ColliderObj() const { return object; }
    Ptr<Collider> GetCollider() const { return collider; }
    void EnableCollider(bool on);
    std::optional<Vector3> GetPosition() const;  // of the object

    const Bounds& Bound() const { return bound; }
    const Vector3& Extents() const { return extents; }
    float Radius() const { return (extents.x + extents.z) * 0.5f; }
    void RefreshBound();

private:
    Ref<Node> object;
    Ref<Collider> collider;
    Bounds bound;
    Vector3 center, extents;  // the centre is seen from the collider's node
};
