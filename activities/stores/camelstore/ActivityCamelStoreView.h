#pragma once
// The page of the camel store.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class PackButton;
struct PackOffer;

namespace CamelStore {

class ActivityCamelStore;
struct ItemModel;

class ActivityCamelStoreView : public UIItem {
public:
    ActivityCamelStoreView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    std::string TierPrices() const;  // a line for each number of goods
    void ShowGoods();
    void OnPick(const Ref<ItemModel>& good);
    void ShowPicks();
    void OnClickBuy(const PackOffer& pack);
    void OnClickCoinRefresh();

    const Ref<ActivityCamelStore> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<UIHotImage> mPoster;
    Ref<CountdownLabel> mRefreshTimeLeft;
    Ref<StyledText> mTiers, mPickHint;
    Ref<TableView> mGoods;
    Ref<StyledButton> mFreeRefreshButton, mNothingChosenButton;
    Ref<IconNumberButton> mRefreshButton;
    Ref<Node> mBuyPart;
    Ref<PackButton> mBuyButton;
    RefList<ItemModel> mSelectedItems;  // in the order in which he picked them
};

}  // namespace CamelStore
