/*
 * Joins several parts of skinned meshes into one mesh, with their textures packed into one atlas
 * and one material that shows it. The parts are collected first, each with its texture and the
 * number of its mesh's first bone; Merge then packs the textures and copies the corners with their
 * uv and bone numbers shifted to match. Merge sets neither bones nor bind poses, so its callers
 * add the poses before the mesh is applied. When another skeleton is to carry the mesh, bones are
 * looked up there by name, and their order has to stay that of the meshes.
 */
#include "foundation/toolkit/SkinnedMeshCombiner.h"

#include <unordered_map>

#include "engine/core/Log.h"
#include "engine/core/Slot.h"
#include "engine/draw/TextureAtlas.h"

// ---- points and parts of a mesh ----

namespace {

// Keeps an attribute in step with the points. A source without it adds nothing, so the list may
// end up shorter than Vertices; when a later point does have one, the gap is filled with defaults.
// If only the fifth point has a color, the list grows to 4 defaults and then takes it.
template <class T>
void CopyAttribute(std::vector<T>& to, size_t newIndex, const std::vector<T>& from, size_t index) {
    if (index >= from.size()) return;
    to.resize(newIndex);  // those before it may have none
    to.push_back(from[index]);
}

}  // namespace

// An index outside the source's points throws. Bone numbers are copied as they are, so they still
// count the bones of the source.
int32_t MeshExtension::AddVertex(Mesh& to, const Mesh& from, int32_t index) {
    const auto at = static_cast<size_t>(index), newIndex = to.Vertices.size();
    to.Vertices.push_back(from.Vertices.at(at));
    CopyAttribute(to.Uv, newIndex, from.Uv, at);
    CopyAttribute(to.Colors, newIndex, from.Colors, at);
    CopyAttribute(to.BoneWeights, newIndex, from.BoneWeights, at);
    return static_cast<int32_t>(newIndex);
}

Ref<Mesh> MeshExtension::GetSubmesh(const Mesh& aMesh, int32_t aSubMeshIndex) {
    if (aSubMeshIndex < 0 || aSubMeshIndex >= static_cast<int32_t>(aMesh.SubMeshCount())) return nullptr;
    Ref<Mesh> part = Make<Mesh>();
    // From the old index of a point to its new one, so that a point used by several triangles is
    // copied once. Points are numbered in the order of their first use: the corners 7, 3, 7 become
    // 0, 1, 0.
    std::unordered_map<int32_t, int32_t> newIndices;
    for (int32_t corner : aMesh.TrianglesOf(aSubMeshIndex)) {
        auto [entry, isNew] = newIndices.try_emplace(corner);
        if (isNew) entry->second = AddVertex(*part, aMesh, corner);
        part->Triangles.push_back(entry->second);
    }
    return part;
}

// ---- combining ----

