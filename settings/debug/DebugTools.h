#pragma once
// The developers' windows. "工具" at the lower edge of the screen opens their menu while
// DebugToggles::IsEnableDebugWindow is on; the program's option --tools sets it.

#include "ui/tools/RenderWindow.h"

namespace DebugTools {
void Update();  // each frame: shows or takes away what lies over the game
}

// A control of a window: what it says, and what it does.
struct ToolButton {
    const char* text;
    void (*press)();
};
// One below the other. Two may say the same.
bool ShowToolButtons(std::span<const ToolButton> buttons, float height = 0);  // whether one was pressed

// A file or folder, in the program that the system has for it.
void OpenLocal(const std::string& path);

// The menu.
class EngineWindow : public RenderWindow {
protected:
    void OnInitialized() override;
    void OnRender() override;

private:
    bool mIsLandscape = false;
};
