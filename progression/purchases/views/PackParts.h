#pragma once
// The parts of all windows that show packs: a row for each thing in it, the badge, the time of the sale, and the price
// with its button.

#include "progression/purchases/IAPDiscountDataProvider.h"
#include "ui/core/UIObject.h"
#include "ui/items/ItemPresenterInfo.h"

class GoldExchangeItem;
class ItemPresenter;

namespace GoldExchangeAdvancedCellHelper {

std::string GetResourceDescription(const GoldExchangeItem& pack);  // its highlight, or empty
std::string GetDiscountInfoText(const std::string& discount);
std::string GetFreeGiftText(const GoldExchangeItem& pack);  // "Free", or "Buy"
bool IsFreeExchangeTipsShow(const GoldExchangeItem& pack);
// Whether a free pack with a limit can be claimed now.
bool CanBeClaimedNow(const GoldExchangeItem& pack);
std::string PriceOf(const GoldExchangeItem& pack);  // what he pays now, if the store has told it

}  // namespace GoldExchangeAdvancedCellHelper

// Loads the picture again: a push may have given its name another one, or a download has failed.
void ShowPoster(const Ref<UIHotImage>& poster, const GoldExchangeItem& pack);
void ShowHighlight(const Ref<StyledText>& label, const GoldExchangeItem& pack);  // hidden for a pack without any

// Counts down to the end of its cycle or sale, and closes the shop there. Hidden for one that has no end, and for a
// free one with a limit, whose button says how many are left instead.
void CountSaleDown(Ptr<Node> node, const Ref<CountdownLabel>& label, const GoldExchangeItem& pack);

class GoldExchangeItemInfoCell : public UIItem {
public:
    void Binding(const Ref<ItemPresenterInfo>& data);

private:
    void OnBind(Binder& node) override;

    Ref<ItemPresenter> mIcon;
    Ref<StyledText> mName, mCount;
    Ref<UIHotImage> mExtraMark;
};

// A pack's discount, what it is worth, or a stamp.
class PackBadge : public UIItem {
public:
    void SetPack(const GoldExchangeItem& pack);

private:
    void OnBind(Binder& node) override;

    Ref<Node> mTextPart;
    Ref<StyledText> mText;
    Ref<UIHotImage> mStamp;
};

// A pack's current price, and the ways to buy it that events add.
class PackBuyArea : public UIItem {
public:
    Callback<> OnBuy;  // at that price
    // In the discount season most packs get cheaper for points. Packs for members don't in a popup, and packs with a
    // former price don't elsewhere.
    bool IsInPopup = false;

    void SetPack(const Ref<GoldExchangeItem>& pack);
    void Refresh();  // when the price may have changed

private:
    void OnBind(Binder& node) override;
    void ShowPrice();
    void ShowDiscount();
    void ShowEventButtons(bool canEventsChangeIt);  // how the pack is bought
    bool ShowSeasonStep();
    void ShowCaption(const std::string& caption, bool isCrossed);
    void OnClickStep();
    void OnClickExchange();

    Ref<GoldExchangeItem> mPack;
    DiscountSeasonConfigModel mSeasonStep;  // the next lower price, for points
    bool mIsLowestPrice = false;            // there is no lower one
    Ref<AdvancedImage> mBuyButton;
    Ref<StyledText> mCaption, mPrice, mStepPoints, mStepPrice, mSeasonPrice;
    Ref<Node> mButtons, mCrossingOut, mFreeDot, mBusy, mExchangeButton, mSeasonButtons, mStepButton;
    SerialDisposable mClaimSubscription;
    Ref<CountdownLabel> mDiscountTime;
};
