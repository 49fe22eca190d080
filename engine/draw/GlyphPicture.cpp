/*
 * Turns glyphs loaded by FreeType into pictures, top row first, with their place relative to the
 * pen. Emojis are colour bitmaps of a fixed size that are averaged down to the wanted one. Letters
 * are rendered one by one from their outlines and then united in one white picture, where alpha
 * alone carries the shape. A face has a single glyph slot that each load overwrites, so pixels are
 * copied out before the next glyph. Whatever can't be drawn gives an empty picture.
 */
#include "engine/draw/GlyphPicture.h"

#include FT_OUTLINE_H

#include <algorithm>
#include <climits>
#include <cmath>

namespace {

// From `first` to before `end`.
struct PixelRange {
    int first, end;
};

// Of an emoji, whose colours come premultiplied, blue first.
Color32 AverageColor(const FT_Bitmap& emoji, PixelRange rows, PixelRange columns) {
    int sum[4] = {};
    for (int row = rows.first; row < rows.end; ++row)
        for (int column = columns.first; column < columns.end; ++column)
            for (int channel = 0; channel < 4; ++channel)
                sum[channel] += emoji.buffer[row * emoji.pitch + column * 4 + channel];
    // Colours are divided by the alpha sum, not by the pixel count, so clear pixels don't darken
    // an edge. One opaque red pixel beside a clear one has the sums 255 for red and alpha: red
    // stays 255, and alpha becomes 255 / 2 = 127.
    const int alphaSum = sum[3], pixelCount = (rows.end - rows.first) * (columns.end - columns.first);
    if (alphaSum <= 0) return {0, 0, 0, 0};
    const auto color = [&](int channel) { return static_cast<uint8_t>(std::min(sum[channel] * 255 / alphaSum, 255)); };
    return {color(2), color(1), color(0), static_cast<uint8_t>(alphaSum / pixelCount)};
}

// One glyph of several that are drawn as one.
struct GlyphPart {
    // Upwards is positive: `top` is the height of the upper edge above the baseline, and Bottom()
    // falls below 0 for letters that reach under it.
    int left = 0, top = 0, width = 0, height = 0;  // in pixels, from the place of the pen
    std::vector<uint8_t> alphas;                   // the top row first

    int Right() const { return left + width; }
    int Bottom() const { return top - height; }
};

constexpr float unitsInPixel = 64;  // of FreeType's sizes and outlines

// The face has its size. A part without width shows nothing, and neither does a letter that can't be drawn.
GlyphPart DrawPart(FT_Face face, const PlacedGlyph& placed, float pixels, int32_t hinting, bool isBold) {
    constexpr float thickening = 24;  // what the letter's size is divided by
    if (FT_Load_Glyph(face, placed.glyph, hinting) != 0) return {};
    FT_GlyphSlot slot = face->glyph;
    // At 48 pixels the strength is 48 * 64 / 24 = 128, which is two pixels.
    if (isBold) FT_Outline_Embolden(&slot->outline, static_cast<FT_Pos>(pixels * unitsInPixel / thickening));
    // The loaded outline is already in 64ths of a pixel, but places are in units of the face. At
    // 32 pixels and 2048 units the scale is 1, so an x of 512 moves the glyph by 512 / 64 = 8
    // pixels. Moving it before rendering keeps fractions of a pixel and puts the shift into
    // bitmap_left and bitmap_top.
    const float scale = pixels * unitsInPixel / static_cast<float>(face->units_per_EM);
    FT_Outline_Translate(&slot->outline, std::lround(static_cast<float>(placed.x) * scale),
                         std::lround(static_cast<float>(placed.y) * scale));
    if (FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL) != 0 || slot->bitmap.pixel_mode != FT_PIXEL_MODE_GRAY) return {};
    GlyphPart part{slot->bitmap_left, slot->bitmap_top, static_cast<int>(slot->bitmap.width),
                   static_cast<int>(slot->bitmap.rows)};
    // Row by row, as the pitch may be larger than the width.
    for (int y = 0; y < part.height; ++y) {
        const uint8_t* row = slot->bitmap.buffer + static_cast<ptrdiff_t>(y) * slot->bitmap.pitch;
        part.alphas.insert(part.alphas.end(), row, row + part.width);
    }
    return part;
}

