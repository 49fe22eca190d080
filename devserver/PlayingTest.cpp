// The fixture that plays, and the eyes that it plays with.

#include <gmock/gmock.h>
#include <gtest/gtest-spi.h>

#include "assets/sprites/SpriteCollectionManager.h"
#include "city/queues/QueueModel.h"
#include "devserver/PlayTest.h"
#include "engine/assets/Template.h"
#include "engine/core/Log.h"
#include "engine/draw/Frame.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/ScrollArea.h"
#include "engine/ui/text/InputField.h"
#include "ui/core/UIManager.h"
#include "ui/tools/Sight.h"

namespace {

// Builds small boards out of template text, so that a test knows the place of every part. Depth
// counts levels of four spaces: parts at depth 1 are children of the board, and a line with a plus
// adds a component to the node above it.
class PlayingTest : public PlayTest {
protected:
    static constexpr const char* ground = R"(Image {"color": "#2b3d55"})";

    // The caller must destroy the board if a later one on the same layer is to be judged alone.
    static Ptr<Node> Show(const std::string& parts, ViewLayer layer = ViewLayer::Popup) {
        return Template::FromText("board {\"fill\": true}\n" + parts)->Clone(UIManager::GetRectTransformOfLayer(layer));
    }
    // Writes the node's line and, one level deeper, its component's. Depth 3 gives 12 spaces
    // before the name and 16 before the plus; an empty component leaves a bare node.
    static std::string Box(const std::string& name, Rect place, const std::string& component, int depth = 1) {
        const std::string indent(4 * depth, ' ');
        return indent + name +
               Format(" {{\"anchoredPosition\": [{0}, {1}], \"size\": [{2}, {3}]}}\n", place.x, place.y, place.width,
                      place.height) +
               (component.empty() ? "" : indent + "    + " + component + "\n");
    }
    // The words go into the quoted text as they are, so they must hold no quotes or backslashes.
    static std::string Label(const std::string& words, Rect place, int depth = 1) {
        return Box("label", place, R"(Text {"fontSize": 24, "anchor": "MiddleCenter", "text": ")" + words + "\"}",
                   depth);
    }
    // The Button's line has the same indent as the Image's that Box wrote, so both sit on one
    // node. The label is a child of the key's own size, centred on it.
    static std::string Key(const std::string& words, Rect place, int depth = 1) {
        return Box("key", place, ground, depth) + std::string(4 * depth + 4, ' ') + "+ Button\n" +
               Label(words, {0, 0, place.width, place.height}, depth + 1);
    }
};

TEST_F(PlayingTest, HeBeginsAtHomeAndAnswersAQuestion) {
    Look("play-home");
    EXPECT_TRUE(Sent("login"));
    EXPECT_FALSE(Sent("army.add"));
    bool isConfirmed = false;
    UIManager::CreateConfirmAndCancelAlert("Train them?", {Server.Raw(), [&] { isConfirmed = true; }}, nullptr,
                                           "Train");
    Press("Train");
    EXPECT_TRUE(isConfirmed);
    EXPECT_FALSE(Sees("Train them?"));

    Skip(3600);
    EXPECT_EQ(AllSent("login").size(), 1u) << "the line has held";
    Relogin();
    EXPECT_EQ(AllSent("login").size(), 2u);
    Gallery({
        {"play-question", [] { UIManager::CreateConfirmAlert("Is it so?"); }, "Is it so?"},
        {"play-price", [] { UIManager::CreateCurrencyConfirmAlert("Finish now?", "Finish", 120); }, "120"},
    });
    EXPECT_FALSE(Sees("Finish now?"));
}

TEST_F(PlayingTest, WhatFailsAtALoginKeepsNobodyOut) {
    Server->On("login", [](DevPlayer&, const DevValue&) { throw DevError("what he did last year"); });
    ExpectError("what he did last year");
    DevValue& queue = Player().Queue(EnumQueueType::SCIENCE);
    // Emptied first, so that the job started next is the only one in the queue.
    Player().ClearQueue(queue);
    Player().StartQueue(queue, 0, {{"itemId", "1"}});  // a research that there isn't
    ExpectError("a job that was done");
    Relogin();
    EXPECT_EQ(AllSent("login").size(), 2u);
    // The job must leave the queue although finishing it failed, or the queue would stay busy.
    EXPECT_FALSE(DevPlayer::IsBusy(queue));
}

