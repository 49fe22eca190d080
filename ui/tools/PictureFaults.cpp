/*
 * Measures how strongly a picture is enlarged where it is really drawn, and puts the first fault
 * it finds into words. FaultOfPicture has the image build its mesh and compares, for one triangle
 * after another, the size on the screen with the size of the texture part it shows, both in
 * pixels. The cheap tests on these sizes come first. Only a triangle that fails them has its
 * texture pixels read by HasShapes, which drops parts where stretching can't be noticed.
 */
#include "ui/tools/PictureFaults.h"

#include <algorithm>
#include <cmath>

#include "engine/device/Screen.h"
#include "engine/text/Format.h"

namespace {

constexpr float widthOfPhone = 1080;
constexpr float blurred = 2.15f, squashed = 1.25f;  // from here on
constexpr float smallest = 18;                      // pixels, which are a millimetre

float ContrastOf(Color32 a, Color32 b) {
    // Each channel is weighted with its alpha before the comparison, so two fully transparent
    // pixels are equal whatever colours they hold. The result lies between 0 and 255.
    const auto part = [&](int one, int other) { return std::abs(one * a.a - other * b.a) / 255; };
    return static_cast<float>(std::max({part(a.r, b.r), part(a.g, b.g), part(a.b, b.b), std::abs(a.a - b.a)}));
}

// Gradients and lines look the same when they are stretched. Only where neighbouring pixels differ strongly in both
// directions is there a shape.
bool HasShapes(Texture& picture, const Rect& part) {
    constexpr float strongly = 64;
    constexpr int enough = 8;
    int across = 0, up = 0;
    // Both loops end one pixel early, as each pixel is compared with its right and its next
    // neighbour, which must still lie in the part. A straight upright edge counts in `across`
    // alone, so it never makes a shape by itself.
    for (int y = static_cast<int>(part.y); y + 1 < static_cast<int>(part.YMax()); ++y)
        for (int x = static_cast<int>(part.x); x + 1 < static_cast<int>(part.XMax()); ++x) {
            const Color32 pixel = picture.Pixel(x, y);
            across += ContrastOf(pixel, picture.Pixel(x + 1, y)) > strongly;
            up += ContrastOf(pixel, picture.Pixel(x, y + 1)) > strongly;
            if (std::min(across, up) >= enough) return true;
        }
    return false;
}

// Glows, waiting rings and the corners of frames are soft anyway, and players' photos, which have no name, are small.
bool MayBeBlurred(const Image& image) {
    const Sprite& sprite = *image.ShownSprite();
    const std::string& name = sprite.Name();
    const bool isFaint = image.GetColor().a < 0.5f;
    return isFaint || sprite.Border() != Vector4() || name.empty() || name.starts_with("glow_") ||
           name.starts_with("busy_");
}

// What a triangle shows, and where.
struct Piece {
    Vector2 place;  // in units
    Rect part;      // of the texture, in pixels

    Piece(const MeshBuilder& mesh, const int* corners, Vector2 texture) {
        const UiVertex& first = mesh.vertices[corners[0]];
        // The corners may come in any order and the picture may be mirrored: taking the lowest and
        // highest values keeps both sizes from being negative. With uv from 0.25 to 0.75 on a
        // texture 256 wide, the part begins at 64 and is 128 wide.
        Vector2 low = first.position.XY(), high = low, lowUv = first.uv[0], highUv = lowUv;
        for (int corner : {corners[1], corners[2]}) {
            const UiVertex& vertex = mesh.vertices[corner];
            low = LowCorner(low, vertex.position.XY());
            high = HighCorner(high, vertex.position.XY());
            lowUv = LowCorner(lowUv, vertex.uv[0]);
            highUv = HighCorner(highUv, vertex.uv[0]);
        }
        const Vector2 from = lowUv * texture, size = highUv * texture - from;
        place = high - low;
        part = {from.x, from.y, size.x, size.y};
    }
};

}  // namespace

std::string FaultOfPicture(Image& image, Vector2 scale) {
    const Ptr<Sprite> sprite = image.ShownSprite();
    const Ptr<Texture> texture = sprite ? sprite->GetTexture() : nullptr;
    if (!texture || Cast<RenderTexture>(texture)) return "";
    MeshBuilder mesh;
    image.OnPopulateMesh(mesh);
    // Converts from this screen to the phone: with a scale of 2 on a screen 720 wide, a unit takes
    // 2 * 1080 / 720 = 3 pixels there.
    const Vector2 pixelsOfUnit = scale * (widthOfPhone / Screen::Size().x);
    for (size_t i = 0; i + 2 < mesh.indices.size(); i += 3) {
        const Piece piece(mesh, &mesh.indices[i], texture->Size());
        const Vector2 place = piece.place * pixelsOfUnit;
        // Besides sparing tiny pieces, this keeps the divisions below away from a width or height
        // of zero.
        if (std::min({place.x, place.y, piece.part.width, piece.part.height}) < smallest) continue;
        const float across = place.x / piece.part.width, up = place.y / piece.part.height;
        const float larger = std::max(across, up);
        // A part of 100 x 100 pixels drawn at 300 x 100 has across 3 and up 1, and is squashed, as
        // 3 > 1 * 1.25. Drawn at 300 x 300 it is only blurred, as 3 > 2.15. If both hold, the
        // squashing is reported.
        const bool isSquashed = larger > std::min(across, up) * squashed;
        const bool isBlurred = larger > blurred && !MayBeBlurred(image);
        if (!(isSquashed || isBlurred) || !HasShapes(*texture, piece.part)) continue;
        return isSquashed
                   ? Format("squashes {0}: {1:F1} times as wide, {2:F1} times as high", sprite->Name(), across, up)
                   : Format("blurs {0}: it is drawn {1:F1} times too small", sprite->Name(), larger);
    }
    return "";
}
