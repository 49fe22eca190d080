#include "engine/draw/Font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include <hb-ft.h>

#include <cstring>
#include <stdexcept>

#include "engine/core/Slot.h"
#include "engine/draw/FontFiles.h"
#include "engine/io/Files.h"

std::string FontPath(const std::string& name) {
    for (const std::string& folder : {Files::ProgramFolder() + "/fonts/", std::string("/usr/share/fonts/truetype/")})
        if (Files::Exists(folder + name)) return folder + name;
    return "";
}

namespace {

// Asked in this order for a character; tools/install.sh brings them.
struct FontFile {
    const char *plain, *bold;
};
constexpr FontFile files[] = {{"dejavu/DejaVuSans.ttf", "dejavu/DejaVuSans-Bold.ttf"},
                              {"wqy/wqy-microhei.ttc", "wqy/wqy-microhei.ttc"},
                              {"tlwg/Loma.ttf", "tlwg/Loma-Bold.ttf"},  // Thai
                              {"lohit-devanagari/Lohit-Devanagari.ttf", "lohit-devanagari/Lohit-Devanagari.ttf"},
                              {"noto/NotoColorEmoji.ttf", "noto/NotoColorEmoji.ttf"}};
constexpr int fileCount = std::size(files), emojiFile = fileCount - 1;
constexpr float emojiHeight = 1.17f, emojiDescent = -0.22f;  // for size 1
constexpr float largestGlyph = 256;                          // in pixels; larger ones are stretched
constexpr int smallestSide = 512, largestSide = 4096;        // of the texture
constexpr char32_t missing = 0xFFFD;

uint32_t glyphLayout = 0;  // never starts anew in a process

struct Face {
    FT_Face face = nullptr;
    std::unique_ptr<std::string> bytes;  // of one that content brought
    bool isThickened = false;
};

// All open faces, and the texture with their glyphs, filled row by row.
struct Glyphs {
    FT_Library library = nullptr;
    std::vector<Face> faces;
    int opened[2][fileCount];  // places in `faces`: plain and bold
    std::unordered_map<uint64_t, FontGlyph> drawn;
    Ref<Texture> texture;
    int x = 1, y = 1, rowHeight = 0;  // the first pixel stays clear

    Glyphs() {
        FT_Init_FreeType(&library);
        for (auto& row : opened) std::fill(std::begin(row), std::end(row), -2);
        texture = Texture::Create(smallestSide, smallestSide);
    }
    ~Glyphs() {
        for (const Face& each : faces)
            if (each.face) FT_Done_Face(each.face);
        FT_Done_FreeType(library);
    }

    int Open(int file, bool bold) {
        int& place = opened[bold][file];
        if (place != -2) return place;
        const char* name = bold ? files[file].bold : files[file].plain;
        FT_Face face = nullptr;
        if (FT_New_Face(library, FontPath(name).c_str(), 0, &face) != 0) {
            Log::Error("the font {0} is missing", name);
            return place = -1;
        }
        if (FT_HAS_FIXED_SIZES(face)) FT_Select_Size(face, 0);
        faces.push_back({face, nullptr, bold && std::strcmp(files[file].plain, files[file].bold) == 0});
        return place = static_cast<int>(faces.size()) - 1;
    }

    Rect Reserve(int width, int height);
    FontGlyph Draw(const Face& face, uint32_t glyph, float pixels);
};
Slot<Glyphs> glyphs;
Slot<Ref<Font>> defaultFont;

// Colour pictures come premultiplied, blue first, and larger than any text.
std::vector<Color32> ShrinkPicture(const FT_Bitmap& from, int width, int height) {
    std::vector<Color32> to(static_cast<size_t>(width) * height, Color32(0, 0, 0, 0));
    int fromWidth = static_cast<int>(from.width), fromHeight = static_cast<int>(from.rows);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            int left = x * fromWidth / width, right = std::max((x + 1) * fromWidth / width, left + 1);
            int top = y * fromHeight / height, bottom = std::max((y + 1) * fromHeight / height, top + 1);
            int sum[4] = {}, count = (right - left) * (bottom - top);
            for (int row = top; row < bottom; ++row)
                for (int column = left; column < right; ++column)
                    for (int part = 0; part < 4; ++part) sum[part] += from.buffer[row * from.pitch + column * 4 + part];
            auto color = [&](int part) { return static_cast<uint8_t>(std::min(sum[part] * 255 / sum[3], 255)); };
            if (sum[3] > 0)
                to[static_cast<size_t>(y) * width + x] = {color(2), color(1), color(0),
                                                          static_cast<uint8_t>(sum[3] / count)};
        }
    return to;
}

