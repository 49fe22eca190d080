#pragma once
// Developers' windows with which something is tried out.

#include "ui/tools/RenderWindow.h"

class HeroRecruitAnimationController;

// Ends a battle of the towers, or begins another one.
class TDWindow : public RenderWindow {
protected:
    void OnRender() override;

private:
    std::string m_Stage;
};

// Sends the game server any order.
class CommandDebugWindow : public RenderWindow {
protected:
    void OnInitialized() override;
    void OnRender() override;

private:
    std::string cmd, paramStr;
};

// Opens the views that show what the interface is made of.
class UITestingWindow : public RenderWindow {
protected:
    void OnRender() override;
};

class UIAlertViewExampleWindow : public RenderWindow {
protected:
    void OnRender() override;
};
