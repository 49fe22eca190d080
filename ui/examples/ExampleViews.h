/*
 * Declares the example windows and the parts they show. ExamplePreview binds the close button from
 * a path that each derived window hands to its constructor; a window that overrides OnBind must
 * call the base version, or that button does nothing. The rows of the list window keep their fold
 * state in a shared model and not in the view.
 */
#pragma once
// Windows for developers: each shows a kind of controls at work, so that they can be looked at apart from any feature.

#include "ui/bars/UIActionBarBaseView.h"
#include "ui/lists/TableViewAdapter.h"

class DropdownBox;
class IconNumberButton;
class Slider;
class SlideBarWithButton;
class StyledText;
class UIRichText;

// Fill their container with one of each style.
class ButtonStylesExample : public Component {
public:
    // May be null: OnStart then builds nothing.
    Ref<Node> container;
    void OnStart() override;
    void ListFields(Fields& f) override { f("container", container); }
};
class TextStylesExample : public Component {
public:
    Ref<Node> container;
    void OnStart() override;
    void ListFields(Fields& f) override { f("container", container); }
};

// A template that needs nothing but a button to close it.
class ExamplePreview : public UIView {
protected:
    // Keeps the pointer and not a copy of the text, so it must outlive the window. The derived
    // classes pass literals.
    explicit ExamplePreview(const char* closeButton) : mCloseButton(closeButton) {}
    void OnBind(Binder& node) override { node(mCloseButton, &ExamplePreview::OnClose); }

private:
    void OnClose() { Close(); }
    const char* mCloseButton;
};

// Adds only the path of the close button; the style samples are built by a component and not by
// this window.
struct ButtonStylesExamplePreview : ExamplePreview {
    ButtonStylesExamplePreview() : ExamplePreview("Button") {}
};
struct TextStylesExamplePreview : ExamplePreview {
    TextStylesExamplePreview() : ExamplePreview("Button") {}
};
class RichTextExamplePreview : public ExamplePreview {
public:
    RichTextExamplePreview() : ExamplePreview("Button") {}

protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

private:
    Ref<UIRichText> mSample;
};
struct ToggleViewExamplePreview : ExamplePreview {
    ToggleViewExamplePreview() : ExamplePreview("btn_Close") {}
};
class ControlExamplePreview : public ExamplePreview {
public:
    // The path starts from the window's root, so a button that lies deeper needs its parent's name
    // too.
    ControlExamplePreview() : ExamplePreview("Content/btn_Close") {}

protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

private:
    Ref<IconNumberButton> mButtons[4];  // the last one has two costs
};

// A slider between two buttons.
class CustomControlExample : public UIItem {
protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

private:
    void OnLess() { Step(-1); }
    void OnMore() { Step(1); }
    // Adds to the current value, so a press carries on from wherever the slider was dragged.
    void Step(float by);
    Ref<Slider> mSlider;
};

class CustomControlExamplePreview : public ExamplePreview {
public:
    CustomControlExamplePreview() : ExamplePreview("btn_Close") {}

protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

private:
    // Empty places in the template; the controls below are created into them when the window is
    // initialized.
    Ref<Node> mSliderHolder, mDropdownHolder;
    Ref<SlideBarWithButton> mSlideBar;
    Ref<DropdownBox> mDropdown;
};

// ---- lists ----

struct Model_ExampleUIItem : Counted {
    // Written by a tap on the row, read for the panel and for the row's height. It lives here so
    // that it lasts when the row view is bound to other data.
    bool IsDropdown = false;
    std::string Title, Description;
};

// A row that folds out.
class ExampleUIItem : public UIItem, public ISelectablePresenter {
public:
    void Binding(const Ref<Model_ExampleUIItem>& data, int index);
    // Being selected and being folded out are separate: both calls just show the flag in the
    // model. A row that loses the selection to another therefore stays open until it is tapped
    // again.
    void PresentAsSelected() override { ShowDropdownPanel(); }
    void PresentAsUnselected() override { ShowDropdownPanel(); }

protected:
    void OnBind(Binder& node) override;

private:
    void OnClick();
    void ShowDropdownPanel();

    // The description lies inside the dropdown node and so is hidden along with it.
    Ref<StyledText> mTitle, mDescription;
    Ref<Node> mDropdown;
    // Null until the first Binding, which has to come before any tap, as OnClick uses it
    // unchecked.
    Ref<Model_ExampleUIItem> mModel;
};

class TableViewExamplePreview : public ExamplePreview {
public:
    TableViewExamplePreview() : ExamplePreview("btn_Close") {}

protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

private:
    Ref<TableView> mVertical, mHorizontal;
};

// The cards of goods, materials and heroes.
class ItemPrensenterTestView : public UIActionBarBaseView {
protected:
    void OnCreateProvider() override { SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, "ItemPresenter"); }
    // Binds no close button, since this window builds on the action bar view and not on
    // ExamplePreview.
    void OnBind(Binder& node) override { node("VerticalTableView", mCards); }
    void OnInitializeComponent() override;

private:
    Ref<TableView> mCards;
};
