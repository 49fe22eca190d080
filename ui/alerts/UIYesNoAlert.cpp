#include "ui/alerts/UIYesNoAlert.h"

#include "engine/time/Timer.h"
#include "ui/alerts/UIAlertView.h"
#include "ui/controls/PrefabContent.h"
#include "ui/style/StyledButton.h"

void UIYesNoAlert::OnBind(Binder& node) {
    node("OffSetNode/Content", _Content);
    node("OffSetNode/Content/ContentText", contentText);
    node("OffSetNode/Content/TipText", tipText);
    node("OffSetNode/Content/mCheckbox", mCheckbox);
    node("OffSetNode/Content/mCheckbox/mCheckBoxText", mCheckBoxText);
    node("OffSetNode/Btns", _Btns);
    node("OffSetNode/Btns/ConfirmBtn", confirmBtn, &UIYesNoAlert::OnConfirm);
    node("OffSetNode/Btns/CancleBtn", cancleBtn, &UIYesNoAlert::OnCancel);
    node("OffSetNode/Btns/ConfirmBtnRedTip", mConfirmBtnRedTipRedPoint);
}

Ptr<UIAlertView> UIYesNoAlert::GetView() const { return Cast<UIAlertView>(Container()); }

void UIYesNoAlert::Close() { CloseContainer(); }

void UIYesNoAlert::OnDestroy() {
    UIItem::OnDestroy();
    DestoryCallBack();
}

void UIYesNoAlert::OnClicked(AlertButton button) {
    m_clickedEvent(button);
    Close();
}

// ---- content ----

void UIYesNoAlert::ShowContentAsTyped() { contentText->SetMarkup(false); }

void UIYesNoAlert::SetContentText(const std::string& str) {
    _Content->SetActive(!str.empty());
    if (!str.empty()) contentText->SetText(str);
}

void UIYesNoAlert::SetConentAlignment(TextAnchor alignment) { contentText->SetAnchor(alignment); }

void UIYesNoAlert::SetWarnningTip(const std::string& tip) {
    tipText->SetActive(!tip.empty());
    tipText->SetColorOverride(EnumTextStyleColorOverride::Warning);
    tipText->SetText(tip);
}

// ---- buttons ----

Ptr<StyledButton> UIYesNoAlert::ButtonOf(AlertButton type) const {
    return type == AlertButton::Positive ? confirmBtn : type == AlertButton::Nagetive ? cancleBtn : nullptr;
}

void UIYesNoAlert::SetButtonEnable(AlertButton button, bool enable) {
    Ptr<Node> confirm = confirmBtn->GetNode(), cancel = cancleBtn->GetNode();
    if (button != AlertButton::Nagetive) confirm->SetActive(enable && button != AlertButton::None);
    if (button != AlertButton::Positive) cancel->SetActive(enable && button != AlertButton::None);
    _Btns->SetActive(confirm->IsActive() || cancel->IsActive());
}

void UIYesNoAlert::SetButtonText(AlertButton type, const std::string& sName) {
    if (Ptr<StyledButton> button = ButtonOf(type)) button->SetButtonText(sName);
}

void UIYesNoAlert::SetButtonSupportRichText(AlertButton type, bool support) {
    if (Ptr<StyledButton> button = ButtonOf(type)) button->TextComponent()->SetMarkup(support);
}

void UIYesNoAlert::SetButtonStyle(ButtonStyleEnum confirmStyle, ButtonStyleEnum cancleSytle) {
    confirmBtn->SetStyle(confirmStyle);
    cancleBtn->SetStyle(cancleSytle);
}

void UIYesNoAlert::SetConfirmBtnRedTipValue(int32_t count) {
    mConfirmBtnRedTipRedPoint->SetActive(true);
    mConfirmBtnRedTipRedPoint->SetDigital(count);
}

// Decides in the next frame, when the caller has set the buttons and whether the alert may be closed.
void UIYesNoAlert::OfferRefusal() {
    const auto offer = [this] {
        const Ptr<UIAlertView> window = GetView();
        Root()
            ->Find("OffSetNode/Refuse")
            ->SetActive(window && window->IsClickedBGClose() && !cancleBtn->GetNode()->IsActive());
    };
    Timer::NextFrame({this, offer}).AddTo(Disposables());
}

// ---- the box ----

void UIYesNoAlert::SetCheckbox(bool isShow, bool value) {
    mCheckbox->SetActive(isShow);
    if (isShow) mCheckbox->SetChecked(value);
}

void UIYesNoAlert::SetCheckBoxDesc(const std::string& str) { mCheckBoxText->SetText(str); }
bool UIYesNoAlert::GetCheckBoxValue() const { return mCheckbox->IsChecked(); }
