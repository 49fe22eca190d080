#include "engine/draw/Font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include <hb-ft.h>

#include <cmath>
#include <cstring>
#include <map>
#include <span>
#include <stdexcept>

#include "engine/core/Slot.h"
#include "engine/draw/FontFiles.h"
#include "engine/draw/GlyphPicture.h"
#include "engine/io/Files.h"
#include "engine/time/Clock.h"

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
constexpr FontFile files[] = {{"open-sans/OpenSans-Semibold.ttf", "open-sans/OpenSans-ExtraBold.ttf"},
                              {"dejavu/DejaVuSans.ttf", "dejavu/DejaVuSans-Bold.ttf"},  // signs and rarer scripts
                              {"wqy/wqy-microhei.ttc", "wqy/wqy-microhei.ttc"},
                              {"tlwg/Loma.ttf", "tlwg/Loma-Bold.ttf"},  // Thai
                              {"lohit-devanagari/Lohit-Devanagari.ttf", "lohit-devanagari/Lohit-Devanagari.ttf"},
                              {"noto/NotoColorEmoji.ttf", "noto/NotoColorEmoji.ttf"}};
constexpr int fileCount = std::size(files), emojiFile = fileCount - 1;
constexpr float largestGlyph = 256;  // in pixels; larger ones are stretched. The widest letters are twice as wide
constexpr int smallestSide = 512, largestSide = 4096;  // of the texture, which must hold the widest letter
constexpr char32_t firstEmoji = 0x1F000;               // DejaVu has some of them, too, but without colours
// Signs are numbers beyond Unicode. Each means a GlyphGroup, which is then handled like a character.
constexpr char32_t missing = 0xFFFD, firstSign = 0x110000;
constexpr size_t longestSign = 16;  // characters; longer ones are only written to disturb others
constexpr size_t wordsRemembered = 5000;

uint32_t glyphLayout = 0;  // never reset within a process

struct Face {
    FT_Face face = nullptr;
    std::unique_ptr<std::string> bytes;  // of one that content brought
    bool isThickened = false;
    hb_font_t* shaper = nullptr;  // made at its first use
};

// Glyphs that are drawn as one, in the units of their face.
struct GlyphGroup {
    int face = -1, advance = 0;
    std::vector<PlacedGlyph> glyphs;
    auto operator<=>(const GlyphGroup&) const = default;
};

// All open faces, and the texture with their glyphs, filled row by row.
struct Glyphs {
    FT_Library library = nullptr;
    std::vector<Face> faces;   // none is closed before the end: letters and drawn glyphs name them by their places
    int opened[2][fileCount];  // places in `faces`, plain and bold, or one of the next two
    static constexpr int missingFile = -1, notYetOpened = -2;
    std::map<GlyphGroup, char32_t> signs;
    std::vector<const GlyphGroup*> groups;  // by sign, from the first one on
    hb_buffer_t* buffer = hb_buffer_create();
    std::unordered_map<uint64_t, FontGlyph> drawn;
    Ref<Texture> texture;
    int x = 1, y = 1, rowHeight = 0;   // where the next one goes: with a clear pixel around it, as neighbours blend
    uint64_t begunIn = 0, fullIn = 0;  // the frames in which the texture last began anew, and was full once more

    Glyphs() {
        FT_Init_FreeType(&library);
        for (auto& row : opened) std::fill(std::begin(row), std::end(row), notYetOpened);
        texture = Texture::Create(smallestSide, smallestSide);
    }
    ~Glyphs() {
        hb_buffer_destroy(buffer);
        for (const Face& each : faces) {
            hb_font_destroy(each.shaper);
            if (each.face) FT_Done_Face(each.face);
        }
        FT_Done_FreeType(library);
    }

    int Open(int file, bool bold) {
        int& index = opened[bold][file];
        if (index != notYetOpened) return index;
        const char* name = bold ? files[file].bold : files[file].plain;
        FT_Face face = nullptr;
        if (FT_New_Face(library, FontPath(name).c_str(), 0, &face) != 0) {
            Log::Error("the font {0} is missing", name);
            return index = missingFile;
        }
        if (FT_HAS_FIXED_SIZES(face)) FT_Select_Size(face, 0);
        faces.push_back({face, nullptr, bold && std::strcmp(files[file].plain, files[file].bold) == 0});
        return index = static_cast<int>(faces.size()) - 1;
    }

