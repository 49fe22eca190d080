/*
 * Shows that a view can be used before anyone has drawn it: a template without children is cloned,
 * and each control comes into being when it is bound by its path. One frame lays them out and
 * draws them; then a finger goes down and up on the button, with a frame after each step so that
 * the event system sees both.
 */
#include "engine/assets/Bind.h"
#include "engine/assets/Template.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/test/EngineTest.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/controls/ScrollArea.h"
#include "engine/ui/controls/Selectable.h"
#include "engine/ui/text/Text.h"

namespace {

using GrownControlsTest = EngineTest;

TEST_F(GrownControlsTest, AViewThatNobodyHasDrawnShowsItsTextsAndTakesClicks) {
    Screen::SetSize(640, 1000);
    Node::Create("EventSystem")->Add<EventSystem>();
    Ref<Node> canvas = Node::CreateRect("Canvas");
    canvas->Add<Canvas>();
    Ref<Node> view = Template::FromText("view {\"open\": true}")->Clone(canvas);

    Ptr<Text> title = Bind<Text>(view, "Top/mTitle");
    title->SetText("A title");
    Ptr<Button> button = Bind<Button>(view, "Bottom/mBtnClose");
    Ptr<Toggle> toggle = Bind<Toggle>(view, "Bottom/mToggle");
    Ptr<Slider> slider = Bind<Slider>(view, "Bottom/mSlider");
    Ptr<ScrollArea> list = Bind<ScrollArea>(view, "Center/mList");
    // Checked and half full, so that the mark and the fill show in the picture.
    toggle->SetChecked(true);
    slider->SetValue(0.5);
    Bind<Text>(list->Content(), "mCell")->SetText("in a list");
    int clicks = 0;
    button->Clicked.AddListener([&] { ++clicks; });
    Frame();
    Picture("grown-controls");
    EXPECT_GT(title->PreferredWidth(), 0);

    // Without a camera, the canvas lies on the screen: its middle is the screen's.
    Vector2 at = button->GetNode()->Position().XY() - canvas->Position().XY() + Vector2{320, 500};
    // The canvas is 640 units wide on 640 pixels, so the place needs a shift but no scale.
    Input::FingerDown(at);
    Frame();
    Input::FingerUp(at);
    Frame();
    EXPECT_EQ(clicks, 1);
}

}  // namespace
