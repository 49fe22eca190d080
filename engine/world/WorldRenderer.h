#pragma once
// Everything that is visible in the world: meshes, sprites, ground tiles, particles. A camera draws those of its layers
// from back to front, or by their sort numbers if they have any. Flat things come before those that stand on them.

#include "engine/draw/Material.h"
#include "engine/draw/Texture.h"
#include "engine/object/Node.h"

class Camera;
class Mesh;

struct WorldVertex {
    Vector3 place;  // in the world
    Vector2 uv;     // from the texture's bottom left
    Color32 color;
};

// Triangles with one picture, or plain ones.
struct WorldPiece {
    Ref<Texture> texture;
    std::vector<WorldVertex> vertices;
    std::vector<int> triangles;
    bool oneSided = false;  // seen from the front only; without a picture, light and shade fall on it
    int material = -1;      // which of the renderer's; below 0: all of them, one over the other

    // Its corners stand one after the other around it.
    void AddQuad(const WorldVertex (&corners)[4]) {
        const int first = static_cast<int>(vertices.size());
        vertices.insert(vertices.end(), corners, corners + 4);
        triangles.insert(triangles.end(), {first, first + 1, first + 2, first + 2, first + 3, first});
    }
};

class WorldRenderer : public Component {
public:
    int32_t SortNumber = 0;

    // A material is shared with all who show it, until one of them asks for its own.
    Ptr<Material> SharedMaterial() const { return materials.empty() ? nullptr : materials[0]; }
    void SetSharedMaterial(Ptr<Material> material);
    // All of them are drawn, one over the other, unless the mesh has a part for each.
    const std::vector<Ref<Material>>& SharedMaterials() const { return materials; }
    void SetSharedMaterials(std::vector<Ref<Material>> newMaterials);
    Ptr<Material> OwnMaterial();
    const std::vector<Ref<Material>>& OwnMaterials();

    virtual Bounds WorldBounds() const = 0;
    virtual void Paint(const Camera& camera, std::vector<WorldPiece>& pieces) const = 0;

    void ListFields(Fields& f) override;
    void OnEnable() override;
    void OnDisable() override;

private:
    std::vector<Ref<Material>> materials;
    std::vector<Ref<Material>> ownMaterials;  // those of them that nobody else shows
};

namespace World {

// Draws the part of the world that a camera sees into the renderer's current target.
void Draw(const Camera& camera);
// A mesh for this frame only, without a node.
void DrawOnce(Ptr<Mesh> mesh, const Matrix& place, Ptr<Material> material, int layer);
void ForgetDrawnOnce();  // the engine's frame

// The scene's sky. It is only kept: cameras show their background colour instead.
Ptr<Material> Sky();
void SetSky(Ptr<Material> material);

}  // namespace World
