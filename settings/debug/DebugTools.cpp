/*
 * Lays a menu of developer tools over the game for as long as DebugToggles::IsEnableDebugWindow is
 * set. DebugTools::Update brings the node that carries the tools in line with that flag, and
 * RenderWindowMgr draws the windows on it. The menu, EngineWindow, makes a button from each line
 * of a table, and a press either opens a window in place of the menu or acts at once. Opened
 * windows know the menu's id, so that they can lead back to it.
 */
#include "settings/debug/DebugTools.h"

#include <imgui/imgui.h>

#include "app/DebugToggles.h"
#include "app/KelGame.h"
#include "engine/core/Slot.h"
#include "engine/device/Device.h"
#include "engine/device/Screen.h"
#include "engine/draw/Window.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ToolGui.h"
#include "foundation/basic/Agent.h"
#include "login/session/DeviceInfoSystem.h"
#include "player/weather/WeatherDataProvider.h"
#include "progression/purchases/views/TestHotImage.h"
#include "settings/debug/DebugWindow.h"
#include "settings/debug/DownloadWindow.h"
#include "settings/debug/GraphicsWindows.h"
#include "settings/debug/LogWindows.h"
#include "settings/debug/StateWindows.h"
#include "settings/debug/TestWindows.h"
#include "ui/core/UIManager.h"
#include "worldmap/weather/WorldMapWeatherController.h"

namespace {

// A line of the menu. It opens a window, or acts and answers none.
struct Tool {
    const char* buttonText;
    int id;  // ids of windows must differ
    const char* windowTitle;
    int width, height;
    // Gets the line itself, so one function for each type of window is enough, and id, title and
    // size stay in the table.
    Ptr<RenderWindow> (*open)(const Tool& tool);
};

// The window type is a template argument, which makes this a plain function that a constexpr table
// can point to.
template <class Window>
Ptr<RenderWindow> Open(const Tool& tool) {
    return RenderWindowMgr::Instance().RegisterWindow<Window>(tool.id, tool.windowTitle, tool.width, tool.height);
}

// The action is a template argument because the table holds plain function pointers, which can't
// carry captured data. The null result tells the menu to stay open.
template <void (*Act)()>
Ptr<RenderWindow> Do(const Tool& tool) {
    Act();
    return nullptr;
}

void ShowHotImages() { UIManager::CreateActionBarView<TestHotImage>(ViewLayer::ActionBarView, /*isFullScreen=*/true); }
// This version is so old that live servers ask for an update at the next login. Ours never does.
void ForceUpdate() { Systems().DeviceInfo()->AppVersion = "0.8.0"; }

// The buttons appear in this order. A new window needs an id that no other line uses, while lines
// that only act have 0, as they register no window.
constexpr Tool tools[] = {
    {"TD 工具", 10, "塔防工具", 400, 360, &Open<TDWindow>},                 // "TD tools"
    {"指令测试", 11, "指令发送测试", 400, 360, &Open<CommandDebugWindow>},  // "Command test"
    {"TestHotImage", 0, "", 0, 0, &Do<&ShowHotImages>},
    {"Dump", 12, "Dump", 400, 660, &Open<DebugDumpWindow>},
    {"UI基础测试", UITestingWindow::Id, "UI测试", 400, 660, &Open<UITestingWindow>},  // "Basic UI test"
    {"测试", 13, "测试功能", 400, 360, &Open<DebugWindow>},                           // "Test"
    {"字体调试", 14, "字体调试", 280, 500, &Open<FontDebugWindow>},                   // "Font debugging"
    {"大地图统计", 21, "大地图统计", 400, 660, &Open<WorldMapDebugWindow>},           // "World map statistics"
    {"强更测试", 0, "", 0, 0, &Do<&ForceUpdate>},                                     // "Forced update test"
    {"真机LOG", 16, "真机LOG", 470, 800, &Open<DebugConsoleWindow>},                  // "Device log"
    {"Loader引用计数", 17, "Loader引用计数", 470, 300,
     &Open<DebugABTrackerConsoleWindow>},                                                // "Loader reference counts"
    {"下载服务", 18, "下载服务", 440, 600, &Open<DownloadServiceWindow>},                // "Download service"
    {"其他设置", 19, "图形调试", 470, 400, &Open<DebugOtherWindow>},                     // "Other settings"
    {"静态数据调节", 22, "静态数据调节", 470, 300, &Open<DebugStaticDataAdjustWindow>},  // "Static data adjustment"
    {"场景查看器", 23, "场景查看器", 470, 300, &Open<SceneViewerWindow>},                // "Scene viewer"
    {"品质设置", 26, "品质设置", 470, 300, &Open<QualitySettingWindow>},                 // "Quality settings"
    {"设备数据", 27, "设备数据", 470, 300, &Open<DevicesInfoWindow>},                    // "Device data"
    {"日志", 15, "日志", 470, 600, &Open<LogWindow>},                                    // "Log"
    {"相机", 24, "相机", 470, 600, &Open<CameraDebugWindow>},                            // "Camera"
    {"建筑加载", 25, "建筑加载", 470, 600, &Open<TestBuildingLoadInfoWindow>},           // "Building loading"
    {"性能模式", 28, "性能模式", 470, 360, &Open<PerformenceWindow>},                    // "Performance mode"
    {"控制台", 29, "控制台", 470, 600, &Open<TestConsoleWindow>},                        // "Console"
};

// Goes on from the value that was last set here, not from the weather on the map. The remainder
// wraps it before Weather_Max: if that were 4, 3 would be followed by 0.
void ChangeWeather() {
    static Slot<int32_t> weather;
    *weather = (*weather + 1) % static_cast<int32_t>(EnumWeatherType::Weather_Max);
    Systems().WorldMap()->WeatherController().SetWeatherType(static_cast<EnumWeatherType>(*weather));
    RenderWindowMgr::Instance().Hide(RenderWindowMgr::MainId);
}

void TurnScreen(bool isLandscape) {
    // The braces matter: with a list, minmax returns values, while with two separate arguments it
    // would return references to temporaries that are gone by the next line. Example: 1080 by 1920
    // gives 1920 by 1080 for landscape and stays as it is for portrait.
    const auto [shortSide, longSide] = std::minmax({Screen::Width(), Screen::Height()});
    Window::SetSize(isLandscape ? longSide : shortSide, isLandscape ? shortSide : longSide);
}

// Fits the views to a screen in landscape.
void FitLandscape() {
    // Without a canvas to adjust, the button merely hides the menu.
    if (const Ptr<Canvas> canvas = Agent::windows()->GetBelow<Canvas>()) canvas->SetUnits({0, 640});
    RenderWindowMgr::Instance().Hide(RenderWindowMgr::MainId);
}

constexpr ToolButton actions[] = {
    {"横屏分辨率", &FitLandscape},  // "Landscape resolution"
    {"切换天气", &ChangeWeather},   // "Change the weather"
};

constexpr float entryHeight = 32;

}  // namespace

