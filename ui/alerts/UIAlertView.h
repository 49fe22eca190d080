#pragma once
// The windows around alert bodies. OpenAlert (UIAlertBody.h) puts a body into one of these.

#include "ui/core/UIView.h"

// Where an alert opens: almost always as it is by default.
struct AlertPlace {
    ViewLayer Layer = ViewLayer::Popup;
    bool IsFullScreen = false;
    bool Show = true;  // nobody passes false yet
};

// With a dimmed background; closes on a click there and on the back key unless told otherwise.
class UIAlertView : public UIView {
public:
    UIAlertView();

    ViewStack Stack() const override { return ViewStack::Alert; }
    bool IsClickedBGClose() const override { return mClickClosesIt; }
    bool OnKeyBack() override;
    Ptr<UIItem> Body() const { return mBody; }
    void SetClickBGClose(bool enable = true);
    void SetClickBGAction(Callback<> action) { mClickAction = std::move(action); }  // also when it stays open
    void SetBGAction(bool enable = true);                                           // off: no background at all
    void SetBgIsBlack(bool black);                                                  // false: it can't be seen
    void SetKeyBackEnable(bool enable) { mKeyBackClosesIt = enable; }               // until it is hidden

protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnHide() override { mKeyBackClosesIt = true; }
    void AddBody(Ref<UIItem> item);

private:
    void OnClickBG();

    Ref<UIItem> mBody;
    Ref<Node> mBackground, mBodyPlace;
    Callback<> mClickAction;
    float mBackgroundAlpha = 1;
    bool mClickClosesIt = true, mKeyBackClosesIt = true;
};

// The close button in the frame of an alert's body; none if the body binds it itself.
Ptr<Node> UnboundCloseButton(const UIItem& body);

// Without a background; neither the back key nor the way back to the main view closes it.
class UIAutonomyView : public UIView {
public:
    UIAutonomyView();
    ViewStack Stack() const override { return ViewStack::Autonomy; }

protected:
    void OnBind(Binder& node) override;
    void AddBody(Ref<UIItem> body);

private:
    Ref<Node> mBodyPlace;
};

// Makes its own body.
template <class HOST, class ITEM>
class UIHost : public HOST {
public:
    Ref<ITEM> Content;

protected:
    void OnInitializeComponent() override {
        HOST::OnInitializeComponent();
        Content = Make<ITEM>();
        this->AddBody(Content);
    }
    void OnResume() override {
        if (Content) Content->OnReset();
    }
};
template <class ITEM>
class UICustomAlert : public UIHost<UIAlertView, ITEM> {};
template <class ITEM>
class UICustomAutonomy : public UIHost<UIAutonomyView, ITEM> {};
