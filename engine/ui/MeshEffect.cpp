/*
 * Puts shifted, recoloured copies of a graphic's mesh behind the original. Setters and switching
 * mark the graphic's vertices dirty, so that the mesh is built anew with the changed effect.
 */
#include "engine/ui/MeshEffect.h"

void MeshEffect::SetDirty() {
    if (Ptr<Graphic> graphic = GetGraphic()) graphic->SetVerticesDirty();
}

void MeshEffect::OnEnable() { SetDirty(); }
void MeshEffect::OnDisable() {
    if (GetNode()->IsActiveInTree()) SetDirty();  // else the graphic goes off with it
}

void Shadow::SetEffectColor(const Color& newColor) {
    color = newColor;
    SetDirty();
}

void Shadow::SetEffectDistance(Vector2 newDistance) {
    distance = newDistance;
    SetDirty();
}

void Shadow::SetUsesGraphicAlpha(bool use) {
    usesGraphicAlpha = use;
    SetDirty();
}

void Shadow::ListFields(Fields& f) { f("color", color)("distance", distance)("usesGraphicAlpha", usesGraphicAlpha); }

void Shadow::ModifyMesh(MeshBuilder& mesh) { AddCopies(mesh, {distance}); }

void Outline::ModifyMesh(MeshBuilder& mesh) {
    Vector2 d = EffectDistance();
    AddCopies(mesh, {{d.x, d.y}, {d.x, -d.y}, {-d.x, d.y}, {-d.x, -d.y}});
}

void Shadow::AddCopies(MeshBuilder& mesh, const std::vector<Vector2>& offsets) const {
    MeshBuilder original;
    // Leaves `mesh` empty, to be refilled with the copies first: the original's triangles have to
    // come last to be drawn over them.
    std::swap(original, mesh);
    Color32 drawn = color;
    std::vector<UiVertex> copy = original.vertices;
    for (Vector2 offset : offsets) {
        for (size_t i = 0; i < copy.size(); ++i) {
            const UiVertex& from = original.vertices[i];
            copy[i].position = from.position + Vector3(offset);
            copy[i].color = drawn;
            // The two alphas multiply: 128 on a vertex of 128 gives 128 * 128 / 255 = 64, so a
            // fading graphic takes its shadow along.
            if (usesGraphicAlpha) copy[i].color.a = static_cast<uint8_t>(drawn.a * from.color.a / 255);
        }
        mesh.AddStream(copy, original.indices);
    }
    mesh.AddStream(original.vertices, original.indices);
}
