/*
 * Answers which enabled colliders a ray meets or a box touches. Colliders enter a shared list when
 * enabled and leave it when disabled, and the Raycast functions walk through the whole list. Each
 * shape works out its place from its node at the moment of asking, so nothing has to be updated
 * after a move. All collects what Meet returns and sorts it, and Nearest takes the first of that.
 * Ray directions must have length 1: the sphere's formula relies on it, and distances are counted
 * in lengths of the direction.
 */
#include "engine/world/Collider.h"

#include "engine/core/Slot.h"
#include "engine/core/Sort.h"
#include "engine/world/WorldRenderer.h"

namespace {

// Plain pointers that own nothing: a collider must be disabled before it goes away. The order is
// that of enabling.
Slot<std::vector<Collider*>> enabledColliders;

Vector3 Absolute(const Vector3& v) { return {std::abs(v.x), std::abs(v.y), std::abs(v.z)}; }
float Largest(const Vector3& v) { return std::max({v.x, v.y, v.z}); }

// Solves for the distance at which the ray is one radius from the centre; the square term is
// missing because the direction has length 1. From 10 away with radius 1: along = -10, excess =
// 99, discriminant = 1, distance = 10 - 1 = 9. There is no hit when the ray starts inside or on
// the surface, leads away, or passes by.
std::optional<RayEntry> MeetSphere(const Ray& ray, const Vector3& center, float radius) {
    const Vector3 offset = ray.origin - center;
    const float along = Dot(offset, ray.direction), excess = offset.SquaredLength() - radius * radius;
    const float discriminant = along * along - excess;
    if (excess <= 0 || along >= 0 || discriminant < 0) return {};
    const float distance = -along - std::sqrt(discriminant);
    return RayEntry{distance, (ray.At(distance) - center) / radius};
}

// The way of Moeller and Trumbore: `u` and `v` say how far along both edges from `a` the ray meets the triangle's
// plane.
float DistanceToTriangle(const Ray& ray, const Vector3& a, const Vector3& b, const Vector3& c) {
    const Vector3 edgeAB = b - a, edgeAC = c - a, across = Cross(ray.direction, edgeAC);
    // Zero when the ray runs along the triangle's plane or the triangle has no area. Its sign
    // isn't looked at, so both sides can be hit.
    const float facing = Dot(edgeAB, across);
    if (facing == 0) return Raycast::Unlimited;
    const Vector3 fromA = ray.origin - a, turned = Cross(fromA, edgeAB);
    const float u = Dot(fromA, across) / facing, v = Dot(ray.direction, turned) / facing;
    const float distance = Dot(edgeAC, turned) / facing;
    const bool isHit = u >= 0 && v >= 0 && u + v <= 1 && distance > 0;
    return isHit ? distance : Raycast::Unlimited;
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
    // Absolute, since a negative scale would turn the half size negative.
    Vector3 halfSize = Absolute(Size * node->Scale()) / 2;
    // Each half edge is turned into the world and its absolute parts are added up, which gives the
    // smallest box along the world's axes. Halves of (1, 0.5, 0.5) turned by 90 degrees around y
    // become (0.5, 0.5, 1).
    return {node->WorldPoint(Center), Absolute(rotation * Vector3(halfSize.x, 0, 0)) +
                                          Absolute(rotation * Vector3(0, halfSize.y, 0)) +
                                          Absolute(rotation * Vector3(0, 0, halfSize.z))};
}

std::optional<RayEntry> BoxCollider::Meet(const Ray& ray) const {
    Ptr<Node> node = GetNode();
    Quaternion rotation = node->Rotation(), inverse = rotation.Inverse();
    Bounds box{{}, Absolute(Size * node->Scale()) / 2};
    // The ray is turned into the box's own axes but not scaled; the scale is in the box. So
    // distances stay those of the world.
    Ray localRay{inverse * (ray.origin - node->WorldPoint(Center)), inverse * ray.direction};
    float distance;
    if (box.Contains(localRay.origin) || !localRay.Box(box, distance)) return {};
    // How far the point lies beyond each pair of sides. It is about 0 for the side that was
    // entered and below 0 for the others, so the largest names the axis. With halves (1, 0.5, 0.5)
    // the point (-1, 0.2, 0.1) gives (0, -0.3, -0.4): axis x, normal (-1, 0, 0).
    Vector3 point = localRay.At(distance), beyond = Absolute(point) - box.extents, localNormal;
    int axis = beyond.x >= beyond.y && beyond.x >= beyond.z ? 0 : beyond.y >= beyond.z ? 1 : 2;
    // A flat box has its point at 0: the side that the ray comes from.
    localNormal[axis] =
        point[axis] == 0 ? -std::copysign(1.0f, localRay.direction[axis]) : std::copysign(1.0f, point[axis]);
    return RayEntry{distance, rotation * localNormal};
}

// ---- sphere ----

void SphereCollider::ListFields(Fields& f) {
    Collider::ListFields(f);
    f("radius", Radius);
}

Bounds SphereCollider::WorldBounds() const {
    // A ball stays a ball under an uneven scale: the largest one counts.
    float radius = Radius * Largest(Absolute(GetNode()->Scale()));
    return {GetNode()->WorldPoint(Center), {radius, radius, radius}};
}

std::optional<RayEntry> SphereCollider::Meet(const Ray& ray) const {
    Bounds bounds = WorldBounds();
    // The bounds have the radius in each of their extents, so x serves as the radius.
    return MeetSphere(ray, bounds.center, bounds.extents.x);
}

// ---- capsule ----

void CapsuleCollider::ListFields(Fields& f) {
    Collider::ListFields(f);
    f("radius", Radius)("height", Height)("axis", Axis);
}

CapsuleCollider::Tube CapsuleCollider::InWorld() const {
    Ptr<Node> node = GetNode();
    // `across` loses the scale along the axis, so that only the other two decide the radius.
    Vector3 scale = Absolute(node->Scale()), across = scale, up;
    int axis = std::clamp(Axis, 0, 2);
    across[axis] = 0;
    float radius = Radius * Largest(across);
    // From the middle to the centre of an end. Height 4 at scale 1 with radius 1 gives 4 / 2 - 1 =
    // 1. A capsule lower than its two ends together becomes a ball, where both centres coincide.
    up[axis] = std::max(Height * scale[axis] / 2 - radius, 0.0f);
    Vector3 center = node->WorldPoint(Center), halfAxis = node->Rotation() * up;
    return {center - halfAxis, center + halfAxis, radius};
}

Bounds CapsuleCollider::WorldBounds() const {
    const auto [lower, upper, radius] = InWorld();
    return {(lower + upper) / 2, Absolute(upper - lower) / 2 + Vector3(radius, radius, radius)};
}

std::optional<RayEntry> CapsuleCollider::Meet(const Ray& ray) const {
    const Tube tube = InWorld();
    const Vector3 axis = tube.upper - tube.lower, offset = ray.origin - tube.lower;
    const float length = axis.SquaredLength();
    // The point of the middle line that is nearest to the ray's start, as a fraction from the
    // lower to the upper centre.
    const float height = length > 0 ? std::clamp(Dot(offset, axis) / length, 0.0f, 1.0f) : 0;
    if ((offset - axis * height).SquaredLength() <= tube.radius * tube.radius) return {};  // it begins inside
    // The side comes first: a ray that enters the endless tube between the two centres can't have
    // met a round end before. Otherwise only the ends are left.
    if (const std::optional<RayEntry> side = MeetSide(ray, tube)) return side;
    const std::optional<RayEntry> lower = MeetSphere(ray, tube.lower, tube.radius),
                                  upper = MeetSphere(ray, tube.upper, tube.radius);
    // With one end missed the other decides; with both missed the result is empty.
    if (!lower || !upper) return lower ? lower : upper;
    return upper->distance < lower->distance ? upper : lower;
}

// Between the round ends. The ray is looked at across the tube, where that is a circle.
std::optional<RayEntry> CapsuleCollider::MeetSide(const Ray& ray, const Tube& tube) {
    const Vector3 axis = tube.upper - tube.lower, from = ray.origin - tube.lower;
    const float length = axis.SquaredLength();
    if (length <= 0) return {};
    const float start = Dot(from, axis) / length, rise = Dot(ray.direction, axis) / length;  // in lengths of the axis
    // Taking away the part along the axis leaves a circle and a flat ray. `across` is shorter than
    // 1 when the ray slants, which is why the distance is divided by `a`.
    const Vector3 offset = from - axis * start, across = ray.direction - axis * rise;
    const float a = across.SquaredLength(), b = Dot(across, offset),
                c = offset.SquaredLength() - tube.radius * tube.radius;
    const float discriminant = b * b - a * c;
    // Along the axis, or already within the endless tube, a ray can only enter through an end.
    if (a <= 0 || c <= 0 || discriminant < 0) return {};
    const float distance = (-b - std::sqrt(discriminant)) / a, height = start + rise * distance;
    // Behind the start, or beyond one of the centres, where the round ends take over.
    if (distance < 0 || height < 0 || height > 1) return {};
    return RayEntry{distance, (offset + across * distance) / tube.radius};
}

// ---- rays ----

std::vector<RayHit> Raycast::All(const Ray& ray, float length, uint32_t layers) {
    std::vector<RayHit> hits;
    for (Collider* collider : *enabledColliders) {
        if (!(layers >> collider->GetNode()->Layer() & 1)) continue;
        const std::optional<RayEntry> entry = collider->Meet(ray);
        if (entry && entry->distance <= length)
            hits.push_back({collider, entry->distance, ray.At(entry->distance), entry->normal});
    }
    // The list is in order of enabling, which says nothing about distance.
    SortByKey(hits, [](const RayHit& each) { return each.distance; });
    return hits;
}

// Leaves `hit` as it was when nothing is met.
bool Raycast::Nearest(const Ray& ray, RayHit& hit, float length, uint32_t layers) {
    std::vector<RayHit> hits = All(ray, length, layers);
    if (hits.empty()) return false;
    hit = hits.front();
    return true;
}

// Compares only the boxes along the world's axes, so two balls can count as touching while there
// is still a gap between them. The given collider may itself be disabled.
RefList<Collider> Raycast::Touching(const Collider& collider, uint32_t layers) {
    RefList<Collider> touched;
    const Bounds box = collider.WorldBounds();
    for (Collider* each : *enabledColliders)
        if (each != &collider && layers >> each->GetNode()->Layer() & 1 && each->WorldBounds().Intersects(box))
            touched.push_back(each);
    return touched;
}

float Raycast::DistanceTo(const WorldPiece& piece, const Ray& ray) {
    const auto corner = [&](size_t index) { return piece.vertices[piece.triangles[index]].place; };
    float nearest = Unlimited;
    // One or two corners left over at the end are ignored. The corner numbers aren't checked, so
    // they must fit the piece's vertices.
    for (size_t first = 0; first + 2 < piece.triangles.size(); first += 3)
        nearest = std::min(nearest, DistanceToTriangle(ray, corner(first), corner(first + 1), corner(first + 2)));
    return nearest;
}
