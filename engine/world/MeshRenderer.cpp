/*
 * Turns meshes into pieces of triangles that stand in the world, ready to be drawn. Paint fetches
 * the mesh, places its points once and cuts out one piece for each part. A renderer without a mesh
 * of its own gets the shared one of its shape on first use. With a skeleton, the points start
 * where the node puts them and are then drawn towards the bones by weight.
 */
#include "engine/world/MeshRenderer.h"

#include "engine/core/OrderedMap.h"
#include "engine/core/Slot.h"

namespace {

Slot<OrderedMap<PrimitiveShape, Ref<Mesh>>> plainShapes;  // shared by all that have one

std::vector<Vector3> WorldPointsOf(const Mesh& mesh, const Matrix& toWorld) {
    std::vector<Vector3> points;
    points.reserve(mesh.Vertices.size());
    for (const Vector3& vertex : mesh.Vertices) points.push_back(toWorld.Point(vertex));
    return points;
}

// Triangles of a mesh whose points stand here in the world. The piece has only the points from the first to the last of
// them: each part of a mesh usually has its own.
WorldPiece PieceOf(const Mesh& mesh, const std::vector<Vector3>& points, std::span<const int32_t> triangles) {
    WorldPiece piece;
    piece.oneSided = true;
    piece.triangles.reserve(triangles.size());
    // A negative index becomes huge as an unsigned number, so one comparison covers both ends. A
    // triangle with a single bad corner is left out whole.
    const auto exists = [&](int32_t corner) { return static_cast<size_t>(corner) < points.size(); };
    for (size_t i = 0; i + 2 < triangles.size(); i += 3)
        if (const auto corners = triangles.subspan(i, 3); std::ranges::all_of(corners, exists))
            for (int32_t corner : corners) piece.triangles.push_back(corner);
    if (piece.triangles.empty()) return piece;
    const auto [lowest, highest] = std::ranges::minmax(piece.triangles);
    const auto first = static_cast<size_t>(lowest), last = static_cast<size_t>(highest);
    // The corners are counted anew from the first point taken along: 40, 41, 42 become 0, 1, 2.
    // `lowest` is a value of its own, so it stays the same while the list changes.
    for (int& corner : piece.triangles) corner -= lowest;
    piece.vertices.reserve(last - first + 1);
    // Uv and Colors may be shorter than the points; what is missing gets the default.
    for (size_t at = first; at <= last; ++at)
        piece.vertices.push_back({points[at], at < mesh.Uv.size() ? mesh.Uv[at] : Vector2(),
                                  at < mesh.Colors.size() ? Color32(mesh.Colors[at]) : Color32()});
    return piece;
}

}  // namespace

// The whole mesh as one piece, whatever its parts, and without a renderer.
WorldPiece TrianglesAt(const Mesh& mesh, const Matrix& place) {
    return PieceOf(mesh, WorldPointsOf(mesh, place), mesh.Triangles);
}

// Remembers the shape's mesh in `mesh`, though it is const. That mesh belongs to all renderers of
// the shape, so a change to its points shows in all of them; Mesh::Copy gives one to change
// freely.
Ptr<Mesh> MeshRenderer::GetMesh() const {
    if (mesh) return mesh;
    Ref<Mesh>& plain = (*plainShapes)[shape];
    if (!plain) plain = Mesh::OfShape(shape);
    return mesh = plain;
}

void MeshRenderer::SetShape(PrimitiveShape newShape) {
    shape = newShape;
    // Otherwise GetMesh would go on returning the former mesh.
    mesh = nullptr;
}

Bounds MeshRenderer::WorldBounds() const {
    const Bounds local = GetMesh()->GetBounds();
    const Matrix& toWorld = GetNode()->ToWorld();
    Vector3 extents;
    // Each half axis of the mesh's box is taken into the world and its absolute parts are added
    // up. A unit cube turned by 45 degrees around z gets extents of about (0.71, 0.71, 0.5). The
    // result holds all points but can be wider than they need.
    for (int axis = 0; axis < 3; ++axis) {
        const Vector3 reach = toWorld.Column(axis) * local.extents[axis];
        extents += {std::abs(reach.x), std::abs(reach.y), std::abs(reach.z)};
    }
    return {toWorld.Point(local.center), extents};
}

std::vector<Vector3> MeshRenderer::WorldPoints() const { return WorldPointsOf(*GetMesh(), GetNode()->ToWorld()); }

void MeshRenderer::Paint(const Camera&, std::vector<WorldPiece>& pieces) const {
    const Mesh& drawnMesh = *GetMesh();
    const std::vector<Vector3> points = WorldPoints();
    for (size_t subMesh = 0; subMesh < drawnMesh.SubMeshCount(); ++subMesh) {
        pieces.push_back(PieceOf(drawnMesh, points, drawnMesh.TrianglesOf(subMesh)));
        // A mesh with a single part keeps the piece's default material.
        if (drawnMesh.SubMeshCount() > 1) pieces.back().material = static_cast<int>(subMesh);
        // What glows is seen from behind, too.
        if (Glows) pieces.back().oneSided = false;
    }
}

void MeshRenderer::ListFields(Fields& f) {
    WorldRenderer::ListFields(f);
    f("mesh", mesh)("shape", shape)("glows", Glows);
}

// ---- with a skeleton ----

std::vector<Vector3> SkinnedMeshRenderer::WorldPoints() const {
    const Mesh& mesh = *GetMesh();
    const Matrix& ownToWorld = GetNode()->ToWorld();
    std::vector<Matrix> toWorld;  // from the mesh's points, as each bone takes them along
    // From the mesh to the bone as it stood when bound, and from there to where the bone is now. A
    // missing bone counts as the node itself.
    for (size_t i = 0; i < std::min(Bones.size(), mesh.BindPoses.size()); ++i)
        toWorld.push_back(Bones[i] ? Bones[i]->ToWorld() * mesh.BindPoses[i].ToBone() : ownToWorld);

    std::vector<Vector3> points = MeshRenderer::WorldPoints();
    for (size_t i = 0; i < std::min(points.size(), mesh.BoneWeights.size()); ++i) {
        const BoneWeight& weight = mesh.BoneWeights[i];
        // Each bone pulls the point from its plain place by its weight: at x = 2, a bone that
        // wants 6 with weight 0.25 moves it to 3. Weight that is missing from a sum of 1 thus
        // stays with the node. The plain place is needed for all four bones, so it is overwritten
        // only after the loop.
        Vector3 position = points[i];
        for (int k = 0; k < 4; ++k)
            if (const auto bone = static_cast<size_t>(weight.Bones[k]); weight.Weights[k] != 0 && bone < toWorld.size())
                position += (toWorld[bone].Point(mesh.Vertices[i]) - points[i]) * weight.Weights[k];
        points[i] = position;
    }
    return points;
}

Bounds SkinnedMeshRenderer::WorldBounds() const {
    // Bones can carry points far out of the mesh's own box, so the bounds come from the placed
    // points, which are worked out anew at each call.
    const std::vector<Vector3> points = WorldPoints();
    Bounds bounds{points.empty() ? GetNode()->Position() : points[0], {}};
    for (const Vector3& place : points) bounds.Encapsulate(place);
    return bounds;
}

void SkinnedMeshRenderer::ListFields(Fields& f) {
    MeshRenderer::ListFields(f);
    f("bones", Bones)("rootBone", RootBone);
}
