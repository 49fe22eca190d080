#pragma once
// Packs that open by themselves, one at a time.

#include "ui/alerts/UIAlertBody.h"

class GoldExchangeItem;
class PackBadge;
class PackBuyArea;

class GoldExchangeBlackBoxView : public UIAlertBody {
public:
    Callback<> BuyClickAction;                             // in place of buying
    void SetData(const RefList<GoldExchangeItem>& packs);  // adds them to those that it shows

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowDataByIndex(int32_t index);
    void OnBuy();

    RefList<GoldExchangeItem> mDataList;
    Ref<GoldExchangeItem> mCurIapItem;
    int32_t mCurrentIndex = 0;
    Ref<UIHotImage> mIAPBGImage;
    Ref<StyledText> mTxtTitle, mIAPText, mResourceText, mGetGoldNumText;
    Ref<Node> mArrowLeft, mArrowRight, mNodeTime, mGoldNum;
    Ref<CountdownLabel> mTimeLabel;
    Ref<TableView> mTableView;
    Ref<PackBadge> mBadge;
    Ref<PackBuyArea> mBuyNode;
};
