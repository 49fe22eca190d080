/*
 * Checks the configured styles and the texts, buttons, tabs and button groups that take their look
 * from them. Controls are built under mBoard and driven by setters, taps or finger events; Frame()
 * or Run() then lets time pass before a test looks at what layouts, tweens or timers change. Looks
 * come from the shared StyleConfigManager, so expected sizes and colours hold together with the
 * configuration it loads. Where a test needs exact values, it fills a TextStyle or a
 * TextStyleConfig by hand.
 */
#include "app/audio/UIPlayAudio.h"
#include "engine/assets/Template.h"
#include "engine/draw/Frame.h"
#include "engine/ui/MeshEffect.h"
#include "ui/controls/ControlTest.h"
#include "ui/style/ButtonParts.h"
#include "ui/style/StyledToggleButton.h"
#include "ui/tools/Sight.h"

namespace {

class StyleTest : public ControlTest {
protected:
    // With an empty text SetButtonText isn't called, so the button keeps the label that its
    // creation gave it. For a style that hides texts the given text is dropped, as SetButtonText
    // does nothing without a label.
    Ptr<StyledButton> AddButton(ButtonStyleEnum style, Vector2 at, const std::string& text = "") {
        Ptr<StyledButton> button = UIControlUtilitys::CreateStyledButtonFor(mBoard, style);
        Put(button, at);
        if (!text.empty()) button->SetButtonText(text);
        return button;
    }
};

TEST_F(StyleTest, EachStyleHasItsLook) {
    StyleConfigManager& styles = StyleConfigManager::Instance();
    for (TextStyleEnum id : EnumValues<TextStyleEnum>()) {
        // Asserted, not just expected, as the next line reads through the pointer.
        ASSERT_TRUE(styles.GetTextStyle(id)) << EnumText(id);
        EXPECT_GE(styles.GetTextStyle(id)->Size, 20) << EnumText(id);
    }
    for (ButtonStyleEnum id : EnumValues<ButtonStyleEnum>()) {
        Ptr<const ButtonStyle> style = styles.GetButtonStyle(id);
        ASSERT_TRUE(style) << EnumText(id);
        // PressedBG may be missing: a press then clears the override picture, and DefaultBG is
        // seen.
        EXPECT_TRUE(style->DefaultBG && style->DisabledBG) << EnumText(id);
        // The two must agree, as either of them alone makes SetButtonTextStyle remove the label.
        EXPECT_EQ(style->DisableText, style->DefaultTextStyle == NoTextStyle) << EnumText(id);
    }
    // Ids are kept in templates and rules as numbers.
    EXPECT_EQ(static_cast<int>(TextStyleEnum::Tab_ON_Normal_), 8);
    // KEL_Gray has place 66 in the list, counted from 0, and Small is the fifth size: 66 * 5 + 4 =
    // 334. A family inserted before it would shift this by five.
    EXPECT_EQ(static_cast<int>(TextStyleEnum::KEL_Gray_Small_), 334);
    // The one id outside the families; it follows the last of them directly.
    EXPECT_EQ(static_cast<int>(TextStyleEnum::KEL_Black_R1_Test), 335);
    // Counted on from IconButtonMore = 8. Without that explicit number it would be 15.
    EXPECT_EQ(static_cast<int>(ButtonStyleEnum::LargeTab), 19);
    // The last id, so it also moves when an entry is added or removed between LargeTab and the
    // end.
    EXPECT_EQ(static_cast<int>(ButtonStyleEnum::ToggleButtonSwithch), 38);
}

TEST_F(StyleTest, TheLastStyleOfAnIdCounts) {
    Ref<TextStyleConfig> config = Make<TextStyleConfig>();
    // The list must be complete before the first lookup, as GetStyleByIndex remembers what it
    // found, as a pointer into this vector.
    config->styles.resize(2);
    config->styles[0].Uid = config->styles[1].Uid = TextStyleEnum::Brown_Huge_;
    config->styles[1].Size = 99;
    EXPECT_EQ(config->GetStyleByIndex(static_cast<int>(TextStyleEnum::Brown_Huge_))->Size, 99);
    // 7 is Tab_ON_Medium_, which this configuration doesn't define. The lookup gives a null
    // pointer and no substitute.
    EXPECT_FALSE(config->GetStyleByIndex(7));
}

TEST_F(StyleTest, ALabelFollowsItsStyle) {
    TextStyle faint;
    faint.Uid = TextStyleEnum::White_Huge_;
    faint.Size = 24;
    // In percent: it becomes the alpha of 0.5 expected below.
    faint.Opacity = 50;
    faint.Warning = {1, 0.5f, 0, 1};
    faint.ShadowOffset = {0, -1};
    Ptr<StyledText> label = UIControlUtilitys::CreateStyledTextFor(mBoard);
    // An outline counts as a Shadow too. With the one made for the style's ShadowOffset there are
    // two, and the label may later remove just its own.
    label->GetNode()->Add<Outline>();
    label->SetStyle(&faint);
    EXPECT_EQ(label->GetColor(), (Color{1, 1, 1, 0.5f}));
    EXPECT_EQ(label->GetNode()->GetAll<Shadow>().size(), 2u);
    // An override replaces red, green and blue but keeps the style's opacity, so the alpha stays
    // 0.5 until the style goes.
    label->SetColorOverride(EnumTextStyleColorOverride::Green);
    EXPECT_EQ(label->GetColor(), (Color{0.2f, 1, 0, 0.5f}));
    label->SetColorOverride(EnumTextStyleColorOverride::Warning);
    EXPECT_EQ(label->GetColor(), (Color{1, 0.5f, 0, 0.5f}));
    label->SetColorOverride(EnumTextStyleColorOverride::None);
    EXPECT_EQ(label->GetColor(), (Color{1, 1, 1, 0.5f}));

    label->SetColor({1, 0, 0, 1});
    // faint carries this same id, so the label takes the style as already shown and doesn't
    // overwrite the colour set by hand.
    label->SetStyle(TextStyleEnum::White_Huge_);
    EXPECT_EQ(label->GetColor(), (Color{1, 0, 0, 1})) << "it shows that style already";

    // No style has this id. The label falls back to a plain look: size 14, no shadow of its own,
    // and full opacity, as the override below shows with its alpha of 1.
    label->SetStyle(static_cast<TextStyleEnum>(4711));
    EXPECT_FALSE(label->CurrentStyle());
    EXPECT_EQ(label->FontSize(), 14);
    EXPECT_EQ(label->GetNode()->GetAll<Shadow>().size(), 1u) << "the outline stays";
    label->SetColorOverride(EnumTextStyleColorOverride::Green);
    EXPECT_EQ(label->GetColor(), (Color{0.2f, 1, 0, 1}));
}

TEST_F(StyleTest, WhatIsSetBeforeALabelWakesStays) {
    // The cell is inactive, so its text hasn't woken yet when the colour is set. Waking then
    // applies the rest of the style, such as the size of 40, but must leave the colour alone.
    Ref<Node> cell =
        Template::FromText("cell {\"active\": false}\n    + StyledText {\"style\": \"White_Huge_\"}\n")->Clone(mBoard);
    cell->Get<StyledText>()->SetColor({1, 0, 0, 1});
    cell->SetActive(true);
    EXPECT_EQ(cell->Get<StyledText>()->GetColor(), (Color{1, 0, 0, 1}));
    EXPECT_EQ(cell->Get<StyledText>()->FontSize(), 40);
    cell->SetActive(false);
    // Cloned from an inactive cell, so this one hasn't woken either; the override must find the
    // warning colour of its style all the same.
    Ref<StyledText> other = cell->Clone(mBoard)->Get<StyledText>();
    other->SetColorOverride(EnumTextStyleColorOverride::Warning);
    EXPECT_EQ(other->GetColor(), other->CurrentStyle()->Warning);

    Ref<Node> button = Template::FromText(R"(button {"active": false}
    + StyledButton {"style": "LargeButtonNormalBlue"}
    Text
        + StyledText
)")
                           ->Clone(mBoard);
    // The button hasn't looked for its label yet. SetButtonText finds the child named Text by
    // itself, and the style applied on waking must not clear the text.
    button->Get<StyledButton>()->SetButtonText("Go");
    button->SetActive(true);
    EXPECT_EQ(button->Find("Text")->Get<StyledText>()->GetText(), "Go");
}

TEST_F(StyleTest, ATextThatIsTooHighIsDrawnSmaller) {
    Ptr<StyledText> label = UIControlUtilitys::CreateStyledTextFor(mBoard);
    // Otherwise best fit could change the size as well, and the test couldn't tell the two apart.
    label->SetBestFit(false);
    label->SetText("two lines\nof text");
    label->GetNode()->SetSize({300, 40});
    // Sets both values anew, so that no call depends on the one before, and lets a frame pass
    // before it reads the layout.
    auto drawnAt = [&](int size, bool truncates = true) {
        label->SetFontSize(size);
        label->SetTruncates(truncates);
        Frame();
        return label->GetLayout().FontSize();
    };
    EXPECT_EQ(drawnAt(30), 24);
    // Without truncating, the text keeps its size although it is too high for the node.
    EXPECT_EQ(drawnAt(30, false), 30);
    EXPECT_EQ(drawnAt(16), 16) << "it fits";
    label->GetNode()->SetSize({300, 20});
    // In a height of 20 the drawn size doesn't grow steadily with the set one: 13 stays 13, while
    // 12 is drawn at 9.
    EXPECT_EQ(drawnAt(13), 13);
    EXPECT_EQ(drawnAt(12), 9);
}

TEST_F(StyleTest, AButtonGivesUnderTheFingerAndLosesItsLabelToAnIcon) {
    Ptr<StyledButton> button = AddButton(ButtonStyleEnum::LargeButtonNormalGreen, {100, 100}, "Build");
    int clicks = 0;
    button->Clicked.AddListener([&] { ++clicks; });
    Frame();
    Vector2 at = ScreenPoint(button->GetNode());
    Input::FingerDown(at);
    // Twice the duration of the scaling, so the tween has ended and the scale is exact.
    Run(0.2);
    EXPECT_NEAR(button->GetNode()->LocalScale().x, 0.87, 0.001);
    // Disabled while the finger is still down: the release must bring the size back, yet count as
    // no click.
    button->SetInteractable(false);
    Input::FingerUp(at);
    Run(0.2);
    EXPECT_EQ(button->GetNode()->LocalScale(), Vector3::One);
    Tap(button->GetNode());
    EXPECT_EQ(clicks, 0);
    button->SetInteractable(true);
    Tap(button->GetNode());
    EXPECT_EQ(clicks, 1);
    // Lets the tween of the last tap end; it would otherwise overwrite the scale set next.
    Run(0.2);
    button->GetNode()->SetLocalScale({-1, 1, 1});
    Tap(button->GetNode());
    Run(0.2);
    EXPECT_EQ(button->GetNode()->LocalScale(), Vector3(-1, 1, 1)) << "an arrow still points to the next page";

    // This style hides texts, so the label is removed together with its "Build".
    button->SetStyle(ButtonStyleEnum::IconButtonSquareHelp);
    EXPECT_FALSE(button->TextComponent());
    // A style with texts doesn't bring the label back by itself, hence the empty text.
    // RestoreInitialTextStyle makes a new one that says "Button".
    button->SetStyle(ButtonStyleEnum::LargeButtonNormalRed);
    EXPECT_EQ(button->buttonText(), "");
    button->RestoreInitialTextStyle();
    EXPECT_EQ(button->buttonText(), "Button");
}

TEST_F(StyleTest, AButtonIsSeenOnceAnythingOnItSpeaks) {
    const Ptr<StyledButton> button = AddButton(ButtonStyleEnum::LargeButtonNormalBlue, {100, 100});
    button->TextComponent()->SetText("");
    const Ptr<StyledText> price = UIControlUtilitys::CreateStyledTextFor(button->GetNode(), "price");
    price->SetText("30");
    // An inactive text doesn't count as a purpose, although it isn't empty.
    price->SetActive(false);
    Run(0.1);
    EXPECT_EQ(button->BG()->DrawnAlpha(), 0);
    price->SetActive(true);
    // The button looks again in each frame, so it appears without being told of the price.
    Run(0.1);
    EXPECT_EQ(button->BG()->DrawnAlpha(), 1);
}

TEST_F(StyleTest, AButtonMayHaveASoundOfItsOwn) {
    std::string heard;
    // Takes the place of the player and collects the names, with a space after each, so that order
    // and number can be compared.
    UIPlayAudio::sDoPlayAudio() = [&](const std::string& sound) {
        heard += sound + " ";
        return 0;
    };
    // No override gives the usual click, "Exit" gives the quitting sound, and an override without
    // a type adds nothing to what is heard.
    for (const char* more : {"", "    + ButtonAudioOverride {\"type\": \"Exit\"}\n", "    + ButtonAudioOverride\n"}) {
        Ref<Node> button = Template::FromText(std::string("button\n    + StyledButton\n") + more)->Clone(mBoard);
        button->Get<UIPlayAudio>()->OnPointerClick(nullptr);
    }
    EXPECT_EQ(heard, "click_button button_quit ");

    heard.clear();
    const Ref<Node> closing = AddButton(ButtonStyleEnum::LargeButtonNormalBlue, {100, 300}, "Close")->GetNode();
    Frame();
    Tap(closing);
    EXPECT_EQ(heard, "click_button ") << "once";
    // The listener destroys the button in the middle of its own click; the sound must be heard
    // nevertheless.
    closing->Get<StyledButton>()->Clicked.AddListener([&] { Destroy(closing); });
    Run(1);
    Tap(closing);
    EXPECT_FALSE(closing);
    EXPECT_EQ(heard, "click_button click_button ") << "also when its page closes";
}

TEST_F(StyleTest, OneTabIsSelected) {
    Ptr<StyledTabView> tabs = UIControlUtilitys::CreateUIObject("tabs", mBoard)->Add<StyledTabView>();
    tabs->GetNode()->SetSize({600, 72});
    std::vector<int32_t> told;
    tabs->onTabChanged.AddListener([&](int32_t index) { told.push_back(index); });
    using Told = std::vector<int32_t>;
    // Tells nobody about the initial selection: the first tap below finds told with nothing but
    // its own 2.
    tabs->InitTabs({"Troops", "Heroes", "Items"}, 1);
    Frame();
    EXPECT_EQ(tabs->SelectedIndex(), 1);
    // Looks the child up at each call, as places change when tabs are removed.
    auto tab = [&](size_t index) { return tabs->GetNode()->Child(index); };

    Tap(tab(2));
    // The exchange also empties told, so that each step sees just its own calls.
    EXPECT_EQ(std::exchange(told, {}), Told{2});
    EXPECT_TRUE(tab(2)->Get<StyledToggleButton>()->isOn());
    EXPECT_FALSE(tab(1)->Get<StyledToggleButton>()->isOn());
    Tap(tab(2));
    tabs->Select(2);
    EXPECT_EQ(told, Told()) << "it is selected already";
    // Forced, it tells the listeners again although nothing changes.
    tabs->Select(2, true);
    EXPECT_EQ(std::exchange(told, {}), Told{2});
    // Refuses tab 0. It stays in force below and is asked about switching off as well, which it
    // allows for tab 2.
    tabs->PreToggleOnCheck = [](int32_t index) { return index != 0; };
    Tap(tab(0));
    EXPECT_EQ(told, Told());
    EXPECT_EQ(tabs->SelectedIndex(), 2);
    tabs->allowSwitchOff = true;
    Tap(tab(2));
    EXPECT_EQ(std::exchange(told, {}), Told{-1});
    EXPECT_FALSE(tabs->SelectedTab());

    tabs->Select(2);
    // Tab 2 is selected, so its index drops to 1.
    tabs->RemoveTab(0);
    EXPECT_EQ(tabs->SelectedIndex(), 1) << "the same tab, one place earlier";
    tabs->RemoveTab(1);
    EXPECT_FALSE(tabs->SelectedTab());
    // One tab is left and is used again; the second is made anew. Index 5 fits neither, so none is
    // selected.
    tabs->InitTabs({"A", "B"}, 5);
    EXPECT_EQ(tabs->TabCount(), 2u);
    EXPECT_EQ(tabs->SelectedIndex(), -1);
}

TEST_F(StyleTest, APanelFillsItsButtonsInOrder) {
    StyledButtonGroup group;
    for (int i = 0; i < 3; ++i) group.Add(AddButton(ButtonStyleEnum::SmallTextButtonBlue, {i * 160.0f, 0}));
    // Starts with all hidden; each update then fills and shows the next one in order.
    group.SetVisibleForAll(false);
    int clicks = 0;
    EXPECT_TRUE(group.UpdateButtonByAutoOrder("March", [&] { ++clicks; }));
    EXPECT_TRUE(group.UpdateButtonByAutoOrder("Scout"));
    EXPECT_EQ(group.VisibleCount(), 2);
    EXPECT_EQ(group.GetButtonByAutoOrder()->buttonText(), "Scout");
    // Orders count from 1: this is the "March" button, whose listener counts the click.
    Tap(group.GetButtonByOrder(1)->GetNode());
    EXPECT_EQ(clicks, 1);
    group.UpdateButtonByAutoOrder();
    // All three are in use, so the update fails and no button is the current one.
    EXPECT_FALSE(group.UpdateButtonByAutoOrder());
    EXPECT_FALSE(group.GetButtonByAutoOrder());
}

TEST_F(StyleTest, Utilities) {
    Ref<Node> parent = UIControlUtilitys::CreateUIObject("parent", mBoard);
    std::vector<Ref<Node>> children;
    for (int i = 0; i < 5; ++i) children.push_back(UIControlUtilitys::CreateUIObject(std::to_string(i), parent));
    // Neither a negative number nor one that equals the count removes anything.
    UIControlUtilitys::RetainOfChildrens(parent, -1);
    UIControlUtilitys::RetainOfChildrens(parent, 5);
    EXPECT_EQ(parent->ChildCount(), 5u);
    UIControlUtilitys::RetainOfChildrens(parent, 2);
    EXPECT_TRUE(children[1] && !children[2]);
    EXPECT_EQ(parent->ChildCount(), 2u);

    children[0]->SetSize({100, 50});
    children[1]->SetSize({100, 50});
    // Both are 100 wide: at a distance of 100 their edges just meet, at 99 they share a strip of
    // 1.
    children[1]->SetAnchoredPosition({100, 0});
    EXPECT_FALSE(UIControlUtilitys::Overlaps(children[0], children[1])) << "they touch";
    children[1]->SetAnchoredPosition({99, 0});
    EXPECT_TRUE(UIControlUtilitys::Overlaps(children[0], children[1]));
}

// For a person to look at.
TEST_F(StyleTest, Gallery) {
    Ptr<StyledText> title = UIControlUtilitys::CreateStyledTextFor(mBoard, "Title");
    title->SetStyle(TextStyleEnum::Grande_Title_Large_);
    title->SetText("All buttons");
    title->GetNode()->SetSize({400, 40});
    Put(title, {120, 16});
    float x = 16, y = 72, rowHeight = 0;
    for (ButtonStyleEnum style : EnumValues<ButtonStyleEnum>())
        for (bool enabled : {true, false}) {
            // Together with DisableText this leaves out the disabled version of icons. The two
            // toggle styles, last in the list, are drawn in both states.
            const bool isGreyIcon = !enabled && style < ButtonStyleEnum::ToggleButtonSquareGreen;
            if (isGreyIcon && StyleConfigManager::Instance().GetButtonStyle(style)->DisableText) continue;
            // Made without a place, as its size decides whether it still fits into the row.
            Ptr<StyledButton> button = AddButton(style, {}, enabled ? "Upgrade" : "Locked");
            Vector2 size = button->GetNode()->Size();
            if (x + size.x > 632) {
                x = 16;
                // The next row starts 8 below the highest button of this one.
                y += rowHeight + 8;
                rowHeight = 0;
            }
            Put(button, {x, y});
            button->SetInteractable(enabled);
            x += size.x + 8;
            rowHeight = std::max(rowHeight, size.y);
        }
    EXPECT_LT(y + rowHeight, 1280);
    Frame();
    Picture("styles-buttons");
    EXPECT_THAT(Sight().FaintTexts(*Frame::Capture()), testing::IsEmpty());
}

}  // namespace
