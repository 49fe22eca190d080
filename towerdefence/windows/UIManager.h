#pragma once
// The windows of the tower defence, which are opened by the names of their classes. They hang in the main game's
// layers.

#include "towerdefence/windows/UIAbstract.h"

namespace TD {

struct UIManager {
    static void Init();
    static void Destroy();

    // Reuses a closed window that is still kept, or creates one. None while the game doesn't run.
    static Ptr<UIAbstract> OpenWindow(const std::string& classEnum, Ptr<UIAbstract> parent = nullptr,
                                      WindowData param = {});
    template <class Window>
    static Ptr<Window> OpenWindowEX(Ptr<UIAbstract> parent = nullptr, WindowData param = {}) {
        return Cast<Window>(OpenWindow(Window::ClassName, parent, std::move(param)));
    }
    // Always a new one.
    static Ptr<UIAbstract> CreateWindow(const std::string& uifile, Ptr<UIAbstract> parent, WindowData param);
    template <class Window>
    static Ptr<Window> CreateWindowEX(Ptr<UIAbstract> parent = nullptr, WindowData param = {}) {
        return Cast<Window>(CreateWindow(Window::ClassName, parent, std::move(param)));
    }

    static void CloseWindow(Ptr<UIAbstract> window);  // and its children
    static void CloseWindow(const std::string& classEnum);
    static void CloseAll();
    static bool PressClose();  // presses the foremost visible button to close or go back; false: there is none
    static void WindowDestroy(Ptr<UIAbstract> window);

    // Also finds loading windows, and closed ones that are still kept.
    static RefList<UIAbstract> GetWindow(const std::string& classEnum);
    static RefList<UIAbstract> GetWindows(WindowLayer layer);
    static const RefList<UIAbstract>& GetWindowsByLayer(WindowLayer layer);  // from back to front, without closed ones

    static Ptr<Node> GetLayer(WindowLayer layer);
    static void SetEnableMask(bool enable);  // a mask that takes every touch until all callers have switched it off
    // How a screen of this size would be fitted. Nobody asks: the windows hang in layers that fit already.
    static float SetMatchWidthOrHeight(float width, float height);

private:
    static void Place(Ptr<UIAbstract> window, Ptr<UIAbstract> parent, WindowData param);
    static void OnLoaded(Ptr<UIAbstract> window, Ptr<Template> loaded);
    static void Show(const Ref<UIAbstract>& window);
    static void SortLayerWindows(WindowLayer layer);
};

// The windows that are always open.
struct CommonUIManager {
    static void Init() { UIManager::OpenWindow("tip_wnd"); }
    static void Destroy() { UIManager::CloseWindow("tip_wnd"); }
};

}  // namespace TD
