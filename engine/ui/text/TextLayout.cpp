#include "engine/ui/text/TextLayout.h"

#include <fribidi.h>

#include <charconv>
#include <numeric>

#include "engine/text/Direction.h"
#include "engine/text/Utf.h"
#include "engine/ui/text/MarkupTones.h"

namespace {

constexpr char32_t pictureSign = 0xFFFC;
constexpr float slack = 0.01f;  // a rectangle made to a text's own size must hold it

}  // namespace

void TextLayout::Populate(const std::string& text, const TextSettings& newSettings) {
    settings = newSettings;
    if (!settings.font) settings.font = Font::Default();
    Read(text);
    Order();
    Shape();
    if (settings.bestFit) FitSize();
    Measure();
    BreakRows();
    Place();
}

// ---- markup ----

namespace {

// "<i>" of "<i>text"; empty if the text doesn't begin with a tag.
std::string_view TagAtStart(std::string_view text) {
    const size_t end = text.starts_with('<') ? text.find('>') : text.npos;
    return end == text.npos ? std::string_view() : text.substr(0, end + 1);
}

float NumberAfter(std::string_view tag, std::string_view key, float otherwise) {
    size_t at = tag.find(key);
    float value = otherwise;
    if (at != std::string_view::npos) std::from_chars(tag.data() + at + key.size(), tag.data() + tag.size(), value);
    return value;
}

}  // namespace

// What the tags read so far mean for the next letter.
struct TextLayout::Markup {
    std::vector<Color32> colors;  // of the open tags, the innermost last; the first is the text's own
    bool isItalic = false;
};

void TextLayout::Read(std::string_view text) {
    letters.clear();
    Markup markup{{settings.color}};
    int unit = 0;
    while (!text.empty()) {
        const std::string_view tag = settings.markup ? TagAtStart(text) : std::string_view();
        if (!tag.empty() && ReadTag(tag, unit, markup)) {
            unit += static_cast<int>(Utf16Length(tag));
            text.remove_prefix(tag.size());
            continue;
        }
        char32_t character = TakeCodePoint(text);
        letters.push_back({.character = character,
                           .sign = character,
                           .unit = unit,
                           .color = markup.colors.back(),
                           .isItalic = markup.isItalic});
        unit += character > 0xFFFF ? 2 : 1;
    }
    unitCount = unit;
}

// False if it means nothing here: then it is shown as text.
bool TextLayout::ReadTag(std::string_view tag, int unit, Markup& markup) {
    constexpr std::string_view colorStart = "<color=";
    std::vector<Color32>& colors = markup.colors;
    if (tag.starts_with(colorStart)) {
        std::optional<Color32> color = MarkupColor(tag.substr(colorStart.size(), tag.size() - colorStart.size() - 1));
        if (!color) return false;
        color->a = static_cast<uint8_t>(color->a * colors[0].a / 255);
        colors.push_back(*color);
    } else if (tag == "</color>") {
        if (colors.size() > 1) colors.pop_back();
    } else if (tag == "<i>" || tag == "</i>") {
        markup.isItalic = tag == "<i>";
    } else if (tag.starts_with("<quad ") && std::ranges::binary_search(settings.pictures, unit)) {
        float height = std::max(NumberAfter(tag, " size=", settings.size), 0.0f);
        float width = height * NumberAfter(tag, " width=", 1);
        letters.push_back({.character = pictureSign,
                           .sign = pictureSign,
                           .unit = unit,
                           .color = colors.back(),
                           .boxHeight = height,
                           .width = width});
    } else {
        return false;
    }
    return true;
}

namespace {
// True in languages that run to the left, unless the text has only letters that run to the right.
bool RunsToLeft(const auto& letters) {
    if (!TextDirection::IsRightToLeft()) return false;
    bool hasOthers = false;
    for (const auto& letter : letters) {
        const FriBidiCharType type = fribidi_get_bidi_type(letter.character);
        if (FRIBIDI_IS_LETTER(type) && FRIBIDI_IS_RTL(type)) return true;
        hasOthers |= type == FRIBIDI_TYPE_LTR;
    }
    return !hasOthers;
}
}  // namespace

