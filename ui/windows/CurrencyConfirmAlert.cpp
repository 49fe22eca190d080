/*
 * Asks for confirmation of a payment, with the price and a currency icon on the button, and can
 * close itself after a countdown. The icon is gold from the start unless the longer ShowAlert
 * names another. ShowLeftTime starts the countdown, and its timer calls OnTick until LeftTime is
 * used up.
 */
#include "ui/windows/CurrencyConfirmAlert.h"

#include "app/localization/Lang.h"
#include "app/specs/SmallSpecs.h"
#include "engine/time/Timer.h"
#include "ui/controls/IconNumberButton.h"
#include "ui/controls/IconType.h"

CurrencyConfirmAlert::CurrencyConfirmAlert() { SetAsset("uialertviewitems"); }

void CurrencyConfirmAlert::OnBind(Binder& node) {
    node("OffSetNde/Content/ContentText", mContentTextStyledText);
    node("OffSetNde/Content/LeftTime", mLeftTimeStyledText);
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
    // The short form never sets the icon, so after this a later short call keeps this sprite
    // instead of going back to gold.
    mIconNumBtnIconBtn->SetSpriteName(spriteName);
}

void CurrencyConfirmAlert::OnPay() {
    OnClickConfirmBtn();
    CloseContainer();
}

void CurrencyConfirmAlert::ShowLeftBtn(const std::string& btnName) {
    mBtnLeftStyledBtn->GetNode()->SetActive(true);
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
    LeftTime = leftTime;
    ShowTime();
    // Drops the timer of an earlier call; with two running, LeftTime would fall twice as fast.
    Disposables().Clear();
    Timer::Every(1, {this, &CurrencyConfirmAlert::OnTick}).AddTo(Disposables());
}

void CurrencyConfirmAlert::OnTick() {
    if (LeftTime <= 0) return CloseContainer();
    // Shows the time before taking one off. Starting from 2, the ticks show 2 and 1, and the third
    // closes the alert.
    ShowTime();
    --LeftTime;
}

void CurrencyConfirmAlert::ShowTime() {
    mLeftTimeStyledText->GetNode()->SetActive(true);
    // The cast needs LeftTime to be a span in seconds that fits 32 bits.
    mLeftTimeStyledText->SetText(Lang::GetString(108659) +
                                 TimeSpec::SecondsToTimeString(static_cast<int32_t>(LeftTime)));
}
