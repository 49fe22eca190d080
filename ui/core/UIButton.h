#pragma once
// A view's access to a button of its template: clicks, sound, label, gray look. Views make it by binding, or with
// UIContainer::AddButton.

#include "ui/core/UIObject.h"

class Text;

// A composed control that stands for the button inside it.
class IUIButton {
public:
    virtual ~IUIButton() = default;
    virtual Ptr<Button> GetButton() = 0;
};

class UIButton : public UIObject {
public:
    // On the node's own button, that of a composed control, or a new one.
    explicit UIButton(Ptr<Node> node);

    void OnMade() override;

    SafeAction<> Clicked;
    void ReplaceListener(const Callback<>& call);  // the only listener from now on
    void ClickedTrigger();                         // as a finger does it; nobody calls it yet

    bool IsEnabled() const;
    void SetEnabled(bool enable);
    void SetText(const std::string& text);
    void SetTextColor(const Color& color);
    void SetGray(bool gray);

protected:
    void OnInitialize() override {}
    void OnDestroy() override;

private:
    void OnClick();
    Ptr<Text> Label() const;

    Ref<Button> mButton;
};
