#include "engine/world/MeshRenderer.h"

#include "engine/core/OrderedMap.h"
#include "engine/core/Slot.h"

namespace {

Slot<OrderedMap<PrimitiveShape, Ref<Mesh>>> plainShapes;  // shared by all that have one

std::vector<Vector3> PlacesIn(const Mesh& mesh, const Matrix& place) {
    std::vector<Vector3> places;
    places.reserve(mesh.Vertices.size());
    for (const Vector3& vertex : mesh.Vertices) places.push_back(place.Point(vertex));
    return places;
}

// Triangles of a mesh whose points stand at these places.
WorldPiece PieceOf(const Mesh& mesh, const std::vector<Vector3>& places, std::span<const int32_t> triangles) {
    WorldPiece piece;
    piece.oneSided = true;
    piece.vertices.reserve(places.size());
    for (size_t at = 0; at < places.size(); ++at)
        piece.vertices.push_back({places[at], at < mesh.Uv.size() ? mesh.Uv[at] : Vector2(),
                                  at < mesh.Colors.size() ? Color32(mesh.Colors[at]) : Color32()});
    piece.triangles.reserve(triangles.size());
    const auto exists = [&](int32_t corner) { return static_cast<size_t>(corner) < places.size(); };
    for (size_t i = 0; i + 2 < triangles.size(); i += 3)
        if (const auto corners = triangles.subspan(i, 3); std::ranges::all_of(corners, exists))
            piece.triangles.insert(piece.triangles.end(), corners.begin(), corners.end());
    return piece;
}

}  // namespace

WorldPiece MeshPiece(const Mesh& mesh, const Matrix& place) {
    return PieceOf(mesh, PlacesIn(mesh, place), mesh.Triangles);
}

Ptr<Mesh> MeshRenderer::GetMesh() const {
    if (mesh) return mesh;
    Ref<Mesh>& plain = (*plainShapes)[shape];
    if (!plain) plain = Mesh::OfShape(shape);
    return mesh = plain;
}

void MeshRenderer::SetShape(PrimitiveShape newShape) {
    shape = newShape;
    mesh = nullptr;
}

Bounds MeshRenderer::WorldBounds() const {
    Bounds own = GetMesh()->GetBounds();
    Ptr<Node> node = GetNode();
    Vector3 min = own.Min(), max = own.Max();
    Bounds bounds{node->WorldPoint(min), {}};
    for (int corner = 1; corner < 8; ++corner)
        bounds.Encapsulate(
            node->WorldPoint({corner & 1 ? max.x : min.x, corner & 2 ? max.y : min.y, corner & 4 ? max.z : min.z}));
    return bounds;
}

std::vector<Vector3> MeshRenderer::Places() const { return PlacesIn(*GetMesh(), GetNode()->ToWorld()); }

void MeshRenderer::Paint(const Camera&, std::vector<WorldPiece>& pieces) const {
    const Mesh& shown = *GetMesh();
    const std::vector<Vector3> places = Places();
    for (size_t part = 0; part < shown.SubMeshCount(); ++part) {
        pieces.push_back(PieceOf(shown, places, shown.TrianglesOf(part)));
        if (shown.SubMeshCount() > 1) pieces.back().material = static_cast<int>(part);
        if (Glows) pieces.back().oneSided = false;
    }
}

void MeshRenderer::ListFields(Fields& f) {
    WorldRenderer::ListFields(f);
    f("mesh", mesh)("shape", shape)("glows", Glows);
}

// ---- with a skeleton ----

std::vector<Vector3> SkinnedMeshRenderer::Places() const {
    const Mesh& mesh = *GetMesh();
    const Matrix& own = GetNode()->ToWorld();
    std::vector<Matrix> toWorld;  // from the mesh's points, as each bone takes them along
    for (size_t i = 0; i < std::min(Bones.size(), mesh.BindPoses.size()); ++i)
        toWorld.push_back(Bones[i] ? Bones[i]->ToWorld() * mesh.BindPoses[i].ToBone() : own);

    std::vector<Vector3> places = MeshRenderer::Places();
    for (size_t i = 0; i < std::min(places.size(), mesh.BoneWeights.size()); ++i) {
        const BoneWeight& weight = mesh.BoneWeights[i];
        Vector3 place = places[i];
        for (int k = 0; k < 4; ++k)
            if (const auto bone = static_cast<size_t>(weight.Bones[k]); weight.Weights[k] != 0 && bone < toWorld.size())
                place += (toWorld[bone].Point(mesh.Vertices[i]) - places[i]) * weight.Weights[k];
        places[i] = place;
    }
    return places;
}

Bounds SkinnedMeshRenderer::WorldBounds() const {
    const std::vector<Vector3> places = Places();
    Bounds bounds{places.empty() ? GetNode()->Position() : places[0], {}};
    for (const Vector3& place : places) bounds.Encapsulate(place);
    return bounds;
}

void SkinnedMeshRenderer::ListFields(Fields& f) {
    MeshRenderer::ListFields(f);
    f("bones", Bones)("rootBone", RootBone);
}
