#pragma once
// Letters. A font that lacks a character asks the next: first Open Sans, then DejaVu, then one with Chinese, then
// others, last colour emoji. Measures are those of size 1 and grow with the size, whether drawn or not.

#include <string>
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

    // In some scripts, such as those of Hindi, Thai and Arabic, letters change their forms and places beside each
    // other. These are the ranges from Hebrew to Burmese and Khmer, and the two invisible characters that join and
    // separate letters.
    static bool IsShaped(char32_t character) {
        return character >= 0x590 && (character < 0x10A0 || (character >= 0x1780 && character < 0x1800) ||
                                      character == 0x200C || character == 0x200D);
    }
    // For a row of such letters: the character to measure and draw for each of them, or 0 for one that is drawn
    // together with those before it. The result is valid until the next call.
    const std::u32string& Shape(const std::u32string& letters, bool bold = false);

    static float DrawnPixels(float pixels);  // the nearest size at which letters are drawn
    // A character's picture at such a size. All glyphs share one texture. When they move there, the layout's number
    // changes, and meshes that use them must be filled anew.
    const FontGlyph& GetGlyph(char32_t character, float pixels, bool bold = false);
    static Ptr<Texture> GlyphTexture();
    static uint32_t GlyphLayout();

    // One emoji, of as many characters as it takes, in colours. None when it can't be drawn.
    static Ref<Texture> DrawEmoji(const std::string& emoji, int width, int height);

    void ReadBytes(std::string_view bytes) override;

private:
    struct Letter {
        int face = -1;  // among all that are open; below 0: nothing shows
        uint32_t glyph = 0;
        float advance = 0;
    };
    const Letter& Find(char32_t character, bool bold);
    static Letter LetterIn(int face, char32_t character);
    struct Run {
        size_t end;  // behind its last letter
        int face;    // below 0: nothing shows
    };
    Run RunFrom(size_t first, const std::u32string& letters, bool bold);

    int ownFace = -1;                               // that ReadBytes opened
    std::unordered_map<char32_t, Letter> found[2];  // plain and bold
    std::unordered_map<std::u32string, std::u32string> shaped[2];
};
