/*
 * Sets up a question piece by piece through setters and reports the answer. Both buttons end in
 * OnClicked, which tells the callback which one was pressed and then closes the alert.
 * OfferRefusal alone waits a frame, as it depends on what the other setters leave behind.
 */
#include "ui/alerts/UIYesNoAlert.h"

#include "engine/time/Timer.h"
#include "ui/alerts/UIAlertView.h"
#include "ui/controls/PrefabContent.h"
#include "ui/style/StyledButton.h"

void UIYesNoAlert::OnBind(Binder& node) {
    node("OffSetNode/Content", mContent);
    node("OffSetNode/Content/ContentText", mContentText);
    node("OffSetNode/Content/TipText", mTipText);
    node("OffSetNode/Content/mCheckbox", mCheckbox);
    node("OffSetNode/Content/mCheckbox/mCheckBoxText", mCheckBoxText);
    node("OffSetNode/Btns", mButtons);
    node("OffSetNode/Btns/ConfirmBtn", mConfirmButton, &UIYesNoAlert::OnConfirm);
    node("OffSetNode/Btns/CancleBtn", mCancelButton, &UIYesNoAlert::OnCancel);
    node("OffSetNode/Btns/ConfirmBtnRedTip", mConfirmBadge);
    node("OffSetNode/Refuse", mRefusalCross);
}

// Null when the container is another kind of view, so callers must test it.
Ptr<UIAlertView> UIYesNoAlert::GetView() const { return Cast<UIAlertView>(Container()); }

void UIYesNoAlert::Close() { CloseContainer(); }

void UIYesNoAlert::OnDestroy() {
    UIItem::OnDestroy();
    DestoryCallBack();
}

void UIYesNoAlert::OnClicked(AlertButton button) {
    // The callback runs before closing, so it can still read the box with GetCheckBoxValue.
    mOnClicked(button);
    Close();
}

// ---- content ----

void UIYesNoAlert::ShowContentAsTyped() { mContentText->SetMarkup(false); }

void UIYesNoAlert::SetContentText(const std::string& str) {
    // The warning and the box lie below this node, so an empty text hides them too, even if they
    // have been switched on.
    mContent->SetActive(!str.empty());
    if (!str.empty()) mContentText->SetText(str);
}

void UIYesNoAlert::SetConentAlignment(TextAnchor alignment) { mContentText->SetAnchor(alignment); }

void UIYesNoAlert::SetWarnningTip(const std::string& tip) {
    mTipText->SetActive(!tip.empty());
    mTipText->SetColorOverride(EnumTextStyleColorOverride::Warning);
    mTipText->SetText(tip);
}

// ---- buttons ----

Ptr<StyledButton> UIYesNoAlert::ButtonOf(AlertButton type) const {
    // None has no button: the setters that ask here then do nothing.
    if (type == AlertButton::Positive) return mConfirmButton;
    return type == AlertButton::Nagetive ? Ptr<StyledButton>(mCancelButton) : nullptr;
}

void UIYesNoAlert::SetButtonEnable(AlertButton button, bool enable) {
    const Ptr<Node> confirm = mConfirmButton->GetNode(), cancel = mCancelButton->GetNode();
    // Positive changes only the confirm button, Nagetive only the cancel button, and None both.
    // For None `enable` doesn't count: even true hides them.
    const bool isShown = enable && button != AlertButton::None;
    if (button != AlertButton::Nagetive) confirm->SetActive(isShown);
    if (button != AlertButton::Positive) cancel->SetActive(isShown);
    // Comes last, since the row is shown as long as either button is.
    mButtons->SetActive(confirm->IsActive() || cancel->IsActive());
}

void UIYesNoAlert::SetButtonText(AlertButton type, const std::string& text) {
    if (Ptr<StyledButton> button = ButtonOf(type)) button->SetButtonText(text);
}

void UIYesNoAlert::SetButtonSupportRichText(AlertButton type, bool support) {
    if (Ptr<StyledButton> button = ButtonOf(type)) button->TextComponent()->SetMarkup(support);
}

void UIYesNoAlert::SetButtonStyle(ButtonStyleEnum confirmStyle, ButtonStyleEnum cancelStyle) {
    // Both styles are set together, so changing one means passing the current style of the other
    // as well.
    mConfirmButton->SetStyle(confirmStyle);
    mCancelButton->SetStyle(cancelStyle);
}

void UIYesNoAlert::SetConfirmBtnRedTipValue(int32_t count) {
    // The badge is switched on whatever the count, 0 included, so call this only when a number is
    // to be shown.
    mConfirmBadge->SetActive(true);
    mConfirmBadge->SetDigital(count);
}

// Decides in the next frame, when the caller has set the buttons and whether the alert may be closed.
void UIYesNoAlert::OfferRefusal() {
    const auto offer = [this] {
        const Ptr<UIAlertView> window = GetView();
        const bool canBeClosed = window && window->IsClickedBGClose();
        // With a cancel button the player can already refuse, and the cross stays hidden. It does
        // too when there is no alert window, or when a press beside it doesn't close it.
        mRefusalCross->SetActive(canBeClosed && !mCancelButton->GetNode()->IsActive());
    };
    Timer::NextFrame({this, offer}).AddTo(Disposables());
}

// ---- the box ----

void UIYesNoAlert::SetCheckbox(bool isShow, bool value) {
    mCheckbox->SetActive(isShow);
    // A hidden box keeps its former tick, and GetCheckBoxValue still returns that.
    if (isShow) mCheckbox->SetChecked(value);
}

void UIYesNoAlert::SetCheckBoxDesc(const std::string& str) { mCheckBoxText->SetText(str); }
bool UIYesNoAlert::GetCheckBoxValue() const { return mCheckbox->IsChecked(); }
