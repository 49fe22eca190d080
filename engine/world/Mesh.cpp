/*
 * Builds the plain shapes and answers questions about a mesh's parts and extent. Round shapes are
 * first described as rings from the bottom up, which AddRings then joins with triangles; flat and
 * edged ones are put together from sides by AddSide. Triangles holds indices into Vertices, three
 * for each triangle, and Uv runs alongside Vertices, so whatever adds points has to keep these in
 * step.
 */
#include "engine/world/Mesh.h"

#include "engine/math/Rotation.h"

namespace {

constexpr int roundSides = 16;  // of a round shape

// Rings of points from the bottom up, each with a height and a radius.
struct Ring {
    float height, radius;
};

// Expects an empty mesh, as its indices count from 0, and at least two rings, as the upward
// texture coordinate is divided by their number less one. Each ring has 17 points for 16 sides:
// the last stands where the first does but has u = 1 instead of 0, so the texture closes without
// running backwards.
void AddRings(Mesh& mesh, const std::vector<Ring>& rings) {
    for (size_t i = 0; i < rings.size(); ++i)
        for (int corner = 0; corner <= roundSides; ++corner) {
            float angle = 2 * Pi * corner / roundSides;
            mesh.Vertices.emplace_back(std::cos(angle) * rings[i].radius, rings[i].height,
                                       std::sin(angle) * rings[i].radius);
            mesh.Uv.push_back({static_cast<float>(corner) / roundSides, static_cast<float>(i) / (rings.size() - 1)});
        }
    for (int i = 0; i + 1 < static_cast<int>(rings.size()); ++i)
        for (int corner = 0; corner < roundSides; ++corner) {
            // With 17 points to a ring, corner 0 of ring 1 is point 17 and the one above it is 34.
            // The order of the corners turns the fronts outwards.
            int lower = i * (roundSides + 1) + corner, upper = lower + roundSides + 1;
            mesh.Triangles.insert(mesh.Triangles.end(), {lower, upper, upper + 1, lower, upper + 1, lower + 1});
        }
}

// The rings of a ball between two angles above its middle.
void AddBall(std::vector<Ring>& rings, float center, float startAngle, float endAngle) {
    constexpr int steps = 4;
    for (int step = 0; step <= steps; ++step) {
        // The radius of the ball is 0.5. From -Pi / 2 to 0 the rings go from a point at center -
        // 0.5 to the full width at `center`.
        float angle = startAngle + (endAngle - startAngle) * step / steps;
        rings.push_back({center + std::sin(angle) / 2, std::cos(angle) / 2});
    }
}

// A side of a flat or edged shape: its lower left corner, and the ways to the right and up. The two corners that both
// triangles share come first.
void AddSide(Mesh& mesh, const Vector3& corner, const Vector3& right, const Vector3& up) {
    // Taken before the points are added, so each side of a cube refers to its own four.
    int first = static_cast<int>(mesh.Vertices.size());
    mesh.Vertices.insert(mesh.Vertices.end(), {corner, corner + right + up, corner + right, corner + up});
    mesh.Uv.insert(mesh.Uv.end(), {{0, 0}, {1, 1}, {1, 0}, {0, 1}});
    mesh.Triangles.insert(mesh.Triangles.end(), {first, first + 1, first + 2, first + 1, first, first + 3});
}

}  // namespace

