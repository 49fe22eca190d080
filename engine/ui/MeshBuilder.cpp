/*
 * Appends vertices and triangle indices to two growing lists. New indices are offset by the number
 * of vertices that were there before.
 */
#include "engine/ui/MeshBuilder.h"

void MeshBuilder::AddVertex(const Vector3& position, Color32 color, Vector2 uv) {
    UiVertex vertex;
    vertex.position = position;
    vertex.color = color;
    vertex.uv[0] = uv;
    vertices.push_back(vertex);
}

void MeshBuilder::AddQuadTriangles(int firstCorner) {
    indices.insert(indices.end(),
                   {firstCorner, firstCorner + 1, firstCorner + 2, firstCorner + 2, firstCorner + 3, firstCorner});
}

void MeshBuilder::AddQuad(const UiVertex* corners) {
    // Comes before the vertices, because the count is still the index of the first corner: with 8
    // vertices present, the triangles are 8 9 10 and 10 11 8.
    AddQuadTriangles(VertexCount());
    vertices.insert(vertices.end(), corners, corners + 4);
}

void MeshBuilder::AddQuad(const Rect& place, const Vector4& uv, Color32 color) {
    AddQuadTriangles(VertexCount());
    AddVertex({place.x, place.YMax()}, color, {uv.x, uv.w});
    AddVertex({place.XMax(), place.YMax()}, color, {uv.z, uv.w});
    AddVertex({place.XMax(), place.y}, color, {uv.z, uv.y});
    AddVertex({place.x, place.y}, color, {uv.x, uv.y});
}

void MeshBuilder::AddStream(const std::vector<UiVertex>& more, const std::vector<int>& triangles) {
    int first = VertexCount();
    vertices.insert(vertices.end(), more.begin(), more.end());
    // With 4 vertices in `more`, an index of -1 or 4 drops its triangle. One or two indices left
    // over at the end are ignored.
    auto exists = [&](int index) { return index >= 0 && index < static_cast<int>(more.size()); };
    for (size_t i = 0; i + 2 < triangles.size(); i += 3)
        if (exists(triangles[i]) && exists(triangles[i + 1]) && exists(triangles[i + 2]))
            AddTriangle(first + triangles[i], first + triangles[i + 1], first + triangles[i + 2]);
}
