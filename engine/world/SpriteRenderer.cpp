#include "engine/world/SpriteRenderer.h"

WorldPiece SpritePiece(const Sprite& sprite, const Matrix& place, const Color& color) {
    WorldPiece piece;
    piece.texture = sprite.GetTexture();
    Vector2 low = -sprite.Pivot() / sprite.PixelsPerUnit(), high = low + sprite.Size() / sprite.PixelsPerUnit();
    Vector4 uv = sprite.OuterUv();

    // A large one is split into tiles, as a triangle shows its picture without perspective.
    constexpr float largest = 256, tile = 128;
    const float longerSide = std::min<float>(std::max(sprite.Size().x, sprite.Size().y), Texture::LargestSide);
    const int tiles = longerSide > largest ? static_cast<int>(longerSide / tile) : 1;
    for (int index = 0; index < tiles * tiles; ++index) {
        const Vector2 tileCorner{static_cast<float>(index % tiles), static_cast<float>(index / tiles)};
        for (Vector2 corner : {Vector2{0, 0}, {0, 1}, {1, 1}, {1, 0}}) {
            const Vector2 at = (tileCorner + corner) / static_cast<float>(tiles);
            piece.vertices.push_back({place.Point({std::lerp(low.x, high.x, at.x), std::lerp(low.y, high.y, at.y)}),
                                      {std::lerp(uv.x, uv.z, at.x), std::lerp(uv.y, uv.w, at.y)},
                                      color});
        }
        for (int corner : {0, 1, 2, 2, 3, 0}) piece.triangles.push_back(index * 4 + corner);
    }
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
