/*
 * Keeps which part of a texture a sprite shows, and the outline that it is drawn with. Create
 * fills in the fields and then calls OnLoaded, which checks the part, replaces missing values and
 * makes an outline of four points if there is none. Hull looks at the pixels instead and has
 * LineAround draw a convex line around those that can be seen.
 */
#include "engine/draw/Sprite.h"

#include <stdexcept>

Ref<Sprite> Sprite::Create(Ptr<Texture> texture, const Rect& part, Vector2 pivot, float pixelsPerUnit) {
    if (!texture) throw std::invalid_argument("a sprite without a texture");
    Ref<Sprite> sprite = Make<Sprite>();
    sprite->texture = texture;
    sprite->part = part;
    sprite->pivot = pivot;
    sprite->pixelsPerUnit = pixelsPerUnit;
    sprite->OnLoaded();
    return sprite;
}

Ref<Sprite> Sprite::Create(Ptr<Texture> texture, Vector2 pivot) {
    return Create(texture, {0, 0, texture->Size().x, texture->Size().y}, pivot);
}

void Sprite::ListFields(Fields& f) {
    f("texture", texture)("part", part)("pivot", pivot)("border", border);
    f("pixelsPerUnit", pixelsPerUnit)("outline", outline)("triangles", triangles);
}

void Sprite::OnLoaded() {
    if (!texture) return;
    // A part that was never set means the whole texture.
    if (part == Rect{}) part = {0, 0, texture->Size().x, texture->Size().y};
    bool inside = part.x >= 0 && part.y >= 0 && part.width > 0 && part.height > 0 && part.XMax() <= texture->Size().x &&
                  part.YMax() <= texture->Size().y;
    if (!inside)
        throw std::invalid_argument(Format("the sprite {0} doesn't lie in its texture of {1} x {2} pixels", Name(),
                                           texture->Width(), texture->Height()));
    // Also catches what isn't a number.
    if (!(pixelsPerUnit > 0)) pixelsPerUnit = 100;
    if (outline.size() >= 3) return SetOutline(std::move(outline), std::move(triangles));  // checks them
    Vector4 uv = OuterUv();
    // Left bottom, left top, right top, right bottom. The triangles share the line from 0 to 2, in
    // the order by which Painting::Draw knows a quad.
    outline = {{uv.x, uv.y}, {uv.x, uv.w}, {uv.z, uv.w}, {uv.z, uv.y}};
    triangles = {0, 1, 2, 2, 3, 0};
}

Vector4 Sprite::OuterUv() const {
    if (!texture) return {0, 0, 1, 1};
    Vector2 size = texture->Size();
    return {part.x / size.x, part.y / size.y, part.XMax() / size.x, part.YMax() / size.y};
}

void Sprite::SetOutline(std::vector<Vector2> uv, std::vector<int> newTriangles) {
    // All indices are checked before anything is taken over, so that a throw leaves the members as
    // they are.
    for (int index : newTriangles)
        if (index < 0 || index >= static_cast<int>(uv.size()))
            throw std::invalid_argument(
                Format("a triangle of the sprite {0} names a point that it doesn't have", Name()));
    outline = std::move(uv);
    triangles = std::move(newTriangles);
    // Cuts off an unfinished triangle: 7 indices become 6.
    triangles.resize(triangles.size() / 3 * 3);
}

namespace {

// The convex line around some points: up their right side and down the left one, leaving out what lies inside.
std::vector<Vector2> LineAround(std::vector<Vector2> points) {
    // Sorted from the bottom up; the first round makes the right side, and the second, over the
    // reversed points, the left one.
    std::sort(points.begin(), points.end(), [](Vector2 a, Vector2 b) { return a.y != b.y ? a.y < b.y : a.x < b.x; });
    std::vector<Vector2> line;
    for (int side = 0; side < 2; ++side) {
        // Keeps the second round from removing points of the first.
        const size_t first = line.size();
        for (Vector2 point : points) {
            while (line.size() >= first + 2) {
                Vector2 a = line[line.size() - 1] - line[line.size() - 2], b = point - line[line.size() - 2];
                // Only a turn to the left stays. For (0, 0), (1, 0), (2, 0) this is 1 * 0 - 0 * 2
                // = 0, so the middle point goes, as do doubles.
                if (a.x * b.y - a.y * b.x > 0) break;
                line.pop_back();
            }
            line.push_back(point);
        }
        // The last point is also the first of the next round.
        line.pop_back();
        std::reverse(points.begin(), points.end());
    }
    return line;
}

}  // namespace

std::vector<Vector2> Sprite::Hull() const {
    constexpr int rows = 24;  // that are looked at
    constexpr uint8_t visibleAlpha = 128;
    std::vector<Vector2> edges;
    Vector2 size = part.Size();
    for (int row = 0; texture && row <= rows; ++row) {
        // At a height of 48, row 1 looks at y = 2, and row 24 would be at 48, beyond the top, so
        // it takes 47.
        int y = std::min(static_cast<int>(size.y * row / rows), static_cast<int>(size.y) - 1);
        int left = 0, right = static_cast<int>(size.x) - 1;
        auto isClear = [&](int x) {
            return texture->Pixel(static_cast<int>(part.x) + x, static_cast<int>(part.y) + y).a < visibleAlpha;
        };
        while (left <= right && isClear(left)) ++left;
        while (right > left && isClear(right)) --right;
        if (left > right) continue;
        float height = static_cast<float>(row) / rows;
        edges.push_back({left / size.x, height});
        // One further, to the right side of that pixel.
        edges.push_back({(right + 1) / size.x, height});
    }
    // Each visible row gives two points, so one row alone makes no area; then the whole rectangle
    // counts.
    if (edges.size() < 3) return {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
    return LineAround(std::move(edges));
}
