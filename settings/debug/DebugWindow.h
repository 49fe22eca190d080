#pragma once
// Drives the game's systems as it pleases a developer: logs in again, drops the line, fills the chat.

#include "ui/tools/RenderWindow.h"

class DebugWindow : public RenderWindow {
protected:
    void OnRender() override;

private:
    void showDeviceInfo();
    void ShowActivityTest();
    void ShowChatTest();

    bool mShowDeviceInfo = false, mShowChatTest = false, mShowActivityTest = false;
    std::string mActivityIdString, mShareEndStr, mOpenUrlStr = "https://example.com/";
};