// Sets the direction of all letters, and mirrors the brackets that run to the left.
void TextLayout::Order() {
    // The scripts that run to the left, such as Hebrew and Arabic.
    auto needsOrder = [](const Letter& letter) { return letter.character >= 0x590 && letter.character < 0x900; };
    const bool isRightToLeft = RunsToLeft(letters);
    if (!isRightToLeft && std::none_of(letters.begin(), letters.end(), needsOrder)) return;
    size_t first = 0;
    for (size_t end = 1; end <= letters.size(); ++end) {
        if (end < letters.size() && letters[end - 1].character != '\n') continue;
        if (!OrderParagraph(first, end, isRightToLeft)) return;
        first = end;
    }
}

// False without memory: the letters then stand as they were typed.
bool TextLayout::OrderParagraph(size_t first, size_t end, bool isRightToLeft) {
    std::vector<FriBidiChar> characters;
    for (size_t i = first; i < end; ++i) characters.push_back(letters[i].character);
    const auto count = static_cast<FriBidiStrIndex>(characters.size());
    std::vector<FriBidiCharType> types(characters.size());
    std::vector<FriBidiBracketType> brackets(characters.size());
    std::vector<FriBidiLevel> levels(characters.size());
    FriBidiParType direction = isRightToLeft ? FRIBIDI_PAR_RTL : FRIBIDI_PAR_LTR;
    fribidi_get_bidi_types(characters.data(), count, types.data());
    fribidi_get_bracket_types(characters.data(), count, types.data(), brackets.data());
    if (fribidi_get_par_embedding_levels_ex(types.data(), brackets.data(), count, &direction, levels.data()) == 0)
        return false;
    fribidi_shape_mirroring(levels.data(), count, characters.data());
    for (size_t i = 0; i < characters.size(); ++i) {
        letters[first + i].sign = characters[i];
        letters[first + i].level = levels[i];
    }
    return true;
}

// Lets the font combine the letters that change beside each other. The result holds for all sizes.
void TextLayout::Shape() {
    std::u32string run;
    for (size_t first = 0; first < letters.size(); first += std::max<size_t>(run.size(), 1)) {
        run.clear();
        for (size_t i = first; i < letters.size() && Font::IsShaped(letters[i].character); ++i) {
            if (letters[i].level != letters[first].level) break;
            run += letters[i].character;
        }
        if (run.empty()) continue;
        const std::u32string& signs = settings.font->Shape(run, settings.bold);
        for (size_t i = 0; i < run.size(); ++i) letters[first + i].sign = signs[i];
    }
}

// ---- lines ----

int TextLayout::LineEnd(size_t line) const {
    return line + 1 < lines.size() ? lines[line + 1].first - 1 : visibleCount;
}

void TextLayout::Measure() {
    for (Letter& letter : letters)
        if (letter.boxHeight == 0) letter.width = settings.font->Advance(letter.sign, settings.bold) * settings.size;
}

float TextLayout::LetterHeight() const { return (settings.font->Ascent() - settings.font->Descent()) * settings.size; }

