#pragma once
// A text broken into lines and placed in its rectangle. The one result serves sizes, drawing, links and the caret.
//
// There is a place for each UTF-16 unit of the text as it was given, markup included, and one more at its end: tags,
// line breaks and the second half of an emoji have an empty one. So have all but the first of the letters that are
// drawn as one, as Hindi's and Thai's with their marks.
//
// Markup: <color=#rrggbb>, also in either kind of quotes, with eight digits or a name; <i>; <quad name=.. size=24
// width=2>, which leaves room for a picture 24 high and twice as wide, where the settings expect one. What isn't closed
// holds to the end.

#include "engine/draw/Font.h"
#include "engine/ui/MeshBuilder.h"
#include "engine/ui/text/TextAnchor.h"

struct TextSettings {
    Ref<Font> font;
    float size = 14;
    bool bold = false, markup = true;
    bool wraps = true;      // else lines run on beyond the rectangle
    bool truncates = true;  // lines that don't fit its height are left out; the first always stays
    bool bestFit = false;   // the largest whole size between these two at which all fits
    float minSize = 10, maxSize = 40;
    float lineSpacing = 1;
    TextAnchor anchor = TextAnchor::UpperLeft;
    Color color;
    Vector2 extents, pivot;     // of the rectangle; a side of 0 has no limit
    float pixelScale = 1;       // pixels of the screen for one unit: how finely letters are drawn
    bool scrolls = false;       // of a text that is too long, only the letters inside the rectangle are drawn
    float scrolled = 0;         // how far it has moved: up if it wraps, else to the left
    std::vector<int> pictures;  // the units at which a <quad> is a picture, in order: others may be typed by a player
};

class TextLayout {
public:
    struct Unit {
        float x = 0, width = 0;
        int line = 0;
        bool toLeft = false;   // its script runs there
        bool isBound = false;  // to the one before it: no caret stands between them

        float Start() const { return toLeft ? x + width : x; }  // a caret before it stands here
        float End() const { return toLeft ? x : x + width; }
    };
    struct Line {
        int first = 0;                           // unit
        float top = 0, height = 0, leading = 0;  // nothing reads the last yet
    };

    void Populate(const std::string& text, const TextSettings& newSettings);

    const std::vector<Unit>& Units() const { return units; }
    const std::vector<Line>& Lines() const { return lines; }
    int LineEnd(size_t line) const;                    // the unit before which a caret at its end stands
    int VisibleCount() const { return visibleCount; }  // units that weren't left out
    Vector2 Size() const { return size; }              // of the whole text, also of what was left out
    float FontSize() const { return settings.size; }   // after the best fit
    // A quad for each unit and the end: upper left, upper right, lower right, lower left.
    std::vector<UiVertex> Vertices() const;

private:
    struct Letter {
        char32_t character;
        char32_t sign;  // that shows it; 0: the one before it does
        int unit;
        Color32 color;
        bool isItalic;
        int8_t level;     // of writing direction: odd ones run to the left
        float boxHeight;  // of a picture
        float width, x;
    };
    struct Row {
        size_t first, visibleEnd, end;  // letters; blanks at the end take no room
        float width, height;
    };
    struct Markup;
    void Read(std::string_view text);
    bool ReadTag(std::string_view tag, int unit, Markup& markup);
    void Order();
    bool OrderParagraph(size_t first, size_t end, bool isRightToLeft);
    void Shape();
    void Measure();
    void BreakRows();
    void AddRow(size_t first, size_t end);
    void MeasureRows();
    float LetterHeight() const;
    void FitSize();
    int LargestFittingSize(int min, int max, bool wholeWords);
    bool FitsAt(int fontSize, bool wholeWords);
    bool BeginsInsideWord(const Row& row) const;
    std::pair<size_t, float> RowsThatFit() const;
    void Place();
    void PlaceRow(const Row& row, const std::vector<size_t>& order, int line, float x, bool isRightToLeft);
    void PlaceUnitsWithoutLetters();
    bool IsTooLong(const Row& row) const;
    void OrderRow(const Row& row, std::vector<size_t>& order) const;
    void TurnRuns(int level, std::vector<size_t>& order) const;
    std::vector<UiVertex> MakeVertices() const;
    bool IsOutside(const Letter& letter) const;
    void SetPictureQuad(UiVertex* quad, const Letter& letter) const;
    void SetLetterQuad(UiVertex* quad, const Letter& letter, float pixels, float unitsInPixel) const;

    TextSettings settings;
    std::vector<Letter> letters;
    std::vector<Row> rows;
    std::vector<Unit> units;
    std::vector<Line> lines;
    std::vector<float> baselines;  // by line
    Vector2 size;
    int unitCount = 0, visibleCount = 0;
};