Ref<Mesh> Mesh::OfShape(PrimitiveShape shape) {
    Ref<Mesh> mesh = Make<Mesh>();
    std::vector<Ring> rings;
    switch (shape) {
        case PrimitiveShape::Sphere:
            AddBall(rings, 0, -Pi / 2, 0);
            AddBall(rings, 0, 0, Pi / 2);
            break;
        case PrimitiveShape::Capsule:
            // The two halves lie one unit apart; AddRings joins their widest rings, and that makes
            // the tube.
            AddBall(rings, -0.5f, -Pi / 2, 0);
            AddBall(rings, 0.5f, 0, Pi / 2);
            break;
        // The rings of radius 0 close the bottom and the top.
        case PrimitiveShape::Cylinder: rings = {{-1, 0}, {-1, 0.5f}, {1, 0.5f}, {1, 0}}; break;
        case PrimitiveShape::Cube:
            // The side that faces backwards, turned four times around y and then up and down.
            for (Vector3 angles : {Vector3(0, 0, 0), Vector3(0, 90, 0), Vector3(0, 180, 0), Vector3(0, 270, 0),
                                   Vector3(90, 0, 0), Vector3(270, 0, 0)}) {
                Quaternion rotation = Quaternion::Euler(angles);
                AddSide(*mesh, rotation * Vector3(-0.5f, -0.5f, -0.5f), rotation * Vector3::Right,
                        rotation * Vector3::Up);
            }
            break;
        case PrimitiveShape::Plane: AddSide(*mesh, {-5, 0, -5}, {10, 0, 0}, {0, 0, 10}); break;
        case PrimitiveShape::Quad: AddSide(*mesh, {-0.5f, -0.5f, 0}, Vector3::Right, Vector3::Up); break;
    }
    // Flat and edged shapes left the rings empty and are already complete.
    if (!rings.empty()) AddRings(*mesh, rings);
    mesh->SetName(EnumText(shape));
    return mesh;
}

// The lists are copied, so changes to the copy don't reach the original. A new field has to be
// added here as well as in ListFields.
Ref<Mesh> Mesh::Copy() const {
    Ref<Mesh> copy = Make<Mesh>();
    copy->SetName(Name());
    copy->Vertices = Vertices;
    copy->Uv = Uv;
    copy->Colors = Colors;
    copy->Triangles = Triangles;
    copy->SubMeshes = SubMeshes;
    copy->BoneWeights = BoneWeights;
    copy->BindPoses = BindPoses;
    return copy;
}

std::span<const int32_t> Mesh::TrianglesOf(size_t subMesh) const {
    // Part 0 begins at 0 and the part after the last at the end. With 12 indices and SubMeshes
    // {6}, part 0 is 0 to 6 and part 1 is 6 to 12; part 2 is empty.
    auto startOf = [&](size_t part) -> size_t {
        if (part == 0) return 0;
        if (part > SubMeshes.size()) return Triangles.size();
        // A negative start has to become 0 before it turns into an unsigned number, or it would
        // count as huge and end up at the end.
        return std::clamp<size_t>(std::max(SubMeshes[part - 1], 0), 0, Triangles.size());
    };
    const size_t from = startOf(subMesh), to = startOf(subMesh + 1);
    // Starts out of order give an empty part. The span looks into Triangles and is only good until
    // that changes.
    return from < to ? std::span(Triangles).subspan(from, to - from) : std::span<const int32_t>();
}

void Mesh::ListFields(Fields& f) {
    f("vertices", Vertices)("uv", Uv)("colors", Colors)("triangles", Triangles);
    f("subMeshes", SubMeshes)("boneWeights", BoneWeights)("bindPoses", BindPoses);
}

void BoneWeight::ListFields(Fields& f) {
    f("bone0", Bones[0])("bone1", Bones[1])("bone2", Bones[2])("bone3", Bones[3]);
    f("weight0", Weights[0])("weight1", Weights[1])("weight2", Weights[2])("weight3", Weights[3]);
}

Bounds Mesh::GetBounds() const {
    if (Vertices.empty()) return {};
    // Begins with a real point, not with 0, so a mesh away from its origin doesn't get bounds that
    // reach back to it.
    Vector3 min = Vertices[0], max = min;
    for (const Vector3& vertex : Vertices) {
        min = {std::min(min.x, vertex.x), std::min(min.y, vertex.y), std::min(min.z, vertex.z)};
        max = {std::max(max.x, vertex.x), std::max(max.y, vertex.y), std::max(max.z, vertex.z)};
    }
    return Bounds::FromMinMax(min, max);
}