float AdvanceOf(FT_Face face, uint32_t glyph) {
    if (FT_HAS_FIXED_SIZES(face)) {
        const FT_Bitmap_Size& size = face->available_sizes[0];
        return emojiHeight * static_cast<float>(size.width) / static_cast<float>(size.height);
    }
    if (FT_Load_Glyph(face, glyph, FT_LOAD_NO_SCALE) != 0) return 0;
    return static_cast<float>(face->glyph->metrics.horiAdvance) / static_cast<float>(face->units_per_EM);
}

struct LineMeasure {
    float ascent = 0.93f, descent = -0.24f;
};

// Of a font's own face, or the first of all.
LineMeasure LineOf(int face) {
    if (face < 0) face = glyphs->Open(0, false);
    if (face < 0) return {};
    FT_Face from = glyphs->faces[face].face;
    float size = from->units_per_EM;
    return {static_cast<float>(from->ascender) / size, static_cast<float>(from->descender) / size};
}

// A place in the texture; with no room left it grows, and once it can't, it starts anew.
Rect Glyphs::Reserve(int width, int height) {
    if (x + width + 1 > texture->Width()) {
        x = 1;
        y += rowHeight + 1;
        rowHeight = 0;
    }
    if (y + height + 1 > texture->Height()) {
        ++glyphLayout;
        int side = texture->Height() * 2;
        if (side <= largestSide) {
            texture->Extend(side, side);
            for (auto& [key, glyph] : drawn)
                glyph.uv = {glyph.uv.x / 2, glyph.uv.y / 2, glyph.uv.z / 2, glyph.uv.w / 2};
        } else {
            drawn.clear();
            texture = Texture::Create(smallestSide, smallestSide);
            x = y = 1;
            rowHeight = 0;
        }
        return Reserve(width, height);
    }
    Rect place{static_cast<float>(x), static_cast<float>(y), static_cast<float>(width), static_cast<float>(height)};
    x += width + 1;
    rowHeight = std::max(rowHeight, height);
    return place;
}

FontGlyph Glyphs::Draw(const Face& from, uint32_t glyph, float pixels) {
    FT_Face face = from.face;
    FontGlyph result;
    result.isColored = FT_HAS_FIXED_SIZES(face);
    if (result.isColored) {
        if (FT_Load_Glyph(face, glyph, FT_LOAD_COLOR) != 0) return result;
    } else {
        FT_Set_Char_Size(face, 0, static_cast<FT_F26Dot6>(pixels * 64), 72, 72);
        if (FT_Load_Glyph(face, glyph, FT_LOAD_TARGET_LIGHT) != 0) return result;
        if (from.isThickened) FT_Outline_Embolden(&face->glyph->outline, static_cast<FT_Pos>(pixels * 64 / 24));
        FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL);
    }
    const FT_Bitmap& bitmap = face->glyph->bitmap;
    int width = static_cast<int>(bitmap.width), height = static_cast<int>(bitmap.rows);
    if (width == 0 || height == 0) return result;
    std::vector<Color32> picture;
    if (result.isColored) {
        int shownHeight = std::max(static_cast<int>(pixels * emojiHeight), 1);
        width = std::max(width * shownHeight / height, 1);
        height = shownHeight;
        picture = ShrinkPicture(bitmap, width, height);
        result.min = {0, std::round(pixels * emojiDescent)};
    } else {
        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x) picture.push_back({255, 255, 255, bitmap.buffer[y * bitmap.pitch + x]});
        result.min = {static_cast<float>(face->glyph->bitmap_left),
                      static_cast<float>(face->glyph->bitmap_top - height)};
    }
    Rect place = Reserve(width, height);
    texture->SetPart(place, picture);
    Vector2 size = texture->Size();
    result.max = result.min + place.Size();
    result.uv = {place.x / size.x, place.y / size.y, place.XMax() / size.x, place.YMax() / size.y};
    return result;
}

}  // namespace

// ---- measures ----

Ref<Font> Font::Default() {
    if (!defaultFont.Get()) defaultFont.Get() = Make<Font>();
    return defaultFont.Get();
}

