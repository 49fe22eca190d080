#pragma once
// An item with a single button: to use it, to buy and use it, or to go to its packs.

#include "city/items/usetool/UseToolView.h"
#include "config/types/ItemIds.h"

class DiscountIconNumberButton;
class HandItemCard;
class HandItemInfo;
class ItemCardWithNumber;

class UseToolCell : public UIItem {
public:
    static constexpr int32_t MarchSizeItem = ItemIds::MarchSizeBoost;  // sold only in packs

    void Binding(const Ref<ItemInfo>& itemInfo, const UseToolActions& actions = {});

private:
    void OnBind(Binder& node) override;
    void OnInitGuideObjIdentify() override;
    void ShowHand(const HandItemInfo& hand);
    void ShowOnly(Ptr<Component> button);
    void ShowFittingButton(int64_t count);
    void ShowPrice();
    void ShowLimit(int32_t current);
    bool IsUsedElsewhere() const;
    void OnUse();
    void OnJumpGift();
    void OnBuy();

    // ---- an ad for a speed-up ----
    void ShowAdOffer();
    void OnWatchAd();

    Ref<Node> mItemPart, mAdPart;
    Ref<ItemCardWithNumber> mItemPresenter;
    Ref<HandItemCard> mHandCard;
    Ref<StyledText> mName, mDescription, mLimitText, mAdSaving;
    Ref<StyledButton> mUseButton, mJumpGiftButton;
    Ref<DiscountIconNumberButton> mBuyButton;
    Ref<UIButton> mAdButton;
    Ref<CountdownLabel> mAdButtonText;

    Ref<ItemInfo> mItem;
    UseToolActions mActions;
    int64_t mShownCount = 0;
    bool mCanUse = true;
    SerialDisposable mLimitWatch;
};
