#pragma once
// Shows meshes, with or without a skeleton.

#include "engine/world/Mesh.h"
#include "engine/world/WorldRenderer.h"

// The triangles of a mesh that stands at this place.
WorldPiece TrianglesAt(const Mesh& mesh, const Matrix& place);

class MeshRenderer : public WorldRenderer {
public:
    bool Glows = false;  // as bright from both sides, whatever the light: trails, flashes

    // The mesh may be shared; who changes it makes a copy first.
    Ptr<Mesh> GetMesh() const;
    void SetMesh(Ptr<Mesh> newMesh) { mesh = newMesh; }
    void SetShape(PrimitiveShape newShape);

    Bounds WorldBounds() const override;
    void Paint(const Camera& camera, std::vector<WorldPiece>& pieces) const override;
    void ListFields(Fields& f) override;

protected:
    virtual std::vector<Vector3> WorldPoints() const;  // where the mesh's points stand

private:
    mutable Ref<Mesh> mesh;  // none: that of the shape, once it is needed
    PrimitiveShape shape = PrimitiveShape::Cube;
};

// A mesh whose points follow the nodes of a skeleton.
class SkinnedMeshRenderer : public MeshRenderer {
public:
    RefList<Node> Bones;  // as the mesh counts them; points of a missing one stay with the renderer's node
    Ref<Node> RootBone;   // the skeleton's top; drawing doesn't need it

    Bounds WorldBounds() const override;
    void ListFields(Fields& f) override;

protected:
    std::vector<Vector3> WorldPoints() const override;
};
