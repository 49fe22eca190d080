#pragma once
// Lets developers control the game's systems: log in again, drop the connection, fill the chat.

#include "ui/tools/RenderWindow.h"

class DebugWindow : public RenderWindow {
protected:
    void OnRender() override;

private:
    void ShowDeviceInfo();
    void ShowActivityTest();
    void ShowChatTest();
    void ShowLinkTests();

    bool mShowsDeviceInfo = false, mShowsChatTest = false, mShowsActivityTest = false;
    std::string mActivityId, mShareEnding, mUrl = "https://example.com/";
};
