#pragma once
// Developers' windows with which something is tried out.

#include "ui/tools/RenderWindow.h"

class TestSystem;

// Ends a battle of the towers, or begins another one.
class TDWindow : public RenderWindow {
protected:
    void OnRender() override;

private:
    std::string mStage;
};

// Sends the game server any order.
class CommandDebugWindow : public RenderWindow {
protected:
    void OnRender() override;

private:
    std::string mCommand, mParameters;
};

// Runs test commands.
class TestConsoleWindow : public RenderWindow {
protected:
    void OnInitialized() override;
    void OnRender() override;

private:
    Ref<TestSystem> mTestSystem;
};

// Opens the views that show what the interface is made of.
class UITestingWindow : public RenderWindow {
public:
    static constexpr int Id = 20;

protected:
    void OnRender() override;
};

class UIAlertViewExampleWindow : public RenderWindow {
protected:
    void OnRender() override;
};
