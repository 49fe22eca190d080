/*
 * Sends fingers through the event system and checks which buttons were clicked, or asks
 * PressMemory directly. The fixture's page is a 500 by 500 button in the middle of a 640 by 1000
 * screen; the buttons it makes add their names to one string, which Clicks hands out and empties.
 * The waits decide the outcomes: 0.2 seconds to see a thing, 0.35 beside a window, 0.5 between
 * presses that belong together. A wait of 1.2 separates a press from what went before.
 */
#include "engine/ui/PressMemory.h"

#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/test/EngineTest.h"
#include "engine/text/Format.h"
#include "engine/time/Clock.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/controls/ScrollArea.h"
#include "engine/ui/controls/Selectable.h"
#include "engine/ui/text/Text.h"

namespace {

// Writes down the pointer calls in their order, so that a test can compare the whole sequence.
struct Piece : Component, TakesPress, TakesDrag {
    void OnPointerDown(PointerEvent* event) override { Touch += Format("down {0} ", event->Position.y); }
    void OnDrag(PointerEvent* event) override { Touch += "drag "; }
    void OnPointerUp(PointerEvent*) override { Touch += "up"; }
    std::string Touch;
};

// A page with a button in its middle, which he has been looking at for a while.
class PressMemoryTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        Screen::SetSize(640, 1000);
        PressMemory::Use();
        Node::Create("EventSystem")->Add<EventSystem>();
        root = Node::CreateRect("Canvas");
        root->Add<Canvas>();
        page = MakeButton("page", root, {500, 500});
        Run(1.2);
    }
    void TearDown() override {
        root = page = nullptr;
        EngineTest::TearDown();
    }
    Ref<Node> MakeButton(const std::string& name, Ptr<Node> parent, Vector2 size = {200, 100}) {
        Ref<Node> node = Node::CreateRect(name, parent, size);
        node->Add<Graphic>();
        node->Add<Button>()->Clicked.AddListener([this, name] { clicks += name + " "; });
        return node;
    }
    // One frame sees the finger come down and the next sees it lift, so a press takes two frames
    // of the time that the tests count.
    void Press(Vector2 place = {320, 500}) {
        Input::FingerDown(place);
        Frame();
        Input::FingerUp(place);
        Frame();
    }
    std::string Clicks() { return std::exchange(clicks, ""); }

    Ref<Node> root, page;

private:
    std::string clicks;
};

TEST_F(PressMemoryTest, WhatAPressOpensOrClosesTakesNoSecondOne) {
    Ref<Node> window;
    // The shade fills the screen and the answer lies in its middle, right where the finger has
    // just pressed the page.
    page->Get<Button>()->Clicked.AddListener([&] {
        window = MakeButton("shade", root, {640, 1000});
        MakeButton("answer", window);
        window->Get<Button>()->Clicked.AddListener([&] { Destroy(window); });
    });
    Press();
    EXPECT_EQ(Clicks(), "page ");
    Press();
    Press({10, 10});
    EXPECT_EQ(Clicks(), "") << "he hasn't read the question, and its shade would close it";
    Run(1.2);
    Press();
    EXPECT_EQ(Clicks(), "answer ");
    Press({10, 10});
    EXPECT_EQ(Clicks(), "shade ");
    Press();
    EXPECT_EQ(Clicks(), "") << "the page lay under the window";
    Run(1.2);
    // Now the scene is in front at the middle, but 0.2 seconds ago the page was. At (10, 10) it
    // was the scene then as well.
    page->SetActive(false);
    EXPECT_FALSE(PressMemory::Counts({320, 500})) << "nor is the scene meant that lay under the page";
    EXPECT_TRUE(PressMemory::Counts({10, 10}));
}

TEST_F(PressMemoryTest, WhatComesLateTakesHisNextPressOnceItCanBeRead) {
    Press();
    EXPECT_EQ(Clicks(), "page ");
    Run(1.2);
    MakeButton("answer", root);
    // The first press comes 0.15 seconds after the answer, too early. The second comes after 0.3
    // and counts, although the first is less than half a second old, because the answer lay there
    // at that one too.
    for (const char* clicked : {"", "answer "}) {
        Run(0.15);
        Press();
        EXPECT_EQ(Clicks(), clicked);
    }
}

