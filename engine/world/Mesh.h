#pragma once
// Points and triangles of a thing in the world. A triangle's front is the side from which its corners run clockwise.

#include <span>

#include "engine/assets/Asset.h"

enum class PrimitiveShape { Sphere = 0, Capsule = 1, Cylinder = 2, Cube = 3, Plane = 4, Quad = 5 };
ENUM_NAMES(PrimitiveShape, Sphere, Capsule, Cylinder, Cube, Plane, Quad)

// The bones that a point follows, and their weights; none: it follows the mesh's own node.
struct BoneWeight {
    int32_t Bones[4] = {};
    float Weights[4] = {};
    void ListFields(Fields& f);
};

// Where a bone stood, seen from the mesh, when the points were bound to it.
struct BindPose {
    Vector3 Position;
    Quaternion Rotation;
    Vector3 Scale{1, 1, 1};
    Matrix ToBone() const { return Matrix::Placed(Position, Rotation, Scale).Inverse(); }
    void ListFields(Fields& f) { f("position", Position)("rotation", Rotation)("scale", Scale); }
};

class Mesh : public Asset {
public:
    std::vector<Vector3> Vertices;
    std::vector<Vector2> Uv;    // from the texture's bottom left; beyond 0 to 1 the texture repeats
    std::vector<Color> Colors;  // none: white
    std::vector<int32_t> Triangles;
    std::vector<int32_t> SubMeshes;  // where among them the second part begins, the third ...: each has a material
    std::vector<BoneWeight> BoneWeights;
    std::vector<BindPose> BindPoses;  // of each bone

    // One unit wide, the plane ten; the quad faces backwards and the plane up.
    static Ref<Mesh> OfShape(PrimitiveShape shape);
    Ref<Mesh> Copy() const;
    Bounds GetBounds() const;  // along its own axes
    size_t SubMeshCount() const { return SubMeshes.size() + 1; }
    std::span<const int32_t> TrianglesOf(size_t subMesh) const;

    void ListFields(Fields& f) override;
};
