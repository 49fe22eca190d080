#include "ui/alerts/CurrencyConfirmAlert.h"

#include "app/localization/Lang.h"
#include "app/specs/SmallSpecs.h"
#include "ui/controls/CountdownLabel.h"
#include "ui/controls/IconNumberButton.h"
#include "ui/controls/IconType.h"

void CurrencyConfirmAlert::OnBind(Binder& node) {
    node("OffSetNde/Content/ContentText", mContentTextStyledText);
    node("OffSetNde/Content/LeftTime", mLeftTime);
    node("OffSetNde/Btns/mBtnLeft", mBtnLeftStyledBtn, &CurrencyConfirmAlert::CloseContainer);
    node("OffSetNde/Btns/IconNumBtn", mIconNumBtnIconBtn, &CurrencyConfirmAlert::OnPay);
}

void CurrencyConfirmAlert::OnInitializeComponent() {
    mIconNumBtnIconBtn->SetSpriteName(IconSpriteName(IconType::Gold));
}

void CurrencyConfirmAlert::ShowAlert(const std::string& content, const std::string& btnName, int32_t value) {
    mContentTextStyledText->SetText(content);
    mIconNumBtnIconBtn->SetButtonLabelString(btnName);
    mIconNumBtnIconBtn->SetNumberText(std::to_string(value));
}

void CurrencyConfirmAlert::ShowAlert(const std::string& content, const std::string& btnName, int32_t value,
                                     const std::string& spriteName) {
    ShowAlert(content, btnName, value);
    mIconNumBtnIconBtn->SetSpriteName(spriteName);
}

void CurrencyConfirmAlert::OnPay() {
    OnClickConfirmBtn();
    CloseContainer();
}

void CurrencyConfirmAlert::ShowLeftBtn(const std::string& btnName) {
    mBtnLeftStyledBtn->SetActive(true);
    mBtnLeftStyledBtn->SetButtonText(btnName);
}

void CurrencyConfirmAlert::SetButtonIneractive(bool interactive) { mIconNumBtnIconBtn->SetInteractable(interactive); }
void CurrencyConfirmAlert::SetButtonStyle(ButtonStyleEnum buttonStyle) {
    mIconNumBtnIconBtn->SetButtonStyle(buttonStyle);
}
void CurrencyConfirmAlert::SetButtonColorOverride(EnumTextStyleColorOverride colorOverride) {
    mIconNumBtnIconBtn->SetNumberTextColorOverride(colorOverride);
}

// ---- the time that is left ----

void CurrencyConfirmAlert::ShowLeftTime(int64_t leftTime) {
    const auto whole = static_cast<int32_t>(std::clamp<int64_t>(leftTime, 0, INT32_MAX));
    mLeftTime->Show();
    mLeftTime->Write = [whole](int32_t left) {
        return Lang::GetString(Lang::TimeLeftBefore) + TimeSpec::SecondsToTimeString(std::min(left, whole));
    };
    mLeftTime->For(whole + 1.0, {this, &CurrencyConfirmAlert::CloseContainer});
}
