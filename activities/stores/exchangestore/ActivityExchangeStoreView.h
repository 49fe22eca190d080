#pragma once
// The page of the exchange store, with tabs to buy and to sell. The store's own shop replaces both.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;

namespace ExchangeStore {

class ActivityExchangeStore;
class ActivityExchangeStoreBuyView;
class ActivityExchangeStoreCoinMall;
class ActivityExchangeStoreSellView;

class ActivityExchangeStoreView : public UIItem {
public:
    ActivityExchangeStoreView();

private:
    enum Tab { BuyTab, SellTab };

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowTab(int32_t tab);
    void ShowMall(bool isShown);

    const Ref<ActivityExchangeStore> mActivity;
    Ref<ActivityCommonTimeNode> mEventTime;
    Ref<StyledTabView> mTabs;
    Ref<StyledText> mCoins;
    Ref<Node> mStorePart, mBuyPart;
    Ref<ActivityExchangeStoreBuyView> mBuyView;
    Ref<ActivityExchangeStoreSellView> mSellView;
    Ref<ActivityExchangeStoreCoinMall> mCoinMall;
};

}  // namespace ExchangeStore
