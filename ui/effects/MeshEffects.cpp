#include "ui/effects/MeshEffects.h"

#include <algorithm>

void TextSpacing::ModifyMesh(MeshBuilder& mesh) {
    float last = 0;
    int letter = 0;
    for (size_t quad = 0; quad + 4 <= mesh.vertices.size(); quad += 4) {
        const float left = mesh.vertices[quad].position.x;
        letter = quad > 0 && left > last ? letter + 1 : 0;  // further left: a new line
        last = left;
        for (size_t i = 0; i < 4; ++i) mesh.vertices[quad + i].position.x += Spacing * static_cast<float>(letter);
    }
}

namespace {

// The range always holds the pivot.
void Paint(MeshBuilder& mesh, float Vector3::*axis, const Color& low, const Color& high) {
    float from = 0, to = 0;
    for (const UiVertex& vertex : mesh.vertices) {
        from = std::min(from, vertex.position.*axis);
        to = std::max(to, vertex.position.*axis);
    }
    if (to <= from) return;
    for (UiVertex& vertex : mesh.vertices)
        vertex.color = Color32(Lerp(low, high, (vertex.position.*axis - from) / (to - from)));
}

}  // namespace

void HorizontalGradient::ModifyMesh(MeshBuilder& mesh) { Paint(mesh, &Vector3::x, Left, Right); }
void VerticalGradient::ModifyMesh(MeshBuilder& mesh) { Paint(mesh, &Vector3::y, Bottom, Top); }

void GraphicColorSetter::UpdateColor(float grey) {
    if (!mColorSetterMaterial && grey > 0 && ColorChangeable) mColorSetterMaterial = ColorChangeable->Copy();
    if (!mColorSetterMaterial) return;
    mColorSetterMaterial->SetFloat("_IsGray", grey);
    mColorSetterMaterial->SetColor("_GrayMulColor", MulColor);
    for (const Ref<Graphic>& target : Targets)
        if (target) target->SetMaterial(mColorSetterMaterial);
}

void GraphicColorSetter::OnDestroy() { Destroy(std::exchange(mColorSetterMaterial, nullptr)); }

void GraphicColorSetter::ListFields(Fields& f) {
    f("colorChangeable", ColorChangeable)("color", MulColor)("targets", Targets);
}
