/*
 * Tests rich texts from the parser up to the input field. The first tests compare strings alone;
 * those with the RichTextTest fixture show a label of 300 by 200, let frames pass until its images
 * are placed, and then measure its child nodes or tap on them. Loaders are registered with the
 * shared controller, so the last one registered serves the labels of a test.
 */
#include "engine/text/Utf.h"
#include "ui/core/UITest.h"
#include "ui/richtext/EmojiDataChecker.h"
#include "ui/richtext/Links.h"
#include "ui/richtext/RichInputField.h"
#include "ui/richtext/UIRichText.h"
#include "ui/richtext/UIRichTextController.h"
#include "ui/style/UIControlUtilitys.h"

namespace {

// Writes a parse result as one string, so that a case can state text, pictures and links together.
// Ranges count vertices, four for each UTF-16 unit, and include their last one: the two letters of
// "ab" are 0-7.
std::string Describe(const UIRichTextParsed& parsed) {
    std::string text = parsed.Text;
    for (const UIRichTextEmojiInfo& each : parsed.EmojiInfos)
        text += Format("|image {0} at {1}: {2} x{3}", each.Name, each.Index, each.Size, each.Width);
    // A link in the font's colour is written as zeros. Other colours appear with alpha last, so
    // ff112233 in the markup becomes 112233FF here.
    for (const UIRichTextLinkInfo& each : parsed.LinkInfos)
        text += Format("|link {0}{1}-{2} {3:X8}", each.Name, each.IndexBegin, each.IndexEnd,
                       each.isUseFontColor ? 0 : each.NormalColor.ToHex());
    return text;
}

TEST(RichTextParserTest, MarkupBecomesTheEngines) {
    // Tags that stay in the parsed text count as well: "<color=#112233>" has 15 units, so the link
    // behind it begins at vertex 60. An image's size is its height, and its width is a multiple of
    // that: 48 by 24 gives 24 x2.
    struct Case {
        const char* markup;
        const char* parsed;
    } cases[] = {
        {"abc", "abc"},
        {"[u]abc[/u]", "[u]abc[/u]"},
        {"[u][link]ab[/link][/u]", "ab|link 0-7 00000000"},
        {"x[color=ff00ff00]g[/color]", "x<color=#00ff00>g</color>"},
        {"[color=0000ff]a[/color]", "<color=#0000ff>a</color>"},
        {"[color=ff123456789]x[/color]", "[color=ff123456789]x[/color]"},
        {"[color=ff0000]a", "<color=#ff0000>a"},  // not closed
        {"[image=smile w=48 h=24]ignored[/image]", "<quad name=smile size=24 width=2>|image smile at 0: 24 x2"},
        {"😀b[image=x w=10 h=10][/image]", "😀b<quad name=x size=10 width=1>|image x at 12: 10 x1"},
        {"[color=ff112233][link bg=ff112233 bg_click=00000000]go[/link][/color]",
         "<color=#112233>go</color>|link 60-67 112233FF"},
        {"[link][color=ffff0000]a[/color][/link]", "<color=#ff0000>a</color>|link 96-95 00000000"},
        {"[link]a[/link] [link]b[/link][", "a b[|link 0-3 00000000|link 8-11 00000000"},
        {"[/color]", "[/color]"},
        // Faults leave all as it was.
        {"[link]a[/link][image=x w=10]", "[link]a[/link][image=x w=10]"},
        {"[link]a[/link][/link]", "[link]a[/link][/link]"},
        {"[color=ff000000]a[/link]", "[color=ff000000]a[/link]"},
        {"[image=x w=10 h=0][/image]", "[image=x w=10 h=0][/image]"},
        {"[image=x w=ten h=10][/image]", "[image=x w=ten h=10][/image]"},
        {"[image=x w=3e38 h=0.01][/image]", "[image=x w=3e38 h=0.01][/image]"},
    };
    for (const Case& each : cases) EXPECT_EQ(Describe(UIRichTextParser::Parse(each.markup)), each.parsed);
    // The link's name is written right before its range, so "420-7" is the link 42 from 0 to 7.
    // The quad stands behind 21 units, thus at vertex 84.
    EXPECT_EQ(
        Describe(UIRichTextParser::ParseDirect("<link=42>go</link> <link=a b>x</link><quad name=y size=8 width=2>")),
        "go <link=a b>x</link><quad name=y size=8 width=2>|image y at 84: 8 x2|link 420-7 00000000");
}

TEST(EmojiTest, WholeEmojiAreReplaced) {
    // The numbers are the code points that the callback got at once. The family counts 5, for
    // three people and the two joiners between them, and the 😀 behind it is an emoji of its own.
    struct Case {
        const char* text;
        const char* replaced;
    } cases[] = {
        {"", ""},
        {"a😀b", "a(1)b"},
        {"👍🏻", "(2)"},
        {"🇩🇪🇫🇷", "(2)(2)"},
        {"# 123 🇩", "# 123 🇩"},
        {"#️⃣", "(3)"},
        {"☺️", "(1)\uFE0F"},
        {"👁", "(1)"},
        {"👨‍👩‍👧😀", "(5)(1)"},
        {"👨\u200Dx", "(1)\u200Dx"},  // as one that is newer than the table
        {"🏴󠁧󠁢󠁳󠁣󠁴󠁿", "(7)"},
    };
    auto count = [](const std::string& emoji) {
        int points = 0;
        // The view must become shorter with each call, or the loop wouldn't end.
        for (std::string_view left = emoji; !left.empty(); ++points) TakeCodePoint(left);
        return Format("({0})", points);
    };
    for (const Case& each : cases)
        EXPECT_EQ(EmojiDataChecker::FindAndReplaceEmojiString(each.text, count), each.replaced);
    EXPECT_EQ(EmojiDataChecker::FindAndReplaceEmojiString("a😀b", {}), "ab");
}

// A loader with one named picture, which leaves real emoji to UIRichTextSpriteLoader and counts
// how many were asked for.
struct PlainSprites : Counted, IUIRichTextLoader {
    Ref<Sprite> gold = Sprite::Create(Texture::Create(24, 24, {255, 200, 60}));
    int drawn = 0;
    Ref<Sprite> LoadEmojiSprite(const std::string& name) override {
        // Other names must be the numbers that emoji get when they are drawn, as std::stoi throws
        // on anything else.
        return name == "gold" ? gold : UIRichTextController::Instance()->GetSystemEmojiSprite(std::stoi(name));
    }
    Ref<Sprite> LoadLineSprite() override { return nullptr; }
    Ref<Sprite> LoadSystemSprite(const std::string& emoji) override {
        ++drawn;
        // Stands for an emoji that the system can't draw.
        return emoji == "🤖" ? nullptr : Make<UIRichTextSpriteLoader>()->LoadSystemSprite(emoji);
    }
};

class RichTextTest : public UITest {
protected:
    void SetUp() override {
        UITest::SetUp();
        mSprites = Make<PlainSprites>();
        // Comes before any text is set, as SetText already asks the loader for sprites.
        UIRichTextController::Instance()->RegisterUIRichTextLoader(mSprites);
        Ref<Node> node = UIControlUtilitys::CreateUIObject("label", Agent::windows());
        node->SetSize({300, 200});
        mLabel = node->Add<UIRichText>();
        mLabel->SetFontSize(30);
        mLabel->SetAnchor(TextAnchor::UpperLeft);
        // Collects the names of clicked links in order, so that a missing or doubled click shows.
        mLabel->OnLinkClick = Callback<std::string>([this](const std::string& name) { mClicked += name + ";"; });
    }
    void TearDown() override {
        // The references are dropped while the engine of the base class still runs.
        mLabel = nullptr;
        mSprites = nullptr;
        UITest::TearDown();
    }
    void Show(const std::string& markup) {
        mLabel->SetText(markup);
        // Images get their places in the update after the mesh was built, so one frame isn't
        // enough.
        Frames(2);
    }
    // Its pictures and lines, from its upper left corner.
    std::vector<Rect> Parts() {
        // Local positions count from the centre with y upwards. Half the label's size, 150 and
        // 100, moves them to the corner, and y then grows downwards. Hidden images, such as those
        // without room, are left out.
        std::vector<Rect> parts;
        for (const Ref<Node>& child : mLabel->GetNode()->Children())
            if (child->IsActive())
                parts.push_back(
                    {child->LocalPosition().x + 150, 100 - child->LocalPosition().y, child->Size().x, child->Size().y});
        return parts;
    }
    void TapAt(Vector2 fromUpperLeft) {
        // The reverse of the conversion in Parts, so a place measured there can be tapped here.
        Vector3 at = mLabel->GetNode()->WorldPoint({fromUpperLeft.x - 150, 100 - fromUpperLeft.y});
        Input::FingerDown(Agent::GetUICamera()->WorldToScreen(at).XY());
        Input::FingerUp(Agent::GetUICamera()->WorldToScreen(at).XY());
        Frames(3);
    }

