#pragma once
// Letters. A font that lacks a character asks the next: first DejaVu Sans, then one with Chinese, then
// others, last colour emoji.
// Measures are those of size 1 and grow with the size, whether drawn or not.

#include <unordered_map>

#include "engine/draw/Texture.h"

struct FontGlyph {
    Vector4 uv;        // left, bottom, right, top in the glyph texture
    Vector2 min, max;  // pixels around the place of the pen; equal for one that shows nothing
    bool isColored = false;
};

class Font final : public Asset {
public:
    static Ref<Font> Default();

    float Ascent() const;
    float Descent() const;  // below 0
    float Advance(char32_t character, bool bold = false);

    static float DrawnPixels(float pixels);  // the nearest size at which letters are drawn
    // Its picture at such a size. All glyphs share one texture; when their places there change, so does the layout's
    // number, and meshes that lead into it must be filled anew.
    const FontGlyph& GetGlyph(char32_t character, float pixels, bool bold = false);
    static Ptr<Texture> GlyphTexture();
    static uint32_t GlyphLayout();

    // One emoji, of as many characters as it takes, in colours. None when it can't be drawn.
    static Ref<Texture> DrawEmoji(const std::string& emoji, int width, int height);

    void ReadBytes(std::string_view bytes) override;

private:
    struct Shape {
        int face = -1;  // among all that are open; below 0: nothing shows
        uint32_t glyph = 0;
        float advance = 0;
    };
    const Shape& Find(char32_t character, bool bold);

    int own = -1;
    std::unordered_map<char32_t, Shape> shapes[2];  // plain and bold
};
