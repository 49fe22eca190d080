#pragma once
// Shapes that rays hit. They turn and scale with their node, and a moved one counts at once. There are no forces.

#include <limits>
#include <optional>

#include "engine/object/Node.h"

struct WorldPiece;

struct RayEntry {
    float distance;
    Vector3 normal;  // the direction that the shape's side faces there
};

class Collider : public Component {
public:
    Vector3 Center;          // seen from the node
    bool IsTrigger = false;  // makes no difference: rays hit triggers, too

    virtual Bounds WorldBounds() const = 0;  // right while disabled, too
    // Where a ray enters the shape. One that begins inside doesn't meet it.
    virtual std::optional<RayEntry> Meet(const Ray& ray) const = 0;

    void ListFields(Fields& f) override;
    void OnEnable() override;
    void OnDisable() override;
};

class BoxCollider : public Collider {
public:
    Vector3 Size{1, 1, 1};
    Bounds WorldBounds() const override;
    std::optional<RayEntry> Meet(const Ray& ray) const override;
    void ListFields(Fields& f) override;
};

class SphereCollider : public Collider {
public:
    float Radius = 0.5f;
    Bounds WorldBounds() const override;
    std::optional<RayEntry> Meet(const Ray& ray) const override;
    void ListFields(Fields& f) override;
};

class CapsuleCollider : public Collider {
public:
    float Radius = 0.5f;
    float Height = 2;  // from tip to tip
    int Axis = 1;      // along which it stands: 0 x, 1 y, 2 z
    Bounds WorldBounds() const override;
    std::optional<RayEntry> Meet(const Ray& ray) const override;
    void ListFields(Fields& f) override;

private:
    struct Tube {
        Vector3 lower, upper;  // the centres of its round ends
        float radius;
    };
    Tube InWorld() const;
    static std::optional<RayEntry> MeetSide(const Ray& ray, const Tube& tube);
};

// An outline in its node's own x and y, which is only tested with points.
class PolygonCollider : public Component {
public:
    std::vector<Vector2> Points;
    bool Holds(const Vector3& place) const { return PolygonHolds(Points, GetNode()->LocalPoint(place).XY()); }
    void ListFields(Fields& f) override { f("points", Points); }
};

struct RayHit {
    Ref<Collider> collider;
    float distance = 0;
    Vector3 point, normal;
};

// What a ray meets among the enabled colliders of some layers.
namespace Raycast {
constexpr uint32_t AllLayers = ~0u;
constexpr float Unlimited = std::numeric_limits<float>::infinity();
bool Nearest(const Ray& ray, RayHit& hit, float length = Unlimited, uint32_t layers = AllLayers);
std::vector<RayHit> All(const Ray& ray, float length = Unlimited, uint32_t layers = AllLayers);  // the nearest first
RefList<Collider> Touching(const Collider& collider, uint32_t layers = AllLayers);  // others whose boxes meet its own
// How far away the ray meets the first of these triangles, from either side; Unlimited: it misses them.
float DistanceTo(const WorldPiece& piece, const Ray& ray);
}  // namespace Raycast
