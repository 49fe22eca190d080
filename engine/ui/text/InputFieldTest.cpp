#include "engine/ui/text/InputField.h"

#include <SDL.h>

#include "engine/device/Device.h"
#include "engine/device/Screen.h"
#include "engine/draw/Window.h"
#include "engine/test/EngineTest.h"
#include "engine/text/Direction.h"
#include "engine/text/Utf.h"
#include "engine/ui/Canvas.h"

namespace {

using Content = InputField::ContentType;
using Line = InputField::LineType;

// A field on a canvas, a finger, and keys as the window tells them.
class InputFieldTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        Screen::SetSize(640, 1000);
        Node::Create("EventSystem")->Add<EventSystem>();
        canvas = Node::CreateRect("Canvas");
        canvas->Add<Canvas>();
        Frame();
        field = MakeField({0, 0});
        Frame();
    }
    void TearDown() override {
        field = nullptr;
        canvas = nullptr;
        EngineTest::TearDown();
    }
    // Places count from the middle of the canvas: a field at {0, 0} is tapped at {320, 500} on the
    // 640 by 1000 screen, one at {0, 200} at {320, 700}.
    Ref<InputField> MakeField(Vector2 at) {
        Ref<Node> node = Node::CreateRect("field", canvas, {300, 100});
        node->SetAnchoredPosition(at);
        node->Add<Graphic>();
        Ref<Text> label = Node::CreateRect("label", node, {300, 100})->Add<Text>();
        // Size and room matter to the scrolling tests: 26 letters don't fit into a width of 300,
        // and of several lines two are seen in a height of 100.
        label->SetFontSize(30);
        Ref<Text> hint = Node::CreateRect("hint", node, {300, 100})->Add<Text>();
        Ref<InputField> made = node->Add<InputField>();
        made->SetTextComponent(label);
        made->SetPlaceholder(hint);
        // Changes are noted as "text;" and ends as "end text;", for all fields in the same string,
        // so the order between two fields can be checked too.
        made->onValueChanged.AddListener({made, [this](const std::string& text) { told += text + ";"; }});
        made->onEndEdit.AddListener({made, [this](const std::string& text) { told += "end " + text + ";"; }});
        return made;
    }
    void TapAt(Vector2 point) {
        Input::FingerDown(point);
        Input::FingerUp(point);
        Frames(3);
    }
    // Takes a unit of the layout and touches just inside its left edge, halfway down its line. In
    // text that runs to the right, the unit's own start is then the nearest place for the caret.
    void TapBefore(int unit) {
        const TextLayout::Unit& at = field->textComponent()->GetLayout().Units()[unit];
        const TextLayout::Line& line = field->textComponent()->GetLayout().Lines()[at.line];
        TapAt(field->GetNode()->WorldPoint({at.x + 1, line.top - line.height / 2}).XY());
    }
    // In `with` an s stands for shift and a c for control. Return and Tab bring their character
    // along, as KeyPressed inserts a key's text and not the key. Each call runs a frame, so keys
    // that must share one go to Input directly.
    void Press(Key key, const char* with = "") {
        KeyPress press{key, key == Key::Return ? "\n" : key == Key::Tab ? "\t" : ""};
        press.shift = std::string_view(with).find('s') != std::string_view::npos;
        press.control = std::string_view(with).find('c') != std::string_view::npos;
        Input::Press(press);
        Frame();
    }
    void Type(const std::string& text) {
        Input::Type(text);
        Frame();
    }
    // The text, with the caret as "|" or what is selected in brackets.
    std::string Edited() {
        // The anchor may lie behind the focus, after Shift+Left for example. Both count UTF-16
        // units, so the UTF-8 text is cut with Utf16Sub.
        const int from = std::min(field->selectionAnchorPosition(), field->selectionFocusPosition());
        const int to = std::max(field->selectionAnchorPosition(), field->selectionFocusPosition());
        const std::string inside = Utf16Sub(field->GetText(), from, to - from);
        return Utf16Sub(field->GetText(), 0, from) + (from == to ? "|" : "[" + inside + "]") +
               Utf16Sub(field->GetText(), to);
    }
    // Reads back from the mesh which letters are in view. Each has four vertices, and one that
    // isn't drawn has its opposite corners in the same point. The index runs over bytes, so this
    // works for ASCII texts.
    std::string Seen() {
        const Ptr<Text> label = field->textComponent();
        MeshBuilder mesh;
        label->OnPopulateMesh(mesh);
        std::string letters;
        for (size_t i = 0; i < label->GetText().size(); ++i)
            if (mesh.vertices[i * 4].position != mesh.vertices[i * 4 + 2].position) letters += label->GetText()[i];
        return letters;
    }

    Ref<Node> canvas;
    Ref<InputField> field;
    std::string told;
};

