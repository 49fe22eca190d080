#pragma once
// Triangles as they reach the screen.

#include <vector>

#include "engine/math/Vector.h"

struct DrawVertex {
    Vector2 position;  // pixels from the target's top left
    Vector2 uv;        // fractions of the texture, from its top left
    Color32 color;
};

// A convex piece of the screen.
class ConvexArea {
public:
    ConvexArea() = default;
    explicit ConvexArea(std::vector<Vector2> points);  // around it, either way

    bool Contains(Vector2 point) const;
    ConvexArea Overlap(const ConvexArea& other) const;
    bool operator==(const ConvexArea&) const = default;

private:
    friend struct DrawMesh;
    float SideOf(size_t edge, Vector2 point) const;  // below 0: beyond that edge
    std::vector<Vector2> points;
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
    void CutTo(const ConvexArea& area);
    // Keeps only what shows this part of the texture: its lowest u and v, then its highest.
    void CutToTexture(const Vector4& part);
    // Texture coordinates beyond 0 to 1 repeat the texture: the renderer gets one piece for each repetition.
    void RepeatTexture();
};