namespace {

bool IsBlank(char32_t c) { return c == ' ' || c == '\t' || c == '\n' || c == '\r' || c == 0x3000; }

// Scripts without blanks between words.
bool BreaksAnywhere(char32_t c) {
    return (c >= 0x2E80 && c <= 0xA4CF) || (c >= 0xAC00 && c <= 0xD7A3) || (c >= 0xF900 && c <= 0xFAFF) ||
           (c >= 0xFE30 && c <= 0xFE4F) || (c >= 0xFF00 && c <= 0xFFEF) || c >= 0x1F000 || c == pictureSign;
}

bool MayBreakBetween(char32_t a, char32_t b) {
    constexpr std::u32string_view neverFirst = U"!%),.:;?]}’”…、。〉》」』】〕！％），．：；？］｝",
                                  neverLast = U"([{‘“〈《「『【〔（［｛";
    if (IsBlank(a)) return !IsBlank(b);
    if (neverFirst.find(b) != std::u32string_view::npos || neverLast.find(a) != std::u32string_view::npos) return false;
    return BreaksAnywhere(a) || BreaksAnywhere(b);
}

bool IsTimes(char32_t c) { return c == 'x' || c == U'×'; }
bool IsEndOfClause(char32_t c) { return std::u32string_view(U".,:;!?)").find(c) != std::u32string_view::npos; }

// "x5" or "x 5" stays with the word that it counts.
bool IsAmount(const auto& letters, size_t i) {
    const auto at = [&](size_t k) { return k < letters.size() ? letters[k].character : U' '; };
    if (IsTimes(at(i))) return IsDigit(at(i + 1)) || (at(i + 1) == ' ' && IsDigit(at(i + 2)));
    return i >= 3 && IsDigit(at(i)) && at(i - 1) == ' ' && IsTimes(at(i - 2)) && at(i - 3) == ' ';
}

// "level 2" stays together, "2 levels" belongs to what follows.
bool IsNumberOfAWord(const auto& letters, size_t i) {
    if (!IsDigit(letters[i].character) || letters[i - 1].character != ' ') return false;
    while (i < letters.size() && !IsBlank(letters[i].character)) ++i;
    return i >= letters.size() || letters[i].character == '\n' || IsEndOfClause(letters[i - 1].character);
}

// The row that is being filled, and where it may end.
struct OpenRow {
    size_t first = 0, lastBreak = 0;
    size_t lastResort = 0;  // where a word may be broken that doesn't fit on a line of its own
    float width = 0;

    // With the letters up to `last`, if there are any.
    void Begin(size_t letter, size_t last, const auto& letters) {
        first = lastBreak = letter;
        width = 0;
        for (size_t i = letter; i <= last; ++i) width += letters[i].width;
    }
    void NoteBreakBefore(size_t i, const auto& letters) {
        if (letters[i - 1].character == '-') lastResort = i;
        if (!MayBreakBetween(letters[i - 1].character, letters[i].character)) return;
        if (IsAmount(letters, i) || IsNumberOfAWord(letters, i))
            lastResort = i;
        else
            lastBreak = i;
    }
    size_t EndBefore(size_t letter) const {
        if (lastBreak > first) return lastBreak;
        return lastResort > first ? lastResort : letter;
    }
};

}  // namespace

void TextLayout::AddRow(size_t first, size_t end) {
    size_t visibleEnd = end;
    while (visibleEnd > first && IsBlank(letters[visibleEnd - 1].character)) --visibleEnd;
    Row row{first, visibleEnd, end, 0, LetterHeight()};
    for (size_t i = first; i < visibleEnd; ++i) {
        row.width += letters[i].width;
        row.height = std::max(row.height, letters[i].boxHeight);
    }
    rows.push_back(row);
}

void TextLayout::BreakRows() {
    rows.clear();
    const float limit = settings.wraps && settings.extents.x > 0 ? settings.extents.x + slack : INFINITY;
    OpenRow open;
    for (size_t i = 0; i < letters.size(); ++i) {
        if (i > open.first) open.NoteBreakBefore(i, letters);
        open.width += letters[i].width;
        if (letters[i].character == '\n') {
            AddRow(open.first, i + 1);
            open.Begin(i + 1, i, letters);
            continue;
        }
        // Again if a long word has only lost a short one before it, and still doesn't fit.
        while (open.width > limit && i > open.first && letters[i].sign && !IsBlank(letters[i].character)) {
            const size_t end = open.EndBefore(i);
            AddRow(open.first, end);
            open.Begin(end, i, letters);
        }
    }
    AddRow(open.first, letters.size());
    MeasureRows();
}

