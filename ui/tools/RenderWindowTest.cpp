/*
 * Operates the tool windows as a finger would and checks what they do. SetUp hangs the window
 * manager into a ToolGui on a canvas, so that windows are drawn and take input as frames run. Tap
 * then moves, presses and lifts the finger at a place given in the windows' units. The first test
 * follows the tools button, the blocking prompt and the way back; the second follows the answer to
 * a question.
 */
#include "ui/tools/RenderWindow.h"

#include <imgui/imgui.h>

#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/test/EngineTest.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Events.h"
#include "engine/ui/ToolGui.h"

namespace {

struct CounterWindow : RenderWindow {
    int pressed = 0;
    void OnRender() override {
        // Draws the row of the back and close buttons, which a window that overrides OnRender
        // would otherwise lack.
        RenderWindow::OnRender();
        ToolGui::Label("次数 <color=#ffff22>" + std::to_string(pressed) + "</color>");
        if (ToolGui::Button("增加", {200, 40})) ++pressed;
    }
};

class RenderWindowTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        Screen::SetSize(960, 1480);  // two pixels a unit; the windows' space begins 100 units below the top
        Node::Create("EventSystem")->Add<EventSystem>();
        Ref<Node> canvas = Node::Create("canvas");
        canvas->Add<Canvas>();
        Ref<Node> tools = Node::CreateRect("tools", canvas);
        tools->FillParent();
        tools->Add<ToolGui>()->OnGUI.AddListener({&windows(), &RenderWindowMgr::Render});
        Frames(2);
    }
    static RenderWindowMgr& windows() { return RenderWindowMgr::Instance(); }
    static void Tap(Vector2 place) {  // in the windows' units
        // The screen's y runs upwards, the windows' y downwards: (240, 625) becomes (480, 1480 -
        // 725 * 2) = (480, 30). Frames pass between the steps, so that the windows are drawn with
        // each state of the finger.
        const Vector2 at{place.x * 2, 1480 - (place.y + 100) * 2};
        Input::FingerMove(at);
        Frames(2);
        Input::FingerDown(at);
        Frames(2);
        Input::FingerUp(at);
        Frames(3);
    }
};

TEST_F(RenderWindowTest, ToolsOpenByTheirButtonAndLeadBack) {
    Ref<CounterWindow> main = windows().RegisterWindow<CounterWindow>(1, "<color=#22ff22>工具</color>", 400, 360);
    EXPECT_EQ(main->Place().Min(), (Vector2{40, 140}));
    EXPECT_FALSE(main->Visible());
    Tap({240, 625});
    EXPECT_TRUE(main->Visible());
    Picture("tool-window");
    Tap({140, 235});
    EXPECT_EQ(main->pressed, 1);
    EXPECT_EQ(windows().HitTest(), main);

    windows().Show(RenderWindowMgr::PromptId);
    Frames(2);
    // This place lies on the button of the main window but beside the prompt, which spans x from
    // 115 to 365. So the tap fails because the window is disabled, not because it is covered.
    Tap({60, 235});
    EXPECT_EQ(main->pressed, 1) << "the prompt comes first";
    windows().Hide(RenderWindowMgr::PromptId);
    Frames(2);
    Tap({60, 235});
    EXPECT_EQ(main->pressed, 2);

    Ref<CounterWindow> inner = windows().RegisterWindow<CounterWindow>(16, "日志", 400, 360);
    // The id belongs to a CounterWindow already, and a known window isn't replaced by one of
    // another class.
    EXPECT_TRUE(windows().RegisterWindow<MessageBox>(16, "", 1, 1) == nullptr);
    inner->GoBackId = 1;
    main->Hide();
    inner->Show();
    Tap({70, 180});
    EXPECT_TRUE(main->Visible());
    EXPECT_FALSE(inner->Visible());
}

TEST_F(RenderWindowTest, APromptRunsItsAnswerAndIsGone) {
    std::string told;
    MessageBox::Show("saved {0}", "a.log");
    Ref<MessageBox> box = MessageBox::Show([&] { told += "yes"; }, [&] { told += "no"; }, "是否清除日志{0}?", 3);
    // The message before it took 1001, the first id after 1000.
    EXPECT_EQ(box->ID(), 1002);
    EXPECT_EQ(box->Content, "是否清除日志3?");
    Frames(3);
    Picture("tool-prompt");
    // Both boxes lie at the same place; the newer one is in front and gets the tap, so 1001 is
    // still there afterwards.
    Tap({190, 445});
    EXPECT_EQ(told, "yes");
    EXPECT_TRUE(windows().FindWindow(1002) == nullptr);
    EXPECT_TRUE(windows().FindWindow(1001) != nullptr);
}

}  // namespace