namespace {

constexpr int atlasSide = 2048;
Slot<bool> logging;

// A part of a mesh that is to become one with others.
struct Part {
    Ref<Mesh> mesh;
    size_t subMesh;
    // Null for a part without a material. It is still handed to the atlas, so that places and
    // parts keep the same numbering.
    Ref<Texture> texture;
    int32_t firstBone;  // where the mesh's bones begin among all
};

// Adds one part for each submesh, even where materials run out. The renderer must have a mesh.
void AddParts(std::vector<Part>& parts, const SkinnedMeshRenderer& renderer, int32_t firstBone) {
    Ref<Mesh> mesh = renderer.GetMesh();
    const auto& materials = renderer.SharedMaterials();
    for (size_t i = 0; i < mesh->SubMeshCount(); ++i)
        parts.push_back({mesh, i,
                         i < materials.size() && materials[i] ? Ref<Texture>(materials[i]->MainTexture()) : nullptr,
                         firstBone});
    if (*logging) MeshDumpper::DumpMesh(*mesh);
}

void AddPart(Mesh& to, const Part& part, const Rect& area) {
    // Each corner gets a point of its own, even where triangles share one: two squares of 6
    // corners make 12 points.
    for (int32_t corner : part.mesh->TrianglesOf(part.subMesh)) {
        const int32_t index = MeshExtension::AddVertex(to, *part.mesh, corner);
        // A source without uv has added none, so this makes sure that the last entry belongs to
        // this point. The same goes for the weights below.
        to.Uv.resize(index + 1);
        Vector2& uv = to.Uv.back();
        // Squeezes 0 to 1 into the part's place in the atlas: with x = 0.5 and width = 0.25, a uv
        // of 1 becomes 0.75. Values outside 0 to 1 would land outside that place.
        uv = {area.x + area.width * uv.x, area.y + area.height * uv.y};
        to.BoneWeights.resize(index + 1);
        // The mesh counts its bones from 0, the combined one counts all: bone 1 of a mesh whose
        // bones begin at 2 becomes 3.
        for (int32_t& bone : to.BoneWeights.back().Bones) bone += part.firstBone;
        to.Triangles.push_back(index);
    }
}

// A copy of the first material, with one picture that contains all the others, and one mesh that uses it.
SkinnedMeshCombiner::CombineResult Merge(const std::vector<Part>& parts, Ptr<Material> firstMaterial) {
    RefList<Texture> textures;
    for (const Part& part : parts) textures.push_back(part.texture);
    const TextureAtlas atlas = PackTextures(std::move(textures), atlasSide);
    atlas.Picture->SetName("CombinedTexture");

    SkinnedMeshCombiner::CombineResult result;
    result.Mesh = Make<Mesh>();
    result.Mesh->SetName("CombinedMesh");
    for (size_t i = 0; i < parts.size(); ++i) AddPart(*result.Mesh, parts[i], atlas.Places[i]);
    // A copy, because the texture and name set below would otherwise change for everything that
    // uses the original.
    result.Material = firstMaterial ? firstMaterial->Copy() : Make<Material>();
    result.Material->SetName("CombinedMaterial");
    result.Material->SetMainTexture(atlas.Picture);
    return result;
}

void Apply(SkinnedMeshRenderer& renderer, const SkinnedMeshCombiner::CombineResult& result) {
    if (*logging) MeshDumpper::DumpMesh(*result.Mesh);
    renderer.SetMesh(result.Mesh);
    renderer.SetSharedMaterials({result.Material});
}

// The nodes of a skeleton by their names; of several, the first.
class Skeleton {
public:
    explicit Skeleton(Ptr<Node> root) {
        if (root) Add(*root);
    }
    // In the order of the renderer's own. One that is missing keeps its place: the mesh counts them.
    void AddBonesOf(const SkinnedMeshRenderer& renderer, RefList<Node>& bones) const {
        for (const Ref<Node>& bone : renderer.Bones) {
            // An empty place in the renderer's own list stays empty without a warning; only a name
            // that isn't found is reported.
            bones.push_back(bone ? Find(bone->Name()) : nullptr);
            if (bone && !bones.back()) Log::Warning("Bone [{0}] not support", bone->Name());
        }
    }
    Ptr<Node> Find(const std::string& name) const {
        const auto found = mNodes.find(name);
        return found == mNodes.end() ? nullptr : Ptr<Node>(found->second);
    }

private:
    void Add(Node& node) {
        // An inactive node hides all nodes below it as well, so bones there count as missing.
        if (!node.IsActiveInTree()) return;
        // Doesn't replace an entry, and a parent is entered before its children, so the node met
        // first keeps the name.
        mNodes.try_emplace(node.Name(), &node);
        node.VisitChildren([this](Node& child) { Add(child); });
    }
    std::unordered_map<std::string, Ref<Node>> mNodes;
};

}  // namespace

bool& SkinnedMeshCombiner::EnableLogging() { return *logging; }