    // Shapes the characters in the buffer by the rules of their script and the face.
    std::span<const hb_glyph_info_t> Shape(int face);
    char32_t SignOf(GlyphGroup group);
    bool IsFull() const { return fullIn == Clock::FrameNumber(); }
    Rect Reserve(int width, int height);
    void MakeRoom();
    FontGlyph Draw(const Face& face, uint32_t glyph, float pixels);  // or a sign
};
Slot<Glyphs> glyphs;
Slot<Ref<Font>> defaultFont;

float AdvanceOf(FT_Face face, uint32_t glyph) {
    if (FT_HAS_FIXED_SIZES(face)) {
        const FT_Bitmap_Size& size = face->available_sizes[0];
        return GlyphPicture::EmojiHeight * static_cast<float>(size.width) / static_cast<float>(size.height);
    }
    if (FT_Load_Glyph(face, glyph, FT_LOAD_NO_SCALE) != 0) return 0;
    return static_cast<float>(face->glyph->metrics.horiAdvance) / static_cast<float>(face->units_per_EM);
}

struct LineMeasure {
    float ascent = 0.93f, descent = -0.24f;
};

// How far the letters of a face reach up and down. Without one, lines stand closer than the first face asks for: it
// leaves room for two accents above a capital.
LineMeasure LineOf(int face) {
    if (face < 0) return {};
    FT_Face ftFace = glyphs->faces[face].face;
    float size = ftFace->units_per_EM;
    return {static_cast<float>(ftFace->ascender) / size, static_cast<float>(ftFace->descender) / size};
}

// A place in the texture, unless that is full.
Rect Glyphs::Reserve(int width, int height) {
    if (x + width + 1 > texture->Width()) {
        x = 1;
        y += rowHeight + 1;
        rowHeight = 0;
    }
    if (y + height + 1 > texture->Height() || width + 2 > texture->Width()) {
        MakeRoom();
        return IsFull() ? Rect() : Reserve(width, height);
    }
    Rect area{static_cast<float>(x), static_cast<float>(y), static_cast<float>(width), static_cast<float>(height)};
    x += width + 1;
    rowHeight = std::max(rowHeight, height);
    return area;
}

// The texture grows, and once it can't, it starts anew: but only once in a frame, as all texts are drawn again then,
// and a stranger's message may have more letters than it can hold.
void Glyphs::MakeRoom() {
    const int side = texture->Height() * 2;
    if (side > largestSide && std::exchange(begunIn, Clock::FrameNumber()) == Clock::FrameNumber()) {
        fullIn = begunIn;
        return;
    }
    ++glyphLayout;
    if (side <= largestSide) {
        texture->Extend(side, side);
        for (auto& [key, glyph] : drawn) glyph.uv = {glyph.uv.x / 2, glyph.uv.y / 2, glyph.uv.z / 2, glyph.uv.w / 2};
        return;
    }
    drawn.clear();
    texture = Texture::Create(smallestSide, smallestSide);
    x = y = 1;
    rowHeight = 0;
}

std::span<const hb_glyph_info_t> Glyphs::Shape(int face) {
    Face& shaping = faces[face];
    if (!shaping.shaper) {
        hb_face_t* rules = hb_ft_face_create_referenced(shaping.face);
        shaping.shaper = hb_font_create(rules);
        hb_face_destroy(rules);
    }
    hb_buffer_guess_segment_properties(buffer);
    hb_shape(shaping.shaper, buffer, nullptr, 0);
    unsigned count;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
    return {infos, count};
}

char32_t Glyphs::SignOf(GlyphGroup group) {
    const auto next = static_cast<char32_t>(firstSign + groups.size());
    const auto [entry, isNew] = signs.try_emplace(std::move(group), next);
    if (isNew) groups.push_back(&entry->first);
    return entry->second;
}

FontGlyph Glyphs::Draw(const Face& from, uint32_t glyph, float pixels) {
    const PlacedGlyph alone{glyph};
    FontGlyph result;
    GlyphPicture picture;
    if (FT_HAS_FIXED_SIZES(from.face)) {
        result.isColored = true;
        picture = GlyphPicture::OfEmoji(from.face, glyph, pixels);
    } else if (glyph < firstSign) {
        picture = GlyphPicture::OfLetters(from.face, {&alone, 1}, pixels, FT_LOAD_TARGET_LIGHT, from.isThickened);
    } else {  // hinting would break the line from which Hindi's letters hang
        picture = GlyphPicture::OfLetters(from.face, groups[glyph - firstSign]->glyphs, pixels, FT_LOAD_NO_HINTING,
                                          from.isThickened);
    }
    if (picture.colors.empty()) return result;
    Rect area = Reserve(picture.width, picture.height);
    if (IsFull()) return result;
    texture->SetPart(area, picture.colors);
    Vector2 size = texture->Size();
    result.min = {static_cast<float>(picture.left), static_cast<float>(picture.bottom)};
    result.max = result.min + area.Size();
    result.uv = {area.x / size.x, area.y / size.y, area.XMax() / size.x, area.YMax() / size.y};
    return result;
}

}  // namespace