TEST_F(InputFieldTest, TypingBeginsWithATapAndEndsOnce) {
    field->SetText("old");
    TapAt({320, 500});
    EXPECT_TRUE(field->isFocused());
    EXPECT_EQ(Edited(), "old|");
    EXPECT_FALSE(field->placeholder()->IsEnabled());
    told.clear();
    Type("né");
    EXPECT_EQ(field->textComponent()->GetText(), "oldné");
    Press(Key::Return);
    // Two typed characters are told as two changes; Return adds the end but no further change.
    EXPECT_EQ(std::exchange(told, {}), "oldn;oldné;end oldné;");
    Frames(2);
    EXPECT_FALSE(field->isFocused()) << "the same key doesn't begin anew";

    // The field is still selected though its edit has ended, so a new Return begins the next one.
    Press(Key::Return);
    Press(Key::A, "c");
    Press(Key::Backspace);
    EXPECT_TRUE(field->placeholder()->IsEnabled());
    // Not through Press, which would run the whole frame: the back key must be asked for right
    // after the EventSystem has run.
    Input::Press({Key::Back});
    Input::NextFrame();
    EventSystem::Run();
    EXPECT_FALSE(Input::IsBackPressed()) << "it closes no window, too";
    // First the emptied text is told, then the old one that canceling brings back, then the end
    // with that text.
    EXPECT_EQ(std::exchange(told, {}), ";oldné;end oldné;");
    EXPECT_TRUE(field->wasCanceled());

    Ref<InputField> other = MakeField({0, 200});
    TapAt({320, 500});
    Type("x");
    // A tap on the other field ends the first edit, with its text kept.
    TapAt({320, 700});
    EXPECT_EQ(std::exchange(told, {}), "oldnéx;end oldnéx;");
    EXPECT_TRUE(other->isFocused());
    // Destroying a field during its edit still tells the end, here with an empty text.
    Destroy(other->GetNode());
    EXPECT_EQ(std::exchange(told, {}), "end ;");
    Frames(2);
}

TEST_F(InputFieldTest, TheBackKeyIsForTheWindowAboveIt) {
    TapAt({320, 500});
    Type("typed");
    // Made later and as large as the canvas, it lies over the field. The field must then leave the
    // back key unused, in contrast to the test above.
    Node::CreateRect("window", canvas, {640, 1000})->Add<Graphic>();
    Frame();
    Input::Press({Key::Back});
    Input::NextFrame();
    EventSystem::Run();
    EXPECT_TRUE(Input::IsBackPressed());
    EXPECT_EQ(field->GetText(), "typed");
}

TEST_F(InputFieldTest, OfTwoThatAskAtOnceOneKeepsTheKeys) {
    const Ref<InputField> other = MakeField({0, 200});
    Frame();
    // Both ask before a frame has run. If they kept taking the focus from each other, each loss
    // would add an "end ;" during the five frames below.
    for (const Ref<InputField>& each : {field, other}) each->ActivateInputField();
    Frames(2);
    told.clear();
    Frames(5);
    EXPECT_EQ(told, "");
}

