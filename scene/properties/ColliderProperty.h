#pragma once
// The collider of a model, and the box round it that moves with the model when its owner says so.

#include <optional>

#include "engine/world/Collider.h"

class BoundProperty {
public:
    // The box's half sizes, and its centre relative to the place that it follows.
    void SetOriginalBound(const Vector3& newCenter, const Vector3& newExtents) {
        center = newCenter;
        extents = newExtents;
    }
    void UpdateBoundByPosition(const Vector3& position) { bound = {position + center, extents}; }
    void SetBound(const Bounds& box) { bound = box; }
    void SetBound(const Vector3& min, const Vector3& max) { bound = Bounds::FromMinMax(min, max); }

    const Bounds& Bound() const { return bound; }
    const Vector3& Extents() const { return extents; }
    float Radius() const { return (extents.x + extents.z) * 0.5f; }

    bool Contains(const Bounds& box) const { return bound.Contains(box.Min()) && bound.Contains(box.Max()); }
    bool Intersects(const Bounds& box) const { return bound.Intersects(box); }
    bool IntersectRay(const Ray& ray, float& distance) const { return ray.Box(bound, distance); }
    Vector3 GetClosestPoint(const Vector3& point) const { return bound.ClosestPoint(point); }

private:
    Vector3 extents, center;
    Bounds bound;
};

class ColliderProperty {
public:
    BoundProperty Bound;

    // Takes the box or capsule of the object. If it has none, the earlier collider stays, with a box of no size
    // unless `extents` is given.
    void SetCollider(Ptr<Node> newObject, std::optional<Vector3> extents = {}, bool enable = false,
                     bool isTrigger = true);
    void SetCollider(Ptr<BoxCollider> box);  // the object stays, as others ask it for its place
    void Clear();
    void RefreshBound();

    Ptr<Node> ColliderObj() const { return object; }
    Ptr<Collider> GetCollider() const { return collider; }
    void EnableCollider(bool on);
    void SetColliderTrigger(bool on);
    Vector3 GetPosition() const { return object ? object->Position() : Vector3(); }  // of the object
    bool TryGetPosition(Vector3& position) const {
        position = GetPosition();
        return bool(object);
    }

private:
    Ref<Node> object;
    Ref<Collider> collider;
};
