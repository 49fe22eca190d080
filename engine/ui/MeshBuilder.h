#pragma once
// What a graphic fills when it is drawn anew, in coordinates of its rectangle; mesh effects then edit it.

#include <vector>

#include "engine/math/Vector.h"

struct UiVertex {
    Vector3 position;
    Color32 color;
    Vector2 uv[2];    // the first one leads into the texture, from its bottom left
    Vector4 tangent;  // only for outlines, like the second uv: see Graphic::CacheOutlined
};

class MeshBuilder {
public:
    std::vector<UiVertex> vertices;
    std::vector<int> indices;  // three for each triangle

    void Clear() {
        vertices.clear();
        indices.clear();
    }
    int VertexCount() const { return static_cast<int>(vertices.size()); }
    void AddVertex(const UiVertex& vertex) { vertices.push_back(vertex); }
    void AddVertex(const Vector3& position, Color32 color, Vector2 uv);
    void AddTriangle(int a, int b, int c) { indices.insert(indices.end(), {a, b, c}); }
    // Upper left, upper right, lower right, lower left.
    void AddQuad(const UiVertex* corners);
    void AddQuad(const Rect& place, const Vector4& uv, Color32 color);  // uv: left, bottom, right, top
    // `triangles` counts from the first of them; triangles with other vertices are left out.
    void AddStream(const std::vector<UiVertex>& more, const std::vector<int>& triangles);

private:
    void AddQuadTriangles(int firstCorner);
};