    Ref<PlainSprites> mSprites;
    Ref<UIRichText> mLabel;
    std::string mClicked;
};

TEST_F(RichTextTest, LinksAreClicked) {
    Show("[link]A[/link] and [color=ff73FFF3][link]a longer one that wraps[/link][/color]");
    std::vector<Rect> lines = Parts();
    // One line under the first link and two under the second, which wraps.
    ASSERT_EQ(lines.size(), 3u);
    EXPECT_EQ(lines[0].height, 2);
    EXPECT_GT(lines[2].y, lines[1].y + 20);
    // The second link names no colour itself, so its line takes that of the tag around it.
    EXPECT_EQ(mLabel->GetNode()->Child(1)->Get<Image>()->GetColor(), Color::FromHex(0x73FFF3FF));
    // The lines lie at the lower edge of the letters, and y grows downwards, so 10 less hits the
    // letters.
    for (const Rect& line : lines) TapAt({line.Center().x, line.y - 10});
    // These two taps, just behind the first link and well below the last line, must not count as
    // clicks.
    TapAt({lines[0].XMax() + 8, lines[0].y - 10});
    TapAt({lines[2].x + 2, lines[2].y + 60});
    EXPECT_EQ(mClicked, "0;1;1;");
}

TEST_F(RichTextTest, PicturesStandInTheirLine) {
    Show("a😀[image=gold w=60 h=30][/image]🤖b");
    std::vector<Rect> pictures = Parts();
    ASSERT_EQ(pictures.size(), 2u);
    // An emoji becomes a square as high as the font size, which is 30 here.
    EXPECT_EQ(pictures[0].Size(), (Vector2{30, 30}));
    EXPECT_EQ(pictures[1].Size(), (Vector2{60, 30}));
    EXPECT_NEAR(pictures[1].x, pictures[0].x + 30, 0.01f);
    EXPECT_TRUE(mLabel->GetText().ends_with(">b")) << "what can't be drawn goes";
    // Held over the next texts, to see at the end that the node was put aside and not destroyed.
    Ref<Node> first = mLabel->GetNode()->Child(0);

    // A caret behind the first emoji stands behind its picture.
    const int behind = mLabel->ShownPlace(3);
    EXPECT_NEAR(mLabel->GetLayout().Units()[behind].x + 150, pictures[1].x, 0.01f);
    for (int place : {0, 1, 3}) EXPECT_EQ(mLabel->MarkupPlace(mLabel->ShownPlace(place)), place);
    // Within the tag that stands for the picture, a place leads behind the emoji, never between
    // its two units.
    EXPECT_EQ(mLabel->MarkupPlace(behind - 1), 3);

    // The count stays at the 😀 and 🤖 of the first text: neither the same emoji in a new text nor
    // the one that failed is asked for again.
    Show("😀");
    EXPECT_EQ(mSprites->drawn, 2) << "each is drawn once";
    EXPECT_EQ(mLabel->GetNode()->ChildCount(), 1u);
    // The clone also copies the image node. The copied label must replace it with one of its own,
    // not keep both.
    Ref<Node> copy = mLabel->GetNode()->Clone(Agent::windows());
    Frames(2);
    EXPECT_EQ(copy->ChildCount(), 1u);
    EXPECT_NE(copy->Child(0), mLabel->GetNode()->Child(0));
    // The width is limited to 40 times the font size, thus 1200.
    Show("[image=gold w=30000 h=100][/image]");
    EXPECT_NEAR(Parts().at(0).width, 1200, 1) << "nobody's message covers the screen";
    // A quad written by hand is no picture and must not make the line taller either.
    Show("plain <quad size=9000>");
    EXPECT_EQ(mLabel->GetNode()->ChildCount(), 0u);
    EXPECT_LT(mLabel->PreferredHeight(), 100);
    EXPECT_TRUE(first) << "it waits for the next text";
}

TEST_F(RichTextTest, LinksAndPicturesStandBesideLettersThatAreDrawnAsOne) {
    // Measures letters laid out alone, as a yardstick for where their neighbours must stand in the
    // mixed text.
    const auto width = [](const char* letters) {
        TextSettings settings;
        settings.size = 30;
        TextLayout layout;
        layout.Populate(letters, settings);
        return layout.Size().x;
    };
    // Several characters merge into one shape here, so places can't be found by adding up single
    // letters.
    Show("हिक्षि[image=gold w=30 h=30][/image]ที่[link]น้ำ[/link]ก");
    const std::vector<Rect> parts = Parts();
    ASSERT_EQ(parts.size(), 2u);
    EXPECT_NEAR(parts[0].x, width("हिक्षि"), 0.01f);
    EXPECT_NEAR(parts[1].x, parts[0].XMax() + width("ที่"), 0.01f);
    EXPECT_NEAR(parts[1].width, width("น้ำ"), 0.01f);
    // The first tap is just inside the link's right end and the second just outside, so one click
    // is expected.
    TapAt({parts[1].XMax() - 2, parts[1].y - 10});
    TapAt({parts[1].XMax() + 5, parts[1].y - 10});
    EXPECT_EQ(mClicked, "0;");
}

TEST_F(RichTextTest, ATextSetBeforeItIsShownKeepsItsPictures) {
    Ref<Node> window = UIControlUtilitys::CreateUIObject("window", Agent::windows());
    // The text is set while the window is inactive. When the label wakes later, it must keep the
    // pictures that SetText has made.
    window->SetActive(false);
    Ref<UIRichText> early = UIControlUtilitys::CreateUIObject("early", window)->Add<UIRichText>();
    early->GetNode()->SetSize({300, 100});
    early->SetText("[image=gold w=20 h=20][/image]");
    window->SetActive(true);
    Frames(2);
    ASSERT_EQ(early->GetNode()->ChildCount(), 1u);
    EXPECT_TRUE(early->GetNode()->Child(0)->IsActive());
    Destroy(window);
    Frame();
}

// For a person to look at, too.
TEST_F(RichTextTest, AFieldShowsWhatIsTypedIntoIt) {
    // The text below names icon_gold, which PlainSprites would try to read as a number.
    UIRichTextController::Instance()->RegisterUIRichTextLoader(Make<UIRichTextSpriteLoader>());
    Ref<Node> board = UIControlUtilitys::CreateUIObject("board", Agent::windows());
    board->FillParent();
    board->Add<Image>()->SetColor(Color::FromHex(0x1b2738ff));
    auto place = [&](Ptr<Component> part, float top, float height) {
        part->GetNode()->SetSize({560, height});
        // `top` counts downwards from 600 above the centre, while the anchored position is that of
        // the middle.
        part->GetNode()->SetAnchoredPosition({0, 600 - top - height / 2});
    };
    // The board was added after the label and would cover it otherwise.
    mLabel->GetNode()->SetAsLastSibling();
    place(mLabel, 40, 260);
    Show(
        "Lord [color=ffffcf6b]Harald[/color] [image=icon_gold w=30 h=30][/image] found a tile 😀👍🏻🇩🇪 at "
        "[u][color=ff73FFF3][link bg=ff73FFF3 bg_click=00000000]12:345, near the old mill on the "
        "river[/link][/color][/u]."
        "\nRead the [link]rules[/link].");

    // Builds a field with a rich label for what is typed and a plain one for the hint, each 10
    // narrower than the field on either side.
    auto addField = [&](float top) {
        Ref<Node> node = UIControlUtilitys::CreateUIObject("field", board);
        node->Add<Image>()->SetColor(Color::FromHex(0x121a26ff));
        Ref<RichInputField> field = node->Add<RichInputField>();
        place(field, top, 120);
        Ref<Text> text = UIControlUtilitys::CreateUIObject("text", node)->Add<UIRichText>();
        Ref<Text> hint = UIControlUtilitys::CreateUIObject("hint", node)->Add<Text>();
        for (const Ref<Text>& each : {text, hint}) {
            each->SetFontSize(26);
            each->GetNode()->SetSize({540, 104});
        }
        hint->SetText("Say something");
        hint->SetColor({1, 1, 1, 0.5f});
        field->SetTextComponent(text);
        field->SetPlaceholder(hint);
        field->SetLineType(InputField::LineType::MultiLineNewline);
        Frame();
        return field;
    };
    // The third field stays empty, so the pictures show its hint.
    Ref<RichInputField> selected = addField(340), typed = addField(500), empty = addField(660);
    auto type = [&](Ptr<InputField> field) {
        // The tap gives the field the focus; keys typed before it would not reach it.
        Tap(field->GetNode());
        Input::Type("Meet me at 😀👍🏻\nthe mill by the river");
        Frame();
    };
    type(typed);
    Input::Press({Key::Up});
    Frames(2);
    // "Meet me at " has 11 units, 😀 two and 👍🏻 four. The caret came from the end of the longer
    // second line, so it lands at the end of the first.
    EXPECT_EQ(typed->selectionFocusPosition(), 17) << "behind both emoji";
    Picture("richtext-caret");
    type(selected);
    // From behind "Meet " to behind "th" in the second line, so the selection covers both emoji
    // and the line break.
    selected->SetSelectionAnchorPosition(5);
    selected->SetSelectionFocusPosition(20);
    selected->ForceLabelUpdate();
    Frames(2);
    Picture("richtext-selection");
}

TEST(LinkedTextTest, PagesAndOnePlaceBecomeLinks) {
    LinkedText pages;
    // The last anchor has no end and must stay as text, as must the place, which LinkPages doesn't
    // touch.
    EXPECT_TRUE(pages.LinkPages(
        R"(See <a href="https://a.test">this</a>, <a href="https://b.test">that</a> [1:2] <a href="x)"));
    EXPECT_EQ(pages.Urls, (std::vector<std::string>{"https://a.test", "https://b.test"}));
    EXPECT_TRUE(pages.Markup.ends_with("that[/link][/color][/u] [1:2] <a href=\"x"));

    LinkedText place;
    // The first brackets hold no numbers and are passed over; those behind the first place stay as
    // they are.
    EXPECT_TRUE(place.LinkPlace("[note:soon] at [12:34] or [5:6]"));
    EXPECT_EQ(place.Place, (RapidVector2Int{12, 34}));
    EXPECT_TRUE(place.Markup.ends_with("12:34[/link][/color][/u] or [5:6]"));
    EXPECT_TRUE(LinkedText().LinkPlace("[1200:1200]")) << "the last tile";
    // Words, missing brackets, a single number, and places just outside the map on either side.
    for (const char* plain : {"[a:b]", "[1:", "1:2]", "[1]:2]", "[-1:2]", "[1:1201]", ""})
        EXPECT_FALSE(LinkedText().LinkPlace(plain)) << plain;
}

}  // namespace
