#pragma once
// The box of a VIP level: in a row of them, or alone with its name and price.

#include "ui/core/UIObject.h"

class UIRedPointDigital;
class VipBoxInfo;

class VipBoxCell : public UIItem {
public:
    VipBoxCell();
    void Binding(const Ref<VipBoxInfo>& data);

private:
    void OnBind(Binder& node) override;
    void ShowBought(bool isBought);
    void ShowPrice();
    void OnClick();

    const bool mIsAlone;
    Ref<VipBoxInfo> mBox;
    Ref<UIHotImage> mPicture;
    Ref<StyledText> mLevel, mName;
    Ref<UIRedPointDigital> mRedDot;
    Ref<Node> mShine;
    Ref<IconNumberButton> mPriceButton;
};
