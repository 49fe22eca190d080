#pragma once
// The fixture of tests that open windows: the client's own content and its window on a phone's screen, and a finger.

#include "app/ContentTypes.h"
#include "app/StartAgent.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/test/EngineTest.h"
#include "engine/ui/PressMemory.h"
#include "engine/world/Camera.h"
#include "foundation/basic/Agent.h"
#include "ui/core/UIManager.h"

class UITest : public EngineTest {
public:
    // For other fixtures, too. Like a player, it presses only what has been there for a moment (PressMemory.h).
    static void Tap(Ptr<Node> node) {
        for (int frame = 0; frame < 50 && !PressMemory::Counts(ScreenPoint(node)); ++frame) Frame();
        Input::FingerDown(ScreenPoint(node));
        Input::FingerUp(ScreenPoint(node));
        Frames(3);
    }

protected:
    void SetUp() override {
        EngineTest::SetUp();
        AddContentTypes();
        OpenWindow();
    }
    // By a test that packs content of its own: after that.
    static void OpenWindow() {
        Screen::SetSize(640, 1280);
        StartAgent(Node::Create("root"));
        Frame();
    }

    static Vector2 ScreenPoint(Ptr<Node> node) {
        Vector2 middle = node->LocalRect().Center();
        return Agent::GetUICamera()->WorldToScreen(node->WorldPoint({middle.x, middle.y, 0})).XY();
    }
};