void Font::ReadBytes(std::string_view bytes) {
    Face face;
    face.bytes = std::make_unique<std::string>(bytes);
    if (FT_New_Memory_Face(glyphs->library, reinterpret_cast<const FT_Byte*>(face.bytes->data()),
                           static_cast<FT_Long>(face.bytes->size()), 0, &face.face) != 0)
        throw std::runtime_error("no font that can be read");
    glyphs->faces.push_back(std::move(face));
    own = static_cast<int>(glyphs->faces.size()) - 1;
}

const Font::Shape& Font::Find(char32_t character, bool bold) {
    auto [found, isNew] = shapes[bold].try_emplace(character);
    Shape& shape = found->second;
    if (!isNew) return shape;
    bool showsNothing = character < ' ' || (character >= 0x200B && character <= 0x200F) ||
                        (character >= 0x202A && character <= 0x202E) || (character >= 0x2060 && character <= 0x206F) ||
                        (character >= 0xFE00 && character <= 0xFE0F) || character == 0xFEFF || character == 0xAD;
    if (character == '\t') shape.advance = 4 * Find(' ', bold).advance;
    if (showsNothing) return shape;
    auto take = [&](int face) {
        if (face < 0) return false;
        FT_Face from = glyphs->faces[face].face;
        uint32_t glyph = FT_Get_Char_Index(from, character);
        if (glyph == 0) return false;
        shape = {face, glyph, AdvanceOf(from, glyph)};
        return true;
    };
    if (take(own) || (character >= 0x1F000 && take(glyphs->Open(emojiFile, false)))) return shape;
    for (int file = 0; file < fileCount; ++file)
        if (take(glyphs->Open(file, bold))) return shape;
    if (character != missing) shape = Shape(Find(missing, bold));
    return shape;
}

float Font::Advance(char32_t character, bool bold) { return Find(character, bold).advance; }

float Font::Ascent() const { return LineOf(own).ascent; }
float Font::Descent() const { return LineOf(own).descent; }

// ---- pictures ----

float Font::DrawnPixels(float pixels) { return std::round(std::clamp(pixels, 4.0f, largestGlyph) * 4) / 4; }

const FontGlyph& Font::GetGlyph(char32_t character, float pixels, bool bold) {
    static const FontGlyph nothing;
    const Shape& shape = Find(character, bold);
    if (shape.face < 0) return nothing;
    pixels = DrawnPixels(pixels);
    auto quarters = static_cast<uint64_t>(pixels * 4);
    uint64_t key = static_cast<uint64_t>(shape.face) << 56 | quarters << 32 | shape.glyph;
    auto found = glyphs->drawn.find(key);
    if (found != glyphs->drawn.end()) return found->second;
    FontGlyph glyph = glyphs->Draw(glyphs->faces[shape.face], shape.glyph, pixels);
    return glyphs->drawn[key] = glyph;
}

Ptr<Texture> Font::GlyphTexture() { return glyphs->texture; }
uint32_t Font::GlyphLayout() { return glyphLayout; }

Ref<Texture> Font::DrawEmoji(const std::string& emoji, int width, int height) {
    int place = glyphs->Open(emojiFile, false);
    if (place < 0 || emoji.empty()) return nullptr;
    FT_Face face = glyphs->faces[place].face;
    std::unique_ptr<hb_font_t, void (*)(hb_font_t*)> font(hb_ft_font_create_referenced(face), hb_font_destroy);
    std::unique_ptr<hb_buffer_t, void (*)(hb_buffer_t*)> buffer(hb_buffer_create(), hb_buffer_destroy);
    hb_buffer_add_utf8(buffer.get(), emoji.data(), static_cast<int>(emoji.size()), 0, -1);
    hb_buffer_guess_segment_properties(buffer.get());
    hb_shape(font.get(), buffer.get(), nullptr, 0);
    unsigned count;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer.get(), &count);
    for (unsigned i = 0; i < count; ++i) {
        if (infos[i].codepoint == 0 || FT_Load_Glyph(face, infos[i].codepoint, FT_LOAD_COLOR) != 0) return nullptr;
        const FT_Bitmap& bitmap = face->glyph->bitmap;
        if (bitmap.width == 0) continue;  // a sign that only changes others
        Ref<Texture> texture = Texture::Create(width, height);
        texture->SetPart({0, 0, texture->Size().x, texture->Size().y}, ShrinkPicture(bitmap, width, height));
        return texture;
    }
    return nullptr;
}