// Goes on after a press, so that the row of buttons is drawn completely in that frame, too. The
// result is true if at least one was pressed.
bool ShowToolButtons(std::span<const ToolButton> buttons, float height) {
    bool isPressed = false;
    for (const ToolButton& button : buttons) {
        // The address serves as the id, which keeps buttons with the same text apart. It must be
        // the same in each frame, or ImGui can't match a release to its press, so the buttons
        // belong in an array that stays in place.
        ImGui::PushID(&button);
        if (ToolGui::Button(button.text, {-1, height})) {
            button.press();
            isPressed = true;
        }
        ImGui::PopID();
    }
    return isPressed;
}

// The path is appended as it is, so it must be absolute.
void OpenLocal(const std::string& path) { Device::Facts().openAddress("file://" + path); }

void DebugTools::Update() {
    static Slot<Ref<Node>> toolsNode;
    // Equal means that there is nothing to do: either the tools are wanted and there, or neither.
    // Anything below runs only when the flag has changed.
    if (DebugToggles::IsEnableDebugWindow == (toolsNode.Get() != nullptr)) return;
    if (*toolsNode) {
        // Getting here with a node means that the flag was turned off. The reference is cleared as
        // well, since the comparison above takes it as the sign that the tools are open.
        Destroy(*toolsNode);
        *toolsNode = nullptr;
        return;
    }
    constexpr int overAll = 32000;
    *toolsNode = Node::Create("DebugTools", KelGame::Instance()->GetNode());
    (*toolsNode)->Add<Canvas>()->SetSortNumber(overAll);
    const Ref<Node> area = Node::CreateRect("ToolGui", *toolsNode);
    area->FillParent();
    RenderWindowMgr& windows = RenderWindowMgr::Instance();
    // The menu is registered before drawing is connected, so the first Render already finds it.
    windows.RegisterWindow<EngineWindow>(RenderWindowMgr::MainId, "工具", 400, 600);  // "Tools"
    area->Add<ToolGui>()->OnGUI.AddListener({&windows, &RenderWindowMgr::Render});
}

// ---- the menu ----

void EngineWindow::OnInitialized() { LogWindow::Listen(); }

void EngineWindow::OnRender() {
    RenderWindow::OnRender();
    for (const Tool& tool : tools) {
        if (!ToolGui::Button(tool.buttonText, {-1, entryHeight})) continue;
        const Ptr<RenderWindow> window = tool.open(tool);
        // A line that only acts has no window, so the menu stays. The loop goes on in either case
        // and draws the remaining buttons of this frame.
        if (!window) continue;
        // Set before the window shows, so its way back exists from the first moment.
        window->GoBackId = RenderWindowMgr::MainId;
        window->Show();
        Hide();
    }
    // The box just stores the choice. The screen turns when the button beside it is pressed.
    ImGui::Checkbox("横屏 / 竖屏", &mIsLandscape);  // "Landscape / portrait"
    ImGui::SameLine();
    // ImGui doesn't display what follows "##" but counts it in the id, so the button and the box
    // can have the same text without being taken for one another.
    if (ToolGui::Button("横屏 / 竖屏##turn")) TurnScreen(mIsLandscape);
    ShowToolButtons(actions, entryHeight);
}
