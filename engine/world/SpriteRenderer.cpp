#include "engine/world/SpriteRenderer.h"

WorldPiece SpritePiece(const Sprite& sprite, const Matrix& place, const Color& color) {
    WorldPiece piece;
    piece.texture = sprite.GetTexture();
    Vector2 low = -sprite.Pivot() / sprite.PixelsPerUnit(), high = low + sprite.Size() / sprite.PixelsPerUnit();
    Vector4 uv = sprite.OuterUv();
    piece.vertices = {{place.Point({low.x, low.y}), {uv.x, uv.y}, color},
                      {place.Point({low.x, high.y}), {uv.x, uv.w}, color},
                      {place.Point({high.x, high.y}), {uv.z, uv.w}, color},
                      {place.Point({high.x, low.y}), {uv.z, uv.y}, color}};
    piece.triangles = {0, 1, 2, 2, 3, 0};
    return piece;
}

Matrix SpriteRenderer::Place() const {
    return GetNode()->ToWorld() * Matrix::Placed({}, {}, {FlipX ? -1.0f : 1.0f, FlipY ? -1.0f : 1.0f, 1});
}

Bounds SpriteRenderer::WorldBounds() const {
    Bounds bounds{GetNode()->Position(), {}};
    if (Picture)
        for (const WorldVertex& vertex : SpritePiece(*Picture, Place(), {}).vertices) bounds.Encapsulate(vertex.place);
    return bounds;
}

void SpriteRenderer::Paint(const Camera&, std::vector<WorldPiece>& pieces) const {
    if (Picture) pieces.push_back(SpritePiece(*Picture, Place(), Shade));
}

void SpriteRenderer::ListFields(Fields& f) {
    WorldRenderer::ListFields(f);
    f("sprite", Picture)("color", Shade)("flipX", FlipX)("flipY", FlipY);
}