TEST_F(PlayingTest, AFingerFindsItsRowAndDoesntReachThroughAWindow) {
    std::string rows;
    // Row 0 is centred at 950 and row 19 at -950, which fills the content's height of 2000. With
    // the content at -800, the list's 400 show its heights from 600 to 1000: rows 0 to 3.
    for (int row = 0; row < 20; ++row)
        rows += Box("row", {0, 950.f - 100 * row, 600, 100}, "Image", 3) +
                Label(Format("Item {0}.", row), {-150, 0, 200, 60}, 4) + Key("Use", {150, 0, 200, 60}, 4);
    const Ptr<Node> board = Show(Box("list", {0, 0, 600, 400}, "RectClip") +
                                 "        + ScrollArea {\"content\": \"list/rows\", \"horizontal\": false}\n" +
                                 Box("rows", {0, -800, 600, 2000}, "", 2) + rows);
    std::string used;
    for (const Ref<Button>& key : board->GetAllBelow<Button>())
        key->Clicked.AddListener(
            [&used, row = key->GetNode()->Parent()->SiblingIndex()] { used += Format("{0} ", row); });
    // Every row has the same key, so the second argument picks the row. The full stop keeps "Item
    // 1." from also meaning "Item 15.".
    Press("Use", "Item 1.");
    EXPECT_FALSE(Sees("Item 15."));
    ScrollTo("Item 15.");
    Tap("row/key", "Item 15.");
    ScrollTo("Item 0.");
    // Two taps, two numbers: a scroll that also clicked a key would add a third.
    EXPECT_EQ(used, "1 15 ");

    // The veil's alpha is 80 in hex, about half, so the words stay visible while the finger is
    // stopped. The wall further down is opaque and hides them as well.
    Show(Box("veil", {0, 0, 640, 2000}, R"(Image {"color": "#00000080"})"), ViewLayer::Tips);
    EXPECT_TRUE(Sees("Use"));
    EXPECT_THAT(Sight().AimAtWords("Use").problem, testing::HasSubstr("/veil"));
    Show(Box("wall", {0, 0, 640, 2000}, "Image"), ViewLayer::Tips);
    EXPECT_FALSE(Sees("Use"));
}

TEST_F(PlayingTest, TypingReplacesWhatAFieldHolds) {
    const Ptr<Node> board = Show(Box("name", {0, 0, 400, 60}, "Image") + Label("", {0, 0, 400, 60}, 2));
    const Ptr<InputField> field = board->Find("name")->Add<InputField>();
    field->SetTextComponent(board->GetBelow<Text>());
    field->SetText("Old");
    std::string entered;
    field->onEndEdit.AddListener([&](const std::string& text) { entered = text; });
    Type("New name\n");
    // The line break ends the entry and isn't part of it. Had the typing been appended, this would
    // be "OldNew name".
    EXPECT_EQ(entered, "New name");
    EXPECT_EQ(TextOf("name"), "New name");
}

TEST_F(PlayingTest, ASliderFollowsTheFinger) {
    const Ptr<Slider> slider = Show(Box("rail", {0, 0, 400, 40}, "Image"))->Find("rail")->Add<Slider>();
    Slide(0.75f);
    // On a rail 400 wide, 0.02 is a leeway of 8 units.
    EXPECT_NEAR(slider->Value(), 0.75, 0.02);
}

TEST_F(PlayingTest, AFingerThatFindsNothingEndsTheTestAndSaysWhatIsThere) {
    Show(Key("Heal", {0, 0, 200, 60}));
    // The inner macro catches the exception, the outer one the fatal failure, so this test goes
    // on. The outer one allows no local variables or non-static members in its statement.
    EXPECT_FATAL_FAILURE(EXPECT_THROW(Press("Train"), testing::AssertionException), "\"Heal\" [key]");
}

TEST_F(PlayingTest, LookingFindsWhatIsAmiss) {
    const Rect middle{0, 0, 200, 60};
    // Each board has one fault, or none where the second value is null. Two keys 200 wide and 180
    // apart share 20 units and overlap. The labels 600 by 200 lie across each other too, but only
    // their words count, and these are 30 apart at size 24. In the last case the panel covers
    // "One", so "Two" collides with nothing that can be seen.
    const std::pair<std::string, const char*> cases[] = {
        {Label("Far too many words for one small line", {0, 0, 200, 30}), "is cut off"},
        {Label("One", middle) + Label("Two", {10, 5, 200, 60}), "overlaps"},
        {Key("One", middle) + Key("Two", {180, 0, 200, 60}), "overlaps"},
        {Label("Some words", middle) + Key("Two", {130, 0, 200, 60}), "overlaps"},
        {Key("One", {250, 0, 200, 60}), "leaves the screen"},
        {Box("key", {0, 0, 203, 60}, "StyledButton") + Label("Claim and give all", {0, 0, 203, 60}, 2), "touches"},
        {Label("mail_title", middle), "is no text"},
        {Box("photo", middle, "Image"), "is a white box"},
        {Label("{0} left", middle), "is no text"},
        {Label("One", {0, 0, 600, 200}) + Label("Two", {0, 30, 600, 200}) + Key("Three", {0, -60, 200, 60}), nullptr},
        {Label("One", middle) + Box("panel", {0, 0, 400, 200}, ground) + Label("Two", middle), nullptr},
    };
    for (const auto& [parts, fault] : cases) {
        const Ptr<Node> board = Show(parts);
        const std::vector<std::string> faults = Sight().Faults();
        if (fault)
            EXPECT_THAT(faults, testing::ElementsAre(testing::HasSubstr(fault))) << parts;
        else
            EXPECT_THAT(faults, testing::IsEmpty()) << parts;
        // A board left standing would overlap the next one and add faults to it.
        Destroy(board);
    }
    // The same icon passes at 100 by 100, is stretched too far at 400 and loses its proportions at
    // 100 by 60.
    const std::pair<Vector2, const char*> coins[] = {
        {{400, 400}, "blurs icon_gold"}, {{100, 60}, "squashes icon_gold"}, {{100, 100}, nullptr}};
    for (const auto& [size, fault] : coins) {
        const Ptr<Node> board = Show(Box("coin", {0, 0, size.x, size.y}, "Image"));
        board->Find("coin")->Get<Image>()->SetSprite(SpriteCollectionManager::GetSprite("icon_gold"));
        const std::vector<std::string> faults = Sight().Faults();
        if (fault)
            EXPECT_THAT(faults, testing::ElementsAre(testing::HasSubstr(fault)));
        else
            EXPECT_THAT(faults, testing::IsEmpty());
        Destroy(board);
    }
    const Ptr<Node> faint = Show(
        Box("panel", {0, 0, 400, 200}, R"(Image {"color": "#d8a030"})") +
        Box("label", middle, R"(Text {"fontSize": 24, "anchor": "MiddleCenter", "text": "Buy", "color": "#ffffff"})"));
    // Judged by a captured frame, since legibility depends on what is drawn behind the words.
    // Contains lets the frame have other faint texts.
    EXPECT_THAT(Sight().FaintTexts(*Frame::Capture()),
                testing::Contains(testing::HasSubstr("\"Buy\" (board(Clone)/label) is hard to read")));
    Destroy(faint);
    const Ref<Template> open = Template::FromText(R"(undrawn {"open": true})");
    open->Clone(UIManager::GetRectTransformOfLayer(ViewLayer::Popup));
    // The macro takes the failure that Look adds and passes only if there is exactly one, with
    // these words.
    EXPECT_NONFATAL_FAILURE(Look("play-undrawn"), "isn't drawn");
}

// The verdict on the log falls in TearDown, after the test's body, so it has to be caught here.
// Exactly one failure may come: if the expected error were reported too, there would be two.
class PlayingErrorsTest : public PlayTest {
    void TearDown() override { EXPECT_NONFATAL_FAILURE(PlayTest::TearDown(), "a broken row"); }
};

TEST_F(PlayingErrorsTest, OnlyAnErrorThatNobodyExpectsFailsTheTest) {
    ExpectError("a late reply");
    Log::Error("a late reply");
    // Guard keeps the exception from ending the test and logs it, which makes it the error that
    // nobody expects.
    Guard("a list", [] { throw std::runtime_error("a broken row"); });
}

}  // namespace