void TextLayout::MeasureRows() {
    size = {};
    for (const Row& row : rows) {
        size.x = std::max(size.x, row.width);
        size.y += &row == &rows.back() ? row.height : row.height * settings.lineSpacing;
    }
}

void TextLayout::FitSize() {
    const int minSize = static_cast<int>(settings.minSize);
    int best = LargestFittingSize(minSize, static_cast<int>(settings.maxSize), /*wholeWords=*/false);
    // A smaller size is better than a broken word, unless the word is too long at any size.
    if (!FitsAt(best, /*wholeWords=*/true) && FitsAt(minSize, /*wholeWords=*/true))
        best = LargestFittingSize(minSize, best, /*wholeWords=*/true);
    settings.size = static_cast<float>(best);
}

// `min` if none fits.
int TextLayout::LargestFittingSize(int min, int max, bool wholeWords) {
    while (min < max) {
        const int middle = (min + max + 1) / 2;
        if (FitsAt(middle, wholeWords))
            min = middle;
        else
            max = middle - 1;
    }
    return min;
}

// Breaks the text into rows of that size.
bool TextLayout::FitsAt(int fontSize, bool wholeWords) {
    settings.size = static_cast<float>(fontSize);
    Measure();
    BreakRows();
    return (settings.extents.x <= 0 || size.x <= settings.extents.x + slack) &&
           (settings.extents.y <= 0 || size.y <= settings.extents.y + slack) &&
           !(wholeWords && std::ranges::any_of(rows, [&](const Row& row) { return BeginsInsideWord(row); }));
}

bool TextLayout::BeginsInsideWord(const Row& row) const {
    return row.first > 0 && row.first < letters.size() && !IsBlank(letters[row.first - 1].character) &&
           !MayBreakBetween(letters[row.first - 1].character, letters[row.first].character);
}

// ---- places ----

namespace {
// A text that can be moved up is shown from its first line, wherever a lower one would stand.
bool IsTooHigh(const TextSettings& settings, float height) {
    return settings.scrolls && settings.wraps && settings.extents.y > 0 && height > settings.extents.y + slack;
}
}  // namespace

// Puts the letters of a row into `order`, from left to right: runs of odd levels are turned, the innermost first. All
// rows share its memory.
void TextLayout::OrderRow(const Row& row, std::vector<size_t>& order) const {
    order.resize(row.visibleEnd - row.first);
    std::iota(order.begin(), order.end(), row.first);
    int highest = 0;
    for (size_t i = row.first; i < row.visibleEnd; ++i) highest = std::max<int>(highest, letters[i].level);
    for (int level = highest; level > 0; --level) TurnRuns(level, order);
}

// Those of letters that have at least this level.
void TextLayout::TurnRuns(int level, std::vector<size_t>& order) const {
    for (size_t from = 0; from < order.size();) {
        size_t to = from;
        while (to < order.size() && letters[order[to]].level >= level) ++to;
        std::reverse(order.begin() + from, order.begin() + to);
        from = std::max(to, from + 1);
    }
}

bool TextLayout::IsTooLong(const Row& row) const {
    return settings.scrolls && settings.extents.x > 0 && row.width > settings.extents.x + slack;
}

// Their number and height.
std::pair<size_t, float> TextLayout::RowsThatFit() const {
    size_t shown = rows.size();
    float height = size.y;
    while (settings.truncates && settings.extents.y > 0 && shown > 1 && height > settings.extents.y + slack) {
        --shown;  // the row before it is the last now, which has no line spacing
        height -= rows[shown].height - rows[shown - 1].height * (1 - settings.lineSpacing);
    }
    return {shown, height};
}

