#pragma once
// Brings the triangles of the world onto a camera's screen: what lies behind others comes first, and what can't be seen
// is left out.

#include "engine/draw/DrawMesh.h"
#include "engine/world/Camera.h"
#include "engine/world/WorldRenderer.h"

// In pixels, ready for the renderer.
struct ScreenMesh {
    DrawMesh mesh;
    Ref<Texture> texture;
    BlendMode blend;
    bool grey;
};

class WorldProjector {
public:
    explicit WorldProjector(const Camera& camera);

    std::vector<ScreenMesh> Project(const std::vector<WorldPiece>& pieces, const std::vector<Ref<Material>>& materials);

private:
    struct Triangle {
        float depth;
        const int* corners;
    };

    ScreenMesh ProjectPiece(const WorldPiece& piece, Ptr<Material> material);  // none: plain
    void PlaceVertices(const std::vector<WorldVertex>& vertices, const Vector4& textureScaleOffset);
    Color32 ShadeOf(Color32 color, float brightness);
    // Full towards the light, and never dark.
    float BrightnessOf(const Vector3& a, const Vector3& b, const Vector3& c) const;
    Vector2 PixelOf(const Vector3& place) const;
    bool IsInFrontOfCamera(int corner) const { return places[corner].z >= camera.Near; }
    bool ShowsItsBack(int a, int b, int c) const;
    bool MissesTheScreen(const int* corners) const;  // the ground has many that do
    // From back to front, without those that can't be seen.
    void ChooseTriangles(const WorldPiece& piece);
    void AddTriangles(const WorldPiece& piece, bool isLit);
    // With corners of its own, as each triangle has its own light.
    void AddLitTriangle(const std::vector<WorldVertex>& vertices, const int* corners);
    void AddTriangle(const int* corners, bool oneSided);
    // For materials with "_SoftEdges": past the shape's edges its colours fade within a pixel, as those of pictures do.
    // It comes before the triangles, so that these hide what doesn't lie outside.
    void SoftenEdges();
    void FindEdges();
    // Up to four corners remain of a triangle that reaches behind the camera.
    struct Corners {
        int at[4];
        int count;
        void Add(int corner) {
            at[count] = corner;
            ++count;
        }
    };
    Corners CutAtCamera(const int* corners);

    const Camera& camera;
    Matrix toCamera;
    Vector2 size;      // of the screen, in pixels
    Vector2 halfView;  // half the view's size at distance 1; in an orthographic view at any distance
    Vector3 toLight{0.4f, 0.8f, -0.45f};
    float lightIntensity = 1;

    // Of the piece that is being projected.
    Color tint;
    struct {
        Color32 vertexColor;
        float brightness;
        Color32 result;
    } lastShade;                  // neighbours share it
    std::vector<Vector3> places;  // of the mesh's vertices, from the camera: right, up, away
    std::vector<Triangle> visibleTriangles;
    // A side of a visible triangle. Those that no other one shares are the shape's edges.
    struct Side {
        int from, to;
        int next;  // from the same corner; below 0: none
        bool isShared;
    };
    std::vector<Side> sides;
    struct Rim {
        int lastSide = -1;
        Vector2 outwards;  // the sum of its edges' directions
        int faded = -1;    // the vertex beside it, where nothing is left of its colour
    };
    std::vector<Rim> rims;  // at each vertex
    DrawMesh mesh;
    static constexpr float maxPixel = 8192;  // cards lose triangles that reach farther
    bool reachesFar = false;
};