TEST_F(PressMemoryTest, APressBesideAWindowCountsOnceHeHasSeenIt) {
    Press();
    EXPECT_EQ(Clicks(), "page ");
    Run(1.2);
    const Ref<Node> around = MakeButton("around", root, {640, 1000});
    around->Add<BesideWindow>();
    MakeButton("answer", root);
    // Enough for an ordinary button, which needs 0.2 seconds, but not for one marked BesideWindow,
    // which needs 0.35.
    Run(0.25);
    Press({320, 600});
    EXPECT_EQ(Clicks(), "") << "it was meant for the page";
    Input::FingerDown({320, 300});
    Frame();
    Input::FingerMove({320, 100});
    Frame();
    Input::FingerUp({320, 100});
    Frame();
    EXPECT_EQ(Clicks(), "") << "he meant to move something in the scene";
    Run(0.1);
    // The drag began at this same place a moment ago, but `around` was in front there already, so
    // the two agree.
    Press({320, 300});
    EXPECT_EQ(Clicks(), "around ");
}

TEST_F(PressMemoryTest, WhoKeepsPressingHasASecondToSeeTheWindowThatCame) {
    Press();
    const Ref<Node> around = MakeButton("around", root, {640, 1000});
    around->Add<BesideWindow>();
    Clicks();
    // These presses follow each other within half a second, so they are traced back one by one to
    // the press on the page, when `around` wasn't there yet.
    for (int i = 0; i < 4; ++i) {
        Run(0.2);
        Press();
        EXPECT_EQ(Clicks(), "");
    }
    // By now the press on the page is more than a second old and its frame is forgotten. The
    // earliest press still remembered hit `around`.
    Run(0.2);
    Press();
    EXPECT_EQ(Clicks(), "around ");
}

TEST_F(PressMemoryTest, WhoMovesAListHasPressedNothing) {
    page->Get<Button>()->Clicked.AddListener([&] { MakeButton("row", root); });
    Press();
    EXPECT_EQ(Clicks(), "page ");
    Run(0.5);
    Input::FingerDown({320, 500});
    Frame();
    Input::FingerMove({320, 700});
    Frame();
    Input::FingerUp({320, 700});
    Frame();
    // The finger came down here less than half a second ago, but on the row, so this press hits
    // the same thing and counts.
    Run(0.4);
    Press();
    EXPECT_EQ(Clicks(), "row ");
}

TEST_F(PressMemoryTest, APressInALongFrameCountsFromItsBeginning) {
    MakeButton("question", root, {640, 1000});
    Run(0.15);
    Input::FingerDown({320, 500});  // now, but the frame goes on
    // The frame reads the touch 0.75 seconds after the question came, which would be long enough.
    // The touch's own press time says 0.15, and that decides.
    Clock::Spend(0.6);
    Frame();
    Input::FingerUp({320, 500});
    Frame();
    EXPECT_EQ(Clicks(), "");
}

TEST_F(PressMemoryTest, WhatWasThereCountsAtOnceAlsoWhereItHasMoved) {
    const Ref<Node> first = MakeButton("first", page), second = MakeButton("second", page);
    second->SetAnchoredPosition({0, -150});
    Run(1.2);
    for (int i = 0; i < 3; ++i) Press();
    EXPECT_EQ(Clicks(), "first first first ");
    // The buttons change places under the finger. `second` is new at this point, but it was
    // visible 150 away from it, both 0.2 seconds ago and at the first press.
    first->SetAnchoredPosition({0, 150});
    second->SetAnchoredPosition({});
    Press();
    EXPECT_EQ(Clicks(), "second ");
}

