#pragma once
// Triangles as they reach the screen.

#include <vector>

#include "engine/math/Vector.h"

struct DrawVertex {
    Vector2 position;  // pixels from the target's top left
    Vector2 uv;        // fractions of the texture, from its top left
    Color32 color;
};

struct DrawMesh {
    std::vector<DrawVertex> vertices;
    std::vector<int> indices;

    bool IsEmpty() const { return indices.empty(); }
    void Clear() {
        vertices.clear();
        indices.clear();
    }
    void AddQuad(const DrawVertex (&corners)[4]);
    // Leaves what lies inside a convex outline.
    void CutTo(const std::vector<Vector2>& outline);
    // Texture coordinates beyond 0 to 1 show the texture again: the renderer gets a piece for each showing.
    void RepeatTexture();
};