// ---- measures ----

Ref<Font> Font::Default() {
    if (!defaultFont.Get()) {
        defaultFont.Get() = Make<Font>();
        defaultFont.Get()->SetName("Open Sans");
    }
    return defaultFont.Get();
}

void Font::ReadBytes(std::string_view bytes) {
    Face face;
    face.bytes = std::make_unique<std::string>(bytes);
    if (FT_New_Memory_Face(glyphs->library, reinterpret_cast<const FT_Byte*>(face.bytes->data()),
                           static_cast<FT_Long>(face.bytes->size()), 0, &face.face) != 0)
        throw std::runtime_error("no font that can be read");
    glyphs->faces.push_back(std::move(face));
    ownFace = static_cast<int>(glyphs->faces.size()) - 1;
}

namespace {

// Control characters, and invisible ones that join, separate, turn or vary others.
bool ShowsNothing(char32_t c) {
    return c < ' ' || (c >= 0x200B && c <= 0x200F) || (c >= 0x202A && c <= 0x202E) || (c >= 0x2060 && c <= 0x206F) ||
           (c >= 0xFE00 && c <= 0xFE0F) || c == 0xFEFF || c == 0xAD;
}

}  // namespace

const Font::Letter& Font::Find(char32_t character, bool bold) {
    auto [entry, isNew] = found[bold].try_emplace(character);
    Letter& letter = entry->second;
    if (!isNew) return letter;
    if (character >= firstSign) {
        const GlyphGroup& group = *glyphs->groups[character - firstSign];
        return letter = {group.face, character,
                         static_cast<float>(group.advance) /
                             static_cast<float>(glyphs->faces[group.face].face->units_per_EM)};
    }
    if (character == '\t') letter.advance = 4 * Find(' ', bold).advance;
    if (ShowsNothing(character)) return letter;
    letter = LetterIn(ownFace, character);
    if (letter.face < 0 && character >= firstEmoji)
        letter = LetterIn(glyphs->Open(emojiFile, /*bold=*/false), character);
    for (int file = 0; file < fileCount && letter.face < 0; ++file)
        letter = LetterIn(glyphs->Open(file, bold), character);
    if (letter.face < 0 && character != missing) letter = Find(missing, bold);
    return letter;
}

// Without a face if that one lacks the character, or isn't there itself.
Font::Letter Font::LetterIn(int face, char32_t character) {
    if (face < 0) return {};
    FT_Face from = glyphs->faces[face].face;
    const uint32_t glyph = FT_Get_Char_Index(from, character);
    return glyph == 0 ? Letter{} : Letter{face, glyph, AdvanceOf(from, glyph)};
}

float Font::Advance(char32_t character, bool bold) { return Find(character, bold).advance; }

float Font::Ascent() const { return LineOf(ownFace).ascent; }
float Font::Descent() const { return LineOf(ownFace).descent; }

// ---- shapes ----

namespace {

using GroupsByLetter = std::map<size_t, GlyphGroup>;  // by the first letter that a group shows

GroupsByLetter ShapeRun(const std::u32string& letters, size_t first, size_t end, int face) {
    hb_buffer_clear_contents(glyphs->buffer);
    hb_buffer_add_utf32(glyphs->buffer, reinterpret_cast<const uint32_t*>(letters.data()),
                        static_cast<int>(letters.size()), static_cast<unsigned>(first), static_cast<int>(end - first));
    const std::span<const hb_glyph_info_t> placed = glyphs->Shape(face);
    const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(glyphs->buffer, nullptr);
    GroupsByLetter groups;
    for (size_t i = 0; i < placed.size(); ++i) {
        GlyphGroup& group = groups[placed[i].cluster];
        group.face = face;
        if (placed[i].codepoint == 0) continue;  // a mark that the font lacks
        group.glyphs.push_back({placed[i].codepoint, group.advance + positions[i].x_offset, positions[i].y_offset});
        group.advance += positions[i].x_advance;
    }
    return groups;
}

// The first letter of each group becomes its sign, and the others 0. `end`: of the last group.
void ReplaceBySigns(std::u32string& letters, size_t end, GroupsByLetter groups) {
    for (auto group = groups.begin(); group != groups.end(); ++group) {
        const size_t first = group->first, next = std::next(group) == groups.end() ? end : std::next(group)->first;
        if (group->second.glyphs.empty() || next - first > longestSign) continue;
        std::fill(letters.begin() + first, letters.begin() + next, 0);
        letters[first] = glyphs->SignOf(std::move(group->second));
    }
}

}  // namespace