TEST_F(PressMemoryTest, AButtonIsMeantWhereAPictureOnItHasJustShrunk) {
    const Ref<Node> button = MakeButton("button", root), hand = Node::CreateRect("hand", button, {100, 100});
    hand->Add<Graphic>();
    Run(1.2);
    hand->SetSize({50, 50});
    // At 360 the finger was on the hand while that reached to 370; now the hand ends at 345 and
    // the button is hit. Both lead to the button's click.
    Press({360, 500});
    EXPECT_EQ(Clicks(), "button ");
}

TEST_F(PressMemoryTest, WhereAPressedButtonHasSlidAwayTheSceneIsNotMeant) {
    page->SetActive(false);
    const Ref<Node> row = MakeButton("row", root);
    Run(1.2);
    Press();
    row->SetAnchoredPosition({-300, 0});
    Run(0.2);
    // The row has been gone from here for 0.2 seconds, but the press that hit it is not yet half a
    // second old. No press was near (320, 800), so the scene counts there.
    EXPECT_FALSE(PressMemory::Counts({320, 500}));
    EXPECT_TRUE(PressMemory::Counts({320, 800}));
    Run(1);
    EXPECT_TRUE(PressMemory::Counts({320, 500}));
}

TEST_F(PressMemoryTest, WhatAPressedRowUncoversBySlidingAsideIsNewToHim) {
    const Ref<Node> remove = MakeButton("delete", root), row = MakeButton("row", root, {400, 100});
    Run(2);
    Press();
    row->SetAnchoredPosition({-400, 0});
    // Long enough to see `delete`, but the press before is within half a second and hit the row,
    // which covered it then.
    Run(0.3);
    Press();
    EXPECT_EQ(Clicks(), "row ");
    Run(1.2);
    Press();
    EXPECT_EQ(Clicks(), "delete ");
}

TEST_F(PressMemoryTest, ACoverThatIsSeenThroughHidesNothing) {
    const Ref<Node> cover = MakeButton("cover", root, {640, 1000});
    cover->Add<SeenThrough>();
    Press();
    EXPECT_EQ(Clicks(), "cover ");
    Run(1.2);
    Destroy(cover);
    // The cover was remembered just as a patch around the finger, which was at 500 then. At 600
    // the same frames show the page.
    Press({320, 600});
    EXPECT_EQ(Clicks(), "page ");
}

TEST_F(PressMemoryTest, ACoverBesideTheFingerHidesNothingThere) {
    const Ref<Node> cover = MakeButton("cover", root, {640, 100});
    cover->Add<SeenThrough>();
    Press({320, 700});
    Run(1.2);
    Destroy(cover);
    // The cover reached from 450 to 550, so nothing of it lay under the finger at 700.
    Press({320, 700});
    EXPECT_EQ(Clicks(), "page page ");
}

TEST_F(PressMemoryTest, ADragCountsFromTheFirstMoment) {
    const Ref<Node> list = Node::CreateRect("list", root, {640, 1000});
    list->Add<Graphic>();
    const Ref<ScrollArea> area = list->Add<ScrollArea>();
    area->SetContent(Node::CreateRect("content", list, {640, 3000}));
    const Ref<Slider> slider = MakeButton("row", area->Content(), {600, 900})->Add<Slider>();
    slider->SetValue(1);
    const float before = area->Content()->AnchoredPosition().y;
    const auto drag = [] {
        Input::FingerDown({320, 500});
        Frame();
        Input::FingerMove({320, 600});
        Frame();
        // Lifting at 700 moves the finger once more after 600, hence the two drags that the piece
        // writes down.
        Input::FingerUp({320, 700});
        Frame();
    };
    drag();
    EXPECT_GT(area->Content()->AnchoredPosition().y, before + 50);
    EXPECT_EQ(slider->Value(), 1);
    // It has just come, so a click on it wouldn't count, yet it gets the whole drag.
    const Ref<Piece> piece = MakeButton("piece", root)->Add<Piece>();
    drag();
    EXPECT_EQ(piece->Touch, "down 500 drag drag up") << "it lies where he has put it";
    EXPECT_EQ(Clicks(), "");
}

}  // namespace
