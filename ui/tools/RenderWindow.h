#pragma once
// Windows of the developer's tools. A component ToolGui shows them:
//
//   gui->OnGUI.AddListener({&RenderWindowMgr::Instance(), &RenderWindowMgr::Render});
//   auto window = RenderWindowMgr::Instance().RegisterWindow<LogWindow>(16, "LOG", 470, 800);
//
// Positions and sizes are units of an area 480 wide and 640 high at the bottom of the real screen.

#include "engine/core/Callback.h"
#include "engine/core/OrderedMap.h"
#include "engine/math/Vector.h"
#include "engine/text/Format.h"

class RenderWindow : public Counted {
public:
    static constexpr Vector2 DESIGN_SIZE{480, 640};

    int GoBackId = 0;  // the window that the back button shows; 0: there is none
    std::string Name;

    void Initialize(int id, std::string name, int width, int height);
    int ID() const { return mID; }
    const Rect& Place() const { return mPlace; }
    void Show() { SetVisible(true); }
    void Hide() { SetVisible(false); }
    void ToggleVisible() { SetVisible(!mVisible); }
    void Enable(bool enable) { mEnabled = enable; }  // a disabled one is drawn, and takes no input
    bool Enabled() const { return mEnabled; }
    bool Visible() const { return mVisible; }
    bool HitTest() const { return mVisible && mIsMouseHit; }  // when it was last drawn

    virtual void Render();

protected:
    virtual void OnInitialized() {}
    virtual void OnPreRender() {}
    virtual void OnRender();  // the base draws the row of the back and close buttons
    virtual void OnPostRender() {}
    virtual void OnVisibleChanged() {}

private:
    void SetVisible(bool visible);

    Rect mPlace;
    int mID = 0;
    bool mEnabled = true, mVisible = false, mIsMouseHit = false;
    float mShownAreaTop = -1;  // the upper edge of that area on the screen, when it was last drawn
};

class MessageBox : public RenderWindow {
public:
    // Shows a message or a question, which is destroyed once it is answered.
    template <class... Args>
    static Ptr<MessageBox> Show(std::string_view format, const Args&... args) {
        return Open(Format(format, args...), /*asks=*/false, nullptr, nullptr);
    }
    template <class... Args>
    static Ptr<MessageBox> Show(Callback<> onOK, Callback<> onCancel, std::string_view format, const Args&... args) {
        return Open(Format(format, args...), /*asks=*/true, std::move(onOK), std::move(onCancel));
    }
    using RenderWindow::Show;

    std::string Content;
    Callback<> OnConfirm, OnCancel;

    void Render() override;

protected:
    void OnRender() override;

private:
    static Ptr<MessageBox> Open(std::string text, bool asks, Callback<> onOK, Callback<> onCancel);
    void Answer(Callback<> call);

    bool mIsConfirm = false, mIsTemporary = false;
};

class RenderWindowMgr : public Counted {
public:
    static constexpr int PromptId = 0, MainId = 1;  // nobody shows the first yet: MessageBox::Show makes its own

    static RenderWindowMgr& Instance();
    void OnMade() override;

    int GenerateWindowID() { return ++mLastPromptId; }
    // The window with that id, created hidden at the first call; none if it is of another class.
    template <class T>
    Ptr<T> RegisterWindow(int id, const std::string& name, int width, int height) {
        if (Ref<RenderWindow>* known = mWindows.Find(id)) return Cast<T>(*known);
        Ref<T> window = Make<T>();
        mWindows.Set(id, window);
        window->Initialize(id, name, width, height);
        return window;
    }
    void UnregisterWindow(int id) { mWindows.Remove(id); }
    Ptr<RenderWindow> FindWindow(int id) const { return mWindows.Get(id); }
    void Show(int id);
    void Hide(int id);
    void SetWindowEnable(int id, bool enable);  // lasts for the prompt only: Render sets it for the others
    Ptr<RenderWindow> HitTest() const;          // the first that lay under the pointer
    Ptr<RenderWindow> FrontPrompt() const;      // the newest that waits for its answer

    void Render();

private:
    OrderedMap<int, Ref<RenderWindow>> mWindows;
    int mLastPromptId = 1000;
};
