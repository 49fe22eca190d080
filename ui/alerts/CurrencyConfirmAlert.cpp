/*
 * Shows a question with a price button, an optional second button and an optional countdown.
 * ShowAlert fills in the texts, and the other calls change parts of the open alert in place. It
 * ends in one of three ways: the price button runs the callback and closes, while the left button
 * and the end of the countdown close without it.
 */
#include "ui/alerts/CurrencyConfirmAlert.h"

#include "app/localization/Lang.h"
#include "app/specs/SmallSpecs.h"
#include "ui/controls/CountdownLabel.h"
#include "ui/controls/IconNumberButton.h"
#include "ui/controls/IconType.h"

void CurrencyConfirmAlert::OnBind(Binder& node) {
    node("OffSetNde/Content/ContentText", mText);
    node("OffSetNde/Content/LeftTime", mTimeLeft);
    node("OffSetNde/Btns/mBtnLeft", mLeftButton, &CurrencyConfirmAlert::CloseContainer);
    node("OffSetNde/Btns/IconNumBtn", mPriceButton, &CurrencyConfirmAlert::OnPay);
}

void CurrencyConfirmAlert::OnInitializeComponent() { mPriceButton->SetSpriteName(IconSpriteName(IconType::Gold)); }

void CurrencyConfirmAlert::ShowAlert(const std::string& content, const std::string& btnName, int32_t value) {
    mText->SetText(content);
    mPriceButton->SetButtonLabelString(btnName);
    mPriceButton->SetNumberText(std::to_string(value));
}

void CurrencyConfirmAlert::ShowAlert(const std::string& content, const std::string& btnName, int32_t value,
                                     const std::string& spriteName) {
    ShowAlert(content, btnName, value);
    // Set after the shorter ShowAlert, which leaves the picture alone; a later call of that one
    // therefore keeps this picture and doesn't return to gold.
    mPriceButton->SetSpriteName(spriteName);
}

void CurrencyConfirmAlert::OnPay() {
    OnClickConfirmBtn();
    CloseContainer();
}

void CurrencyConfirmAlert::ShowLeftBtn(const std::string& btnName) {
    mLeftButton->SetActive(true);
    mLeftButton->SetButtonText(btnName);
}

void CurrencyConfirmAlert::SetButtonIneractive(bool interactive) { mPriceButton->SetInteractable(interactive); }
void CurrencyConfirmAlert::SetButtonStyle(ButtonStyleEnum buttonStyle) { mPriceButton->SetButtonStyle(buttonStyle); }
void CurrencyConfirmAlert::SetButtonColorOverride(EnumTextStyleColorOverride colorOverride) {
    mPriceButton->SetNumberTextColorOverride(colorOverride);
}

// ---- the time that is left ----

void CurrencyConfirmAlert::ShowLeftTime(int64_t leftTime) {
    // A negative time becomes 0, and one too long for int32_t becomes INT32_MAX.
    const auto totalSeconds = static_cast<int32_t>(std::clamp<int64_t>(leftTime, 0, INT32_MAX));
    mTimeLeft->Show();
    mTimeLeft->Write = [totalSeconds](int32_t left) {
        return Lang::GetString(Lang::TimeLeftBefore) + TimeSpec::SecondsToTimeString(std::min(left, totalSeconds));
    };
    // Runs one second longer than asked; 1.0 makes the sum a double, so INT32_MAX can't overflow.
    // For 5 seconds it runs 6, and std::min above writes 5 where 6 are left.
    mTimeLeft->For(totalSeconds + 1.0, {this, &CurrencyConfirmAlert::CloseContainer});
}
