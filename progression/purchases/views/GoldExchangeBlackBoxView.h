#pragma once
// Offers packs in an alert; arrows lead from one to the next.

#include "ui/alerts/UIAlertBody.h"

class GoldExchangeItem;
class PackBadge;
class PackBuyArea;

class GoldExchangeBlackBoxView : public UIAlertBody {
public:
    Callback<> BuyClickAction;                             // if set, called instead of buying
    void SetData(const RefList<GoldExchangeItem>& packs);  // adds them to those that it shows

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowPack(int32_t index);
    void OnBuy();

    RefList<GoldExchangeItem> mPacks;
    int32_t mIndex = 0;  // of the shown one
    Ref<UIHotImage> mPoster;
    Ref<StyledText> mTitle, mSubtitle, mHighlight, mGoldText;
    Ref<Node> mArrowLeft, mArrowRight, mTimePart, mGoldPart;
    Ref<CountdownLabel> mTimeLeft;
    Ref<TableView> mContents;
    Ref<PackBadge> mBadge;
    Ref<PackBuyArea> mBuyArea;
};
