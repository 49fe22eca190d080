/*
 * Lays out a text and turns its letters into quads that stand in the world. SettingsOf translates
 * the fields for the layout, and both the bounds and the painting use it, so they measure the same
 * text. TextPiece scales the layout to the wanted height and asks the camera how large that
 * appears, which sets the fineness of the letters.
 */
#include "engine/world/TextMesh.h"

#include "engine/world/Camera.h"

namespace {

constexpr int ownSize = 13;  // of a font that is asked for none

float UnitsOf(const TextMesh& mesh) { return mesh.CharacterSize / 10; }  // in the world, for one of the layout

TextSettings SettingsOf(const TextMesh& mesh) {
    TextSettings settings;
    settings.font = mesh.Letters ? mesh.Letters : Font::Default();
    settings.size = static_cast<float>(mesh.FontSize > 0 ? mesh.FontSize : ownSize);
    settings.wraps = settings.truncates = false;
    settings.anchor = mesh.Anchor;
    settings.color = mesh.Shade;
    return settings;
}

}  // namespace

WorldPiece TextPiece(const std::string& words, const TextSettings& settings, float height, const Matrix& place,
                     const Camera& camera) {
    Vector3 origin = place.Column(3);
    // World units for one of the layout: with font size 13 and character size 1, Paint asks for a
    // height of 1.3, which gives 0.1.
    const float scale = height / settings.size;
    TextSettings drawn = settings;
    drawn.pixelScale =
        Distance(camera.WorldToScreen(origin), camera.WorldToScreen(origin + camera.GetNode()->Up() * scale));
    TextLayout layout;
    layout.Populate(words, drawn);
    WorldPiece piece;
    piece.texture = Font::GlyphTexture();
    const std::vector<UiVertex> vertices = layout.Vertices();
    const auto corner = [&](size_t at) -> WorldVertex {
        return {place.Point(vertices[at].position * scale), vertices[at].uv[0], vertices[at].color};
    };
    // Four vertices make a quad, so 12 of them are two letters and the end.
    for (size_t i = 0; i + 8 <= vertices.size(); i += 4) {  // the last quad is the text's end
        // A quad whose opposite corners coincide covers nothing and is left out.
        if (vertices[i].position == vertices[i + 2].position) continue;
        piece.AddQuad({corner(i), corner(i + 1), corner(i + 2), corner(i + 3)});
    }
    return piece;
}

Bounds TextMesh::WorldBounds() const {
    TextLayout layout;
    TextSettings settings = SettingsOf(*this);
    layout.Populate(Words, settings);
    // Large enough whichever way it is anchored, and as deep, in case it lies or is turned.
    Vector2 extent = layout.Size() * UnitsOf(*this);
    // Extents count from the middle, so a text 4 wide gets 4 to each side and fits even if it
    // starts or ends at the node.
    return {GetNode()->Position(), Vector3(extent.x, extent.y, std::max(extent.x, extent.y)) * GetNode()->Scale()};
}

void TextMesh::Paint(const Camera& camera, std::vector<WorldPiece>& pieces) const {
    constexpr float edgeWidth = 0.07f;  // of a letter's height
    TextSettings settings = SettingsOf(*this);
    const float height = settings.size * UnitsOf(*this);
    const Matrix place = GetNode()->ToWorld();
    const WorldPiece letters = TextPiece(Words, settings, height, place, camera);
    if (Edge.a > 0)
        for (const Vector3 side : {Vector3(-1, -1, 0), {-1, 1, 0}, {1, -1, 0}, {1, 1, 0}}) {
            // At a height of 1.3 each copy moves 0.091 along both axes of the text.
            const Vector3 offset = place.Direction(side * (height * edgeWidth));
            WorldPiece& edge = pieces.emplace_back(letters);
            for (WorldVertex& vertex : edge.vertices) {
                vertex.place = vertex.place + offset;
                // The edge fades together with the letters.
                vertex.color = Edge.WithAlpha(Edge.a * Shade.a);
            }
        }
    // Added last, so that the letters lie over their edges.
    pieces.push_back(letters);
}

void TextMesh::ListFields(Fields& f) {
    WorldRenderer::ListFields(f);
    f("text", Words)("font", Letters)("fontSize", FontSize)("characterSize", CharacterSize)("anchor", Anchor);
    f("color", Shade)("edge", Edge);
}