void TextLayout::Place() {
    units.assign(unitCount + 1, {});
    lines.clear();
    baselines.clear();
    const auto [shown, height] = RowsThatFit();
    const auto firstUnit = [this](const Row& row) {  // the last one may be empty, behind a line break
        return row.first < letters.size() ? letters[row.first].unit : unitCount;
    };
    visibleCount = shown < rows.size() ? firstUnit(rows[shown]) : unitCount;

    const Vector2 moved = settings.wraps ? Vector2{0, settings.scrolled} : Vector2{-settings.scrolled, 0};
    const float shareAbove = IsTooHigh(settings, height) ? 0 : AnchorShare(settings.anchor, 1);  // of the free room
    const Vector2 corner = -(settings.extents * settings.pivot);                                 // lower left
    float top = corner.y + settings.extents.y - (settings.extents.y - height) * shareAbove;
    top += moved.y;
    const bool isRightToLeft = RunsToLeft(letters);
    std::vector<size_t> order;
    for (size_t r = 0; r < shown; ++r) {
        const Row& row = rows[r];
        const float startOfLine = isRightToLeft ? 1 : 0;  // one that is too long is shown from there
        const float shareBefore = IsTooLong(row) ? startOfLine : AnchorShare(settings.anchor, 0);
        float x = corner.x + (settings.extents.x - row.width) * shareBefore + moved.x;
        float step = row.height * settings.lineSpacing;
        // Tags before the first letter belong to the first line.
        lines.push_back({r == 0 ? 0 : firstUnit(row), top, row.height, step - row.height});
        baselines.push_back(top - (row.height - LetterHeight()) / 2 - settings.font->Ascent() * settings.size);
        OrderRow(row, order);
        PlaceRow(row, order, static_cast<int>(r), x, isRightToLeft);
        top -= step;
    }
    PlaceUnitsWithoutLetters();
}

// `order`: its letters from left to right.
void TextLayout::PlaceRow(const Row& row, const std::vector<size_t>& order, int line, float x, bool isRightToLeft) {
    float start = x;
    for (size_t at : order) {
        letters[at].x = x;
        units[letters[at].unit] = {x, letters[at].width, line, letters[at].level % 2 == 1, letters[at].sign == 0};
        x += letters[at].width;
    }
    for (size_t at = row.visibleEnd; at < row.end; ++at) {  // blanks go on in the reading direction
        if (isRightToLeft) start -= letters[at].width;
        units[letters[at].unit] = {isRightToLeft ? start : x, letters[at].width, line, isRightToLeft};
        if (!isRightToLeft) x += letters[at].width;
    }
    units[unitCount] = {isRightToLeft ? start : x, 0, line};
}

// Tags and second halves stand where the letter before them ends.
void TextLayout::PlaceUnitsWithoutLetters() {
    size_t next = 0;
    Unit last{.x = units[0].x, .isBound = true};
    for (int unit = 0; unit < visibleCount; ++unit) {
        while (next < letters.size() && letters[next].unit < unit) ++next;
        if (next < letters.size() && letters[next].unit == unit)
            last = {.x = units[unit].End(), .line = units[unit].line, .isBound = true};
        else
            units[unit] = last;
    }
}

// ---- mesh ----

std::vector<UiVertex> TextLayout::Vertices() const {
    // New letters may move others in the glyph texture: see Graphic::RebuildDirty.
    constexpr int maxRounds = 3;
    for (int round = 1;; ++round) {
        uint32_t layout = Font::GlyphLayout();
        std::vector<UiVertex> vertices = MakeVertices();
        if (layout == Font::GlyphLayout() || round == maxRounds) return vertices;
    }
}

