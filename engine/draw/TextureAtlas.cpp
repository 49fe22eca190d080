/*
 * Packs textures into one square and tells where each ended up. PackTextures tries sides of 4, 8,
 * 16 and so on up to the largest, asking PlaceInRows each time whether everything fits. Once even
 * the largest is too small, it halves the textures until they do. Pixels are copied only after
 * that.
 */
#include "engine/draw/TextureAtlas.h"

#include <numeric>
#include <optional>

#include "engine/core/Sort.h"

namespace {

// In pixels, the tallest first. None when a square of this side is too small.
std::optional<std::vector<Rect>> PlaceInRows(const RefList<Texture>& textures, int side) {
    std::vector<size_t> order(textures.size());
    std::iota(order.begin(), order.end(), 0);
    SortByKey(order, [&](size_t i) { return -textures[i]->Height(); });
    std::vector<Rect> places(textures.size());
    int x = 0, y = 0, rowHeight = 0;
    for (size_t i : order) {
        const int width = textures[i]->Width(), height = textures[i]->Height();
        // With a side of 8, widths of 5 and 4 make 9, so the second opens a new row. A row's first
        // is its tallest, so none reaches into the next row.
        if (x + width > side) {
            y += rowHeight;
            x = rowHeight = 0;
        }
        if (width > side || y + height > side) return {};
        places[i] = {static_cast<float>(x), static_cast<float>(y), static_cast<float>(width),
                     static_cast<float>(height)};
        x += width;
        rowHeight = std::max(rowHeight, height);
    }
    return places;
}

std::vector<Color32> PixelsOf(Texture& texture) {  // the top row first
    std::vector<Color32> pixels;
    // Pixel counts rows from the bottom, SetPart takes the top one first: hence y runs downwards.
    for (int y = texture.Height(); y-- > 0;)
        for (int x = 0; x < texture.Width(); ++x) pixels.push_back(texture.Pixel(x, y));
    return pixels;
}

}  // namespace

TextureAtlas PackTextures(RefList<Texture> textures, int largestSide) {
    for (Ref<Texture>& each : textures)
        if (!each) each = Texture::Create(4, 4, {255, 255, 255, 255});
    int side = 4;
    std::optional<std::vector<Rect>> places = PlaceInRows(textures, side);
    for (; !places; places = PlaceInRows(textures, side)) {
        if (side < largestSide) {
            side = std::min(side * 2, largestSide);
            continue;
        }
        for (Ref<Texture>& each : textures)
            each = each->Scaled(std::max(each->Width() / 2, 1), std::max(each->Height() / 2, 1));
    }
    TextureAtlas atlas{Texture::Create(side, side), std::move(*places)};
    for (size_t i = 0; i < textures.size(); ++i) {
        Rect& area = atlas.Places[i];
        atlas.Picture->SetPart(area, PixelsOf(*textures[i]));
        // Only after SetPart, which needs pixels. An x of 64 in a side of 256 becomes 0.25.
        area = {area.x / side, area.y / side, area.width / side, area.height / side};
    }
    return atlas;
}
