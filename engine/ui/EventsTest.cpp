/*
 * Plays fingers, wheel and keys into Input, lets frames pass, and checks what the controls made of
 * them. The fixture builds a sideways pager that holds a vertical list of ten buttons, each adding
 * its number to `clicks`. Input takes effect only when a frame runs, so each test feeds it first,
 * then calls Frame and looks at the clicks, scroll positions or values. Most tests go through
 * Swipe, which plays a whole press, movement and release.
 */
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/test/EngineTest.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/controls/ScrollArea.h"
#include "engine/ui/controls/Selectable.h"

namespace {

// A pager with a list of buttons in it; fingers move in units of the canvas.
class EventsTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        Screen::SetSize(640, 1000);
        Node::Create("EventSystem")->Add<EventSystem>();
        Ref<Node> root = Node::CreateRect("Canvas");
        root->Add<Canvas>();
        Frame();
        pager = MakeArea("pager", root, {640, 1000}, {1280, 1000}, false);
        list = MakeArea("list", pager->Content(), {600, 800}, {600, 3000}, true);
        for (int i = 0; i < 10; ++i) {
            Ref<Node> node = Node::CreateRect("button", list->Content(), {500, 100});
            node->Add<Graphic>();
            node->SetAnchors({0.5f, 1}, {0.5f, 1});
            // Button i hangs 100 + 200 * i below the top of the content, button 2 at 500. With a
            // height of 100, that leaves gaps of 100 between them.
            node->SetAnchoredPosition({0, -100.0f - 200 * i});
            Ref<Button> button = node->Add<Button>();
            button->Clicked.AddListener([this, i] { clicks.push_back(i); });
        }
        Frame();
    }
    void TearDown() override {
        pager = list = nullptr;
        EngineTest::TearDown();
    }
    Ref<ScrollArea> MakeArea(const char* name, Ptr<Node> parent, Vector2 size, Vector2 content, bool vertical) {
        Ref<Node> node = Node::CreateRect(name, parent, size);
        // Something must be hit between the buttons, too; from there the event goes up to the area
        // on this node.
        node->Add<Graphic>();
        Ref<Node> inner = Node::CreateRect("content", node, content);
        // Anchored by its top left corner, the content rests at 0. Towards the end, a list's y
        // grows while a pager's x falls below 0.
        inner->SetAnchors({0, 1}, {0, 1});
        inner->SetPivot({0, 1});
        Ref<ScrollArea> area = node->Add<ScrollArea>();
        area->SetContent(inner);
        area->Vertical = vertical;
        area->Horizontal = !vertical;
        return area;
    }
    // Asks for the present position, which changes as the list scrolls.
    Vector2 Place(int button) { return list->Content()->Child(button)->Position().XY(); }
    void Swipe(Vector2 from, Vector2 by, int frames) {
        Input::FingerDown(from);
        Frame();
        for (int i = 1; i <= frames; ++i) {
            // Equal steps, one a frame: 300 in 6 frames is 50 each. The last step already reaches
            // the end, so letting go adds no movement.
            Input::FingerMove(from + by * (static_cast<float>(i) / static_cast<float>(frames)));
            Frame();
        }
        Input::FingerUp(from + by);
        Frame();
    }
    Ref<ScrollArea> pager, list;
    std::vector<int> clicks;
};

TEST_F(EventsTest, ASwipeWithinOneFrameBeginsWhereItBegan) {
    Input::FingerDown({100, 100});
    Input::FingerMove({300, 100});
    Input::FingerUp({300, 100});
    Frame();
    // Input spreads the swipe over frames. The press is seen where it happened, so it hits what
    // was there, and the whole movement of 200 comes with the release.
    EXPECT_EQ(Input::Touches()[0].position, Vector2(100, 100));
    Frame();
    EXPECT_EQ(Input::Touches()[0].phase, TouchPhase::Ended);
    EXPECT_EQ(Input::Touches()[0].movement, Vector2(200, 0));
}

TEST_F(EventsTest, ATapClicksOnceEvenWithinOneFrame) {
    Input::FingerDown(Place(1));
    Input::FingerUp(Place(1));
    Frames(3);
    EXPECT_EQ(clicks, std::vector<int>{1});
    list->Content()->Child(1)->Get<Button>()->SetInteractable(false);
    // A movement of about 2.8 pixels stays below the drag threshold, which is at least 5. So only
    // the button's being switched off prevents a second click.
    Swipe(Place(1), {2, 2}, 1);
    EXPECT_EQ(clicks.size(), 1u);
}