void SkinnedMeshCombiner::CombineMaterialsForSubMeshes(SkinnedMeshRenderer& sourceRenderer) {
    const auto& materials = sourceRenderer.SharedMaterials();
    // Also makes a second call harmless to the result, since the first one leaves a single
    // material.
    if (materials.size() < 2) return;
    std::vector<Part> parts;
    // The renderer keeps its own bones, so their numbers need no shift.
    AddParts(parts, sourceRenderer, 0);
    parts.resize(std::min(parts.size(), materials.size()));  // others aren't drawn
    CombineResult result = Merge(parts, materials[0]);
    // Has to come before Apply, after which the renderer's mesh is the combined one.
    result.Mesh->BindPoses = sourceRenderer.GetMesh()->BindPoses;
    Apply(sourceRenderer, result);
}

SkinnedMeshCombiner::CombineResult SkinnedMeshCombiner::Combine(Ptr<Node> combineSource, Ptr<Node> boneRoot,
                                                                bool includeInactive) {
    const RefList<SkinnedMeshRenderer> renderers = combineSource->GetAllBelow<SkinnedMeshRenderer>(includeInactive);
    if (renderers.empty()) return {};
    const Skeleton skeleton(boneRoot);
    std::vector<Part> parts;
    RefList<Node> bones;
    std::vector<BindPose> poses;
    for (const Ref<SkinnedMeshRenderer>& renderer : renderers) {
        // The count before this renderer's bones are added is the number of its first one, so
        // AddBonesOf has to follow. Bones aren't shared between renderers: two that hang on the
        // same node list it twice, each with its own bind pose.
        AddParts(parts, *renderer, static_cast<int32_t>(bones.size()));
        skeleton.AddBonesOf(*renderer, bones);
        const std::vector<BindPose>& meshPoses = renderer->GetMesh()->BindPoses;
        poses.insert(poses.end(), meshPoses.begin(), meshPoses.end());
        // Keeps poses and bones at the same numbers. If a mesh had 1 pose for 2 bones, the poses
        // of the next renderer would otherwise start one place too early; surplus poses are cut
        // off.
        poses.resize(bones.size());
    }
    CombineResult result = Merge(parts, renderers[0]->SharedMaterial());
    result.Mesh->BindPoses = std::move(poses);
    result.Bones = std::move(bones);
    return result;
}

bool SkinnedMeshCombiner::CombineAndMakeSkinnedMeshRender(Ptr<Node> combineSource, Ptr<Node> boneRoot, Ptr<Node> target,
                                                          bool includeInactive) {
    // Before the target gets its renderer, which would otherwise be found too if the target lay
    // below the source. It also leaves the target untouched when there is nothing to combine.
    const CombineResult result = Combine(combineSource, boneRoot, includeInactive);
    if (!result.Mesh) return false;
    Ptr<SkinnedMeshRenderer> combined = target->GetOrAdd<SkinnedMeshRenderer>();
    combined->Bones = result.Bones;
    Apply(*combined, result);
    return true;
}

void SkinnedMeshCombiner::CloneSkinnedMeshRenderer(const SkinnedMeshRenderer& render, Ptr<Node> target,
                                                   Ptr<Node> boneRoot) {
    const Skeleton skeleton(boneRoot);
    RefList<Node> bones;
    skeleton.AddBonesOf(render, bones);
    Ptr<SkinnedMeshRenderer> clone = target->GetOrAdd<SkinnedMeshRenderer>();
    clone->SetMesh(render.GetMesh());
    clone->Bones = std::move(bones);
    clone->RootBone = render.RootBone ? skeleton.Find(render.RootBone->Name()) : nullptr;
    clone->SetSharedMaterials(render.SharedMaterials());
    // Works on the clone alone: a combined mesh is a new one, so the source keeps its own. With
    // fewer than two materials both go on sharing the same mesh.
    CombineMaterialsForSubMeshes(*clone);
}

void AutoSkinnedMeshCombiner::OnWake() {
    if (Ptr<SkinnedMeshRenderer> renderer = Get<SkinnedMeshRenderer>())
        SkinnedMeshCombiner::CombineMaterialsForSubMeshes(*renderer);
}
