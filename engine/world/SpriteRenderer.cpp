/*
 * Builds the quads of a sprite and places them in the world by the node's matrix. SpritePiece does
 * the geometry for both the bounds and the painting, so the two agree on where the picture stands.
 * DistanceTo goes the other way: it brings a ray into the picture's own units and reads the pixel
 * that it meets.
 */
#include "engine/world/SpriteRenderer.h"

WorldPiece SpritePiece(const Sprite& sprite, const Matrix& place, const Color& color) {
    WorldPiece piece;
    piece.texture = sprite.GetTexture();
    // A sprite of 100 by 100 pixels with its pivot at 50, 50 and 100 pixels in a unit reaches from
    // -0.5 to 0.5.
    Vector2 low = -sprite.Pivot() / sprite.PixelsPerUnit(), high = low + sprite.Size() / sprite.PixelsPerUnit();
    Vector4 uv = sprite.OuterUv();

    // A large one is split into tiles, as a triangle shows its picture without perspective.
    constexpr float largest = 256, tile = 128;
    const float longerSide = std::min<float>(std::max(sprite.Size().x, sprite.Size().y), Texture::LargestSide);
    // Up to 256 pixels one quad is enough; 300 gives 2 tiles along each side, so 4 quads.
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
    // Flipping comes before the node's own placement, so the picture is mirrored about its pivot.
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

std::optional<float> SpriteRenderer::DistanceTo(const Ray& ray) const {
    if (!Picture || !Picture->GetTexture()) return {};
    constexpr uint8_t visibleAlpha = 128;
    const Matrix toPicture = Place().Inverse();
    const Vector3 from = toPicture.Point(ray.origin), step = toPicture.Point(ray.At(1)) - from;
    if (step.z == 0) return {};
    // The step is the ray's own step from 0 to 1, seen in picture space, so this is still a
    // distance along the ray: from z -10 with a step of 0.5 the plane is met at 20.
    const float distance = -from.z / step.z;
    const Vector2 pixel = (from + step * distance).XY() * Picture->PixelsPerUnit() + Picture->Pivot();
    const Rect& part = Picture->Part();
    if (distance < 0 || !Rect(0, 0, part.width, part.height).Contains(pixel)) return {};
    const Color32 color =
        Picture->GetTexture()->Pixel(static_cast<int>(part.x + pixel.x), static_cast<int>(part.y + pixel.y));
    if (color.a < visibleAlpha) return {};
    return distance;
}

void SpriteRenderer::ListFields(Fields& f) {
    WorldRenderer::ListFields(f);
    f("sprite", Picture)("color", Shade)("flipX", FlipX)("flipY", FlipY);
}
