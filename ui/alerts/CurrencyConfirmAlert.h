#pragma once
// Asks whether something is worth its price. The pay button runs OnClickConfirmBtn, then the alert closes. The price is
// only shown: whether he can pay it is checked before, by the callback, or by the game server.

#include "ui/core/UIObject.h"
#include "ui/style/StyleIds.h"

class IconNumberButton;
class StyledButton;
class StyledText;

class CurrencyConfirmAlert : public UIItem {
public:
    Callback<> OnClickConfirmBtn;
    void ShowAlert(const std::string& content, const std::string& btnName, int32_t value);
    // With another currency's picture; none without a name.
    void ShowAlert(const std::string& content, const std::string& btnName, int32_t value,
                   const std::string& spriteName);
    void ShowLeftBtn(const std::string& btnName);  // which only closes
    void ShowLeftTime(int64_t leftTime);           // in seconds; then it closes by itself

    void SetButtonIneractive(bool interactive);
    void SetButtonStyle(ButtonStyleEnum buttonStyle);
    void SetButtonColorOverride(EnumTextStyleColorOverride colorOverride);  // of the price

protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

private:
    void OnPay();

    Ref<StyledText> mText;
    Ref<CountdownLabel> mTimeLeft;
    Ref<StyledButton> mLeftButton;
    Ref<IconNumberButton> mPriceButton;
};