namespace {
// `lean`: how far it leans to the right for each unit above the baseline.
void SetQuad(UiVertex* quad, const Rect& place, const Vector4& uv, Color32 color, float baseline, float lean) {
    const float upper = lean * (place.YMax() - baseline), lower = lean * (place.y - baseline);
    quad[0].position = {place.x + upper, place.YMax()}, quad[0].uv[0] = {uv.x, uv.w};
    quad[1].position = {place.XMax() + upper, place.YMax()}, quad[1].uv[0] = {uv.z, uv.w};
    quad[2].position = {place.XMax() + lower, place.y}, quad[2].uv[0] = {uv.z, uv.y};
    quad[3].position = {place.x + lower, place.y}, quad[3].uv[0] = {uv.x, uv.y};
    for (int corner = 0; corner < 4; ++corner) quad[corner].color = color;
}
}  // namespace

std::vector<UiVertex> TextLayout::MakeVertices() const {
    std::vector<UiVertex> vertices(units.size() * 4);
    for (size_t unit = 0; unit < units.size(); ++unit)
        for (int corner = 0; corner < 4; ++corner)
            vertices[unit * 4 + corner].position = {units[unit].x, baselines[units[unit].line]};
    // If the drawn size is almost right, letters are shown at it: scaled down a little, thin ones would lose half their
    // width.
    const float wanted = settings.size * settings.pixelScale, pixels = Font::DrawnPixels(wanted);
    const bool isAlmostRight = std::abs(wanted - pixels) < 0.25f;
    const float unitsInPixel = isAlmostRight ? 1 / settings.pixelScale : settings.size / pixels;
    const bool isCut = settings.scrolled != 0 || IsTooHigh(settings, size.y) ||
                       std::ranges::any_of(rows, [&](const Row& row) { return IsTooLong(row); });
    for (const Letter& letter : letters) {
        if (letter.unit >= visibleCount) break;
        if (isCut && IsOutside(letter)) continue;
        UiVertex* quad = &vertices[static_cast<size_t>(letter.unit) * 4];
        if (letter.boxHeight > 0)
            SetPictureQuad(quad, letter);
        else
            SetLetterQuad(quad, letter, pixels, unitsInPixel);
    }
    return vertices;
}

// Whether it lies beyond the rectangle: in a text that moves sideways the letter, else its line.
bool TextLayout::IsOutside(const Letter& letter) const {
    const Vector2 low = -settings.extents * settings.pivot - Vector2{slack, slack};
    const Vector2 high = low + settings.extents + Vector2{2 * slack, 2 * slack};
    if (!settings.wraps) return letter.x < low.x || letter.x + letter.width > high.x;
    const Line& line = lines[units[letter.unit].line];
    // A line that is higher than the rectangle is seen if it begins there.
    return line.top > high.y || line.top - line.height < std::min(low.y, high.y - line.height - 2 * slack);
}

// An invisible one: the text's owner draws the picture there.
void TextLayout::SetPictureQuad(UiVertex* quad, const Letter& letter) const {
    const int row = units[letter.unit].line;
    const float bottom = lines[row].top - (lines[row].height + letter.boxHeight) / 2;
    SetQuad(quad, {letter.x, bottom, letter.width, letter.boxHeight}, {}, {0, 0, 0, 0}, baselines[row], 0);
}

// `pixels`: the size in which the font draws it.
void TextLayout::SetLetterQuad(UiVertex* quad, const Letter& letter, float pixels, float unitsInPixel) const {
    constexpr float italicLean = 0.2f;
    const FontGlyph& glyph = settings.font->GetGlyph(letter.sign, pixels, settings.bold);
    if (glyph.min == glyph.max) return;
    const float baseline = baselines[units[letter.unit].line];
    const Vector2 min = Vector2{letter.x, baseline} + glyph.min * unitsInPixel;
    const Vector2 extent = (glyph.max - glyph.min) * unitsInPixel;
    const Color32 color = glyph.isColored ? Color32(255, 255, 255, letter.color.a) : letter.color;
    SetQuad(quad, {min.x, min.y, extent.x, extent.y}, glyph.uv, color, baseline, letter.isItalic ? italicLean : 0);
}