TEST_F(EventsTest, AButtonThatShrinksUnderTheFingerIsPressedAtItsEdge) {
    const Ref<Node> button = list->Content()->Child(3);
    // The button reaches 250 from its middle. At a scale of 0.87 it reaches only 217.5, so the
    // finger at 240 is then beside it. HasShrunkAway multiplies the scale back in and finds 240
    // within the full size.
    const Vector2 edge = Place(3) + Vector2(240, 0);
    const auto press = [&] {
        Input::FingerDown(edge);
        Frame();
        button->SetLocalScale({0.87f, 0.87f, 1});
        Frame();
    };
    const auto letGo = [&] {
        Input::FingerUp(edge);
        Frames(2);
        button->SetLocalScale(Vector3::One);
        Frame();
    };
    press();
    letGo();
    EXPECT_EQ(clicks, std::vector<int>{3});
    press();
    // Added last, the window lies in front of the button. HasShrunkAway accepts only a hit on
    // something behind the button, so this release is no click.
    Node::CreateRect("window", pager->GetNode()->Parent(), {640, 1000})->Add<Graphic>();
    Frame();
    letGo();
    EXPECT_EQ(clicks.size(), 1u) << "a window has opened over it";
}

TEST_F(EventsTest, ASwipeScrollsAndClicksNothing) {
    float before = list->Content()->AnchoredPosition().y;
    Swipe(Place(2), {0, 300}, 6);
    EXPECT_TRUE(clicks.empty());
    float moved = list->Content()->AnchoredPosition().y - before;
    EXPECT_GT(moved, 250);
    // The drag goes to the nearest node upwards that takes it, which is the list and not the pager
    // around it.
    EXPECT_EQ(pager->Content()->AnchoredPosition().x, 0);
    EXPECT_GT(list->Velocity().y, 0);
    Run(6);
    EXPECT_GT(list->Content()->AnchoredPosition().y - before, moved) << "it flies on";
    EXPECT_EQ(list->Velocity(), Vector2());
}

TEST_F(EventsTest, WhoMovesAcrossASliderScrollsItsList) {
    const Ref<Slider> slider = list->Content()->Child(1)->Add<Slider>();
    slider->SetValue(1);
    // Slider and list both want drags from here: a vertical one must leave the value alone, a
    // sideways one must change it.
    Swipe(Place(1), {0, 200}, 4);
    EXPECT_EQ(slider->Value(), 1);
    EXPECT_GT(list->Content()->AnchoredPosition().y, 50);
    slider->SetValue(0);
    // A list that still flies on would carry the button away from the place just read.
    list->StopMovement();
    Swipe(Place(1), {20, 0}, 4);
    EXPECT_GT(slider->Value(), 0);
}

TEST_F(EventsTest, WhatIsPulledOverItsEdgeSpringsBack) {
    // The list is at its start, so this pulls it beyond its edge and y goes below 0.
    Swipe(Place(1), {0, -200}, 4);
    EXPECT_LT(list->Content()->AnchoredPosition().y, -20);
    Run(2);
    EXPECT_NEAR(list->Content()->AnchoredPosition().y, 0, 1);
}

TEST_F(EventsTest, AListFollowsOneOfTwoFingers) {
    const Vector2 first = Place(2), second = Place(3), way{0, 50};
    Input::FingerDown(first);
    Frame();
    // 50 is more than the highest possible drag threshold of 30, so the first finger is dragging
    // when the second comes down.
    Input::FingerMove(first + way);
    Input::FingerDown(second, 1);
    Frame();
    Input::FingerMove(second + way, 1);
    Frame();
    const float before = list->Content()->AnchoredPosition().y;
    // The first finger goes on from 50 to 60, but the list now follows the second and must stay.
    Input::FingerMove(first + way * 1.2f);
    Frame();
    EXPECT_NEAR(list->Content()->AnchoredPosition().y, before, 0.1f);
    Input::FingerUp(first + way * 1.2f);
    Frame();
    // Lifting the finger that the list no longer follows doesn't end the drag.
    EXPECT_TRUE(list->IsDragging());
    Input::FingerUp(second + way, 1);
    Frame();
    EXPECT_FALSE(list->IsDragging());
}

TEST_F(EventsTest, TheWheelTurnsEachListTowardsItsEnd) {
    // Without a press, this moves only the mouse pointer, which decides who gets the wheel.
    Input::FingerMove(Place(1));
    Input::Wheel({0, -1});
    Frames(2);
    EXPECT_GT(list->Content()->AnchoredPosition().y, 0);
    Input::FingerMove({500, 500});  // beside the list
    Input::Wheel({0, -1});
    Frames(2);
    EXPECT_LT(pager->Content()->AnchoredPosition().x, 0);

    // During a press and in the frame of its release, RunMouse sets the mouse's overUi to false.
    // The pointer then rests at the same position, so only the wheel makes RunMouse look again.
    Swipe({500, 500}, {}, 1);
    Input::Wheel({0, -1});  // without a move since the press
    Frame();
    EXPECT_TRUE(EventSystem::Current()->IsPointerOverUi(0)) << "the scene must leave it to the list";
}

