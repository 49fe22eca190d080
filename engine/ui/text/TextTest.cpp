/*
 * Checks how texts are broken, placed, fitted and drawn. Tests of geometry fill a TextLayout
 * directly with settings from At and read its lines, units and corners. Those that need a
 * rectangle, other components or pixels put a Text under the fixture's canvas with Label, and many
 * of them capture a frame. Several compare two measurements with each other, so they don't hang on
 * exact widths, but the widths in the line-breaking cases belong to the font and size in use.
 */
#include "engine/device/Screen.h"
#include "engine/draw/Font.h"
#include "engine/draw/Frame.h"
#include "engine/test/EngineTest.h"
#include "engine/text/Direction.h"
#include "engine/text/Utf.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/text/Text.h"

namespace {

struct TextTest : EngineTest {
    void SetUp() override {
        EngineTest::SetUp();
        Screen::SetSize(640, 960);
        root = Node::Create("canvas");
        root->Add<Canvas>();
    }
    void TearDown() override {
        // The canvas goes before the engine's own teardown, the reverse of the order in SetUp.
        root = nullptr;
        EngineTest::TearDown();
    }
    // A side left at 0 has no limit, so At(20) breaks only at line feeds and At(20, 90) bounds the
    // width alone. The rest keeps its defaults: markup is read, lines wrap, and what is too high
    // is left out.
    static TextSettings At(float size, float width = 0, float height = 0) {
        TextSettings settings;
        settings.size = size;
        settings.extents = {width, height};
        return settings;
    }
    // The text as it stands in its lines, parted by "|".
    static std::string Lines(const std::string& text, const TextSettings& settings) {
        TextLayout layout;
        layout.Populate(text, settings);
        std::string lines;
        for (size_t i = 0; i < layout.Lines().size(); ++i) {
            size_t first = layout.Lines()[i].first;
            // A line ends where the next begins, and the last at the count of visible units, so
            // left-out text doesn't show up in the result. Blanks at a break stay with the line
            // before it: "one two |three".
            size_t next = i + 1 < layout.Lines().size() ? layout.Lines()[i + 1].first : layout.VisibleCount();
            // Line starts count UTF-16 units while the string holds bytes, so a plain substr would
            // cut Chinese in the wrong place.
            lines += (i ? "|" : "") + Utf16Sub(text, first, next - first);
        }
        return lines;
    }
    Ref<Text> Label(const std::string& text, Vector2 size = {200, 100}) {
        Ref<Text> label = Node::CreateRect("label", root, size)->Add<Text>();
        label->SetText(text);
        return label;
    }