TEST_F(InputFieldTest, KeysMoveSelectAndRemove) {
    // Needed for the cases with Up and Down, which otherwise go to the ends of the text, and for
    // those where Return and Tab insert something.
    field->SetLineType(Line::MultiLineNewline);
    struct Case {
        const char* text;
        // In UTF-16 units: 😀 takes two, so in "a😀b" 3 is behind it and 4 is the end.
        int caret;
        std::vector<std::pair<Key, const char*>> keys;
        const char* edited;
    } cases[] = {
        {"a😀b", 3, {{Key::Backspace, ""}}, "a|b"},
        {"a😀b", 1, {{Key::Delete, ""}}, "a|b"},
        {"a😀b", 1, {{Key::Right, ""}}, "a😀|b"},
        {"a😀b", 3, {{Key::Left, "s"}}, "a[😀]b"},
        {"a😀b", 4, {{Key::Left, "s"}, {Key::Left, "s"}, {Key::Left, ""}}, "a|😀b"},
        {"हिक्षिक", 0, {{Key::Right, ""}, {Key::Right, ""}}, "हिक्षि|क"},
        {"हिक्षिक", 6, {{Key::Left, "s"}}, "हि[क्षि]क"},
        {"हिक्षिक", 6, {{Key::Backspace, ""}}, "हिक्ष|क"},
        {"หน้า", 1, {{Key::Delete, ""}}, "ห|า"},
        {"one, two", 8, {{Key::Left, "c"}}, "one, |two"},
        {"one, two", 0, {{Key::Right, "cs"}}, "[one,] two"},
        {"one, two", 3, {{Key::End, "s"}, {Key::Delete, ""}}, "one|"},
        {"one", 1, {{Key::A, "c"}}, "[one]"},
        {"one", 1, {{Key::A, "cs"}}, "o|ne"},
        {"abc\nabc\na", 5, {{Key::Up, ""}}, "a|bc\nabc\na"},
        {"abc\nabc\na", 5, {{Key::Down, ""}}, "abc\nabc\na|"},
        {"abc\nabc\na", 1, {{Key::Up, ""}}, "|abc\nabc\na"},
        {"ab", 1, {{Key::Return, ""}, {Key::Tab, ""}}, "a\n\t|b"},
        {"one two", 4, {{Key::End, "s"}, {Key::X, "c"}, {Key::Home, ""}, {Key::V, "c"}}, "two|one "},
    };
    // One tap serves all cases, as none of their keys ends the edit in this line type.
    TapAt({320, 500});
    for (const Case& each : cases) {
        field->SetText(each.text);
        field->SetCaretPosition(each.caret);
        for (const auto& [key, with] : each.keys) Press(key, with);
        EXPECT_EQ(Edited(), each.edited) << each.text;
    }
    // Goes on with the text the last case has left, "twoone ", which neither a key nor typing may
    // change now.
    field->SetReadOnly(true);
    Press(Key::Backspace);
    Type("x");
    EXPECT_EQ(field->GetText(), "twoone ");
}

TEST_F(InputFieldTest, EachContentHasItsRules) {
    struct Case {
        Content content;
        const char* text;
        const char* taken;
    } cases[] = {
        {Content::Standard, "a\nb\tc", "abc"},
        {Content::IntegerNumber, "-12-3.x", "-123"},
        {Content::DecimalNumber, "1.2.3", "1.23"},
        {Content::Alphanumeric, "a_1 é", "a1"},
        {Content::Name, "élodie  o'neill'S", "Élodie O'neills"},
        {Content::EmailAddress, "a b..c@d@e.f", "ab.c@de.f"},
    };
    // Every text goes in twice, set by code and typed, and both ways must keep the same
    // characters.
    for (const Case& each : cases) {
        field->SetText("");
        field->SetContentType(each.content);
        field->SetText(each.text);
        EXPECT_EQ(field->GetText(), each.taken);
        field->SetText("");
        TapAt({320, 500});
        Type(each.text);
        EXPECT_EQ(field->GetText(), each.taken) << "typed";
        // Ends the edit, so that the next case begins with a field that isn't focused.
        Press(Key::Return);
    }
    field->SetText("123");
    field->SetContentType(Content::Pin);
    EXPECT_EQ(field->textComponent()->GetText(), "***");
    TapAt({320, 500});
    // Something else is put there first, so the empty clipboard below proves that the copy has
    // overwritten it. The pin must be selected for that, since Copy does nothing without a
    // selection.
    Device::SetClipboard("before");
    Press(Key::C, "c");
    EXPECT_EQ(Device::Clipboard(), "");
}

TEST_F(InputFieldTest, TheLimitCutsNoEmoji) {
    field->SetCharacterLimit(4);
    // "abc" has three units and 😀 two, which is more than 4; the set text loses the emoji whole
    // instead of half of it.
    field->SetText("abc😀");
    EXPECT_EQ(field->GetText(), "abc");
    TapAt({320, 500});
    Press(Key::End);
    told.clear();
    // Typed, the emoji is taken, since only three of four units were used before it. The x then
    // finds the field full and is dropped without being told.
    Type("😀x");
    EXPECT_EQ(field->GetText(), "abc😀");
    EXPECT_EQ(std::exchange(told, {}), "abc😀;");
    field->SetSelectionAnchorPosition(0);
    field->SetSelectionFocusPosition(1);
    // Removing the "a" leaves four units, which is still the limit. So the x is not inserted, but
    // the removal is told.
    Type("x");
    EXPECT_EQ(field->GetText(), "bc😀") << "still full";
    EXPECT_EQ(told, "bc😀;");
}

