#include "engine/world/MeshRenderer.h"

#include "engine/world/Light.h"

namespace {

// How bright a side is: full towards the light, never dark.
float Brightness(const Vector3& normal) {
    Ptr<Light> light = Light::Current();
    Vector3 from = light ? -light->GetNode()->Forward() : Vector3(0.4f, 0.8f, -0.45f);
    return 0.55f + 0.45f * std::max(Dot(normal, from), 0.0f) * (light ? light->Intensity : 1);
}

}  // namespace

WorldPiece MeshPiece(const Mesh& mesh, const Matrix& place) {
    WorldPiece piece;
    piece.oneSided = true;
    piece.vertices.reserve(mesh.Triangles.size());
    for (size_t i = 0; i + 2 < mesh.Triangles.size(); i += 3) {
        size_t first = piece.vertices.size();
        for (int corner = 0; corner < 3; ++corner) {
            size_t at = static_cast<size_t>(mesh.Triangles[i + corner]);
            if (at >= mesh.Vertices.size()) continue;
            piece.vertices.push_back({place.Point(mesh.Vertices[at]), at < mesh.Uv.size() ? mesh.Uv[at] : Vector2(),
                                      at < mesh.Colors.size() ? Color32(mesh.Colors[at]) : Color32()});
        }
        if (piece.vertices.size() != first + 3) {
            piece.vertices.resize(first);
            continue;
        }
        const Vector3 &a = piece.vertices[first].place, &b = piece.vertices[first + 1].place,
                      &c = piece.vertices[first + 2].place;
        float light = std::min(Brightness(Cross(b - a, c - a).Normalized()), 1.0f);
        for (size_t corner = first; corner < first + 3; ++corner) {
            piece.vertices[corner].light = light;
            piece.triangles.push_back(static_cast<int>(corner));
        }
    }
    return piece;
}

Ptr<Mesh> MeshRenderer::GetMesh() const {
    if (!mesh) mesh = Mesh::OfShape(shape);
    return mesh;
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

void MeshRenderer::Paint(const Camera&, std::vector<WorldPiece>& pieces) const {
    pieces.push_back(MeshPiece(*GetMesh(), GetNode()->ToWorld()));
    if (!Glows) return;
    pieces.back().oneSided = false;
    for (WorldVertex& vertex : pieces.back().vertices) vertex.light = 1;
}

void MeshRenderer::ListFields(Fields& f) {
    WorldRenderer::ListFields(f);
    f("mesh", mesh)("shape", shape)("glows", Glows);
}
