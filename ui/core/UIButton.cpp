#include "ui/core/UIButton.h"

#include "engine/ui/Graphic.h"
#include "engine/ui/Selectable.h"

namespace {

Ref<Button> ButtonOf(Ptr<Node> node) {
    if (Ptr<Button> own = node->Get<Button>(); own.WasSet()) return own;
    if (Ptr<IUIButton> composed = node->Get<IUIButton>(); composed.WasSet()) return composed->GetButton();
    return node->Add<Button>();
}

}  // namespace

UIButton::UIButton(Ptr<Node> node) : button(ButtonOf(node)) {
    SetName("UIButton");
    SetRoot(button->GetNode());
}

void UIButton::OnMade() {
    if (!Root()->Get<Graphic>().WasSet()) Root()->Add<Graphic>();  // draws nothing, but can be hit
    button->Clicked.AddListener({this, &UIButton::OnClick});
    Initialize();
}

void UIButton::OnClick() { Clicked.Invoke(); }
void UIButton::ClickedTrigger() { button->OnPointerClick(nullptr); }
bool UIButton::IsEnabled() const { return button && button->IsInteractable(); }

void UIButton::SetEnabled(bool enable) {
    if (button) button->SetInteractable(enable);
}

void UIButton::OnDestroy() {
    if (button) button->Clicked.RemoveListener({this, &UIButton::OnClick});
    Clicked.Clear();
}
