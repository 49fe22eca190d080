#pragma once
// Where the player types a code that brings a gift.

#include "ui/bars/UIActionBarBaseView.h"

class RedemptionCodeView : public UIActionBarBaseView {
public:
    enum class EnumCodeType { enRedemptionCode = 0, enRegionalSpreadingCode = 1 };

    static void Open(EnumCodeType type);

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnClickExchange();

    EnumCodeType mCodeType{};
    Ref<InputField> mInput;
};
