/*
 * Wraps the engine's button on a node, so that views deal with one object for clicks, sound, label
 * and look. The constructor finds or adds the button, and OnMade makes its node touchable and
 * listens to it. A click then passes through OnClick, which plays the sound before it calls the
 * listeners of Clicked.
 */
#include "ui/core/UIButton.h"

#include "app/audio/UIPlayAudio.h"
#include "engine/ui/text/Text.h"
#include "foundation/utils/ui/PointerEvents.h"
#include "ui/effects/ImageExtension.h"

namespace {

// A new button is added only when the node has neither its own nor a composed control's, so
// wrapping the same node twice shares one button.
Ref<Button> ButtonOf(Ptr<Node> node) {
    if (Ptr<Button> ownButton = node->Get<Button>(); ownButton != nullptr) return ownButton;
    if (Ptr<IUIButton> composed = node->Get<IUIButton>(); composed != nullptr) return composed->GetButton();
    return node->Add<Button>();
}

}  // namespace

// The root is the button's node, which for a composed control may lie elsewhere than the node
// passed in. Graphic, label and gray look are all sought from there.
UIButton::UIButton(Ptr<Node> node) : mButton(ButtonOf(node)) { SetRoot(mButton->GetNode()); }

void UIButton::OnMade() {
    if (Ptr<Graphic> graphic = Root()->Get<Graphic>(); graphic != nullptr)
        graphic->SetHitTarget(true);  // pictures and labels take no taps until they are buttons
    else
        Root()->Add<NoDrawcallRect>();
    mButton->Clicked.AddListener({this, &UIButton::OnClick});
    Initialize();
}

void UIButton::OnClick() {
    if (Root()->Get<UIPlayAudio>() == nullptr) UIPlayAudio::sDoPlayAudio()("click_button");  // else that one plays
    Clicked.Invoke();
}

void UIButton::ReplaceListener(const Callback<>& call) { Clicked.SetListener(call); }

void UIButton::ClickedTrigger() { mButton->OnPointerClick(nullptr); }
bool UIButton::IsEnabled() const { return mButton && mButton->IsInteractable(); }

void UIButton::SetEnabled(bool enable) {
    if (!mButton) return;
    mButton->SetInteractable(enable);
    // The view may have made it let taps through.
    if (Ptr<Graphic> graphic = Root()->Get<Graphic>(); enable && graphic) graphic->SetHitTarget(true);
}

Ptr<Text> UIButton::Label() const {
    Ptr<Text> activeLabel = Root()->GetBelow<Text>();
    // Falls back to a hidden label, so its text can be set before it is shown.
    return activeLabel != nullptr ? activeLabel : Root()->GetBelow<Text>(/*inactiveToo=*/true);
}

void UIButton::SetText(const std::string& text) {
    if (Ptr<Text> label = Label()) label->SetText(text);
}

void UIButton::SetTextColor(const Color& color) {
    if (Ptr<Text> label = Label()) label->SetColor(color);
}

void UIButton::SetGray(bool gray) { ImageExtension::SetGrayForChildren(Root(), gray); }

void UIButton::OnDestroy() {
    if (mButton) mButton->Clicked.RemoveListener({this, &UIButton::OnClick});
    Clicked.Clear();
}
