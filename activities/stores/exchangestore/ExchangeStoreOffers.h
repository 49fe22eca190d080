#pragma once
// The offers in the exchange store: the tab for buying, and the one with his own shelves.

#include "activities/stores/exchangestore/ActivityExchangeStore.h"
#include "ui/core/UIObject.h"

namespace ExchangeStore {

class ActivityExchangeStoreCell : public UIItem {
public:
    void Binding(const Ref<ActivityExchangeStoreCellModel>& offer, Callback<> onClick);

private:
    void OnBind(Binder& node) override;
    void ShowExpired(bool isOutTime);
    void OnClick();

    Ref<ItemCardWithNumber> mItem;
    Ref<StyledText> mName, mPoints, mGold;
    Ref<UIHotImage> mCoinIcon;
    Ref<Node> mPrices;
    Ref<ActivityExchangeStoreCellModel> mOffer;
    Callback<> mOnClick;
};

class ActivityExchangeStoreBuyView : public UIItem {
public:
    ActivityExchangeStoreBuyView();
    void Init() { ShowTypes(nullptr); }
    void RefreshGoods(const Ref<ActivityExchangeStoreLeafModel>& type);  // shows the result of the last search

private:
    void OnBind(Binder& node) override;
    void ShowTypes(const Ref<ActivityExchangeStoreLeafModel>& parent);  // types below `parent`; without it the top ones
    void OnClickLeaf(const Ref<ActivityExchangeStoreLeafModel>& leaf);
    void OnClickBack();
    void CmdBuy(const ActivityExchangeStoreCellModel& offer);

    const Ref<ActivityExchangeStore> mActivity;
    Ref<ActivityExchangeStoreLeafModel> mParent;  // the type whose subtypes or goods are shown; null: the top types
    Ref<Node> mBackButton, mEmptyHint;
    Ref<StyledText> mTitle;
    Ref<TableView> mTypes, mGoods;
};

class ActivityExchangeStoreSellView : public UIItem {
public:
    ActivityExchangeStoreSellView();

private:
    void OnBind(Binder& node) override;
    void OnShow() override { AskShelves(); }
    void AskShelves();
    void RefreshView();
    void RefreshCanSellGoods();
    void OnClickMyShelves(const ActivityExchangeStoreCellModel& offer);

    const Ref<ActivityExchangeStore> mActivity;
    Ref<StyledText> mShelfTitle, mSellTip;
    Ref<Node> mOwnOffers;
    Ref<TableView> mSellableItems;
};

}  // namespace ExchangeStore