TEST_F(EventsTest, TheReturnKeyPressesNothingUnderAWindow) {
    // A tap on the spot clicks once and selects the button. Return then submits it for the second
    // click.
    Swipe(Place(3), {}, 1);
    const auto pressReturn = [&] {
        Input::Press({Key::Return, "\n"});
        Frame();
        return clicks.size();
    };
    EXPECT_EQ(pressReturn(), 2u);
    Node::CreateRect("window", pager->GetNode()->Parent(), {640, 1000})->Add<Graphic>();
    Frame();
    // RunSelected finds the button covered and deselects it before the key reaches it, so the
    // count stays at 2.
    EXPECT_EQ(pressReturn(), 2u);
}

TEST_F(EventsTest, ADragThatTheWindowLosesEndsWhereItBegan) {
    struct Dragged : Component, TakesDrag {
        void OnDrag(PointerEvent* event) override { way = event->Position - event->PressPosition; }
        // On cancelling, End sets Position back to PressPosition before this call, so the way
        // becomes 0.
        void OnDragEnd(PointerEvent* event) override { OnDrag(event); }
        Vector2 way;
    };
    const Ref<Dragged> dragged = list->Content()->Child(1)->Add<Dragged>();
    Input::FingerDown(Place(1));
    Frame();
    Input::FingerMove(Place(1) + Vector2{0, 100});
    Frame();
    EXPECT_EQ(dragged->way, Vector2(0, 100));
    Input::CancelFingers();
    Frame();
    EXPECT_EQ(dragged->way, Vector2());
}

TEST_F(EventsTest, AClickMayDestroyItsOwnWindow) {
    Ref<Node> window = pager->GetNode();
    // The list and the clicked button lie inside the pager, so they go while their own click is
    // still being handled.
    list->Content()->Child(0)->Get<Button>()->Clicked.AddListener([&] { Destroy(window); });
    Swipe(Place(0), {}, 1);
    EXPECT_FALSE(window);
    // A further swipe shows that events still run after the nodes they last went to are gone.
    Swipe({320, 500}, {0, 100}, 2);
}

TEST_F(EventsTest, APressMayTurnTheEventsOff) {
    struct Switch : Component, TakesPress {
        // Begin is still using its pointer when this returns. OnDisable therefore moves the
        // pointers to `forgotten`, which the next Run clears.
        void OnPointerDown(PointerEvent*) override { EventSystem::Current()->SetActive(false); }
    };
    list->Content()->Child(1)->Add<Switch>();
    Swipe(Place(1), {0, 100}, 2);
    EXPECT_TRUE(clicks.empty());
    EXPECT_FALSE(EventSystem::Current());
}

TEST_F(EventsTest, TogglesOfAGroupAndSlidersTellEachChangeOnce) {
    Ref<ToggleGroup> group = Node::Create("group")->Add<ToggleGroup>();
    std::vector<Ref<Toggle>> toggles;
    std::string told;
    for (char name : {'a', 'b'}) {
        toggles.push_back(Node::Create("toggle")->Add<Toggle>());
        toggles.back()->SetGroup(group);
        toggles.back()->Changed.AddListener(
            [&told, name](bool on) { told += std::string(1, name) + (on ? "+" : "-"); });
    }
    toggles[0]->SetChecked(true);
    // The group takes the mark from a before b reports its own, hence "a-" before "b+". The second
    // click on b changes nothing, as the group keeps one checked.
    toggles[1]->OnPointerClick(nullptr);
    toggles[1]->OnPointerClick(nullptr);
    EXPECT_EQ(told, "a+a-b+");

    Ref<Slider> slider = Node::CreateRect("slider")->Add<Slider>();
    int changes = 0;
    slider->Changed.AddListener([&] { ++changes; });
    slider->SetRange(0, 100'000'000);
    slider->SetWhole(true);
    // 16,777,217 is 2^24 + 1, the first whole number that a float can't hold, so the value must be
    // kept more precisely. 16,777,217.4 is rounded to it, and setting it again is no change.
    slider->SetValue(16'777'217.4);
    slider->SetValue(16'777'217);
    EXPECT_EQ(slider->Value(), 16'777'217);
    EXPECT_EQ(changes, 1);
}

}  // namespace