TEST_F(InputFieldTest, ItsPageSaysHowWideItIs) {
    const Ref<Node> row = Node::CreateRect("row", canvas, {400, 100});
    // Otherwise the row could hand its spare width to the field, and 150 would prove nothing.
    row->Add<HorizontalLayout>()->ExpandsWidth = false;
    field->GetNode()->SetParent(row);
    field->GetNode()->Add<LayoutElement>()->SetPreferredSize(0, 150);
    field->SetText("much longer than there is room");
    Layout::Rebuild(row);
    EXPECT_EQ(field->GetNode()->Size().x, 150);
}

TEST_F(InputFieldTest, FingersPlaceTheCaretAndSelect) {
    field->SetText("finger");
    TapBefore(3);
    EXPECT_EQ(Edited(), "fin|ger");
    Press(Key::Return);
    TapBefore(2);
    EXPECT_EQ(Edited(), "fi|nger") << "also where the last edit has ended";
    // Units of the layout are tapped here: 3 is behind the two units of 😀, 2 is the first sign
    // behind a letter of two signs, and the last text runs to the left.
    for (const auto& [text, place, edited] :
         {std::tuple{"a😀b", 3, "a😀|b"}, {"हिन्दी", 2, "हि|न्दी"}, {"سلام", 3, "سلا|م"}}) {
        field->SetText(text);
        TapBefore(place);
        EXPECT_EQ(Edited(), edited);
    }
    field->SetText("finger");
    // The field is 300 wide around 0, so -148 is 2 inside its left edge, before the first letter.
    const Vector2 from = field->GetNode()->WorldPoint({-148, 0}).XY();
    Input::FingerDown(from);
    Frame();
    Input::FingerMove(from + Vector2{40, 0});
    Frame();
    const int selected = field->selectionFocusPosition();
    EXPECT_EQ(field->selectionAnchorPosition(), 0);
    EXPECT_GT(selected, 1);
    // 162 is beyond the right edge at 150, and the next move to -168 beyond the left one. The
    // finger is then held there for a second, and the selection must have shrunk back to its
    // anchor.
    Input::FingerMove(from + Vector2{310, 0});
    Frame();
    Input::FingerMove(from + Vector2{-20, 0});
    Run(1);
    EXPECT_EQ(field->selectionFocusPosition(), 0);
    Input::FingerUp(from);
    Frames(2);
}

TEST_F(InputFieldTest, ALongLineFollowsTheCaret) {
    const std::string alphabet = "abcdefghijklmnopqrstuvwxyz";
    field->SetText(alphabet);
    Frame();
    EXPECT_TRUE(Seen().starts_with("abc") && !Seen().ends_with("z")) << Seen();
    TapAt({320, 500});
    Press(Key::End);
    EXPECT_TRUE(Seen().ends_with("xyz") && !Seen().starts_with("a")) << Seen();
    const std::string atEnd = Seen();
    Press(Key::Left);
    // Moving the caret within view must not move the line.
    EXPECT_EQ(Seen(), atEnd) << "the caret is still in view";
    Press(Key::End);
    Press(Key::Backspace);
    // With the z gone the line moves right to fill the room at its end, so the first letter in
    // view is the same or an earlier one.
    EXPECT_TRUE(Seen().ends_with("xy") && Seen()[0] <= atEnd[0]) << Seen();
    Press(Key::Home);
    EXPECT_TRUE(Seen().starts_with("abc")) << Seen();
    Press(Key::End);
    Press(Key::Return);
    // After the end of the edit the line is shown from its start again.
    EXPECT_TRUE(Seen().starts_with("abc")) << Seen();
}

