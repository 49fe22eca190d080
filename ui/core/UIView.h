#pragma once
// A window. The UI manager places it on a layer, puts it on one of its stacks, pauses it while another covers it and
// asks it about the back key.

#include "ui/core/UIObject.h"

// The value is the order in which layers are drawn.
enum class ViewLayer {
    None = 0,
    Bottom = 1,
    Hud = 500,
    Normal = 1000,
    TDLayer1 = 1200,
    TDLayer2 = 1300,
    ActionBarView = 1500,
    Fixed = 2000,
    Popup = 3000,
    Cover = 4000,
    HurtWarning = 4500,
    Tips = 5000,
    Notice = 6000,
    Account = 6050,
    Max = 6100,
};
ENUM_NAMES(ViewLayer, None, Bottom, Hud, Normal, TDLayer1, TDLayer2, ActionBarView, Fixed, Popup, Cover, HurtWarning,
           Tips, Notice, Account, Max)

// Ways to close a view that its owner may forbid. None is a flag, too: set alone, it forbids both.
enum EnumViewCloseType : int32_t { CloseTypeNone = 1, CloseTypeClickBG = 2, CloseTypeEsc = 4, CloseTypeAll = 6 };

// Which of the manager's stacks a view goes to.
enum class ViewStack { None, ActionBar, Alert, Autonomy };

class UIView : public UIContainer {
public:
    UIView();

    // What the manager does with a new view: initializes it, hangs it under its parent and tells it.
    void Init(ViewLayer layer, Ptr<Node> parentContainer, bool isFullScreen, bool initShow);

    ViewLayer Layer() const { return mLayer; }
    bool IsFullScreen() const { return mFullScreen; }
    int32_t Sequence() const { return mSequence; }  // views are numbered as they are made
    bool CloseByManager = true;                     // false: it stands on no stack

    virtual ViewStack Stack() const { return ViewStack::None; }
    virtual bool IsClickedBGClose() const { return true; }
    virtual void OnPause() {}   // another one of its stack, or an alert, came on top
    virtual void OnResume() {}  // it is on top of its stack; not called when an alert closes
    virtual bool OnKeyBack();   // closes it, unless overridden; true: it has handled the key
    virtual void OnLoaded() {}
    virtual void OnUnloaded();

    bool IsOpening() const;                                // its page has come just now
    virtual Ptr<Node> PageRoot() const { return Root(); }  // in a frame with tabs: where the chosen page lies
    // The chosen page lacks something that it asked for as it opened. Returns what shows the page once that has come.
    virtual Callback<> OnPageFailed() { return nullptr; }

    SafeAction<> OnViewClosed;
    void SetCloseNotification(Callback<UIView*> notify) { mNotifyClosed = std::move(notify); }

    void SetSpecialCloseType(int32_t types) { mCloseTypes = types; }
    void OnSpecialCloseType(int32_t types) { mCloseTypes |= types; }    // allows these, too
    void OffSpecialCloseType(int32_t types) { mCloseTypes &= ~types; }  // forbids these
    bool CanSpecialClose(int32_t types) const { return (mCloseTypes & types) == types; }
    // A view that the back key can't close waits for his answer. It stays open until then, even if the scene changes.
    bool WaitsForAnswer() const { return !CanSpecialClose(CloseTypeEsc); }

protected:
    void OnDestroy() final;  // clean-up of a view belongs into OnUnloaded, its disposables and its items
    void BeginPage();        // a frame with tabs calls it before it shows another page

private:
    Callback<UIView*> mNotifyClosed;
    ViewLayer mLayer = ViewLayer::None;
    int32_t mSequence, mCloseTypes = CloseTypeAll;
    uint64_t mPageFrame;  // the frame in which the shown page came
    bool mFullScreen = false;
};