const std::u32string& Font::Shape(const std::u32string& letters, bool bold) {
    const auto known = shaped[bold].find(letters);
    if (known != shaped[bold].end()) return known->second;
    if (shaped[bold].size() >= wordsRemembered) shaped[bold].clear();
    std::u32string& signs = shaped[bold][letters] = letters;  // what has no glyph in its script's font stays as it is
    for (size_t first = 0; first < letters.size();) {
        const Run run = RunFrom(first, letters, bold);
        if (run.face >= 0) ReplaceBySigns(signs, run.end, ShapeRun(letters, first, run.end, run.face));
        first = run.end;
    }
    return signs;
}

// The letters that are of one script and one face.
Font::Run Font::RunFrom(size_t first, const std::u32string& letters, bool bold) {
    hb_script_t script = HB_SCRIPT_COMMON;  // so far
    Run run{first, -1};
    for (; run.end < letters.size(); ++run.end) {
        const hb_script_t nextScript = hb_unicode_script(hb_unicode_funcs_get_default(), letters[run.end]);
        const int nextFace = Find(letters[run.end], bold).face;
        const bool hasScript = nextScript != HB_SCRIPT_COMMON && nextScript != HB_SCRIPT_INHERITED;
        if (hasScript && script != HB_SCRIPT_COMMON && nextScript != script) break;
        if (nextFace >= 0 && run.face >= 0 && nextFace != run.face) break;
        if (hasScript) script = nextScript;
        if (nextFace >= 0) run.face = nextFace;
    }
    return run;
}

// ---- pictures ----

float Font::DrawnPixels(float pixels) {
    constexpr float smallest = 4;  // also for a size that is no number
    return std::round((pixels > smallest ? std::min(pixels, largestGlyph) : smallest) * 4) / 4;
}

const FontGlyph& Font::GetGlyph(char32_t character, float pixels, bool bold) {
    static const FontGlyph nothing;
    const Letter& letter = Find(character, bold);
    if (letter.face < 0) return nothing;
    pixels = DrawnPixels(pixels);
    auto quarters = static_cast<uint64_t>(pixels * 4);
    uint64_t key = static_cast<uint64_t>(letter.face) << 56 | quarters << 32 | letter.glyph;
    auto drawn = glyphs->drawn.find(key);
    if (drawn != glyphs->drawn.end()) return drawn->second;
    if (glyphs->IsFull()) return nothing;
    FontGlyph glyph = glyphs->Draw(glyphs->faces[letter.face], letter.glyph, pixels);
    return glyphs->IsFull() ? nothing : glyphs->drawn[key] = glyph;  // a later frame may have room for it
}

Ptr<Texture> Font::GlyphTexture() { return glyphs->texture; }
uint32_t Font::GlyphLayout() { return glyphLayout; }

Ref<Texture> Font::DrawEmoji(const std::string& emoji, int width, int height) {
    int emojiFace = glyphs->Open(emojiFile, /*bold=*/false);
    if (emojiFace < 0 || emoji.empty()) return nullptr;
    FT_Face face = glyphs->faces[emojiFace].face;
    hb_buffer_clear_contents(glyphs->buffer);
    hb_buffer_add_utf8(glyphs->buffer, emoji.data(), static_cast<int>(emoji.size()), 0, -1);
    for (const hb_glyph_info_t& each : glyphs->Shape(emojiFace)) {
        if (each.codepoint == 0 || FT_Load_Glyph(face, each.codepoint, FT_LOAD_COLOR) != 0) return nullptr;
        const FT_Bitmap& bitmap = face->glyph->bitmap;
        if (bitmap.width == 0) continue;  // a character that only changes others
        if (bitmap.pixel_mode != FT_PIXEL_MODE_BGRA) return nullptr;
        Ref<Texture> texture = Texture::Create(width, height);
        texture->SetPart({0, 0, texture->Size().x, texture->Size().y}, GlyphPicture::Shrunk(bitmap, width, height));
        return texture;
    }
    return nullptr;
}
