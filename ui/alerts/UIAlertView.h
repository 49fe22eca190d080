#pragma once
// The windows around alert bodies. A body is a UIItem of its own; UIManager::CreateCustomAlert puts it into one of these.

#include "ui/core/UIView.h"

// With a dimmed background; closes on a click there and on the back key unless told otherwise.
class UIAlertView : public UIView {
public:
    UIAlertView();

    ViewStack Stack() const override { return ViewStack::Alert; }
    bool IsClickedBGClose() const override { return clickClosesIt; }
    bool OnKeyBack() override;
    void SetClickBGClose(bool enable = true);
    void SetClickBGAction(Callback<> action) { clickAction = std::move(action); }  // also when it stays open
    void SetBGAction(bool enable = true);                                          // off: no background at all
    void SetBgIsBlack(bool black);
    void SetKeyBackEnable(bool enable) { keyBackClosesIt = enable; }

protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnHide() override { keyBackClosesIt = true; }
    void AddBody(Ref<UIItem> body);

private:
    void OnClickBG();

    Ref<Node> background, matter;
    Callback<> clickAction;
    float backgroundAlpha = 1;
    bool clickClosesIt = true, keyBackClosesIt = true;
};

// Without a background; neither the back key nor the way back to the main view closes it.
class UIAutonomyView : public UIView {
public:
    UIAutonomyView();
    ViewStack Stack() const override { return ViewStack::Autonomy; }

protected:
    void OnBind(Binder& node) override;
    void AddBody(Ref<UIItem> body);

private:
    Ref<Node> matter;
};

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