TEST_F(InputFieldTest, ManyLinesFollowTheCaret) {
    const Rect room = field->textComponent()->GetNode()->LocalRect();
    const Ptr<Text> label = field->textComponent();
    // Looks at the mesh of the caret or the selection, with 0.1 to spare for rounding. The count
    // is checked first because all_of is true for an empty mesh.
    auto caretIsInside = [&] {
        MeshBuilder mesh;
        field->GetNode()->Find("field Input Caret")->Get<Graphic>()->OnPopulateMesh(mesh);
        return mesh.VertexCount() > 0 && std::ranges::all_of(mesh.vertices, [&](const UiVertex& vertex) {
                   return vertex.position.y > room.y - 0.1f && vertex.position.y < room.YMax() + 0.1f;
               });
    };
    field->SetLineType(Line::MultiLineNewline);
    // The two anchors put the lines at different heights before any scrolling, and the result must
    // be the same.
    for (const TextAnchor anchor : {TextAnchor::UpperLeft, TextAnchor::MiddleLeft}) {
        label->SetAnchor(anchor);
        field->SetText("a\nb\nc\nd\ne\nf");
        Frame();
        EXPECT_EQ(Seen(), "ab");
        TapAt({320, 500});
        EXPECT_TRUE(caretIsInside()) << "all is selected";
        Press(Key::End);
        EXPECT_EQ(Seen(), "ef");
        Type("\ng");
        EXPECT_EQ(Seen(), "fg");
        EXPECT_TRUE(caretIsInside());
        // Unit 10 is the f, as each of the five lines before it has a letter and a break. It is in
        // view already, so nothing scrolls.
        TapBefore(10);
        EXPECT_EQ(Edited(), "a\nb\nc\nd\ne\n|f\ng");
        EXPECT_EQ(Seen(), "fg");
        // The line of the e lies just above the view, so the lines move by one and not further.
        Press(Key::Up);
        EXPECT_EQ(Seen(), "ef");
        EXPECT_TRUE(caretIsInside());
        // Selects from before the e to the end of the text. Removing that leaves "a\nb\nc\nd\n",
        // and the two lines in view are the d and the empty one.
        Press(Key::End, "s");
        Press(Key::Backspace);
        EXPECT_EQ(Seen(), "d") << "no room is left below the text, whose last line is empty";
        Press(Key::A, "c");
        Type("x");
        EXPECT_EQ(Seen(), "x");
        // A text that fits must not stay scrolled by what the longer one needed.
        EXPECT_EQ(label->Scrolled(), 0);
        field->DeactivateInputField();
        Frame();
    }
}

TEST_F(InputFieldTest, InArabicTheCaretRunsToTheLeft) {
    // Holds for the whole program, so it is set back at the end; the tests after this one would
    // run to the left as well.
    TextDirection::SetRightToLeft(true);
    field->SetLineType(Line::MultiLineNewline);
    field->SetText("سلام\nسلام");
    TapAt({320, 500});
    const TextLayout& layout = field->textComponent()->GetLayout();
    // The first letter is the rightmost and the fourth the leftmost, so the right edge belongs to
    // place 0 and the left edge to place 4.
    const float left = layout.Units()[3].x, right = layout.Units()[0].x + layout.Units()[0].width;
    auto tapAt = [&](float x) { TapAt(field->GetNode()->WorldPoint({x, layout.Lines()[0].top - 10}).XY()); };
    tapAt(right - 1);
    EXPECT_EQ(field->caretPosition(), 0);
    tapAt(left + 1);
    EXPECT_EQ(field->caretPosition(), 4);
    // Goes back in the text, from 4 to 3. Down then finds the same letter in the second line,
    // which begins at 5, hence 8.
    Press(Key::Left);
    Press(Key::Down);
    EXPECT_EQ(field->caretPosition(), 8);
    TextDirection::SetRightToLeft(false);
}