void AddPart(GlyphPicture& picture, const GlyphPart& part) {
    // The part must lie within the picture, which OfLetters ensures by taking the bounds from the
    // same parts. With a bottom of -2 and a height of 12 the top is 10, so a part with top 7
    // begins in row 3.
    const int top = picture.bottom + picture.height;
    for (int y = 0; y < part.height; ++y)
        for (int x = 0; x < part.width; ++x) {
            const size_t at = static_cast<size_t>(top - part.top + y) * picture.width + part.left - picture.left + x;
            uint8_t& alpha = picture.colors[at].a;
            // Where parts overlap the stronger one wins; a sum could exceed 255.
            alpha = std::max(alpha, part.alphas[static_cast<size_t>(y) * part.width + x]);
        }
}

}  // namespace

// ---- emojis ----

std::vector<Color32> GlyphPicture::Shrunk(const FT_Bitmap& emoji, int width, int height) {
    // Neighbouring ranges meet without gaps: 10 source pixels shrunk to 4 give 0-2, 2-5, 5-7 and
    // 7-10. Each holds at least one pixel, even when enlarging, or AverageColor would divide by 0.
    const auto sourceOf = [](int pixel, int size, unsigned sourceSize) {
        const int source = static_cast<int>(sourceSize), first = pixel * source / size;
        return PixelRange{first, std::max((pixel + 1) * source / size, first + 1)};
    };
    std::vector<Color32> shrunk;
    shrunk.reserve(static_cast<size_t>(width) * height);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            shrunk.push_back(AverageColor(emoji, sourceOf(y, height, emoji.rows), sourceOf(x, width, emoji.width)));
    return shrunk;
}

GlyphPicture GlyphPicture::OfEmoji(FT_Face face, uint32_t glyph, float pixels) {
    constexpr float descent = -0.22f;  // for size 1
    if (FT_Load_Glyph(face, glyph, FT_LOAD_COLOR) != 0) return {};
    const FT_Bitmap& bitmap = face->glyph->bitmap;
    if (bitmap.rows == 0 || bitmap.pixel_mode != FT_PIXEL_MODE_BGRA) return {};
    // At 20 pixels the height is 23, and a bitmap of 136 by 128 becomes 136 * 23 / 128 = 24 wide.
    // Tiny sizes still get one pixel.
    const int height = std::max(static_cast<int>(pixels * EmojiHeight), 1);
    const int width = std::max(static_cast<int>(bitmap.width) * height / static_cast<int>(bitmap.rows), 1);
    return {0, static_cast<int>(std::round(pixels * descent)), width, height, Shrunk(bitmap, width, height)};
}

// ---- letters ----

GlyphPicture GlyphPicture::OfLetters(FT_Face face, std::span<const PlacedGlyph> glyphs, float pixels, int32_t hinting,
                                     bool isBold) {
    // At 72 dpi a point is a pixel, and a width of 0 means the same as the height. DrawPart relies
    // on this size.
    FT_Set_Char_Size(face, 0, static_cast<FT_F26Dot6>(pixels * unitsInPixel), 72, 72);
    std::vector<GlyphPart> parts;
    int left = INT_MAX, bottom = INT_MAX, right = INT_MIN, top = INT_MIN;
    for (const PlacedGlyph& each : glyphs) {
        GlyphPart part = DrawPart(face, each, pixels, hinting, isBold);
        // An empty part has zeros for its bounds, which would stretch the picture to the pen.
        if (part.alphas.empty()) continue;
        left = std::min(left, part.left);
        right = std::max(right, part.Right());
        bottom = std::min(bottom, part.Bottom());
        top = std::max(top, part.top);
        parts.push_back(std::move(part));
    }
    if (parts.empty()) return {};
    GlyphPicture all{left, bottom, right - left, top - bottom};
    all.colors.resize(static_cast<size_t>(all.width) * all.height, {255, 255, 255, 0});
    for (const GlyphPart& part : parts) AddPart(all, part);
    return all;
}
