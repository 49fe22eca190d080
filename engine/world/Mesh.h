#pragma once
// Points and triangles of a thing in the world. A triangle's front is the side from which its corners run clockwise.

#include "engine/assets/Asset.h"

enum class PrimitiveShape { Sphere = 0, Capsule = 1, Cylinder = 2, Cube = 3, Plane = 4, Quad = 5 };
ENUM_NAMES(PrimitiveShape, Sphere, Capsule, Cylinder, Cube, Plane, Quad)

class Mesh : public Asset {
public:
    std::vector<Vector3> Vertices;
    std::vector<Vector2> Uv;    // from the texture's bottom left; beyond 0 to 1 the texture repeats
    std::vector<Color> Colors;  // none: white
    std::vector<int32_t> Triangles;

    // One unit wide, the plane ten; the quad faces backwards and the plane up.
    static Ref<Mesh> OfShape(PrimitiveShape shape);
    Ref<Mesh> Copy() const;
    Bounds GetBounds() const;  // along its own axes

    void ListFields(Fields& f) override { f("vertices", Vertices)("uv", Uv)("colors", Colors)("triangles", Triangles); }
};
