#pragma once
// A pack for a limited time: its poster, price and countdown, and some of what is in it.

#include "ui/core/UIObject.h"

class GoldExchangeItem;
class RewardCardRow;

class PackageDiscountItem1Cell : public UIItem {
public:
    void Binding(const Ref<GoldExchangeItem>& pack);
    Callback<> OnOver;                                             // the pack has ended: closes its page
    void SetShowType(bool showStamp) { mShowsStamp = showStamp; }  // from the next pack on; nothing calls it

protected:
    void OnBind(Binder& node) override;

private:
    void ShowPack();
    void ShowPrice();
    void ShowTime();
    void OnTimeOver();
    void OnClickPack();

    Ref<GoldExchangeItem> mPack;
    bool mShowsStamp = false;
    Ref<UIHotImage> mPoster, mStamp;
    Ref<RewardCardRow> mContents;  // only some of its templates have it
    Ref<StyledText> mTitle, mSubtitle, mDiscountText, mFormerPrice, mPrice;
    Ref<Node> mCrossingOut, mDiscount;
    Ref<CountdownLabel> mTimeLeft;
};
