#pragma once
// A pack for a limited time: its poster, price and countdown, and some of what is in it.

#include "ui/core/UIObject.h"

class GoldExchangeItem;
class RewardCardRow;

class PackageDiscountItem1Cell : public UIItem {
public:
    void Binding(const Ref<GoldExchangeItem>& pack);
    Callback<> OnOver;                                              // the pack has ended: closes its page
    void SetShowType(bool showStamp) { mIsShowStamp = showStamp; }  // from the next pack on; unused

protected:
    void OnBind(Binder& node) override;

private:
    void RefreshView();
    void ShowTime();
    void OnTimeOver();
    void OnBtnBuyClick();

    Ref<GoldExchangeItem> mGoldExchangeItem;
    bool mIsShowStamp = false;
    Ref<UIHotImage> mSprPic, mStampIcon;
    Ref<RewardCardRow> mNodeRewards;  // only some of its templates have it
    Ref<StyledText> mLblTitle, mLblDesc, mLblDiscount, mLblFormerPrice, mLblPrice;
    Ref<Node> mLineDiscount, mDiscountNode;
    Ref<CountdownLabel> mLblCD;
};
