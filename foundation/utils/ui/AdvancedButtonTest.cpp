/*
 * Drives an AdvancedButton from a template with simulated fingers, through an EventSystem and a
 * Canvas. Make wires the control's events to the fixture: releases, presses and drag ends are
 * appended to mTold in the order they come, and the last strength is kept in mPull. A test then
 * drags with DragTo, compares mPull or the places of the parts, and lets Release hand over what
 * was told.
 */
#include "foundation/utils/ui/AdvancedButton.h"

#include "app/ContentTypes.h"
#include "engine/assets/Template.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/test/EngineTest.h"
#include "engine/text/Format.h"
#include "engine/ui/Canvas.h"

namespace {

// A control in the middle of a screen whose pixels are units.
class AdvancedButtonTest : public EngineTest {
protected:
    static constexpr Vector2 middle{320, 320};

    void SetUp() override {
        EngineTest::SetUp();
        AddContentTypes();
        Screen::SetSize(640, 640);
        Node::Create("EventSystem")->Add<EventSystem>();
        mCanvas = Node::Create("canvas");
        mCanvas->Add<Canvas>();
    }
    void TearDown() override {
        mCanvas = nullptr;
        EngineTest::TearDown();
    }
    // The given fields are pasted behind the last one of the template, so they must begin with a
    // comma. The nodes listed under the control are the parts its links name.
    Ptr<AdvancedButton> Make(const std::string& fields) {
        const std::string text = R"(control {"size": [600, 600]}
    + AdvancedButton {"CoreRadius": 20, "RangeRadius": 100, "BgEnableRT": "on", "BgDisableRT": "off",
        "BgHaloRT": "halo", "BgPointRT": "point", "DragInsideRT": "inside", "DragOutsideRT": "outside")" +
                                 fields + "}\n    on\n    off\n    halo\n    point\n    inside\n    outside\n";
        const Ptr<AdvancedButton> control = Template::FromText(text)->Clone(mCanvas)->Get<AdvancedButton>();
        control->OnPointerUpEvent.AddListener([this] { mTold += "up "; });
        control->OnPressEvent.AddListener([this] { mTold += "press "; });
        // ResetButton ends a drag at (0, 0), while a real release comes from the middle of the
        // screen; this tells the two apart.
        control->OnEndDragEvent.AddListener([this](Vector2 at) { mTold += at == Vector2() ? "cut " : "end "; });
        control->OnAxisEvent.AddListener([this](Vector2, float strength) { mPull = strength; });
        control->OnInnerAxisEvent.AddListener([this] { mPull = 0; });
        return control;
    }
    void DragTo(Vector2 by) {
        Input::FingerDown(middle);
        Frame();
        // The detour of 50 units gets the drag going first, as the goal may be only 10 units from
        // the start.
        Input::FingerMove(middle + Vector2{0, 50});
        Frame();
        Input::FingerMove(middle + by);
        Frames(2);
    }
    std::string Release() {
        Input::FingerUp(middle);
        Frames(2);
        // Emptied as it is read, so the next round in a loop starts afresh.
        return std::exchange(mTold, "");
    }
    Ref<Node> mCanvas;
    std::string mTold;
    // No strength is negative, so -1 means that no axis event came.
    float mPull = -1;
};

TEST_F(AdvancedButtonTest, AHeldButtonIsPressedOnceOrAgainAndAgain) {
    const std::pair<const char*, const char*> cases[] = {{"", "press up "},
                                                         {R"(, "PressOnce": false)", "press press up "}};
    for (auto [fields, heard] : cases) {
        const Ptr<AdvancedButton> control = Make(fields);
        Frame();
        Input::FingerDown(middle);
        // At an interval of 0.2 s, half a second has room for presses at 0.2 and 0.4, but not for
        // a third at 0.6.
        Run(0.5);
        EXPECT_TRUE(control->GetNode()->Find("halo")->IsActive());
        EXPECT_EQ(Release(), heard);
        EXPECT_FALSE(control->GetNode()->Find("halo")->IsActive());
        // The next control comes to the same place and writes to the same text, so this one has to
        // go.
        Destroy(control->GetNode());
    }
}

TEST_F(AdvancedButtonTest, APlainButtonNeedsNoCircles) {
    Make(R"(, "CoreRadius": 0, "RangeRadius": 0)");
    Frame();
    DragTo({60, 0});
    // With both radii 0 the pull has no strength and arrives through the inner event.
    EXPECT_EQ(mPull, 0);
    EXPECT_EQ(Release(), "up end ");
}

TEST_F(AdvancedButtonTest, AJoystickTellsHowFarItIsPulled) {
    const Ptr<AdvancedButton> control = Make(R"(, "Mode": "FollowFixedPointJoystick")");
    const Ptr<Node> knob = control->GetNode()->Find("outside");
    Frame();
    // The core ends at 20 and the outer circle at 100: 10 is inside the core, 60 is halfway
    // between them, and 150 holds the knob at 100.
    const float pulls[][3] = {{10, 0, 10}, {60, 0.5f, 60}, {150, 1, 100}};  // the finger, the strength, the knob
    for (auto [finger, strength, place] : pulls) {
        DragTo({finger, 0});
        EXPECT_NEAR(mPull, strength, 0.01f);
        EXPECT_NEAR(knob->AnchoredPosition().x, place, 0.1f);
        EXPECT_EQ(Release(), "up end ");
        EXPECT_FALSE(knob->IsActive());
    }
}

TEST_F(AdvancedButtonTest, AJoystickThatFollowsIsPulledAlong) {
    const Ptr<AdvancedButton> control = Make(R"(, "Mode": "FollowJoystick", "OrginalUiPosition": [-200, -200])");
    const Ptr<Node> base = control->GetNode()->Find("on");
    Frame();
    DragTo({150, 0});
    // The finger is 150 away and the circle reaches 100, so the base is drawn 50 along.
    EXPECT_NEAR(base->AnchoredPosition().x, 50, 0.1f);
    Release();
    EXPECT_EQ(base->AnchoredPosition(), Vector2(-200, -200));
}

TEST_F(AdvancedButtonTest, SwitchingItOffEndsTheTouchAndLastsThroughTheStart) {
    const Ptr<AdvancedButton> control = Make(R"(, "Mode": "FixedJoystick")");
    // Done before the first frame, so the start that follows must not switch the control on.
    control->SetIsEnable(false);
    DragTo({60, 0});
    EXPECT_FALSE(control->IsEnable() || control->IsDragging());
    EXPECT_EQ(Release(), "");
    control->SetIsEnable(true);
    DragTo({60, 0});
    EXPECT_TRUE(control->IsDragging());
    control->SetIsEnable(false);
    // Reset so that an axis event in the next frame would show.
    mPull = -1;
    Frame();
    EXPECT_EQ(mPull, -1);
    // Both were told by SetIsEnable; the real release adds nothing.
    EXPECT_EQ(Release(), "up cut ");
}

}  // namespace
