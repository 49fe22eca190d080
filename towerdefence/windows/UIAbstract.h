#pragma once
// A window of the tower defence. Its template is loaded a frame after opening; a closed one is kept for a while.

#include <any>
#include <map>
#include <string>
#include <vector>

#include "engine/core/Disposable.h"
#include "engine/core/Log.h"
#include "engine/core/SafeAction.h"
#include "engine/object/Node.h"

class Asset;
class Button;
class Graphic;
class Image;
class Template;

namespace TD {

using WindowData = std::vector<std::any>;  // numbers are int32_t, texts std::string, actions Callback<>

// The numbers of the main game's layers.
enum class WindowLayer {
    HUD = 500,
    TDLayer1 = 1200,
    TDLayer2 = 1300,
    Hold = 2000,
    Popup = 3000,
    Guide = 4000,
    Notice = 5000,
    Comic = 10000
};

class UIAbstract : public Counted {
public:
    explicit UIAbstract(WindowLayer layer = WindowLayer::TDLayer2) : mLayer(layer) {}

    const std::string& GetWindowName() const { return mWindowName; }
    WindowLayer GetWindowLayer() const { return mLayer; }
    int32_t GetRenderOrder() const { return mRenderOrder; }
    Ptr<Node> GetWindowObj() const { return mRoot; }  // none until it has loaded
    bool IsObjLoaded() const { return static_cast<bool>(mRoot); }
    bool IsLogicOpen() const { return mIsOpen; }
    bool IsVisiable() const { return !mIsHidden; }
    // While it loads, nothing else can be pressed. What only shows something as he plays mustn't cost him a press.
    virtual bool TakesTouches() const { return true; }
    void Close();

    Ptr<UIAbstract> GetParentWindow() const { return mParentWindow.Lock(); }
    Ptr<UIAbstract> GetRootParentWindow() const;  // none without a parent
    bool IsChildOf(Ptr<UIAbstract> parent) const { return parent && GetParentWindow() == parent; }
    bool IsGrandsonOf(Ptr<UIAbstract> parent) const;  // also true for one further down
    const WindowData& GetUserData() const { return mUserData; }

    // `texture` is a path in a table, such as "texture_set/tower_gun.jpg".
    static void SetImage(Ptr<Image> image, const std::string& texture);
    // From a bundle of its own, a frame later. useBlank: until then the image is empty.
    void SetImage(Ptr<Graphic> img, const std::string& atlas, const std::string& icon, bool useBlank);
    void ClearImage(Ptr<Graphic> img);  // it is no longer waited for

    // Valid until the window is closed. Each path has one dot, and each dot one path.
    void RegisterRedPoint(const std::string& path, Ptr<Node> dot);
    void UnRegisterRedPoint(const std::string& path) { mRedDots.erase(path); }

protected:
    virtual void OnInitComponent() = 0;
    virtual void OnOpen() {}
    virtual void OnClose() {}  // once for each open
    virtual void OnChildClosed(Ptr<UIAbstract> child) {}
    virtual void OnDestroy() {}
    virtual void OnSetImageCallback(Ptr<Graphic> img, Ptr<Asset> spriteOrTexture) {}  // a bundle's picture is shown

    template <class T>
    T UserData(size_t index) const {  // its type's zero when there is none
        return index < mUserData.size() && mUserData[index].has_value() ? std::any_cast<T>(mUserData[index]) : T();
    }
    Ptr<Node> Content() const { return mRoot->Find("WindowContent"); }
    template <class Control>
    Ptr<Control> GetControl(const std::string& path) const {  // below the content
        if (Ptr<Node> node = Content()->Find(path)) return node->Get<Control>();
        Log::Error("{0}not find", path);
        return nullptr;
    }
    // How long it stays loaded after it closes, in case it is opened again soon. 0: not at all.
    void SetWindowCacheTime(int32_t milliseconds) { mWindowCacheTime = milliseconds; }
    // While the tower defence's own home is shown. So far it has none: players go to their city instead.
    void HideAtHome();
    void SetContentScale(float x, float y, float z);
    DisposableGroup& Disposables() { return mDisposables; }  // until it is destroyed

    template <class Call>
    void OnClick(Ptr<Button> button, Call call) {
        SetClick(button, CallbackOf(std::move(call)));
    }

    // These end when the window is closed.
    template <class Event>
    void Listen(Event& event, const typename Event::Listener& call) {
        event.AddListener(call);
        mListened.push_back(&event);
    }
    template <class Call>
    void After(int32_t ms, Call call) {
        AddCounter(ms, /*count=*/1, CallbackOf(std::move(call)));
    }
    template <class Call>
    void Every(int32_t ms, Call call) {
        AddCounter(ms, /*count=*/-1, CallbackOf(std::move(call)));
    }

private:
    friend struct UIManager;

    template <class Lambda>
    Callback<> CallbackOf(Lambda call) {
        return {this, std::move(call)};
    }
    template <class Window>
    Callback<> CallbackOf(void (Window::*method)()) {
        return {static_cast<Window*>(this), method};
    }
    static void SetClick(Ptr<Button> button, Callback<> call);
    void AddCounter(int32_t ms, int32_t count, Callback<> call);
    void AddChild(Ptr<UIAbstract> win);
    void ShowRoot();
    void SortRender();
    void BeginOpen();
    void EndOpen();
    void CloseWindowWithChild();
    void HideRoot();
    void DestroyWindow();
    void OnSwitchHome(bool isHome);
    void OnRedDotRefreshEvent(const std::string& path, bool value);

    std::string mWindowName;
    WindowLayer mLayer;
    int32_t mRenderOrder = -1, mWindowCacheTime = 1000;
    int64_t mDestroyTimer = -1;
    bool mIsBound = false, mIsOpen = false, mIsHidden = false, mOwesOnClose = false;
    Disposable mTemplateRequest;
    Ref<Node> mRoot;
    WindowData mUserData;
    Weak<UIAbstract> mParentWindow;
    RefList<UIAbstract> mChildWindows;
    std::map<std::string, Ref<Node>> mRedDots;
    DisposableGroup mDisposables;
    std::vector<ListenerCore*> mListened;
    std::vector<int64_t> mCounters;
    std::map<Graphic*, int64_t> mImageIds;  // of the pictures from bundles
};

}  // namespace TD