TEST_F(InputFieldTest, TheWindowsKeysAndComposedCharactersArrive) {
    Window::Open("test", 640, 1000);
    Frame();
    TapAt({320, 500});
    // Each type of event has its text in a member of its own, an array of fixed size that
    // SDL_strlcpy fills without running over.
    auto push = [](uint32_t type, const char* text, int key = 0) {
        SDL_Event event{};
        event.type = type;
        if (type == SDL_KEYDOWN) event.key.keysym.sym = key;
        if (type == SDL_TEXTINPUT) SDL_strlcpy(event.text.text, text, sizeof event.text.text);
        if (type == SDL_TEXTEDITING) SDL_strlcpy(event.edit.text, text, sizeof event.edit.text);
        SDL_PushEvent(&event);
    };
    EXPECT_TRUE(SDL_IsTextInputActive());
    // The key itself inserts nothing, the text event does; otherwise the text would be "aa".
    push(SDL_KEYDOWN, "", SDLK_a);
    push(SDL_TEXTINPUT, "a");
    push(SDL_TEXTEDITING, "ni");
    Frame();
    EXPECT_EQ(field->GetText(), "a");
    EXPECT_EQ(field->textComponent()->GetText(), "ani");
    // The caret stands behind the composed characters: one unit of the text and two of "ni".
    EXPECT_EQ(field->caretPosition(), 3);
    push(SDL_KEYDOWN, "", SDLK_BACKSPACE);  // for the choice
    // While characters are composed, neither key may reach the field: Backspace would remove the
    // "a" and Return would end the edit.
    push(SDL_KEYDOWN, "", SDLK_RETURN);
    push(SDL_TEXTINPUT, "你");
    push(SDL_TEXTEDITING, "");
    Frame();
    EXPECT_EQ(Edited(), "a你|");
    EXPECT_EQ(field->textComponent()->GetText(), "a你");
    // Nothing is being composed now, so the same key ends the edit.
    push(SDL_KEYDOWN, "", SDLK_RETURN);
    Frame();
    EXPECT_EQ(told, "a;a你;end a你;");
    EXPECT_FALSE(SDL_IsTextInputActive());
}

TEST_F(InputFieldTest, APhonesKeyboardIsFollowed) {
    Ref<TouchKeyboard> keyboard;
    // The test keeps the keyboard that the field asked for, and so plays the user by changing its
    // members.
    TouchKeyboard::SetMaker([&](const KeyboardRequest& request) {
        keyboard = Make<TouchKeyboard>();
        keyboard->Text = request.text;
        return keyboard;
    });
    field->SetContentType(Content::IntegerNumber);
    field->SetText("7");
    TapAt({320, 500});
    ASSERT_TRUE(keyboard);
    // A phone hands over the whole text and not single keys. The field filters it by its own rules
    // and writes the result back, so both show "712".
    keyboard->Text = "71a2";
    Frame();
    EXPECT_EQ(field->GetText(), "712");
    EXPECT_EQ(keyboard->Text, "712");
    // A start and a length: one unit from place 1.
    keyboard->Selection = TouchKeyboard::Span{1, 1};
    Frame();
    EXPECT_EQ(Edited(), "7[1]2");
    told.clear();
    // The last text is still taken and told, then canceling brings back the "7" from the start of
    // the edit, and then the end follows.
    keyboard->IsDone = keyboard->IsCanceled = true;
    keyboard->Text = "5";
    Frame();
    EXPECT_EQ(std::exchange(told, {}), "5;7;end 7;");
    EXPECT_FALSE(keyboard->IsActive);

    field->SetContentType(Content::Standard);
    field->SetLineType(Line::MultiLineSubmit);
    TapAt({320, 500});
    // In this line type a line break from the keyboard ends the edit, and what stands behind it is
    // left out.
    keyboard->Text = "go\nx";
    Frame();
    EXPECT_EQ(told, "end go;");
    keyboard = nullptr;
}

TEST_F(InputFieldTest, TheCaretBlinks) {
    TapAt({320, 500});
    Ptr<Graphic> caret = field->GetNode()->Find("field Input Caret")->Get<Graphic>();
    auto isDrawn = [&] {
        MeshBuilder mesh;
        caret->OnPopulateMesh(mesh);
        return mesh.VertexCount() > 0;
    };
    // Makes sure that there is a caret and no selection, and starts its blinking anew, so the
    // times below count from here.
    Press(Key::Home);
    EXPECT_TRUE(isDrawn());
    // The caret is shown in the first half of each period and hidden in the second. 0.7 seconds
    // fall into a hidden half, 1.3 into the next visible one.
    Run(0.7);
    EXPECT_FALSE(isDrawn());
    Run(0.6);
    EXPECT_TRUE(isDrawn());
    // A rate of 0 keeps the caret visible, also after the time that has hidden it above.
    field->SetCaretBlinkRate(0);
    Run(0.7);
    EXPECT_TRUE(isDrawn());
}

}  // namespace
