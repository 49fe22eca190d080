#pragma once
// A gift card for sale: its picture, its target, and the button that buys it.

#include "ui/core/UIObject.h"

class ItemPresenter;
class PackButton;

namespace ChristmasGiftCard {

class ActivityChristmasGiftCardActivity;
struct ActivityChristmasGiftCardModel;

class ActivityChristmasGiftCardCell : public UIItem {
public:
    ActivityChristmasGiftCardCell();
    void Binding(const Ref<ActivityChristmasGiftCardModel>& model);

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowTarget();
    void ShowButton();
    void OnClickBuy();

    const Ref<ActivityChristmasGiftCardActivity> mActivity;
    Ref<UIHotImage> mIcon;
    Ref<StyledText> mTitle, mDescription, mLimit;
    Ref<CountdownLabel> mEffectTimeLeft;
    Ref<ItemPresenter> mContent;
    Ref<PackButton> mBuyButton;
    Ref<Node> mActiveButton;
    Ref<ActivityChristmasGiftCardModel> mModel;
};

}  // namespace ChristmasGiftCard
