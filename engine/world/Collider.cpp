#include "engine/world/Collider.h"

#include "engine/core/Slot.h"
#include "engine/core/Sort.h"

namespace {

Slot<std::vector<Collider*>> enabledColliders;

Vector3 Absolute(const Vector3& v) { return {std::abs(v.x), std::abs(v.y), std::abs(v.z)}; }
float Largest(const Vector3& v) { return std::max({v.x, v.y, v.z}); }

bool MeetsSphere(const Ray& ray, const Vector3& center, float radius, float& distance, Vector3& normal) {
    Vector3 offset = ray.origin - center;
    float along = Dot(offset, ray.direction), excess = offset.SquaredLength() - radius * radius;
    float discriminant = along * along - excess;
    if (excess <= 0 || along >= 0 || discriminant < 0) return false;
    distance = -along - std::sqrt(discriminant);
    normal = (ray.At(distance) - center) / radius;
    return true;
}

}  // namespace

void Collider::OnEnable() { enabledColliders->push_back(this); }
void Collider::OnDisable() { std::erase(*enabledColliders, this); }
void Collider::ListFields(Fields& f) { f("center", Center)("isTrigger", IsTrigger); }

// ---- box ----

void BoxCollider::ListFields(Fields& f) {
    Collider::ListFields(f);
    f("size", Size);
}

Bounds BoxCollider::WorldBounds() const {
    Ptr<Node> node = GetNode();
    Quaternion rotation = node->Rotation();
    Vector3 halfSize = Absolute(Size * node->Scale()) / 2;
    return {node->WorldPoint(Center), Absolute(rotation * Vector3(halfSize.x, 0, 0)) +
                                          Absolute(rotation * Vector3(0, halfSize.y, 0)) +
                                          Absolute(rotation * Vector3(0, 0, halfSize.z))};
}

bool BoxCollider::Meets(const Ray& ray, float& distance, Vector3& normal) const {
    Ptr<Node> node = GetNode();
    Quaternion rotation = node->Rotation(), inverse = rotation.Inverse();
    Bounds box{{}, Absolute(Size * node->Scale()) / 2};
    Ray localRay{inverse * (ray.origin - node->WorldPoint(Center)), inverse * ray.direction};
    if (box.Contains(localRay.origin) || !localRay.Box(box, distance)) return false;
    Vector3 point = localRay.At(distance), beyond = Absolute(point) - box.extents, localNormal;
    int axis = beyond.x >= beyond.y && beyond.x >= beyond.z ? 0 : beyond.y >= beyond.z ? 1 : 2;
    // A flat box has its point at 0: the side that the ray comes from.
    localNormal[axis] =
        point[axis] == 0 ? -std::copysign(1.0f, localRay.direction[axis]) : std::copysign(1.0f, point[axis]);
    normal = rotation * localNormal;
    return true;
}

// ---- sphere ----

void SphereCollider::ListFields(Fields& f) {
    Collider::ListFields(f);
    f("radius", Radius);
}

Bounds SphereCollider::WorldBounds() const {
    float radius = Radius * Largest(Absolute(GetNode()->Scale()));
    return {GetNode()->WorldPoint(Center), {radius, radius, radius}};
}

bool SphereCollider::Meets(const Ray& ray, float& distance, Vector3& normal) const {
    Bounds bounds = WorldBounds();
    return MeetsSphere(ray, bounds.center, bounds.extents.x, distance, normal);
}

// ---- capsule ----

void CapsuleCollider::ListFields(Fields& f) {
    Collider::ListFields(f);
    f("radius", Radius)("height", Height)("axis", Axis);
}

float CapsuleCollider::Measure(Vector3& lower, Vector3& upper) const {
    Ptr<Node> node = GetNode();
    Vector3 scale = Absolute(node->Scale()), across = scale, up;
    int axis = std::clamp(Axis, 0, 2);
    across[axis] = 0;
    float radius = Radius * Largest(across);
    up[axis] = std::max(Height * scale[axis] / 2 - radius, 0.0f);
    Vector3 center = node->WorldPoint(Center), halfAxis = node->Rotation() * up;
    lower = center - halfAxis;
    upper = center + halfAxis;
    return radius;
}

Bounds CapsuleCollider::WorldBounds() const {
    Vector3 lower, upper;
    float radius = Measure(lower, upper);
    return {(lower + upper) / 2, Absolute(upper - lower) / 2 + Vector3(radius, radius, radius)};
}

bool CapsuleCollider::Meets(const Ray& ray, float& distance, Vector3& normal) const {
    Vector3 lower, upper;
    float radius = Measure(lower, upper);
    Vector3 axis = upper - lower, from = ray.origin - lower;
    float length = axis.SquaredLength();
    if (length > 0) {
        // Against the endless tube first: what is left of ray and origin across the axis.
        float rise = Dot(ray.direction, axis) / length, start = Dot(from, axis) / length;
        if (start >= 0 && start <= 1 && (from - axis * start).SquaredLength() <= radius * radius) return false;
        Vector3 across = ray.direction - axis * rise, offset = from - axis * start;
        float a = across.SquaredLength(), b = Dot(across, offset), c = offset.SquaredLength() - radius * radius;
        float discriminant = b * b - a * c;
        if (discriminant < 0) return false;
        if (a > 0 && c > 0) {
            float t = (-b - std::sqrt(discriminant)) / a, height = start + rise * t;
            if (t < 0) return false;
            if (height >= 0 && height <= 1) {
                distance = t;
                normal = (offset + across * t) / radius;
                return true;
            }
        }
    }
    // Otherwise it can only enter through one of the round ends.
    float upperDistance;
    Vector3 upperNormal;
    if ((ray.origin - lower).SquaredLength() <= radius * radius ||
        (ray.origin - upper).SquaredLength() <= radius * radius)
        return false;
    bool meetsLower = MeetsSphere(ray, lower, radius, distance, normal);
    bool meetsUpper = MeetsSphere(ray, upper, radius, upperDistance, upperNormal);
    if (meetsUpper && (!meetsLower || upperDistance < distance)) {
        distance = upperDistance;
        normal = upperNormal;
    }
    return meetsLower || meetsUpper;
}

// ---- rays ----

std::vector<RayHit> Raycast::All(const Ray& ray, float length, uint32_t layers) {
    std::vector<RayHit> hits;
    RayHit hit;
    for (Collider* collider : *enabledColliders) {
        if (!(layers >> collider->GetNode()->Layer() & 1)) continue;
        if (!collider->Meets(ray, hit.distance, hit.normal) || hit.distance > length) continue;
        hit.collider = collider;
        hit.point = ray.At(hit.distance);
        hits.push_back(hit);
    }
    SortByKey(hits, [](const RayHit& each) { return each.distance; });
    return hits;
}

bool Raycast::Nearest(const Ray& ray, RayHit& hit, float length, uint32_t layers) {
    std::vector<RayHit> hits = All(ray, length, layers);
    if (hits.empty()) return false;
    hit = hits.front();
    return true;
}

RefList<Collider> Raycast::Touching(const Collider& collider, uint32_t layers) {
    RefList<Collider> touched;
    const Bounds box = collider.WorldBounds();
    for (Collider* each : *enabledColliders)
        if (each != &collider && layers >> each->GetNode()->Layer() & 1 && each->WorldBounds().Intersects(box))
            touched.push_back(each);
    return touched;
}
