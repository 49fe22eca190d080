/*
 * Tests the drag areas, the bars and the repeating picture on real nodes. Fingers are simulated
 * through Input, and Run and Frame let time pass, so the results depend on the order and length of
 * these steps. The press test gathers what it hears in one string, which makes the order of the
 * events part of what is checked.
 */
#include "engine/anim/Animator.h"
#include "engine/assets/Template.h"
#include "engine/text/Format.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Selectable.h"
#include "engine/ui/text/Text.h"
#include "ui/behaviours/DisplayParts.h"
#include "ui/behaviours/DragAreas.h"
#include "ui/behaviours/HUDSlider.h"
#include "ui/core/UITest.h"

namespace {

using UiBehavioursTest = UITest;

TEST_F(UiBehavioursTest, APressIsAClickALongPressOrADrag) {
    Ref<Node> node = Node::CreateRect("area", Agent::windows(), {400, 400});
    auto area = node->Add<ClickAndDragAreMutuallyButton>();
    auto turn = Node::CreateRect("turn", node, {100, 100})->Add<ShowtimeDragArea>();
    std::string told;
    area->OnPointerDownEvent.AddListener([&] { told += "down "; });
    area->OnClickEvent.AddListener([&] { told += "click "; });
    area->OnLongPressEvent.AddListener([&](bool on) { told += on ? "long " : "end "; });
    area->OnBeginDragEvent.AddListener([&] { told += "drag "; });
    area->OnEndDragEvent.AddListener([&] { told += "dropped "; });
    const Vector2 at{200, 640};
    // One whole touch: down, a wait, a move if there is one, and up. It returns what was told and
    // empties the string for the next touch.
    auto press = [&](double seconds, Vector2 by) {
        Input::FingerDown(at);
        Run(seconds);
        if (by != Vector2()) Input::FingerMove(at + by);
        Run(0.1);
        Input::FingerUp(at + by);
        Frames(2);
        return std::exchange(told, "");
    };
    EXPECT_EQ(press(0.1, {}), "down click ");
    // One second is beyond the threshold of 0.85. The release ends the long press before the click
    // arrives.
    EXPECT_EQ(press(1, {}), "down long end click ");
    EXPECT_EQ(press(0.1, {50, 0}), "down drag dropped ");
    Input::FingerDown(at);
    Run(1);
    // Switching the node off ends the long press while the finger is still down; the release after
    // it adds nothing.
    node->SetActive(false);
    Input::FingerUp(at);
    Frames(2);
    node->SetActive(true);
    EXPECT_EQ(std::exchange(told, ""), "down long end ") << "what a long press shows mustn't stay";

    Vector2 turned;
    turn->OnAxisChange.AddListener([&](Vector2 by) { turned += by; });
    Input::FingerDown({320, 640});
    Frame();
    Input::FingerMove({350, 640});
    Frame();
    Input::FingerMove({360, 640});
    Frame();
    Input::FingerUp({360, 640});
    Frames(2);
    // The move from 320 to 350 only begins the drag, and its point is kept without a report. The
    // step from 350 to 360 is what remains: -10.
    EXPECT_EQ(turned, (Vector2{-10, 0}));
}

TEST_F(UiBehavioursTest, TheSecondFillFollowsTheValue) {
    Ref<HUDSlider> slider = Make<HUDSlider>();
    slider->SetRoot(Template::FromText("slider {\"open\": true}")->Clone(Agent::windows()));
    slider->Initialize();
    slider->SetSliderRange(0, 100);
    slider->SetSliderValue(20);
    slider->SyncProgressValue();
    Ptr<Image> progress = slider->Root()->Find("Fill Area/Progress")->Get<Image>();
    // The fill glides from 0.2 to 0.8 in 0.6 * 2 = 1.2 seconds, so after 0.6 seconds it is on its
    // way.
    slider->SetSliderValueWithAnimation(80, 2);
    Run(0.6);
    EXPECT_GT(progress->FillAmount(), 0.3f);
    EXPECT_LT(progress->FillAmount(), 0.8f);
    // The running glide still goes to 0.8. At its end the gap of 0.1 is above 0.05, so a second
    // one of 0.2 seconds follows, from about 1.2 to 1.4 seconds. The checks at 1.25 and 1.45 lie
    // on both sides of its end.
    slider->SetSliderValueWithAnimation(90, 2);
    Run(0.65);
    EXPECT_LT(progress->FillAmount(), 0.9f);
    Run(0.2);
    EXPECT_EQ(progress->FillAmount(), 0.9f);
    slider->SetSliderRange(0, 0);
    EXPECT_EQ(slider->CurrentSliderPercent(), 0);
    slider->Destroy();
}

TEST_F(UiBehavioursTest, ATeamsScoreIsFullAtItsLastPoint) {
    Ref<TeamScoreSlider> score = Make<TeamScoreSlider>();
    Ref<Node> root = Template::FromText("score {\"open\": true}\n    + Animator\n")->Clone(Agent::windows());
    score->SetRoot(root);
    score->Initialize();
    auto shown = [&] {
        return root->Find("gold/txt_goldcoin")->Get<Text>()->GetText() +
               (root->Find("FillArea/Full")->IsActive() ? " full" : "") +
               (root->Get<Animator>()->GetBool("FullCoin") ? " coin" : "");
    };
    EXPECT_EQ(shown(), "0");
    // The maximum is still the 10 that the component sets for itself when it is initialized.
    score->SetScore(10);
    EXPECT_EQ(shown(), "10 full coin");
    score->SetScore(3);
    EXPECT_EQ(shown(), "3");
    score->Destroy();
}

TEST_F(UiBehavioursTest, APictureShowsAsManyCellsAsTheSliderSays) {
    Ref<Slider> slider = Node::CreateRect("slider", Agent::windows(), {200, 40})->Add<Slider>();
    slider->SetRange(0, 10);
    // Set before the picture exists, as a later change of the value wouldn't reach it.
    slider->SetValue(3);
    auto cells = Node::CreateRect("cells", slider->GetNode(), {200, 40})->Add<CellSliderImage>();
    Frame();
    EXPECT_EQ(cells->TextureRect().width, 3);
}

}  // namespace
