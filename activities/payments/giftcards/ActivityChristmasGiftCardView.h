/*
 * Shows the cards with a poster and the activity's time, asks for the list as soon as it is set
 * up, and answers a delivery with an animation and then a look at what has changed.
 */
#pragma once
// The page of the gift cards.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class DiscountIcon;

namespace ChristmasGiftCard {

class ActivityChristmasGiftCardActivity;
struct GiftCardDelivery;

class ActivityChristmasGiftCardView : public UIItem {
public:
    ActivityChristmasGiftCardView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowCards();
    void OnDelivered(const GiftCardDelivery& delivery);

    const Ref<ActivityChristmasGiftCardActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<DiscountIcon> mDiscountIcon;
    Ref<UIHotImage> mPoster;
    Ref<TableView> mCards;
};

}  // namespace ChristmasGiftCard
