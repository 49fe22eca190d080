#pragma once
// The picture of a letter or an emoji, as FreeType draws it.

#include <ft2build.h>
#include FT_FREETYPE_H

#include <span>
#include <vector>

#include "engine/math/Vector.h"

// A glyph, and its place among those that are drawn with it, in the units of its face.
struct PlacedGlyph {
    uint32_t glyph = 0;
    int x = 0, y = 0;
    auto operator<=>(const PlacedGlyph&) const = default;
};

struct GlyphPicture {
    static constexpr float EmojiHeight = 1.17f;  // for size 1

    int left = 0, bottom = 0, width = 0, height = 0;  // in pixels, from the place of the pen
    std::vector<Color32> colors;                      // none: the glyph shows nothing

    static GlyphPicture OfEmoji(FT_Face face, uint32_t glyph, float pixels);
    // All glyphs in one picture. `hinting`: FreeType's load flags; `isBold`: thickens letters whose font has no bold
    // ones.
    static GlyphPicture OfLetters(FT_Face face, std::span<const PlacedGlyph> glyphs, float pixels, int32_t hinting,
                                  bool isBold);
    // An emoji as its font has it, which is larger than any text, in another size.
    static std::vector<Color32> Shrunk(const FT_Bitmap& emoji, int width, int height);
};