    Ref<Node> root;
};

// A word too wide for a line first moves to its own, then is cut: "i |WWWW|WW". Numbers keep their
// company where there is room, so "level 12" moves down whole, but "dormitory 12" may part at 105.
// A line feed at the end opens an empty line, which is why "one\ntwo\n" ends in "|".
TEST_F(TextTest, LinesBreakWhereTheirScriptAllows) {
    struct Case {
        const char* text;
        float width;
        const char* lines;
    } cases[] = {
        {"one two three", 90, "one two |three"},
        {"one two three", 0, "one two three"},
        {"one\ntwo\n", 0, "one\n|two\n|"},
        {"incomprehensible", 100, "incompre|hensible"},
        {"i WWWWWW", 85, "i |WWWW|WW"},
        {"a well-known fact", 120, "a |well-known |fact"},
        {"well-intentioned", 120, "well-|intentioned"},
        {"征服世界，统治一切。", 101, "征服世界，|统治一切。"},
        {"征服世界的，人", 101, "征服世界|的，人"},  // no line begins with a comma
        {"two crates x 5", 120, "two |crates x 5"},
        {"two crates x5", 110, "two |crates x5"},
        {"up to level 12", 110, "up to |level 12"},
        {"climb by 100 levels", 110, "climb by |100 levels"},
        {"dormitory 12", 105, "dormitory |12"},
        {"go <color=#ff0000>red</color> now", 70, "go <color=#ff0000>red</color> |now"},
    };
    for (const Case& each : cases) EXPECT_EQ(Lines(each.text, At(20, each.width)), each.lines) << each.text;
}

TEST_F(TextTest, EachUnitHasItsBox) {
    std::string text = "a<color=\"#00ff0080\">b</color>😀\nc<quad name=x size=30 width=2>d";
    TextLayout layout;
    TextSettings settings = At(20, 400, 200);
    settings.color = {1, 0, 0, 1};
    // The emoji is the one character before the tag whose bytes and units differ, so byte 35
    // becomes unit 33. Searches that stop before or at the emoji need no such correction.
    const size_t quad = text.find("<quad") - 2;  // four bytes of the emoji are two units
    settings.pictures = {static_cast<int>(quad)};
    layout.Populate(text, settings);
    std::vector<UiVertex> vertices = layout.Vertices();
    ASSERT_EQ(vertices.size(), (Utf16Length(text) + 1) * 4);
    std::string shown;
    // Each unit has four corners. Where the upper left and lower right ones coincide, nothing is
    // drawn for it.
    for (size_t i = 0; i < vertices.size(); i += 4)
        shown += vertices[i].position == vertices[i + 2].position ? '.' : text[0] ? 'x' : ' ';
    std::string wanted(Utf16Length(text) + 1, '.');
    // Drawn are a, b, the emoji's first unit, c just before the picture, the picture, and d. The
    // last place in the string is the text's end, so d is at size() - 2.
    for (size_t at : {size_t{0}, text.find('b'), text.find("😀"), quad - 1, quad, wanted.size() - 2}) wanted[at] = 'x';
    EXPECT_EQ(shown, wanted);
    EXPECT_EQ(vertices[0].color, Color32(255, 0, 0));
    // The tag's last two digits are the opacity: 80 in hexadecimal is 128.
    EXPECT_EQ(vertices[text.find('b') * 4].color, Color32(0, 255, 0, 128));
    Vector3 corner = vertices[quad * 4].position, opposite = vertices[quad * 4 + 2].position;
    // The width in a quad tag is a factor of its size: 30 * 2 = 60. Heights grow upwards, so the
    // upper corner has the larger y.
    EXPECT_FLOAT_EQ(opposite.x - corner.x, 60);
    EXPECT_FLOAT_EQ(corner.y - opposite.y, 30);
    EXPECT_EQ(layout.Lines().size(), 2u);
    EXPECT_EQ(layout.Units()[quad].line, 1);
    // The next unit is still inside the tag and has no room of its own, so it stands where the
    // picture ends.
    EXPECT_FLOAT_EQ(layout.Units()[quad + 1].x, layout.Units()[quad].x + 60);
}

// A tag that wasn't understood would be laid out as letters and make the text much wider than a
// lone "b".
TEST_F(TextTest, AColourMayStandInEitherKindOfQuotes) {
    TextLayout layout;
    layout.Populate("b", At(20));
    const float width = layout.Size().x;
    for (const char* text : {"<color=\"#ff0000\">b</color>", "<color='#ff0000'>b</color>"}) {
        layout.Populate(text, At(20));
        EXPECT_FLOAT_EQ(layout.Size().x, width) << text;
    }
}

TEST_F(TextTest, ArabicIsJoinedAndRunsToTheLeft) {
    TextLayout layout;
    layout.Populate("ab سلام cd", At(20));
    const auto& units = layout.Units();
    // Units 3 to 6 are the Arabic word. Its last letter lies at its left end but still right of
    // "b", its first at the right end, and "c", unit 8, follows to the right of both.
    EXPECT_LT(units[1].x, units[6].x);
    EXPECT_GT(units[3].x, units[5].x);
    EXPECT_GT(units[8].x, units[3].x);
    EXPECT_LT(units[3].width, Font::Default()->Advance(U'س') * 20) << "the form at the start of a word is narrower";
    TextDirection::SetRightToLeft(true);
    layout.Populate("ab سلام cd", At(20));
    // In a paragraph that runs to the left, the Latin parts change sides: "ab" now stands right of
    // "cd".
    EXPECT_GT(layout.Units()[0].x, layout.Units()[8].x);
    layout.Populate("Leave?", At(20));  // it isn't translated
    EXPECT_GT(layout.Units()[5].x, layout.Units()[0].x);
    // The direction isn't part of the settings, so it is put back by hand. EXPECT doesn't leave
    // the test on a failure, so this line is still reached.
    TextDirection::SetRightToLeft(false);
}

// A letter with its marks has one picture, at its first unit, and the others are empty. In the
// first case units 0 and 1 share one, the half letter at 2 and 3 has its own, 4 and 5 share the
// next, and 6 is the space.
TEST_F(TextTest, LettersThatChangeBesideEachOtherAreOnePicture) {
    struct Case {
        const char *text, *pictures;  // by unit
    } cases[] = {{"हिन्दी क", "x.x.x..x"},
                 {"น้ำ กี่", "x...x.."},
                 {"سلام", "xx.x"},  // two of them are one letter
                 {"<color=#ff0000>हि</color>ab", "...............x.........xx"}};
    TextLayout layout;
    for (const Case& each : cases) {
        layout.Populate(each.text, At(20));
        const std::vector<UiVertex> vertices = layout.Vertices();
        std::string pictures;
        // Stops before the last four corners, which belong to the text's end and not to a unit.
        for (size_t i = 0; i + 4 < vertices.size(); i += 4)
            pictures += vertices[i].position == vertices[i + 2].position ? '.' : 'x';
        EXPECT_EQ(pictures, each.pictures) << each.text;
    }
    const auto measured = [&](const char* text) {  // its width, and how high its picture reaches
        layout.Populate(text, At(20));
        return Vector2{layout.Size().x, layout.Vertices()[0].position.y};
    };
    EXPECT_LT(measured("न्द").x, measured("न").x + measured("द").x) << "a half letter";
    EXPECT_GT(measured("กี่").y, measured("กี").y + 2) << "a mark stands on the other";
    // Marks above a letter take no width, so the lines stay equally long with and without them.
    EXPECT_EQ(measured("กี่").x, measured("ก").x);

    layout.Populate("हिक्षि", At(20));
    // Units 2 to 5 are drawn as one, so the later three are empty and stand at its end, where the
    // caret goes next.
    for (int unit : {3, 4, 5}) EXPECT_EQ(layout.Units()[unit].x, layout.Units()[2].End());
    // Begins with widths in which not even one letter fits. A line then still has to take a whole
    // cluster, as a bound unit may not begin one.
    for (float width = 1; width < 90; ++width) {
        layout.Populate("น้ำหนักที่หมู่บ้านहिन्दी", At(20, width));
        for (const TextLayout::Line& line : layout.Lines()) EXPECT_FALSE(layout.Units()[line.first].isBound) << width;
    }
}

// Who writes them means to lay them over others' texts, or worse.
TEST_F(TextTest, EndlessLettersAreTakenApart) {
    for (const char* part : {"क्", "ี", "َ", "‍"}) {
        std::string text = "กب";
        for (int i = 0; i < 1000; ++i) text += part;
        Ref<Text> label = Label(text, {300, 600});
        label->SetFontSize(250);
        // Drawing is part of the check, since the letters have to be made at this size as well as
        // laid out.
        Frame::Capture();
        // Were the marks piled up, even one unit of height for each of the 1000 would go beyond
        // this.
        EXPECT_LT(label->GetLayout().Vertices()[0].position.y, 900);
    }
}

TEST_F(TextTest, TextsFitTheirRectangle) {
    Ref<Text> label = Label("one two three four five six", {100, 60});
    label->SetFontSize(20);
    float height = label->PreferredHeight();
    EXPECT_GT(height, 60);
    EXPECT_EQ(label->GetLayout().Lines().size(), 2u);
    // The text has 27 units, so fewer visible ones mean that its end was left out, while the
    // preferred height above still counts it.
    EXPECT_LT(label->GetLayout().VisibleCount(), 27);
    label->SetTruncates(false);
    EXPECT_GT(label->GetLayout().Lines().size(), 2u);
    EXPECT_EQ(Lines("one\n", At(20, 0, 30)), "one\n") << "only the empty line behind it is left out";
    label->SetBestFit(true);
    label->SetBestFitSizes(10, 20);
    float fitted = label->GetLayout().FontSize();
    EXPECT_LT(fitted, 20);
    EXPECT_GE(fitted, 10);
    // The tenth above 60 leaves room for rounding.
    EXPECT_LE(label->GetLayout().Size().y, 60.1f);
    label->SetText("Lumberjacks cut");
    // "Lumberjacks" has 11 of the 15 units, so half the width holds it only in smaller letters. A
    // third line would mean that it was cut instead.
    label->GetNode()->SetSize({label->PreferredWidth() / 2, 60});
    EXPECT_EQ(label->GetLayout().Lines().size(), 2u) << "no word is cut";
    label->SetBestFit(false);
    // The measured width is given back as the limit, so rounding between the two must not push the
    // last word down.
    label->GetNode()->SetSize({label->PreferredWidth(), 100});
    EXPECT_EQ(label->GetLayout().Lines().size(), 1u) << "its own width holds it";
}

// Else thin letters lose one of their few columns.
TEST_F(TextTest, LettersAreAsLargeOnTheScreenAsTheyWereDrawn) {
    TextSettings settings = At(19);
    // 19 * 1.125 is 21.375 pixels, so letters scaled without rounding would get edges between
    // pixels.
    settings.pixelScale = 1.125f;
    TextLayout layout;
    layout.Populate("all", settings);
    const std::vector<UiVertex> corners = layout.Vertices();
    for (size_t letter = 0; letter < 3; ++letter) {
        // Corners 0 and 1 are the upper left and upper right. Their distance is in units, and the
        // scale turns it into pixels.
        const float width = (corners[letter * 4 + 1].position.x - corners[letter * 4].position.x) * settings.pixelScale;
        EXPECT_NEAR(width, std::round(width), 0.001f) << letter;
    }
}

TEST_F(TextTest, LongTextsAreFine) {
    std::string text;
    while (Utf16Length(text) < 14092) text += "地图 word ";
    Ref<Text> label = Label(text, {500, 100});
    // Otherwise just the few lines within a height of 100 would be drawn, and the length would go
    // untested.
    label->SetTruncates(false);
    EXPECT_GT(label->PreferredHeight(), 4000);
    Frame();
    Frame::Capture();
}

// A column of texts and pictures, laid out now, has the heights that the frame shows.
TEST_F(TextTest, AColumnHasTheHeightsThatItsFrameShows) {
    Ref<Node> column = Node::CreateRect("column", root, {400, 100});
    Ref<VerticalLayout> layout = column->Add<VerticalLayout>();
    layout->Spacing = 10;
    layout->ExpandsHeight = false;
    column->Add<SizeFitter>()->Height = SizeFit::Preferred;
    const char* texts[] = {"The quick brown fox jumps over the lazy dog and runs on to the next line.",
                           "颜色 <color=#ffd040>金色</color>，这一段中文没有空格，也要在合适的地方换行。",
                           "مرحبا بالعالم، هذا نص عربي طويل بما يكفي ليتم لفه إلى سطر ثان هنا 123",
                           "ภาษาไทย हिन्दी Ελληνικά <i>кириллица</i> 한국어 にほんご 😀🎉"};
    Ref<Sprite> picture = Sprite::Create(Texture::Create(64, 48, {60, 160, 90}));
    std::vector<Ref<Node>> rows;
    for (const char* text : texts) {
        Ref<Node> row = Node::CreateRect("row", column);
        // Each row gets its own blue, 70, 80, 90 and 100, by which its pixels are counted below.
        row->Add<Image>()->SetColor(Color32(30, 40, static_cast<uint8_t>(70 + 10 * rows.size())));
        Ref<HorizontalLayout> line = row->Add<HorizontalLayout>();
        line->Padding = {8, 6, 8, 6};
        line->Spacing = 8;
        line->ExpandsWidth = line->ExpandsHeight = false;
        line->ChildAnchor = TextAnchor::MiddleLeft;
        Ref<Image> image = Node::CreateRect("image", row)->Add<Image>();
        image->SetSprite(picture);
        image->GetNode()->Add<LayoutElement>()->SetMinSize(0, 64);
        Ref<Text> label = Node::CreateRect("text", row)->Add<Text>();
        label->SetFontSize(24);
        label->SetText(text);
        label->SetAnchor(TextAnchor::MiddleLeft);
        rows.push_back(row);
    }
    // Lays the column out before any frame has run. The heights are noted here and compared with
    // those after the frame.
    Layout::Rebuild(column);
    std::vector<float> heights;
    for (const Ref<Node>& row : rows) heights.push_back(row->Size().y);
    Frame();
    Picture("column");
    Ref<Texture> frame = Frame::Capture();
    for (size_t i = 0; i < rows.size(); ++i) {
        EXPECT_GT(heights[i], 60) << "wrapped";
        // The column is 400 wide in the middle of 640, so it begins at 120. Three pixels further
        // is still within the padding of 8. The picture's blue is 90 like the third row's, so the
        // count must not cross it.
        int shown = 0, x = 120 + 3;  // beside its contents
        for (int y = 0; y < frame->Height(); ++y) shown += frame->Pixel(x, y).b == 70 + 10 * i;
        // A row's edge may fall within a pixel, hence the tolerance of one.
        EXPECT_NEAR(static_cast<float>(shown), heights[i], 1);
        EXPECT_EQ(rows[i]->Size().y, heights[i]);
    }
}

// Two new texts in one frame: the second has so many letters that those of the first get other places.
TEST_F(TextTest, NewLettersLeaveTheOthersAsTheyWere) {
    Ref<Text> few = Label("Flag of Life"), many = Label("", {640, 900});
    std::string letters;
    for (char32_t letter = 0x100; letter < 0x250; ++letter) AppendCodePoint(letters, letter);
    many->SetText(letters);
    many->SetFontSize(50);
    few->GetNode()->SetAnchoredPosition({0, 440});
    const uint32_t layout = Font::GlyphLayout();
    const std::string first = Frame::Capture()->Pixels();
    // If the places hadn't changed, the comparison below would prove nothing, so the test stops
    // here.
    ASSERT_NE(Font::GlyphLayout(), layout);
    // Has the quads made again from the places that hold now. The frame must look as it did when
    // both texts were new.
    few->SetVerticesDirty();
    EXPECT_TRUE(Frame::Capture()->Pixels() == first);
}

TEST_F(TextTest, OneWithMoreLettersThanFitHoldsNothingUp) {
    // At size 200, some 80 square letters fit in a row of 16'000, so 2000 take about 25 rows and
    // none is left out for want of room.
    Ref<Text> few = Label("Flag of Life"), many = Label("", {16'000, 16'000});
    const auto picture = [] {
        Engine::RunFrame();
        return Frame::Capture()->Pixels();
    };
    const std::string before = picture();
    std::string letters;
    for (char32_t letter = 0x4E00; letter < 0x4E00 + 2000; ++letter) AppendCodePoint(letters, letter);
    many->SetFontSize(200);
    many->SetText(letters);
    const uint32_t layout = Font::GlyphLayout();
    picture();
    // The difference counts the changes within one frame. A number without a sign gives it
    // correctly even if the counter wraps around.
    EXPECT_LT(Font::GlyphLayout() - layout, 8u) << "it grows three times, begins anew, and grows again";
    many->SetText("");
    // Goes to another text and back, so the final picture comes from a label filled anew after the
    // flood, not from one left untouched.
    few->SetText("Flag of Life!");
    picture();
    few->SetText("Flag of Life");
    EXPECT_TRUE(picture() == before);
}

}  // namespace
