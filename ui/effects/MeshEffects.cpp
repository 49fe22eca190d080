/*
 * Rewrites finished vertices before they are drawn, and greys graphics by exchanging their
 * material. The outline and the spacing rely on four vertices in a row for each letter, while the
 * gradients treat the mesh as one whole. GraphicColorSetter works apart from these, passing one
 * private material to its targets.
 */
#include "ui/effects/MeshEffects.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/ui/text/Text.h"

namespace {

// A letter's corners, from the upper left one clockwise, are moved outwards by the line's width. Graphic::CacheOutlined
// draws the line from the values that they get here.
void OutlineLetter(UiVertex* corners, float lineWidth) {
    constexpr Vector2 outwards[] = {{-1, 1}, {1, 1}, {1, -1}, {-1, -1}};
    const UiVertex &upperRight = corners[1], &lowerLeft = corners[3];
    const Vector2 size = upperRight.position.XY() - lowerLeft.position.XY();
    // Quads without an area have nothing to outline, and would divide by zero below.
    if (size.x <= 0 || size.y <= 0) return;
    const Vector2 from = lowerLeft.uv[0], to = upperRight.uv[0];
    // The line's width in uv: a letter 10 wide that spans 0.1 of the picture gets 0.015 for a line
    // of 1.5. Moving the uvs along with the corners keeps the letter's own scale.
    const Vector2 widthInPicture{(to.x - from.x) / size.x * lineWidth, (to.y - from.y) / size.y * lineWidth};
    for (int i = 0; i < 4; ++i) {
        corners[i].position += Vector3(outwards[i] * lineWidth);
        corners[i].uv[0] += outwards[i] * widthInPicture;
        corners[i].uv[1] = widthInPicture;
        // The letter's former uv bounds are kept, since uv[0] now reaches past them in the
        // picture.
        corners[i].tangent = {from.x, from.y, to.x, to.y};
    }
}

// The gradient runs over the whole mesh, and always includes its pivot.
void PaintGradient(MeshBuilder& mesh, float Vector3::* axis, const Color& low, const Color& high) {
    // Starting at 0 brings in the pivot: with vertices from 20 to 100, the one at 20 is already a
    // fifth of the way to the high colour.
    float from = 0, to = 0;
    for (const UiVertex& vertex : mesh.vertices) {
        from = std::min(from, vertex.position.*axis);
        to = std::max(to, vertex.position.*axis);
    }
    // Also true for an empty mesh.
    if (to <= from) return;
    for (UiVertex& vertex : mesh.vertices)
        vertex.color = Color32(Lerp(low, high, (vertex.position.*axis - from) / (to - from)));
}

}  // namespace

void UITextOutline::ModifyMesh(MeshBuilder& mesh) {
    for (size_t first = 0; first + 4 <= mesh.vertices.size(); first += 4) OutlineLetter(&mesh.vertices[first], Size);
}

// Effects before it may have drawn the whole text several times. The last unit is the text's end, which isn't drawn.
void TextSpacing::ModifyMesh(MeshBuilder& mesh) {
    Ptr<Text> text = Get<Text>();
    if (text == nullptr) return Log::Error("Missing Text component");
    const std::vector<TextLayout::Unit>& units = text->GetLayout().Units();
    if (units.size() < 2) return;
    int line = 0, letter = 0;
    for (size_t quad = 0; quad < mesh.vertices.size() / 4; ++quad) {
        // Finds the letter within repeated copies: with 5 units, 4 are drawn, so quad 6 is letter
        // 2 of the second copy.
        const size_t at = quad % (units.size() - 1);
        const TextLayout::Unit& unit = units[at];
        if (at == 0 || unit.line != line) letter = 0;
        line = unit.line;
        // With a spacing of 3, the third letter moves by 6, to the left in text that runs that
        // way.
        const float offset = Spacing * static_cast<float>(unit.toLeft ? -letter : letter);
        for (size_t corner = 0; corner < 4; ++corner) mesh.vertices[quad * 4 + corner].position.x += offset;
        // Units without a width add no gap for those after them.
        if (unit.width > 0) ++letter;
    }
}

void HorizontalGradient::ModifyMesh(MeshBuilder& mesh) { PaintGradient(mesh, &Vector3::x, Left, Right); }
void VerticalGradient::ModifyMesh(MeshBuilder& mesh) { PaintGradient(mesh, &Vector3::y, Bottom, Top); }

void GraphicColorSetter::UpdateColor(float grey) {
    // Made on first use, so turning off what was never on changes nothing. The copy keeps the
    // shared material unaltered.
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
