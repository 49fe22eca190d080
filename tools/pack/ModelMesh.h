#pragma once
// The shapes that models are made of, and the mesh that they give.

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/math/Vector.h"

// One, as a line of a model describes it.
struct ModelShape {
    enum class Kind { Column, Ball, Dome, Rod, Spot, Shadow };
    Kind kind = Kind::Column;
    int sides = 8;
    std::vector<float> size;      // to the right, up, forward; a rod has only a thickness
    std::vector<Vector3> places;  // of its foot's middle; of a rod's ends and bends
    Color color;
    std::optional<Color> lid;  // of its top, or a rod's far end
    Vector2 top{1, 1};         // how wide that is, compared with the foot
    bool isBare = false;       // without an outline

    ModelShape Mirrored() const;
    void Move(float scale, const Vector3& place);  // from the model's middle to that place
};

// Triangles that are drawn at once.
struct ModelPart {
    std::vector<Vector3> vertices;
    std::vector<Color> colors;
    std::vector<int> triangles;

    int Add(const Vector3& place, const Color& color);
    void AddFan(const std::vector<int>& corners);  // clockwise, as seen from without
};

class ModelMesh {
public:
    static constexpr size_t MaxLayers = 4;

    explicit ModelMesh(float edge) : edge(edge) {}

    // A line's shape, or the two of a pair. Those of higher layers are drawn over the others.
    void Add(const std::vector<ModelShape>& shapes, size_t layer);
    std::string Fields() const;  // as in a .asset file

private:
    void AddShape(const ModelShape& shape, size_t layer);
    void AddSolid(const ModelShape& shape, size_t layer);

    float edge;
    // One is drawn after the other: for each layer the outlines and then the shapes, so that none lies before its own.
    std::map<size_t, ModelPart> parts;
    std::vector<ModelShape> last[MaxLayers];  // on these the next layer's spots lie
};
