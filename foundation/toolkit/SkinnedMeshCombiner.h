#pragma once
// Combines the parts of a figure into one mesh with one picture. It is then drawn in one go, with each part correctly
// before or behind the others. Only tests use it.

#include "engine/world/MeshRenderer.h"

namespace MeshExtension {

// With all that it has there; answers its new place.
int32_t AddVertex(Mesh& to, const Mesh& from, int32_t index);
// One part with the points it uses; none when there is no such part.
Ref<Mesh> GetSubmesh(const Mesh& aMesh, int32_t aSubMeshIndex);

}  // namespace MeshExtension

namespace SkinnedMeshCombiner {

struct CombineResult {
    RefList<Node> Bones;
    Ref<::Material> Material;
    Ref<::Mesh> Mesh;
};

// The parts of one renderer, each of which has a material; with a single one there is nothing to do.
void CombineMaterialsForSubMeshes(SkinnedMeshRenderer& sourceRenderer);

// Of all renderers below a node, on the bones of the same names below another. No mesh when there are none.
CombineResult Combine(Ptr<Node> combineSource, Ptr<Node> boneRoot, bool includeInactive);
// Shown by the target; false when there was nothing to combine.
bool CombineAndMakeSkinnedMeshRender(Ptr<Node> combineSource, Ptr<Node> boneRoot, Ptr<Node> target,
                                     bool includeInactive);
// A renderer's look on another skeleton with bones of the same names.
void CloneSkinnedMeshRenderer(const SkinnedMeshRenderer& render, Ptr<Node> target, Ptr<Node> boneRoot);

// While it is on, every mesh that is read or made here is written into log files.
bool& EnableLogging();

}  // namespace SkinnedMeshCombiner

namespace MeshDumpper {
void DumpMesh(const Mesh& curMesh);
}

// Combines the parts of the renderer on its own node, when that wakes.
class AutoSkinnedMeshCombiner : public Component {
public:
    void OnWake() override;
};
